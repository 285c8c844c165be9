#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/GameComponent.h"
#include "engine/scene/Node.h"

class LayerCaption;
class LayerCliping;
namespace DB {
struct TTutorialData;
}

// A lesson under way, as a part of the TutorialObject: the battle waits while the player goes
// through its steps, a caption each, most with a light on what it speaks of. After the last one its
// rows are done and it leaves.
//
// It holds the battle once, from the first moment to the last, and lets it go however it ends.
// What answers late (a caption, a mask) may find it gone.
class TutorialBase : public GameComponent {
public:
    // In the order in which they are played.
    void setTutorialDataList(const std::vector<DB::TTutorialData*>& rows) { rows_ = rows; }
    // Whether its time has come; one that is not due is not begun.
    virtual bool isDue() const { return true; }
    int getPlayTutorialID() const { return step_; }  // 0 = none

    void onAdd() override;
    void onRemove() override;
    void resume();

protected:
    virtual void initalize() {}   // before the first step
    virtual void playTutorial();  // the step that has come
    virtual void endTutorial() { end(); }
    virtual void reward() {}  // the rows are done, the lesson still there
    void next();
    void end();

    LayerCaption* showCaption(std::function<void()> closed = nullptr);
    LayerCliping* showCliping(engine::Size size, engine::Vec2 offset, bool hand,
                              std::function<void()> tapped);
    // Runs `call` unless the lesson is over by then.
    std::function<void()> ifStillHere(std::function<void()> call);

private:
    std::vector<std::string> texts() const;

    std::vector<DB::TTutorialData*> rows_;  // of the table
    std::size_t played_ = 0;
    int step_ = 0;
    bool holds_ = false, isOver_ = false;
};

// Points out the parts of a menu that has opened, one after the other. All nine differ in their
// steps only.
class TutorialContentBase : public TutorialBase {
public:
    static TutorialContentBase* create() { return engine::create<TutorialContentBase>(); }

protected:
    void initalize() override;
    void reward() override;
};
