#pragma once

#include <GLES2/gl2.h>

#include <map>
#include <memory>
#include <vector>

#include "engine/draw/Canvas.h"
#include "engine/draw/Pixels.h"
#include "engine/draw/Shaders.h"

namespace engine {

// Draws with OpenGL ES 2. What comes in is gathered in one batch for as long as the device can draw
// it in one go: a batch holds up to eight pictures, both blend modes, solid shapes and the grey
// look together. Clipping boxes cut the shapes here, so they end no batch either; masks and
// programs of their own do.
//
// A frame's batches are kept to its end. If they are those of the frame before, nothing is painted:
// a page on which nothing moves costs the graphics chip nothing.
class GlCanvas final : public Canvas {
public:
    // The context must be current from here to the end. A phone takes it away while the game is in
    // the background, and what this canvas has made goes with it. Then destroy the canvas, and only
    // then make another one in the new context: it makes everything anew, as it is drawn.
    //
    // A live one never waits for pictures that are still being read: until the new frame is whole,
    // the screen goes on showing the last one.
    explicit GlCanvas(bool isLive = false);
    ~GlCanvas() override;

    void setFramePixels(int width, int height) {
        width_ = width, height_ = height;
        isStale_ = true;
        picture_ = {0, 0, static_cast<float>(width), static_cast<float>(height)};
    }
    // The screen has lost the last frame: the next one is painted, even if it is the same.
    void expose() { isStale_ = true; }
    // The last frame once more, into another buffer.
    void repaint();
    // False when the last frame was the same as the one before, or isn't whole yet.
    bool hasPainted() const { return hasPainted_; }
    // Where the picture lies in the frame, in pixels: in its middle, when the frame is too wide or
    // too high for it.
    const Rect& picture() const { return picture_; }

    void beginFrame(Size window) override;
    void endFrame() override;
    void quad(Texture* texture, const Corner (&corners)[4], Blend blend,
              ShaderProgram* program) override;
    void triangles(Texture* texture, const Corner* corners, int count, Blend blend,
                   ShaderProgram* program) override;
    void cover(const Rect& box) override;
    void pushClip(const Rect& box) override;
    void popClip() override;
    void beginMask(bool inverted, float alphaThreshold) override;
    void useMask() override;
    void endMask() override;
    bool isDrawingMask() const override { return drawingMask_; }
    int drawCalls() const override { return drawCalls_; }
    bool sees(const Rect& box) const override { return seen_.intersects(box); }
    float pixelsPerPoint() const override { return pixelsPerPoint_; }

private:
    static constexpr int kSlots = 8;  // every device has at least as many
    static constexpr int kRows = 128, kColumns = 64;

    struct Vertex {
        float x, y;
        uint8_t color[4];  // already multiplied by alpha; alpha 0 adds
        float u, v;
        uint8_t slot, grey, unused[2];
    };
    struct Program {
        GLuint id = 0;
        GLint toScreen = -1, threshold = -1;
    };
    struct Mask {
        bool inverted;
        float threshold;
        Rect bounds;      // of what was drawn into it
        Rect seenBefore;  // around it
    };

    // How a batch meets the masks.
    struct Stencil {
        bool isOn = false, showsColor = true;
        int level = 0;
        GLenum change = GL_KEEP;
        bool operator==(const Stencil&) const = default;
    };

    // What is drawn in one go.
    struct Batch {
        std::vector<Vertex> vertices;
        std::vector<uint16_t> indices;
        Ref<Texture> textures[kSlots];
        int used = 0, slots = 1;     // has so many textures, and may have so many
        Ref<ProgramSource> program;  // when it is no standard one
        ProgramSource::Uniforms uniforms;
        uint64_t cells[kRows];  // of the window, that something in the batch touches
        // From here on set when the batch is closed.
        Stencil stencil;
        bool isMask = false;
        float threshold = 0;

        bool looksLike(const Batch& other) const;
    };
    using Batches = std::vector<std::unique_ptr<Batch>>;

    Batch* batchFor(Texture* texture, ShaderProgram* program, const Rect& bounds, Vertex& looks);
    void add(Batch& batch, const Corner* corners, int count, const Vertex& looks);
    bool upload(PixelTexture& texture);
    PixelTexture* white();
    void flush();
    static void clear(Batch& batch);
    std::unique_ptr<Batch> emptyBatch();
    void putAway(Batches& batches);
    void draw(Batch& batch);
    const Program& standardProgram(int used, bool mask);
    const Program* ownProgram(ProgramSource& source);
    void fill(const Rect& box);

    // What a texture or program keeps; it knows whether its canvas still stands.
    struct Held;
    std::shared_ptr<int> alive_;

    Batches batches_;       // the first `open_` of them take shapes
    size_t open_ = 0;
    Batches frame_, last_;  // closed ones, of this frame and of the one before
    Batches spare_;
    Stencil stencil_;
    bool hasPainted_ = false, isStale_ = true;
    const bool isLive_;
    bool isWhole_ = true;  // all pictures of this frame have been read

    std::map<int, Program> standard_;
    Ref<PixelTexture> white_;
    struct Clip {
        Rect box;  // within the one before
        Rect seenBefore;
    };
    std::vector<Clip> clips_;
    std::vector<Mask> masks_;
    Rect seen_;  // what can be seen at all, within clips and masks
    bool drawingMask_ = false;
    int ignoredMasks_ = 0;  // masks within a mask's own picture

    GLuint vertexBuffer_ = 0, indexBuffer_ = 0;
    int width_ = 0, height_ = 0;
    Rect picture_;
    Size window_;
    float pixelsPerPoint_ = 1;
    int drawCalls_ = 0, callsSoFar_ = 0;
};

}  // namespace engine
