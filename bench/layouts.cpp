// Opening a screen: the message popup's tree of nodes from its packed file. Beside it, nothing but
// reading the same screen's source with a JSON parser.
#include <benchmark/benchmark.h>
#include <rapidjson/document.h>

#include "engine/files/Files.h"
#include "engine/layout/LayoutLoader.h"

namespace {

using namespace engine;

void open(benchmark::State& state, const char* file) {
    files::setAssetRoot(CONTENT_DIR);
    for (auto _ : state) {
        benchmark::DoNotOptimize(layout::createNode(file));
        pool::drain();
    }
}
void OpenPopup(benchmark::State& state) {
    open(state, "res/dev/csb/popup/layer_popup.csb");
}
BENCHMARK(OpenPopup);
// Put together from twenty common pieces.
void OpenPage(benchmark::State& state) {
    open(state, "res/dev/csb/menu/hero/detail_hero_content.csb");
}
BENCHMARK(OpenPage);

void ParseItsSource(benchmark::State& state) {
    for (auto _ : state) {
        const std::string source = files::readText(SOURCE_JSON);
        rapidjson::Document document;
        document.Parse(source.c_str());
        benchmark::DoNotOptimize(document);
    }
}
BENCHMARK(ParseItsSource);

}  // namespace
