// What our own tools cost while they are closed: at the start, and in a frame of a battle at rest,
// before they were ever open and after all their windows were.
#include <algorithm>
#include <cstdio>
#include <ctime>
#include <vector>

#include "Played.h"
#include "app/GameController.h"
#include "debug/DebugTest.h"
#include "debug/Overlay.h"
#include "debug/OverlayWindows.h"
#include "debug/Register.h"
#include "engine/app/Director.h"
#include "engine/app/Scheduler.h"
#include "support/Allocations.h"

namespace {

constexpr int kSettled = 1000, kFrames = 1000, kOpen = 100;

double busyMicroseconds() {
    return busyTime() * 1e3;
}

class Watch : public engine::Object {
public:
    Watch() {
        engine::Scheduler::instance().schedule(this, "frame", 0, [this](float) { frame(); });
    }

private:
    void frame() {
        engine::Scene* const scene = engine::Director::instance().runningScene();
        if (!scene || scene->name() != "stage" || !scene->find("LeftScrollMenu")) return;
        const int step = ++seen_ - kSettled;
        if (step == -kSettled / 2) GameController::getInstance()->pause();
        if (step == 0) begin();
        if (step > 0 && step <= kFrames) count();
        if (step == kFrames) tell("never open"), open();
        if (step == kFrames + kOpen) begin();
        if (step > kFrames + kOpen && step <= 2 * kFrames) count();
        if (step == 2 * kFrames) tell("open"), close(*scene);
        if (step == 2 * kFrames + kOpen) begin();
        if (step > 2 * kFrames + kOpen && step <= 3 * kFrames) count();
        if (step < 3 * kFrames) return;
        tell("closed again");
        engine::Director::instance().end();
    }

    static void open() {
        imguiDebug::open();
        for (OverlayWindow& window : overlayWindows()) window.isOpen = true;
        debug::DebugTest::open();
    }
    static void close(engine::Scene& scene) {
        scene.removeChildByName("debug.test.layer");
        scene.removeChildByName("DEBUG");
    }

    void begin() {
        frames_.clear();
        busy_ = busyMicroseconds();
        before_ = allocations;
    }
    void count() {
        frames_.push_back(busyMicroseconds() - busy_);
        busy_ = busyMicroseconds();
    }
    void tell(const char* state) {
        std::sort(frames_.begin(), frames_.end());
        std::printf(
            "%-13s %7.1f us a frame, asks for memory %6.2f times, %7.2f MB in use\n", state,
            frames_[frames_.size() / 2],
            static_cast<double>(allocations - before_) / static_cast<double>(frames_.size()),
            static_cast<double>(allocatedBytes()) / 1e6);
    }

    int seen_ = 0;
    double busy_ = 0;
    int64_t before_ = 0;
    std::vector<double> frames_;
};

}  // namespace

int main() {
    const int64_t asked = allocations;
    const double began = busyMicroseconds();
    registerTools();
    std::printf("the start     %7.1f us, asks for memory %lld times\n", busyMicroseconds() - began,
                static_cast<long long>(allocations - asked));
    const engine::Ref<Watch> watch(new Watch);
    return run(PLAY);
}
