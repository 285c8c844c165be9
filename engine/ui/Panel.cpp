/*
 * Draws an optional plain background behind a widget and can clip what is drawn to its box. The
 * background takes on the panel's displayed colour and opacity.
 */
#include "engine/draw/Canvas.h"
#include "engine/ui/Widgets.h"

namespace engine {

bool Panel::init() {
    if (!Widget::init()) return false;
    setAnchor({0, 0});
    return true;
}

void Panel::setBackgroundColor(Color3 color) {
    // A new background starts opaque, so its opacity has to be set after its colour; a mere change
    // of colour keeps the opacity.
    if (!hasBackground_) backgroundOpacity_ = 255;
    backgroundColor_ = color;
    hasBackground_ = true;
}

void Panel::setBackgroundOpacity(uint8_t opacity) {
    backgroundOpacity_ = opacity;
}

void Panel::removeBackground() {
    hasBackground_ = false;
}

void Panel::draw(Canvas& canvas, const Transform& toWorld) {
    const int opacity = canvas.isDrawingMask() ? 255 : displayedOpacity();
    // Both opacities count: 128 and 128 give 128 * 128 / 255 = 64. In a mask only the background's
    // own does.
    const int alpha = backgroundOpacity_ * opacity / 255;
    if (!hasBackground_ || alpha == 0) return;
    const Color3 tint = displayedColor();
    const Color4 color(static_cast<uint8_t>(backgroundColor_.r * tint.r / 255),
                       static_cast<uint8_t>(backgroundColor_.g * tint.g / 255),
                       static_cast<uint8_t>(backgroundColor_.b * tint.b / 255),
                       static_cast<uint8_t>(alpha));
    const Size box = size();
    canvas.quad(nullptr, {{toWorld.apply({0, 0}), {0, 0}, color},
                          {toWorld.apply({box.width, 0}), {1, 0}, color},
                          {toWorld.apply({0, box.height}), {0, 1}, color},
                          {toWorld.apply({box.width, box.height}), {1, 1}, color}});
}

void Panel::visit(Canvas& canvas, const Transform& parentToWorld) {
    if (!clips_) return Widget::visit(canvas, parentToWorld);
    // Leaves before the clip is pushed, so that each push has its pop.
    if (!isVisible()) return;
    canvas.pushClip((parentToWorld * transformToParent()).apply(Rect({0, 0}, size())));
    Widget::visit(canvas, parentToWorld);
    canvas.popClip();
}

}  // namespace engine
