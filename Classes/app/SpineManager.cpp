/*
 * Loads skeleton files and makes figures from the kept data. SpineManager reads the binary form
 * and makes a new figure on each request, while SpineMaker reads JSON and hands out the same
 * figure again. Directory and file name are joined as they are, so a directory has to end with a
 * slash.
 */
#include "app/SpineManager.h"

#include "engine/draw/Textures.h"

void SpineManager::createAnimation(const std::string& directory) {
    if (directories_.contains(directory)) return;
    // A failed load leaves no entry, so the next request tries the files again.
    if (auto* data =
            engine::SkeletonData::load(directory + "skeleton.skel", directory + "skeleton.atlas"))
        directories_.emplace(directory, data);
}

engine::Skeleton* SpineManager::getAnimation(const std::string& directory) {
    createAnimation(directory);
    const auto data = directories_.find(directory);
    return data == directories_.end() ? nullptr : engine::Skeleton::create(data->second);
}

engine::Skeleton* SpineManager::getAnimation(int key, const std::string& directory) {
    // For a number that already has data the directory is not looked at. After a failed load the
    // entry stays empty and the next call tries again. initalize() does not touch these entries.
    auto& data = keys_[key];
    if (!data)
        data =
            engine::SkeletonData::load(directory + "skeleton.skel", directory + "skeleton.atlas");
    return data ? engine::Skeleton::create(data) : nullptr;
}

engine::Skeleton* SpineManager::addAnimation(engine::Node* parent, const std::string& directory,
                                             const std::string& animation, bool loop, int z) {
    engine::Skeleton* skeleton = getAnimation(directory);
    if (!skeleton) return nullptr;
    parent->addChild(skeleton, z);
    skeleton->setAnimation(0, animation, loop);
    return skeleton;
}

engine::Skeleton* SpineManager::addAnimation(engine::Node* parent, const std::string& directory) {
    engine::Skeleton* skeleton = getAnimation(directory);
    if (!skeleton) return nullptr;
    // Uses the parent's size at this moment, so that has to be set beforehand.
    skeleton->setPosition(parent->size().width / 2, parent->size().height / 2);
    parent->addChild(skeleton);
    return skeleton;
}

void SpineManager::removeAnimation(const std::string& directory) {
    // For a directory that is not held, the texture cache is left alone.
    if (directories_.erase(directory)) engine::TextureCache::instance().remove(directory);
}

void SpineManager::initalize() {
    // The textures go first, because the map's keys are needed to name them.
    for (const auto& [directory, data] : directories_)
        engine::TextureCache::instance().remove(directory);
    directories_.clear();
}

engine::SkeletonData* SpineMaker::getSkeletonData(const std::string& directory) {
    auto& data = data_[directory];
    if (!data)
        data = engine::SkeletonData::loadJson(directory + "skeleton.json",
                                              directory + "skeleton.atlas");
    return data;
}

engine::Skeleton* SpineMaker::getSkeletonRenderer(const std::string& directory) {
    auto& renderer = renderers_[directory];
    if (!renderer) renderer = engine::Skeleton::create(getSkeletonData(directory));
    return renderer;
}

// Empties the data only: figures already made stay in renderers_, and getSkeletonRenderer() goes
// on returning them.
void SpineMaker::cleanupCache() {
    data_.clear();
}
