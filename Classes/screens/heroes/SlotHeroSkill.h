#pragma once

#include "ui/Screen.h"

namespace DB {
struct THeroActiveSkill;
struct THeroData;
}  // namespace DB
namespace engine {
class Skeleton;
}
class ClippedIcon;
class HeroContentSkill;
class NoticeUI;

// One of a hero's skills on its card. The first tap looks at it, the next one takes it into battle.
// A card that is still locked says why.
class SlotHeroSkill : public Screen {
public:
    static SlotHeroSkill* create(HeroContentSkill* tab) {
        return engine::create<SlotHeroSkill>(tab);
    }
    using Screen::init;
    bool init(HeroContentSkill* tab);

    void setData(const DB::THeroActiveSkill* skill);
    void select(int slot);  // the skill in this slot is on show
    const DB::THeroActiveSkill* skill() const { return skill_; }

protected:
    void fill() override;
    void languageChanged() override { showState(); }
    virtual void showState();
    bool isOpen() const { return selected_ && !lock_; }
    bool isEquipped() const;

private:
    const DB::THeroData* hero() const;
    void setNotice();
    void tapped();
    void equip();

    engine::Weak<HeroContentSkill> tab_;
    const DB::THeroActiveSkill* skill_ = nullptr;  // the table's
    const char* lock_ = nullptr;                   // why it can't be used: a text's id
    bool selected_ = false;
    ClippedIcon* icon_ = nullptr;  // parts and children
    NoticeUI* badge_ = nullptr;
    engine::Skeleton* light_ = nullptr;
};

// A plainer card, without the reach, and with a band only while there is a choice to make. No page
// has one yet.
class SlotSkill : public SlotHeroSkill {
public:
    static SlotSkill* create(HeroContentSkill* tab) { return engine::create<SlotSkill>(tab); }

protected:
    void showState() override;
};
