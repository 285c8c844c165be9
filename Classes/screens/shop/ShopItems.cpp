/*
 * Draws the slots of the shop and decides what a tap on each does. Every kind has a create, which
 * ties the slot to its record and sets the tap, and a setUI, which can be called again at any time
 * to show the record's present state. The base class handles the touch and turns a tap on a
 * sold-out slot into a message, so the taps of the single kinds need not check for that. Kinds
 * that keep a pointer to their record need it to outlive the slot.
 */
#include "screens/shop/ShopItems.h"

#include "app/AudioManager.h"
#include "app/AuthController.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "engine/base/Text.h"
#include "screens/shop/ShopBoxPopups.h"
#include "screens/shop/ShopPopups.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"

namespace shop_text {

std::string ofGroup(int group, const char* which) {
    return FinderLocaleManager().getString("data/%s_shopgroup.json",
                                           engine::format("shopgroup_%d%s", group, which));
}

}  // namespace shop_text

namespace {

constexpr float kPressed = 0.96f;
constexpr char kPush02[] = "SE.UI.Button.Push02";
constexpr engine::Color4 kWhite{255, 255, 255, 255}, kOutOfReach{0xFF, 0xC9, 0xC2, 255};
constexpr char kSoldOutGround[] = "res/dev/ui/shop/img/img_store_slot_bg_04.png";
constexpr char kSoldOutFlag[] = "res/dev/ui/shop/img/img_bg_value_02.png";

template <class Slot>
Slot* make(int64_t id) {
    auto* const slot = engine::create<Slot>();
    // The name carries the record's id, which tells the slots of a group apart.
    slot->setName("offer." + std::to_string(id));
    return slot;
}

}  // namespace

bool ShopItemBase::init() {
    if (!Screen::init()) return false;
    layout_ = load("res/dev/csb/popup/store/store_slot.csb");
    // A slot without its layout is refused here, since the other methods use its parts unchecked.
    return layout_ != nullptr;
}

void ShopItemBase::onSlotTap(Tap tap) {
    part<engine::Widget>("btn_slot")
        ->setTouchHandler(
            [this, tap = std::move(tap)](engine::Widget* button, engine::TouchPhase phase) {
                // A cancelled touch also ends the pressed look, but only a touch that ended on the
                // button counts as a tap.
                const bool isOver =
                    phase == engine::TouchPhase::Ended || phase == engine::TouchPhase::Cancelled;
                // The highlight is asked at each phase, so a finger that slides off the button
                // releases the slot while still down.
                setPressed(!isOver && button->isHighlighted());
                if (phase != engine::TouchPhase::Ended) return;
                AudioManager::getInstance()->playSe(isSoldOut_ ? kPush02 : kPush);
                // The flag is read at the moment of the tap, so an offer that sold out after the
                // slot was made is refused as well.
                isSoldOut_ ? say("ui_0110_01") : tap();
            });
}

void ShopItemBase::setPressed(bool pressed) {
    const float scale = pressed ? kPressed : 1;
    layout_->setScale(scale);
    // The layout hangs from its upper left corner, so it is moved to shrink towards its middle.
    // For a slot of 200 by 300 at 0.96 that is 100 * 0.04 = 4 to the right and 150 * 0.04 = 6
    // down.
    layout_->setPosition(size().width / 2 * (1 - scale), -size().height / 2 * (1 - scale));
}

void ShopItemBase::setItemSlotBG(const std::string& frame) {
    part<engine::Sprite>("bg")->setFrame(frame);
}
void ShopItemBase::setIcon(const std::string& frame) {
    part<engine::Sprite>("icon")->setFrame(frame);
}
void ShopItemBase::setItemName(const std::string& id) {
    part<engine::Text>("label_name")->setText(nameText(id));
}

void ShopItemBase::setPrice(int price, int currency) {
    part<engine::ImageView>("icon_price")
        ->load(GameController::getInstance()->getPropertyIcon(currency, false),
               engine::PictureKind::Frame);
    auto* const label = part<engine::Text>("label_price_count");
    label->setText(engine::format("%d", price));
    const int rubies = GameController::getInstance()->getPropertyToInt(property::kRuby);
    // A price equal to the purse is still white: with 100 rubies, 100 can be paid and 101 cannot.
    // The colour holds until the next setUI.
    label->setTextColor(price > rubies ? kOutOfReach : kWhite);
}

void ShopItemBase::setPrice(const std::string& text) {
    // This price is a finished text without a currency of the game, so the icon goes and the label
    // takes the middle of the slot.
    part("icon_price")->setVisible(false);
    auto* const label = part<engine::Text>("label_price_count");
    label->setPositionX(size().width / 2);
    label->setText(text);
}

void ShopItemBase::setValue(const std::string& value) {
    // An empty value or "1" is no bargain worth a flag.
    const bool shows = !value.empty() && value != "1";
    part("img_bg_value")->setVisible(shows);
    if (shows)
        part<engine::Text>("lb_value")->setText(engine::fill(directText("data_0028_06"), value));
}

void ShopItemBase::setSoldout(bool soldOut) {
    isSoldOut_ = soldOut;
    if (!soldOut) return;
    setItemSlotBG(kSoldOutGround);
    part<engine::Sprite>("img_bg_value")->setFrame(kSoldOutFlag);
    part("icon")->setOpacity(120);
    part("label_name")->setOpacity(140);
    part("icon_price")->setVisible(false);
    part("label_price_count")->setVisible(false);
}

// --- chests ---

ShopItemBox* ShopItemBox::create(const Record& record) {
    auto* const slot = make<ShopItemBox>(record.ShopBoxId);
    slot->box_ = record.ShopBoxId;
    // Only the id is kept, and the record is looked up at each tap and in setUI, since the list of
    // chests may be read anew. A chest that is no longer in it does not open.
    slot->onSlotTap([box = slot->box_] {
        if (const Record* record = DB::ShopData::get()->box(box))
            openPopup<SimpleRewardBoxItems>(*record);
    });
    return slot;
}

void ShopItemBox::setUI() {
    const Record* const record = DB::ShopData::get()->box(box_);
    if (!record) return;
    setIcon(record->ProductIconRes);
    setItemName(record->BoxName);
    setPrice(record->Price, record->PriceCategory);
    setValue(record->Value);
    // The popup's own count decides, so slot and popup agree on when a chest is used up.
    setSoldout(SimpleRewardBoxItems::left(*record) <= 0);
}

// --- offers of the day ---

ShopItemDaily* ShopItemDaily::create(const Record& record) {
    auto* const slot = make<ShopItemDaily>(record.Id);
    slot->record_ = &record;
    slot->onSlotTap([&record] { openPopup<SimpleDailyItemPopup>(record); });
    return slot;
}

// The record does not matter: all groups of the day share one timer, while the other countdowns
// here add the group's number to get one each.
int ShopItemDaily::countdownOf(const Record&) {
    return countdown::kDailyGroups;
}

void ShopItemDaily::setUI() {
    setIcon(record_->Icon);
    setItemName(record_->GroupName);
    setPrice(static_cast<int>(record_->Price), record_->PriceCategory);
    setValue(record_->Value);
    // A SellCount of 3 is sold out at the third purchase.
    setSoldout(record_->BuyCount >= record_->SellCount);
}

// --- goods ---

ShopItemNormal* ShopItemNormal::create(const Record& record) {
    auto* const slot = make<ShopItemNormal>(record.Id);
    slot->record_ = &record;
    slot->onSlotTap([&record] {
        // The purse is checked at the tap, so that without enough rubies the message comes at once
        // and no popup opens.
        if (GameController::getInstance()->getPropertyToInt(property::kRuby) < record.Price)
            return say("ui_0110");
        openPopup<SimpleNormalPopup>(record);
    });
    return slot;
}

int ShopItemNormal::countdownOf(const Record& record) {
    return countdown::kNormalGroup + record.GroupType;
}

// Nothing is marked as sold out here, as these goods have no count of purchases to compare.
void ShopItemNormal::setUI() {
    setIcon(record_->ProductIconRes);
    setItemName(record_->Name);
    setPrice(record_->Price, record_->PriceCategory);
    setValue(record_->Value);
}

// --- packages ---

ShopItemPackage* ShopItemPackage::create(const Record& record) {
    auto* const slot = make<ShopItemPackage>(record.Id);
    slot->record_ = &record;
    slot->onSlotTap([&record] {
        // A guest gets a message instead of the popup, though the slot looks the same to him.
        if (AuthController::getInstance()->isLoggedInGuest()) return say("ui_0059_04");
        openPopup<SimplePackagePopup>(record);
    });
    return slot;
}

int ShopItemPackage::countdownOf(const Record& record) {
    return countdown::kPackageGroup + record.BuyGroup;
}

void ShopItemPackage::setUI() {
    setIcon(record_->Icon);
    setItemName(record_->PackageName);
    // The price is the record's text, so this picks the setPrice without a currency, and the purse
    // has no say in its colour.
    setPrice(record_->PurchaseName);
    setValue(record_->Value);
    setSoldout(record_->BuyCount >= record_->SellCount);
}

// --- by the cart ---

ShopItemSpecial* ShopItemSpecial::create(const Record& record) {
    auto* const slot = make<ShopItemSpecial>(record.Id);
    slot->record_ = &record;
    // A tap only shows a message; no popup belongs to this kind.
    slot->onSlotTap([] { say("ui_0059_04"); });
    return slot;
}

int ShopItemSpecial::countdownOf(const Record& record) {
    return countdown::kSpecialGroup + record.GroupType;
}

void ShopItemSpecial::setUI() {
    setIcon(record_->ProductIconRes);
    setItemName(record_->Name);
    setPrice(record_->PurchaseName);
    setValue(record_->Value);
}
