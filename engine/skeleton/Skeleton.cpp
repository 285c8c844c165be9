/*
 * Plays keyframed animations on a tree of bones and draws the pictures that hang on them. Time and
 * pose go separate ways: advance() moves the clocks of the tracks and calls the listeners, while
 * settle() works out the pose when a bone, a slot or the drawing asks for it. It lays the moved
 * tracks over the bones and then places each bone through its parent. Figures share the
 * SkeletonData and keep their own state in Playing. Whoever reads a bone or sets an attachment
 * settles first, or the value would be stale or overwritten by a pending pose.
 */
#include "engine/skeleton/Skeleton.h"

#include <algorithm>
#include <cmath>
#include <utility>

#include "engine/base/Log.h"
#include "engine/draw/Canvas.h"
#include "engine/scene/Component.h"
#include "engine/skeleton/SkeletonData.h"

namespace engine {

namespace {

using Parts = SkeletonData::Parts;

// Frame times are rounded: what is this near has come.
constexpr double kHair = 1e-5;
constexpr float kFastest = 100;

float blend(float from, float to, float share) {
    return from + (to - from) * share;
}

// How far a moment lies between two keys, by the way of the first.
template <class Key>
float shareOf(const Key& from, const Key& to, float time) {
    // A jump holds the first key's value until the next key comes. The time check covers the last
    // key, which callers pass as both `from` and `to`, and two keys at one moment, where the
    // division would be by zero.
    if (from.way == Parts::Way::Jump || to.time <= from.time) return 0;
    const float t = (time - from.time) / (to.time - from.time);
    // Smooth starts and ends slowly: a quarter of the way gives 0.0625 * 2.5 = 0.156, half gives
    // 0.5.
    return from.way == Parts::Way::Smooth ? t * t * (3 - 2 * t) : t;
}

// The last key at or before a moment, or the first one.
template <class Key>
std::size_t keyAt(const std::vector<Key>& keys, float time) {
    // Needs keys sorted by time. With keys at 0, 1, 1 and 2, the moment 1 finds index 3 as the
    // first later key and returns 2, the second of the twins. An empty list returns 0 as well, so
    // callers must not index one.
    const auto later = std::upper_bound(keys.begin(), keys.end(), time,
                                        [](float t, const Key& key) { return t < key.time; });
    return later == keys.begin() ? 0 : static_cast<std::size_t>(later - keys.begin()) - 1;
}

}  // namespace

struct Skeleton::Playing {
    struct Bone final : SkeletonBone {
        Playing* figure = nullptr;
        Parts::Pose pose;
        Transform world;
        float ownScaleX = 1;  // set by code, on top of the animation's

        Vec2 position() const override {
            figure->settle();
            return {pose.x, pose.y};
        }
        Vec2 worldPosition() const override {
            figure->settle();
            return {world.tx, world.ty};
        }
        float scaleX() const override {
            figure->settle();
            return pose.scaleX * ownScaleX;
        }
        void setScaleX(float scale) override {
            figure->settle();
            // Kept as a factor, so the animation goes on scaling: where it has 0.5, a wish of 1
            // stores 2, and when it reaches 0.8 the bone shows 1.6. At an animated scale of 0
            // there is nothing to divide by, and the factor is 1.
            ownScaleX = pose.scaleX != 0 ? scale / pose.scaleX : 1;
            figure->isSettled = false;
        }
    };
    struct Slot {
        int attachment = -1;
        bool byAnimation = false;  // who chose the attachment
        float opacity = 1;
        const Parts::Attachment* shown = nullptr;  // by the skin that is worn
    };
    struct Track {
        const Parts::Animation* animation = nullptr;
        double time = 0;
        std::size_t nextEvent = 0;
        bool loops = false, over = false;
        bool moved = false;  // since its pose was taken
        int run = 0;         // a new one with each start
    };

    Ref<SkeletonData> data;
    Ref<ShaderProgram> shader;
    // Sized in init() and left at that: bone() gives out pointers into it, which growing would
    // break.
    std::vector<Bone> bones;
    std::vector<Slot> slots;
    std::vector<Track> tracks;
    bool isSettled = true;  // or somebody who looks has to wait until the bones are placed
    int skin = 0;
    int runs = 0;
    float timeScale = 1;
    Call started, completed;
    EventCall event;

    const Parts& parts() const { return *data->parts_; }

    // Looks for the slot's picture in the worn skin, then in the default one at index 0. `shown`
    // is a stored result, so this has to run after each change of attachment or skin; it stays
    // null when neither skin has the name.
    void wear(std::size_t slot) {
        Slot& s = slots[slot];
        const auto& skins = parts().skins;
        s.shown = nullptr;
        if (s.attachment < 0) return;
        s.shown = skins[static_cast<std::size_t>(skin)].find(slot, s.attachment);
        if (!s.shown) s.shown = skins[0].find(slot, s.attachment);
    }

    void setAttachment(std::size_t slot, int name) {
        if (slots[slot].attachment == name) return;
        slots[slot].attachment = name;
        wear(slot);
    }

    void slotsToSetup() {
        for (std::size_t i = 0; i < slots.size(); ++i) {
            setAttachment(i, parts().slots[i].attachment);
            slots[i].opacity = parts().slots[i].opacity;
            slots[i].byAnimation = false;
        }
    }

    // An animation begins from rest, not from where another one left off. What code has chosen
    // stays: a weapon, a bone's own scale.
    void rest() {
        for (std::size_t i = 0; i < bones.size(); ++i) bones[i].pose = parts().bones[i].rest;
        for (std::size_t i = 0; i < slots.size(); ++i) {
            slots[i].opacity = parts().slots[i].opacity;
            if (std::exchange(slots[i].byAnimation, false))
                setAttachment(i, parts().slots[i].attachment);
        }
    }

    // Starts from the rest pose, not the current one, so taking a pose twice changes nothing.
    // Bones and slots without a line in this animation keep what they had, which lets several
    // tracks move different parts.
    void pose(const Track& track) {
        const float time = static_cast<float>(track.time);
        for (const auto& line : track.animation->bones) {
            const std::size_t at = keyAt(line.keys, time);
            const Parts::BoneKey& from = line.keys[at];
            const Parts::BoneKey& to = line.keys[std::min(at + 1, line.keys.size() - 1)];
            // Before the first key keyAt() still returns that key; raising the time to it gives a
            // share of 0 instead of a negative one.
            const float share = shareOf(from, to, std::max(time, from.time));
            const Parts::Pose& rest = parts().bones[static_cast<std::size_t>(line.of)].rest;
            Parts::Pose& pose = bones[static_cast<std::size_t>(line.of)].pose;
            // Keys hold differences from rest: places and angles are added, scales multiplied. A
            // rest angle of 30 with keys 0 and 90 gives 75 halfway; a rest scale of 2 with keys 1
            // and 1.5 gives 2.5.
            pose.x = rest.x + blend(from.pose.x, to.pose.x, share);
            pose.y = rest.y + blend(from.pose.y, to.pose.y, share);
            pose.rotation = rest.rotation + blend(from.pose.rotation, to.pose.rotation, share);
            pose.scaleX = rest.scaleX * blend(from.pose.scaleX, to.pose.scaleX, share);
            pose.scaleY = rest.scaleY * blend(from.pose.scaleY, to.pose.scaleY, share);
        }
        for (const auto& line : track.animation->slots) {
            const std::size_t at = keyAt(line.keys, time);
            const Parts::SlotKey& from = line.keys[at];
            const Parts::SlotKey& to = line.keys[std::min(at + 1, line.keys.size() - 1)];
            const auto slot = static_cast<std::size_t>(line.of);
            // A key may change just the opacity. The attachment then comes from the nearest
            // earlier key that names one; if there is none, the slot keeps what it shows.
            std::size_t chosen = at;
            while (chosen > 0 && line.keys[chosen].attachment == Parts::kSame) --chosen;
            if (line.keys[chosen].attachment != Parts::kSame) {
                setAttachment(slot, line.keys[chosen].attachment);
                slots[slot].byAnimation = true;
            }
            slots[slot].opacity =
                blend(from.opacity, to.opacity, shareOf(from, to, std::max(time, from.time)));
        }
    }

    // One pass is enough because a parent stands before its children, an order the reader of the
    // file insists on. A scale set by code reaches the children through `world`.
    void placeBones() {
        for (std::size_t i = 0; i < bones.size(); ++i) {
            Bone& bone = bones[i];
            const float angle = bone.pose.rotation * 0.017453292519943295f;
            const float cosine = std::cos(angle), sine = std::sin(angle);
            const float x = bone.pose.scaleX * bone.ownScaleX, y = bone.pose.scaleY;
            const Transform own{cosine * x, -sine * x,   sine * y,
                                cosine * y, bone.pose.x, bone.pose.y};
            const int parent = parts().bones[i].parent;
            bone.world = parent < 0 ? own : bones[static_cast<std::size_t>(parent)].world * own;
        }
    }

    // Time goes on for every figure, but only one that is looked at takes its pose.
    void settle() {
        if (isSettled) return;
        isSettled = true;
        // In index order, so where two moved tracks share a bone the higher one wins. A track that
        // has not moved is not laid again; its result is still in the bones.
        for (Track& track : tracks)
            if (std::exchange(track.moved, false) && track.animation) pose(track);
        placeBones();
    }

    bool isPlaying() const {
        return std::any_of(tracks.begin(), tracks.end(),
                           [](const Track& track) { return track.animation && !track.over; });
    }

    Track& track(int index) {
        // Indexes outside 0 to 15 are pulled in: -1 means 0, 20 means 15. Growing the list breaks
        // references to other tracks.
        const auto at = static_cast<std::size_t>(std::clamp(index, 0, 15));
        if (at >= tracks.size()) tracks.resize(at + 1);
        return tracks[at];
    }
};

Skeleton::Skeleton() : playing_(new Playing) {}
Skeleton::~Skeleton() {
    delete playing_;
}

Skeleton* Skeleton::create(SkeletonData* data) {
    return data ? engine::create<Skeleton>(data) : nullptr;
}

bool Skeleton::init(SkeletonData* data) {
    if (!data || !Node::init()) return false;
    playing_->data = data;
    playing_->bones.resize(playing_->parts().bones.size());
    for (Playing::Bone& bone : playing_->bones) bone.figure = playing_;
    playing_->slots.resize(playing_->parts().slots.size());
    poseToSetup();
    return true;
}

void Skeleton::onEnter() {
    // setAnimation() schedules just a running node; an animation set before that is picked up
    // here.
    if (playing_->isPlaying()) scheduleUpdate();
    Node::onEnter();
}

SkeletonData* Skeleton::data() const {
    return playing_->data;
}

// --- what it plays ---

bool Skeleton::setAnimation(int track, std::string_view name, bool loop) {
    Playing& p = *playing_;
    const int index = Parts::indexOf(p.parts().animations, name);
    if (index < 0) {
        log::error("A figure has no animation \"%s\": whoever waits for its end waits for ever",
                   std::string(name).c_str());
        return false;
    }
    Playing::Track& t = p.track(track);
    // The new run number tells an advance() under way that its animation was replaced.
    t = {&p.parts().animations[static_cast<std::size_t>(index)], 0, 0, loop, false, true, ++p.runs};
    p.rest();
    // rest() has wiped the pose of the whole figure, so the other tracks, finished ones included,
    // must be laid again too.
    for (Playing::Track& each : p.tracks) each.moved = true;
    p.isSettled = false;
    if (isRunning()) scheduleUpdate();
    // The listener may drop the last reference to the figure or replace itself, so figure and call
    // are both held until it returns.
    Ref<Skeleton> alive(this);
    if (const Call started = p.started) started(track, t.animation->name);
    return true;
}

std::string Skeleton::currentAnimation(int track) const {
    const auto& tracks = playing_->tracks;
    if (track < 0 || static_cast<std::size_t>(track) >= tracks.size()) return "";
    const auto* animation = tracks[static_cast<std::size_t>(track)].animation;
    return animation ? animation->name : "";
}

std::vector<std::string> Skeleton::animations() const {
    return playing_->data->animations();
}

void Skeleton::clearTrack(int track) {
    // Takes the pose reached so far before the track is forgotten, so the figure stays as it
    // stood.
    playing_->settle();
    if (track >= 0 && static_cast<std::size_t>(track) < playing_->tracks.size())
        playing_->tracks[static_cast<std::size_t>(track)] = {};
}

void Skeleton::clearTracks() {
    playing_->settle();
    for (Playing::Track& track : playing_->tracks) track = {};
}

void Skeleton::update(float dt) {
    Node::update(dt);
    advance(dt);
    // The schedule ends when nothing plays and no component hangs on the node; setAnimation() and
    // onEnter() start it again.
    if (!playing_->isPlaying() && components().empty()) unscheduleUpdate();
}

// A loop of length 1 that stands at 0.9 and gets 0.25 comes to 1.15: its remaining events fire,
// the time turns to 0.15, the completion is called, and the events up to 0.15 of the new round
// follow. A long step may go round several times.
void Skeleton::advance(float seconds) {
    Playing& p = *playing_;
    Ref<Skeleton> alive(this);
    const int lastRun = p.runs;  // what a listener starts now begins with the next step
    // By index, and looked up anew after every call: listeners start and clear animations.
    for (std::size_t i = 0; i < p.tracks.size(); ++i) {
        if (!p.tracks[i].animation || p.tracks[i].over || p.tracks[i].run > lastRun) continue;
        const int run = p.tracks[i].run;
        // False as soon as a listener has restarted or cleared this track. It is asked after each
        // call, since the rest of the round then belongs to an animation that is gone.
        const auto goesOn = [&] { return p.tracks[i].run == run && p.tracks[i].animation; };
        const Parts::Animation& animation = *p.tracks[i].animation;
        p.tracks[i].time += static_cast<double>(seconds) * p.timeScale;
        p.tracks[i].moved = true;
        p.isSettled = false;
        while (goesOn()) {
            while (goesOn() && p.tracks[i].nextEvent < animation.events.size() &&
                   animation.events[p.tracks[i].nextEvent].time <= p.tracks[i].time + kHair) {
                // The index moves on before the call, so a listener that advances the figure
                // itself does not get this event twice.
                const SkeletonEvent event = animation.events[p.tracks[i].nextEvent++].event;
                if (const EventCall call = p.event) call(static_cast<int>(i), event);
            }
            if (!goesOn() || p.tracks[i].time + kHair < animation.duration) break;
            if (p.tracks[i].loops) {
                // Wound back before the call, so the listener meets the new round. An end reached
                // within kHair leaves a difference just below zero, which max() lifts to 0.
                p.tracks[i].nextEvent = 0;
                p.tracks[i].time = animation.duration > 0
                                       ? std::max(0.0, p.tracks[i].time - animation.duration)
                                       : 0;
            } else {
                p.tracks[i].time = animation.duration;
                p.tracks[i].over = true;
                p.settle();  // what other tracks move later goes on top
            }
            if (const Call call = p.completed) call(static_cast<int>(i), animation.name);
            // A looping animation of length 0 completes once per step; without the last check it
            // would go round for ever.
            if (!goesOn() || p.tracks[i].over || animation.duration <= 0) break;
        }
    }
}

void Skeleton::setTimeScale(float scale) {
    // Zero, negative and not-a-number stop the clock, as none of them is greater than 0; 250
    // becomes 100.
    playing_->timeScale = scale > 0 ? std::min(scale, kFastest) : 0;
}
float Skeleton::timeScale() const {
    return playing_->timeScale;
}
void Skeleton::setStartListener(Call call) {
    playing_->started = std::move(call);
}
void Skeleton::setCompleteListener(Call call) {
    playing_->completed = std::move(call);
}
void Skeleton::setEventListener(EventCall call) {
    playing_->event = std::move(call);
}

// --- what it looks like ---

void Skeleton::poseToSetup() {
    Playing& p = *playing_;
    // Uses up the pending moves of the tracks, or the next settle() would lay them over the setup.
    // A track that plays on takes hold again with its next step.
    p.settle();
    for (std::size_t i = 0; i < p.bones.size(); ++i) {
        p.bones[i].pose = p.parts().bones[i].rest;
        p.bones[i].ownScaleX = 1;
    }
    p.slotsToSetup();
    p.placeBones();
}

void Skeleton::slotsToSetup() {
    playing_->settle();
    playing_->slotsToSetup();
}

void Skeleton::setSkin(std::string_view name) {
    Playing& p = *playing_;
    const int skin = Parts::indexOf(p.parts().skins, name);
    if (skin < 0 || skin == p.skin) return;
    p.skin = skin;
    // Slots keep the names of their attachments; the pictures behind them change.
    for (std::size_t i = 0; i < p.slots.size(); ++i) p.wear(i);
}

void Skeleton::setAttachment(std::string_view slot, std::string_view attachment) {
    Playing& p = *playing_;
    const int index = Parts::indexOf(p.parts().slots, slot);
    const int name = attachment.empty() ? -1 : p.parts().nameIndex(attachment);
    if (index < 0 || (name < 0 && !attachment.empty())) return;
    playing_->settle();
    p.setAttachment(static_cast<std::size_t>(index), name);
    // Without the mark rest() leaves this choice alone when another animation starts. An animation
    // with keys for the slot can still change it.
    p.slots[static_cast<std::size_t>(index)].byAnimation = false;
}

std::string Skeleton::attachment(std::string_view slot) const {
    playing_->settle();
    const Playing& p = *playing_;
    const int index = Parts::indexOf(p.parts().slots, slot);
    const int name = index < 0 ? -1 : p.slots[static_cast<std::size_t>(index)].attachment;
    return name < 0 ? "" : p.parts().names[static_cast<std::size_t>(name)];
}

SkeletonBone* Skeleton::bone(std::string_view name) const {
    const int index = Parts::indexOf(playing_->parts().bones, name);
    return index < 0 ? nullptr : &playing_->bones[static_cast<std::size_t>(index)];
}

void Skeleton::setShader(ShaderProgram* program) {
    playing_->shader = program;
}

void Skeleton::draw(Canvas& canvas, const Transform& toWorld) {
    // In a mask the figure's own opacity is left out, while that of a slot still counts below. A
    // figure at 0 leaves before settle(), so its pose is not worked out.
    const float opacity = canvas.isDrawingMask() ? 255 : displayedOpacity();
    if (opacity == 0) return;
    playing_->settle();
    const Playing& p = *playing_;
    const Color3 color = displayedColor();
    for (std::size_t i = 0; i < p.slots.size(); ++i) {
        const Playing::Slot& slot = p.slots[i];
        if (!slot.shown || !slot.shown->frame || slot.opacity <= 0) continue;
        const Parts::Slot& rest = p.parts().slots[i];
        const SpriteFrame& frame = *slot.shown->frame;
        const Transform place =
            toWorld * p.bones[static_cast<std::size_t>(rest.bone)].world * slot.shown->place;

        // The frame as it lies in its sheet; its own box is the trimmed one, around the middle.
        const Size whole = frame.texture()->sizeInPixels();
        const Rect& pixels = frame.pixels();
        // Points per pixel: a sheet 1024 pixels wide that measures 512 points gives 0.5, so a
        // frame of 100 pixels reaches 25 points to each side of its middle.
        const float perPixel = frame.texture()->size().width / whole.width;
        const float w = pixels.size.width * perPixel / 2, h = pixels.size.height * perPixel / 2;
        const Vec2 middle = frame.offset();
        // A rotated frame lies on its side: 100 by 40 takes up 40 across and 100 down.
        const Size cut =
            frame.isRotated() ? Size{pixels.size.height, pixels.size.width} : pixels.size;
        const float u0 = pixels.minX() / whole.width, v0 = pixels.minY() / whole.height;
        const float u1 = u0 + cut.width / whole.width, v1 = v0 + cut.height / whole.height;
        // Corners go lower left, lower right, upper left, upper right, and v grows downwards. A
        // rotated frame lies turned clockwise, so the picture's left to right runs down the sheet.
        const Vec2 uv[4] = {frame.isRotated() ? Vec2{u0, v0} : Vec2{u0, v1},
                            frame.isRotated() ? Vec2{u0, v1} : Vec2{u1, v1},
                            frame.isRotated() ? Vec2{u1, v0} : Vec2{u0, v0},
                            frame.isRotated() ? Vec2{u1, v1} : Vec2{u1, v0}};
        const Color3 tint = slot.shown->tint;
        // Colour and tint multiply: 200 and 128 give 200 * 128 / 255 = 100. An opacity of 200 on a
        // half faded slot gives 100 too.
        const Color4 shade(static_cast<uint8_t>(color.r * tint.r / 255),
                           static_cast<uint8_t>(color.g * tint.g / 255),
                           static_cast<uint8_t>(color.b * tint.b / 255),
                           static_cast<uint8_t>(opacity * std::clamp(slot.opacity, 0.f, 1.f)));
        const Canvas::Corner corners[4] = {{place.apply(middle + Vec2{-w, -h}), uv[0], shade},
                                           {place.apply(middle + Vec2{w, -h}), uv[1], shade},
                                           {place.apply(middle + Vec2{-w, h}), uv[2], shade},
                                           {place.apply(middle + Vec2{w, h}), uv[3], shade}};
        canvas.quad(frame.texture(), corners,
                    rest.additive ? Canvas::Blend::Additive : Canvas::Blend::Normal, p.shader);
    }
}

std::string Skeleton::describe() const {
    std::string line = Node::describe();
    // Finished animations are listed too, as their tracks keep them until cleared or restarted.
    for (int i = 0; i < static_cast<int>(playing_->tracks.size()); ++i)
        if (const std::string name = currentAnimation(i); !name.empty()) line += " " + name;
    return line;
}

}  // namespace engine
