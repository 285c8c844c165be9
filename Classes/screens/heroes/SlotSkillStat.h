#pragma once

#include "engine/skeleton/Skeleton.h"
#include "screens/heroes/PopupSkillBuffTip.h"
#include "ui/Screen.h"

namespace DB {
struct THeroActiveSkill;
}

// The strengths of a skill, in the order in which its tab shows them.
enum class SkillStrength { Damage = 0, Cooltime = 1, Buff = 2 };

// One strength of the skill on show: its level, and how far the hero's build-up is on the way to
// the next one. A touch explains it.
class SlotSkillStat : public Screen {
public:
    static SlotSkillStat* create(SkillStrength strength) {
        return engine::create<SlotSkillStat>(strength);
    }
    using Screen::init;
    bool init(SkillStrength strength);

    void setData(const DB::THeroActiveSkill& skill, int build);
    // The hero has reached this build-up: a light when it opens the next level.
    void levelupSkillStat(int build);

protected:
    void fill() override;

private:
    // Where a grade opened the level that the skill has; 0 when it is another one.
    int getPrevReqBuildUpLv(const DB::THeroActiveSkill& grade,
                            const DB::THeroActiveSkill& skill) const;

    SkillStrength strength_ = SkillStrength::Damage;
    int next_ = 0;  // the build-up that opens the next level; 0 = there is none
    PopupSkillBuffTip::Tip tip_;
    engine::Skeleton* light_ = nullptr;  // a child
};
