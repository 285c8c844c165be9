/*
 * Runs a page of up to nine item cards and the panel for the chosen one, whose single button
 * either builds it up with copies or raises its grade for rubies. Selecting a card sets the item,
 * and updateUI then derives stats and button from the table's record. The button's step is kept in
 * step_, which press acts on. After a successful answer from the server, sendData redraws the
 * cards and the panel from the same records. GetStatInfo holds the values last shown, so a redraw
 * can tell what has grown; it is reset on each selection so that two different items are never
 * compared.
 */
#include "screens/items/ItemPanel.h"

#include <algorithm>
#include <cmath>

#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "app/SpineManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "notices/NoticeUIManager.h"
#include "stats/GetStatInfo.h"
#include "stats/StatData.h"
#include "tables/ItemTable.h"
#include "ui/CardLook.h"
#include "ui/ClippedIcon.h"
#include "ui/Growth.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"
#include "ui/TorvoPopupBasic.h"
#include "ui/TouchTooltip.h"

namespace actions = engine::actions;

namespace {

constexpr int kSlots = 9;    // that a page has room for
constexpr int kAtOnce = 10;  // levels a tap
constexpr int kHighestGrade = 5;
constexpr float kIconScale = 0.86f;  // 120 wide on the card
constexpr engine::Color3 kGold{255, 234, 132}, kDeepGold{255, 211, 51};

// By ItemPanel::State: what a tap answers, and how the button looks.
struct Answer {
    // A text's id, or null when the step can go ahead.
    const char* refusal;
    int style;
};
// Indexed by State, so the rows must follow the order of that enum. Just BuildUp and Upgrade have
// no refusal, and press relies on this when it chooses between the two.
constexpr Answer kAnswers[] = {{"ui_0040_01", 603}, {"ui_0047", 603}, {nullptr, 601},
                               {"ui_0040_02", 503}, {nullptr, 501},   {"ui_0013_06", 503}};

// One copy is the item itself and can't be spent. With none owned this is 0, not -1.
int spareCopies(const DB::TItemData& item) {
    return std::max(0, item.Quantity - 1);
}

// The server's client tells why something was refused, but keeps codes of one digit to itself.
void sayRefused(const char* what, int code) {
    if (code < 1 || code > 9) return;
    SimpleNotification::getInstance()->showNoti(FinderLocaleManager().getServerCode(what, code));
}

void explain(const DB::TStatInfoData& kind) {
    AudioManager::getInstance()->playSe("SE.UI.Menu.ShowUp");
    TouchTooltip::open(kind.Icon, nameText(kind.StatName), detailsText(kind.DetailsText));
}

}  // namespace

// The manner is kept by address and must outlive the panel. The items are the table's own records,
// so the panel sees their new values without being handed them again.
bool ItemPanel::init(const Manner& manner, std::vector<DB::TItemData*> items,
                     std::function<void()> grown) {
    manner_ = &manner;
    items_ = std::move(items);
    grown_ = std::move(grown);
    return Screen::init() && load(manner.layout);
}

void ItemPanel::fill() {
    for (const char* label : {"label_name", "label_level", "label_build", "label_build_quantity"})
        part<engine::Text>(label)->setText("");
    setTexts({{"progress_bar>Text_1", "ui_0040_05"}});
    SpineManager& figures = *SpineManager::getInstance();
    upgradeLight_ = figures.addAnimation(part("btn_buildup"), "res/local/spine/ui/btn_evolve/");
    engine::Node* const content = part("content");
    pressLight_ = figures.addAnimation(content, "res/local/spine/ui/btn_upgrade_equipment/");
    if (pressLight_) pressLight_->setPositionY(content->size().height * 0.29f);
    // The layout decides how many lines there are: the count ends at the first missing number, so
    // a gap would hide the lines after it.
    for (int i = 0; engine::Node* line = find(engine::format("stat_%d", i)); ++i)
        lines_.push_back(line);
    part("container_info")->setVisible(false);
    onTap(
        "btn_buildup", [this] { press(); }, "");

    // Items past the ninth get no card. The places in the layout count from 01, the items from 0.
    for (std::size_t i = 0; i < items_.size() && i < kSlots; ++i) {
        ItemSlot* const slot = createSlot();
        part(engine::format("slot_%02d", static_cast<int>(i) + 1))->addChild(slot);
        slot->setData(this, items_[i]);
        slots_.push_back(slot);
    }
    // Comes after the cards are made, since select marks the chosen one among them. The first item
    // is chosen even when it isn't owned.
    if (!items_.empty()) select(items_.front());
    // Rubies can change while the page is open, and with them the step between FewRubies and
    // Upgrade.
    for (const auto& purse : {events::updateGem, events::updateAllProperty})
        events::hear(purse, this, [this] { setButtonState(); });
}

void ItemPanel::select(const DB::TItemData* item) {
    item_ = item;
    // Forgets the values of the item shown before, or the difference between two items would
    // appear as growth.
    GetStatInfo::getInstance()->reset();
    for (ItemSlot* slot : slots_) slot->select(item);
    updateUI();
}

// --- the chosen one ---

void ItemPanel::updateUI() {
    if (!item_) return;
    manner_->table()->refreshed(item_->Id);
    part<engine::Text>("label_name")->setText(nameText(item_->Name));
    part<engine::Text>("label_level")
        ->setText(engine::fill(directText("data_0001"), item_->BuildUp));
    // In single precision, as the game has always counted: 15 of 100 is 16 %.
    const float built = static_cast<float>(item_->BuildUp) /
                        static_cast<float>(std::max<int>(1, item_->BuildUpMaximum));
    // An item that isn't owned keeps an empty bar and hides its stats, whatever its record says of
    // the build-up. The maximum is taken as at least 1 so that the division holds.
    const bool isOwned = item_->Quantity > 0;
    part<engine::LoadingBar>("progress_bar")->setPercent(isOwned ? std::ceil(built * 100.0f) : 0);
    part("container_info")->setVisible(isOwned);
    if (isOwned) showStats();
    setButtonState();
}

void ItemPanel::showStats() {
    const std::vector<const DB::TStatData*>& stats =
        DB::StatData::get()->group(manner_->table()->statGroup(*item_));
    // What it was before, so that what has grown can rise; nothing after a choice.
    GetStatInfo& texts = *GetStatInfo::getInstance();
    // A reference into GetStatInfo, not a copy. That is why the new values are saved at the very
    // end, after the last comparison.
    const std::vector<DB::TStatData>& before = texts.getPrevItemStatList();
    const int builtBefore = texts.getPrevItemData().BuildUp;
    for (std::size_t i = 0; i < lines_.size(); ++i) {
        auto* const icon = lines_[i]->find<engine::Sprite>("icon_stat");
        auto* const label = lines_[i]->find<engine::Text>("label_stat");
        auto* const added = lines_[i]->find<engine::Text>("label_stat_add");
        auto* const button = lines_[i]->find<engine::Widget>("button");
        if (!icon || !label || !added || !button) continue;
        const DB::TStatInfoData* const kind =
            i < stats.size() ? DB::StatData::get()->kind(stats[i]->StatType) : nullptr;
        icon->setFrame(kind ? kind->Icon : kBlankFrame);
        label->setText("");
        button->setTakesTouches(kind != nullptr);
        if (engine::Node* strip = find(engine::format("strip_%d", static_cast<int>(i))))
            strip->setVisible(kind != nullptr);
        if (kind)
            onTap(
                button, [kind] { explain(*kind); }, "");
        // Lines beyond the item's stats have been blanked above and end here.
        if (i >= stats.size()) continue;
        const BigInteger value = texts.getTotalStat(stats[i], item_->BuildUp);
        label->setText(texts.getStrStatBasic(stats[i], value));
        if (i >= before.size()) continue;
        // Old and new stats are matched by their position, not by their type, so the groups of two
        // grades need to list them in the same order. The old value is reckoned with the old
        // build-up: 120 now against 100 before shows a gain of 20.
        const BigInteger grown = value - texts.getTotalStat(&before[i], builtBefore);
        if (grown <= BigInteger::ZERO) continue;

        flashGrown(label);
        added->stopAllActions();
        added->setText(texts.getStrAddStat(stats[i]->StatType, grown));
        added->setColor(kGold);
        // An interrupted rise leaves the label somewhere between 0 and 24. Starting from 0 again
        // keeps it from climbing higher with each quick tap.
        const engine::Vec2 home{added->position().x, 0};
        added->setPosition(home);
        // Nothing else can be grown until it has risen.
        added->runAction(actions::sequence(
            {actions::together(
                 {actions::tintTo(0.25f, kDeepGold), actions::moveBy(0.25f, {0, 24})}),
             actions::delay(0.25f), actions::call(whenAnswered([added] { added->setText(""); }))}));
    }
    if (!before.empty()) {
        flashGrown(part("label_level"));
        auto* const bar = part("progress_bar");
        bar->stopAllActions();
        bar->setColor(kGold);
        bar->runAction(actions::tintTo(0.5f, {255, 255, 255}));
    }
    texts.savePrevItemData(item_);
    texts.savePrevItemStatList(stats);
}

// --- the button ---

ItemPanel::Step ItemPanel::nextStep(const DB::TItemData& item, int rubies) {
    // The checks go from the strongest obstacle down: not owned, then fully built up, and just
    // then the grade and the rubies. Rubies equal to the cost are enough.
    if (item.Quantity == 0) return {NotOwned};
    if (item.BuildUp >= item.BuildUpMaximum) {
        if (item.Grade >= kHighestGrade) return {Max};
        return {rubies < item.UpgradeCost ? FewRubies : Upgrade};
    }
    // All or one: what lies between is never offered.
    const int all = std::min(item.BuildUpMaximum - item.BuildUp, kAtOnce);
    // At 95 of 100 levels with 2 copies a level, all is 5 and needs 10 spare copies. Eleven copies
    // leave 10 spare and give 5 levels; ten leave 9 and give 1 level for 2 copies. With two copies
    // one is spare, so the state is FewCopies, still with 1 level so that the button can show its
    // price.
    const int levels = all * item.BuildUpCost <= spareCopies(item) ? all : 1;
    return {levels * item.BuildUpCost <= spareCopies(item) ? BuildUp : FewCopies, levels};
}

// A build-up tells its price, beside the copies; any other text stands in the middle.
void ItemPanel::setButtonState() {
    if (!item_) return;
    // Label, price and press all work from this one step, so the levels sent to the server are
    // those the button showed.
    step_ = nextStep(*item_, GameController::getInstance()->getPropertyToInt(property::kRuby));
    const State state = step_.state;
    const bool isBuildUp = state == BuildUp || state == FewCopies;
    auto* const button = part<engine::Button>("btn_buildup");
    AtlasManager::getInstance()->setButtonTexture(button, kAnswers[state].style, true);
    auto* const label = part<engine::Text>("label_build");
    label->setText(isBuildUp           ? engine::fill(directText("data_0031"), step_.levels)
                   : state == NotOwned ? directText("ui_0040_04")
                   : state == Max      ? directText("ui_0005_06")
                                       : directText("ui_0075"));
    // Anchor, alignment and position change together: a build-up's text ends at 95 % of the width,
    // leaving room for the price, while the others are centred on the button.
    label->setAnchor({isBuildUp ? 1.0f : 0.5f, 0.5f});
    label->setAlignment(isBuildUp ? engine::AlignX::Right : engine::AlignX::Center,
                        engine::AlignY::Center);
    label->setPositionFraction(isBuildUp ? engine::Vec2{0.95f, 0.7f} : engine::Vec2{0.5f, 0.5f});
    part<engine::Text>("label_build_quantity")
        ->setText(isBuildUp
                      ? engine::fill(directText("data_0031_01"), step_.levels * item_->BuildUpCost)
                      : "");
    part("icon_copies")->setVisible(isBuildUp);
    if (!upgradeLight_) return;
    // The skeleton is brought back to its first pose even when it gets hidden, so that the next
    // upgrade doesn't start from a pose left half-way.
    upgradeLight_->clearTrack(0);
    upgradeLight_->poseToSetup();
    upgradeLight_->setVisible(state == Upgrade);
    if (state == Upgrade) upgradeLight_->setAnimation(0, "evolve_idle", true);
}

void ItemPanel::press() {
    // While an answer is awaited, further taps do nothing. Otherwise a second one would be sent
    // with a step that the first is about to change.
    if (!item_ || asking_) return;
    if (const char* const refusal = kAnswers[step_.state].refusal) {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push02");
        return say(refusal);
    }
    AudioManager::getInstance()->playSe("SE.UI.Button.ItemUpgrade");
    if (pressLight_) pressLight_->setAnimation(1, "enhance_press", false);
    step_.state == BuildUp ? buildUp() : showUpgradePopup();
}

void ItemPanel::buildUp() {
    // Must be cleared in the answer whether it succeeded or not, or the button would stay dead.
    asking_ = true;
    manner_->table()->buildUp(item_->Id, step_.levels, whenAnswered([this](int code) {
                                  asking_ = false;
                                  if (code == 0) return sendData();
                                  sayRefused("enhance", code);
                              }));
}

void ItemPanel::showUpgradePopup() {
    askForRubies(directText("ui_0075"), directText("ui_0075_01"), item_->UpgradeCost,
                 [panel = engine::Weak<ItemPanel>(this), id = item_->Id] {
                     if (panel) panel->upgrade(id);
                 });
}

void ItemPanel::upgrade(int id) {
    // Tested again because press set nothing before the popup opened; the flag is raised here,
    // once the player has agreed.
    if (asking_) return;
    asking_ = true;
    auto show = whenAnswered([this](int code) {
        asking_ = false;
        if (code == 0) return sendData();
        sayRefused("evolve", code);
        GetStatInfo::getInstance()->reset();  // nothing has grown
        updateUI();
    });
    // The manner's function is copied into the answer, so calling it needs no panel. It runs
    // before the page redraws itself.
    manner_->table()->upgrade(id, [upgraded = manner_->upgraded, show](int code) mutable {
        if (code == 0 && upgraded) upgraded();
        show(code);
    });
}

void ItemPanel::sendData() {
    // There is no reset here, unlike in select: the values from before the growth must still be
    // there for updateUI to show the difference.
    if (grown_) grown_();
    for (ItemSlot* slot : slots_) slot->update();
    updateUI();
}

// --- a card ---

bool ItemSlot::init(const ItemPanel::Manner& manner) {
    manner_ = &manner;
    return Screen::init() && load(manner.slotLayout);
}

void ItemSlot::fill() {
    icon_ = ClippedIcon::addTo(part("clipping_node"), "", "");
    icon_->setScale(kIconScale);
    light_ = SpineManager::getInstance()->getAnimation("res/local/spine/ui/btn_weapon/");
    if (light_) icon_->addInside(light_);
    engine::Node* const card = part("bg");
    // As large as the card, so that the stars can be laid out by its size and removed together
    // without touching the card's other children.
    grades_ = engine::Node::create();
    grades_->setSize(card->size());
    card->addChild(grades_);
    onTap(
        "btn_slot", [this] { tapped(); }, "");
}

void ItemSlot::setData(ItemPanel* panel, const DB::TItemData* item) {
    panel_ = panel;
    item_ = item;
    update();
    setNotice();
}

void ItemSlot::update() {
    // The grade is filled into the picture's name, so a risen item changes its picture here.
    icon_->setIcon(engine::fill(item_->Icon, item_->Grade));
    icon_->setGrey(item_->Quantity == 0);
    icon_->setOpacity(item_->Quantity == 0 ? 110 : 255);
    part<engine::Text>("label_quantity")->setText(engine::format("%d", spareCopies(*item_)));
    showCard();
}

void ItemSlot::select(const DB::TItemData* chosen) {
    // Compared by address: both pointers must come from the same table.
    chosen_ = chosen == item_;
    showCard();
}

void ItemSlot::showCard() {
    auto* const card = part<engine::ImageView>("bg");
    // Being chosen goes before not being owned, which matters for the first item, chosen when the
    // page opens.
    setCardLook(card, chosen_                ? CardLook::Chosen
                      : item_->Quantity == 0 ? CardLook::NotOwned
                                             : CardLook::Plain);
    card->setScale(chosen_ ? 1.2f : 1.0f);
    setGradeIcon(chosen_ ? item_->Grade : 0);
}

void ItemSlot::setGradeIcon(int grade) {
    // Built anew each time; grade 0 leaves the card without stars or empty places.
    grades_->removeAllChildren();
    if (grade == 0) return;
    for (int i = 0; i < kHighestGrade; ++i) {
        auto* const place =
            engine::Sprite::createWithFrame("res/dev/ui/common/icon/img/icon_grade_01.png");
        place->setAnchor({0, 1});
        // Centres the row of five. On a card 200 wide with places of 30, the side is 25 and they
        // start at 25, 55, 85, 115 and 145.
        const float side = (grades_->size().width - kHighestGrade * place->size().width) / 2;
        place->setPosition(side + static_cast<float>(i) * place->size().width,
                           grades_->size().height - 10);
        if (i < grade) {
            // The pictures are numbered one above the grade, as 01 is the empty place. Grade 3
            // puts picture 04 on the first three places and leaves two empty.
            auto* const star = engine::Sprite::createWithFrame(
                engine::format("res/dev/ui/common/icon/img/icon_grade_%02d.png", grade + 1));
            star->setPosition(middleOf(place));
            place->addChild(star);
        }
        grades_->addChild(place);
    }
}

// How many copies came since the player last looked. He looks now.
void ItemSlot::setNotice() {
    NoticeUIManager& notices = *NoticeUIManager::getInstance();
    // Read before it is confirmed below. With no new copies the label is left as it is.
    const int copies = notices.getNotice(NoticeUIManager::kCounter, item_->Id);
    if (copies <= 0) return;
    notices.confirmNotice(item_->Id);
    part<engine::Text>("label_new")->setText(engine::fill(directText("data_0045_03"), copies));
}

void ItemSlot::tapped() {
    // A card without its item only says so and doesn't change the choice.
    if (item_->Quantity == 0) return say("ui_0040_04");
    if (light_) light_->setAnimation(0, "weapon_press", false);
    AudioManager::getInstance()->playSe("SE.UI.Button.Push02");
    if (panel_) panel_->select(item_);
}
