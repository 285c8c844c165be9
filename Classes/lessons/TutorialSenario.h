#pragma once

#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Widgets.h"
#include "lessons/TutorialBase.h"

// One of the six lessons of a newcomer, each on its stage: the wisp explains the screen (1) and
// that the knight is still green (2), has him grow by a level (3), hands out skills that go off by
// themselves (4), teaches to tap (5) and says goodbye (6). From the first to the last the game is
// in its tutorial mode, which the TutorialObject ends.
class TutorialSenario : public TutorialBase {
public:
    struct Row {
        const char* name;
        int needs;            // the step that has to be done before; 0 = none
        void (*initalize)();  // may be null, as the next one
        void (*reward)();
    };
    static const std::vector<Row>& rows();
    static TutorialSenario* create(const Row& row) { return engine::create<TutorialSenario>(row); }
    using TutorialBase::init;
    bool init(const Row& row);

    bool isDue() const override;
    void onRemove() override;

protected:
    void initalize() override;
    void playTutorial() override;
    void endTutorial() override;
    void reward() override;

private:
    void tutoHeroLvUp();
    void tutoTapAttack();
    void tapAttack();
    void checkStageClear();
    void removeTapLayer();

    const Row* row_ = nullptr;
    int taps_ = 0;
    engine::Weak<engine::Panel> tapLayer_;  // of the HUD, as the finger
    engine::Weak<engine::Skeleton> finger_;
};
