#pragma once

#include "engine/draw/Textures.h"
#include "engine/scene/Node.h"

namespace engine {

enum class AlignX { Left, Center, Right };
enum class AlignY { Top, Center, Bottom };

// Text. Its size is right at once after any change, with and without a screen. UTF-8; "\n" breaks
// lines. The text colour is apart from the node's colour, which tints text and outline alike.
class Label : public Node {
public:
    // No font file ("") = the system's font, which covers every language of the game.
    static Label* create(std::string_view text = "", std::string_view fontFile = "",
                         float fontSize = 24);
    bool init(std::string_view text, std::string_view fontFile, float fontSize);
    using Node::init;

    const std::string& text() const;
    void setText(std::string_view text);
    void setFont(std::string_view fontFile);
    void setFontSize(float size);
    float fontSize() const;
    const std::string& font() const;
    // 0 = free: the label is as wide or as high as its text. A fixed width wraps lines.
    void setDimensions(Size dimensions);
    Size dimensions() const;
    // Room for texts of any language. What is wider is written smaller, down to 70 % of its size,
    // and then takes another line. What is higher is written smaller, too. 0 = no limit.
    void setLimits(Size limits);
    void setAlignment(AlignX x, AlignY y = AlignY::Top);
    AlignX alignmentX() const;
    AlignY alignmentY() const;
    void setTextColor(Color4 color);
    Color4 textColor() const;
    void setOutline(Color4 color, int width);  // width 0 = none
    void setShadow(Color4 color, Vec2 offset);

    // The laid-out text's own size, apart from fixed dimensions.
    Size textSize() const;

    Size size() const override;
    void draw(Canvas& canvas, const Transform& toWorld) override;
    std::string describe() const override;

protected:
    Label();
    ~Label() override;
    template <class T, class... Arguments>
    friend T* create(Arguments&&...);

private:
    struct Text;
    Text* text_;
};

// Digits and signs from one picture of equal cells.
class CharacterMapLabel : public Node {
public:
    static CharacterMapLabel* create(std::string_view file, Size cell, int firstCode);
    bool init(std::string_view file, Size cell, int firstCode);
    using Node::init;
    void setText(std::string_view text);
    const std::string& text() const { return text_; }
    void setPicture(std::string_view file);
    void draw(Canvas& canvas, const Transform& toWorld) override;
    std::string describe() const override;

private:
    std::string text_;
    Ref<Texture> texture_;
    Size cell_;
    int firstCode_ = 48;
};

}  // namespace engine
