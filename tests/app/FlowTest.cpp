// How the game goes from scene to scene, hears, speaks and ends.
#include <gmock/gmock.h>

#include "app/CallBackManager.h"
#include "app/FinderLocaleManager.h"
#include "app/GameComponent.h"
#include "app/GameController.h"
#include "app/GameMessage.h"
#include "app/LanguageManager.h"
#include "app/TransferScene.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "support/Folder.h"
#include "support/TestPhone.h"

using namespace testing;

namespace {

engine::Scene* running() {
    return engine::Director::instance().runningScene();
}

struct Ear : GameComponent {
    static Ear* create() { return engine::create<Ear>(); }
};

// Notes the arguments in the order they arrive, as bare pointers: it keeps none of them alive, so
// the test has to hold what it posts.
struct Listener : engine::Object {
    void hear(engine::Object* argument) { heard.push_back(argument); }
    std::vector<engine::Object*> heard;
};

}  // namespace

// The maker set for a type runs once, and its scene is up within two frames. 7 and -1 are no known
// types, and the cast lets them through; they must end in an empty, unnamed scene rather than
// leave the transfer running.
TEST(Flow, TheNextSceneFollowsWithoutAFrameBetween) {
    const TestPhone phone;
    int drawn = 0;
    TransferScene::setMaker(SceneType::Stage, [&] {
        ++drawn;
        engine::Scene* scene = engine::Scene::create();
        scene->setName("stage");
        return scene;
    });
    TransferScene::handOver(SceneType::Stage);
    phone.frames(2);
    EXPECT_EQ(running()->name(), "stage");
    EXPECT_EQ(drawn, 1);
    for (const int unknown : {7, -1}) {
        TransferScene::handOver(static_cast<SceneType>(unknown));
        phone.frames(3);
        EXPECT_EQ(running()->name(), "");
        EXPECT_THAT(running()->children(), IsEmpty());
        EXPECT_FALSE(dynamic_cast<TransferScene*>(running()));
    }
}

TEST(Flow, AComponentHearsAsLongAsItIsAttached) {
    const TestPhone phone;
    int heard = 0;
    auto* node = phone.add(engine::Node::create());
    // Keeps the component alive while it is off the node, so that the same one can be attached
    // again.
    engine::Ref<Ear> ear = Ear::create();
    const auto attach = [&] {
        node->addComponent(ear);
        ear->hear(events::updateCoin, [&] { ++heard; });
        ear->hear(events::updateGem, [&] { ++heard; });
    };
    const auto post = [&] {
        heard = 0;
        events::post(events::updateCoin);
        events::post(events::updateGem);
        return heard;
    };
    attach();
    EXPECT_EQ(post(), 2);
    node->removeComponent(ear);
    EXPECT_EQ(post(), 0);
    // The second round gives 2, not 4: what was registered at the first attachment went with the
    // removal.
    attach();
    EXPECT_EQ(post(), 2);
    node->removeFromParent();
    node = nullptr;
    ear = nullptr;
    phone.frames(1);
    EXPECT_EQ(post(), 0);
}

TEST(Flow, TheEndWaitsForAnswers) {
    const TestPhone phone;
    CallBackManager& pending = *CallBackManager::getInstance();
    const auto goesOn = [] { return engine::Director::instance().frame(0.01f); };
    pending.addCallbackCount();
    pending.addCallbackCount();
    pending.closeApp();
    EXPECT_FALSE(GameController::getInstance()->isPlaying());
    // Were this request counted as pending, the two removals below would leave one open and the
    // last frame would still return true.
    EXPECT_EQ(pending.callbackData(DB::UnitData::Type::HeroData, "HeroList", {}, nullptr), 2)
        << "nothing new is asked while the game ends";
    pending.removeCallback();
    EXPECT_TRUE(goesOn());
    pending.removeCallback();
    EXPECT_FALSE(goesOn());
}

TEST(Flow, AMessageHasOneObserver) {
    GameMessage& messages = *GameMessage::getInstance();
    const engine::Ref<Listener> one = new Listener(), other = new Listener();
    for (const auto& each : {one, other}) each->release();  // the maker's own reference
    // The selector is a pointer to a member of the base class, so it may only be called on a
    // target that really is a Listener.
    const auto call = static_cast<XMessage::Selector>(&Listener::hear);
    // The name alone is the key: a second observer for "a" is refused, even with another target.
    // What arrives is the argument of the post, not the one given here, so "a" delivers null. A
    // null target can be registered and posted to, and nobody hears it.
    EXPECT_TRUE(messages.addObserver("a", one, call, other));
    EXPECT_FALSE(messages.addObserver("a", other, call, nullptr));
    EXPECT_TRUE(messages.addObserver("b", one, call, nullptr));
    EXPECT_TRUE(messages.addObserver("nobody", nullptr, call, nullptr));
    EXPECT_TRUE(messages.postMessage("a", nullptr));
    EXPECT_TRUE(messages.postMessage("b", other));
    EXPECT_TRUE(messages.postMessage("nobody", other));
    EXPECT_FALSE(messages.postMessage("c", other));
    EXPECT_THAT(one->heard, ElementsAre(nullptr, other.get()));
    EXPECT_FALSE(messages.removeObserverByName("a", other));
    // Ends "a", while removing "b" by name afterwards still returns true; only then does the same
    // call find nothing.
    EXPECT_TRUE(messages.removeAllObservers(one));
    EXPECT_FALSE(messages.postMessage("a", nullptr));
    EXPECT_TRUE(messages.removeObserverByName("b", nullptr));
    EXPECT_FALSE(messages.removeAllObservers(one));
}

TEST(Flow, DamagedTextsShowTheirIds) {
    const Folder folder;
    engine::settings::open(folder / "settings");
    engine::files::setAssetRoot(folder.path());
    // The content of the file, and what the id then shows: an empty file, one cut short, a list
    // instead of an object and a number instead of a text all give the id itself. Of two equal
    // keys the first one counts.
    const std::pair<const char*, const char*> files[] = {
        {"", "ui_1"},
        {"{\"ui_1\": \"Ye", "ui_1"},
        {"[\"ui_1\"]", "ui_1"},
        {"{\"ui_1\": 5, \"ui_2\": \"x\"}", "ui_1"},
        {"{\"ui_1\": \"Yes\", \"ui_1\": \"No\"}", "Yes"}};
    for (const auto& [content, shown] : files) {
        folder.put("data/en_direct.json", content);
        // Drops the texts already read, so that the lookup sees the file just written.
        FinderLocaleManager::forget();
        EXPECT_EQ(directText("ui_1"), shown) << content;
    }
}
