/*
 * Carries a screen from its layout to its filled state and keeps its texts in the current
 * language. The first entry calls fill, in which parts are looked up, texts set and taps bound;
 * later entries only catch up with a language changed meanwhile. Weak references guard the texts
 * and the pending answers against nodes that have gone. Lists are measured completely before the
 * view is emptied and filled again.
 */
#include "ui/Screen.h"

#include <algorithm>
#include <cmath>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "engine/base/Log.h"
#include "ui/Labels.h"
#include "ui/LightCSLoader.h"

bool Screen::init() {
    if (!Layer::init()) return false;
    language_ = LanguageManager::getInstance()->getLanguage();
    events::hear(events::changeLanguage, this, [this] { followLanguage(); });
    return true;
}

void Screen::onEnter() {
    Layer::onEnter();
    fillOnce();
}

void Screen::fillOnce() {
    if (filled_) {
        followLanguage();
        return;
    }
    // Set before fill, so that a call from within fill does not start it again.
    filled_ = true;
    fill();
}

engine::Node* Screen::load(const std::string& file) {
    engine::Node* layout = Torvo::LightCSLoader::getInstance()->createNode(file);
    if (!layout) return nullptr;
    setSize(layout->size());
    // With the anchor ignored, the layout's lower left corner lies on that of the screen.
    layout->setIgnoresAnchor(true);
    layout->setPosition(engine::Vec2::ZERO);
    addChild(layout);
    return layout;
}

// --- parts ---

engine::Node* Screen::findPart(std::string_view path) const {
    const engine::Node* node = this;
    while (node) {
        const std::size_t end = path.find('>');
        // Each step searches below the node found before. For "group_id>label_title" end is 8:
        // "group_id" is looked up, nine characters are dropped, and "label_title" is searched
        // under it. A step that finds nothing ends the loop with null.
        node = node->find(path.substr(0, end));
        if (end == std::string_view::npos) break;
        path.remove_prefix(end + 1);
    }
    return const_cast<engine::Node*>(node);
}

// Under a hidden node, so that showing the stand-in shows nothing.
void Screen::replaceMissing(std::string_view path, bool isOfAnotherKind, engine::Node* standIn) {
    engine::log::error("%s: its part \"%s\" %s", describe().c_str(), std::string(path).c_str(),
                       isOfAnotherKind ? "is of another kind" : "is missing");
    if (!standIns_) {
        standIns_ = engine::Node::create();
        standIns_->setVisible(false);
        addChild(standIns_);
    }
    standIns_->addChild(standIn);
}

void Screen::onTap(std::string_view path, Tap tap, const char* sound) {
    onTap(part<engine::Widget>(path), std::move(tap), sound);
}

// Only the pointer to the sound is kept, so it must not be null and must outlive the handler, as a
// literal does.
void Screen::onTap(engine::Widget* widget, Tap tap, const char* sound) {
    widget->setTakesTouches(true);
    widget->setTouchHandler(onEnded([tap = std::move(tap), sound] {
        if (*sound) AudioManager::getInstance()->playSe(sound);
        tap();
    }));
}

void Screen::onTapAnywhere(engine::Widget* ground, engine::ScrollView* list, Tap tap) {
    constexpr float kStill = 16;
    // Lets the touch reach the ground as well, which decides whether it was a tap or a scroll.
    list->setSwallowsTouches(false);
    onTap(
        ground,
        [ground, tap = std::move(tap)] {
            const engine::Vec2 way = ground->touchEndedPosition() - ground->touchBeganPosition();
            // A finger that moved by (12, 9) went 15 and taps; (12, 16) makes 20 and counts as
            // scrolling. The sound is played after this check, which is why onTap gets an empty
            // one.
            if (way.length() > kStill) return;
            AudioManager::getInstance()->playSe(kPush);
            tap();
        },
        "");
}

// --- texts ---

namespace {

void write(engine::Node* node, const std::string& text) {
    if (auto* label = dynamic_cast<engine::Text*>(node)) {
        label->setFont(languageFont());
        label->setText(text);
    } else if (auto* field = dynamic_cast<engine::TextField*>(node)) {
        field->setFont(languageFont());
        field->setText(text);
    } else if (auto* button = dynamic_cast<engine::Button*>(node)) {
        button->setTitleFont(languageFont());
        button->setTitleText(text);
    }
}

// The letters of one language may lack in the font of another.
void changeFonts(engine::Node* node) {
    if (auto* label = dynamic_cast<engine::Text*>(node))
        label->setFont(languageFont());
    else if (auto* field = dynamic_cast<engine::TextField*>(node))
        field->setFont(languageFont());
    for (const engine::Ref<engine::Node>& child : node->children()) changeFonts(child);
}

}  // namespace

void Screen::setTexts(std::initializer_list<std::pair<std::string_view, std::string_view>> texts) {
    for (const auto& [path, id] : texts) {
        auto* node = part<engine::Widget>(path);
        write(node, directText(id));
        // The id is copied, since the view passed in may not live as long as the screen.
        texts_.push_back({node, std::string(id)});
    }
}

void Screen::followLanguage() {
    const int language = LanguageManager::getInstance()->getLanguage();
    if (language == language_) return;
    language_ = language;
    changeFonts(this);
    // A text whose node has gone gives null, which write ignores. languageChanged follows last, so
    // the screen's own texts have the final word.
    for (const FixedText& text : texts_) write(text.node.get(), directText(text.id));
    languageChanged();
}

// --- answers ---

Screen::Wait::Wait(Screen* screen) : screen_(screen) {
    events::post(events::showIndicator);
}

// Closes the indicator once, however often it is called. The destructor calls it too, so a
// callback dropped without an answer also releases the indicator. A screen that exists but is not
// running counts as gone.
bool Screen::Wait::end() {
    if (waiting_) {
        waiting_ = false;
        events::post(events::closeIndicator);
    }
    return screen_ && screen_->isRunning();
}

// --- lists ---

// A list view lays its rows out by itself, but takes widgets only.
static engine::Widget* asRow(engine::Node* slot) {
    if (auto* widget = dynamic_cast<engine::Widget*>(slot)) return widget;
    auto* row = engine::Panel::create();
    const engine::Rect box = slot->boundingBox();
    row->setSize(box.size);
    // Moves the slot so that its box starts at the row's origin: position (50, 40) with a box from
    // (30, 20) becomes (20, 20).
    slot->setPosition(slot->position() - box.origin);
    row->addChild(slot);
    return row;
}

void Screen::showSlots(engine::ScrollView* view, const std::vector<engine::Node*>& slots,
                       float gap) {
    if (engine::Node* empty = view->parent() ? view->parent()->childByName("empty") : nullptr)
        empty->setVisible(slots.empty());
    const bool sideways = view->direction() == engine::ScrollView::Direction::Horizontal;
    // Lists run along the view's direction, in lanes that lie across it.
    const auto along = [&](engine::Size size) { return sideways ? size.width : size.height; };
    const auto across = [&](engine::Size size) { return sideways ? size.height : size.width; };
    const auto box = [](const engine::Node* slot) { return slot->boundingBox().size; };

    const engine::Size room = view->size();
    // The distance from the start of the list, taken before the content changes. Vertically the
    // start is the top: an inner height of 900 in a room of 300 at y -400 gives 200.
    const float scrolled = sideways
                               ? -view->innerPosition().x
                               : view->innerPosition().y + view->innerSize().height - room.height;
    // The first slot sets the lane for all, so slots should be equally large across.
    const float lane = slots.empty() ? 0 : across(box(slots.front()));
    // One gap is added to the room because the last lane needs none: room 320, lane 100 and gap 8
    // give 328 / 108, so 3 lanes. They use 316, which leaves a margin of 2. A slot wider than the
    // room still gets one lane.
    const std::size_t lanes = static_cast<std::size_t>(
        std::max(1.0f, std::floor((across(room) + gap) / std::max(1.0f, lane + gap))));
    const float used = static_cast<float>(lanes) * (lane + gap) - gap;
    const float margin = std::max(0.0f, (across(room) - used) / 2);

    std::vector<engine::Vec2> places;  // from the upper left: along, across
    float length = 0, line = 0;
    for (std::size_t i = 0; i < slots.size(); ++i) {
        // A line is as long as its longest slot: after 50, 60 and 40 with gap 8 the next line
        // starts at 68.
        if (i % lanes == 0 && i > 0) length += line + gap, line = 0;
        line = std::max(line, along(box(slots[i])));
        places.push_back({length, margin + static_cast<float>(i % lanes) * (lane + gap)});
    }
    length += line;

    view->removeAllChildren();
    // A list view arranges its rows itself, so the computed places are not used for it.
    if (auto* list = dynamic_cast<engine::ListView*>(view)) {
        for (engine::Node* slot : slots) list->append(asRow(slot));
        return;
    }
    view->setInnerSize(sideways ? engine::Size{length, room.height}
                                : engine::Size{room.width, length});
    // Read back from the view, so that places and scrolling go by the inner size it really has.
    const float top = view->innerSize().height;
    for (std::size_t i = 0; i < slots.size(); ++i) {
        engine::Node* slot = slots[i];
        const engine::Vec2 corner = sideways ? engine::Vec2{places[i].x, top - places[i].y}
                                             : engine::Vec2{places[i].y, top - places[i].x};
        const engine::Rect now = slot->boundingBox();
        // Brings the upper left corner of the slot's box to the place, whatever the slot's anchor
        // is.
        slot->setPosition(slot->position() + corner - engine::Vec2{now.minX(), now.maxY()});
        view->addChild(slot);
    }
    // Reverses the calculation of scrolled: 300 - 900 + 200 is -400 again. It needs the new inner
    // size, so it comes last.
    if (sideways)
        view->setInnerPosition({-scrolled, 0});
    else
        view->setInnerPosition({0, room.height - top + scrolled});
}
