#pragma once

#include <cstdint>
#include <string>

#include "engine/base/Geometry.h"
#include "engine/base/Object.h"

namespace engine {

class Texture;
class ShaderProgram;

// Where a frame is drawn. What nodes hand over is gathered into few draw calls, so the order of
// calls is the order on the screen. There may be no canvas at all: then nothing is drawn and the
// game runs on the same.
class Canvas {
public:
    enum class Blend { Normal, Additive };

    // A corner: place in the world, place in the texture (0..1, from its upper left), colour.
    struct Corner {
        Vec2 position;
        Vec2 texture;
        Color4 color;
    };

    virtual ~Canvas() = default;

    virtual void beginFrame(Size window) = 0;
    virtual void endFrame() = 0;

    // Corners: lower left, lower right, upper left, upper right. No texture: a solid shape. No
    // program: the standard one.
    virtual void quad(Texture* texture, const Corner (&corners)[4], Blend blend = Blend::Normal,
                      ShaderProgram* program = nullptr) = 0;
    virtual void triangles(Texture* texture, const Corner* corners, int count,
                           Blend blend = Blend::Normal, ShaderProgram* program = nullptr) = 0;

    // Nothing shows through what comes next in this box of the world: what lies beneath it may be
    // left out.
    virtual void cover(const Rect&) {}

    // Upright clipping boxes, in the world; they nest by intersection.
    virtual void pushClip(const Rect& box) = 0;
    virtual void popClip() = 0;
    // Stencil: draw the mask between begin and use, then the masked content, then end. They nest.
    virtual void beginMask(bool inverted, float alphaThreshold) = 0;
    virtual void useMask() = 0;
    virtual void endMask() = 0;

    // Between begin and use: pictures count with their own alpha, whatever their node's opacity.
    virtual bool isDrawingMask() const { return false; }

    virtual int drawCalls() const = 0;  // of the last frame
    // Whether a box in the world can be seen at all.
    virtual bool sees(const Rect& box) const = 0;
    // Of the device; text is made for it.
    virtual float pixelsPerPoint() const { return 1; }
};

}  // namespace engine
