#pragma once

#include <string>

#include "engine/ui/Widgets.h"

class TorvoUIButton;

// A popup's button: a face with an icon at its left and a text beside it. While it is disabled,
// touches go to an invisible overlay under it, which can have a handler of its own.
class TorvoButton : public engine::Node {
public:
    static TorvoButton* create() { return engine::create<TorvoButton>(); }
    bool init() override;

    void setButton(engine::Node*) {}
    void addTouchEventListener(engine::Widget::TouchHandler handler, bool onOverlay = false);
    void setButtonAnchorPoint(engine::Vec2 anchor);
    void setButtonPosition(engine::Vec2 position);
    void loadTexture(const std::string& frame);  // normal and pressed
    void showAsSecond();  // plain, so that the main button beside it stands out
    void loadTexturePressed(const std::string& frame);
    void loadTextureDisabled(const std::string& frame);
    void setIcon(const std::string& frame, engine::Size size);  // nothing = 65 x 50
    void setStrValue(const std::string& text);
    void setFontSize(int size);
    void setTextMiddle();
    void setTextRight();
    void setTextLeft() {}
    void setTextHorizontalAlign(engine::AlignX align);
    void setTextVerticalAlign(engine::AlignY align);
    void setEnabledButton(bool enabled);
    void setSwallowTouch(bool swallow);
    void setVisibleButton(bool visible);
    void setTouchEnabeldButton(bool enabled);
    void addBtnChild(engine::Node* node);
    engine::ImageView* getIcon() const { return icon_; }
    engine::Text* getText() const { return label_; }
    engine::Size getButtonSize() const;
    void setButtonSize(engine::Size size);
    void updateUIPosition();
    void enabledZoomAction(bool enabled);

private:
    void fitText();
    void alignText(engine::Vec2 anchor, engine::AlignX align, engine::Vec2 fraction);

    TorvoUIButton* button_ = nullptr;
    engine::ImageView* icon_ = nullptr;
    engine::Text* label_ = nullptr;
    engine::Button* overlay_ = nullptr;
};
