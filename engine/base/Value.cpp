/*
 * Keeps a value in one std::variant whose alternatives stand in the order of the Type enum, so the
 * index of the held alternative is the kind. Containers sit behind an owning Box pointer: copying
 * clones the box, moving hands it over, and both assignments are built on those two. Numeric reads
 * go through asDouble, with short cuts where the detour would change the result or gain nothing.
 * Reading a container of another kind falls back to a shared empty object, while the mutable
 * accessors replace the content.
 */
#include "engine/base/Value.h"

#include <charconv>
#include <cmath>
#include <limits>

#include "engine/base/Text.h"

namespace engine {

const Value Value::none;
const ValueMap emptyValueMap;
const ValueVector emptyValueVector;

struct Value::Box {
    // The order must stay that of Vector, Map and IntKeyMap in Type, because type() adds this
    // index to Type::Vector.
    std::variant<ValueVector, ValueMap, ValueMapIntKey> content;
};

namespace {

const ValueMapIntKey emptyIntKeyMap;

// Casting a double that is out of range to an integer is undefined, so the limits are tested
// before the cast. For int, 3e9 gives 2147483647 and -2.7 gives -2; for unsigned, -5.0 gives 0.
template <class T>
T cut(double value) {
    // NaN fails both comparisons below and would reach the cast.
    if (std::isnan(value)) return 0;
    if (value <= static_cast<double>(std::numeric_limits<T>::min()))
        return std::numeric_limits<T>::min();
    if (value >= static_cast<double>(std::numeric_limits<T>::max()))
        return std::numeric_limits<T>::max();
    return static_cast<T>(value);
}

}  // namespace

Value::Value() = default;
Value::~Value() {
    if (auto* box = std::get_if<Box*>(&data_)) delete *box;
}
Value::Value(const Value& other) : data_(other.data_) {
    // The variant has copied the bare pointer; it is replaced by a deep clone, or two values would
    // delete the same box.
    if (auto* box = std::get_if<Box*>(&data_)) *box = new Box(**box);
}
Value::Value(Value&& other) noexcept : data_(std::move(other.data_)) {
    // Without this the moved-from value would still point to the box and delete it too.
    other.data_ = std::monostate();
}
Value& Value::operator=(const Value& other) {
    // The full copy is made before anything is released, so a value can be assigned to itself or
    // from an element of its own container.
    return *this = Value(other);
}
Value& Value::operator=(Value&& other) noexcept {
    // The old content leaves in `other` and is freed when that is destroyed.
    std::swap(data_, other.data_);
    return *this;
}

Value::Value(unsigned char value) : data_(value) {}
Value::Value(int value) : data_(value) {}
Value::Value(unsigned value) : data_(value) {}
Value::Value(float value) : data_(value) {}
Value::Value(double value) : data_(value) {}
Value::Value(bool value) : data_(value) {}
Value::Value(const char* value) : data_(std::string(value ? value : "")) {}
Value::Value(std::string value) : data_(std::move(value)) {}
Value::Value(ValueVector value) : data_(new Box{std::move(value)}) {}
Value::Value(ValueMap value) : data_(new Box{std::move(value)}) {}
Value::Value(ValueMapIntKey value) : data_(new Box{std::move(value)}) {}

Value::Type Value::type() const {
    // Vector is 8 in the enum, so a box whose content has index 1 gives 9, Map.
    if (auto* box = std::get_if<Box*>(&data_))
        return static_cast<Type>(static_cast<int>(Type::Vector) +
                                 static_cast<int>((*box)->content.index()));
    return static_cast<Type>(data_.index());
}

double Value::asDouble() const {
    return std::visit(
        [](const auto& value) -> double {
            using T = std::decay_t<decltype(value)>;
            // bool is arithmetic as well, so true reads as 1.
            if constexpr (std::is_arithmetic_v<T>)
                return static_cast<double>(value);
            else if constexpr (std::is_same_v<T, std::string>)
                return leadingNumber(value.c_str());
            else
                return 0;
        },
        data_);
}

float Value::asFloat() const {
    if (auto* value = std::get_if<float>(&data_)) return *value;
    return static_cast<float>(asDouble());
}
int Value::asInt() const {
    // An unsigned keeps its bits instead of being clamped: 4294967295 gives -1, and asUnsigned
    // turns that back.
    if (auto* value = std::get_if<unsigned>(&data_)) return static_cast<int>(*value);
    return cut<int>(asDouble());
}
unsigned Value::asUnsigned() const {
    if (auto* value = std::get_if<int>(&data_)) return static_cast<unsigned>(*value);
    return cut<unsigned>(asDouble());
}
unsigned char Value::asByte() const {
    // Keeps the low eight bits: 300 gives 44, -1 gives 255.
    return static_cast<unsigned char>(asInt());
}

bool Value::asBool() const {
    // "true" and "0.5" are true; "false", "yes" and "0" are false.
    if (auto* text = std::get_if<std::string>(&data_))
        return *text == "true" || leadingNumber(text->c_str()) != 0;
    return asDouble() != 0;
}

std::string Value::asString() const {
    switch (type()) {
        case Type::Text:
            return std::get<std::string>(data_);
        case Type::Bool:
            return std::get<bool>(data_) ? "true" : "false";
        case Type::Byte:
            return std::to_string(std::get<unsigned char>(data_));
        case Type::Int:
            return std::to_string(std::get<int>(data_));
        case Type::Unsigned:
            return std::to_string(std::get<unsigned>(data_));
        case Type::Float:
        case Type::Double: {
            // Plain decimal, never with an exponent, as short as it reads back the same.
            char buffer[400];
            // A float is printed as a float: 0.1f gives "0.1", while widened to double it would
            // give 0.10000000149011612.
            const auto end = type() == Type::Float
                                 ? std::to_chars(buffer, buffer + sizeof buffer,
                                                 std::get<float>(data_), std::chars_format::fixed)
                                 : std::to_chars(buffer, buffer + sizeof buffer,
                                                 std::get<double>(data_), std::chars_format::fixed);
            return {buffer, end.ptr};
        }
        default:
            return "";
    }
}

const ValueVector& Value::asVector() const {
    auto* box = std::get_if<Box*>(&data_);
    auto* content = box ? std::get_if<ValueVector>(&(*box)->content) : nullptr;
    return content ? *content : emptyValueVector;
}
const ValueMap& Value::asMap() const {
    auto* box = std::get_if<Box*>(&data_);
    auto* content = box ? std::get_if<ValueMap>(&(*box)->content) : nullptr;
    return content ? *content : emptyValueMap;
}
const ValueMapIntKey& Value::asIntKeyMap() const {
    auto* box = std::get_if<Box*>(&data_);
    auto* content = box ? std::get_if<ValueMapIntKey>(&(*box)->content) : nullptr;
    return content ? *content : emptyIntKeyMap;
}

ValueVector& Value::vector() {
    // Content of another kind is dropped, not converted: a value of 5 becomes an empty vector.
    if (type() != Type::Vector) *this = Value(ValueVector());
    return std::get<ValueVector>(std::get<Box*>(data_)->content);
}
ValueMap& Value::map() {
    if (type() != Type::Map) *this = Value(ValueMap());
    return std::get<ValueMap>(std::get<Box*>(data_)->content);
}
ValueMapIntKey& Value::intKeyMap() {
    if (type() != Type::IntKeyMap) *this = Value(ValueMapIntKey());
    return std::get<ValueMapIntKey>(std::get<Box*>(data_)->content);
}

bool Value::operator==(const Value& other) const {
    auto* box = std::get_if<Box*>(&data_);
    auto* otherBox = std::get_if<Box*>(&other.data_);
    // Boxes are compared by content, since their addresses differ even between equal copies.
    // Otherwise the kind counts too: int 1 and double 1.0 are unequal.
    if (box && otherBox) return (*box)->content == (*otherBox)->content;
    return data_ == other.data_;
}

}  // namespace engine
