/*
 * Keeps one map for the whole process, made on first use; `load` and `set` replace values under
 * the same key and leave the others.
 */
#include "engine/files/Configuration.h"

#include "engine/files/Files.h"

namespace engine::configuration {

namespace {

ValueMap& values() {
    static ValueMap shared;
    return shared;
}

}  // namespace

void load(const std::string& plist) {
    for (auto& [key, value] : files::readPlist(plist)) values()[key] = value;
}

// The result refers into the map or to `otherwise` itself, so a temporary default lasts only for
// the calling expression.
const Value& get(const std::string& key, const Value& otherwise) {
    const auto found = values().find(key);
    return found == values().end() ? otherwise : found->second;
}

void set(const std::string& key, const Value& value) {
    values()[key] = value;
}

}  // namespace engine::configuration
