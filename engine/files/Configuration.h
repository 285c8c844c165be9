#pragma once

#include <string>

#include "engine/base/Value.h"

// Values that ship with the game, from plists, by key. A missing key gives the default.
namespace engine::configuration {

void load(const std::string& plist);
const Value& get(const std::string& key, const Value& otherwise = Value::none);
void set(const std::string& key, const Value& value);

}  // namespace engine::configuration
