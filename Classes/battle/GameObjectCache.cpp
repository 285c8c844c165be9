#include "battle/GameObjectCache.h"

#include "app/Names.h"

NullGameObject* NullGameObject::getInstance() {
    static NullGameObject* const nobody = [] {
        auto* object = new NullGameObject();
        object->setClassType(class_type::kObject);
        object->setObjectType(ObjectType::Fighter);
        object->setName(node_name::kNullGameObject);
        return object;
    }();
    return nobody;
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

GameObject* GameObjectCache::getCacheObject(std::string_view name) const {
    for (GameObject* object : getObjectList(name))
        if (object->isFree()) return object;
    return getNullObject();
}

const std::vector<GameObject*>& GameObjectCache::getObjectList(std::string_view name) const {
    static const std::vector<GameObject*> none;
    const auto pool = pools_.find(name);
    return pool == pools_.end() ? none : pool->second;
}

GameObject* GameObjectCache::getCacheObjectFromID(int id) const {
    for (const auto& [name, pool] : pools_)
        for (GameObject* object : pool)
            if (object->getID() == id) return object;
    return getNullObject();
}
