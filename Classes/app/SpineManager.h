#pragma once

#include <string>
#include <unordered_map>

#include "data/Singleton.h"
#include "engine/skeleton/Skeleton.h"

// Moving figures by the directory they lie in ("res/local/spine/loading/"). The files are read
// once; a figure is light and shares them. A missing directory gives null: use `addAnimation` where
// that must not matter.
class SpineManager : public Singleton<SpineManager> {
public:
    engine::Skeleton* getAnimation(const std::string& directory);
    // Kept under a number as long as the game runs; the first directory given for it holds.
    engine::Skeleton* getAnimation(int key, const std::string& directory);
    void createAnimation(const std::string& directory);
    void removeAnimation(const std::string& directory);
    // Forgets every directory; the login scene starts with it.
    void initalize();

    // Adds a figure to a node and plays an animation; null, and nothing added, when the files are
    // missing.
    engine::Skeleton* addAnimation(engine::Node* parent, const std::string& directory,
                                   const std::string& animation, bool loop, int z = 0);
    // In the node's middle, and at rest until something plays: what answers a press.
    engine::Skeleton* addAnimation(engine::Node* parent, const std::string& directory);

private:
    friend Singleton;
    SpineManager() = default;
    std::unordered_map<std::string, engine::Ref<engine::SkeletonData>> directories_;
    std::unordered_map<int, engine::Ref<engine::SkeletonData>> keys_;
};

// The same for figures stored as JSON: one node for each directory.
class SpineMaker {
public:
    engine::SkeletonData* getSkeletonData(const std::string& directory);
    engine::Skeleton* getSkeletonRenderer(const std::string& directory);
    void cleanupCache();

private:
    std::unordered_map<std::string, engine::Ref<engine::SkeletonData>> data_;
    std::unordered_map<std::string, engine::Ref<engine::Skeleton>> renderers_;
};
