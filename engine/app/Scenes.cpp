#include "engine/app/Scenes.h"

#include <map>

namespace engine::scenes {

namespace {

std::map<std::string, Maker>& makers() {
    static std::map<std::string, Maker> shared;
    return shared;
}

}  // namespace

void add(const std::string& name, Maker maker) {
    makers()[name] = std::move(maker);
}

Scene* make(const std::string& name) {
    const auto found = makers().find(name);
    return found == makers().end() ? nullptr : found->second();
}

std::vector<std::string> names() {
    std::vector<std::string> names;
    for (const auto& [name, maker] : makers()) names.push_back(name);
    return names;
}

}  // namespace engine::scenes
