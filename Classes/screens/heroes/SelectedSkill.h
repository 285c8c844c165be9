#pragma once

#include "ui/Screen.h"

namespace DB {
struct THeroActiveSkill;
}

// All steps of one of a hero's skills: from which build-up on, and what each brings. A touch closes
// it.
class SelectedSkillInfo : public Screen {
public:
    static SelectedSkillInfo* create(const DB::THeroActiveSkill* skill) {
        return engine::create<SelectedSkillInfo>(skill);
    }
    static void open(const DB::THeroActiveSkill* skill);
    using Screen::init;
    bool init(const DB::THeroActiveSkill* skill);
    void onEnter() override;

protected:
    void fill() override;
    void languageChanged() override { setupSlotData(); }

private:
    void setupSlotData();
    const DB::THeroActiveSkill* skill_ = nullptr;  // the table's
    bool removed_ = false;
};

// A skill by itself. A touch tells its steps.
class SelectedSlotSkill : public Screen {
public:
    static SelectedSlotSkill* create(const DB::THeroActiveSkill* skill) {
        return engine::create<SelectedSlotSkill>(skill);
    }
    using Screen::init;
    bool init(const DB::THeroActiveSkill* skill);

protected:
    void fill() override;

private:
    const DB::THeroActiveSkill* skill_ = nullptr;
};
