/*
 * Parses a text with RapidJSON and hands out light views of the result. JsonDocument checks the
 * nesting, parses inside its own buffer and gives the root. From there each JsonValue is an
 * untyped pointer to a node, which keeps RapidJSON out of the header. A lookup that fails gives an
 * empty value, and reads on that fall back to their defaults, so lookups can be chained without
 * checks between them.
 */
#include "data/JsonReader.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <limits>

#define RAPIDJSON_HAS_STDSTRING 1
#include <rapidjson/document.h>
#include <rapidjson/error/en.h>

namespace {

using Value = rapidjson::Value;

const Value* of(const void* value) {
    return static_cast<const Value*>(value);
}

constexpr int kDeepest = 100;

// The parser goes one call deeper for each level, so the depth is looked at before it begins.
bool isTooDeep(const char* text) {
    int depth = 0;
    bool inText = false;
    for (const char* at = text; *at; ++at) {
        if (inText) {
            // Steps over the escaped character, so that \" does not end the text. Looking at at[1]
            // first keeps a lone last backslash from carrying the loop past the closing zero.
            if (*at == '\\' && at[1])
                ++at;
            else if (*at == '"')
                inText = false;
        } else if (*at == '"') {
            inText = true;
        } else if (*at == '{' || *at == '[') {
            // Brackets inside texts are not counted. 100 open levels pass, the 101st is refused.
            if (++depth > kDeepest) return true;
        } else if (*at == '}' || *at == ']') {
            // A stray closer can take this below zero, but the parser gives up at that same
            // character.
            --depth;
        }
    }
    return false;
}

// Casting a double that is out of range is undefined, so the limits are tested first. The test is
// >= because the largest int64_t rounds up to 2^63 as a double, which no longer fits. For int, 3e9
// gives 2147483647 and -2.7 gives -2.
template <class T>
T within(double value) {
    if (std::isnan(value)) return 0;
    if (value >= static_cast<double>(std::numeric_limits<T>::max()))
        return std::numeric_limits<T>::max();
    if (value <= static_cast<double>(std::numeric_limits<T>::min()))
        return std::numeric_limits<T>::min();
    return static_cast<T>(value);
}

}  // namespace

bool JsonValue::isObject() const {
    return value_ && of(value_)->IsObject();
}
bool JsonValue::isArray() const {
    return value_ && of(value_)->IsArray();
}
bool JsonValue::isText() const {
    return value_ && of(value_)->IsString();
}
bool JsonValue::isNumber() const {
    return value_ && of(value_)->IsNumber();
}
bool JsonValue::isNull() const {
    return !value_ || of(value_)->IsNull();
}

JsonValue JsonValue::operator[](std::string_view key) const {
    if (!isObject()) return {};
    // The key is only referred to, not copied, which is enough for the search. Of repeated names
    // the first is found.
    const auto member = of(value_)->FindMember(
        Value(rapidjson::StringRef(key.data(), static_cast<rapidjson::SizeType>(key.size()))));
    return member == of(value_)->MemberEnd() ? JsonValue() : JsonValue(&member->value);
}

JsonValue JsonValue::operator[](std::size_t index) const {
    // This also catches a negative int index, which has become a huge size_t on its way here.
    if (!isArray() || index >= of(value_)->Size()) return {};
    return JsonValue(&(*of(value_))[static_cast<rapidjson::SizeType>(index)]);
}

std::size_t JsonValue::size() const {
    if (isArray()) return of(value_)->Size();
    return isObject() ? of(value_)->MemberCount() : 0;
}

int JsonValue::integer(int otherwise) const {
    if (!isNumber()) return otherwise;
    // Fractions and numbers too large for an int go through double: 7.9 gives 7.
    return of(value_)->IsInt() ? of(value_)->GetInt() : within<int>(of(value_)->GetDouble());
}

int64_t JsonValue::integer64(int64_t otherwise) const {
    if (!isNumber()) return otherwise;
    return of(value_)->IsInt64() ? of(value_)->GetInt64()
                                 : within<int64_t>(of(value_)->GetDouble());
}

double JsonValue::real(double otherwise) const {
    return isNumber() ? of(value_)->GetDouble() : otherwise;
}

bool JsonValue::boolean(bool otherwise) const {
    if (value_ && of(value_)->IsBool()) return of(value_)->GetBool();
    // Any number but 0 counts as true; a text such as "true" gives the default.
    return isNumber() ? of(value_)->GetDouble() != 0 : otherwise;
}

std::string_view JsonValue::view(std::string_view otherwise) const {
    // The length is taken from the node, so a text with an escaped zero character stays whole.
    return isText() ? std::string_view(of(value_)->GetString(), of(value_)->GetStringLength())
                    : otherwise;
}

std::vector<JsonValue> JsonValue::items() const {
    std::vector<JsonValue> all;
    if (!isArray()) return all;
    all.reserve(of(value_)->Size());
    for (const Value& item : of(value_)->GetArray()) all.push_back(JsonValue(&item));
    return all;
}

// Repeated names all appear here, unlike in a lookup by key.
std::vector<std::pair<std::string_view, JsonValue>> JsonValue::members() const {
    std::vector<std::pair<std::string_view, JsonValue>> all;
    if (!isObject()) return all;
    all.reserve(of(value_)->MemberCount());
    for (const auto& member : of(value_)->GetObject())
        all.emplace_back(std::string_view(member.name.GetString(), member.name.GetStringLength()),
                         JsonValue(&member.value));
    return all;
}

// The parsed texts point into `text`, so both live together. Being on the heap, they stay put when
// the JsonDocument is moved, and values already handed out remain usable.
struct JsonDocument::Content {
    std::string text;
    rapidjson::Document document;
};

JsonDocument::JsonDocument(std::string text) : content_(new Content{std::move(text), {}}) {
    // Leaves valid_ false, so the root is empty, just as after a parse error.
    if (isTooDeep(content_->text.c_str())) return;
    // Decodes escapes within the buffer itself, so `text` no longer holds the original JSON
    // afterwards.
    content_->document.ParseInsitu(content_->text.data());
    valid_ = !content_->document.HasParseError();
}
JsonDocument::~JsonDocument() = default;
JsonDocument::JsonDocument(JsonDocument&&) noexcept = default;
JsonDocument& JsonDocument::operator=(JsonDocument&&) noexcept = default;

JsonValue JsonDocument::root() const {
    return valid_ ? JsonValue(&content_->document) : JsonValue();
}
