#include "FigureScene.h"

#include <algorithm>
#include <filesystem>

#include "engine/app/Director.h"
#include "engine/app/Scenes.h"
#include "engine/base/Text.h"
#include "engine/files/Files.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Widgets.h"

namespace host {

using namespace engine;

namespace {

constexpr int kRows = 8, kMoments = 6;

class FigureScene : public Scene {
public:
    static FigureScene* create() { return engine::create<FigureScene>(); }

    bool init() override {
        if (!Scene::init()) return false;
        setName("figures");
        const std::filesystem::path root = files::assetRoot();
        for (const auto& entry : std::filesystem::recursive_directory_iterator(root / "res"))
            if (entry.path().filename() == "skeleton.skel")
                folders_.push_back(
                    std::filesystem::relative(entry.path().parent_path(), root).string());
        std::sort(folders_.begin(), folders_.end());

        addChild(ColorLayer::create({92, 112, 140}), -1);
        addChild(strips_ = Node::create());
        Panel* cover = Panel::create();
        cover->setSize(size());
        cover->setTakesTouches(true);
        cover->setClickHandler([this](Widget*) { showNext(); });
        addChild(cover, 10);
        showNext();
        return true;
    }

private:
    // Fills the screen with rows, as many figures as there is room for.
    void showNext() {
        strips_->removeAllChildren();
        for (int row = 0; row < kRows && !folders_.empty(); ++row) {
            const std::string& folder = folders_[next_ % folders_.size()];
            SkeletonData* data =
                SkeletonData::load(folder + "/skeleton.skel", folder + "/skeleton.atlas");
            const std::vector<std::string> names =
                data ? data->animations() : std::vector<std::string>();
            if (animation_ < names.size())
                showStrip(data, folder, names[animation_],
                          size().height - size().height / kRows * static_cast<float>(row + 1));
            if (++animation_ >= names.size()) ++next_, animation_ = 0;
        }
    }

    void showStrip(SkeletonData* data, const std::string& folder, const std::string& animation,
                   float y) {
        const float width = size().width / kMoments, height = size().height / kRows;
        const float length = data->duration(animation);
        Text* caption = Text::create(
            fill("%s  %s  %.2f s", folder, animation, static_cast<double>(length)), "", 16);
        caption->setAnchor({0, 0});
        caption->setPosition(Vec2(6, y + height - 22));
        strips_->addChild(caption, 1);
        const Size box = data->size();
        const float scale = std::min({1.f, (width - 8) / std::max(box.width, 1.f),
                                      (height - 30) / std::max(box.height, 1.f)});
        for (int i = 0; i < kMoments; ++i) {
            Skeleton* figure = Skeleton::create(data);
            if (const auto skins = data->skins(); skins.size() > 1)
                figure->setSkin(skins[1 + static_cast<size_t>(i) % (skins.size() - 1)]);
            figure->setAnimation(0, animation, false);
            figure->advance(length * static_cast<float>(i) / (kMoments - 1));
            figure->pause();
            figure->setScale(scale);
            figure->setPosition(width * (static_cast<float>(i) + 0.5f),
                                y + (figure->bone("hp_bar") ? 8 : height / 2 - 8));
            strips_->addChild(figure);
        }
    }

    std::vector<std::string> folders_;
    size_t next_ = 0, animation_ = 0;
    Node* strips_ = nullptr;
};

}  // namespace

void registerFigureScene() {
    scenes::add("figures", [] { return FigureScene::create(); });
}

}  // namespace host
