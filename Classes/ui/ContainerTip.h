#pragma once

#include <string>

#include "engine/ui/Widgets.h"

// The bubble that a page's tip button opens: a short text that hangs from a place and goes with the
// next touch or the back key. Each opening makes a new one.
//
//   onTap("btn_tip", [this] { ContainerTip::open()->setText(directText("ui_0040_06"),
//   part("btn_tip")); });
class ContainerTip : public engine::Layer {
public:
    static ContainerTip* create() { return engine::create<ContainerTip>(); }
    static ContainerTip* open();  // above the menus, still without its text
    bool init() override;
    void onEnter() override;

    // Below the button, towards the side where there is room.
    void setText(const std::string& text, const engine::Node* button);
    // Its upper right corner, on the HUD screen.
    void setText(const std::string& text, engine::Vec2 corner);
    void setTextTouchPoint(const std::string& text, engine::Vec2 touch);

private:
    void show(const std::string& text, engine::Vec2 corner, float room);
    void addNoti();
    void removeNoti();

    engine::ImageView* bubble_ = nullptr;
    engine::Text* label_ = nullptr;
    bool removed_ = false;
};
