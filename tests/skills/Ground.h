/*
 * Sets up the ground on which the skill tests fight. Ground loads the content, registers the
 * skills and puts a Stage on a test phone; hero() and mob() then place Fighters there, and pass()
 * runs frames so that blows, buffs and timers move on. A Fighter keeps what it receives in lists
 * and loses no health by it, so a test can strike it again and again and read the lists
 * afterwards.
 */
#pragma once

#include <cmath>

#include "app/GameController.h"
#include "battle/GameObject.h"
#include "battle/Stage.h"
#include "skills/Register.h"
#include "support/TestPhone.h"
#include "tables/Content.h"

// Somebody on the ground who does nothing but remember what happens to him.
class Fighter : public GameObject {
public:
    void damage(const BigInteger& amount) override { hits.push_back(amount); }
    void heal(const BigInteger& amount) override { healed.push_back(amount); }
    // What counts is the attack of the source at this moment, so the list keeps the strength of
    // the shield and not who gave it.
    void shield(GameObject& source) override { shields.push_back(source.getAD()); }
    void state(std::string_view name) override { states.emplace_back(name); }
    bool stand() { return enterStage(); }

    // Set up like sentences: mob().at(600, 400).aggro(1)
    Fighter& at(float x, float y) {
        setPosition(x, y);
        setSpawnLocation({x, y});
        return *this;
    }
    Fighter& aggro(int point) { return setAggroPoint(point), *this; }
    Fighter& line(int line) { return setHorizontalLineNum(line), *this; }
    Fighter& attack(int ad) { return setAD(ad), *this; }
    // The points left belong to the object, the full points to its stats; searches by share need
    // both.
    Fighter& hp(int now, int full) { return setHP(now), getStat()->setHP(full), *this; }

    BigInteger taken() const {
        BigInteger sum;
        for (const BigInteger& hit : hits) sum += hit;
        return sum;
    }
    std::vector<BigInteger> hits, healed, shields;
    std::vector<std::string> states;
};

// The battle's ground with content's tables, on a phone that nobody sees.
class Ground : public Content {
protected:
    void SetUp() override {
        Content::SetUp();
        registerSkills();
        phone_ = std::make_unique<TestPhone>();
        stage_ = phone_->add(Stage::create());
        GameController::getInstance()->setStageLayer(stage_);
        GameController::getInstance()->setPlayModeType(PlayModeType::Stage);
        GameController::getInstance()->resetPlayState();
    }
    void TearDown() override {
        // The controller lets go of the stage before the scene is emptied, and the extra frame
        // lets the removal finish while the phone still exists.
        GameController::getInstance()->setStageLayer(nullptr);
        phone_->scene()->removeAllChildren();
        phone_->frames(1);
    }

    Fighter& hero(int id = 10100001) {
        return fighter(IdentityType::Player, class_type::kHero, id);
    }
    Fighter& mob() {
        return fighter(IdentityType::Monster, class_type::kMonster | class_type::kNormal, 0);
    }
    // Time runs in 60 frames a second, so 0.25 s are 15 frames. Rounding keeps a product just
    // below a whole number from losing a frame.
    void pass(double seconds) { phone_->frames(static_cast<int>(std::lround(seconds * 60))); }

    std::unique_ptr<TestPhone> phone_;
    // Declared after phone_, so this reference is released before the phone is destroyed.
    engine::Ref<Stage> stage_;

private:
    Fighter& fighter(IdentityType side, unsigned classType, int id) {
        Fighter& made = *engine::create<Fighter>();
        made.setIdentityType(side);
        made.setClassType(classType);
        made.setObjectType(ObjectType::Fighter);
        made.setID(id);
        made.set(object_flag::kInUse | object_flag::kTargetable);
        // 10000 is a factor of one for skill damage, so a hero skill deals its attack times its
        // rate.
        made.getStat()->setSD(10000);
        EXPECT_TRUE(made.stand());
        return made;
    }
};
