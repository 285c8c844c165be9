#pragma once

#include <string>
#include <vector>

#include "engine/base/Value.h"
#include "engine/scene/Node.h"

namespace DB {
struct TTutorialData;
}

// The lessons of the stage scene. With each stage it looks up what the player has to learn there,
// and the lesson becomes a part of it (TutorialBase). It also ends the first six, whether he has
// read or skipped them: the gift is shown, the knight grows, the helpers start, and the game leaves
// its tutorial mode.
//
//   show.tutorial          a stage has begun
//   skip.tutorial          the player skips the first lessons, or has read the last of them
//   end.tutorial.senario   they are over
class TutorialObject : public engine::Node {
public:
    static TutorialObject* create() { return engine::create<TutorialObject>(); }
    bool init() override;
    void onExit() override;

private:
    using Rows = std::vector<DB::TTutorialData*>;
    void awaitFirstLesson();
    void load(const engine::ValueMap* wanted);
    static std::string getPlayTutorial(const Rows& rows);
    // Whether it is under way now.
    bool createTutorialTarget(const Rows& rows, const std::string& name);

    void endTutorialPopup();
    void skipTutorial();
    void rewardSenarioTutorial();
    bool isEnding_ = false, isAwaited_ = false;
};
