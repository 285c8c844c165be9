/*
 * Makes battle objects by class name and keeps them in pools, one list for each name, that hold
 * plain pointers. A look-up walks a pool in the order of making and falls back on the shared null
 * object, so callers test with isNobody instead of for null.
 */
#include "battle/GameObjectCache.h"

#include "app/Names.h"

namespace {

// One of those that never stand on a stage; lives as long as the game.
template <class Object>
Object* makeInert(const char* name, ObjectType type) {
    // Nothing here calls init, so the class type that it would set is given by hand.
    auto* object = new Object();
    object->setClassType(class_type::kObject);
    object->setObjectType(type);
    object->setName(name);
    return object;
}

}  // namespace

NullGameObject* NullGameObject::getInstance() {
    static auto* const nobody =
        makeInert<NullGameObject>(node_name::kNullGameObject, ObjectType::Fighter);
    return nobody;
}

DamageObject* DamageObject::getInstance() {
    static auto* const shared = makeInert<DamageObject>("DamageObject", ObjectType::Number);
    return shared;
}

NameFactory<GameObject>& GameObjectFactory::makers() {
    static NameFactory<GameObject> all;
    return all;
}

void GameObjectFactory::add(std::string_view name, Maker maker) {
    makers().add(name, std::move(maker));
}

GameObject* GameObjectFactory::create(std::string_view name) {
    if (!makers().has(name)) return NullGameObject::getInstance();
    return makers().create(name);
}

GameObject* GameObjectCache::make(const std::string& name) {
    GameObject* const object = GameObjectFactory::create(name);
    if (object) pools_[name].push_back(object);
    return object;
}

// Marks nothing as taken: until the caller sets kInUse, the next call gives the same object again.
GameObject* GameObjectCache::getCacheObject(std::string_view name) const {
    for (GameObject* object : getObjectList(name))
        if (object->isFree()) return object;
    return getNullObject();
}

const std::vector<GameObject*>& GameObjectCache::getObjectList(std::string_view name) const {
    // The list is returned by reference, so the empty answer has to outlive the call.
    static const std::vector<GameObject*> none;
    const auto pool = pools_.find(name);
    return pool == pools_.end() ? none : pool->second;
}

// The pools are visited in no fixed order, so an ID can single out an object only if no other pool
// uses it.
GameObject* GameObjectCache::getCacheObjectFromID(int id) const {
    for (const auto& [name, pool] : pools_)
        for (GameObject* object : pool)
            if (object->getID() == id) return object;
    return getNullObject();
}
