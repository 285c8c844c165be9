#pragma once

#include "engine/ui/Widgets.h"

// Buttons whose pressed look is there at once, never by an action: the pressed picture, if there is
// one, at 1 + the zoom scale.

// The face of a TorvoButton.
class TorvoUIButton : public engine::Button {
public:
    static TorvoUIButton* create() { return engine::create<TorvoUIButton>(); }
    bool init() override;

    // Where the owning button keeps its icon and text, as fractions of the button.
    void setIconAnchorPoint(engine::Vec2 anchor) { iconAnchor_ = anchor; }
    void setIconPosition(engine::Vec2 fraction) { iconPosition_ = fraction; }
    void setTextAnchorPoint(engine::Vec2 anchor) { textAnchor_ = anchor; }
    void setTextPosition(engine::Vec2 fraction) { textPosition_ = fraction; }
    engine::Vec2 iconPosition() const { return iconPosition_; }
    engine::Vec2 textPosition() const { return textPosition_; }

protected:
    void onPressStateChangedToNormal() override;
    void onPressStateChangedToPressed() override;
    void onPressStateChangedToDisabled() override;

private:
    void scaleFaces(float scale);
    engine::Vec2 iconAnchor_, iconPosition_, textAnchor_, textPosition_;
};

// The same look, with a caption "lb_text" that stays in the middle. It does not zoom unless told
// to.
class ZoomButton : public TorvoUIButton {
public:
    static ZoomButton* create() { return engine::create<ZoomButton>(); }
    bool init() override;

protected:
    void onPressStateChangedToNormal() override;
    void onPressStateChangedToPressed() override;
    void onPressStateChangedToDisabled() override;

private:
    void placeCaption(float scale);
};

// Takes the place of a button from a layout file: a ZoomButton with its pictures, size and place, a
// fresh caption, and a blank button under it that takes the touches while it is off.
class ZoomActionButton : public engine::Node {
public:
    static ZoomActionButton* create() { return engine::create<ZoomActionButton>(); }
    // Adds itself beside the layout button and takes its place.
    static ZoomActionButton* replace(engine::Button* source);

    void setButton(engine::Button* source);
    void setString(const std::string& text);
    void setTextureNoraml(const std::string& frame);
    void setTexturePressed(const std::string& frame);
    void setPressedActionEnabled(bool enabled);
    void setZoomScale(float scale);
    void addTouchEventListener(engine::Widget::TouchHandler handler, bool onOverlay = false);
    void setTouchEnabled(bool enabled);
    void setBright(bool bright);
    void setSwallowTouches(bool swallow);
    void setOpacity(uint8_t opacity) override;
    engine::Action* runAction(engine::Action* action);
    void addBtnChild(engine::Node* node);
    engine::Size getButtonSize() const;
    void setVisible(bool visible) override;  // of the button; the holder itself has no look
    ZoomButton* button() const { return button_; }

private:
    ZoomButton* button_ = nullptr;
    engine::Label* caption_ = nullptr;
    engine::Button* overlay_ = nullptr;
};
