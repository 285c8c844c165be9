/*
 * Fills the shop's popups and sends their purchases. The shared setup calls setupOffer, where each
 * kind puts its record into the common parts: picture, title, text, countdown and the two buttons.
 * The popups keep pointers to their table records, so those must stay in place while a popup is
 * open. Purchases are answered later through weak pointers, as the player may have closed the
 * popup by then.
 */
#include "screens/shop/ShopPopups.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/Ids.h"
#include "app/TimeManager.h"
#include "engine/base/Text.h"
#include "net/ServerManager.h"
#include "screens/shop/Purchase.h"
#include "screens/shop/ShopItems.h"
#include "ui/BasicButton.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"

namespace {

constexpr float kMargin = 10;
constexpr float kDim = 0.88f;  // the name lies right on the shop

constexpr char kRuby[] = "res/dev/ui/common/icon/img/icon_ruby.png";
constexpr char kCross[] = "res/dev/ui/common/icon/img/icon_x.png";

}  // namespace

void ShopPopup::setup() {
    SimpleLayerPopup::setup();
    setPanelOpacity(kDim);
    // Comes before showPopup(), so that the popup appears with its offer already filled in.
    setupOffer();
    showPopup();
    enabledScreenClose(false);
}

void ShopPopup::onExit() {
    // The countdown was given this popup as its delegate and must not call it once it has gone.
    // Without a period the id is still 0 here.
    TimerEventController::getInstance()->removeDelegate(timerId_, this, timerKind_);
    SimpleLayerPopup::onExit();
}

void ShopPopup::describe(const char* title, const std::string& text, const std::string& tip) {
    setContentTitle(directText(title));
    setContentTip(tip);
    auto* const label = engine::Text::create(text, languageFont(), 28);
    label->setName("label_content");
    label->setOutline(OUTLINE_COLOR, 2);
    label->setAlignment(engine::AlignX::Left);
    // The width is fixed and the height left at 0, so the text wraps and finds its own height.
    // This must precede the reading of that height below.
    label->setArea({scrollView_->size().width - 2 * kMargin, 0});
    // The scrolled area follows the text: a label 300 high makes it 320, and the label's upper
    // edge then lies at 310, one margin below the top.
    setScrollInnerSize({scrollView_->size().width, label->size().height + 2 * kMargin});
    removeScrollItems();
    addScrollItem(label, {0, 1}, {kMargin, scrollView_->innerSize().height - kMargin});
}

void ShopPopup::setButton(BtnSelect button, const char* icon, const std::string& text, Tap tap,
                          const char* sound) {
    BasicButton* const found = getBtn(button);
    found->setVisible(true);
    // Without an icon a blank frame replaces the picture, and the text moves to the middle.
    found->find<engine::ImageView>("img")->load(icon ? icon : kBlankFrame,
                                                engine::PictureKind::Frame);
    setButtonString(button, text, icon ? AtRight : AtMiddle);
    // An empty tap adds no handler; the button only gets its look.
    if (tap) onTap(found, std::move(tap), sound);
}

void ShopPopup::setCloseButton(const char* sound) {
    setButton(
        Left, kCross, directText("ui_0037"), [this] { closePopup(); }, sound);
}

void ShopPopup::setBuyButton(int price, Tap buy, const char* sound) {
    // The price is only shown here; the purchase itself is up to the given tap.
    setButton(Right, kRuby, engine::fill(directText("data_0028_02"), price), std::move(buy), sound);
}

// --- the countdown ---

void ShopPopup::setResetTimer(int timerId, int resetType, CountdownKind kind) {
    // An offer without a period gets no countdown, and its timer part isn't made visible.
    if (resetType == 0) return;
    timerId_ = timerId;
    resetType_ = resetType;
    timerKind_ = kind;
    // The period is turned into the seconds that remain until its next end, as the time manager
    // reckons them.
    TimerEventController::getInstance()->setTimer(
        timerId, static_cast<int>(TimeManager::getInstance()->getAfter(resetType)), this, kind);
    part("timer")->setVisible(true);
    showTime();
}

void ShopPopup::onTimer(int timerId, int secondsLeft) {
    if (timerId != timerId_) return;
    // At zero the same period is set again, so an open popup goes on with the next countdown.
    secondsLeft > 0 ? showTime() : setResetTimer(timerId, resetType_, timerKind_);
}

void ShopPopup::showTime() {
    TimeManager* const time = TimeManager::getInstance();
    // The time is asked for anew rather than taken from the tick, so the label follows the time
    // manager even if ticks were missed.
    part<engine::Text>("label_timer")
        ->setText(engine::fill(directText("data_0028_05"),
                               time->getAfterString(time->getAfter(resetType_))));
}

// --- goods ---

SimpleNormalPopup* SimpleNormalPopup::create(const DB::TShopItemData& item) {
    auto* const popup = engine::create<SimpleNormalPopup>();
    popup->setName("NormalPopup");
    popup->item_ = &item;
    return popup;
}

void SimpleNormalPopup::setupOffer() {
    setMainIcon(item_->ProductIconRes);
    setMainTitle(nameText(item_->Name), AtBottom);
    describe("ui_0042", detailsText(std::to_string(item_->Id)),
             shop_text::ofGroup(item_->GroupType, "_2"));
    setCloseButton();
    setBuyButton(item_->Price, [this] { addBuffItem(); });
}

void SimpleNormalPopup::addBuffItem() {
    // Once refused, further taps show the same code again and send nothing to the server.
    if (refusal_ != 0)
        return ServerManager::getInstance()->showResultCode(
            ServerManager::getServerCategory(GameServer::Request::DoUserBuy), refusal_);
    purchase::item(item_->Id, DB::ShopData::kNormal, item_->Price,
                   [self = engine::Weak<SimpleNormalPopup>(this)](int code) {
                       // The popup may have been closed while the purchase was under way.
                       if (!self) return;
                       // After the server's trouble the goods may still come, and show then.
                       if (ServerManager::isTaken(code) || !ServerManager::isAnswered(code))
                           return self->closePopup();
                       // Only a clear refusal gets here: the popup stays open and remembers the
                       // code for later taps.
                       self->refusal_ = code;
                       self->getBtn(Right)->setBright(false);  // grey, it still says why
                   });
}

// --- packages ---

SimplePackagePopup* SimplePackagePopup::create(const DB::TShopSpecialData& package) {
    auto* const popup = engine::create<SimplePackagePopup>();
    popup->setName("PackagePopup");
    popup->package_ = &package;
    return popup;
}

void SimplePackagePopup::setupOffer() {
    setMainIcon(package_->ProductionRes);
    setMainTitle(nameText(package_->PackageName), AtBottom);
    // The buy group is part of the id, so packages of different groups don't share a countdown:
    // group 3 uses kPackagePopup + 3.
    setResetTimer(countdown::kPackagePopup + package_->BuyGroup, package_->ResetType);
    describe("ui_0058_06", detailsText(package_->DetailsText),
             shop_text::ofGroup(package_->GroupType, "_2"));
    setCloseButton();
    // The button carries the package's own price text and no ruby. A tap only shows a notice;
    // nothing is bought from here.
    setButton(Right, nullptr, package_->PurchaseName, [] { say("ui_0059_04"); });
    getBtn(Right)->setBright(false);
    // Once the purchase records have changed, what this popup shows may be outdated, so it closes
    // and has the package groups updated.
    events::hear(events::updateUserBuyRecord, this, [this] {
        closePopup();
        events::post(events::updatePackageGroup);
    });
}

// --- offers of the day ---

SimpleDailyItemPopup* SimpleDailyItemPopup::create(const DB::TShopDaily& offer) {
    auto* const popup = engine::create<SimpleDailyItemPopup>();
    popup->setName("DailyItemPopup");
    popup->offer_ = &offer;
    return popup;
}

void SimpleDailyItemPopup::setupOffer() {
    setMainIcon(offer_->ProductionRes);
    setMainTitle(nameText(offer_->GroupName), AtBottom);
    setResetTimer(countdown::kDailyPopup, offer_->ResetType);
    // Read once at opening: 2 bought of 2 is sold out, 1 of 2 is not.
    isSoldOut_ = offer_->BuyCount >= offer_->SellCount;
    describe("ui_0042", detailsText(std::to_string(offer_->Id)),
             shop_text::ofGroup(offer_->GroupType, "_2"));
    setCloseButton();
    setBuyButton(
        static_cast<int>(offer_->Price), [this] { buyItem(); }, "");
    events::hear(events::updateUserBuyRecord, this, [this] {
        closePopup();
        events::post(events::updatePackageGroup);
    });
}

void SimpleDailyItemPopup::buyItem() {
    // Checked before the sound and the request, so a tap on a sold out offer only gives the
    // notice.
    if (isSoldOut_) return say("ui_0110_01");
    AudioManager::getInstance()->playSe("SE.UI.Button.Push02");
    purchase::item(offer_->Id, DB::ShopData::kDaily, static_cast<int>(offer_->Price),
                   [self = engine::Weak<SimpleDailyItemPopup>(this)](int code) {
                       if (!self) return;
                       // Set after any answer, so another tap can't buy again while the popup
                       // waits for updateUserBuyRecord.
                       self->isSoldOut_ = true;  // until the shop has counted it
                       // A purchase that was taken leaves the popup open until that event closes
                       // it; any other answer closes it now.
                       if (!ServerManager::isTaken(code)) self->closePopup();
                   });
}
