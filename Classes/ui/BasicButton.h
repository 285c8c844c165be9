#pragma once

#include <string>

#include "engine/ui/Widgets.h"

// The button of layout files and of what screens build in code: an engine button that knows its
// text
// ("label_value") and an icon, and can look disabled. Without either it behaves like a plain
// button.
class BasicButton : public engine::Button {
public:
    static BasicButton* create() { return engine::create<BasicButton>(); }
    bool init() override;

    void setup() { setAutoLabel(); }
    bool setAutoLabel();  // finds the text among its descendants
    void setImageView(engine::ImageView* view);
    void setIcon(const std::string& frame,
                 engine::Size size);  // nothing = 65 x 50, (1, 1) = its own size
    void setLabel(engine::Text* label);
    void setString(const std::string& text);
    void setFontSize(int size);
    void setTextMiddle();
    void setTextLeft();
    void setTextRight();
    void setTextAnchorPoint(engine::Vec2 anchor);
    void setTextPosition(engine::Vec2 position);
    void setEnableButtonRes(bool enabled);
    engine::Text* getLabel();

protected:
    // What stands on the button sinks with its face.
    void onPressStateChangedToNormal() override;
    void onPressStateChangedToPressed() override;
    void onPressStateChangedToDisabled() override;

private:
    void sink(float depth);
    void alignText(engine::Vec2 anchor, engine::AlignX align, float x);

    engine::Text* label_ = nullptr;
    engine::ImageView* image_ = nullptr;
};
