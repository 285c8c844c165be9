/*
 * Registers a scene that lays out the content's pictures in captioned rows, grouped by sheet or
 * folder. On first entry gather lists them in pictures_, before the base class asks for a page.
 * Each fillPage then goes on from next_ until the screen is full, and starts over after the last
 * picture.
 */
#include "PictureScene.h"

#include <algorithm>
#include <filesystem>

#include "PageScene.h"
#include "engine/app/Scenes.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/Textures.h"
#include "engine/files/Files.h"
#include "engine/ui/Widgets.h"

namespace host {

using namespace engine;

namespace {

// Larger pictures are shown smaller; narrow ones leave room for their names.
constexpr float kLargest = 232, kNarrowest = 92, kGap = 8, kCaption = 18, kHead = 34;

class PictureScene : public PageScene {
public:
    static PictureScene* create() { return engine::create<PictureScene>(); }
    bool init() override { return PageScene::init("pictures"); }
    void onEnter() override {
        if (pictures_.empty()) gather();
        PageScene::onEnter();
    }

private:
    struct Picture {
        std::string group, name;  // a sheet or a folder; and what the game calls the picture
        bool isFile;
    };

    // The frames of every sheet, then the pictures that are files of their own. What moving figures
    // are made of is no picture that anybody names.
    void gather() {
        // Each sheet is also put into the frame cache, because fillPage later asks for the frames
        // by their bare names.
        for (const std::string& sheet : contentFiles(".plist")) {
            FrameCache::instance().addSheet(sheet);
            const ValueMap content = files::readPlist(sheet);
            if (const auto frames = content.find("frames"); frames != content.end())
                for (const auto& [frame, cut] : frames->second.asMap())
                    pictures_.push_back({sheet, frame, false});
        }
        // The files start here; only this tail is sorted below, so the frames stay in the order of
        // their sheets.
        const auto single = static_cast<std::ptrdiff_t>(pictures_.size());
        for (const std::string& name : contentFiles(".png")) {
            const std::string stem = name.substr(0, name.size() - 4);
            // A picture beside a .plist or .atlas of the same name is the raw material of that one
            // and is left out.
            if (!files::exists(stem + ".plist") && !files::exists(stem + ".atlas"))
                pictures_.push_back({name.substr(0, name.rfind('/')), name, true});
        }
        // Sorting by full path can split a folder: res/a/b.png, res/a/c/d.png, res/a/e.png.
        // Grouping brings b and e together under one heading, and a stable sort keeps their names
        // in order.
        std::stable_sort(pictures_.begin() + single, pictures_.end(),
                         [](const Picture& a, const Picture& b) { return a.group < b.group; });
    }

    void write(const std::string& text, float x, float y, float width, int height) {
        Text* caption = Text::create(text, "", height);
        caption->setAnchor({0, 1});
        caption->setPosition(Vec2(x, y));
        if (caption->size().width > width) caption->setScale(width / caption->size().width);
        page_->addChild(caption, 1);
    }

    // Fills the screen with rows from the top, as many pictures as there is room for.
    void fillPage() override {
        if (next_ >= pictures_.size()) next_ = 0;
        float x = kGap, top = size().height - kGap, tallest = 0;
        // The group starts empty on each page, so a group that continues from the page before gets
        // its heading again.
        for (std::string group; next_ < pictures_.size(); ++next_) {
            const Picture& picture = pictures_[next_];
            Sprite* sprite = picture.isFile ? Sprite::create(picture.name)
                                            : Sprite::createWithFrame(picture.name);
            const Size full = sprite->size();
            // A picture of 464 x 100 gets the scale 0.5 and shows as 232 x 50. The 1 keeps an
            // empty picture from dividing by zero.
            const float scale = std::min(1.f, kLargest / std::max({full.width, full.height, 1.f}));
            const float width = std::max(full.width * scale, kNarrowest);
            const float height = full.height * scale + kCaption;
            const bool isNewGroup = picture.group != group;
            if (isNewGroup || x + width > size().width) {
                if (tallest > 0) top -= tallest + kGap;
                x = kGap, tallest = 0;
            }
            // next_ still points at this picture, so it opens the next page. The tallest case, 232
            // + 18 + 34 below a gap of 8, needs a screen at least 292 high; on a lower one such a
            // picture would hold up the paging.
            if (top - height - (isNewGroup ? kHead : 0) < 0) return;
            if (isNewGroup) {
                write(group = picture.group, kGap, top, size().width - 2 * kGap, 22);
                top -= kHead;
            }
            sprite->setScale(scale);
            sprite->setAnchor({0, 1});
            sprite->setPosition(x, top);
            page_->addChild(sprite);
            write(std::filesystem::path(picture.name).stem().string(), x, top - full.height * scale,
                  width, 14);
            x += width + kGap;
            tallest = std::max(tallest, height);
        }
    }

    std::vector<Picture> pictures_;
    size_t next_ = 0;
};

}  // namespace

void registerPictureScene() {
    scenes::add("pictures", [] { return PictureScene::create(); });
}

}  // namespace host
