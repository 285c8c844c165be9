/*
 * Pins down how replies are read: a lookup never fails, but ends in an absent value that answers
 * with the default. Broken texts, deep nesting and wrong kinds of values all have to end that way.
 * The last test sends the writer's output back through the reader.
 */
#include <gtest/gtest.h>

#include "data/JsonReader.h"
#include "data/JsonWriter.h"

TEST(Json, AMissingOrMistypedMemberIsTheDefault) {
    const JsonDocument reply(R"({"id": 7, "name": "x", "big": 99999999999, "half": -2.9,
                                 "list": [1, "two", null], "none": null, "yes": true})");
    ASSERT_TRUE(reply.isValid());
    EXPECT_EQ(reply["id"].integer(), 7);
    // A fraction is cut towards zero, so -2.9 becomes -2. A number too large for 32 bits stops at
    // the largest int instead of wrapping, and integer64() still reads it whole.
    EXPECT_EQ(reply["half"].integer(), -2);
    EXPECT_EQ(reply["big"].integer(), 2147483647);
    EXPECT_EQ(reply["big"].integer64(), 99999999999);
    EXPECT_TRUE(reply["yes"].boolean());
    for (const char* key : {"name", "list", "none", "yes", "missing"})
        EXPECT_EQ(reply[key].integer(-1), -1) << key;
    for (const char* key : {"id", "list", "none", "missing"})
        EXPECT_EQ(reply[key].text("-"), "-") << key;
    // Deeper, where there is nothing to go deeper into.
    EXPECT_EQ(reply["id"]["id"][3]["x"].integer(5), 5);
    EXPECT_EQ(reply["list"][1].text(), "two");
    EXPECT_FALSE(reply["list"][3].exists());
    // The null in the list counts as an item. items() is for lists and members() for objects: on
    // another kind both are empty.
    EXPECT_EQ(reply["list"].items().size(), 3u);
    EXPECT_TRUE(reply["id"].items().empty());
    EXPECT_TRUE(reply["list"].members().empty());
}

TEST(Json, WhatIsNoneHasAnEmptyRoot) {
    // Text after a complete value makes the whole invalid. The long runs of brackets are there for
    // the depth: a parser that calls itself for each one without a limit would exhaust the stack.
    const std::string cases[] = {
        "",     "{",       "<html>503</html>",        "{\"a\": 1} x",
        "nul",  "[1, 2",   std::string(50, '\0'),     "{\"a\": \"\xff\"",
        "\"\\", "{\"a\"}", std::string(1000000, '['), "{\"a\":" + std::string(100000, '{')};
    for (const std::string& text : cases) {
        const JsonDocument document(text);
        EXPECT_FALSE(document.isValid()) << text.substr(0, 20);
        EXPECT_FALSE(document.root().exists());
        EXPECT_EQ(document["a"].integer(), 0);
    }
    // A list is a valid document too, so whoever expects members has to ask isObject() as well.
    const JsonDocument array("[1]");
    EXPECT_TRUE(array.isValid());
    EXPECT_FALSE(array.isObject());
    EXPECT_FALSE(array["a"].exists());
}

TEST(Json, ReadsWhatItWrites) {
    const std::string strange = "\"quotes\", \\ and \n\x01 and Grüße";
    JsonWriter json;
    // The id is 2^53 + 1, the first whole number a double can't hold. On a way through double it
    // would come back as 9007199254740992.
    json.beginObject().add("text", strange).add("id", int64_t{9007199254740993});
    // The first end() closes the list, the second the object.
    json.beginArray("list").add(int64_t{1}).add("two").end().end();
    const JsonDocument read(json.text());
    EXPECT_EQ(read["text"].text(), strange);
    EXPECT_EQ(read["id"].integer64(), 9007199254740993);
    EXPECT_EQ(read["list"][1].text(), "two");
}
