#include "screens/Register.h"

#include "app/Links.h"
#include "hud/ScrollMenu.h"
#include "play/PlayParts.h"
#include "screens/away/OfflineController.h"
#include "screens/away/OfflineRewardChecker.h"
#include "screens/heroes/HeroList.h"
#include "screens/menu/SideMenu.h"
#include "screens/options/OptionContentContainer.h"
#include "screens/party/PartyContentContainer.h"
#include "screens/party/PassiveBuffObject.h"
#include "screens/quests/DailyGiftRewardChecker.h"
#include "screens/quests/LetterBoxButton.h"
#include "screens/quests/QuestButton.h"
#include "screens/rewards/RewardToasts.h"
#include "screens/shop/ShopButton.h"
#include "screens/shop/ShopLayer.h"
#include "screens/stage/NavigatorInfoPopup.h"
#include "screens/stage/WarpPopup.h"
#include "screens/videos/AdHud.h"
#include "screens/workshops/ProductContentContainer.h"

void registerScreens() {
    registerHeroScreens();
    registerOptionScreens();
    registerPartyScreens();
    registerWorkshopScreens();
    Links::get().showRewards = [](const std::vector<DB::TShopItemData*>& items) {
        if (!items.empty()) SimpleRewardItems::show(items);  // a refused purchase brings nothing
    };
    play_parts::addNode("NaviInfoPopup", [](auto&&...) { return openPopup<NavigatorInfoPopup>(); });
    play_parts::addNode("WarpPopup", [](auto&&...) {
        auto* warp = WarpPopup::create();
        warp->openOnStage();
        return warp;
    });
    play_parts::addComponent("OfflineRewardChecker", [] { return OfflineRewardChecker::create(); });
    Links::get().enterForeground = [] { OfflineController::getInstance()->enterForeground(); };
    Links::get().setTimeAway = [](int64_t left, int64_t returned) {
        OfflineController::getInstance()->setTime(returned, left);
    };
    RightScrollMenu::setVideoIcon(
        [](DB::TAdvertiseData& video) { return AdHudFactory::create(video); });
    play_parts::addComponent("DailyGiftRewardChecker",
                             [] { return DailyGiftRewardChecker::create(); });
    play_parts::addNode("PassiveBuffObject", [](auto&&...) { return PassiveBuffObject::create(); });
    play_parts::addNode("QuestButton", [](auto&&...) { return QuestButton::create(); });
    play_parts::addNode("LetterBoxButton", [](auto&&...) { return LetterBoxButton::create(); });
    play_parts::addNode("ShopHud", [](auto&&...) { return ShopButton::create(); });
    play_parts::addNode("ShopLayer", [](auto&&...) { return openPopup<ShopLayer>(); });
    play_parts::addNode("notice.bottom.menu", [](auto&&...) { return BtnSideMenu::create(); });
}
