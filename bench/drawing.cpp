// A frame as the game draws it: 500 sprites from two sheets, mixed, and 50 texts. Beside it the
// same 500 pictures through SDL's own renderer, without any text.
#include <SDL.h>
#include <benchmark/benchmark.h>

#include <string>

#include "engine/draw/Label.h"
#include "engine/draw/Pixels.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/gl/Window.h"
#include "support/Allocations.h"

namespace {

using namespace engine;

constexpr int kWidth = 720, kHeight = 1280;
constexpr float kSide = 40;

// Scattered, or in the rows of a list.
Vec2 place(int i, bool scattered) {
    if (!scattered)
        return {static_cast<float>(i % 10 * 70 + 40), static_cast<float>(i / 10 * 25 + 20)};
    const uint32_t chance = static_cast<uint32_t>(i + 1) * 2654435761u;
    return {static_cast<float>((chance >> 8) % 680 + 20),
            static_cast<float>((chance * 2246822519u >> 8) % 1240 + 20)};
}

struct Stage {
    std::unique_ptr<Window> window = Window::open("bench", kWidth, kHeight, Window::Place::Memory);
    Ref<Node> scene = Node::create();
    std::vector<Ref<Label>> labels;

    explicit Stage(bool scattered) {
        const Ref<PixelTexture> sheets[] = {PixelTexture::blank(256, 256),
                                            PixelTexture::blank(256, 256)};
        for (PixelTexture* sheet : sheets) std::fill_n(sheet->paint(0, 256), 256 * 256 * 4, 200);
        for (int i = 0; i < 500; ++i) {
            auto* sprite = Sprite::createWithTexture(sheets[i % 2], {0, 0, 64, 64});
            sprite->setSize({kSide, scattered ? kSide : 20});
            sprite->setPosition(place(i, scattered));
            scene->addChild(sprite);
        }
        for (int i = 0; i < 50; ++i) {
            labels.push_back(Label::create("Level " + std::to_string(i), "", 18));
            labels.back()->setOutline({51, 51, 51}, 2);
            labels.back()->setPosition(place(i * 10 + 5, scattered));
            scene->addChild(labels.back());
        }
        pool::drain();
    }

    void frame() {
        window->canvas().beginFrame({kWidth, kHeight});
        scene->visit(window->canvas(), Transform());
        window->canvas().endFrame();
        window->show();
    }
};

void engineFrame(benchmark::State& state) {
    Stage stage(state.range(0));
    const bool ticks = state.range(1);
    stage.frame();
    stage.frame();
    int64_t before = allocations, number = 0;
    for (auto _ : state) {
        if (ticks)
            for (Label* label : stage.labels) label->setText(std::to_string(++number));
        stage.frame();
    }
    state.counters["calls"] = stage.window->canvas().drawCalls();
    state.counters["allocations"] =
        static_cast<double>(allocations - before) / static_cast<double>(state.iterations());
}

void sdlFrame(benchmark::State& state) {
    const bool scattered = state.range(0);
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_SetHint(SDL_HINT_RENDER_DRIVER, "opengles2");
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    SDL_Window* window = SDL_CreateWindow("bench", 0, 0, kWidth, kHeight, SDL_WINDOW_OPENGL);
    SDL_Renderer* renderer = SDL_CreateRenderer(window, -1, 0);
    if (!renderer) return state.SkipWithError(SDL_GetError());
    SDL_Texture* sheets[2];
    const std::vector<uint8_t> pixels(256 * 256 * 4, 200);
    for (SDL_Texture*& sheet : sheets) {
        sheet =
            SDL_CreateTexture(renderer, SDL_PIXELFORMAT_RGBA32, SDL_TEXTUREACCESS_STATIC, 256, 256);
        SDL_UpdateTexture(sheet, nullptr, pixels.data(), 256 * 4);
        SDL_SetTextureBlendMode(sheet, SDL_BLENDMODE_BLEND);
        SDL_SetTextureScaleMode(sheet, SDL_ScaleModeLinear);
    }
    for (auto _ : state) {
        SDL_RenderClear(renderer);
        for (int i = 0; i < 500; ++i) {
            const Vec2 at = place(i, scattered);
            const SDL_Rect from{0, 0, 64, 64};
            const SDL_FRect to{at.x - 20, at.y - 20, kSide, scattered ? kSide : 20};
            SDL_RenderCopyF(renderer, sheets[i % 2], &from, &to);
        }
        SDL_RenderPresent(renderer);
    }
    SDL_DestroyRenderer(renderer);
    SDL_DestroyWindow(window);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

}  // namespace

BENCHMARK(engineFrame)
    ->ArgNames({"scattered", "ticking"})
    ->Args({0, 0})
    ->Args({1, 0})
    ->Args({0, 1})
    ->Unit(benchmark::kMicrosecond);
BENCHMARK(sdlFrame)->ArgNames({"scattered"})->Arg(0)->Arg(1)->Unit(benchmark::kMicrosecond);
