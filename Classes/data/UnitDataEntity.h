/*
 * Wraps a ValueMap and answers typed lookups by key. Each read goes through `find`, which gives
 * the shared null value for an absent key, so the typed getters turn a missing entry and a stored
 * null alike into the caller's default.
 */
#pragma once

#include <string>

#include "engine/base/Value.h"

// A record whose fields are known by name only.
class UnitDataEntity {
public:
    UnitDataEntity() = default;
    explicit UnitDataEntity(engine::ValueMap values) : values_(std::move(values)) {}
    virtual ~UnitDataEntity() = default;

    bool isNull() const { return values_.empty(); }
    engine::Value get(const std::string& key) const { return find(key); }
    // Of any kind, converted; the default for what is not there.
    int getInt(const std::string& key, int otherwise) const {
        return find(key).isNull() ? otherwise : find(key).asInt();
    }
    float getFloat(const std::string& key, float otherwise) const {
        return find(key).isNull() ? otherwise : find(key).asFloat();
    }
    std::string getString(const std::string& key, const std::string& otherwise) const {
        return find(key).isNull() ? otherwise : find(key).asString();
    }

private:
    const engine::Value& find(const std::string& key) const {
        const auto value = values_.find(key);
        // Looks up without inserting, so a read never grows the map. The result is a reference,
        // either into `values_` or to `Value::none`.
        return value == values_.end() ? engine::Value::none : value->second;
    }
    engine::ValueMap values_;
};
