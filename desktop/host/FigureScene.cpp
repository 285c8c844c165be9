#include "FigureScene.h"

#include <algorithm>

#include "PageScene.h"
#include "engine/app/Scenes.h"
#include "engine/base/Text.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Widgets.h"

namespace host {

using namespace engine;

namespace {

constexpr int kRows = 8, kMoments = 6;

class FigureScene : public PageScene {
public:
    static FigureScene* create() { return engine::create<FigureScene>(); }
    bool init() override {
        skeletons_ = contentFiles("/skeleton.skel");
        return PageScene::init("figures");
    }

private:
    // Rows, as many as there is room for: each is one movement of a figure.
    void fillPage() override {
        for (int row = 0; row < kRows && !skeletons_.empty(); ++row) {
            const std::string& file = skeletons_[next_ % skeletons_.size()];
            const std::string folder = file.substr(0, file.rfind('/'));
            SkeletonData* data = SkeletonData::load(file, folder + "/skeleton.atlas");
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
        page_->addChild(caption, 1);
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
            page_->addChild(figure);
        }
    }

    std::vector<std::string> skeletons_;
    size_t next_ = 0, animation_ = 0;
};

}  // namespace

void registerFigureScene() {
    scenes::add("figures", [] { return FigureScene::create(); });
}

}  // namespace host
