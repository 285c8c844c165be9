/*
 * Keeps effects in one pool per name, where `make` adds a new one and `getCacheObject` finds the
 * first that is not in use.
 */
#include "battle/EffectObject.h"

NameFactory<EffectObject>& EffectObjectFactory::makers() {
    // Built on first use, so makers can be added while other statics are still being set up.
    static NameFactory<EffectObject> all;
    return all;
}

EffectObject* EffectObjectCache::make(const std::string& name) {
    EffectObject* const made = EffectObjectFactory::create(name);
    if (made) pools_[name].emplace_back(made);
    return made;
}

// Does not mark what it returns; until the caller does, the next search gives the same object.
EffectObject* EffectObjectCache::getCacheObject(std::string_view name) const {
    const auto pool = pools_.find(name);
    if (pool == pools_.end()) return nullptr;
    for (const auto& object : pool->second)
        if (!object->isInUse()) return object;
    return nullptr;
}
