#include "screens/Screens.h"

#include "app/Events.h"
#include "app/Ids.h"
#include "notices/ContentPopups.h"
#include "screens/heroes/HeroContentContainer.h"
#include "screens/heroes/SelectedSkill.h"
#include "screens/options/PopupCoupon.h"
#include "screens/quests/DailyGiftPopup.h"
#include "screens/quests/LetterBox.h"
#include "screens/quests/QuestLayer.h"
#include "screens/rewards/RewardPopups.h"
#include "screens/shop/BannerPopup.h"
#include "screens/shop/ShopLayer.h"
#include "tables/GameContentData.h"
#include "tables/HeroData.h"
#include "tables/SkillData.h"
#include "ui/SceneHudManager.h"

namespace screens {

namespace {

void showPage(MenuCategory category) {
    DetailLayerController& menu = *DetailLayerController::getInstance();
    if (menu.category() != category) menu.show(category);
}

struct Entry {
    std::string_view name;
    void (*open)();
};

// By name.
constexpr Entry kScreens[] = {
    {"banner", [] { openPopup<BannerPopup>(); }},
    {"coupon", [] { openPopup<PopupCoupon>(); }},
    {"gifts", [] { openPopup<DailyGiftPopup>(); }},
    {"hero",
     [] {
         showPage(MenuCategory::Heroes);
         DetailLayerController::getInstance()->addDetailContent(
             HeroContentContainer::create(DB::HeroData::get()->hero(10100001)));
     }},
    {"heroes", [] { showPage(MenuCategory::Heroes); }},
    {"letters", [] { openPopup<LetterBox>(); }},
    {"new hero", [] { openPopup<RewardPopupHero>(10100002); }},
    {"new item",
     [] {
         openPopup<RewardPopupItem>("item_welcome", "res/dev/ui/item/store/img/item_welcome.png");
     }},
    {"options", [] { showPage(MenuCategory::Option); }},
    {"party", [] { showPage(MenuCategory::Party); }},
    {"quests", [] { openPopup<QuestLayer>(); }},
    {"review",
     [] {
         openPopup<PopupContentReview>(
             *DB::GameContentData::get()->content(content_id::kReviewNotice));
     }},
    {"shop", [] { openPopup<ShopLayer>(); }},
    {"skill",
     [] {
         auto* skill = SelectedSlotSkill::create(DB::SkillData::get()->heroSkill(10100001, 0, 0));
         SceneHudManager::getInstance()->addHud(skill, SceneHudManager::Popup);
         skill->setPosition(360, 640);
     }},
    {"survey", [] { events::post(events::betaSurvey); }},
    {"workshops", [] { showPage(MenuCategory::Production); }},
};

}  // namespace

bool open(std::string_view name) {
    for (const Entry& entry : kScreens) {
        if (entry.name != name) continue;
        entry.open();
        return true;
    }
    return false;
}

std::vector<std::string_view> names() {
    std::vector<std::string_view> names;
    for (const Entry& entry : kScreens) names.push_back(entry.name);
    return names;
}

}  // namespace screens
