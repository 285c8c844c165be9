#include "engine/draw/Textures.h"

#include <unordered_map>

#include "engine/app/Director.h"
#include "engine/base/Log.h"
#include "engine/draw/Pixels.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

// Names are looked up as they come, without a copy.
struct TextHash {
    using is_transparent = void;
    size_t operator()(std::string_view text) const { return std::hash<std::string_view>()(text); }
};
template <class T>
using ByName = std::unordered_map<std::string, T, TextHash, std::equal_to<>>;

Size inPoints(Size pixels) {
    const float factor = Director::instance().contentScaleFactor();
    return factor > 0 ? Size{pixels.width / factor, pixels.height / factor} : pixels;
}

// "dir/sheet.plist" -> "dir/sheet.png"
std::string pictureOf(std::string_view plist) {
    const size_t dot = plist.rfind('.');
    return std::string(plist.substr(0, dot)) + ".png";
}

}  // namespace

Size Texture::size() const {
    return inPoints(sizeInPixels());
}

bool SpriteFrame::init(Texture* texture, const Rect& pixels, bool rotated) {
    texture_ = texture;
    pixels_ = pixels;
    rotated_ = rotated;
    untrimmed_ = pixels.size;
    return texture != nullptr;
}

Size SpriteFrame::size() const {
    return inPoints(untrimmed_);
}

Vec2 SpriteFrame::offset() const {
    const Size shift = inPoints({offset_.x, offset_.y});
    return {shift.width, shift.height};
}

void SpriteFrame::setUntrimmed(Size pixels, Vec2 offset) {
    untrimmed_ = pixels;
    offset_ = offset;
}

struct TextureCache::State {
    ByName<Ref<Texture>> textures;
};

TextureCache::TextureCache() : state_(new State) {}
TextureCache::~TextureCache() {
    delete state_;
}

TextureCache& TextureCache::instance() {
    // Never destroyed: pictures may still be let go while the process ends.
    static auto* cache = new TextureCache;
    return *cache;
}

Texture* TextureCache::load(std::string_view path) {
    if (Texture* present = get(path)) return present;
    Texture* texture = PixelTexture::fromFile(path);
    if (texture) state_->textures.emplace(path, texture);
    return texture;
}

Texture* TextureCache::get(std::string_view path) const {
    const auto found = state_->textures.find(path);
    return found == state_->textures.end() ? nullptr : found->second.get();
}

void TextureCache::remove(std::string_view path) {
    const auto found = state_->textures.find(path);
    if (found != state_->textures.end()) state_->textures.erase(found);
}

void TextureCache::remove(const Texture* texture) {
    std::erase_if(state_->textures,
                  [texture](const auto& entry) { return entry.second.get() == texture; });
}

void TextureCache::removeUnused() {
    std::erase_if(state_->textures,
                  [](const auto& entry) { return entry.second->references() == 1; });
}

void TextureCache::removeAll() {
    state_->textures.clear();
}

int TextureCache::count() const {
    return static_cast<int>(state_->textures.size());
}

struct FrameCache::State {
    ByName<Ref<SpriteFrame>> frames;
    struct Sheet {
        std::vector<std::string> names;  // of its frames
        bool whole = true;
    };
    ByName<Sheet> sheets;

    // Frames have gone: a sheet that has lost one is no longer present.
    void checkSheets() {
        for (auto sheet = sheets.begin(); sheet != sheets.end();) {
            const std::vector<std::string>& names = sheet->second.names;
            const auto left = std::count_if(names.begin(), names.end(), [this](const auto& name) {
                return frames.contains(name);
            });
            sheet->second.whole = left == static_cast<ptrdiff_t>(names.size());
            sheet = left == 0 ? sheets.erase(sheet) : std::next(sheet);
        }
    }
};

FrameCache::FrameCache() : state_(new State) {}
FrameCache::~FrameCache() {
    delete state_;
}

FrameCache& FrameCache::instance() {
    static auto* cache = new FrameCache;
    return *cache;
}

std::vector<NamedFrame> readSheet(std::string_view plist, std::string_view picture) {
    std::vector<NamedFrame> frames;
    const ValueMap sheet = files::readPlist(plist);
    const auto list = sheet.find("frames");
    if (list == sheet.end()) {
        if (!sheet.empty()) log::error("The sheet %s lists no frames", std::string(plist).c_str());
        return frames;
    }
    Texture* texture = TextureCache::instance().load(picture);
    if (!texture) return frames;

    const Size whole = texture->sizeInPixels();
    for (const auto& [name, value] : list->second.asMap()) {
        const ValueMap& frame = value.asMap();
        auto number = [&frame](const char* key, float otherwise = 0) {
            const auto found = frame.find(key);
            return found == frame.end() ? otherwise : found->second.asFloat();
        };
        const bool rotated = number("rotated") != 0;
        const Rect pixels(number("x"), number("y"), number("width"), number("height"));
        const Size inSheet = rotated ? Size{pixels.size.height, pixels.size.width} : pixels.size;
        if (!(pixels.minX() >= 0 && pixels.minY() >= 0 && inSheet.width >= 0 &&
              inSheet.height >= 0 && pixels.minX() + inSheet.width <= whole.width &&
              pixels.minY() + inSheet.height <= whole.height)) {
            log::error("The sheet %s has its frame %s outside the picture",
                       std::string(plist).c_str(), name.c_str());
            continue;
        }
        SpriteFrame* made = SpriteFrame::create(texture, pixels, rotated);
        made->setUntrimmed(
            {number("fullWidth", pixels.size.width), number("fullHeight", pixels.size.height)},
            {number("offsetX"), number("offsetY")});
        frames.push_back({name, made});
    }
    return frames;
}

bool FrameCache::addSheet(std::string_view plist) {
    if (hasSheet(plist)) return true;
    const std::vector<NamedFrame> frames = readSheet(plist, pictureOf(plist));
    if (frames.empty()) return false;
    std::vector<std::string> names;
    for (const NamedFrame& frame : frames) {
        add(frame.name, frame.frame);
        names.push_back(frame.name);
    }
    state_->sheets.insert_or_assign(std::string(plist), State::Sheet{std::move(names)});
    return true;
}

void FrameCache::add(std::string_view name, SpriteFrame* frame) {
    if (frame) state_->frames.insert_or_assign(std::string(name), Ref<SpriteFrame>(frame));
}

SpriteFrame* FrameCache::get(std::string_view name) const {
    const auto found = state_->frames.find(name);
    return found == state_->frames.end() ? nullptr : found->second.get();
}

void FrameCache::removeSheet(std::string_view plist) {
    const auto sheet = state_->sheets.find(plist);
    if (sheet == state_->sheets.end()) return;
    for (const std::string& name : sheet->second.names) state_->frames.erase(name);
    state_->checkSheets();
}

void FrameCache::remove(std::string_view name) {
    const auto found = state_->frames.find(name);
    if (found == state_->frames.end()) return;
    state_->frames.erase(found);
    state_->checkSheets();
}

void FrameCache::removeUnused() {
    std::erase_if(state_->frames,
                  [](const auto& entry) { return entry.second->references() == 1; });
    state_->checkSheets();
}

void FrameCache::removeAll() {
    state_->frames.clear();
    state_->sheets.clear();
}

bool FrameCache::hasSheet(std::string_view plist) const {
    const auto found = state_->sheets.find(plist);
    return found != state_->sheets.end() && found->second.whole;
}

}  // namespace engine
