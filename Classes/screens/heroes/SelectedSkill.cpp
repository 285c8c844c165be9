/*
 * Shows a hero's skill as a single icon and, on a touch, a popup that lists its grades. The icon
 * passes its table record to the popup, which looks up all grades of the same hero and slot and
 * writes them into the rows of its layout. The popup comes and goes by events: it announces itself
 * on entering and asks for its removal when touched.
 */
#include "screens/heroes/SelectedSkill.h"

#include "app/Events.h"
#include "engine/base/Text.h"
#include "tables/SkillData.h"
#include "ui/ClippedIcon.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"

// --- all steps ---

void SelectedSkillInfo::open(const DB::THeroActiveSkill* skill) {
    SelectedSkillInfo* info = create(skill);
    if (!info) return;
    info->setName("SelectedSkillInfo");
    SceneHudManager::getInstance()->addHud(info, SceneHudManager::Popup);
}

bool SelectedSkillInfo::init(const DB::THeroActiveSkill* skill) {
    skill_ = skill;
    return Screen::init() && load("res/dev/csb/menu/hero/skill/skill_info.csb");
}

void SelectedSkillInfo::onEnter() {
    Screen::onEnter();
    // Reset on each entry, so that a popup which is shown again can be closed again.
    removed_ = false;
    events::post<engine::Node>(events::addUi, this);
}

void SelectedSkillInfo::fill() {
    part<engine::Text>("title>label_level")->setText("");
    setTexts({{"title>label_build", "ui_0005_03"}, {"title>label_info", "ui_0005_04"}});
    // Measured after the text is set, so the icon follows its length: for a caption of 100 by 20
    // it sits at (95, 10).
    const engine::Size caption = part("title>label_build")->size();
    part("title>label_build>icon")->setPosition(caption.width * 0.95f, caption.height / 2);
    onTap("root", [this] {
        // Further touches before the popup is gone don't ask for its removal a second time.
        if (!std::exchange(removed_, true)) events::post<engine::Node>(events::removeUi, this);
    });
    setupSlotData();
}

void SelectedSkillInfo::setupSlotData() {
    int line = 0;
    for (const DB::THeroActiveSkill* grade :
         DB::SkillData::get()->grades(skill_->Hero, skill_->SlotNum)) {
        const std::string row = engine::format("skill_lv_%d", ++line);
        // The layout sets the limit: with rows for five grades, a sixth is left out. Rows beyond
        // the last grade keep what the layout gave them.
        if (!find(row)) return;
        const auto number = [](int value) { return engine::fill(directText("data_0001"), value); };
        part<engine::Text>(row + ">label_level")->setText(number(grade->Grade));
        part<engine::Text>(row + ">label_build")->setText(number(grade->RequireBuildUp));
        part<engine::Text>(row + ">label_info")->setText(detailsText(grade->DetailsText));
    }
}

// --- one skill ---

bool SelectedSlotSkill::init(const DB::THeroActiveSkill* skill) {
    skill_ = skill;
    return Screen::init() && load("res/dev/csb/menu/hero/skill/slot_skill_big.csb");
}

void SelectedSlotSkill::fill() {
    // A skill without a record still gets its slot, with an empty icon name.
    const DB::TActiveSkill* const looks = DB::SkillData::get()->skill(skill_->ActiveSkillID);
    ClippedIcon::addTo(part("clipping_node"),
                       "res/dev/ui/common/clipping/img/img_clipping_slot_square_01.png",
                       "res/local/sprite/item/normal/img/img_bg_blink.png")
        ->setIcon(looks ? looks->Icon : "");
    onTap(
        "btn_slot", [this] { SelectedSkillInfo::open(skill_); }, "SE.UI.Button.Push02");
}
