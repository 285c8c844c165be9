/*
 * Builds JSON in memory by passing each call to RapidJSON's Writer, which sets commas and colons
 * and escapes the texts. A stack of open containers lets the one end() close whichever was opened
 * last. The text is complete once every begin has had its end.
 */
#include "data/JsonWriter.h"

#include <rapidjson/stringbuffer.h>
#include <rapidjson/writer.h>

#include <vector>

struct JsonWriter::State {
    // Must come before the writer, which is constructed with it and keeps pointing to it.
    rapidjson::StringBuffer buffer;
    rapidjson::Writer<rapidjson::StringBuffer> writer{buffer};
    // One entry for each open container, innermost last: true for an object, false for an array.
    std::vector<bool> objects;

    void key(std::string_view name) {
        writer.Key(name.data(), static_cast<rapidjson::SizeType>(name.size()));
    }
};

JsonWriter::JsonWriter() : state_(std::make_unique<State>()) {}
JsonWriter::~JsonWriter() = default;

JsonWriter& JsonWriter::beginObject() {
    state_->writer.StartObject();
    state_->objects.push_back(true);
    return *this;
}
JsonWriter& JsonWriter::beginObject(std::string_view key) {
    state_->key(key);
    return beginObject();
}
JsonWriter& JsonWriter::beginArray() {
    state_->writer.StartArray();
    state_->objects.push_back(false);
    return *this;
}
JsonWriter& JsonWriter::beginArray(std::string_view key) {
    state_->key(key);
    return beginArray();
}
JsonWriter& JsonWriter::end() {
    // Something must be open, since back() needs an entry. After beginObject().beginArray("a") the
    // first end() writes ] and the second }.
    if (state_->objects.back())
        state_->writer.EndObject();
    else
        state_->writer.EndArray();
    state_->objects.pop_back();
    return *this;
}

JsonWriter& JsonWriter::add(std::string_view key, int64_t value) {
    state_->key(key);
    return add(value);
}
JsonWriter& JsonWriter::add(std::string_view key, bool value) {
    state_->key(key);
    // Written directly, because add(value) would take the bool as an int64_t and write 1 or 0.
    state_->writer.Bool(value);
    return *this;
}
JsonWriter& JsonWriter::add(std::string_view key, std::string_view text) {
    state_->key(key);
    return add(text);
}
JsonWriter& JsonWriter::add(int64_t value) {
    state_->writer.Int64(value);
    return *this;
}
JsonWriter& JsonWriter::add(std::string_view text) {
    state_->writer.String(text.data(), static_cast<rapidjson::SizeType>(text.size()));
    return *this;
}

std::string JsonWriter::text() const {
    return {state_->buffer.GetString(), state_->buffer.GetSize()};
}
