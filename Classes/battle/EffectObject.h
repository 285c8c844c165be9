#pragma once

#include <map>
#include <string>
#include <string_view>
#include <vector>

#include "battle/Stage.h"
#include "data/NameHash.h"

// An effect that waits in a pool between its shows, as fighters do. No class of them exists yet:
// the one that comes first names its maker to the factory.
class EffectObject : public engine::Node {
public:
    bool isInUse() const { return inUse_; }
    void setInUse(bool inUse) { inUse_ = inUse; }

private:
    bool inUse_ = false;
};

// Makes them by the names of their classes; null for a name that nobody gave.
class EffectObjectFactory {
public:
    static NameFactory<EffectObject>& makers();
    static EffectObject* create(std::string_view name) { return makers().create(name); }
};

// Their pools, which go with the stage.
class EffectObjectCache : public StagePart<EffectObjectCache> {
public:
    EffectObject* make(const std::string& name);
    EffectObject* getCacheObject(std::string_view name) const;  // null when all are in use

private:
    std::map<std::string, std::vector<engine::Ref<EffectObject>>, std::less<>> pools_;
};
