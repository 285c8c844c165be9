// The ground itself: places, what lies behind it, and what shakes it.
#include "battle/Battle.h"

#include <array>

#include "app/PlayDataManager.h"
#include "battle/SceneBackground.h"
#include "battle/StageShake.h"
#include "engine/base/Text.h"
#include "engine/draw/Pixels.h"
#include "engine/draw/Sprite.h"
#include "ui/SceneHudManager.h"

namespace {

class Ground : public Battle {
protected:
    void SetUp() override {
        Battle::SetUp();
        screen = engine::Layer::create();
        fight->phone.add(screen.get());
        SceneHudManager::getInstance()->initalize();
        SceneHudManager::getInstance()->setupHud(screen);
        background = SceneBackground::create();
        background->setName("SceneBackground");
        SceneHudManager::getInstance()->addHud(background, SceneHudManager::Own);
    }
    engine::Ref<engine::Layer> screen;
    engine::Ref<SceneBackground> background;
};

TEST_F(Ground, EveryoneHasHisPlace) {
    battle({}, {});
    const PositionManager& places = *PositionManager::getInstance();
    const auto near = [](engine::Vec2 place, float x, float y) {
        EXPECT_NEAR(place.x, x, 0.01f);
        EXPECT_NEAR(place.y, y, 0.01f);
    };
    near(places.getHeroPositionByIndex(1), 230.4f, 449.28f);
    near(places.getHeroPositionByIndex(4), 360, 449.28f);  // the middle
    near(places.getPositionByIndex(2), 441.36f, 384);
    near(places.getPositionByIndex(6), 360, 449.28f);
    near(places.getBossPosition(), 569.52f, 449.28f);
    EXPECT_EQ(places.getMobHorizontalLine(3), 2);
    EXPECT_EQ(places.getMobHorizontalLine(7), 0);
    PlayDataManager::getInstance()->setCurrentStage(100);
    near(places.getPositionByIndex(5), 356.4f, 512);  // around the master
    EXPECT_EQ(places.getMobVerticalLine(5), 1);
    GameController::getInstance()->setPlayModeType(PlayModeType::Event);
    EXPECT_EQ(places.getMobVerticalLine(5), 0);
}

TEST_F(Ground, TheLayersNeverShowAGapWhileThePartyWalks) {
    background->showScrollBackground("stage_01");
    engine::Node* layers = screen->childByName("ScrollBackground");
    ASSERT_TRUE(layers);
    const float before = layers->children().front()->position().x;
    pass(1);
    EXPECT_EQ(layers->children().front()->position().x, before) << "nobody walks yet";
    events::post(events::stageScroll);
    for (int frame = 0; frame < 900; ++frame) {
        fight->phone.frames(1);
        std::map<int, std::map<float, float>> pieces;  // by depth: from, to
        for (const auto& piece : layers->children())
            pieces[piece->z()][piece->position().x] =
                piece->position().x + piece->size().width * piece->scale();
        ASSERT_EQ(pieces.size(), 4u);
        for (const auto& [z, layer] : pieces) {
            float covered = 0;
            for (const auto& [from, to] : layer)
                if (from <= covered) covered = std::max(covered, to);
            ASSERT_GE(covered, 720) << "layer " << z << ", frame " << frame;
        }
    }
    events::post(events::stageStart);
    const float after = layers->children().front()->position().x;
    pass(1);
    EXPECT_EQ(layers->children().front()->position().x, after);
    background->showBackground("bg_lair_01.png");
    EXPECT_FALSE(screen->childByName("ScrollBackground"));
}

// Whoever draws a zone anew may put something where nothing was seen before.
TEST_F(Ground, OnlyWhatIsNeverSeenIsLeftOutOfItsLayers) {
    for (int zone = 1; zone <= 10; ++zone) {
        background->showScrollBackground(engine::format("stage_%02d", zone));
        std::map<int, const engine::Sprite*, std::greater<>> layers;  // the nearest first
        for (const auto& piece : screen->childByName("ScrollBackground")->children())
            layers[piece->z()] = dynamic_cast<engine::Sprite*>(piece.get());
        ASSERT_EQ(layers.size(), 4u);
        std::array<bool, 1282>
            covers{};  // rows of the screen from the top, and one beyond each end
        covers.front() = covers.back() = true;
        for (const auto& [z, layer] : layers) {
            auto& picture = static_cast<engine::PixelTexture&>(*layer->frame()->texture());
            const uint8_t* const pixels = picture.pixels();
            ASSERT_TRUE(pixels);
            const engine::Rect& shown = layer->frame()->pixels();
            EXPECT_EQ(layer->size(), picture.sizeInPixels());
            const int top = 1281 - static_cast<int>(layer->position().y) - picture.height();
            int lost = 0;
            std::vector<std::size_t> whole;
            for (int row = 0; row < picture.height(); ++row) {
                int least = 255, most = 0;
                for (int x = 0; x < picture.width(); ++x) {
                    const int alpha = pixels[4 * (row * picture.width() + x) + 3];
                    least = std::min(least, alpha);
                    most = std::max(most, alpha);
                }
                const auto at = static_cast<std::size_t>(top + row);
                const auto y = static_cast<float>(row);
                if (y >= shown.minY() && y < shown.maxY()) {
                    if (least == 255) whole.push_back(at);
                } else if (most > 0 && !(covers[at - 1] && covers[at] && covers[at + 1])) {
                    ++lost;
                }
            }
            EXPECT_EQ(lost, 0) << "rows of layer " << z << ", zone " << zone;
            for (const std::size_t row : whole) covers[row] = true;
        }
    }
}

TEST_F(Ground, TheGroundShakesOnceAtATime) {
    battle({}, {});
    stage->addComponent(StageShake::create());
    events::post(events::stageShake, {{"Duration", 0.5f}, {"strangth.x", 3}, {"strangth.y", 5}});
    events::post(events::stageShake);
    EXPECT_EQ(stage->actionCount(), 1);
    pass(0.4);
    EXPECT_EQ(stage->actionCount(), 1) << "the first one's time counts";
    pass(0.2);
    EXPECT_EQ(stage->actionCount(), 0);
    EXPECT_EQ(stage->additionalTranslation().x, 0);
    events::post(events::stageShake);
    EXPECT_EQ(stage->actionCount(), 1);
}

}  // namespace
