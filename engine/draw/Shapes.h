#pragma once

#include <vector>

#include "engine/draw/Canvas.h"
#include "engine/draw/Textures.h"
#include "engine/scene/Node.h"

namespace engine {

// Shows its children only where the stencil's picture has alpha above the threshold (inverted:
// where it has none), whatever the stencil's own opacity. The stencil is placed by its own position
// in this node's space. A hidden or zero-scaled stencil masks nothing away when inverted,
// everything otherwise.
class ClippingNode : public Node {
public:
    static ClippingNode* create(Node* stencil = nullptr);
    void setStencil(Node* stencil);
    Node* stencil() const { return stencil_; }
    void setInverted(bool inverted) { inverted_ = inverted; }
    bool isInverted() const { return inverted_; }
    void setAlphaThreshold(float threshold) { threshold_ = threshold; }
    void onEnter() override;
    void onExit() override;
    void visit(Canvas& canvas, const Transform& parentToWorld) override;

private:
    Ref<Node> stencil_;
    bool inverted_ = false;
    float threshold_ = 0;
};

// Lines, boxes, discs and polygons.
class DrawNode : public Node {
public:
    static DrawNode* create() { return engine::create<DrawNode>(); }
    void line(Vec2 from, Vec2 to, float width, Color4 color);
    void box(const Rect& box, Color4 color);
    void boxOutline(const Rect& box, float width, Color4 color);
    void disc(Vec2 center, float radius, Color4 color);
    void circle(Vec2 center, float radius, float width, Color4 color);
    void polygon(const std::vector<Vec2>& points, Color4 color);  // convex
    void clear();
    void setShader(ShaderProgram* program) override { shader_ = program; }
    void draw(Canvas& canvas, const Transform& toWorld) override;

private:
    Ref<ShaderProgram> shader_;
    std::vector<Canvas::Corner> corners_;  // triangles
    std::vector<Canvas::Corner> world_;    // the same as last drawn
};

}  // namespace engine
