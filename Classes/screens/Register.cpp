/*
 * Fills the registries through which the rest of the game reaches these screens without including
 * them. Short names open whole screens, part names make nodes and components for the stage, and
 * links carry rewards and times away to their handlers. registerScreens has to run before anything
 * asks for one of these names, since a lookup finds only what was added by then.
 */
#include "screens/Register.h"

#include "app/Events.h"
#include "app/Ids.h"
#include "app/Links.h"
#include "hud/ScrollMenu.h"
#include "notices/ContentPopups.h"
#include "screens/Screens.h"
#include "screens/away/OfflineController.h"
#include "screens/away/OfflineRewardChecker.h"
#include "screens/heroes/HeroContentContainer.h"
#include "screens/heroes/HeroList.h"
#include "screens/heroes/SelectedSkill.h"
#include "screens/menu/SideMenu.h"
#include "screens/options/OptionContentContainer.h"
#include "screens/options/PopupCoupon.h"
#include "screens/party/PartyContentContainer.h"
#include "screens/party/PassiveBuffObject.h"
#include "screens/quests/DailyGiftPopup.h"
#include "screens/quests/DailyGiftRewardChecker.h"
#include "screens/quests/LetterBox.h"
#include "screens/quests/LetterBoxButton.h"
#include "screens/quests/QuestButton.h"
#include "screens/quests/QuestLayer.h"
#include "screens/rewards/RewardPopups.h"
#include "screens/rewards/RewardToasts.h"
#include "screens/shop/BannerPopup.h"
#include "screens/shop/ShopButton.h"
#include "screens/shop/ShopLayer.h"
#include "screens/stage/NavigatorInfoPopup.h"
#include "screens/stage/WarpPopup.h"
#include "screens/videos/AdHud.h"
#include "screens/workshops/ProductContentContainer.h"
#include "tables/GameContentData.h"
#include "tables/HeroData.h"
#include "tables/SkillData.h"
#include "ui/PlayParts.h"
#include "ui/SceneHudManager.h"

namespace {

// Holds a view of the name, not a copy; the string literals in the table live as long as the
// program.
struct Named {
    std::string_view name;
    screens::Opener open;
};

// The category is a template argument because an Opener is a plain function pointer and cannot
// carry captured values. Each instance fits into the table directly.
template <MenuCategory category>
void showPage() {
    DetailLayerController::getInstance()->turnTo(category);
}

// By name.
constexpr Named kScreens[] = {
    {"banner", [] { openPopup<BannerPopup>(); }},
    {"coupon", [] { openPopup<PopupCoupon>(); }},
    {"gifts", [] { openPopup<DailyGiftPopup>(); }},
    {"hero",
     [] {
         // The page is turned first, so the hero's details are added to the page they belong to.
         showPage<MenuCategory::Heroes>();
         DetailLayerController::getInstance()->addDetailContent(
             HeroContentContainer::create(DB::HeroData::get()->hero(10100001)));
     }},
    {"heroes", showPage<MenuCategory::Heroes>},
    {"letters", [] { openPopup<LetterBox>(); }},
    {"new hero", [] { openPopup<RewardPopupHero>(10100002); }},
    {"new item",
     [] {
         openPopup<RewardPopupItem>("item_welcome", "res/dev/ui/item/store/img/item_welcome.png");
     }},
    {"options", showPage<MenuCategory::Option>},
    {"party", showPage<MenuCategory::Party>},
    {"quests", [] { openPopup<QuestLayer>(); }},
    {"review",
     [] {
         // The popup takes the record by dereferencing it, so the content table must be loaded
         // before this name is opened.
         openPopup<PopupContentReview>(
             *DB::GameContentData::get()->content(content_id::kReviewNotice));
     }},
    {"shop", [] { openPopup<ShopLayer>(); }},
    {"skill",
     [] {
         // This one is no openPopup call: the node is added to the popup layer, placed, and then
         // announced by hand.
         auto* skill = SelectedSlotSkill::create(DB::SkillData::get()->heroSkill(10100001, 0, 0));
         SceneHudManager::getInstance()->addHud(skill, SceneHudManager::Popup);
         skill->setPosition(360, 640);
         events::post(events::addUi, static_cast<engine::Node*>(skill));  // the back key closes it
     }},
    {"survey", [] { events::post(events::betaSurvey); }},
    {"workshops", showPage<MenuCategory::Production>},
};

}  // namespace

void registerScreens() {
    for (const auto& [name, open] : kScreens) screens::add(name, open);
    registerHeroScreens();
    registerOptionScreens();
    registerPartyScreens();
    registerWorkshopScreens();
    Links::get().showRewards = [](const std::vector<DB::TShopItemData*>& items) {
        if (!items.empty()) SimpleRewardItems::show(items);  // a refused purchase brings nothing
    };
    // These makers accept whatever arguments the caller passes and ignore them, so a single form
    // of call serves all nodes. They return the new node to the caller.
    play_parts::addNode("NaviInfoPopup", [](auto&&...) { return openPopup<NavigatorInfoPopup>(); });
    // The warp popup has its own way of opening on the stage, so it is created and opened in two
    // steps.
    play_parts::addNode("WarpPopup", [](auto&&...) {
        auto* warp = WarpPopup::create();
        warp->openOnStage();
        return warp;
    });
    // StartContentComponent attaches this part by the same string. If the two differ, it finds no
    // checker and the time away is not shown when a play begins.
    play_parts::addComponent("OfflineRewardChecker", [] { return OfflineRewardChecker::create(); });
    Links::get().enterForeground = [] { OfflineController::getInstance()->enterForeground(); };
    // The link tells the leaving first, setTime wants the return first, hence the swap. Left at
    // 1000 and returned at 4600 becomes setTime(4600, 1000), which is 3600 seconds away; unswapped
    // it would be negative and count as 0.
    Links::get().setTimeAway = [](int64_t left, int64_t returned) {
        OfflineController::getInstance()->setTime(returned, left);
    };
    RightScrollMenu::setVideoIcon(
        [](DB::TAdvertiseData& video) { return AdHudFactory::create(video); });
    // Also looked up by name in StartContentComponent, both at the start of a play and for the
    // gift of a new day.
    play_parts::addComponent("DailyGiftRewardChecker",
                             [] { return DailyGiftRewardChecker::create(); });
    play_parts::addNode("PassiveBuffObject", [](auto&&...) { return PassiveBuffObject::create(); });
    play_parts::addNode("QuestButton", [](auto&&...) { return QuestButton::create(); });
    play_parts::addNode("LetterBoxButton", [](auto&&...) { return LetterBoxButton::create(); });
    play_parts::addNode("ShopHud", [](auto&&...) { return ShopButton::create(); });
    // Opens the same popup as the screen name "shop", but hands the node back to the caller.
    play_parts::addNode("ShopLayer", [](auto&&...) { return openPopup<ShopLayer>(); });
    play_parts::addNode("notice.bottom.menu", [](auto&&...) { return BtnSideMenu::create(); });
}
