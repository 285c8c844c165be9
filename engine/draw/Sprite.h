#pragma once

#include <array>
#include <optional>

#include "engine/draw/Canvas.h"
#include "engine/draw/Textures.h"
#include "engine/scene/Node.h"

namespace engine {

// A picture. Setting a frame sets the size to the frame's; setting the size stretches the picture.
// A sprite that was never given a picture is a solid box in its colour; one whose picture is
// unknown shows nothing. Its anchor is the middle.
class Sprite : public Node {
public:
    static Sprite* create() { return engine::create<Sprite>(); }
    static Sprite* create(std::string_view file);
    // An empty or unknown name gives an empty picture, never an error.
    static Sprite* createWithFrame(std::string_view frameName);
    static Sprite* createWithTexture(Texture* texture, const Rect& pixels);
    bool init() override;

    void setFile(std::string_view file);
    void setFrame(std::string_view frameName);
    void setFrame(SpriteFrame* frame);
    SpriteFrame* frame() const { return frame_; }
    const std::string& pictureName() const { return pictureName_; }
    // No texture: a solid box of that size.
    void setTexture(Texture* texture, const Rect& pixels);
    bool hasPicture() const { return frame_.get() != nullptr; }

    void setFlippedX(bool flipped) { flippedX_ = flipped; }
    void setFlippedY(bool flipped) { flippedY_ = flipped; }
    bool isFlippedX() const { return flippedX_; }
    bool isFlippedY() const { return flippedY_; }
    void setBlend(Canvas::Blend blend) { blend_ = blend; }
    // Not inherited by children; null = the standard program.
    void setShader(ShaderProgram* program) override { shader_ = program; }
    ShaderProgram* shader() const { return shader_; }

    // Slicing keeps the corners whole when the size changes. Insets in points of the picture:
    // x, y from its lower left, width and height of the middle part; an empty box takes thirds, the
    // whole picture = plain stretch.
    void setSliced(bool sliced) { sliced_ = sliced; }
    bool isSliced() const { return sliced_; }
    void setCapInsets(const Rect& insets) { insets_ = insets; }
    const Rect& capInsets() const { return insets_; }

    // Puts the corners elsewhere, in the sprite's own space: lower left, lower right, upper left,
    // upper right. Setting a picture or a size straightens them again.
    void setCorners(const std::array<Vec2, 4>& corners) { corners_ = corners; }
    void setSize(Size size) override;

    void draw(Canvas& canvas, const Transform& toWorld) override;
    std::string describe() const override;

protected:
    // The part of the picture that shows, as fractions; progress bars use it.
    Rect shown_{0, 0, 1, 1};

private:
    void show(SpriteFrame* frame, std::string_view name);

    Ref<SpriteFrame> frame_;
    Ref<ShaderProgram> shader_;
    std::string pictureName_;
    Rect insets_;
    std::optional<std::array<Vec2, 4>> corners_;
    Canvas::Blend blend_ = Canvas::Blend::Normal;
    bool flippedX_ = false, flippedY_ = false, sliced_ = false, solid_ = true;
};

// Shows a part of a sprite by percent. Per axis: length e = 1 - c + c*p, from m*(1-e), with
// midpoint m and change rate c.
class ProgressNode : public Sprite {
public:
    static ProgressNode* createWithFrame(std::string_view frameName);
    static ProgressNode* create(std::string_view file);
    bool init() override;
    void setPercent(float percent);  // 0 to 100
    float percent() const { return percent_; }
    void setMidpoint(Vec2 midpoint);
    void setChangeRate(Vec2 rate);

private:
    void refresh();
    float percent_ = 0;
    Vec2 midpoint_{0.5f, 0.5f};
    Vec2 rate_{1, 1};
};

}  // namespace engine
