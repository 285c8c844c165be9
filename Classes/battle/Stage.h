#pragma once

#include <memory>
#include <vector>

#include "app/BattleGround.h"

class GameObject;
class Stage;

// What belongs to a fight and goes with its stage: the resolver of hits, the pools, the places. One
// of each kind stands on a stage; see `StagePart`.
class StagePartBase {
public:
    virtual ~StagePartBase() = default;
};

// The battle's ground. Everyone who fights stands on it, in order of arrival, and takes himself off
// when he leaves the scene.
//
// The stage also owns the battle's services and takes them along when it goes, so that nothing of
// one fight is left in the next. Pauses are counted.
class Stage : public BattleGround {
public:
    static Stage* create() { return engine::create<Stage>(); }
    // The stage that the game fights on, or the last one while it is being cleared away; else null.
    static Stage* current();

    bool init() override;
    void onExit() override;

    // The live list: who walks it while hits land copies it first.
    std::vector<GameObject*>& getGameObjectList() { return objects_; }
    void clearGameObjectList();
    void clearGameObject(GameObject* object);  // every entry of it
    bool isStageMonster() const override;

    // Holds the layer and each direct child.
    void pause() override;
    void resume() override;
    bool isPause() const { return pauseCount_ > 0; }

    void keepPart(std::unique_ptr<StagePartBase> part) { parts_.push_back(std::move(part)); }

protected:
    ~Stage() override;

private:
    static Stage* current_;
    std::vector<GameObject*> objects_;
    std::vector<std::unique_ptr<StagePartBase>> parts_;  // the last made goes first
    int pauseCount_ = 0;
};

// The base of a battle's service. `getInstance` never gives null: it answers with the current
// stage's part, made when first asked for, or, where there is no stage, with one that lives on
// without it and finds nobody there.
//
//   class DMGManager : public StagePart<DMGManager> { ... };
template <class T>
class StagePart : public StagePartBase {
public:
    static T* getInstance() {
        Stage* const stage = Stage::current();
        if (current_ && currentStage_ == stage) return current_;
        auto part = std::make_unique<T>();
        T* const made = part.get();
        if (stage) {
            stage->keepPart(std::move(part));
        } else {
            static std::unique_ptr<T> alone;
            alone = std::move(part);
        }
        current_ = made;
        currentStage_ = stage;
        made->init();  // may ask for its own instance
        return made;
    }
    ~StagePart() override {
        if (current_ == this) current_ = nullptr;
    }
    void init() {}

private:
    inline static T* current_ = nullptr;
    inline static Stage* currentStage_ = nullptr;
};
