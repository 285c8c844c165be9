#pragma once

#include <string>
#include <string_view>

#include "engine/base/Value.h"

// Reads that never convert: a missing key or a value of another kind gives the default.
class ValueHelper {
public:
    using Value = engine::Value;
    using ValueMap = engine::ValueMap;

    static bool tryGetBool(const Value& value);
    static int tryGetInt(const Value& value);
    static int tryGetUInt(const Value& value);
    static double tryGetDouble(const Value& value);
    static std::string tryGetStr(const Value& value);

    static bool tryGetBool(const ValueMap& map, const std::string& key, bool otherwise);
    static int tryGetInt(const ValueMap& map, const std::string& key, int otherwise);
    static int tryGetUInt(const ValueMap& map, const std::string& key, int otherwise);
    static double tryGetDouble(const ValueMap& map, const std::string& key, double otherwise);
    static std::string tryGetStr(const ValueMap& map, const std::string& key,
                                 const std::string& otherwise);

    // For what callers pass as whatever they have: a whole number from any number or text.
    static int toInt(const ValueMap& map, const std::string& key, int otherwise = 0);
    static std::string toStr(const ValueMap& map, const std::string& key,
                             const std::string& otherwise = "");

    static bool isExistsKey(const ValueMap& map, const std::string& key) {
        return map.contains(key);
    }
    static bool isExistsKey(const engine::ValueMapIntKey& map, int key) {
        return map.contains(key);
    }

    static bool isEqual(const Value& a, const Value& b);
    static bool isEqualMap(const ValueMap& a, const ValueMap& b);
    static bool isEqualIntKeyMap(const engine::ValueMapIntKey& a, const engine::ValueMapIntKey& b);
    // Unordered: the same values in any order and number.
    static bool isEqualVector(const engine::ValueVector& a, const engine::ValueVector& b,
                              bool ordered);
    static bool isContainsValue(const engine::ValueVector& values, const Value& value);
    static std::string getDumpString(const Value& value, unsigned depth);
    static void dumpValue(const Value&) {}
};
