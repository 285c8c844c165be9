/*
 * Turns a skeleton file, binary or JSON, into the lists of bones, slots, skins and animations that
 * figures play from. Both ways of loading meet in make(), which checks the buffer and lets Reader
 * copy it; JSON is first brought into the same binary form with the help of the schema. Reader
 * takes bones, slots, skins and animations in that order, because names are looked up among the
 * entries already read. A name that is not found there ends the load with null and a log entry,
 * while a missing picture just leaves a warning.
 */
#include "engine/skeleton/SkeletonData.h"

#include <flatbuffers/idl.h>

#include <algorithm>
#include <cmath>

#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/skeleton/SkeletonSchema.h"
#include "engine/skeleton/Skeleton_generated.h"

namespace engine {

namespace {

using Parts = SkeletonData::Parts;

constexpr std::size_t kMaxBytes = 4 << 20;
constexpr int kMaxDepth = 16;
constexpr int kMaxTables = 200000;
constexpr float kLongest = 600, kShortest = 0.001f;  // seconds of one animation

// Damaged files may hold any bits.
float number(float value, float limit = 100000) {
    // Not-a-number and infinity become 0; clamp alone would let not-a-number through.
    return std::isfinite(value) ? std::clamp(value, -limit, limit) : 0;
}

std::string text(const flatbuffers::String* value) {
    return value ? value->str() : std::string();
}

template <class Vector, class Use>
void each(const Vector* list, Use use) {
    if (!list) return;
    for (const auto* entry : *list) use(*entry);
}

template <class Entry>
Parts::Pose poseOf(const Entry& entry) {
    return {number(entry.x()), number(entry.y()), number(entry.rotation()), number(entry.scaleX()),
            number(entry.scaleY())};
}

// Whoever reads a key twice at one time meets the later one.
template <class Keys>
void sortByTime(Keys& keys) {
    // Stable, so entries at one time keep their file order: the search for a key relies on it to
    // find the later one, and events fire in it.
    std::stable_sort(keys.begin(), keys.end(),
                     [](const auto& a, const auto& b) { return a.time < b.time; });
}

class Reader {
public:
    Reader(Parts& parts, const std::string& path) : parts_(parts), path_(path) {}

    bool read(const skeleton::format::Figure& file, std::string_view atlas) {
        parts_.size = {number(file.width()), number(file.height())};
        each(file.bones(), [&](const auto& bone) {
            // A parent is found just among the bones already read, so a file that puts it after
            // its child is refused. This gives the order that placing the bones in one pass needs.
            const int parent = bone.parent() ? find(parts_.bones, bone.parent()) : -1;
            parts_.bones.push_back({text(bone.name()), parent, poseOf(bone)});
        });
        // A slot that names no bone hangs on the bone with its own name.
        each(file.slots(), [&](const auto& slot) {
            parts_.slots.push_back({text(slot.name()),
                                    find(parts_.bones, slot.bone() ? slot.bone() : slot.name()),
                                    slot.attachment() ? name(slot.attachment()) : -1,
                                    slot.additive(), number(slot.opacity())});
        });
        const std::vector<NamedFrame> frames = readPictures(atlas);
        // Goes in first, so index 0 exists even when the file has no skins; a skin called
        // "default" in the file adds to it.
        parts_.skins.push_back({"default", {}, {}});
        each(file.skins(), [&](const auto& skin) { readSkin(skin, frames); });
        for (Parts::Skin& skin : parts_.skins) skin.sort(parts_.slots.size());
        each(file.animations(), [&](const auto& animation) { readAnimation(animation); });
        return good_;
    }

private:
    static std::vector<NamedFrame> readPictures(std::string_view atlas) {
        const auto dot = atlas.rfind('.');
        // The picture is expected beside the atlas under the same name: "hero.atlas" gives
        // "hero.png".
        return readSheet(atlas, std::string(atlas.substr(0, dot)) + ".png");
    }

    template <class List>
    int find(const List& list, const flatbuffers::String* wanted) {
        const int index = Parts::indexOf(list, wanted->string_view());
        if (index < 0) {
            log::error("The figure %s names \"%s\", which it lacks", path_.c_str(),
                       wanted->c_str());
            // Reading goes on, so that one load logs the other missing names too; make() then
            // drops the result with its -1.
            good_ = false;
        }
        return index;
    }

    // Gives an attachment name one number, so slots and keys store and compare numbers instead of
    // text.
    int name(const flatbuffers::String* attachment) {
        const int known = parts_.nameIndex(attachment->string_view());
        if (known >= 0) return known;
        parts_.names.push_back(attachment->str());
        return static_cast<int>(parts_.names.size()) - 1;
    }

    void readSkin(const skeleton::format::Skin& skin, const std::vector<NamedFrame>& frames) {
        int index = Parts::indexOf(parts_.skins, skin.name()->string_view());
        if (index < 0) {
            index = static_cast<int>(parts_.skins.size());
            parts_.skins.push_back({skin.name()->str(), {}, {}});
        }
        each(skin.attachments(), [&](const auto& entry) {
            const auto* picture = entry.picture() ? entry.picture() : entry.name();
            const auto frame = std::find_if(
                frames.begin(), frames.end(),
                [file = picture->str() + ".png"](const auto& each) { return each.name == file; });
            // No reason to refuse the figure: the entry stays with a null frame, and drawing skips
            // it.
            if (frame == frames.end())
                log::warning("The figure %s has no picture \"%s\"", path_.c_str(),
                             picture->c_str());
            // Red, green and blue lie in the low 24 bits: 0xFF8000 gives 255, 128 and 0. The casts
            // cut off what is above.
            const uint32_t tint = entry.tint();
            parts_.skins[static_cast<std::size_t>(index)].attachments.push_back(
                {find(parts_.slots, entry.slot()),
                 name(entry.name()),
                 frame == frames.end() ? nullptr : frame->frame,
                 transformOf(poseOf(entry)),
                 {static_cast<uint8_t>(tint >> 16), static_cast<uint8_t>(tint >> 8),
                  static_cast<uint8_t>(tint)}});
        });
    }

    void readAnimation(const skeleton::format::Animation& animation) {
        Parts::Animation made;
        made.name = text(animation.name());
        made.duration = std::min(number(animation.duration()), kLongest);
        // A damaged length would make thousands of rounds of one frame.
        if (made.duration < kShortest) made.duration = 0;
        each(animation.bones(), [&](const auto& track) {
            Parts::Track<Parts::BoneKey> keys{find(parts_.bones, track.bone()), {}};
            each(track.keys(), [&](const auto& key) {
                keys.keys.push_back({number(key.time()), poseOf(key), way(key.way())});
            });
            sortByTime(keys.keys);
            // Posing indexes the keys without asking whether there are any, so an empty line must
            // not get through.
            if (!keys.keys.empty()) made.bones.push_back(std::move(keys));
        });
        each(animation.slots(), [&](const auto& track) {
            Parts::Track<Parts::SlotKey> keys{find(parts_.slots, track.slot()), {}};
            each(track.keys(), [&](const auto& key) {
                // Three cases: a key without attachment leaves the slot as it is, an empty name
                // clears it, another name is put on.
                int attachment = Parts::kSame;
                if (key.attachment())
                    attachment = key.attachment()->size() == 0 ? -1 : name(key.attachment());
                keys.keys.push_back(
                    {number(key.time()), attachment, number(key.opacity()), way(key.way())});
            });
            sortByTime(keys.keys);
            if (!keys.keys.empty()) made.slots.push_back(std::move(keys));
        });
        each(animation.events(), [&](const auto& event) {
            // An event after the end is moved onto it, so that it still fires before the
            // completion: 2.1 in an animation of 2 becomes 2. Sorting has to wait until the times
            // are clamped.
            made.events.push_back(
                {std::clamp(number(event.time()), 0.f, made.duration),
                 {text(event.name()), event.number(), number(event.real()), text(event.text())}});
        });
        sortByTime(made.events);
        parts_.animations.push_back(std::move(made));
    }

    static Parts::Way way(skeleton::format::Way way) {
        // Goes by number, so both enums have to count their ways alike; a number above 2 is taken
        // as 2.
        return static_cast<Parts::Way>(std::min(static_cast<int>(way), 2));
    }

    // Builds the same matrix as the placing of bones in Skeleton.cpp. The two have to turn the
    // same way, or pictures would lean against their bones.
    static Transform transformOf(const Parts::Pose& pose) {
        const float angle = pose.rotation * 0.017453292519943295f;
        const float cosine = std::cos(angle), sine = std::sin(angle);
        return {cosine * pose.scaleX,
                -sine * pose.scaleX,
                sine * pose.scaleY,
                cosine * pose.scaleY,
                pose.x,
                pose.y};
    }

    Parts& parts_;
    const std::string& path_;
    bool good_ = true;
};

}  // namespace

SkeletonData::SkeletonData() : parts_(new Parts) {}
SkeletonData::~SkeletonData() {
    delete parts_;
}

SkeletonData* SkeletonData::make(const std::vector<uint8_t>& bytes, const std::string& path,
                                 std::string_view atlasFile) {
    flatbuffers::Verifier verifier(bytes.data(), bytes.size(), kMaxDepth, kMaxTables);
    // The accessors that Reader uses follow the offsets in the buffer without checking them, so
    // the verifier has to come first.
    if (bytes.size() > kMaxBytes || !skeleton::format::VerifyFigureBuffer(verifier)) {
        log::error("The figure %s is damaged", path.c_str());
        return nullptr;
    }
    auto* data = engine::create<SkeletonData>();
    const auto* figure = skeleton::format::GetFigure(bytes.data());
    // The reader copies texts and numbers, so the bytes may go once this returns.
    return Reader(*data->parts_, path).read(*figure, atlasFile) ? data : nullptr;
}

SkeletonData* SkeletonData::load(std::string_view skeletonFile, std::string_view atlasFile) {
    const std::string path(skeletonFile);
    const std::vector<uint8_t> bytes = files::readBytes(skeletonFile);
    if (bytes.empty()) {
        log::error("The figure %s is missing or empty", path.c_str());
        return nullptr;
    }
    return make(bytes, path, atlasFile);
}

SkeletonData* SkeletonData::loadJson(std::string_view jsonFile, std::string_view atlasFile) {
    const std::string path(jsonFile);
    const std::string json = files::readText(jsonFile);
    flatbuffers::IDLOptions options;
    options.strict_json = false;
    options.skip_unexpected_fields_in_json = true;
    flatbuffers::Parser parser(options);
    // The schema has to be parsed first, as it tells the parser which type the JSON is to fill.
    if (json.empty() || !parser.Parse(kSkeletonSchema) || !parser.Parse(json.c_str())) {
        log::error("The figure %s cannot be read: %s", path.c_str(),
                   json.empty() ? "it is missing or empty" : parser.error_.c_str());
        return nullptr;
    }
    const uint8_t* begin = parser.builder_.GetBufferPointer();
    return make({begin, begin + parser.builder_.GetSize()}, path, atlasFile);
}

Size SkeletonData::size() const {
    return parts_->size;
}

std::vector<std::string> SkeletonData::animations() const {
    std::vector<std::string> names;
    for (const auto& animation : parts_->animations) names.push_back(animation.name);
    return names;
}

void SkeletonData::Parts::Skin::sort(std::size_t slots) {
    // ends[slot] is one past the slot's last attachment, so its entries begin where the slot
    // before ends. Attachments in slots 0, 2 and 2 of four give 1, 1, 3, 3: slots 1 and 3 are
    // empty.
    std::ranges::stable_sort(attachments, {}, &Attachment::slot);
    ends.assign(slots, 0);
    std::size_t end = 0;
    for (std::size_t slot = 0; slot < slots; ++slot) {
        while (end < attachments.size() && attachments[end].slot <= static_cast<int>(slot)) ++end;
        ends[slot] = end;
    }
}

std::vector<std::string> SkeletonData::skins() const {
    std::vector<std::string> names;
    for (const auto& skin : parts_->skins) names.push_back(skin.name);
    return names;
}

float SkeletonData::duration(std::string_view animation) const {
    const int index = Parts::indexOf(parts_->animations, animation);
    // The length as it is played, within the limits set on reading: 900 seconds in the file are
    // 600 here.
    return index < 0 ? 0 : parts_->animations[static_cast<std::size_t>(index)].duration;
}

}  // namespace engine
