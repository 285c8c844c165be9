/*
 * Shows up to three special offers while the battle is held, and leads on to the shop. setting()
 * picks the newcomers' or the daily offers by the count of logins, fills a place for each matching
 * package, and then writes a fixed text or starts a countdown. The countdown reports to onTimer()
 * until onExit() takes the popup off the controller.
 */
#include "screens/shop/BannerPopup.h"

#include "app/Ids.h"
#include "app/TimeManager.h"
#include "engine/base/Text.h"
#include "tables/ShopData.h"
#include "tables/UserServiceData.h"
#include "ui/Labels.h"
#include "ui/PlayParts.h"
#include "ui/SceneHudManager.h"
#include "ui/SimpleNotification.h"

namespace {

constexpr int kFirstWeek = 7;  // logins, one a day
constexpr int kOffers = 3;
// The offers of each kind have numbers in a row.
constexpr int kNewcomersFirst = 31711001, kDailyFirst = 31704001;
constexpr int kLongOffer = 31704003;  // its contents need smaller letters

std::string placeOf(int number) {
    return engine::format("item_%d", number);
}

}  // namespace

bool BannerPopup::init() {
    holdBattle();
    return TorvoPopup::init() && createPopup("res/dev/csb/popup/event/event_popup.csb", this, 0);
}

void BannerPopup::onExit() {
    // The controller was given this popup as its delegate, so it must let go before the popup is
    // destroyed. A newcomer's popup has set no timer but comes through here too.
    TimerEventController::getInstance()->removeDelegate(countdown::kBanner, this);
    TorvoPopup::onExit();
}

void BannerPopup::fill() {
    // Hidden until setTime() has something to show; for the countdown that is the first onTimer().
    part("icon_timer")->setVisible(false);
    part<engine::Text>("label_timer")->setText("");
    setTexts({{"btn_store>lb_text", "ui_0021"}});
    onTap("btn_store", [this] { openShop(); });
    onTap("bg", [this] { openShop(); });
    setting();
    enabledScreenClose(true);
    show(InOut);
}

void BannerPopup::setting() {
    const int logins = DB::UserServiceData::get()->user().LoginCount;
    // Must be set before the loop below, as getNodeContainer() reads it. The 7th login still gets
    // the newcomers' offers, the 8th the daily ones.
    isNewcomer_ = logins <= kFirstWeek;
    part<engine::ImageView>("bg")->load(isNewcomer_ ? "res/dev/ui/popup/event/img/img_event_04.png"
                                                    : "res/dev/ui/popup/event/img/img_event_05.png",
                                        engine::PictureKind::Frame);
    for (int number = 1; number <= kOffers; ++number) part(placeOf(number))->setVisible(false);
    for (const DB::TShopSpecialData* offer : DB::ShopData::get()->packages()) {
        engine::Node* const place = getNodeContainer(offer->Id);
        if (!place) continue;
        place->setVisible(true);
        const auto write = [place](const char* name, const std::string& text) {
            auto* const label = place->find<engine::Text>(name);
            if (label) label->setText(text);
            return label;
        };
        write("label_purchase", offer->PurchaseName);
        auto* const items = write("label_items", detailsText(offer->DetailsText));
        if (items) items->setFontSize(offer->Id == kLongOffer ? 18 : 24);
        write("label_value", engine::fill(directText("data_0028_06"), offer->Value));
    }
    // The third login fills in 4 and 7, the seventh 0 and 7.
    if (isNewcomer_)
        return setTime(engine::fill(directText("data_0073_03"), kFirstWeek - logins, kFirstWeek));
    TimerEventController::getInstance()->setTimer(
        countdown::kBanner, static_cast<int>(TimeManager::getInstance()->getAfter(1)), this);
}

engine::Node* BannerPopup::getNodeContainer(int offerId) {
    // For a newcomer 31711002 gives 2 and so "item_2"; the daily 31704002 gives a number far below
    // 1, hence null, and setting() skips it.
    const int number = offerId - (isNewcomer_ ? kNewcomersFirst : kDailyFirst) + 1;
    return number >= 1 && number <= kOffers ? part(placeOf(number)) : nullptr;
}

void BannerPopup::setTime(const std::string& text) {
    part<engine::Text>("label_timer")->setText(text);
    part("icon_timer")->setVisible(true);
}

void BannerPopup::onTimer(int timerId, int secondsLeft) {
    if (timerId == countdown::kBanner)
        setTime(TimeManager::getInstance()->getAfterString(secondsLeft));
}

void BannerPopup::openShop() {
    // The button and the background both lead here, and a second tap must not open a second shop.
    // The flag is set only once there is a shop, so after a failure the next tap tries again.
    if (opensShop_) return;
    engine::Node* const shop = play_parts::make("ShopLayer");
    if (!shop) return;
    opensShop_ = true;
    // A shop that already has a parent is left where it is.
    if (!shop->parent()) {
        auto* const huds = SceneHudManager::getInstance();
        const engine::Size screen = huds->getPlayGameHudSize();
        shop->setPosition(screen.width / 2, screen.height / 2);
        huds->addChild(shop, SceneHudManager::Popup);
    }
    closePopup();
    say("ui_0059_04");  // he finds all else there
}
