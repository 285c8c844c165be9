#include "BenchScene.h"

#include <string>

#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/app/Scenes.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/ui/Widgets.h"

namespace host {

using namespace engine;

namespace {

// A spark drifts from place to place for as long as the scene runs.
class Spark : public ColorLayer {
public:
    static Spark* create() { return engine::create<Spark>(); }
    bool init() override {
        if (!ColorLayer::init(Color4(255, 200, 90), Size(24, 24))) return false;
        setName("spark");
        return true;
    }
    void onEnter() override {
        ColorLayer::onEnter();
        drift();
    }

private:
    void drift() {
        const Size window = Director::instance().windowSize();
        const Vec2 place(static_cast<float>(random::integer(0, static_cast<int>(window.width))),
                         static_cast<float>(random::integer(0, static_cast<int>(window.height))));
        runAction(actions::sequence({actions::moveTo(1 + static_cast<float>(random::real()), place),
                                     actions::call([this] { drift(); })}));
    }
};

class BenchScene : public Scene {
public:
    static BenchScene* create() { return engine::create<BenchScene>(); }
    bool init() override {
        if (!Scene::init()) return false;
        setName("bench");
        const Size window = Director::instance().windowSize();
        count_ = Label::create("no sparks", "", 40);
        count_->setPosition(window.width / 2, window.height - 120);
        addChild(count_, 2, "label_count");

        auto* button = Button::create();
        button->setTitleText("Another spark");
        button->setTitleFontSize(40);
        button->setSize({360, 100});
        button->setPosition(Vec2{window.width / 2, 160});
        button->setClickHandler([this](Widget*) { addSpark(); });
        addChild(button, 2, "btn_spark");
        return true;
    }

private:
    void addSpark() {
        addChild(Spark::create(), 1);
        count_->setText(format("%d sparks", ++sparks_));
    }

    Label* count_ = nullptr;
    int sparks_ = 0;
};

Scene* emptyScene() {
    Scene* scene = Scene::create();
    scene->setName("empty");
    return scene;
}

}  // namespace

void registerBenchScenes() {
    scenes::add("bench", [] { return BenchScene::create(); });
    scenes::add("empty", emptyScene);
}

}  // namespace host
