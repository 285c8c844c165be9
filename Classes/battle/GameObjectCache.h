#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "battle/GameObject.h"
#include "battle/Stage.h"
#include "data/NameHash.h"

// Stands where nobody was found: never on the ground, and nothing happens to it.
class NullGameObject : public GameObject {
public:
    static NullGameObject* getInstance();
};

// Answers for the name "DamageObject": one for all, and as inert.
class DamageObject : public GameObject {
public:
    static DamageObject* getInstance();
};

// Makes battle objects by the name of their class. Each class names its maker at launch
// (`registerBattle` and its like), so that pools can be filled with what later rooms bring.
class GameObjectFactory {
public:
    using Maker = std::function<GameObject*()>;
    static void add(std::string_view name, Maker maker);
    template <class T>
    static void add(std::string_view name) {
        add(name, [] { return engine::create<T>(); });
    }
    static bool knows(std::string_view name) { return makers().has(name); }
    // Null when its `init` failed, the null object for a name that nobody gave.
    static GameObject* create(std::string_view name);

private:
    static NameFactory<GameObject>& makers();
};

// The pools: everything that a fight can need, made once when the stage is built, by the names of
// the classes. Who is free is taken in the order in which they were made.
//
// Nobody is made or destroyed during a fight. Look-ups that find nothing give the null object.
class GameObjectCache : public StagePart<GameObjectCache> {
public:
    GameObject* make(const std::string& name);
    void reset() { pools_.clear(); }
    GameObject* getCacheObject(std::string_view name) const;  // the first free one
    // A pool that was never filled is empty.
    const std::vector<GameObject*>& getObjectList(std::string_view name) const;
    GameObject* getCacheObjectFromID(int id) const;
    static GameObject* getNullObject() { return NullGameObject::getInstance(); }
    static GameObject* getDamageObject() { return DamageObject::getInstance(); }

private:
    struct Hash {
        using is_transparent = void;
        std::size_t operator()(std::string_view name) const { return nameHash(name); }
    };
    std::unordered_map<std::string, std::vector<GameObject*>, Hash, std::equal_to<>> pools_;
};

// Whether a look-up found somebody.
inline bool isNobody(const GameObject* object) {
    return !object || object == GameObjectCache::getNullObject();
}
