#pragma once

#include <map>
#include <string>
#include <variant>
#include <vector>

// A value of one of ten kinds, as plists, event payloads and table operations carry it.
//
// There are two manners of reading. `as...` converts: a number to plain decimal text, a text to the
// number of its leading digits, anything non-zero to true, none to 0, false or "". `is...` tells
// the kind, for reads that must not convert.
namespace engine {

class Value;
using ValueVector = std::vector<Value>;
using ValueMap =
    std::map<std::string, Value>;  // walked in key order; `at` throws std::out_of_range
using ValueMapIntKey = std::map<int, Value>;

class Value {
public:
    enum class Type {
        None,
        Byte,
        Int,
        Unsigned,
        Float,
        Double,
        Bool,
        Text,
        Vector,
        Map,
        IntKeyMap
    };

    Value();
    ~Value();
    Value(const Value&);
    Value(Value&&) noexcept;
    Value& operator=(const Value&);
    Value& operator=(Value&&) noexcept;

    explicit Value(unsigned char);
    Value(int);
    explicit Value(unsigned);
    Value(float);
    Value(double);
    Value(bool);
    Value(const char*);  // null gives ""
    Value(std::string);
    Value(ValueVector);
    Value(ValueMap);
    Value(ValueMapIntKey);
    template <class T>
    Value(T*) = delete;  // a pointer would silently become a bool

    Type type() const;
    bool isNull() const { return type() == Type::None; }

    unsigned char asByte() const;
    int asInt() const;  // float and double are cut toward zero
    unsigned asUnsigned() const;
    float asFloat() const;
    double asDouble() const;
    bool asBool() const;
    std::string asString() const;
    // Another kind gives the shared empty one.
    const ValueVector& asVector() const;
    const ValueMap& asMap() const;
    const ValueMapIntKey& asIntKeyMap() const;
    // For filling in place: turns the value into that kind first, when it is another.
    ValueVector& vector();
    ValueMap& map();
    ValueMapIntKey& intKeyMap();

    bool operator==(const Value&) const;

    static const Value none;

private:
    // Vectors and maps live on the heap, so that a value stays small; copies are deep.
    struct Box;
    std::variant<std::monostate, unsigned char, int, unsigned, float, double, bool, std::string,
                 Box*>
        data_;
};

extern const ValueMap emptyValueMap;
extern const ValueVector emptyValueVector;

}  // namespace engine
