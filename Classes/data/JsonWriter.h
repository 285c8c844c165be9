/*
 * Declares a chaining writer that keeps its RapidJSON state behind a pointer, so that users of
 * this header need not include the library. Inside an object, use the forms that take a key;
 * inside an array, those without.
 */
#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>

// Writes compact JSON, members in the order in which they are added.
//
//   JsonWriter json;
//   json.beginObject().add("ID", 7).add("Name", "x").end();
class JsonWriter {
public:
    JsonWriter();
    ~JsonWriter();

    JsonWriter& beginObject();
    JsonWriter& beginObject(std::string_view key);
    JsonWriter& beginArray();
    JsonWriter& beginArray(std::string_view key);
    JsonWriter& end();

    JsonWriter& add(std::string_view key, int64_t value);
    // Without this an int would suit int64_t and bool equally well, and the call would be
    // ambiguous.
    JsonWriter& add(std::string_view key, int value) { return add(key, int64_t{value}); }
    JsonWriter& add(std::string_view key, bool value);
    JsonWriter& add(std::string_view key, std::string_view text);
    // Without this a literal would be written as a bool, to which a pointer converts more readily
    // than to a string_view.
    JsonWriter& add(std::string_view key, const char* text) {
        return add(key, std::string_view(text));
    }
    JsonWriter& add(std::string_view key, const std::string& text) {
        return add(key, std::string_view(text));
    }
    // Into an array.
    JsonWriter& add(int64_t value);
    JsonWriter& add(std::string_view text);

    std::string text() const;

private:
    struct State;
    std::unique_ptr<State> state_;
};
