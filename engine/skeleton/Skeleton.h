#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/Node.h"

namespace engine {

class ShaderProgram;

// What a skeleton is made of, shared by all its nodes: bones, slots, skins, and animations in file
// order with their durations and events. From a folder's "skeleton.skel" and "skeleton.atlas".
class SkeletonData : public Object {
public:
    static SkeletonData* load(std::string_view skeletonFile,
                              std::string_view atlasFile);  // null, logged
    static SkeletonData* loadJson(std::string_view jsonFile, std::string_view atlasFile);
    Size size() const;
    std::vector<std::string> animations() const;
    std::vector<std::string> skins() const;            // the default one first
    float duration(std::string_view animation) const;  // 0 when unknown

    struct Parts;

protected:
    SkeletonData();
    ~SkeletonData() override;
    template <class T, class... Arguments>
    friend T* create(Arguments&&...);

private:
    friend class Skeleton;
    bool init() { return true; }
    static SkeletonData* make(const std::vector<uint8_t>& bytes, const std::string& path,
                              std::string_view atlasFile);
    Parts* parts_;
};

struct SkeletonEvent {
    std::string name;
    int number = 0;
    float real = 0;
    std::string text;
};

// A bone as of the last update, in the skeleton's own space; the scale may be changed.
class SkeletonBone {
public:
    virtual Vec2 position() const = 0;       // in its parent bone's space
    virtual Vec2 worldPosition() const = 0;  // in the node's space
    virtual float scaleX() const = 0;
    virtual void setScaleX(float scale) = 0;

protected:
    ~SkeletonBone() = default;
};

// A moving figure. The game's clock hangs on it: "complete" fires at the end of an animation and at
// every loop end, never for one that was replaced or cleared; all events up to the current time
// fire first, once each, in time order. A missing animation plays nothing and never completes
// (logged).
class Skeleton : public Node {
public:
    using Call = std::function<void(int track, const std::string& animation)>;
    using EventCall = std::function<void(int track, const SkeletonEvent& event)>;

    static Skeleton* create(SkeletonData* data);  // null without data
    bool init(SkeletonData* data);
    using Node::init;
    SkeletonData* data() const;

    // Restarts even the same animation. False when there is none of that name.
    bool setAnimation(int track, std::string_view name, bool loop);
    std::string currentAnimation(int track = 0) const;
    std::vector<std::string> animations() const;
    void clearTrack(int track);
    void clearTracks();
    void poseToSetup();
    void slotsToSetup();
    void setSkin(std::string_view name);
    void setAttachment(std::string_view slot, std::string_view attachment);
    std::string attachment(std::string_view slot) const;  // "" when there is none
    SkeletonBone* bone(std::string_view name) const;      // null when unknown
    void setTimeScale(float scale);                       // 0 to 100
    float timeScale() const;
    void advance(float seconds);  // by hand

    // One of each kind: a new one replaces the old.
    void setStartListener(Call call);
    void setCompleteListener(Call call);
    void setEventListener(EventCall call);

    void setShader(ShaderProgram* program) override;
    void setTint(Color3 color) { setColor(color); }
    void update(float dt) override;
    void onEnter() override;
    void draw(Canvas& canvas, const Transform& toWorld) override;
    std::string describe() const override;

protected:
    Skeleton();
    ~Skeleton() override;
    template <class T, class... Arguments>
    friend T* create(Arguments&&...);

private:
    struct Playing;
    Playing* playing_;
};

}  // namespace engine
