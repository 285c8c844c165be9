#pragma once

#include "data/BigInteger.h"
#include "engine/scene/Node.h"

class GameObject;

// The bar over a fighter: how much he has left, whose side he is on, his element. Heroes show
// percents, monsters what the last second's hits added up to. Its owner is its parent.
//
// It is built when it enters the scene; what it is told before, it shows then.
class HPBar : public engine::Node {
public:
    static HPBar* create() { return engine::create<HPBar>(); }
    void onEnter() override;

    void setHPBar(const BigInteger& current, const BigInteger& maximum);
    void setTotalDamage(const BigInteger& amount);  // of one more hit; monsters only
    void setElement();                              // takes the owner's elements and side anew
    GameObject* getOwner() const;
};
