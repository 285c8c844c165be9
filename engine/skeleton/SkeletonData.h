/*
 * Holds a skeleton's rest pose, skins and keyed animations as flat lists that refer to each other
 * by index: a slot to its bone, an attachment to its slot and to an entry of `names`. Here -1
 * means none, both for a bone's parent and for a failed search. Searches by string go through
 * indexOf and nameIndex, while a skin's find works on plain indices.
 */
#pragma once

#include <memory>
#include <unordered_map>

#include "engine/draw/Textures.h"
#include "engine/skeleton/Skeleton.h"

namespace engine {

// What a file says, with every name resolved. Names that figures are asked for by code stay.
struct SkeletonData::Parts {
    enum class Way : uint8_t { Straight, Smooth, Jump };

    struct Pose {
        float x = 0, y = 0, rotation = 0, scaleX = 1, scaleY = 1;
    };
    struct Bone {
        std::string name;
        int parent = -1;
        Pose rest;
    };
    struct Slot {
        std::string name;
        int bone = 0;
        int attachment = -1;  // an index of `names`
        bool additive = false;
        float opacity = 1;
    };
    struct Attachment {
        int slot = 0, name = 0;
        Ref<SpriteFrame> frame;
        Transform place;
        Color3 tint;
    };
    struct Skin {
        std::string name;
        std::vector<Attachment> attachments;  // by slot
        // Slot s owns the attachments from ends[s - 1] up to but not including ends[s]; slot 0
        // starts at 0. With ends {2, 2, 5}, slot 1 has none and slot 2 has 2, 3 and 4.
        std::vector<std::size_t> ends;        // of each slot's own
        const Attachment* find(std::size_t slot, int name) const {
            // A skin may end before the last slot; such a slot has nothing in it.
            if (slot >= ends.size()) return nullptr;
            for (std::size_t i = slot == 0 ? 0 : ends[slot - 1]; i < ends[slot]; ++i)
                if (attachments[i].name == name) return &attachments[i];
            return nullptr;
        }
        void sort(std::size_t slots);
    };
    struct BoneKey {
        float time = 0;
        Pose pose;
        Way way = Way::Smooth;
    };
    struct SlotKey {
        float time = 0;
        int attachment = kSame;
        float opacity = 1;
        Way way = Way::Smooth;
    };
    // Differs from every index and from the -1 of a failed search, so a key that sets no
    // attachment can be told from one that holds -1.
    static constexpr int kSame = -2;
    template <class Key>
    struct Track {
        int of = 0;  // the bone or slot
        std::vector<Key> keys;
    };
    struct Event {
        float time = 0;
        SkeletonEvent event;
    };
    struct Animation {
        std::string name;
        float duration = 0;
        std::vector<Track<BoneKey>> bones;
        std::vector<Track<SlotKey>> slots;
        std::vector<Event> events;  // by time
    };

    Size size;
    std::vector<Bone> bones;  // a parent stands before its children
    std::vector<Slot> slots;
    std::vector<Skin> skins;  // the default one is the first
    std::vector<Animation> animations;
    std::vector<std::string> names;  // of attachments

    template <class List>
    static int indexOf(const List& list, std::string_view name) {
        // Of equal names the first one wins.
        for (std::size_t i = 0; i < list.size(); ++i)
            if (list[i].name == name) return static_cast<int>(i);
        return -1;
    }
    int nameIndex(std::string_view name) const {
        for (std::size_t i = 0; i < names.size(); ++i)
            if (names[i] == name) return static_cast<int>(i);
        return -1;
    }
};

}  // namespace engine
