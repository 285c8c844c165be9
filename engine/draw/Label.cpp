/*
 * Lays out text, shrinks or wraps it towards its limits and draws it as textured quads. The work
 * is lazy and has two stages: the layout is made when a size is first asked for, the letter cells
 * when the label is first drawn. Setters mark as stale the stages that their value touches;
 * colours touch neither, since they are mixed in at each draw. Cells also go stale when the glyph
 * pages begin anew or the canvas has another scale. The second label needs no fonts: it cuts equal
 * cells from one picture, one byte of text to a cell.
 */
#include "engine/draw/Label.h"

#include <cmath>

#include "engine/draw/Canvas.h"
#include "engine/draw/Fonts.h"

namespace engine {
namespace {

// Multiplies two values of 0..255 as if they were 0..1, rounded down: 255 leaves the other as it
// is, and 128 with 128 gives 16384 / 255 = 64.
uint8_t times(int a, int b) {
    return static_cast<uint8_t>(a * b / 255);
}

Color4 tinted(Color4 color, Color3 tint, int opacity) {
    return {times(color.r, tint.r), times(color.g, tint.g), times(color.b, tint.b),
            times(color.a, opacity)};
}

// One letter's picture, placed in the label's space.
struct Cell {
    // Holds the page for as long as the cell lives, even if the fonts have begun new pages since.
    Ref<PixelTexture> page;
    // In points, with the origin at the lower left, while the places in the page count downwards.
    Rect box;
    Rect places;  // in the page, 0..1 from its upper left
};

// Decides whether text can be made from its outline by adding light. Unequal alphas rule that out,
// and so does a text whose strongest channel is no stronger than the outline's.
bool isBrighter(Color4 color, Color4 than) {
    return color.a == than.a &&
           std::max({color.r, color.g, color.b}) > std::max({than.r, than.g, than.b});
}

// A channel where the outline is the stronger gives 0 instead of wrapping round. Text (255, 255,
// 255) over an outline of (55, 0, 0) lacks (200, 255, 255).
Color4 lack(Color4 color, Color4 of) {
    const auto less = [](uint8_t a, uint8_t b) { return static_cast<uint8_t>(a > b ? a - b : 0); };
    return {less(color.r, of.r), less(color.g, of.g), less(color.b, of.b), color.a};
}

}  // namespace

// The label's settings and what is derived from them. Settings that alter the layout must be
// followed by change(); those that alter just the cells need generation = 0.
struct Label::Text {
    std::string text, font;
    float fontSize = 24;
    Size dimensions, limits;
    AlignX alignX = AlignX::Left;
    AlignY alignY = AlignY::Top;
    Color4 color, outlineColor, shadowColor;
    int outline = 0;
    Vec2 shadow;
    bool hasShadow = false;

    // Laid out when first asked for after a change.
    fonts::Paragraphs paragraphs;
    float writtenSize = 24;  // of the letters, within the limits
    bool isLaidOut = false;

    // The letters' pictures, made when first drawn after a change.
    std::vector<Cell> letters, borders;
    int generation = 0;  // 0 = none made
    float scale = 0;     // pixels for a point

    // Cells are built from the layout, so they can't outlast it: both are marked together.
    void change() { isLaidOut = false, generation = 0; }

    // Writes at the full size first, because fit() judges by the measures of that attempt. Readers
    // of `paragraphs` must have come through here after a change.
    const fonts::Paragraphs& layOut() {
        if (!isLaidOut) {
            write(fontSize, dimensions.width);
            fit();
            isLaidOut = true;
        }
        return paragraphs;
    }

    // Replaces the whole layout and notes its size, so the two agree at each step of the searches
    // below. A width of 0 leaves the lines unwrapped.
    void write(float size, float width) {
        writtenSize = size;
        fonts::layOut(text, font, size, width, paragraphs);
    }

    // Three lines of 30 points are 90 high and break a limit of 80. A limit of 0 is never broken.
    bool isTooHigh() const {
        return limits.height > 0 &&
               paragraphs.lineHeight * static_cast<float>(paragraphs.lines.size()) > limits.height;
    }

    // Small letters were for a single line: several get the largest that their height allows.
    void grow() {
        // Goes up a point at a time. The first size that cuts a word or gets too high is taken
        // back by writing the one before it again, so the result has been tried and never exceeds
        // fontSize.
        while (writtenSize + 1 <= fontSize && !isTooHigh()) {
            write(writtenSize + 1, limits.width);
            if (paragraphs.cutsWord || isTooHigh()) return write(writtenSize - 1, limits.width);
        }
    }

    // Whole sizes only: each size has pictures of its own.
    void fit() {
        // For a font size of 24 this is 17, as 16.8 is rounded up.
        const float smallest = std::ceil(fontSize * 0.7f);
        // Limits of width matter just where no fixed width is set, since a fixed width has wrapped
        // the lines already.
        if (dimensions.width == 0 && limits.width > 0 && paragraphs.width > limits.width) {
            // With size 24 and a limit of 100, text 120 wide wants 20 and stays unwrapped. Text
            // 200 wide wants 12, which is below 17, so it is written at 17 and wrapped at 100.
            const float wanted = std::floor(fontSize * limits.width / paragraphs.width);
            if (wanted >= smallest)
                write(wanted, 0);
            else
                write(smallest, limits.width);
            // Rather tiny than cut.
            while (paragraphs.cutsWord && writtenSize > fontSize / 2)
                write(writtenSize - 1, limits.width);
            // Comes after the loop against cut words, so growing starts from the size which that
            // loop settled on.
            if (wanted < smallest && limits.height > 0) grow();
        }
        // Rewriting for height must wrap at the width in force, or the lines would change under
        // the search.
        const float width = dimensions.width > 0 ? dimensions.width : limits.width;
        // Ends at the smallest size even if the text is still too high. ceil brings a broken size
        // to whole ones: 24.5 is followed by 24.
        while (isTooHigh() && writtenSize > smallest)
            write(std::max(smallest, std::ceil(writtenSize) - 1), width);
    }

    Size textSize() {
        const fonts::Paragraphs& laidOut = layOut();
        return {laidOut.width, laidOut.lineHeight * static_cast<float>(laidOut.lines.size())};
    }

    // Each direction is decided apart: a fixed width can go with a height that follows the text.
    Size size() {
        const Size text = textSize();
        return {dimensions.width > 0 ? dimensions.width : text.width,
                dimensions.height > 0 ? dimensions.height : text.height};
    }

    void makeCells(float pixelsPerPoint) {
        scale = pixelsPerPoint;
        letters.clear(), borders.clear();
        // Both calls lay the text out if need be, so `paragraphs` is current from here on.
        const Size box = size(), inner = textSize();
        const float spareY = box.height - inner.height;
        // The y axis points up, so the first baseline is measured down from the box's top. In a
        // box 100 high, one line of 30 with an ascent of 24 has its baseline at 76 for Top, 41 for
        // Center and 6 for Bottom.
        float baseline = box.height - paragraphs.ascent -
                         (alignY == AlignY::Top      ? 0
                          : alignY == AlignY::Center ? spareY / 2
                                                     : spareY);
        for (const fonts::Line& line : paragraphs.lines) {
            // Negative when the line is wider than a fixed box; centred text then reaches out
            // equally on both sides.
            const float spareX = box.width - line.width;
            const float left = alignX == AlignX::Left     ? 0
                               : alignX == AlignX::Center ? spareX / 2
                                                          : spareX;
            for (size_t i = line.first; i < line.first + line.count; ++i) {
                const fonts::Letter& letter = paragraphs.letters[i];
                const Vec2 place = letter.place + Vec2(left, baseline);
                add(letters, letter, place, 0);
                // Borders are separate, larger pictures at the same place, to be drawn beneath the
                // letters.
                if (outline > 0) add(borders, letter, place, static_cast<float>(outline));
            }
            baseline -= paragraphs.lineHeight;
        }
        // The pages may have begun anew meanwhile; letters made before keep theirs.
        generation = fonts::generation();
    }

    // Letters sit on whole pixels, so that they are sharp.
    void add(std::vector<Cell>& cells, const fonts::Letter& letter, Vec2 place, float border) {
        // The fonts work in pixels, the label in points: both sizes are scaled on the way in, and
        // the box is divided by the scale on the way out.
        const fonts::Picture& picture =
            fonts::picture(letter.face, letter.glyph, writtenSize * scale, border * scale);
        if (!picture.page) return;
        // At 2 pixels a point, x = 10.3 is 20.6 pixels and becomes 21. With a picture offset of 1
        // the cell starts at pixel 22, which is 11 points.
        const float left = std::round(place.x * scale) + static_cast<float>(picture.left);
        const float top = std::round(place.y * scale) + static_cast<float>(picture.top);
        const auto width = static_cast<float>(picture.width);
        const auto height = static_cast<float>(picture.height);
        const Size page = picture.page->sizeInPixels();
        // The picture's top is known but the box wants its lower edge, hence top - height.
        // Dividing by the page's size turns pixels into 0..1: x = 64 on a page 1024 wide is
        // 0.0625.
        cells.push_back({picture.page,
                         Rect(left / scale, (top - height) / scale, width / scale, height / scale),
                         Rect(static_cast<float>(picture.x) / page.width,
                              static_cast<float>(picture.y) / page.height, width / page.width,
                              height / page.height)});
    }
};

// The label owns this one Text from here to its destructor.
Label::Label() : text_(new Text) {}
Label::~Label() {
    delete text_;
}

Label* Label::create(std::string_view text, std::string_view fontFile, float fontSize) {
    return engine::create<Label>(text, fontFile, fontSize);
}

// Sets the fields without change(), so it counts on a label that has nothing laid out yet.
bool Label::init(std::string_view text, std::string_view fontFile, float fontSize) {
    if (!Node::init()) return false;
    text_->text = text;
    text_->font = fontFile;
    text_->fontSize = fontSize;
    setAnchor({0.5f, 0.5f});
    return true;
}

const std::string& Label::text() const {
    return text_->text;
}
const std::string& Label::font() const {
    return text_->font;
}
float Label::fontSize() const {
    return text_->fontSize;
}
Size Label::dimensions() const {
    return text_->dimensions;
}
AlignX Label::alignmentX() const {
    return text_->alignX;
}
AlignY Label::alignmentY() const {
    return text_->alignY;
}
Color4 Label::textColor() const {
    return text_->color;
}

// The same text again costs nothing: layout and cells stay. The setters for font, size, dimensions
// and limits keep to this too.
void Label::setText(std::string_view text) {
    if (text == text_->text) return;
    text_->text = text;
    text_->change();
}

void Label::setFont(std::string_view fontFile) {
    if (fontFile == text_->font) return;
    text_->font = fontFile;
    text_->change();
}

void Label::setFontSize(float size) {
    if (size == text_->fontSize) return;
    text_->fontSize = size;
    text_->change();
}

void Label::setDimensions(Size dimensions) {
    if (dimensions == text_->dimensions) return;
    text_->dimensions = dimensions;
    text_->change();
}

void Label::setLimits(Size limits) {
    if (limits == text_->limits) return;
    text_->limits = limits;
    text_->change();
}

// Moves letters within the box but leaves line breaks and sizes alone, so the layout is kept and
// just the cells are made again.
void Label::setAlignment(AlignX x, AlignY y) {
    text_->alignX = x;
    text_->alignY = y;
    text_->generation = 0;
}

void Label::setTextColor(Color4 color) {
    text_->color = color;
}

// A new colour needs no new cells. A new width does, as the border's pictures depend on it; the
// layout doesn't count the outline.
void Label::setOutline(Color4 color, int width) {
    text_->outlineColor = color;
    if (width == text_->outline) return;
    text_->outline = width;
    text_->generation = 0;
}

// Needs no cells of its own: draw() uses the ones there are, moved by the offset.
void Label::setShadow(Color4 color, Vec2 offset) {
    text_->shadowColor = color;
    text_->shadow = offset;
    text_->hasShadow = true;
}

Size Label::textSize() const {
    return text_->textSize();
}
Size Label::size() const {
    return text_->size();
}

void Label::draw(Canvas& canvas, const Transform& toWorld) {
    // A mask takes the label's full shape, however faded the label is.
    const int opacity = canvas.isDrawingMask() ? 255 : displayedOpacity();
    if (opacity == 0 || text_->text.empty()) return;
    // Letters may reach over the box: marks, borders, shadows, lines too many for a fixed height.
    const Size size = this->size(), inner = textSize();
    // With size 24, an outline of 2 and text 80 high in a box of 50, the margin is 24 + 2 + 30 =
    // 56. Text smaller than its box adds nothing.
    const float margin =
        text_->fontSize + static_cast<float>(text_->outline) +
        std::max(0.f, std::max(inner.width - size.width, inner.height - size.height));
    if (!canvas.sees(toWorld.apply(
            Rect(-margin, -margin, size.width + 2 * margin, size.height + 2 * margin))))
        return;

    const float scale = canvas.pixelsPerPoint();
    // Stays below the visibility test, so labels out of sight make no pictures.
    if (text_->generation != fonts::generation() || text_->scale != scale) text_->makeCells(scale);

    Transform place = toWorld;
    // A label that is merely moved is put on whole pixels too, or its sharp letters would blur.
    // Turned or scaled ones are left alone, since their letters miss the pixel grid anyway.
    if (place.a == 1 && place.d == 1 && place.b == 0 && place.c == 0) {
        place.tx = std::round(place.tx * scale) / scale;
        place.ty = std::round(place.ty * scale) / scale;
    }
    const Color3 tint = displayedColor();
    // Draws one layer: the cells in their own colour, tinted and faded, moved by `shift` in the
    // label's space.
    auto drawCells = [&](const std::vector<Cell>& cells, Color4 own, Vec2 shift,
                         Canvas::Blend blend = Canvas::Blend::Normal) {
        const Color4 color = tinted(own, tint, opacity);
        if (color.a == 0) return;
        for (const Cell& cell : cells) {
            const Vec2 low = cell.box.origin + shift;
            const Vec2 high = low + Vec2(cell.box.size.width, cell.box.size.height);
            const Rect& in = cell.places;
            // The lower corners take maxY and the upper ones minY, because the page counts from
            // its top.
            canvas.quad(cell.page,
                        {{place.apply(low), {in.minX(), in.maxY()}, color},
                         {place.apply({high.x, low.y}), {in.maxX(), in.maxY()}, color},
                         {place.apply({low.x, high.y}), {in.minX(), in.minY()}, color},
                         {place.apply(high), {in.maxX(), in.minY()}, color}},
                        blend);
        }
    };
    const Text& text = *text_;
    // Layers go from back to front. With an outline the shadow is cast by the grown letters, so
    // that it matches the outer shape.
    if (text.hasShadow)
        drawCells(text.outline > 0 ? text.borders : text.letters, text.shadowColor, text.shadow);
    if (text.outline > 0) drawCells(text.borders, text.outlineColor, {});
    // Half faded, letters would let their outline show through. There they add to it what it lacks
    // of their colour: the text fades as one.
    if (text.outline > 0 && opacity < 255 && isBrighter(text.color, text.outlineColor))
        drawCells(text.letters, lack(text.color, text.outlineColor), {}, Canvas::Blend::Additive);
    else
        drawCells(text.letters, text.color, {});
}

std::string Label::describe() const {
    std::string line = Node::describe() + " \"";
    // Line breaks are written as \n so that the description stays on one line.
    for (const char letter : text_->text)
        line += letter == '\n' ? std::string("\\n") : std::string(1, letter);
    return line + "\"";
}

CharacterMapLabel* CharacterMapLabel::create(std::string_view file, Size cell, int firstCode) {
    return engine::create<CharacterMapLabel>(file, cell, firstCode);
}

// The cell size must be set before the first setText(), which computes the label's size from it.
bool CharacterMapLabel::init(std::string_view file, Size cell, int firstCode) {
    if (!Node::init()) return false;
    cell_ = cell;
    firstCode_ = firstCode;
    setAnchor({0.5f, 0.5f});
    setPicture(file);
    return true;
}

void CharacterMapLabel::setText(std::string_view text) {
    text_ = text;
    // Counts bytes, not letters. With cells of 20 by 30, "150" is 60 by 30; empty text has no size
    // at all.
    setSize({cell_.width * static_cast<float>(text_.size()), text_.empty() ? 0 : cell_.height});
}

void CharacterMapLabel::setPicture(std::string_view file) {
    texture_ = TextureCache::instance().load(file);
}

void CharacterMapLabel::draw(Canvas& canvas, const Transform& toWorld) {
    const int opacity = canvas.isDrawingMask() ? 255 : displayedOpacity();
    // Cells without width or height must stop here, as the grid below is found by dividing by
    // them.
    if (opacity == 0 || !texture_ || text_.empty() || cell_.width <= 0 || cell_.height <= 0) return;
    if (!canvas.sees(toWorld.apply(Rect({0, 0}, size())))) return;
    const Size whole = texture_->size();
    // Rounded down, so a strip at the right or lower edge that is narrower than a cell is ignored.
    const int columns = static_cast<int>(whole.width / cell_.width);
    const int rows = static_cast<int>(whole.height / cell_.height);
    const Color4 color(displayedColor(), static_cast<uint8_t>(opacity));
    const float width = cell_.width / whole.width, height = cell_.height / whole.height;
    float x = 0;
    for (const char letter : text_) {
        // Without the cast, bytes above 127 could come out negative. With a first code of 48 and 8
        // columns, '9' (57) has index 9: column 1 of the second row.
        const int index = static_cast<unsigned char>(letter) - firstCode_;
        // Also guards the division below: without a single column the product is 0 and no index
        // passes.
        if (index >= 0 && index < columns * rows) {
            const float u = static_cast<float>(index % columns) * width;
            const float v = static_cast<float>(index / columns) * height;
            canvas.quad(texture_,
                        {{toWorld.apply({x, 0}), {u, v + height}, color},
                         {toWorld.apply({x + cell_.width, 0}), {u + width, v + height}, color},
                         {toWorld.apply({x, cell_.height}), {u, v}, color},
                         {toWorld.apply({x + cell_.width, cell_.height}), {u + width, v}, color}});
        }
        // Outside the condition on purpose: a sign that the picture lacks leaves a gap one cell
        // wide, in keeping with the size set by setText().
        x += cell_.width;
    }
}

std::string CharacterMapLabel::describe() const {
    return Node::describe() + " \"" + text_ + "\"";
}

}  // namespace engine
