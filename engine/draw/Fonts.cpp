/*
 * Turns text into placed glyphs with HarfBuzz and paints glyphs into shared texture pages with
 * FreeType. layOut decodes UTF-8, splits it at newlines, chooses a face for the letters from a
 * chain of fonts, shapes runs of one face and wraps them where findBreaks allows. picture draws a
 * glyph for one face, size and border, and remembers its place on a page. When the pages are full,
 * all of them are dropped and generation rises, which tells holders of old places to ask again.
 * Faces, chains and pages are kept for good, and the static caches and scratch buffers have no
 * locks, so calls must come one at a time.
 */
#include "engine/draw/Fonts.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_GLYPH_H
#include FT_STROKER_H
#include <hb-ot.h>
#include <hb.h>
#include <thai/thbrk.h>
#include <thai/thwbrk.h>

#include <cmath>
#include <map>
#include <unordered_map>

#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine::fonts {

namespace {

// Has no ink in any font: spaces, and signs that only steer.
bool isInvisible(uint32_t letter) {
    // Face::has accepts these without looking at their ink; otherwise a font would be turned down
    // for its own space.
    return letter <= ' ' || letter == 0xa0 || letter == 0xad || letter == 0x3000 ||
           letter == 0xfeff || (letter >= 0x2000 && letter < 0x2010) ||
           (letter >= 0x2028 && letter < 0x2030) || (letter >= 0x205f && letter < 0x2070) ||
           (letter >= 0xfe00 && letter < 0xfe10);
}

}  // namespace

struct Face {
    // Both libraries read this same file, so a glyph number that HarfBuzz gives can be passed to
    // FreeType.
    std::string path;
    hb_font_t* shaper = nullptr;  // in the font's own units
    FT_Face drawer = nullptr;     // opened when the first letter is drawn
    // A size divided by this is the scale from font units: at size 20 and 1000 units, an advance
    // of 500 becomes 10.
    float unitsPerSize = 1000;
    float ascent = 0, descent = 0, gap = 0;  // in the font's own units, all positive

    // Answers already given by has(), so the font's tables are searched once for a letter.
    std::unordered_map<uint32_t, bool> asked;

    // Some fonts list thousands of letters that they leave blank.
    bool has(uint32_t letter) {
        // A new entry starts as false and is set below; an old one is the answer.
        const auto [place, isNew] = asked.try_emplace(letter);
        if (!isNew) return place->second;
        hb_codepoint_t glyph = 0;
        hb_glyph_extents_t ink{};
        return place->second = hb_font_get_nominal_glyph(shaper, letter, &glyph) &&
                               (isInvisible(letter) ||
                                (hb_font_get_glyph_extents(shaper, glyph, &ink) && ink.width != 0));
    }
};

namespace {

// The system's fonts. Each is asked for the letters that those before it lack.
constexpr const char* kSystemFonts[] = {
    "/usr/share/fonts/truetype/noto/NotoSans-Bold.ttf",
    "/usr/share/fonts/truetype/noto/NotoSansThai-Bold.ttf",
    "/usr/share/fonts/truetype/nanum/NanumGothicBold.ttf",
    "/usr/share/fonts/truetype/droid/DroidSansFallbackFull.ttf",
};

constexpr int kPageSide = 1000;  // no power of two, as little as the sheets: see GlCanvas::draw
// A page takes about 4 MB at the four bytes per pixel that picture() writes. When one more is
// needed, Pages::place starts over with none.
constexpr size_t kMostPages = 4;

Face* open(const std::string& path) {
    static auto& faces = *new std::map<std::string, Face*, std::less<>>;  // for good
    const auto found = faces.find(path);
    if (found != faces.end()) return found->second;

    // The null entry is made before loading, so a file that fails is remembered as null and not
    // read again.
    Face*& face = faces[path];
    hb_blob_t* file = hb_blob_create_from_file(path.c_str());
    hb_face_t* tables = hb_face_create(file, 0);
    // HarfBuzz counts references: the face keeps the file and the font keeps the face, so only
    // this function's own holds are given up here and below.
    hb_blob_destroy(file);
    // A file that can't be read gives an empty blob, and with it a face without glyphs.
    if (hb_face_get_glyph_count(tables) > 0) {
        face = new Face;
        face->path = path;
        face->shaper = hb_font_create(tables);
        face->unitsPerSize = static_cast<float>(hb_face_get_upem(tables));
        hb_font_extents_t extents{};
        hb_font_get_h_extents(face->shaper, &extents);
        face->ascent = static_cast<float>(extents.ascender);
        // Fonts state the descender as a negative number, below the baseline.
        face->descent = static_cast<float>(-extents.descender);
        face->gap = static_cast<float>(extents.line_gap);
    }
    hb_face_destroy(tables);
    return face;
}

// The font asked for, then the system's.
const std::vector<Face*>& chain(std::string_view fontFile) {
    // Entries are never erased, so the returned reference stays valid. An empty name gives the
    // system's fonts alone, and the result is empty when no font could be opened.
    static auto& chains = *new std::map<std::string, std::vector<Face*>, std::less<>>;
    const auto found = chains.find(fontFile);
    if (found != chains.end()) return found->second;

    std::vector<Face*> faces;
    const std::string name(fontFile);
    if (!name.empty()) {
        const std::string path = files::fullPath(name);
        Face* face = path.empty() ? nullptr : open(path);
        if (face)
            faces.push_back(face);
        else
            log::error("The font %s is missing or damaged", name.c_str());
    }
    for (const char* path : kSystemFonts) {
        if (Face* face = open(path))
            faces.push_back(face);
        else
            log::error("The system's font %s is missing or damaged", path);
    }
    return chains.emplace(name, std::move(faces)).first->second;
}

void decode(std::string_view text, std::vector<uint32_t>& letters) {
    letters.clear();
    for (size_t i = 0; i < text.size();) {
        const auto first = static_cast<uint8_t>(text[i]);
        // How many bytes follow the first; -1 when no sequence can begin with it.
        const int more = first < 0x80                    ? 0
                         : first >= 0xf0 && first < 0xf5 ? 3
                         : first >= 0xe0 && first < 0xf0 ? 2
                         : first >= 0xc2 && first < 0xe0 ? 1
                                                         : -1;
        // Keeps the payload bits of the first byte, fewer the longer the sequence. The bytes E0 B8
        // 81 give 0 here, then 0x38, then 0xe01.
        uint32_t letter = more <= 0 ? first : first & (0x3f >> more);
        int read = 0;
        // Stops at a byte that doesn't continue the sequence. That byte is decoded afresh in the
        // next round, so a cut sequence doesn't swallow the letter behind it.
        while (read < more && i + read + 1 < text.size() &&
               (static_cast<uint8_t>(text[i + read + 1]) & 0xc0) == 0x80)
            letter = letter << 6 | (static_cast<uint8_t>(text[i + ++read]) & 0x3f);
        const bool whole = more >= 0 && read == more;
        i += static_cast<size_t>(read) + 1;
        if (letter == '\r') continue;
        letters.push_back(!whole ? 0xfffd : letter == '\t' ? ' ' : letter);
    }
}

bool isSpace(uint32_t letter) {
    // The no-break space 0xa0 is left out on purpose of the rules below: it does not end a word in
    // chooseFaces or open a break in findBreaks as a space does.
    return letter == ' ' || letter == 0x3000 || letter == 0x200b;
}
bool isThai(uint32_t letter) {
    return letter >= 0x0e00 && letter < 0x0e80;
}
bool isIdeograph(uint32_t letter) {
    // Hangul, from 0xac00, lies outside these ranges, so no break is made between two Hangul
    // letters and Korean wraps at its spaces.
    return (letter >= 0x3040 && letter < 0x3130) || (letter >= 0x3400 && letter < 0xa000) ||
           (letter >= 0xf900 && letter < 0xfb00) || (letter >= 0x20000 && letter < 0x30000);
}
// Joins the letter before it: it is drawn above, below or within that one.
bool isMark(uint32_t letter) {
    return (letter >= 0x0300 && letter < 0x0370) || letter == 0x0e31 ||
           (letter >= 0x0e34 && letter < 0x0e3b) || (letter >= 0x0e47 && letter < 0x0e4f) ||
           letter == 0x200d || (letter >= 0xfe00 && letter < 0xfe10);
}
// Never begins a line.
bool staysBehind(uint32_t letter) {
    constexpr uint32_t kLetters[] = {'.',    ',',    '!',    '?',    ':',    ';',    ')',    ']',
                                     '}',    '%',    0x2026, 0x3001, 0x3002, 0x30fc, 0x300d, 0x300f,
                                     0xff01, 0xff09, 0xff0c, 0xff1a, 0xff1f, 0x0e2f, 0x0e46};
    return isMark(letter) ||
           std::find(std::begin(kLetters), std::end(kLetters), letter) != std::end(kLetters);
}

// Marks the letters that may begin a line.
void findBreaks(const uint32_t* letters, size_t count, std::vector<char>& breaks) {
    // breaks[i] says that letter i may begin a line. Letter 0 stays unmarked, as it begins one
    // anyway.
    breaks.assign(count + 1, 0);
    for (size_t i = 1; i < count; ++i) {
        const uint32_t before = letters[i - 1], letter = letters[i];
        // Spaces are not offered as a beginning, so they hang at the end of the line before, where
        // layOut trims them.
        if (isSpace(letter) || staysBehind(letter)) continue;
        // After a space, on either side of an ideograph, after a hyphen within a word, and where
        // Thai meets another script. "well-known" may break before the k, but "10-20" and a minus
        // after a space may not.
        breaks[i] = isSpace(before) || isIdeograph(before) || isIdeograph(letter) ||
                    (before == '-' && i > 1 && !isSpace(letters[i - 2]) && letter > '9') ||
                    isThai(before) != isThai(letter);
        // A sign before a Thai word belongs to it.
        if (breaks[i] && isThai(letter) && !isSpace(before) && before < 0x80 &&
            !isalnum(int(before)))
            breaks[i] = 0;
        // A number stays with what it counts.
        if (before == ' ' && i > 1 && letters[i - 2] >= '0' && letters[i - 2] <= '9' &&
            letter > '9')
            breaks[i] = 0;
    }
    // Thai is written without spaces between words, so libthai finds them with its dictionary. If
    // that can't be loaded this is null, and the loop below doesn't run.
    static ThBrk* thai = th_brk_new(nullptr);
    std::vector<thwchar_t> run;
    std::vector<int> places;
    for (size_t i = 0; thai && i < count; ++i) {
        const size_t start = i;
        while (i < count && isThai(letters[i])) ++i;
        // A single letter has no inside to break.
        if (i - start < 2) continue;
        run.assign(letters + start, letters + i);
        // libthai expects a text that ends with zero.
        run.push_back(0);
        places.resize(run.size());
        const int found = th_brk_wc_find_breaks(thai, run.data(), places.data(), places.size());
        for (int j = 0; j < found; ++j) {
            // The places count from the start of the run: 3 in a run that starts at letter 4 marks
            // letter 7.
            const size_t place = start + static_cast<size_t>(places[static_cast<size_t>(j)]);
            if (place < i && !staysBehind(letters[place])) breaks[place] = 1;
        }
    }
}

// One letter of a paragraph after shaping; a letter of the text may become none or several.
struct Shaped {
    Face* face;
    // The glyph's number within `face`, not a character code.
    uint32_t glyph;
    size_t from;  // letter of the paragraph
    Vec2 shift;
    float advance;
};

bool isApostrophe(uint32_t letter) {
    return letter == '\'' || letter == 0x2018 || letter == 0x2019;
}

// Fonts made for ideographs give an apostrophe so much room that it tears words apart: here it gets
// what its ink needs.
void tighten(Shaped& letter, float scale) {
    hb_glyph_extents_t ink{};
    if (!hb_font_get_glyph_extents(letter.face->shaper, letter.glyph, &ink)) return;
    // Room left on either side of the ink, 3.5 % of the em.
    const float gap = 0.035f * letter.face->unitsPerSize;
    const float needed = (static_cast<float>(ink.width) + 2 * gap) * scale;
    // Only ever narrows, so an apostrophe that is already tight stays as the font has it. With
    // 1000 units, ink 100 wide needs 170; an advance of 1000 shrinks to that.
    if (needed >= letter.advance) return;
    // Moves the ink's left edge to the gap: with a bearing of 450 units and a gap of 35, it goes
    // 415 to the left.
    letter.shift.x += (gap - static_cast<float>(ink.x_bearing)) * scale;
    letter.advance = needed;
}

// Joins what stands around it, whatever font that is in.
bool isSign(uint32_t letter) {
    // isalnum is defined only for values of a byte, hence the test before it.
    return (letter < 0xc0 && !(letter < 0x80 && isalnum(int(letter)))) ||
           (letter >= 0x2000 && letter < 0x2c00) || (letter >= 0x3000 && letter < 0x3040);
}

// The font of each letter: the first that has all letters of its word, since two fonts in one word
// ("Zoe" with dots) stand on different lines. Else the first that has the letter.
void chooseFaces(const uint32_t* letters, size_t count, const std::vector<Face*>& faces,
                 std::vector<Face*>& chosen) {
    chosen.resize(count);
    const auto first = [&faces](const auto& fits) {
        const auto found = std::find_if(faces.begin(), faces.end(), fits);
        return found == faces.end() ? nullptr : *found;
    };
    // Carried from letter to letter, so that marks and spaces stay in the font before them and
    // don't split a shaping run.
    Face* now = nullptr;
    for (size_t start = 0; start < count;) {
        // A word runs up to the next space; a space forms a piece of its own.
        size_t end = start + 1;
        while (end < count && !isSpace(letters[end]) && !isSpace(letters[start])) ++end;
        // Signs don't count here, so a font isn't turned down for a whole word because it lacks a
        // bracket. Such a sign gets its own font below.
        Face* const whole = first([&](Face* face) {
            return std::all_of(letters + start, letters + end, [face](uint32_t letter) {
                return isSign(letter) || face->has(letter);
            });
        });
        for (; start < end; ++start) {
            const uint32_t letter = letters[start];
            const bool joins = isMark(letter) || isSpace(letter);
            if (now && joins && now->has(letter)) {
                // as before
            } else if (whole && whole->has(letter)) {
                now = whole;
            } else if (Face* face = first([letter](Face* it) { return it->has(letter); })) {
                now = face;
            } else if (!now) {
                // No font has the letter and none is in use yet, so the first one shows its sign
                // for a missing glyph. The chain must not be empty, which layOut makes sure of.
                now = faces.front();
            }
            chosen[start] = now;
        }
    }
}

void shape(const uint32_t* letters, size_t count, const std::vector<Face*>& faces, float size,
           std::vector<Shaped>& result) {
    static hb_buffer_t* buffer = hb_buffer_create();
    static std::vector<Face*> chosen;
    result.clear();
    chooseFaces(letters, count, faces, chosen);
    // HarfBuzz shapes with one font at a time, so the paragraph is cut into runs of equal face.
    for (size_t start = 0; start < count;) {
        Face* const face = chosen[start];
        size_t end = start + 1;
        while (end < count && chosen[end] == face) ++end;

        hb_buffer_clear_contents(buffer);
        // The whole paragraph is handed over with the run marked in it. HarfBuzz thus sees the
        // neighbouring letters, and its clusters count from the start of the paragraph, as
        // Shaped::from needs.
        hb_buffer_add_utf32(buffer, letters, static_cast<int>(count), static_cast<unsigned>(start),
                            static_cast<int>(end - start));
        hb_buffer_guess_segment_properties(buffer);
        // Overrides the guessed direction, because layOut adds up advances from left to right.
        hb_buffer_set_direction(buffer, HB_DIRECTION_LTR);
        hb_shape(face->shaper, buffer, nullptr, 0);
        unsigned made = 0;
        const hb_glyph_info_t* infos = hb_buffer_get_glyph_infos(buffer, &made);
        const hb_glyph_position_t* places = hb_buffer_get_glyph_positions(buffer, &made);
        // Taken per face, since fonts differ in their units and must still come out at the same
        // size.
        const float scale = size / face->unitsPerSize;
        for (unsigned i = 0; i < made; ++i) {
            result.push_back({face, infos[i].codepoint, infos[i].cluster,
                              Vec2(static_cast<float>(places[i].x_offset),
                                   static_cast<float>(places[i].y_offset)) *
                                  scale,
                              static_cast<float>(places[i].x_advance) * scale});
            if (isApostrophe(letters[infos[i].cluster])) tighten(result.back(), scale);
        }
        start = end;
    }
}

}  // namespace

// A width of 0 or less means no wrapping. The previous content of `result` is discarded, and empty
// text or a missing font leaves no lines.
void layOut(std::string_view text, std::string_view fontFile, float size, float width,
            Paragraphs& result) {
    result.letters.clear();
    result.lines.clear();
    result.width = result.lineHeight = result.ascent = 0;
    result.cutsWord = false;
    const std::vector<Face*>& faces = chain(fontFile);
    // Written this way round so that NaN is caught as well.
    if (faces.empty() || !(size > 0)) return;
    const Face& first = *faces.front();
    const float scale = size / first.unitsPerSize;
    // Height comes from the first font alone, so lines with fallback letters keep the same
    // spacing. Half the gap goes above. With ascent 1000, descent 300, gap 100, 1000 units and
    // size 21, the ascent is 22.05 and the line height 29.4, rounded up to 30.
    result.ascent = (first.ascent + first.gap / 2) * scale;
    result.lineHeight = std::ceil((first.ascent + first.descent + first.gap) * scale);
    if (text.empty()) return;

    static std::vector<uint32_t> letters;
    static std::vector<char> breaks;
    static std::vector<Shaped> shaped;
    decode(text, letters);

    // Copies the glyphs from `from` up to but without `to`, with x starting at 0 again. An empty
    // range still adds a line, which is how blank lines keep their place.
    auto addLine = [&](size_t from, size_t to) {
        Line line;
        line.first = result.letters.size();
        float x = 0;
        for (size_t i = from; i < to; ++i) {
            const Shaped& s = shaped[i];
            result.letters.push_back({s.face, s.glyph, Vec2(x, 0) + s.shift});
            x += s.advance;
        }
        line.count = result.letters.size() - line.first;
        line.width = x;
        result.width = std::max(result.width, x);
        result.lines.push_back(line);
    };

    // The `<=` gives a text that ends with a newline its last, empty line: "a\n" makes two lines,
    // "a" one.
    for (size_t start = 0; start <= letters.size();) {
        const uint32_t* paragraph = letters.data() + start;
        size_t count = 0;
        while (start + count < letters.size() && paragraph[count] != '\n') ++count;
        start += count + 1;
        shape(paragraph, count, faces, size, shaped);
        if (width <= 0) {
            addLine(0, shaped.size());
            continue;
        }
        // Breaks are counted in letters and `shaped` in glyphs; Shaped::from leads from one to the
        // other.
        findBreaks(paragraph, count, breaks);
        // Spaces at a line's end take no room.
        size_t lineStart = 0, lastBreak = 0;
        // x is the width of the current line so far, atBreak what x was at lastBreak.
        float x = 0, atBreak = 0;
        auto endLine = [&](size_t end, size_t next) {
            while (end > lineStart && isSpace(paragraph[shaped[end - 1].from])) --end;
            addLine(lineStart, end);
            lineStart = next;
        };
        for (size_t i = 0; i < shaped.size(); ++i) {
            const Shaped& s = shaped[i];
            // Glyphs that come from the same letter must not be parted.
            const bool startsLetter = i == 0 || shaped[i - 1].from != s.from;
            if (startsLetter && i > lineStart && breaks[s.from]) lastBreak = i, atBreak = x;
            // The small allowance absorbs rounding in the sum of advances. A space never forces a
            // new line, because it is trimmed at the end.
            if (x + s.advance > width + 0.01f && i > lineStart && !isSpace(paragraph[s.from])) {
                if (lastBreak > lineStart) {
                    endLine(lastBreak, lastBreak);
                    // What stood behind the break moves to the new line: with the break at 60 and
                    // x at 95, the new line is already 35 wide. lastBreak now equals lineStart, so
                    // it can't be used twice.
                    x -= atBreak;
                } else if (startsLetter && !isMark(paragraph[s.from])) {
                    // A word wider than the line is cut before this letter. Where a mark or a
                    // later glyph of the same letter stands, the line runs over instead, until a
                    // letter that can be cut before.
                    endLine(i, i);
                    x = 0;
                    result.cutsWord = true;
                }
            }
            x += s.advance;
        }
        endLine(shaped.size(), shaped.size());
    }
    // Subtracting first keeps a rounding error from costing a whole unit: 50.004 gives 50, not 51.
    result.width = std::ceil(result.width - 0.01f);
}

namespace {

struct Key {
    Face* face;
    uint32_t glyph;
    // Whole numbers make the comparison exact: 12.5 pixels are 800.
    int size, border;  // in 1/64 pixels
    bool operator==(const Key&) const = default;
};
struct KeyHash {
    size_t operator()(const Key& key) const {
        // Heap addresses are aligned, so their lowest bits tell faces apart poorly.
        size_t hash = reinterpret_cast<size_t>(key.face) >> 4;
        for (const size_t part : {size_t{key.glyph}, size_t(key.size), size_t(key.border)})
            hash = hash * 1000003 ^ part;
        return hash;
    }
};

// The shared pages, filled in rows.
struct Pages {
    std::unordered_map<Key, Picture, KeyHash> pictures;
    std::vector<Ref<PixelTexture>> pages;
    // The next free spot on the last page, and the tallest picture of the current row.
    int x = 0, y = 0, rowHeight = 0;
    int generation = 1;

    // Room for one picture with a free pixel around it.
    void place(Picture& picture) {
        // The free pixel keeps neighbours from showing when the texture is sampled between pixels.
        // The caller must see to it that the picture fits a page.
        const int width = picture.width + 2, height = picture.height + 2;
        // At x 980 a width of 30 would reach 1010, so a new row begins below the tallest picture
        // of this one.
        if (x + width > kPageSide) x = 0, y += rowHeight, rowHeight = 0;
        if (pages.empty() || y + height > kPageSide) {
            if (pages.size() == kMostPages) {
                // All pages go at once, with the records that point into them. References returned
                // by picture() end here.
                pages.clear();
                pictures.clear();
                ++generation;
            }
            pages.push_back(PixelTexture::blank(kPageSide, kPageSide));
            x = y = rowHeight = 0;
        }
        picture.page = pages.back();
        picture.x = x + 1, picture.y = y + 1;
        x += width;
        rowHeight = std::max(rowHeight, height);
    }
};

Pages& pages() {
    // Never destroyed, so no texture is released by a destructor at program exit.
    static auto* pages = new Pages;
    return *pages;
}

FT_Library library() {
    static FT_Library library = [] {
        FT_Library made = nullptr;
        FT_Init_FreeType(&made);
        return made;
    }();
    return library;
}

// The letter as grey levels; null when the font has no outline for it.
FT_Glyph drawLetter(const Key& key) {
    // The caller owns the returned glyph and must free it with FT_Done_Glyph.
    Face& face = *key.face;
    if (!face.drawer && FT_New_Face(library(), face.path.c_str(), 0, &face.drawer) != 0) {
        log::error("The font %s can't be drawn", face.path.c_str());
        return nullptr;
    }
    // FreeType takes sizes in 1/64 points, and at 72 dots per inch a point is a pixel, so 1280 is
    // 20 pixels. Bitmaps embedded in the font are refused, as the stroker needs outlines.
    if (FT_Set_Char_Size(face.drawer, 0, key.size, 72, 72) != 0 ||
        FT_Load_Glyph(face.drawer, key.glyph, FT_LOAD_NO_BITMAP | FT_LOAD_TARGET_LIGHT) != 0)
        return nullptr;
    FT_Glyph glyph = nullptr;
    if (FT_Get_Glyph(face.drawer->glyph, &glyph) != 0) return nullptr;
    if (key.border > 0 && glyph->format == FT_GLYPH_FORMAT_OUTLINE) {
        static FT_Stroker stroker = [] {
            FT_Stroker made = nullptr;
            FT_Stroker_New(library(), &made);
            return made;
        }();
        FT_Stroker_Set(stroker, key.border, FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        // Takes the outer edge only, so the result is the letter grown by the border and filled,
        // to lie beneath the plain one. The old outline is freed.
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
    }
    // On success the bitmap replaces the outline and frees it; on failure the outline is still
    // ours to free.
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) != 0) {
        FT_Done_Glyph(glyph);
        return nullptr;
    }
    return glyph;
}

}  // namespace

const Picture& picture(Face* face, uint32_t glyph, float size, float border) {
    Pages& shared = pages();
    // Sizes that round to the same 1/64 pixel share one picture.
    const Key key{face, glyph, static_cast<int>(std::lround(size * 64)),
                  static_cast<int>(std::lround(border * 64))};
    const auto found = shared.pictures.find(key);
    if (found != shared.pictures.end()) return found->second;

    Picture picture;
    if (FT_Glyph drawn = drawLetter(key)) {
        auto* image = reinterpret_cast<FT_BitmapGlyph>(drawn);
        const FT_Bitmap& bitmap = image->bitmap;
        picture.width = static_cast<int>(bitmap.width);
        picture.height = static_cast<int>(bitmap.rows);
        picture.left = image->left;
        picture.top = image->top;
        // Blank letters, and those too large for a page, keep their measures but get no page.
        if (picture.width > 0 && picture.height > 0 && picture.width < kPageSide - 2 &&
            picture.height < kPageSide - 2) {
            // Must come before the entry is added below, since it may empty the map.
            shared.place(picture);
            uint8_t* pixels = picture.page->paint(picture.y, picture.y + picture.height);
            for (int y = 0; y < picture.height; ++y) {
                const uint8_t* from = bitmap.buffer + ptrdiff_t(y) * bitmap.pitch;
                // `pixels` is the page's upper left corner, not the first painted row, so the full
                // y is counted.
                uint8_t* to = pixels + 4 * (size_t(picture.y + y) * kPageSide + size_t(picture.x));
                for (int x = 0; x < picture.width; ++x, to += 4)
                    to[0] = to[1] = to[2] = to[3] = from[x];
            }
        }
        FT_Done_Glyph(drawn);
    }
    // Failures are stored too, as an empty picture, so they aren't drawn again. The reference
    // survives later insertions, but not the clearing in Pages::place.
    return shared.pictures.emplace(key, picture).first->second;
}

int generation() {
    // Rises whenever the pages are dropped; places taken under another number are no longer valid.
    return pages().generation;
}

}  // namespace engine::fonts
