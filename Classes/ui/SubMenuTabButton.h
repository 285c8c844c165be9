/*
 * Declares a tab that its owner fills with pictures, sizes and places its parts in, and locks or
 * unlocks. init builds all parts except the animation, and most setters use them without a check,
 * so they rely on init having succeeded.
 */
#pragma once

#include <string>

#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Widgets.h"

// A tab of a detail screen: a blank button for the screen's pictures, with an icon, a caption, a
// press animation, and a dark cover while it is locked.
class SubMenuTabButton : public engine::Node {
public:
    static SubMenuTabButton* create() { return engine::create<SubMenuTabButton>(); }
    bool init() override;
    void onExit() override;

    void initalize();
    void setup() { createTabMenu(); }
    void createTabMenu();
    void loadNormal(const std::string& picture, engine::PictureKind kind);
    void loadPressed(const std::string& picture, engine::PictureKind kind);
    void loadDisabled(const std::string& picture, engine::PictureKind kind);
    void setButtonSize(engine::Size size);

    void setIcon(const std::string& frame,
                 engine::Size size);  // nothing = 65 x 50, (1, 1) = its own size
    void setIconMiddle();
    void setIconLeft();
    void setIconRight();
    void setIconAnchorPoint(engine::Vec2 anchor);
    void setIconPosition(engine::Vec2 position);

    void setString(const std::string& text);
    void setFontSize(int size);
    void setTextMiddle();
    void setTextLeft();
    void setTextRight();
    void setTextAnchorPoint(engine::Vec2 anchor);
    void setTextPosition(engine::Vec2 position);

    void addSpineAnimation(const std::string& directory);
    // The track is ignored; the animation plays on track 0.
    void playAnimation(int track, const std::string& name, bool loop);

    void setIconLocked(const std::string& frame);
    void setLockedIconMiddle();
    void setLockedIconLeft();
    void setLockedIconRight();
    void enableLockedButton(bool locked);
    // Only 1 locks: 0, 2 or a negative number unlocks. An int argument picks this overload, a bool
    // the one above.
    void enableLockedButton(int state) { enableLockedButton(state == 1); }
    // isLockedButton shows this text, so set it before a locked tab can be pressed.
    void setLockedNoticeMessage(const std::string& message) { lockedNotice_ = message; }
    bool isLockedButton() const;  // tells the player why, too

    void uiResetPosition();
    void setTouchEnabled(bool enabled);
    void setSwallowTouches(bool swallow);
    void addTouchEventListener(engine::Widget::TouchHandler handler);
    // Resizing the button through this pointer leaves the lock cover at its old size;
    // setButtonSize refits it.
    engine::Button* getButton() const { return button_; }

private:
    void coverButton();
    void placeIcon(float x);
    void placeText(float x, engine::AlignX align);
    void placeLock(float x);

    engine::Button* button_ = nullptr;
    engine::ImageView* icon_ = nullptr;
    engine::Label* label_ = nullptr;
    // Null until addSpineAnimation has added one, so its users check it first.
    engine::Skeleton* animation_ = nullptr;
    engine::Panel* lockPanel_ = nullptr;
    engine::ImageView* lockShade_ = nullptr;
    engine::Sprite* lockIcon_ = nullptr;
    bool locked_ = false;
    std::string lockedNotice_;
    // The first two are places within the button, the third within the lock panel.
    engine::Vec2 iconPosition_, textPosition_, lockPosition_;
};
