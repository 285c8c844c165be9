#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

// Reads JSON that came from outside. Nothing in it can do harm: a missing or mistyped member reads
// as the default, an index beyond the end as nothing. Values point into their document.
class JsonValue {
public:
    JsonValue() = default;

    bool isObject() const;
    bool isArray() const;
    bool isText() const;
    bool isNumber() const;
    bool isNull() const;  // null or not there at all
    bool exists() const { return value_ != nullptr; }
    bool has(std::string_view key) const { return (*this)[key].exists(); }

    JsonValue operator[](std::string_view key) const;
    JsonValue operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    JsonValue operator[](std::size_t index) const;
    JsonValue operator[](int index) const { return (*this)[static_cast<std::size_t>(index)]; }
    std::size_t size() const;  // of an array or an object

    // Numbers are cut toward zero and held within the type's range.
    int integer(int otherwise = 0) const;
    int64_t integer64(int64_t otherwise = 0) const;
    double real(double otherwise = 0) const;
    bool boolean(bool otherwise = false) const;
    std::string text(std::string_view otherwise = "") const { return std::string(view(otherwise)); }
    std::string_view view(std::string_view otherwise = "") const;

    std::vector<JsonValue> items() const;  // of an array
    std::vector<std::pair<std::string_view, JsonValue>> members()
        const;  // of an object, in its order

private:
    friend class JsonDocument;
    explicit JsonValue(const void* value) : value_(value) {}
    const void* value_ = nullptr;
};

// Parses in place: the text is taken over, not copied. What is no JSON has an empty root. Text ends
// at its first zero byte; nesting ends at a limit.
class JsonDocument {
public:
    explicit JsonDocument(std::string text);
    ~JsonDocument();
    JsonDocument(JsonDocument&&) noexcept;
    JsonDocument& operator=(JsonDocument&&) noexcept;

    bool isValid() const { return valid_; }
    bool isObject() const { return root().isObject(); }
    JsonValue root() const;
    JsonValue operator[](const char* key) const { return root()[key]; }

private:
    struct Content;
    std::unique_ptr<Content> content_;
    bool valid_ = false;
};
