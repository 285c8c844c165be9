#pragma once

#include "engine/scene/Node.h"

// Asks a tester for his opinion: one question, whose "yes" opens the survey in the browser. It lies
// unseen on the HUD; as long as it does, nobody is asked again.
class PopupBetaSurvey : public engine::Node {
public:
    static PopupBetaSurvey* create() { return engine::create<PopupBetaSurvey>(); }
    void onEnter() override;
    void showLink();
    void close();

private:
    void createPopupLayer();
};
