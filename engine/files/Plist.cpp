/*
 * Turns plist XML into a map of Values, and such a map into XML. pugixml builds the tree;
 * `readMap` and `readValue` call each other down through it, and what doesn't fit is thrown as
 * Damage. `parse` catches that and makes it a message with a line number, so Damage never gets
 * out. `printMap` and `printValue` walk a map in the same manner and append to one string.
 */
#include "engine/files/Plist.h"

#include <algorithm>
#include <charconv>
#include <climits>
#include <pugixml.hpp>

#include "engine/base/Text.h"
#include "engine/files/Files.h"

namespace engine::plist {

namespace {

constexpr int kDeepest = 64;  // no file of ours nests deeper; more is damage or worse

struct Damage {
    std::string what;
    std::ptrdiff_t offset;
};

Value readValue(const pugi::xml_node& node, int depth);

// Keys and values lie side by side, so each round takes two siblings. Of two equal keys the later
// one wins.
ValueMap readMap(const pugi::xml_node& dictionary, int depth) {
    ValueMap values;
    for (pugi::xml_node key = dictionary.first_child(); key;) {
        if (std::string_view(key.name()) != "key")
            throw Damage{"a key was expected", key.offset_debug()};
        const pugi::xml_node value = key.next_sibling();
        if (!value || std::string_view(value.name()) == "key")
            throw Damage{format("the key \"%s\" has no value", key.text().get()),
                         key.offset_debug()};
        values[key.text().get()] = readValue(value, depth + 1);
        key = value.next_sibling();
    }
    return values;
}

Value readInteger(const char* text) {
    const char* end = text + std::char_traits<char>::length(text);
    long long value = 0;
    // 3000000000 doesn't fit an int and becomes a double; 99999999999999999999 doesn't even fit a
    // long long and stays text. Where no number begins, the value stays 0.
    if (std::from_chars(text, end, value).ec == std::errc::result_out_of_range)
        return Value(std::string(text));
    if (value >= INT_MIN && value <= INT_MAX) return Value(static_cast<int>(value));
    return Value(static_cast<double>(value));
}

Value readValue(const pugi::xml_node& node, int depth) {
    // The outermost values have depth 1, so depth 64 passes and 65 throws, before the recursion
    // can use up the stack.
    if (depth > kDeepest) throw Damage{"it nests too deeply", node.offset_debug()};
    const std::string_view kind = node.name();
    if (kind == "string" || kind == "date") return Value(std::string(node.text().get()));
    if (kind == "integer") return readInteger(node.text().get());
    if (kind == "real") return Value(Value(std::string(node.text().get())).asDouble());
    if (kind == "true") return Value(true);
    if (kind == "false") return Value(false);
    if (kind == "dict") return Value(readMap(node, depth));
    if (kind == "array") {
        ValueVector values;
        for (const pugi::xml_node& child : node.children())
            values.push_back(readValue(child, depth + 1));
        return Value(std::move(values));
    }
    if (kind == "data") {
        // The bytes are kept in a text Value; data that can't be decoded becomes an empty one and
        // counts as no damage.
        const auto bytes = files::decodeBase64(node.text().get());
        return Value(std::string(bytes.begin(), bytes.end()));
    }
    throw Damage{format("\"%s\" is no kind of value", node.name()), node.offset_debug()};
}

void printText(std::string& out, std::string_view kind, const std::string& text) {
    out.append("<").append(kind).append(">");
    for (const char* letter = text.c_str(); *letter; ++letter) {
        // Unsigned, or the bytes of a letter like "é" would be negative where char is signed, and
        // be taken for control characters.
        const auto code = static_cast<unsigned char>(*letter);
        if (*letter == '&')
            out += "&amp;";
        else if (*letter == '<')
            out += "&lt;";
        else if (*letter == '>')
            out += "&gt;";
        else if (code < ' ' && *letter != '\t' && *letter != '\n' && *letter != '\r')
            out.append("&#").append(std::to_string(code)).append(";");
        else
            out += *letter;
    }
    out.append("</").append(kind).append(">\n");
}

void printValue(std::string& out, const Value& value);

void printMap(std::string& out, const ValueMap& values) {
    out += "<dict>\n";
    for (const auto& [key, value] : values) {
        // A key without a value would be damage to `readMap`, so both are left out together.
        if (value.isNull() || value.type() == Value::Type::IntKeyMap) continue;
        printText(out, "key", key);
        printValue(out, value);
    }
    out += "</dict>\n";
}

void printValue(std::string& out, const Value& value) {
    switch (value.type()) {
        case Value::Type::Bool:
            out += value.asBool() ? "<true/>\n" : "<false/>\n";
            break;
        case Value::Type::Byte:
        case Value::Type::Int:
        case Value::Type::Unsigned:
            printText(out, "integer", value.asString());
            break;
        case Value::Type::Float:
        case Value::Type::Double:
            printText(out, "real", value.asString());
            break;
        case Value::Type::Text:
            printText(out, "string", value.asString());
            break;
        case Value::Type::Map:
            printMap(out, value.asMap());
            break;
        case Value::Type::Vector:
            out += "<array>\n";
            // Nulls and int-keyed maps print nothing in a list, so what follows them moves up.
            for (const Value& one : value.asVector()) printValue(out, one);
            out += "</array>\n";
            break;
        case Value::Type::None:
        case Value::Type::IntKeyMap:
            break;
    }
}

}  // namespace

// `problem` is written only on damage, so the caller must pass it in empty to tell the two apart.
ValueMap parse(std::string_view text, std::string& problem) {
    auto damaged = [&](const std::string& what, std::ptrdiff_t offset) {
        const auto before =
            text.substr(0, static_cast<std::size_t>(std::max<std::ptrdiff_t>(offset, 0)));
        problem = format("line %d: %s",
                         1 + static_cast<int>(std::count(before.begin(), before.end(), '\n')),
                         what.c_str());
        return ValueMap();
    };
    pugi::xml_document document;
    // Line ends stay as they are in the text, and a string of blanks alone, as in "<string>
    // </string>", isn't dropped.
    const pugi::xml_parse_result result = document.load_buffer(
        text.data(), text.size(),
        (pugi::parse_default & ~pugi::parse_eol) | pugi::parse_ws_pcdata_single,
        pugi::encoding_utf8);
    if (!result) return damaged(result.description(), result.offset);
    const pugi::xml_node dictionary = document.child("plist").child("dict");
    // A missing "plist" gives an empty node, whose children are empty, too, so this check covers
    // both.
    if (!dictionary) return damaged("it holds no dictionary", 0);
    try {
        return readMap(dictionary, 0);
    } catch (const Damage& damage) {
        return damaged(damage.what, damage.offset);
    }
}

std::string print(const ValueMap& values) {
    std::string out = "<?xml version=\"1.0\" encoding=\"UTF-8\"?>\n<plist version=\"1.0\">\n";
    printMap(out, values);
    return out + "</plist>\n";
}

}  // namespace engine::plist
