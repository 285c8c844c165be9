#include "engine/draw/Sprite.h"

#include <algorithm>
#include <set>
#include <string>

#include "engine/base/Log.h"

namespace engine {
namespace {

// One axis of a picture, cut where the stretching changes: three pieces when sliced, else one.
struct Cuts {
    float to[4], from[4];  // in the node (points), in the picture (0..1)
    int pieces;
};

Cuts cut(float length, float picture, float insetStart, float insetLength, bool sliced) {
    if (!sliced || picture <= 0) return {{0, length}, {0, 1}, 1};
    if (insetLength <= 0) insetStart = insetLength = picture / 3;
    const float start = std::clamp(insetStart, 0.f, picture);
    const float end = std::clamp(picture - insetStart - insetLength, 0.f, picture - start);
    // Too small for both ends: they share what there is.
    const float fit = start + end > length ? length / (start + end) : 1;
    return {{0, start * fit, length - end * fit, length},
            {0, start / picture, 1 - end / picture, 1},
            3};
}

// Keeps of one piece what lies between two places; false when nothing is left.
bool keep(float low, float high, float& to0, float& to1, float& from0, float& from1) {
    if (to1 <= low || to0 >= high || to1 <= to0) return false;
    const float perPoint = (from1 - from0) / (to1 - to0);
    if (to1 > high) from1 -= (to1 - high) * perPoint, to1 = high;
    if (to0 < low) from0 += (low - to0) * perPoint, to0 = low;
    return true;
}

}  // namespace

Sprite* Sprite::create(std::string_view file) {
    auto* sprite = engine::create<Sprite>();
    sprite->setFile(file);
    return sprite;
}

Sprite* Sprite::createWithFrame(std::string_view frameName) {
    auto* sprite = engine::create<Sprite>();
    sprite->setFrame(frameName);
    return sprite;
}

Sprite* Sprite::createWithTexture(Texture* texture, const Rect& pixels) {
    auto* sprite = engine::create<Sprite>();
    sprite->setTexture(texture, pixels);
    return sprite;
}

bool Sprite::init() {
    if (!Node::init()) return false;
    solid_ = true;
    shown_ = {0, 0, 1, 1};
    setAnchor({0.5f, 0.5f});
    return true;
}

void Sprite::show(SpriteFrame* frame, std::string_view name) {
    frame_ = frame;
    pictureName_ = name;
    solid_ = false;
    setSize(frame ? frame->size() : Size());
}

void Sprite::setSize(Size size) {
    corners_.reset();
    Node::setSize(size);
}

void Sprite::setFile(std::string_view file) {
    Texture* texture = file.empty() ? nullptr : TextureCache::instance().load(file);
    show(texture ? SpriteFrame::create(texture, {{0, 0}, texture->sizeInPixels()}) : nullptr, file);
}

void Sprite::setFrame(std::string_view frameName) {
    SpriteFrame* const frame = FrameCache::instance().get(frameName);
    static std::set<std::string, std::less<>> missing;  // told once
    if (!frame && !frameName.empty() && missing.emplace(frameName).second)
        log::error("The picture %s is on no loaded sheet", std::string(frameName).c_str());
    show(frame, frameName);
}

void Sprite::setFrame(SpriteFrame* frame) {
    show(frame, "");
}

void Sprite::setTexture(Texture* texture, const Rect& pixels) {
    show(texture ? SpriteFrame::create(texture, pixels) : nullptr, "");
    if (texture) return;
    solid_ = true;
    setSize(pixels.size);
}

void Sprite::draw(Canvas& canvas, const Transform& toWorld) {
    if (!frame_ && !solid_) return;
    const bool mask = canvas.isDrawingMask();
    const uint8_t opacity = mask ? 255 : displayedOpacity();
    if (opacity == 0) return;
    const Size size = this->size();
    if (size.width <= 0 || size.height <= 0) return;
    if (!corners_ && !canvas.sees(toWorld.apply(Rect({0, 0}, size)))) return;

    const Color4 color(displayedColor(), opacity);
    Texture* texture = nullptr;
    // Where the picture's lower left lies in the texture, and the ways along its two sides.
    Vec2 start, alongX, alongY;
    // Where the picture lies in the node: trimmed pictures leave a margin.
    Rect box({0, 0}, size);
    Size picture = size;
    if (frame_) {
        texture = frame_->texture();
        const Size whole = texture->sizeInPixels();
        const Rect& pixels = frame_->pixels();
        const float x = pixels.minX() / whole.width, y = pixels.minY() / whole.height;
        if (frame_->isRotated()) {  // lies on its right side
            start = {x, y};
            alongX = {0, pixels.size.width / whole.height};
            alongY = {pixels.size.height / whole.width, 0};
        } else {
            const float height = pixels.size.height / whole.height;
            start = {x, y + height};
            alongX = {pixels.size.width / whole.width, 0};
            alongY = {0, -height};
        }
        picture = frame_->size();
        if (picture.width <= 0 || picture.height <= 0) return;
        const float pointsPerPixel = texture->size().width / whole.width;
        const Size trimmed(pixels.size.width * pointsPerPixel, pixels.size.height * pointsPerPixel);
        if (!(trimmed == picture)) {
            const float stretchX = size.width / picture.width;
            const float stretchY = size.height / picture.height;
            const Vec2 offset = frame_->offset();
            box.size = {trimmed.width * stretchX, trimmed.height * stretchY};
            box.origin = {(size.width - box.size.width) / 2 + offset.x * stretchX,
                          (size.height - box.size.height) / 2 + offset.y * stretchY};
            picture = trimmed;
        }
    }

    if (corners_) {
        auto corner = [&](int index, float u, float v) {
            return Canvas::Corner{toWorld.apply((*corners_)[index]),
                                  start + alongX * u + alongY * v, color};
        };
        const Canvas::Corner corners[] = {corner(0, 0, 0), corner(1, 1, 0), corner(2, 0, 1),
                                          corner(3, 1, 1)};
        canvas.quad(texture, corners, blend_, shader_);
        return;
    }

    const bool sliced = sliced_ && frame_;
    const Cuts columns =
        cut(box.size.width, picture.width, insets_.minX(), insets_.size.width, sliced);
    const Cuts rows =
        cut(box.size.height, picture.height, insets_.minY(), insets_.size.height, sliced);
    const Vec2 low(shown_.minX() * size.width - box.minX(),
                   shown_.minY() * size.height - box.minY());
    const Vec2 high(shown_.maxX() * size.width - box.minX(),
                    shown_.maxY() * size.height - box.minY());

    for (int row = 0; row < rows.pieces; ++row) {
        float y0 = rows.to[row], y1 = rows.to[row + 1];
        float v0 = rows.from[row], v1 = rows.from[row + 1];
        if (!keep(low.y, high.y, y0, y1, v0, v1)) continue;
        for (int column = 0; column < columns.pieces; ++column) {
            float x0 = columns.to[column], x1 = columns.to[column + 1];
            float u0 = columns.from[column], u1 = columns.from[column + 1];
            if (!keep(low.x, high.x, x0, x1, u0, u1)) continue;

            auto corner = [&](float x, float y, float u, float v) {
                Vec2 place(box.minX() + x, box.minY() + y);
                if (flippedX_) place.x = size.width - place.x;
                if (flippedY_) place.y = size.height - place.y;
                return Canvas::Corner{toWorld.apply(place), start + alongX * u + alongY * v, color};
            };
            canvas.quad(texture,
                        {corner(x0, y0, u0, v0), corner(x1, y0, u1, v0), corner(x0, y1, u0, v1),
                         corner(x1, y1, u1, v1)},
                        blend_, shader_);
        }
    }
}

std::string Sprite::describe() const {
    return pictureName_.empty() ? Node::describe() : Node::describe() + " " + pictureName_;
}

ProgressNode* ProgressNode::createWithFrame(std::string_view frameName) {
    auto* node = engine::create<ProgressNode>();
    node->setFrame(frameName);
    return node;
}

ProgressNode* ProgressNode::create(std::string_view file) {
    auto* node = engine::create<ProgressNode>();
    node->setFile(file);
    return node;
}

bool ProgressNode::init() {
    if (!Sprite::init()) return false;
    refresh();
    return true;
}

void ProgressNode::setPercent(float percent) {
    percent_ = percent > 0 ? std::min(percent, 100.f) : 0;
    refresh();
}

void ProgressNode::setMidpoint(Vec2 midpoint) {
    midpoint_ = midpoint;
    refresh();
}

void ProgressNode::setChangeRate(Vec2 rate) {
    rate_ = rate;
    refresh();
}

void ProgressNode::refresh() {
    const float part = percent_ / 100;
    const Size length(1 - rate_.x + rate_.x * part, 1 - rate_.y + rate_.y * part);
    shown_ = {midpoint_.x * (1 - length.width), midpoint_.y * (1 - length.height), length.width,
              length.height};
}

}  // namespace engine
