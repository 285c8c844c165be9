/*
 * Shows one hero at a time and keeps his picture, level, stats and power in step with hero_, which
 * the whole page reads. Tabs, arrows and the listener are set up once, in fill, which then opens
 * the first tab and shows the hero. An arrow swaps hero_ and runs those last two steps again, with
 * the open tab in place of the first. Changes to his strengths arrive by event and end in
 * updateUI, as a change of language does.
 */
#include "screens/heroes/HeroContentContainer.h"

#include <algorithm>

#include "app/AtlasManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/SpineManager.h"
#include "engine/base/Text.h"
#include "notices/NoticeUIManager.h"
#include "screens/heroes/HeroContentSkill.h"
#include "screens/heroes/HeroContentSkin.h"
#include "screens/heroes/HeroContentWeapon.h"
#include "stats/GetLocaleStat.h"
#include "stats/StatController.h"
#include "stats/StatData.h"
#include "tables/HeroData.h"
#include "ui/ColorHelper.h"
#include "ui/Growth.h"
#include "ui/Labels.h"

namespace {

// The lines of the column, from the top.
constexpr int kStats[] = {stat_kind::AD, stat_kind::HP, stat_kind::AS,
                          stat_kind::DR, stat_kind::CR, stat_kind::CD};

}  // namespace

bool HeroContentContainer::init(const DB::THeroData* hero) {
    hero_ = hero;
    return TabbedContent::init() && load("res/dev/csb/menu/hero/detail_hero_content.csb");
}

void HeroContentContainer::fill() {
    // The factories read hero_ when they run, not when they are set here, so one set of tabs
    // serves whichever hero the arrows bring.
    setTabs(
        {{"btn_tab_L", content_id::kWeaponTab, "res/dev/ui/menu/hero/img/icon_menu_weapon_%02d.png",
          "ui_0040_06", [this] { return HeroContentWeapon::create(this); }},
         {"btn_tab_C", content_id::kSkillTab, "res/dev/ui/menu/hero/img/icon_menu_skill_%02d.png",
          "ui_0005_05",
          [this] { return HeroContentSkill::create(hero_, [this] { buildupEffect(); }); }},
         {"btn_tab_R", content_id::kSkinTab, "res/dev/ui/menu/hero/img/icon_menu_skin_%02d.png",
          "ui_0005_07", [this] { return HeroContentSkin::create(hero_); }}});
    for (const auto& [name, step] : {std::pair{"btn_left", -1}, std::pair{"btn_right", 1}}) {
        auto* const button = part<engine::Widget>(name);
        engine::Skeleton* const light =
            SpineManager::getInstance()->addAnimation(button, "res/local/spine/ui/btn_arrow_next/");
        // The light is seen only while its press animation runs: a tap shows it, the end of the
        // animation hides it. When light is null the arrow turns all the same.
        if (light) {
            light->setVisible(false);
            light->setCompleteListener([light](int, auto&&) { light->setVisible(false); });
        }
        onTap(
            button,
            [this, light, step = step] {
                if (light) light->setVisible(true);
                if (light) light->setAnimation(0, "arrow_next_press_1", false);
                turn(step);
            },
            "SE.UI.Button.Push02");
    }
    events::hear(events::updateHeroStatUi, this, [this](const int*) { updateUI(); });
    openTab(0);
    showHero();
}

// HeroContentSkin confirms the same sum, hero id plus tab id, after a purchase, so both places
// must form it alike.
int HeroContentContainer::noticeKey(int id) const {
    return hero_->Id + id;
}

void HeroContentContainer::leave() {
    DetailLayerController::getInstance()->removeDetailContent();
}

// --- who it is ---

void HeroContentContainer::showHero() {
    battlePow_ = {part<engine::Text>("label_battle"), part<engine::Text>("hero>label_effect"),
                  PowerLabel::Tells::Changes, 30};
    NoticeUIManager::getInstance()->confirmNotice(hero_->Id);
    updateUI();
    showNotices();
}

void HeroContentContainer::turn(int step) {
    const std::vector<DB::THeroData*> friends = DB::HeroData::get()->ownedHeroes();
    const auto at = std::find(friends.begin(), friends.end(), hero_);
    // A hero who is not among the owned ones has no neighbours here, so from him the arrows lead
    // nowhere.
    if (at == friends.end()) return;
    const auto count = static_cast<int>(friends.size());
    // Adding count before the remainder keeps the index from going negative: of 3 heroes, -1 from
    // 0 gives (0 - 1 + 3) % 3 = 2, and +1 from 2 gives 0. A single hero follows himself.
    const int next = (static_cast<int>(at - friends.begin()) + step + count) % count;
    hero_ = friends[static_cast<std::size_t>(next)];
    // Comes after the change of hero_, because the tab's content is made for the hero that the
    // factory finds there.
    openTab(openedTab());
    showHero();
}

void HeroContentContainer::updateUI() {
    updateAvatarContainer();
    updateHeroInfo();
    battlePow_.show(StatController::getInstance()->getCombatPower(hero_->Id));
}

void HeroContentContainer::updateAvatarContainer() {
    auto* picture = part<engine::Sprite>("sp_hero");
    // Both branches are needed, as the sprite stays the same: grey put on for a hero not owned has
    // to come off once an owned one is shown.
    hero_->ActiveState != DB::HeroData::kNotOwned
        ? Color::ColorHelper::releaseShaderProgram(picture)
        : Color::ColorHelper::setGrayScaleShaderProgram(picture);
    picture->setFrame(hero_->HeroImage);
}

void HeroContentContainer::updateHeroInfo() {
    part<engine::Text>("icon_level>label_value")->setText(engine::format("%d", hero_->Lv));
    part<engine::Text>("icon_build>label_value")->setText(engine::format("%d", hero_->BuildUp));
    auto* element = part<engine::ImageView>("icon_battle");
    // Read before the load and put back after it, so the icon keeps its measure whichever picture
    // it gets.
    const engine::Size size = element->size();
    element->load(AtlasManager::getInstance()->getElementPath(hero_->HeroAT, hero_->HeroDT),
                  engine::PictureKind::Frame);
    element->setSize(size);

    const Stat stats = StatController::getInstance()->getFinalStat(hero_->Id);
    int line = 0;
    for (const int kind : kStats) {
        // Counted up before use, so the first kind, AD, lands in "stat_01>" and the sixth, CD, in
        // "stat_06>". A kind added to kStats needs a line of the layout to go with it.
        const std::string name = engine::format("stat_%02d>", ++line);
        const DB::TStatInfoData* const info = DB::StatData::get()->kind(kind);
        part<engine::Text>(name + "label_stat_name")->setText(info ? nameText(info->StatName) : "");
        part<engine::Text>(name + "label_stat_value")
            ->setText(GetLocaleStat::getStrStatBasic(kind, stats));
    }
}

// The skill tab calls this from levelup once the build-up has gone through, so BuildUp is read
// afresh here. Only this number is touched; stats and power wait for updateUI.
void HeroContentContainer::buildupEffect() {
    auto* label = part<engine::Text>("icon_build>label_value");
    label->setText(engine::format("%d", hero_->BuildUp));
    flashGrown(label);
}
