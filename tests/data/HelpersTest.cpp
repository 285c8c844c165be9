// The small tools: typed reads of values, time texts, codes of the content, makers by name.
#include <gtest/gtest.h>

#include "data/NameHash.h"
#include "data/StringHelper.h"
#include "data/TorvoConvertDBData.h"
#include "data/UnitDataEntity.h"
#include "data/ValueHelper.h"

using engine::Value;
using engine::ValueMap;
using engine::ValueVector;

// The hash starts at 5381 and takes the characters from the last to the first: times 33, then XOR
// with the character, in 32 unsigned bits. An empty text leaves the start value.
static_assert(nameHash("") == 5381);
// 5381 * 33 = 177573, and XOR with 'a' (97) gives 177604.
static_assert(nameHash("a") == 177604);
// 'b' comes first: 177573 XOR 98 = 177607. Times 33 that is 5861031, and XOR with 'a' gives
// 5861062. From front to back the result would be another.
static_assert(nameHash("ab") == 5861062);
// As a signed char 0xC3 is -61, which widens to 0xFFFFFFC3 and flips the upper bits as well. Taken
// as unsigned it would give 177510.
static_assert(nameHash("\xc3") == 4294789734, "the bytes of a text have signs");
static_assert(nameHash("StageMode") == 2850497538);

// A value of another kind counts like a missing one: the caller's default comes back, even where a
// conversion would lose nothing, as from 3.0 to 3.
TEST(ValueHelper, NeverConverts) {
    const ValueMap map{{"int", 3},
                       {"double", 3.0},
                       {"text", "5"},
                       {"bool", true},
                       {"unsigned", Value(4000000000u)}};
    EXPECT_EQ(ValueHelper::tryGetInt(map, "int", 7), 3);
    for (const char* key : {"double", "text", "bool", "unsigned", "missing"})
        EXPECT_EQ(ValueHelper::tryGetInt(map, key, 7), 7) << key;
    EXPECT_EQ(ValueHelper::tryGetDouble(map, "int", 0.5), 0.5);
    EXPECT_EQ(ValueHelper::tryGetStr(map, "int", "0"), "0");
    // The unsigned getter returns an int, so 4000000000 arrives as 4000000000 - 2^32 = -294967296.
    EXPECT_EQ(ValueHelper::tryGetUInt(map, "unsigned", 1), static_cast<int>(4000000000u));
    EXPECT_FALSE(ValueHelper::tryGetBool(Value(1)));
    EXPECT_TRUE(ValueHelper::tryGetBool(Value(true)));
}

TEST(ValueHelper, ComparesDeeply) {
    const Value one(1), two(2);
    EXPECT_FALSE(ValueHelper::isEqual(one, Value(1u)));
    // Both lists hold the values 1 and 2, but differ at the second place. The last argument
    // decides whether that matters.
    const ValueVector a{one, one, two}, b{one, two, two};
    EXPECT_TRUE(ValueHelper::isEqualVector(a, b, false)) << "how often does not count";
    EXPECT_FALSE(ValueHelper::isEqualVector(a, b, true));
    // Inside a map, lists are compared the loose way: a and b count as equal there, while a list
    // without the 2 does not.
    const ValueMap nested{{"list", a}}, same{{"list", b}}, other{{"list", ValueVector{one}}};
    EXPECT_TRUE(ValueHelper::isEqual(Value(nested), Value(same)));
    EXPECT_FALSE(ValueHelper::isEqual(Value(nested), Value(other)));
}

TEST(ValueHelper, Dumps) {
    EXPECT_EQ(ValueHelper::getDumpString(Value(5), 0), "INTEGER(5),\n");
    // The second argument is the depth. At 1 the elements are indented by four spaces, but neither
    // the opening nor the closing line is.
    EXPECT_EQ(ValueHelper::getDumpString(Value(ValueVector{Value(5)}), 1),
              "VECTOR(1)(\n    INTEGER(5),\n),\n");
    // The "%d" has to come out unchanged: a text from the data must not act as a format.
    EXPECT_EQ(ValueHelper::getDumpString(Value(ValueMap{{"a", ValueVector{}}, {"b", "%d"}}), 0),
              "MAP(2){\n\"a\": VECTOR(0)(\n),\n\"b\": STRING(%d),\n},\n");
}

// Unlike ValueHelper, the entity converts: the text "17" reads as a number and the number 2 as a
// text. The default is for members that are missing or null.
TEST(UnitDataEntity, ConvertsWhatIsThere) {
    EXPECT_TRUE(UnitDataEntity().isNull());
    const UnitDataEntity hero(ValueMap{{"Id", "17"}, {"Rate", 2}, {"None", Value()}});
    EXPECT_EQ(hero.getInt("Id", 5), 17);
    EXPECT_EQ(hero.getFloat("Rate", 5), 2);
    EXPECT_EQ(hero.getString("Rate", ""), "2");
    EXPECT_EQ(hero.getInt("None", 5), 5);
    EXPECT_EQ(hero.getInt("missing", 5), 5);
    EXPECT_TRUE(hero.get("missing").isNull());
}

TEST(StringHelper, ShowsTheLargestUnit) {
    // Only the largest unit that fits is shown, and the rest is cut off, not rounded: 3599 s is
    // 59m, and 200000 s is 2d although 27200 s remain. Negative times count as zero. Days have no
    // leading zero.
    const std::pair<long, const char*> cases[] = {{-5, "00s"},    {5, "05s"},    {59, "59s"},
                                                  {60, "01m"},    {3599, "59m"}, {3600, "01h"},
                                                  {86399, "23h"}, {86400, "1d"}, {200000, "2d"}};
    for (const auto& [seconds, text] : cases)
        EXPECT_EQ(StringHelper::getMinimumFormatTime(seconds), text);
}

TEST(StringHelper, ShowsTheUnitsAskedFor) {
    // The units are bits to be combined. A unit left out passes its time to the next smaller one
    // asked for: 3725 s is 1 h 2 m 5 s, or 62 m 5 s without hours.
    constexpr int kS = 1, kM = 2, kH = 4, kD = 8;
    EXPECT_EQ(StringHelper::getStrTimeFormatted(3725, kH | kM | kS), "01h 02m 05s");
    EXPECT_EQ(StringHelper::getStrTimeFormatted(3725, kM | kS), "62m 05s");
    // The last second of 90061 is dropped, as seconds weren't asked for. The blank after the
    // minutes stays.
    EXPECT_EQ(StringHelper::getStrTimeFormatted(90061, kD | kH | kM), "1d 01h 01m ");
    EXPECT_EQ(StringHelper::getStrTimeFormatted(90061, 0), "");
}

TEST(TorvoConvertDBData, ConvertsBothWays) {
    // The first argument picks a list of codes, the second the entry in it. An unknown entry gives
    // "" or 0, but an unknown list throws.
    const TorvoConvertDBData& codes = *TorvoConvertDBData::getInstance();
    EXPECT_EQ(codes.convertIntToStr(2, 1), "dash_skill");
    EXPECT_EQ(codes.convertIntToStr(2, 3), "");
    EXPECT_EQ(codes.convertStrToInt(5, "CD"), 6);
    EXPECT_EQ(codes.convertStrToInt(5, "cd"), 0);
    // Here 0 is a code with a text of its own, so a 0 doesn't always mean that nothing was found.
    EXPECT_EQ(codes.convertIntToStr(3, 0), "None");
    EXPECT_THROW(codes.convertIntToStr(6, 1), std::out_of_range);
    EXPECT_THROW(codes.convertStrToInt(-1, "CD"), std::out_of_range);
}

TEST(NameFactory, MakesWhatWasNamed) {
    NameFactory<std::string, int> factory;
    factory.add("stars", [](int count) { return new std::string(count, '*'); });
    // create() passes its further arguments to the maker and hands over a raw pointer, which the
    // caller owns. A name that differs only in case finds no maker and gives nullptr.
    EXPECT_EQ(*std::unique_ptr<std::string>(factory.create("stars", 3)), "***");
    EXPECT_EQ(factory.create("Stars", 3), nullptr);
}
