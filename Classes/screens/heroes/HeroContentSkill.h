#pragma once

#include <functional>
#include <vector>

#include "screens/heroes/SlotSkillStat.h"

namespace DB {
struct THeroData;
}  // namespace DB
namespace UI::Hero {
class HeroUpgradeComponent;
}
class SlotHeroSkill;

// A hero's skills: which of them he takes into battle, what the one on show can do, and how far its
// strengths are from their next levels. One tap builds the hero up for one stone, and all his
// skills with him.
class HeroContentSkill : public Screen {
public:
    // `grown` is called at once after each build-up.
    static HeroContentSkill* create(const DB::THeroData* hero, std::function<void()> grown) {
        return engine::create<HeroContentSkill>(hero, std::move(grown));
    }
    using Screen::init;
    bool init(const DB::THeroData* hero, std::function<void()> grown);

    void select(const DB::THeroActiveSkill* skill);  // shows it
    void update();                                   // he takes another one along

protected:
    void fill() override;
    void languageChanged() override { updateUI(); }

private:
    struct StatInfo {
        std::string text, icon, title, body;
    };

    void loadSkillDataList();
    void updateUI();
    StatInfo statInfo(SkillStrength strength) const;
    void setStatInfo(SkillStrength strength);
    void setButtonEvent();
    void levelup();

    const DB::THeroData* hero_ = nullptr;          // the table's, as the next
    const DB::THeroActiveSkill* skill_ = nullptr;  // on show
    std::function<void()> grown_;
    const char* refusal_ = nullptr;  // why there is no build-up now: a text's id
    UI::Hero::HeroUpgradeComponent* upgrade_ = nullptr;  // a part
    std::vector<SlotHeroSkill*> skills_;                 // children of the layout
    std::vector<SlotSkillStat*> strengths_;
    engine::Skeleton* light_ = nullptr;
};
