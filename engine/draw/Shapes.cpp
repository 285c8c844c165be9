#include "engine/draw/Shapes.h"

#include <cmath>

namespace engine {
namespace {

constexpr float kTurn = 6.2831853f;

}  // namespace

ClippingNode* ClippingNode::create(Node* stencil) {
    auto* node = engine::create<ClippingNode>();
    node->setStencil(stencil);
    return node;
}

// A stencil with a parent lives there; one without lives here, so that its actions run.
void ClippingNode::setStencil(Node* stencil) {
    if (stencil == stencil_) return;
    const Ref<Node> old = stencil_;
    if (old && old->isRunning() && !old->parent()) old->onExit();
    stencil_ = stencil;
    if (isRunning() && stencil && !stencil->isRunning() && !stencil->parent()) stencil->onEnter();
}

void ClippingNode::onEnter() {
    Node::onEnter();
    const Ref<Node> stencil = stencil_;
    if (stencil && !stencil->isRunning() && !stencil->parent()) stencil->onEnter();
}

void ClippingNode::onExit() {
    const Ref<Node> stencil = stencil_;
    if (stencil && stencil->isRunning() && !stencil->parent()) stencil->onExit();
    Node::onExit();
}

void ClippingNode::visit(Canvas& canvas, const Transform& parentToWorld) {
    if (!isVisible() || childCount() == 0) return;
    const Ref<Node> stencil = stencil_;
    const bool masks =
        stencil && stencil->isVisible() && stencil->scaleX() != 0 && stencil->scaleY() != 0;
    if (!masks) {  // an empty mask: everything shows when inverted, else nothing
        if (inverted_ || !stencil) Node::visit(canvas, parentToWorld);
        return;
    }
    canvas.beginMask(inverted_, threshold_);
    stencil->visit(canvas, parentToWorld * transformToParent());
    canvas.useMask();
    Node::visit(canvas, parentToWorld);
    canvas.endMask();
}

void DrawNode::line(Vec2 from, Vec2 to, float width, Color4 color) {
    const Vec2 way = to - from;
    const float length = way.length();
    if (length <= 0) return;
    const Vec2 side = Vec2(-way.y, way.x) * (width / 2 / length);
    polygon({from - side, to - side, to + side, from + side}, color);
}

void DrawNode::box(const Rect& box, Color4 color) {
    polygon(
        {box.origin, {box.maxX(), box.minY()}, {box.maxX(), box.maxY()}, {box.minX(), box.maxY()}},
        color);
}

void DrawNode::boxOutline(const Rect& outer, float width, Color4 color) {
    const float height = outer.size.height - 2 * width;
    box({outer.minX(), outer.minY(), outer.size.width, width}, color);
    box({outer.minX(), outer.maxY() - width, outer.size.width, width}, color);
    box({outer.minX(), outer.minY() + width, width, height}, color);
    box({outer.maxX() - width, outer.minY() + width, width, height}, color);
}

void DrawNode::disc(Vec2 center, float radius, Color4 color) {
    circle(center, radius, radius, color);
}

void DrawNode::circle(Vec2 center, float radius, float width, Color4 color) {
    const int sides = std::clamp(static_cast<int>(radius), 12, 96);
    const float inner = std::max(0.f, radius - width);
    auto at = [&](int side, float distance) {
        const float angle = kTurn * static_cast<float>(side % sides) / static_cast<float>(sides);
        return center + Vec2(std::cos(angle), std::sin(angle)) * distance;
    };
    for (int side = 0; side < sides; ++side) {
        if (inner > 0)
            polygon({at(side, inner), at(side, radius), at(side + 1, radius), at(side + 1, inner)},
                    color);
        else
            polygon({center, at(side, radius), at(side + 1, radius)}, color);
    }
}

void DrawNode::polygon(const std::vector<Vec2>& points, Color4 color) {
    for (size_t i = 2; i < points.size(); ++i)
        for (const Vec2 point : {points[0], points[i - 1], points[i]})
            corners_.push_back({point, {}, color});
}

void DrawNode::clear() {
    corners_.clear();
}

void DrawNode::draw(Canvas& canvas, const Transform& toWorld) {
    const int opacity = canvas.isDrawingMask() ? 255 : displayedOpacity();
    if (opacity == 0 || corners_.empty()) return;
    const Color3 tint = displayedColor();
    world_.resize(corners_.size());
    for (size_t i = 0; i < corners_.size(); ++i) {
        const Color4 color = corners_[i].color;
        world_[i].position = toWorld.apply(corners_[i].position);
        world_[i].color = Color4(uint8_t(color.r * tint.r / 255), uint8_t(color.g * tint.g / 255),
                                 uint8_t(color.b * tint.b / 255), uint8_t(color.a * opacity / 255));
    }
    canvas.triangles(nullptr, world_.data(), static_cast<int>(world_.size()), Canvas::Blend::Normal,
                     shader_);
}

}  // namespace engine
