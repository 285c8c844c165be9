#pragma once

#include <cstdint>
#include <string_view>
#include <vector>

#include "engine/base/Geometry.h"
#include "engine/draw/Pixels.h"

// From text to placed letters, and from letters to their pictures. The measures come from the font
// files alone, so text has the same size with and without a screen.
namespace engine::fonts {

struct Face;  // one font file

struct Letter {
    Face* face;
    uint32_t glyph;
    Vec2 place;  // of its start on the baseline, from the line's left end, in points
};

struct Line {
    size_t first = 0, count = 0;  // letters
    float width = 0;
};

struct Paragraphs {
    std::vector<Letter> letters;
    std::vector<Line> lines;
    float lineHeight = 0;
    float ascent = 0;       // from a line's top to its baseline
    float width = 0;        // of the widest line
    bool cutsWord = false;  // a word fills a line alone and goes on in the next
};

// Letters that the font lacks come from the system's fonts. A width above 0 wraps the lines: at
// spaces, between Thai words, between ideographs, and within a word only when it fills a line
// alone.
void layOut(std::string_view text, std::string_view fontFile, float size, float width,
            Paragraphs& result);

// A letter's picture on a page that all texts share.
struct Picture {
    PixelTexture* page = nullptr;  // null for letters without ink
    int x = 0, y = 0, width = 0, height = 0;
    int left = 0, top = 0;  // from the letter's place to the picture's upper left, up positive
};

// Sizes in pixels. A border above 0 gives the letter grown by that much on all sides.
const Picture& picture(Face* face, uint32_t glyph, float size, float border);

// Rises when the pages were full and began anew: pictures handed out before are gone.
int generation();

}  // namespace engine::fonts
