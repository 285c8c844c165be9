/*
 * Gathers a frame's shapes into batches and paints them with OpenGL ES 2 only when the finished
 * frame differs from the last. A shape goes through quad(), which drops what can't be seen, gets
 * an open batch from batchFor(), cuts the shape to the clip and stores its corners with add().
 * Clips and masks narrow one shared visible box; masks also flush the open batches, because a
 * batch takes its stencil state when it is closed. endFrame() compares the closed batches with
 * those of the last frame, and repaint() hands them to draw(). beginFrame() must come first: it
 * sets the window size that cells and coordinates are divided by.
 */
#include "engine/draw/gl/GlCanvas.h"

#include <algorithm>
#include <cstddef>
#include <cstring>
#include <string>

#include "engine/base/Log.h"
#include "engine/draw/gl/LeakCheck.h"

namespace engine {
namespace {

// Larger than any slot the fragment text compares with, so no picture is read and the color stays
// white times the tint.
constexpr uint8_t kNoPicture = 255;  // the slot of solid shapes
// Indices have 16 bits. The limit is tested before a shape is added, and a shape has at most 12
// corners, so a batch ends at 65011 vertices or fewer, below 65536.
constexpr size_t kMostVertices = 65000;
// A picture chosen among several costs time for every pixel. So a batch has one texture, until the
// frame turns out to be so mixed that this would mean very many draw calls; then the small shapes
// share batches.
constexpr int kCallsWithOneTexture = 28;
// A shape of 300 by 150 has 45000 and counts as large; one of 400 by 100 has exactly 40000 and
// doesn't.
constexpr float kLarge = 200 * 200;  // square points

// Programs of one's own are linked with this same text, so their fragment part receives the same
// varyings: tint, spot and look, where look.x is the slot and look.y the grey share.
constexpr const char* kVertexText = R"(
attribute vec2 position;
attribute vec4 color;
attribute vec2 place;
attribute vec2 looks;
uniform mat3 toScreen;
varying vec4 tint;
varying vec2 spot;
varying vec2 look;
void main() {
    gl_Position = vec4((toScreen * vec3(position, 1.0)).xy, 0.0, 1.0);
    tint = color;
    spot = place;
    look = looks;
}
)";

// Writes one branch per slot, as GLSL ES 1.00 doesn't promise that a fragment shader can index
// samplers by a varying value. The halves leave room for rounding: slot 2 fails "< 0.5" and "<
// 1.5" and is taken at "< 2.5".
std::string fragmentText(int slots, bool mask) {
    std::string text = R"(
#ifdef GL_FRAGMENT_PRECISION_HIGH
precision highp float;
#else
precision mediump float;
#endif
varying vec4 tint;
varying vec2 spot;
varying vec2 look;
uniform float threshold;
)";
    for (int i = 0; i < slots; ++i) text += "uniform sampler2D picture" + std::to_string(i) + ";\n";
    text += "void main() {\n    vec4 c = vec4(1.0);\n";
    for (int i = 0; i < slots; ++i)
        text += std::string("    ") + (i ? "else " : "") + "if (look.x < " + std::to_string(i) +
                ".5) c = texture2D(picture" + std::to_string(i) + ", spot);\n";
    // A discarded pixel doesn't change the stencil, so only what is more opaque than the threshold
    // counts as mask. Tint and grey don't matter there, since a mask writes no color.
    if (mask)
        text += "    if (c.a <= threshold) discard;\n    gl_FragColor = c;\n}\n";
    else
        text += R"(    c *= tint;
    c.rgb = mix(c.rgb, vec3(dot(c.rgb, vec3(0.299, 0.587, 0.114))), look.y);
    gl_FragColor = c;
}
)";
    return text;
}

// Returns 0 when the text is refused, after logging the reason; link() passes that 0 on.
GLuint compile(GLenum kind, const std::string& text) {
    const GLuint shader = glCreateShader(kind);
    const char* source = text.c_str();
    glShaderSource(shader, 1, &source, nullptr);
    glCompileShader(shader);
    GLint fine = 0;
    glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
    if (fine) return shader;
    char reason[512] = "";
    glGetShaderInfoLog(shader, sizeof(reason), nullptr, reason);
    log::error("A shader was refused: %s", reason);
    glDeleteShader(shader);
    return 0;
}

GLuint link(const std::string& vertexText, const std::string& fragmentText) {
    const WithoutLeakCheck quiet;
    const GLuint vertex = compile(GL_VERTEX_SHADER, vertexText);
    const GLuint fragment = vertex ? compile(GL_FRAGMENT_SHADER, fragmentText) : 0;
    GLuint program = 0;
    if (fragment) {
        program = glCreateProgram();
        glAttachShader(program, vertex);
        glAttachShader(program, fragment);
        // Places take effect only when bound before linking. They are the same for every program,
        // so draw() can set up its four attributes without asking which program is in use.
        glBindAttribLocation(program, 0, "position");
        glBindAttribLocation(program, 1, "color");
        glBindAttribLocation(program, 2, "place");
        glBindAttribLocation(program, 3, "looks");
        glLinkProgram(program);
        GLint fine = 0;
        glGetProgramiv(program, GL_LINK_STATUS, &fine);
        if (!fine) {
            log::error("A shader program could not be linked");
            glDeleteProgram(program);
            program = 0;
        }
    }
    // An attached shader is only marked here and goes when its program does, so this is right
    // after success and after failure.
    if (vertex) glDeleteShader(vertex);
    if (fragment) glDeleteShader(fragment);
    return program;
}

bool hasArea(const Rect& box) {
    return box.size.width > 0 && box.size.height > 0;
}

// Boxes that lie apart give a negative size, which hasArea() reports as empty: 0 to 10 and 20 to
// 30 give x = 20 and width -10.
Rect common(const Rect& a, const Rect& b) {
    const float x = std::max(a.minX(), b.minX()), y = std::max(a.minY(), b.minY());
    return {x, y, std::min(a.maxX(), b.maxX()) - x, std::min(a.maxY(), b.maxY()) - y};
}

// Needs at least one corner, as the first one starts both ends.
Rect around(const Canvas::Corner* corners, int count) {
    Vec2 low = corners[0].position, high = low;
    for (int i = 1; i < count; ++i) {
        const Vec2 p = corners[i].position;
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    return {low.x, low.y, high.x - low.x, high.y - low.y};
}

bool holds(const Rect& outer, const Rect& inner) {
    return inner.minX() >= outer.minX() && inner.maxX() <= outer.maxX() &&
           inner.minY() >= outer.minY() && inner.maxY() <= outer.maxY();
}

// Goes through int so that a falling value works, and adds a half to round: from 200 to 100 at
// 0.25 it is 200 - 25 + 0.5, cut to 175.
uint8_t between(uint8_t a, uint8_t b, float t) {
    return static_cast<uint8_t>(static_cast<float>(a) +
                                static_cast<float>(static_cast<int>(b) - a) * t + 0.5f);
}

Canvas::Corner between(const Canvas::Corner& a, const Canvas::Corner& b, float t) {
    return {a.position + (b.position - a.position) * t,
            a.texture + (b.texture - a.texture) * t,
            {between(a.color.r, b.color.r, t), between(a.color.g, b.color.g, t),
             between(a.color.b, b.color.b, t), between(a.color.a, b.color.a, t)}};
}

// Cuts a convex shape to a box, side by side. Four corners can become eight.
int cut(Canvas::Corner (&shape)[12], int count, const Rect& box) {
    // Each side reads the corners that the side before has left, so they are copied before the
    // shape is overwritten.
    Canvas::Corner from[12];
    for (int side = 0; side < 4 && count > 0; ++side) {
        auto inside = [&](Vec2 p) {  // distance, positive within
            return side == 0   ? p.x - box.minX()
                   : side == 1 ? box.maxX() - p.x
                   : side == 2 ? p.y - box.minY()
                               : box.maxY() - p.y;
        };
        std::copy(shape, shape + count, from);
        int kept = 0;
        // One turn can store two corners, so it must start with at most 10 stored to stay within
        // the 12. A convex shape gains at most one corner per side and doesn't reach this limit.
        for (int i = 0; i < count && kept < 11; ++i) {
            const Canvas::Corner& a = from[i];
            const Canvas::Corner& b = from[(i + 1) % count];
            const float atA = inside(a.position), atB = inside(b.position);
            if (atA >= 0) shape[kept++] = a;
            // The edge crosses the side here. With distances 30 and -10 the crossing is at 30 / 40
            // = 0.75 of the way. The signs differ, so the divisor can't be zero. Color and texture
            // place are blended with the position.
            if ((atA >= 0) != (atB >= 0)) shape[kept++] = between(a, b, atA / (atA - atB));
        }
        count = kept;
    }
    return count;
}

}  // namespace

// Hangs on a texture or program as its device copy and owns the OpenGL name. The weak pointer
// tells whether the canvas that made the name still exists.
struct GlCanvas::Held final : DeviceCopy {
    enum class Kind { Texture, Program };
    Held(Kind kind_, const std::shared_ptr<int>& canvas_) : kind(kind_), canvas(canvas_) {}
    ~Held() override {
        // Once the canvas is gone its context may be gone too, and the number could belong to
        // something else in a new one, so nothing is deleted then.
        if (canvas.expired() || !id) return;
        if (kind == Kind::Texture)
            glDeleteTextures(1, &id);
        else
            glDeleteProgram(id);
    }
    // A copy made by another canvas counts as none, so the caller makes a new one for this
    // context. The cast relies on device copies being of this type.
    static Held* of(const std::unique_ptr<DeviceCopy>& copy, const std::shared_ptr<int>& canvas) {
        auto* held = static_cast<Held*>(copy.get());
        return held && held->canvas.lock() == canvas ? held : nullptr;
    }

    Kind kind;
    std::weak_ptr<int> canvas;
    GLuint id = 0;
    Program program;
};

GlCanvas::GlCanvas(bool isLive) : alive_(std::make_shared<int>(0)), isLive_(isLive) {
    PixelTexture::expectScreen();
    glGenBuffers(1, &vertexBuffer_);
    glGenBuffers(1, &indexBuffer_);
}

GlCanvas::~GlCanvas() {
    // Letting go of a batch can release the last hold on a texture or program, whose OpenGL name
    // is deleted only while alive_ exists. Spare batches hold none, as clear() has emptied them.
    for (Batches* batches : {&batches_, &frame_, &last_}) batches->clear();
    for (const auto& [key, program] : standard_) glDeleteProgram(program.id);
    glDeleteBuffers(1, &vertexBuffer_);
    glDeleteBuffers(1, &indexBuffer_);
}

void GlCanvas::beginFrame(Size window) {
    window_ = window;
    const auto width = static_cast<float>(width_), height = static_cast<float>(height_);
    // The smaller scale lets the whole window fit. A window of 800 by 600 in a frame of 1920 by
    // 1080 gets min(2.4, 1.8) = 1.8, so the picture is 1440 by 1080 and starts at x = 240. An
    // empty window gets 1, which avoids dividing by zero.
    pixelsPerPoint_ = window.width > 0 && window.height > 0
                          ? std::min(width / window.width, height / window.height)
                          : 1;
    picture_.size = {std::round(window.width * pixelsPerPoint_),
                     std::round(window.height * pixelsPerPoint_)};
    picture_.origin = {std::floor((width - picture_.size.width) / 2),
                       std::floor((height - picture_.size.height) / 2)};
    seen_ = {{0, 0}, window};
    // Clips and masks left open in the last frame end here rather than narrowing this one.
    clips_.clear();
    masks_.clear();
    drawingMask_ = false;
    ignoredMasks_ = 0;
    callsSoFar_ = 0;
    stencil_ = {};
    isWhole_ = true;
    // Holds the frame before the last one, or one that never became whole. Its batches go to the
    // spares and lend their memory to this frame.
    putAway(frame_);
}

void GlCanvas::endFrame() {
    flush();
    hasPainted_ = false;
    // The batches of the last whole frame stay in last_, so repaint() can still show them.
    if (!isWhole_) return;
    drawCalls_ = callsSoFar_;
    const bool isSame =
        !isStale_ && std::equal(frame_.begin(), frame_.end(), last_.begin(), last_.end(),
                                [](const auto& now, const auto& before) {
                                    return now->looksLike(*before);
                                });
    // Must come before repaint(), which draws last_.
    std::swap(frame_, last_);
    if (!isSame) repaint();
}

void GlCanvas::repaint() {
    hasPainted_ = true;
    isStale_ = false;
    // The viewport limits drawing to the picture but doesn't limit glClear, so the borders around
    // the picture turn black as well.
    glViewport(static_cast<GLint>(picture_.minX()), static_cast<GLint>(picture_.minY()),
               static_cast<GLsizei>(picture_.size.width),
               static_cast<GLsizei>(picture_.size.height));
    glDisable(GL_DEPTH_TEST);
    glDisable(GL_CULL_FACE);
    glDisable(GL_SCISSOR_TEST);
    glEnable(GL_BLEND);
    // Colors are already multiplied by alpha, so one blend function serves both modes: with alpha
    // 0 the old pixel stays in full and the new color is added to it.
    glBlendFunc(GL_ONE, GL_ONE_MINUS_SRC_ALPHA);
    // glClear obeys the color and stencil masks, and a batch drawn into a mask may have left color
    // writing off.
    glColorMask(GL_TRUE, GL_TRUE, GL_TRUE, GL_TRUE);
    glStencilMask(0xff);
    glClearColor(0, 0, 0, 1);
    glClearStencil(0);
    glClear(GL_COLOR_BUFFER_BIT | GL_STENCIL_BUFFER_BIT);
    for (const std::unique_ptr<Batch>& batch : last_) draw(*batch);
}

// Vertices are compared as bytes. This works because quad() starts each vertex from zeroed looks,
// so the unused bytes are equal too.
bool GlCanvas::Batch::looksLike(const Batch& other) const {
    const auto equal = [](const auto& a, const auto& b) {
        return a.size() == b.size() &&
               std::memcmp(a.data(), b.data(), a.size() * sizeof(a[0])) == 0;
    };
    if (used != other.used || program.get() != other.program.get() || uniforms != other.uniforms ||
        stencil != other.stencil || isMask != other.isMask || threshold != other.threshold ||
        !equal(indices, other.indices) || !equal(vertices, other.vertices))
        return false;
    // A texture painted since its last upload counts as a change, even though the corners are the
    // same.
    for (int slot = 0; slot < used; ++slot)
        if (textures[slot].get() != other.textures[slot].get() ||
            static_cast<PixelTexture&>(*textures[slot]).isPainted())
            return false;
    return true;
}

bool GlCanvas::upload(PixelTexture& texture) {
    // An id of 0 records an earlier failure, so a picture that can't be read isn't tried again for
    // each shape.
    if (Held* held = Held::of(texture.device, alive_)) return held->id != 0;
    // Returns false and also marks the frame as not whole, which makes endFrame() keep the last
    // one on the screen. Nothing is stored, so the next frame asks again.
    if (isLive_ && !texture.isRead()) return isWhole_ = false;
    auto held = std::make_unique<Held>(Held::Kind::Texture, alive_);
    if (const uint8_t* pixels = texture.pixels()) {
        const WithoutLeakCheck quiet;
        glGenTextures(1, &held->id);
        glActiveTexture(GL_TEXTURE0);
        glBindTexture(GL_TEXTURE_2D, held->id);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MIN_FILTER, GL_LINEAR);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_MAG_FILTER, GL_LINEAR);
        // ES 2 samples textures whose sides aren't powers of two only with clamped edges and
        // without mipmaps.
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_S, GL_CLAMP_TO_EDGE);
        glTexParameteri(GL_TEXTURE_2D, GL_TEXTURE_WRAP_T, GL_CLAMP_TO_EDGE);
        glTexImage2D(GL_TEXTURE_2D, 0, GL_RGBA, texture.width(), texture.height(), 0, GL_RGBA,
                     GL_UNSIGNED_BYTE, pixels);
        // The upload has taken every row, so draw() needn't send the painted ones again.
        texture.clearPainted();
        texture.releasePixels();
    }
    const bool fine = held->id != 0;
    texture.device = std::move(held);
    return fine;
}

// What a program of one's own finds as the picture of a shape that has none.
PixelTexture* GlCanvas::white() {
    if (!white_) {
        white_ = PixelTexture::blank(1, 1);
        // One pixel of four bytes, opaque white, so multiplying by it changes nothing.
        std::fill_n(white_->paint(0, 1), 4, uint8_t{255});
    }
    return white_;
}

// The batch that may take a shape, and how its corners look there. Null when the texture's picture
// can't be read.
GlCanvas::Batch* GlCanvas::batchFor(Texture* texture, ShaderProgram* program, const Rect& bounds,
                                    Vertex& looks) {
    auto* source = static_cast<ProgramSource*>(program);
    // Grey is only a number at each corner, so grey shapes share batches with plain ones. Within a
    // mask's picture a program of one's own gives way to the standard mask program, which tests
    // the threshold.
    if (source && (source->kind() != ProgramSource::Kind::Own || drawingMask_)) {
        looks.grey = source->kind() == ProgramSource::Kind::Grey;
        source = nullptr;
    }
    // A program that failed to link is replaced by the standard one, so the shape still shows.
    if (source && !ownProgram(*source)) source = nullptr;
    if (source && !texture) texture = white();
    if (texture && !upload(static_cast<PixelTexture&>(*texture))) return nullptr;

    // The cells that the shape touches.
    auto cell = [](float place, float length, int count) {
        // With a window 800 wide and 64 columns, x = 410 gives 32.8, so column 32. The right edge,
        // x = 800, would give 64 and is held at 63.
        return std::clamp(static_cast<int>(place * static_cast<float>(count) / length), 0,
                          count - 1);
    };
    const Rect shown = common(bounds, seen_);
    const int left = cell(shown.minX(), window_.width, kColumns);
    const int right = cell(shown.maxX(), window_.width, kColumns);
    const int bottom = cell(shown.minY(), window_.height, kRows);
    const int top = cell(shown.maxY(), window_.height, kRows);
    // One bit for each column touched. For columns 2 to 4, all ones shifted right by 61 leave
    // three bits, and shifted left by 2 they become binary 11100.
    const uint64_t columns = (~uint64_t{0} >> (kColumns - 1 - (right - left))) << left;

    const bool isLarge = shown.size.width * shown.size.height > kLarge;
    // Calls already closed and batches now open are counted together: 20 and 7 still give one
    // texture, 20 and 8 give eight.
    const int slotsAllowed =
        source || isLarge || callsSoFar_ + static_cast<int>(open_) < kCallsWithOneTexture ? 1
                                                                                          : kSlots;
    Batch* found = nullptr;
    // Searches from the topmost batch down. A shape may go beneath batches it shares no cell with,
    // as their order can't be seen. It may also join a batch that it touches, because it is drawn
    // last there; only below that one must the search end, which i = 0 does.
    for (size_t i = open_; i-- > 0 && !found;) {
        Batch& batch = *batches_[i];
        if (batch.program.get() == source && (!source || batch.uniforms == source->uniforms()) &&
            batch.slots <= slotsAllowed && batch.vertices.size() < kMostVertices) {
            // A solid shape starts at 255, past all used slots, and fits in without taking one. A
            // new texture in a batch with 2 of 8 used stops at 2, is stored there and makes it 3.
            int slot = texture ? 0 : kNoPicture;
            while (slot < batch.used && batch.textures[slot].get() != texture) ++slot;
            if (slot == batch.used && slot < batch.slots) batch.textures[batch.used++] = texture;
            if (slot < batch.used || !texture) {
                found = &batch;
                looks.slot = static_cast<uint8_t>(slot);
            }
        }
        // Lies on something of this batch: it must not come before.
        for (int row = bottom; row <= top && !found; ++row)
            if (batch.cells[row] & columns) i = 0;
    }
    if (!found) {
        if (open_ == batches_.size()) batches_.push_back(emptyBatch());
        found = batches_[open_++].get();
        // clear() leaves the cells as they were, so old marks must go before the batch is used
        // again.
        std::fill(std::begin(found->cells), std::end(found->cells), 0);
        found->slots = slotsAllowed;
        found->program = source;
        found->uniforms = source ? source->uniforms() : nullptr;
        if (texture) found->textures[found->used++] = texture;
        looks.slot = texture ? 0 : kNoPicture;
    }
    // Marks stay even if cover() later removes the shape. That can cost a batch more but can't put
    // shapes in the wrong order.
    for (int row = bottom; row <= top; ++row) found->cells[row] |= columns;
    return found;
}

// A convex shape, corners in a round.
void GlCanvas::add(Batch& batch, const Corner* corners, int count, const Vertex& looks) {
    const auto first = static_cast<uint16_t>(batch.vertices.size());
    for (int i = 0; i < count; ++i) {
        const Corner& corner = corners[i];
        Vertex& vertex = batch.vertices.emplace_back(looks);
        vertex.x = corner.position.x, vertex.y = corner.position.y;
        vertex.u = corner.texture.x, vertex.v = corner.texture.y;
        const Color4 c = corner.color;
        // Multiplies by alpha and rounds: 200 at alpha 128 is (25600 + 127) / 255 = 100.
        vertex.color[0] = static_cast<uint8_t>((c.r * c.a + 127) / 255);
        vertex.color[1] = static_cast<uint8_t>((c.g * c.a + 127) / 255);
        vertex.color[2] = static_cast<uint8_t>((c.b * c.a + 127) / 255);
        // In looks, this byte is only a flag from quad(): 0 for additive, where alpha must stay 0.
        vertex.color[3] = looks.color[3] ? c.a : 0;
    }
    // A fan around the first corner: five corners give 0 1 2, 0 2 3 and 0 3 4. Fewer than three
    // give no triangle.
    for (int i = 2; i < count; ++i)
        for (const int corner : {0, i - 1, i})
            batch.indices.push_back(static_cast<uint16_t>(first + corner));
}

void GlCanvas::quad(Texture* texture, const Corner (&corners)[4], Blend blend,
                    ShaderProgram* program) {
    const Rect bounds = around(corners, 4);
    // A clip beside the one around it leaves nothing to see.
    if (!hasArea(bounds) || !hasArea(seen_) || !seen_.intersects(bounds)) return;
    Vertex looks{};
    looks.color[3] = blend != Blend::Additive;
    Batch* batch = batchFor(texture, program, bounds, looks);
    if (!batch) return;
    // The mask's bounds grow with each shape, limited to what can be seen. A negative width means
    // that nothing has been drawn yet. useMask() and endMask() rely on these bounds.
    if (drawingMask_) {
        Rect& all = masks_.back().bounds;
        const Rect part = common(bounds, seen_);
        all = all.size.width < 0
                  ? part
                  : Rect(std::min(all.minX(), part.minX()), std::min(all.minY(), part.minY()),
                         std::max(all.maxX(), part.maxX()) - std::min(all.minX(), part.minX()),
                         std::max(all.maxY(), part.maxY()) - std::min(all.minY(), part.minY()));
    }
    // Corners come in two rows, as fill() passes them, but cut() and add() need them in a round,
    // so the last two change places.
    Corner shape[12] = {corners[0], corners[1], corners[3], corners[2]};
    int count = 4;
    // Cuts to the clip and not to seen_, which a mask may have narrowed further; there the stencil
    // hides the rest.
    if (!clips_.empty() && !holds(clips_.back().box, bounds))
        count = cut(shape, 4, clips_.back().box);
    add(*batch, shape, count, looks);
}

void GlCanvas::triangles(Texture* texture, const Corner* corners, int count, Blend blend,
                         ShaderProgram* program) {
    // The third corner is given twice, so the second half of the quad has no area. One or two
    // corners left over at the end are ignored.
    for (int i = 0; i + 2 < count; i += 3) {
        const Corner& a = corners[i];
        const Corner& b = corners[i + 1];
        const Corner& c = corners[i + 2];
        quad(texture, {a, b, c, c}, blend, program);
    }
}

void GlCanvas::cover(const Rect& box) {
    // Within a clip or mask the box may show only in part, so what lies beneath could still be
    // seen.
    if (!masks_.empty() || !clips_.empty()) return;
    // At the window's edge it hides what hangs over the edge, too.
    constexpr float kFar = 1e9f;
    const float left = box.minX() <= 0 ? -kFar : box.minX(),
                bottom = box.minY() <= 0 ? -kFar : box.minY(),
                right = box.maxX() >= window_.width ? kFar : box.maxX(),
                top = box.maxY() >= window_.height ? kFar : box.maxY();
    size_t stillOpen = 0;
    for (size_t i = 0; i < open_; ++i) {
        Batch& batch = *batches_[i];
        const auto isBeneath = [&](uint16_t corner) {
            const Vertex& at = batch.vertices[corner];
            return at.x >= left && at.x <= right && at.y >= bottom && at.y <= top;
        };
        size_t kept = 0;
        for (size_t at = 0; at < batch.indices.size(); at += 3) {
            const uint16_t* const corners = &batch.indices[at];
            // Only triangles wholly within the box go. Their vertices stay, since the indices of
            // the other triangles count from the start of the list.
            if (std::all_of(corners, corners + 3, isBeneath)) continue;
            std::copy(corners, corners + 3, &batch.indices[kept]);
            kept += 3;
        }
        batch.indices.resize(kept);
        // Batches that still have triangles move forward in their old order, which decides what
        // lies on top. Emptied ones end up behind open_, ready for use.
        if (kept > 0)
            std::swap(batches_[stillOpen++], batches_[i]);
        else
            clear(batch);
    }
    open_ = stillOpen;
}

void GlCanvas::pushClip(const Rect& box) {
    // The visible box is saved as well, because masks narrow it too and it can't be worked out
    // again from the clips.
    clips_.push_back(
        {common(box, clips_.empty() ? Rect({0, 0}, window_) : clips_.back().box), seen_});
    seen_ = common(seen_, box);
}

void GlCanvas::popClip() {
    if (clips_.empty()) return;
    seen_ = clips_.back().seenBefore;
    clips_.pop_back();
}

// Draws a box for its effect on the stencil alone; the callers have turned color off, so the
// corners need none. It flushes at once because the callers change the stencil state right after.
void GlCanvas::fill(const Rect& box) {
    if (!hasArea(box)) return;
    quad(nullptr,
         {{{box.minX(), box.minY()}, {}, {}},
          {{box.maxX(), box.minY()}, {}, {}},
          {{box.minX(), box.maxY()}, {}, {}},
          {{box.maxX(), box.maxY()}, {}, {}}},
         Blend::Normal, nullptr);
    flush();
}

// The stencil counts how many masks let a pixel through. Content within n masks is drawn where the
// count is n, and each mask takes its mark back when it ends.
void GlCanvas::beginMask(bool inverted, float alphaThreshold) {
    // A mask within a mask's picture is ignored, but counted, so that its endMask() doesn't end
    // the outer one.
    if (drawingMask_) {
        ++ignoredMasks_;
        return;
    }
    // The shapes so far belong to the old stencil state and must be closed before it changes.
    flush();
    const int level = static_cast<int>(masks_.size());
    masks_.push_back({inverted, alphaThreshold, Rect(0, 0, -1, -1), seen_});
    // Only pixels at this level are raised, so where two shapes of the mask's picture overlap, the
    // second finds level + 1 and doesn't count again.
    stencil_ = {true, false, level, GL_INCR};
    if (inverted) {
        // An inverted mask first raises all that can be seen to level + 1; its picture then lowers
        // its own pixels back to level, which leaves a hole. The fill comes before drawingMask_ is
        // set, so no threshold applies to it.
        fill(seen_);
        stencil_ = {true, false, level + 1, GL_DECR};
    }
    drawingMask_ = true;
}

void GlCanvas::useMask() {
    if (ignoredMasks_ > 0 || !drawingMask_) return;
    flush();
    drawingMask_ = false;
    stencil_ = {true, true, static_cast<int>(masks_.size()), GL_KEEP};
    // Nothing shows outside the mask's picture: it needn't be handed over at all.
    if (!masks_.back().inverted) seen_ = common(seen_, masks_.back().bounds);
}

void GlCanvas::endMask() {
    if (ignoredMasks_ > 0) {
        --ignoredMasks_;
        return;
    }
    if (masks_.empty()) return;
    flush();
    const Mask mask = masks_.back();
    const int level = static_cast<int>(masks_.size());
    // Restored before the fill, which goes through quad() and would be limited to the content's
    // narrower box.
    seen_ = mask.seenBefore;
    stencil_ = {true, false, level, GL_DECR};
    // Lowers the pixels that are still at this level, so the count is again that of the outer
    // masks. An inverted mask can have raised pixels anywhere in view, a plain one only within its
    // bounds.
    fill(mask.inverted ? seen_ : mask.bounds);
    masks_.pop_back();
    stencil_ = {!masks_.empty(), true, level - 1, GL_KEEP};
}

// Making a program may take the time of several frames. So there is one for a single picture and
// one for as many as there can be, and both are in use before a menu opens.
const GlCanvas::Program& GlCanvas::standardProgram(int used, bool mask) {
    const int slots = used > 1 ? kSlots : 1;
    // The keys are 2, 3, 16 and 17, so there are at most four programs. References stay valid
    // because a std::map doesn't move its entries.
    Program& program = standard_[slots * 2 + mask];
    if (program.id) return program;
    program.id = link(kVertexText, fragmentText(slots, mask));
    glUseProgram(program.id);
    program.toScreen = glGetUniformLocation(program.id, "toScreen");
    program.threshold = glGetUniformLocation(program.id, "threshold");
    // Picture i reads texture unit i, where draw() binds slot i. The value is kept in the program,
    // so once is enough, but the program must be in use at that time.
    for (int i = 0; i < slots; ++i)
        glUniform1i(glGetUniformLocation(program.id, ("picture" + std::to_string(i)).c_str()), i);
    return program;
}

const GlCanvas::Program* GlCanvas::ownProgram(ProgramSource& source) {
    Held* held = Held::of(source.device, alive_);
    if (!held) {
        auto made = std::make_unique<Held>(Held::Kind::Program, alive_);
        made->id = made->program.id = link(source.vertexText(), source.fragmentText());
        if (made->id) made->program.toScreen = glGetUniformLocation(made->id, "toScreen");
        held = made.get();
        // A failed program is kept too, with id 0, so it isn't compiled anew for each shape.
        source.device = std::move(made);
    }
    return held->id ? &held->program : nullptr;
}

// Closes what is open: what comes now lies on top of it.
void GlCanvas::flush() {
    for (size_t i = 0; i < open_; ++i) {
        Batch& batch = *batches_[i];
        // cover() or cut() can leave a batch with no triangles; it keeps its place in the list and
        // costs no draw call.
        if (batch.indices.empty()) {
            clear(batch);
            continue;
        }
        batch.stencil = stencil_;
        batch.isMask = drawingMask_;
        batch.threshold = drawingMask_ ? masks_.back().threshold : 0;
        // An empty batch takes the place of the closed one, so the list has no null entries for
        // batchFor() to meet.
        frame_.push_back(std::exchange(batches_[i], emptyBatch()));
        ++callsSoFar_;
    }
    open_ = 0;
}

std::unique_ptr<GlCanvas::Batch> GlCanvas::emptyBatch() {
    if (spare_.empty()) return std::make_unique<Batch>();
    std::unique_ptr<Batch> batch = std::move(spare_.back());
    spare_.pop_back();
    return batch;
}

void GlCanvas::putAway(Batches& batches) {
    for (std::unique_ptr<Batch>& batch : batches) {
        clear(*batch);
        spare_.push_back(std::move(batch));
    }
    batches.clear();
}

// The vectors keep their memory. Cells, slots and stencil values stay as well: batchFor() and
// flush() set them before they are read again.
void GlCanvas::clear(Batch& batch) {
    batch.vertices.clear();
    batch.indices.clear();
    for (int slot = 0; slot < batch.used; ++slot) batch.textures[slot] = nullptr;
    batch.used = 0;
    batch.program = nullptr;
    batch.uniforms = nullptr;
}

void GlCanvas::draw(Batch& batch) {
    const WithoutLeakCheck quiet;
    for (int i = 0; i < batch.used; ++i) {
        auto& texture = static_cast<PixelTexture&>(*batch.textures[i]);
        glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(i));
        // Relies on batchFor() having uploaded each texture before it joined a batch.
        glBindTexture(GL_TEXTURE_2D, Held::of(texture.device, alive_)->id);
        if (!texture.isPainted()) continue;
        // Sends only the painted rows. For rows 10 to 14 of a texture 256 wide, it starts at byte
        // 4 * 256 * 10 = 10240 and sends 4 rows.
        const int top = texture.dirtyTop(), rows = texture.dirtyBottom() - top;
        glTexSubImage2D(GL_TEXTURE_2D, 0, 0, top, texture.width(), rows, GL_RGBA, GL_UNSIGNED_BYTE,
                        texture.pixels() + size_t{4} * texture.width() * top);
        texture.clearPainted();
    }
    // Drivers without a chip make a program anew, in the time of several frames, for each mixture
    // of empty slots and of sides that are powers of two. So all slots are alike.
    for (int i = batch.used; batch.used > 1 && i < kSlots; ++i) {
        glActiveTexture(GL_TEXTURE0 + static_cast<GLenum>(i));
        glBindTexture(GL_TEXTURE_2D,
                      Held::of(static_cast<PixelTexture&>(*batch.textures[0]).device, alive_)->id);
    }

    if (batch.stencil.isOn) {
        glEnable(GL_STENCIL_TEST);
        glStencilFunc(GL_EQUAL, batch.stencil.level, 0xff);
        glStencilOp(GL_KEEP, GL_KEEP, batch.stencil.change);
    } else {
        glDisable(GL_STENCIL_TEST);
    }
    const GLboolean shows = batch.stencil.showsColor ? GL_TRUE : GL_FALSE;
    glColorMask(shows, shows, shows, shows);

    const Program* program = batch.program ? ownProgram(*batch.program) : nullptr;
    if (program) {
        glUseProgram(program->id);
        if (batch.uniforms) {
            for (const auto& [name, value] : *batch.uniforms) {
                // An unknown name gives -1, which OpenGL ignores. Values with a count other than
                // 1, 2 or 4 are not set.
                const GLint place = glGetUniformLocation(program->id, name.c_str());
                if (value.count == 1) glUniform1fv(place, 1, value.values);
                if (value.count == 2) glUniform2fv(place, 1, value.values);
                if (value.count == 4) glUniform4fv(place, 1, value.values);
            }
        }
    } else {
        program = &standardProgram(batch.used, batch.isMask);
        glUseProgram(program->id);
        if (batch.isMask) glUniform1f(program->threshold, batch.threshold);
    }
    // Column by column, as ES 2 demands. It maps points to the range -1 to 1: in a window 800
    // wide, x = 0 gives -1, 400 gives 0 and 800 gives 1.
    const float toScreen[9] = {2 / window_.width, 0, 0, 0, 2 / window_.height, 0, -1, -1, 1};
    glUniformMatrix3fv(program->toScreen, 1, GL_FALSE, toScreen);

    glBindBuffer(GL_ARRAY_BUFFER, vertexBuffer_);
    glBufferData(GL_ARRAY_BUFFER, static_cast<GLsizeiptr>(batch.vertices.size() * sizeof(Vertex)),
                 batch.vertices.data(), GL_STREAM_DRAW);
    glBindBuffer(GL_ELEMENT_ARRAY_BUFFER, indexBuffer_);
    glBufferData(GL_ELEMENT_ARRAY_BUFFER, static_cast<GLsizeiptr>(batch.indices.size() * 2),
                 batch.indices.data(), GL_STREAM_DRAW);
    auto attribute = [](GLuint index, GLint count, GLenum type, GLboolean fraction, size_t offset) {
        glEnableVertexAttribArray(index);
        glVertexAttribPointer(index, count, type, fraction, sizeof(Vertex),
                              reinterpret_cast<const void*>(offset));
    };
    attribute(0, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, x));
    // Color bytes become fractions, 255 being 1.0. Slot and grey below stay whole numbers, so slot
    // 3 reaches the shader as 3.0.
    attribute(1, 4, GL_UNSIGNED_BYTE, GL_TRUE, offsetof(Vertex, color));
    attribute(2, 2, GL_FLOAT, GL_FALSE, offsetof(Vertex, u));
    attribute(3, 2, GL_UNSIGNED_BYTE, GL_FALSE, offsetof(Vertex, slot));
    glDrawElements(GL_TRIANGLES, static_cast<GLsizei>(batch.indices.size()), GL_UNSIGNED_SHORT,
                   nullptr);
}

}  // namespace engine
