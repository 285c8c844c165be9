#pragma once

#include "ui/TouchTooltip.h"

// Explains one strength of a skill: what it does now, and what it will do at the next step.
class PopupSkillBuffTip : public TouchTooltip {
public:
    struct Tip {
        std::string icon, title, level, details, next;
        int required = 0;  // the hero's build-up at which the next step opens; 0 = none is left
    };

    static PopupSkillBuffTip* create() { return engine::create<PopupSkillBuffTip>(); }
    static void open(const Tip& tip);  // in the middle of the screen
    bool init() override;

    void setUI(const Tip& tip);

private:
    void setTitleUI(const Tip& tip);
    void setMiddleUI();
    void setBottomUI(const Tip& tip);
    void resizePopupUI();

    engine::Text* now_ = nullptr;  // parts of the layout
    engine::Text* next_ = nullptr;
    engine::Widget* middle_ = nullptr;
    engine::Widget* bottom_ = nullptr;
};
