#pragma once

#include <string>

#include "data/BigInteger.h"
#include "engine/scene/Node.h"

class GameObject;
namespace engine {
class Label;
class ProgressNode;
class Sprite;
}  // namespace engine

// The bar over a fighter: how much he has left, whose side he is on, his element. Heroes show
// percents, monsters what the last second's hits added up to. Its owner is its parent.
//
// It is built when it enters the scene; what it is told before, it shows then.
class HPBar : public engine::Node {
public:
    static HPBar* create() { return engine::create<HPBar>(); }
    bool init() override;
    void onEnter() override;

    void setHPBar(const BigInteger& current, const BigInteger& maximum);
    void setTotalDamage(const BigInteger& amount);  // of one more hit; monsters only
    void updateHPBar();                             // takes the owner's elements and side anew
    int getPercent() const { return percent_; }     // rounded up: who lives has something left
    GameObject* getOwner() const;

private:
    void createHPBar();
    void showPercent();
    const char* getPathHpBar() const;

    int percent_ = 100;
    BigInteger totalDamage_;
    engine::ProgressNode* bar_ = nullptr;  // children
    engine::Sprite* element_ = nullptr;
    engine::Label* percentLabel_ = nullptr;      // heroes
    engine::Label* totalDamageLabel_ = nullptr;  // monsters
};
