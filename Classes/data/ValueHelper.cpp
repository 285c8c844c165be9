/*
 * Reads engine values by exact kind, compares them in depth and prints them as text. The map
 * readers share one `find` that checks key and kind together, while `toInt` and `toStr` skip the
 * kind check and let the value convert itself. `isEqual` hands containers to the map and vector
 * comparisons, which call it again for each element, so nesting of any depth is covered.
 * `getDumpString` recurses in the same way, one level deeper for each container.
 */
#include "data/ValueHelper.h"

#include <algorithm>

#include "engine/base/Text.h"

using engine::Value;
using engine::ValueMap;
using Type = engine::Value::Type;

bool ValueHelper::tryGetBool(const Value& value) {
    // The kind is tested first, so `asBool` is reached for a Bool alone. An Int 1 gives false
    // here.
    return value.type() == Type::Bool && value.asBool();
}
int ValueHelper::tryGetInt(const Value& value) {
    return value.type() == Type::Int ? value.asInt() : 0;
}
int ValueHelper::tryGetUInt(const Value& value) {
    // Signed and unsigned are separate kinds: an Int 5 gives 0 here, and an Unsigned 5 gives 0 in
    // `tryGetInt`.
    return value.type() == Type::Unsigned ? value.asInt() : 0;
}
double ValueHelper::tryGetDouble(const Value& value) {
    // A Float is another kind than a Double and gives 0.0.
    return value.type() == Type::Double ? value.asDouble() : 0.0;
}
std::string ValueHelper::tryGetStr(const Value& value) {
    return value.type() == Type::Text ? value.asString() : std::string();
}

namespace {

// The value under a key when it has the kind, else null.
const Value* find(const ValueMap& map, const std::string& key, Type type) {
    // The pointer leads into the map itself, so it holds only while the entry stays there. The
    // callers below use it at once and keep nothing.
    const auto entry = map.find(key);
    return entry != map.end() && entry->second.type() == type ? &entry->second : nullptr;
}

// Serves both map types. Keys are unique, so with equal sizes it is enough to look up the keys of
// `a` in `b`: if each is found with an equal value, `b` has no room for a key of its own.
template <class Map>
bool areEqualMaps(const Map& a, const Map& b) {
    return a.size() == b.size() && std::all_of(a.begin(), a.end(), [&](const auto& entry) {
               const auto other = b.find(entry.first);
               return other != b.end() && ValueHelper::isEqual(entry.second, other->second);
           });
}

}  // namespace

bool ValueHelper::tryGetBool(const ValueMap& map, const std::string& key, bool otherwise) {
    // An entry of another kind counts as missing: with an Int 1 under the key the caller gets
    // `otherwise`, not true. The four readers below work alike.
    const Value* value = find(map, key, Type::Bool);
    return value ? value->asBool() : otherwise;
}
int ValueHelper::tryGetInt(const ValueMap& map, const std::string& key, int otherwise) {
    const Value* value = find(map, key, Type::Int);
    return value ? value->asInt() : otherwise;
}
int ValueHelper::tryGetUInt(const ValueMap& map, const std::string& key, int otherwise) {
    const Value* value = find(map, key, Type::Unsigned);
    return value ? value->asInt() : otherwise;
}
double ValueHelper::tryGetDouble(const ValueMap& map, const std::string& key, double otherwise) {
    const Value* value = find(map, key, Type::Double);
    return value ? value->asDouble() : otherwise;
}
std::string ValueHelper::tryGetStr(const ValueMap& map, const std::string& key,
                                   const std::string& otherwise) {
    const Value* value = find(map, key, Type::Text);
    return value ? value->asString() : otherwise;
}

int ValueHelper::toInt(const ValueMap& map, const std::string& key, int otherwise) {
    // Only a missing key or a null gives `otherwise` here. Any other kind goes through `asInt`,
    // where `tryGetInt` would have refused it.
    const auto entry = map.find(key);
    return entry == map.end() || entry->second.isNull() ? otherwise : entry->second.asInt();
}
std::string ValueHelper::toStr(const ValueMap& map, const std::string& key,
                               const std::string& otherwise) {
    const auto entry = map.find(key);
    return entry == map.end() || entry->second.isNull() ? otherwise : entry->second.asString();
}

bool ValueHelper::isEqual(const Value& a, const Value& b) {
    // Kinds must match before values are looked at, so an Int 1 and an Unsigned 1 differ, also
    // deep inside containers.
    if (a.type() != b.type()) return false;
    switch (a.type()) {
        case Type::Vector:
            // Nested vectors are compared without regard to order: {"a": [1, 2]} equals {"a": [2,
            // 1]}. Order counts only for a caller that passes true to `isEqualVector` itself, and
            // then only at the outermost level.
            return isEqualVector(a.asVector(), b.asVector(), false);
        case Type::Map:
            return isEqualMap(a.asMap(), b.asMap());
        case Type::IntKeyMap:
            return isEqualIntKeyMap(a.asIntKeyMap(), b.asIntKeyMap());
        default:
            return a == b;
    }
}
bool ValueHelper::isEqualMap(const ValueMap& a, const ValueMap& b) {
    return areEqualMaps(a, b);
}
bool ValueHelper::isEqualIntKeyMap(const engine::ValueMapIntKey& a,
                                   const engine::ValueMapIntKey& b) {
    return areEqualMaps(a, b);
}
bool ValueHelper::isEqualVector(const engine::ValueVector& a, const engine::ValueVector& b,
                                bool ordered) {
    // Must come before `std::equal`, which is given no end for `b` and would read past it if `b`
    // were shorter.
    if (a.size() != b.size()) return false;
    if (ordered) return std::equal(a.begin(), a.end(), b.begin(), isEqual);
    // Each value of `a` is searched for through the whole of `b`, so the work grows with the
    // product of the two sizes.
    return std::all_of(a.begin(), a.end(),
                       [&](const Value& value) { return isContainsValue(b, value); });
}
bool ValueHelper::isContainsValue(const engine::ValueVector& values, const Value& value) {
    return std::any_of(values.begin(), values.end(),
                       [&](const Value& v) { return isEqual(v, value); });
}

std::string ValueHelper::getDumpString(const Value& value, unsigned depth) {
    // Entries stand at `indent`, the closing bracket one level further out: depth 2 gives 8 and 4
    // spaces. Depth 0 is a case of its own because `depth - 1` would wrap around in unsigned
    // arithmetic.
    const std::string indent(4 * depth, ' '), outer(4 * (depth > 0 ? depth - 1 : 0), ' ');
    // Builds what the containers share: the kind with its count, the entries, then the closing
    // bracket. A vector of the Ints 1 and 2 at depth 1 becomes "VECTOR(2)(", two lines indented by
    // 4, "INTEGER(1)," and "INTEGER(2),", and "),".
    const auto block = [&](const char* kind, std::size_t count, char open, char close,
                           auto&& entries) {
        std::string text = engine::format("%s(%zu)%c\n", kind, count, open);
        entries(text);
        return text + outer + close + ",\n";
    };
    switch (value.type()) {
        case Type::None:
            return "NONE,\n";
        case Type::Byte:
            // Printed as a character, not as a number: 65 shows as A.
            return engine::format("BYTE(%c),\n", value.asByte());
        case Type::Int:
            return engine::format("INTEGER(%d),\n", value.asInt());
        case Type::Float:
            return engine::format("FLOAT(%f),\n", value.asDouble());
        case Type::Double:
            return engine::format("DOUBLE(%f),\n", value.asDouble());
        case Type::Bool:
            return engine::format("BOOLEAN(%s),\n", value.asBool() ? "true" : "false");
        case Type::Text:
            return "STRING(" + value.asString() + "),\n";
        case Type::Unsigned:
            return "";
        case Type::Vector:
            // The item's text follows the indent on the same line. A nested container gets `depth
            // + 1`, which puts its closing bracket under the start of its own line.
            return block("VECTOR", value.asVector().size(), '(', ')', [&](std::string& text) {
                for (const Value& item : value.asVector())
                    text += indent + getDumpString(item, depth + 1);
            });
        case Type::Map:
            return block("MAP", value.asMap().size(), '{', '}', [&](std::string& text) {
                for (const auto& [key, item] : value.asMap())
                    text += indent + "\"" + key + "\": " + getDumpString(item, depth + 1);
            });
        case Type::IntKeyMap:
            return block(
                "INT_KEY_MAP", value.asIntKeyMap().size(), '{', '}', [&](std::string& text) {
                    for (const auto& [key, item] : value.asIntKeyMap())
                        text +=
                            indent + std::to_string(key) + ": " + getDumpString(item, depth + 1);
                });
    }
    return "";
}
