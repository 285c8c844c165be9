#include "engine/draw/Label.h"

#include <gtest/gtest.h>

#include "support/Pictures.h"

using namespace engine;

TEST(Label, HasItsSizeRightAfterAnyChange) {
    Label* label = Label::create("Level up", "", 20);
    const Size small = label->size();
    EXPECT_GT(small.width, 60);
    EXPECT_GT(small.height, 20);

    label->setFontSize(40);
    EXPECT_NEAR(label->size().width, 2 * small.width, 2);
    EXPECT_NEAR(label->size().height, 2 * small.height, 2);
    label->setText("Level up\nLevel up\n");
    EXPECT_NEAR(label->size().height, 6 * small.height, 6);
    label->setText("");
    EXPECT_EQ(label->size(), Size(0, 0));
}

// Popups grow with their texts, so a run without a screen must measure what a player sees.
TEST(Label, MeasuresTheSameWithAndWithoutAScreen) {
    Label* label = Label::create("Phần thưởng ngoại tuyến", "", 24);
    label->setOutline({51, 51, 51}, 2);
    const Size before = label->size();
    pictures::Screen screen(400);
    label->setPosition(200, 200);
    screen.draw(label);
    EXPECT_EQ(label->size(), before);
    // Ink fills the box, and does not reach far out of it.
    EXPECT_TRUE(screen.hasInk(200 - int(before.width) / 2, 180, 10, 40));
    EXPECT_TRUE(screen.hasInk(190 + int(before.width) / 2, 180, 10, 40));
    EXPECT_FALSE(screen.hasInk(0, 0, 196 - int(before.width) / 2, 400));
    EXPECT_FALSE(screen.hasInk(204 + int(before.width) / 2, 0, 20, 400));
}

TEST(Label, WrapsWhereEachLanguageBreaksItsLines) {
    struct Case {
        const char* text;
        float width;
        int lines;
    };
    const Case cases[] = {
        {"one two three", 0, 1},
        {"one two three", 110, 2},
        {"one two three", 60, 3},
        {"wait 30 more days", 110, 3},  // a number stays with what it counts
        // Nothing to break at: within the word, but only when it fills a line alone.
        {"Donaudampfschifffahrt", 130, 2},
        {"a Donaudampf b", 140, 3},
        // Thai writes without spaces.
        {"น้ำผึ้งที่ดีที่สุดสำหรับนักรบ", 170, 2},
        // Korean keeps its words whole.
        {"보상을 받으려면 누르세요", 160, 2},
        {"  ", 10, 1},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.text);
        Label* label = Label::create(c.text, "", 20);
        const float line = label->size().height;
        const float full = label->size().width;
        label->setDimensions({c.width, 0});
        EXPECT_EQ(static_cast<int>(label->size().height / line + 0.5f), c.lines) << full;
        EXPECT_LE(label->textSize().width, c.width > 0 ? c.width : 1000);
    }
}

TEST(Label, KeepsFixedDimensionsApartFromItsText) {
    Label* label = Label::create("Terms of service", "", 20);
    label->setDimensions({100, 300});
    EXPECT_EQ(label->size(), Size(100, 300));
    EXPECT_LT(label->textSize().height, 100);
    label->setDimensions({0, 0});
    EXPECT_GT(label->size().width, 120);
}

TEST(Label, TakesAnyBytes) {
    for (const char* text :
         {"\xff\xfe", "caf\xc3", "\xf0\x9f\x98", "\xe0\xb8", "a\x01\tb\r\n", "😀"})
        EXPECT_GT(Label::create(text)->size().height, 0);
    EXPECT_GT(Label::create("text", "no/such/font.ttf")->size().width, 0);
    EXPECT_EQ(Label::create("text", "", 0)->size().width, 0);
}

// Tints change the node's colour, and the text's own must show again after them.
TEST(Label, TintsItsTextColor) {
    pictures::Screen screen;
    Label* label = Label::create("█████", "", 40);
    label->setText("MMMM");
    label->setFontSize(60);
    label->setPosition(50, 50);
    label->setTextColor({255, 255, 0});
    auto seen = [&](char color) {
        screen.draw(label);
        for (int x = 0; x < 100; ++x)
            if (screen.at(x, 50) == color) return true;
        return false;
    };
    EXPECT_TRUE(seen('y'));
    label->setColor({0, 255, 255});
    EXPECT_TRUE(seen('g'));
    EXPECT_FALSE(seen('y'));
    label->setColor({255, 255, 255});
    EXPECT_TRUE(seen('y'));
}

// The game's font gives an apostrophe the room of a letter.
TEST(Label, KeepsWordsWithAnApostropheTogether) {
    files::setAssetRoot(CONTENT_DIR);
    const std::string font = "res/dev/fonts/VevuzuVirFontTTF/VevuzuVir Black.ttf";
    const auto width = [&](const char* text) {
        return Label::create(text, font, 100)->size().width;
    };
    const float without = width("dont");
    for (const char* word : {"don't", "don\u2019t"}) {
        EXPECT_GT(width(word), without + 10);
        EXPECT_LT(width(word), without + 30);
    }
}

// The game's font claims to have these, and leaves them blank: names that players type would lose
// them.
TEST(Label, ShowsLettersThatTheGamesFontLeavesBlank) {
    files::setAssetRoot(CONTENT_DIR);
    for (const char* letter : {"\u0111", "\u00df", "\u00b7", "\u6587"}) {
        Label* label =
            Label::create(letter, "res/dev/fonts/VevuzuVirFontTTF/VevuzuVir Black.ttf", 60);
        pictures::Screen screen;
        label->setPosition(50, 50);
        screen.draw(label);
        EXPECT_TRUE(screen.hasInk(0, 0, 100, 100)) << letter;
    }
}

// A button's caption has the same room in all languages.
TEST(Label, ShrinksBeforeItTakesAnotherLine) {
    Label* label = Label::create("Claim", "", 30);
    const Size free = label->size();
    const auto within = [&](float width, float height) {
        label->setLimits({free.width * width, free.height * height});
        const Size size = label->size();
        EXPECT_LE(size.width, free.width * width + 0.01f);
        return size.height / free.height;
    };
    EXPECT_EQ(within(1, 0), 1);
    EXPECT_NEAR(within(0.85f, 0), 0.83f, 0.03f);  // smaller, in one line
    EXPECT_NEAR(within(0.71f, 0), 0.70f, 0.01f);
    EXPECT_NEAR(within(1, 0.8f), 0.8f, 0.03f);

    label->setText("Claim all gifts");
    EXPECT_NEAR(within(1.5f, 0), 1.4f, 0.02f);  // two lines of 70 %
    EXPECT_NEAR(within(1.5f, 1.8f), 1.75f, 0.07f);  // larger ones where there is room
    label->setText("Claim");
    EXPECT_NEAR(within(0.6f, 0), 0.58f, 0.03f);  // a word stays whole
    label->setLimits({});
    EXPECT_EQ(label->size(), free);
    EXPECT_EQ(label->fontSize(), 30);
}
