/*
 * Checks how a Value converts to a number, a truth and a text, that copying one copies its map,
 * and that fill() puts arguments into a pattern by its own strict rules.
 */
#include "engine/base/Value.h"

#include <gtest/gtest.h>

#include "engine/base/Text.h"

using engine::Value;
using engine::ValueMap;

// Fractions are cut towards zero and large numbers stop at 2147483647. A text counts by the number
// it begins with, and "infinite heroes" must not be read as infinity. Truth looks at the unrounded
// number: 0.02 is true although its whole part is 0.
TEST(Value, ConvertsLikeAReaderWouldExpect) {
    struct Case {
        Value value;
        int whole;
        bool truth;
        std::string text;
    };
    const Case cases[] = {
        {Value(), 0, false, ""},
        {Value(-2.9), -2, true, "-2.9"},
        {Value(7), 7, true, "7"},
        {Value("12 heroes"), 12, true, "12 heroes"},
        {Value("heroes"), 0, false, "heroes"},
        {Value("infinite heroes"), 0, false, "infinite heroes"},
        {Value(" -3.9 kg"), -3, true, " -3.9 kg"},
        {Value("99999999999"), 2147483647, true, "99999999999"},
        {Value(true), 1, true, "true"},
        {Value(1e20), 2147483647, true, "100000000000000000000"},
        {Value(0.02f), 0, true, "0.02"},
        {Value(ValueMap{{"a", Value(1)}}), 0, false, ""},
    };
    for (const Case& c : cases) {
        SCOPED_TRACE(c.text);
        EXPECT_EQ(c.value.asInt(), c.whole);
        EXPECT_EQ(c.value.asBool(), c.truth);
        EXPECT_EQ(c.value.asString(), c.text);
    }
}

TEST(Value, CopiesAreDeep) {
    Value first(ValueMap{{"name", Value("Ari")}});
    Value second = first;
    second.map()["name"] = Value("Bo");
    EXPECT_EQ(first.asMap().at("name").asString(), "Ari");
    EXPECT_THROW(first.asMap().at("age"), std::out_of_range);
}

// A placeholder is replaced only if it is supported and fits the next argument; otherwise it stays
// as written. So "%d" with a text, or "%s" without an argument left, comes out unchanged.
TEST(Fill, NeverTrustsThePattern) {
    EXPECT_EQ(engine::fill("%d of %s: %.1f%%", 3, "ten", 30.0), "3 of ten: 30.0%");
    EXPECT_EQ(engine::fill("%s%s%s", "one"), "one%s%s");
    EXPECT_EQ(engine::fill("%n %p %*d", 5), "%n %p %*d");
    EXPECT_EQ(engine::fill("%d", "text"), "%d");
    EXPECT_EQ(engine::fill("%999999999d", 1), "%999999999d");
    EXPECT_EQ(engine::fill("%lld%", int64_t{1} << 40), "1099511627776%");
}
