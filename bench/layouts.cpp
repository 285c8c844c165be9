// Opening a screen: the message popup's tree of nodes from its packed file. Beside it, nothing but
// reading the same screen's source with a JSON parser.
#include <benchmark/benchmark.h>
#include <rapidjson/document.h>

#include "engine/files/Files.h"
#include "engine/layout/LayoutLoader.h"

namespace {

using namespace engine;

void OpenPopup(benchmark::State& state) {
    files::setAssetRoot(CONTENT_DIR);
    for (auto _ : state) {
        benchmark::DoNotOptimize(layout::createNode("res/dev/csb/popup/layer_popup.csb"));
        pool::drain();
    }
}
BENCHMARK(OpenPopup);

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
