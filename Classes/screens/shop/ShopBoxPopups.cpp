/*
 * Runs the chest popups, in which the goods and the chest's animation must both be ready before
 * the contents show. The base class sets up the chest, reports through onOpened when it stands
 * open, and keeps the goods in goods_ until showRewardItems takes them out. The popup for rubies
 * starts purchase and opening together and waits for both in join; the one for a video has its
 * goods first and opens the chest at a touch. What is still in goods_ when a popup leaves goes to
 * showElsewhere.
 */
#include "screens/shop/ShopBoxPopups.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/Ids.h"
#include "app/Links.h"
#include "app/SpineManager.h"
#include "engine/app/Scheduler.h"
#include "engine/base/Text.h"
#include "engine/skeleton/Skeleton.h"
#include "screens/rewards/RewardNodes.h"
#include "screens/shop/Purchase.h"
#include "screens/shop/ShopItems.h"
#include "tables/AdvertiseData.h"
#include "ui/BasicButton.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"

namespace {

constexpr float kNameAbove = 348, kLimitAbove = 302;  // over the chest's foot
constexpr float kGap = 10;
constexpr char kPush02[] = "SE.UI.Button.Push02";

engine::Text* addText(engine::Node* parent, const char* name, float size, float y) {
    auto* const text = engine::Text::create("", languageFont(), size);
    text->setName(name);
    text->setOutline(OUTLINE_COLOR, 2);
    text->setLimits({640, 0});
    text->setPosition(engine::Vec2{0, y});
    parent->addChild(text);
    return text;
}

}  // namespace

void ShopBoxPopup::setBox(const DB::TShopBoxData& box) {
    chest_ = SpineManager::getInstance()->getAnimation(box.Motion);
    if (chest_) {
        chest_->setName("spine_box");
        chest_->setSkin(box.Skin);
        chest_->slotsToSetup();
        // The end of one animation leads to the next step: "create" passes into the "idle" loop,
        // and "open" reports to the subclass.
        chest_->setCompleteListener([this](int, const std::string& done) {
            if (done == "create") chest_->setAnimation(0, "idle", true);
            if (done == "open") onOpened();
        });
        main_->addChild(chest_);
        chest_->setAnimation(0, "create", false);
    }
    AudioManager::getInstance()->playSe(box.Audio + ".Show");
    addText(main_, "label_box_name", 40, kNameAbove)->setText(nameText(box.BoxName));
}

void ShopBoxPopup::playOpening() {
    AudioManager::getInstance()->playSe(box_.Audio + ".Open");
    // Without a chest, or when the animation does not start, the listener has no "open" to report.
    // Calling onOpened here keeps the popup from waiting for it forever.
    if (!chest_ || !chest_->setAnimation(0, "open", false)) onOpened();
}

void ShopBoxPopup::showRewardItems() {
    removeScrollItems();
    scrollView_->setDirection(engine::ScrollView::Direction::Horizontal);
    fillList(
        scrollView_, std::exchange(goods_, {}),
        [](const DB::TShopItemData* item) { return RewardItemSlot::create(*item, item->Quantity); },
        kGap);
    if (chest_) chest_->setAnimation(0, "idle_open", true);
    AudioManager::getInstance()->playSe("SE.UI.Slot.GetItem");
}

void ShopBoxPopup::onExit() {
    showElsewhere(goods_);
    ShopPopup::onExit();
}

void ShopBoxPopup::showElsewhere(const Goods& goods) {
    if (goods.empty()) return;
    // The goods are copied into the task, since the popup that held them may be gone when it runs.
    engine::Scheduler::instance().post([goods] {
        if (const auto& show = Links::get().showRewards) show(goods);
    });
}

// --- for rubies ---

SimpleRewardBoxItems* SimpleRewardBoxItems::create(const DB::TShopBoxData& box) {
    auto* const popup = engine::create<SimpleRewardBoxItems>();
    popup->setName("BoxPopup");
    popup->box_ = box;
    return popup;
}

int SimpleRewardBoxItems::limit(const DB::TShopBoxData& box) {
    // The limit is in pieces, the result in purchases, rounded down: a BuyLimit of 10 with a
    // BuyQuantity of 3 gives 3. A quantity of 0 gives 0 instead of a division by zero.
    return box.BuyQuantity == 0 ? 0 : box.BuyLimit / box.BuyQuantity;
}

int SimpleRewardBoxItems::left(const DB::TShopBoxData& box) {
    const DB::TUserShopBoxData* const had = DB::ShopData::get()->userBox(box.ShopBoxId);
    // Without a record of the player's own the chest counts as used up. The lower bound keeps a
    // count above the limit, say 4 of 3, from showing as -1.
    return had ? std::max(0, limit(box) - had->BuyCount) : 0;
}

void SimpleRewardBoxItems::setupOffer() {
    setBox(box_);
    limit_ = addText(main_, "label_limit", 28, kLimitAbove);
    limit_->setTextColor({0xB4, 0xC0, 0xDE, 255});
    setResetTimer(static_cast<int>(box_.Id), box_.ResetType, CountdownKind::Box);
    describe("ui_0058_06", detailsText(box_.DetailsText), shop_text::ofGroup(box_.GroupType, "_2"));
    reloadBoxUI();
    events::hear(events::changeGamePlayDate, this, [this] {
        // The tables are renewed first, because showLimit reads the player's count from them.
        DB::ShopData::get()->renew();
        showLimit();
    });
}

void SimpleRewardBoxItems::buyBox() {
    if (isBuying_) return;
    // The grey button still takes taps, so this check is what stops a purchase beyond the limit.
    if (left(box_) <= 0) return say("ui_0110_01");
    AudioManager::getInstance()->playSe(kPush);
    isBuying_ =
        purchase::box(box_, [self = engine::Weak<SimpleRewardBoxItems>(this)](const Goods& goods) {
            events::post(events::updatePackageGroup);  // it may have been the last one
            if (self && self->isRunning()) {
                self->goods_ = goods;
                return goods.empty() ? self->closePopup() : self->join();
            }
            showElsewhere(goods);
        });
    // When the purchase did not start, the buttons and the list stay as they were, and the chest
    // stays shut.
    if (!isBuying_) return;
    isJoined_ = false;
    removeScrollItems();
    for (const BtnSelect button : {Left, Right}) getBtn(button)->setVisible(false);
    playOpening();
}

void SimpleRewardBoxItems::join() {
    // Called by the answer and by the opened chest, in either order. The first call finds
    // isJoined_ false, sets it and leaves; the second finds it true and goes on. buyBox must
    // therefore reset the flag before each opening.
    if (!std::exchange(isJoined_, true)) return;
    isBuying_ = false;
    showRewardItems();
    reloadBoxUI();
}

void SimpleRewardBoxItems::showLimit() {
    limit_->setText(engine::format("%d / %d", left(box_), limit(box_)));
    getBtn(Right)->setBright(left(box_) > 0);  // grey, it still says why
}

void SimpleRewardBoxItems::reloadBoxUI() {
    // Runs at setup and again after each chest, when buyBox has hidden both buttons. The limit
    // comes last, so that it decides whether the right one ends up grey.
    setCloseButton();
    setBuyButton(
        box_.Price, [this] { buyBox(); }, "");
    showLimit();
}

// --- for a video ---

SimpleRewardBoxItemsByAd* SimpleRewardBoxItemsByAd::create(const DB::TAdvertiseData& video,
                                                           std::function<void()> watch) {
    // An unknown chest gives null instead of a popup, which the caller has to expect.
    const DB::TShopBoxData* const box = DB::ShopData::get()->anyBox(video.ItemId);
    if (!box) return nullptr;
    auto* const popup = engine::create<SimpleRewardBoxItemsByAd>();
    popup->setName("BoxVideoPopup");
    popup->holdBattle();
    popup->box_ = *box;
    popup->video_ = video.Id;
    popup->watch_ = std::move(watch);
    return popup;
}

void SimpleRewardBoxItemsByAd::setupOffer() {
    setBox(box_);
    describe("ui_0058_06", detailsText(box_.DetailsText), directText("ui_0058_08"));
    setCloseButton(kPush02);
    setButton(
        Right, "res/dev/ui/common/icon/img/icon_adv.png", directText("ui_0058_10"),
        [this] {
            // The function is moved out before it is called: a second tap finds nothing to play,
            // and the local copy lasts even if the call closes this popup.
            if (const auto watch = std::exchange(watch_, nullptr)) watch();
        },
        kPush02);
    prompt_ = addText(root_, "label_open", 46, 0);
    prompt_->setText(directText("ui_0111_01"));
    prompt_->setPositionFraction({0.5f, 0.2f});
    prompt_->setVisible(false);
    events::hear(events::adFinish, this, [this](DB::TAdvertiseData* video) {
        // These events tell of any video, so the id decides whether this popup is meant.
        if (video && video->Id == video_) getDropBoxItems();
    });
    events::hear(events::adUnpaid, this, [this](DB::TAdvertiseData* video) {
        if (video && video->Id == video_) getBtn(Right)->setBright(false);
    });
}

void SimpleRewardBoxItemsByAd::getDropBoxItems() {
    goods_ = DB::ShopData::get()->won();
    if (goods_.empty()) return closePopup();  // the server has refused it, or brings it later
    removeScrollItems();
    for (const BtnSelect button : {Left, Right}) getBtn(button)->setVisible(false);
    prompt_->setVisible(true);
    background_->setTakesTouches(false);
    onTapAnywhere(root_, scrollView_, [this] {
        // The handler goes first, so that a second touch cannot start the opening again. Until
        // this touch the goods wait in goods_, and leaving now would show them elsewhere.
        root_->setTouchHandler(nullptr);
        prompt_->setVisible(false);
        playOpening();
    });
}

void SimpleRewardBoxItemsByAd::onOpened() {
    if (goods_.empty()) return closePopup();
    showRewardItems();
    part<engine::Text>("label_box_name")->setText("");
    setButton(
        Middle, nullptr, directText("ui_0036"), [this] { closePopup(); }, kPush02);
}
