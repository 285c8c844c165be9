// What the whole screen costs while a party of three fights: the draw calls of each frame, what a
// frame asks of memory in which no text changes, how long the main thread is busy until a menu
// or popup is open, and what a frame costs while the heroes' list is dragged.
#include <GLES2/gl2.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <functional>
#include <string>
#include <vector>

#include "Played.h"
#include "engine/app/Director.h"
#include "engine/app/Scheduler.h"
#include "engine/draw/Label.h"
#include "engine/draw/gl/Window.h"
#include "engine/scene/Touches.h"
#include "screens/Screens.h"
#include "screens/menu/DetailLayer.h"
#include "support/Allocations.h"
#include "ui/UIManager.h"

namespace {

constexpr int kFrames = 3000;  // a minute; each eighth is drawn

class Watch : public engine::Object {
public:
    // With a window from the start, pictures are read beside the game's work.
    Watch() : window_(engine::Window::open("bench", 720, 1280, engine::Window::Place::Memory)) {
        engine::Scheduler::instance().schedule(this, "frame", 0, [this](float) { frame(); });
    }

private:
    void frame() {
        engine::Scene* const scene = engine::Director::instance().runningScene();
        if (!scene || scene->name() != "stage" || !scene->find("LeftScrollMenu")) return;
        if (++seen_ == 499) draw(*scene);  // the driver makes its programs with the first picture
        if (seen_ < 500) return;           // the door opens
        if (seen_ < 500 + kFrames)
            watch(*scene);
        else if (seen_ == 500 + kFrames)
            tell();
        else
            openNext(*scene);
        before_ = allocations;
    }

    void watch(engine::Scene& scene) {
        const int64_t asked = allocations - before_;
        texts_.swap(textsBefore_);
        texts_.clear();
        read(scene);
        const bool isQuiet = texts_ == textsBefore_;
        if (isQuiet) asked_.push_back(asked);
        if (seen_ % 8 != 0) return;
        const int64_t beforeDrawing = allocations;
        draw(scene);
        if (isQuiet) askedByDrawing_.push_back(allocations - beforeDrawing);
        calls_.push_back(window_->canvas().drawCalls());
    }

    void draw(engine::Scene& scene) {
        window_->canvas().beginFrame({720, 1280});
        scene.visit(window_->canvas(), engine::Transform());
        window_->canvas().endFrame();
        window_->show();
        // No screen waits for the picture. Without a graphics chip, many frames would pile up, to
        // be painted within one.
        glFinish();
    }

    void read(const engine::Node& node) {
        if (!node.isVisible()) return;
        if (const auto* label = dynamic_cast<const engine::Label*>(&node)) texts_ += label->text();
        for (const auto& child : node.children()) read(*child);
    }

    template <class Number>
    static int part(std::vector<Number>& numbers, double fraction) {
        std::sort(numbers.begin(), numbers.end());
        return static_cast<int>(
            numbers[static_cast<std::size_t>(fraction * static_cast<double>(numbers.size() - 1))]);
    }

    void tell() {
        std::printf("draw calls: %d in half of the frames, %d at most\n", part(calls_, 0.5),
                    part(calls_, 1));
        std::printf("%zu of %d frames changed no text; how often they asked for memory:\n",
                    asked_.size(), kFrames);
        for (const double fraction : {0.5, 0.75, 0.9, 1.0})
            std::printf("  %3.0f %% of them at most %3d times, and %d times to be drawn\n",
                        100 * fraction, part(asked_, fraction), part(askedByDrawing_, fraction));
        for (const MenuCategory category :
             {MenuCategory::Heroes, MenuCategory::Party, MenuCategory::Dungeon,
              MenuCategory::Production, MenuCategory::Option})
            if (DetailLayerController::hasPage(category))
                menus_.push_back({"menu " + std::to_string(static_cast<int>(category)), [category] {
                                      DetailLayerController::getInstance()->show(category);
                                  }});
        for (const std::string_view name : screens::names())
            menus_.push_back({std::string(name), [name] { screens::open(name); }});
    }

    // Opens one, draws it in the next frame, and closes it half a second later. Only the main
    // thread's own work counts: without a graphics chip the painting itself takes far longer.
    void openNext(engine::Scene& scene) {
        if (dragged_ > 0) return drag(scene);
        const int step = (seen_ - 500 - kFrames) % 50;
        if (step == 1) {
            if (next_ == menus_.size()) {
                DetailLayerController::getInstance()->show(MenuCategory::Heroes);
                dragged_ = 1;
                return;
            }
            busy_ = busyTime();
            menus_[next_].second();
        } else if (step == 2) {
            const double open = busyTime() - busy_;
            draw(scene);
            const double all = busyTime() - busy_;
            std::printf("%-12s %5.1f ms to open and %5.1f ms to draw first\n",
                        menus_[next_].first.c_str(), open, all - open);
            ++next_;
        } else if (step == 30) {
            while (UIManager::getInstance()->getUIStakCount() > 0)
                UIManager::getInstance()->removePopUI();
        }
    }

    // A finger moves the heroes' list up and down, a step in each frame.
    void drag(engine::Scene& scene) {
        constexpr int kRest = 60, kSteps = 240, kFinger = 3;
        engine::Touches& fingers = engine::Touches::instance();
        const int step = dragged_++ - kRest;
        if (step < 0) return draw(scene);
        if (step > 1) drags_.push_back(busyTime() - busy_);
        busy_ = busyTime();
        const float way = 10.0f * static_cast<float>(std::abs(step % 60 - 30));
        if (step == 0) return fingers.begin(kFinger, {250, 300 + way});
        fingers.move(kFinger, {250, 300 + way});
        draw(scene);
        if (step < kSteps) return;
        fingers.end(kFinger, {250, 300 + way});
        std::sort(drags_.begin(), drags_.end());
        std::printf(
            "a frame of dragging the heroes' list: %.1f ms in half of them, %.1f ms at most\n",
            drags_[drags_.size() / 2], drags_.back());
        engine::Director::instance().end();
    }

    std::unique_ptr<engine::Window> window_;
    int seen_ = 0;
    int64_t before_ = 0;
    std::string texts_, textsBefore_;
    std::vector<int64_t> asked_, askedByDrawing_;
    std::vector<int> calls_;
    std::vector<std::pair<std::string, std::function<void()>>> menus_;
    std::size_t next_ = 0;
    double busy_ = 0;
    int dragged_ = 0;  // frames
    std::vector<double> drags_;
};

}  // namespace

int main() {
    const engine::Ref<Watch> watch(new Watch);
    return run(PLAY);
}
