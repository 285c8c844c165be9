// What screens are built with: a whole popup with its pictures and texts, opened and closed, and
// the search for a text. Beside the search, reading the file of texts each time anew.
#include <benchmark/benchmark.h>
#include <rapidjson/document.h>

#include "app/AtlasManager.h"
#include "app/Constants.h"
#include "app/FinderLocaleManager.h"
#include "engine/app/Clock.h"
#include "engine/app/Director.h"
#include "engine/files/Files.h"
#include "support/GameFiles.h"
#include "ui/SceneHudManager.h"
#include "ui/TorvoPopupBasic.h"
#include "ui/UIManager.h"

namespace {

using namespace engine;

void start() {
    openGameFiles();
    clock::startStepped(1'700'000'000);
    Director::instance().createView("bench", DESIGN_SIZE);
    Director::instance().setDesign(DESIGN_SIZE, Director::Fit::FixedWidth);
    Scene* scene = Scene::create();
    Layer* screen = Layer::create();
    scene->addChild(screen);
    Director::instance().replaceScene(scene);
    Director::instance().frame(0.01f);
    SceneHudManager::getInstance()->setupHud(screen);
    UIManager::getInstance();
    AtlasManager::getInstance()->preload(nullptr);  // as the game does at its start
}

void OpenAndClosePopup(benchmark::State& state) {
    start();
    for (auto _ : state) {
        auto* popup = TorvoPopupBasic::create();
        popup->createPopupToScene("", 0);
        popup->setTitle("title");
        popup->setString("text", TorvoPopupBasic::Body);
        popup->show(TorvoPopup::InOut);
        Director::instance().frame(0.01f);
        popup->closePopup();
        Director::instance().frame(0.01f);
    }
}
BENCHMARK(OpenAndClosePopup)->Unit(benchmark::kMicrosecond);

void FindText(benchmark::State& state) {
    start();
    for (auto _ : state) benchmark::DoNotOptimize(directText("ui_0107"));
}
BENCHMARK(FindText);

void ReadTheFileForEachText(benchmark::State& state) {
    start();
    for (auto _ : state) {
        const std::string source = files::readText("data/en_direct.json");
        rapidjson::Document texts;
        texts.Parse(source.c_str());
        benchmark::DoNotOptimize(std::string(texts["ui_0107"].GetString()));
    }
}
BENCHMARK(ReadTheFileForEachText);

}  // namespace
