/*
 * Gives tool pages their layout, lists, check boxes, text fields and handling of server answers.
 * `showRows` describes each row, has the nodes built by `makeRow` and keeps the describing
 * functions in `lists_`; `refresh` later runs them again and writes into the same nodes. `load`
 * has to succeed before the other helpers look for parts of the layout.
 */
#include "debug/DebugLayer.h"

#include "app/Events.h"
#include "data/VisibleRect.h"
#include "engine/app/Scheduler.h"
#include "ui/Labels.h"
#include "ui/LightCSLoader.h"

bool DebugLayer::load(const std::string& layout, const char* title) {
    // The layout is loaded only after `Screen::init` has worked: "debug_test" leads to
    // "res/a_debug/debug_test.csb". On failure the title and the close button are left alone.
    if (!Screen::init() || !Screen::load("res/a_debug/" + layout + ".csb")) return false;
    part<engine::Text>("txt_title")->setText(title);
    onTap("btn_close", [this] { close(); });
    return true;
}

void DebugLayer::onEnter() {
    // The client is shared, so the timeouts also reach requests made outside this page.
    engine::HttpClient::instance().setTimeouts(60, 60);
    Screen::onEnter();
}

void DebugLayer::close() {
    removeFromParent();
}

void DebugLayer::closeMenu() {
    // Takes the parent away, and this page with it as its child. Without a parent nothing happens.
    if (parent()) parent()->removeFromParent();
}

// --- rows ---

namespace {

// The name of a button among so many.
std::string buttonName(std::size_t count, std::size_t place) {
    // A single button has no letter; three are "button_a", "button_b" and "button_c".
    return count == 1 ? "button" : std::string("button_") + static_cast<char>('a' + place);
}

}  // namespace

engine::Node* DebugLayer::makeRow(const ToolRow& row) {
    // Indexed by the number of buttons, so a row can have four at most. Two buttons give 'b' and
    // the file "list_cell_b_700x60.csb".
    static constexpr char kKinds[] = "0abcd";
    const std::string file = std::string("res/a_debug/list_cell_") + kKinds[row.buttons.size()];
    engine::Node* node = Torvo::LightCSLoader::getInstance()->createNode(file + "_700x60.csb");
    if (node) write(node, row);
    return node;
}

// Used for new nodes and for refreshed ones, so it sets both states of icon and buttons instead of
// counting on the layout's. A row must keep its number of buttons between refreshes, since that
// number decides the names looked up here.
void DebugLayer::write(engine::Node* node, const ToolRow& row) {
    node->setName(row.name);
    auto* const icon = node->find<engine::ImageView>("image");
    icon->setVisible(!row.icon.empty());
    if (!row.icon.empty()) icon->load(row.icon, engine::PictureKind::Frame);
    auto* const text = node->find<engine::Text>("text");
    text->setText(row.text);
    text->setTextColor(row.color);
    for (std::size_t i = 0; i < row.buttons.size(); ++i) {
        const auto& [title, tap] = row.buttons[i];
        auto* const button = node->find<engine::Button>(buttonName(row.buttons.size(), i));
        button->setTitleText(title);
        if (tap) onTap(button, tap);
        button->setEnabled(tap != nullptr);
        button->setBright(tap != nullptr);
    }
}

void DebugLayer::showRows(engine::ListView* view, std::vector<Row> rows) {
    std::vector<ToolRow> described;
    for (Row& row : rows) {
        described.push_back(row.describe());
        // Taken from this first description only; `refresh` doesn't renew it.
        row.chosen = described.back().chosen;
    }
    fillList(view, described, makeRow, 0);
    // Pairs nodes with rows by position: slot i must belong to row i and have the row's node as
    // its first child.
    const std::vector<engine::Widget*> slots = view->rows();
    for (std::size_t i = 0; i < slots.size(); ++i)
        rows[i].node = slots[i]->children().front().get();
    // A list filled before only gets new rows. Its selection handler stays, as it looks the rows
    // up by view at each tap.
    for (List& list : lists_)
        if (list.view == view) return void(list.rows = std::move(rows));
    lists_.push_back({view, std::move(rows)});
    // `chosen` is copied before the call, so it may fill this very list again, which replaces the
    // rows and the function stored in them.
    view->setSelectionHandler([this](engine::ListView* view, int place) {
        for (const List& list : lists_)
            if (list.view == view)
                if (const auto chosen = list.rows[static_cast<std::size_t>(place)].chosen)
                    return chosen();
    });
}

void DebugLayer::refresh() {
    // A row whose node is gone is skipped before `describe` runs.
    for (const List& list : lists_)
        for (const Row& row : list.rows)
            if (engine::Node* node = row.node.get()) write(node, row.describe());
}

// --- what else tools have in common ---

void DebugLayer::choices(int count, Chosen chosen) {
    std::vector<std::string> names;
    for (int i = 0; i < count; ++i) names.push_back("check_" + std::to_string(i));
    choices(names, std::move(chosen));
}

void DebugLayer::choices(const std::vector<std::string>& names, Chosen chosen) {
    using Event = engine::CheckBox::Event;
    for (const std::string& name : names) {
        choices_.push_back(part<engine::CheckBox>(name));
        // Touching the chosen box again would unselect it, so it is set anew after all are
        // cleared. `chosen` is called only when the touch was a selection, not for that repeated
        // one.
        choices_.back()->setEventHandler([this, chosen](engine::CheckBox* box, Event event) {
            clearChoices();
            box->setSelected(true);
            if (event == Event::Selected) chosen(box);
        });
    }
    // Starts with none chosen, whatever the layout has. Boxes of an earlier call are in `choices_`
    // too and form one group with these.
    clearChoices();
}

void DebugLayer::clearChoices() {
    for (engine::CheckBox* box : choices_) box->setSelected(false);
}

// The field becomes a child of its ground, named "field", and is 24 narrower than it. The ground
// must exist in the layout, for it is used unchecked.
engine::TextField* DebugLayer::field(std::string_view ground, std::string_view text) {
    auto* const place = part(ground);
    auto* const field = engine::TextField::create("", languageFont(), 36);
    field->setName("field");
    field->setSize({place->size().width - 24, place->size().height});
    field->setPosition(middleOf(place));
    field->setAlignment(engine::AlignX::Left, engine::AlignY::Center);
    field->setCursorVisible(true);
    field->setTakesTouches(true);
    field->setText(text);
    place->addChild(field);
    return field;
}

void DebugLayer::everySecond(std::function<void()> call) {
    // Runs once right away, so the page isn't blank for the first second. It has to come before
    // the move below, which empties `call`.
    call();
    engine::Scheduler::instance().schedule(this, "second", 1,
                                           [call = std::move(call)](float) { call(); });
}

std::string DebugLayer::grouped(std::string digits) {
    // Goes from the right, so the places still to come don't shift: 1234567 becomes 1234,567 at 4,
    // then 1,234,567 at 1. Up to three digits stay as they are. A sign would count as a digit.
    for (std::size_t at = digits.size(); at > 3;) digits.insert(at -= 3, ",");
    return digits;
}

void DebugLayer::onHttpRequestCompleted(const engine::HttpResponse& response) {
    events::post(events::screenLog, engine::Value("> Request completed."));
    if (response.succeeded) {
        JsonDocument document(response.takeBody());
        // Replaced only by a document that parsed; otherwise the earlier answer stays.
        if (document.isValid()) response_ = std::move(document);
    } else {
        events::post(events::screenLog, engine::Value("> Request error!"));
        events::post(events::errorCode, engine::Value(-1));
    }
    // Called after failures, too, so an override can't take the call itself as a sign of success.
    onResponse();
}
