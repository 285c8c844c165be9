#pragma once

#include <map>
#include <memory>
#include <vector>

#include "battle/BasicSkill.h"
#include "battle/Stage.h"
#include "engine/scene/Events.h"

class InGameHeroUISlot;
class InGameSkillSlot;

// Leads the party's bar at the bottom of the screen: three places, each with a hero's card and his
// skill. It puts whoever comes onto the ground into his place, launches the skills that fire, lets
// them fire by themselves while the player's buff for that runs, and slides the bar out of the way
// of the menu.
//
// It belongs to its battle, and so do the skills that it keeps.
class InGameHeroUIController : public StagePart<InGameHeroUIController> {
public:
    ~InGameHeroUIController() override;
    void init();

    void make(engine::Node* bottom);  // builds the bar; the old one is forgotten
    void setHero(GameObject* hero);
    void setHero(int id);
    void showUI();
    void hideUI();
    void setAutoSkill();

private:
    template <class Call>
    void forSlots(Call call) const;
    void shotSkill(const InGameSkillSlot& slot);
    void onAutoSkill();
    void runAutoSkill();
    void slideTo(float y);

    engine::Weak<engine::Node> bottom_;
    std::vector<engine::Weak<InGameHeroUISlot>> slots_;
    std::map<int, std::unique_ptr<BasicSkill>> skills_;  // by id, as made for who launched it first
    std::vector<engine::Ref<engine::EventListener>> listeners_;
};
