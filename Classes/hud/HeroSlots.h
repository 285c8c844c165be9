#pragma once

#include "battle/GameObject.h"
#include "engine/draw/Label.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Widgets.h"
#include "hud/HeroUpgradeComponent.h"

class SkillButtonCoolTimer;
namespace DB {
struct THeroActiveSkill;
struct THeroData;
}  // namespace DB

// A hero's big skill on his card. It fires when he lives, there is somebody to hit, and neither his
// own rest nor the short one after anybody's skill runs.
class InGameSkillSlot : public engine::Node {
public:
    static InGameSkillSlot* create() { return engine::create<InGameSkillSlot>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void setData(GameObject* hero);
    void clear();
    bool isReady() const;
    bool onShot();  // whether it fired
    void setUIState(bool alive);
    GameObject* getHero() const { return hero_; }
    int getSkillID() const { return skillId_; }

private:
    const DB::THeroActiveSkill* skillRow() const;
    GameObject* hero_ = nullptr;  // the pool's
    int skillId_ = 0;
    bool cooling_ = false, globalCooling_ = false, alive_ = false;
    engine::Sprite* background_ = nullptr;  // children
    engine::Sprite* icon_ = nullptr;
    SkillButtonCoolTimer* skillTimer_ = nullptr;
    SkillButtonCoolTimer* globalTimer_ = nullptr;
};

// A hero's picture with his level, and the most levels that the player's coins can pay now: 100, 10
// or 1. One tap buys them.
class InGameHeroSlot : public engine::Node {
public:
    static InGameHeroSlot* create() { return engine::create<InGameHeroSlot>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void setData(GameObject* hero);
    void clear();
    void setIncreaseLevel();  // what is offered, anew
    void onLevelup();
    void setUIState(bool alive);
    void playSkillEffect();
    engine::Size getSlotSize() const;
    engine::Node* card() const { return background_; }

private:
    bool offer(int levels, const std::string& cost);
    void withdrawOffer();
    void showLevel();
    void showGain();

    GameObject* hero_ = nullptr;             // the pool's
    const DB::THeroData* record_ = nullptr;  // the table's
    int offerLevels_ = 0;
    BigInteger offerCost_;
    int boughtLevels_ = 0;  // since his stats were last renewed
    engine::Ref<UI::Hero::HeroUpgradeComponent> upgrade_;
    engine::Sprite* background_ = nullptr;  // children
    engine::Sprite* portrait_ = nullptr;
    engine::Sprite* elementFrame_ = nullptr;
    engine::Sprite* elementIcon_ = nullptr;
    engine::Label* levelText_ = nullptr;
    engine::Label* gainText_ = nullptr;
    engine::Skeleton* offerEffect_ = nullptr;
    engine::Skeleton* levelUpEffect_ = nullptr;
};

// One place of the party in the bar: card, skill, and the finger's place over both. In the normal
// game a tap buys levels, in the battles of the side modes it fires the skill.
class InGameHeroUISlot : public engine::Node {
public:
    static InGameHeroUISlot* create() { return engine::create<InGameHeroUISlot>(); }
    bool init() override;

    void setData(GameObject* hero);
    void clear();
    int getHeroID() const { return hero_ ? hero_->getID() : 0; }
    bool onSkillShot() { return skillButton_->onShot(); }
    void updateHeroLevel();
    void reloadIncreaseLevel();

private:
    void onTouch();
    void setAlive(const GameObject* hero, bool alive);
    GameObject* hero_ = nullptr;
    InGameHeroSlot* heroButton_ = nullptr;
    InGameSkillSlot* skillButton_ = nullptr;
};
