// What a master's weak point costs while it is open and two thumbs drum on the field: the draw
// calls of a frame, and how long the main thread is busy with it, drawing left out.
#include <GLES2/gl2.h>

#include <algorithm>
#include <cstdio>
#include <ctime>
#include <vector>

#include "Played.h"
#include "app/Events.h"
#include "engine/app/Director.h"
#include "engine/app/Scheduler.h"
#include "engine/draw/gl/Window.h"

namespace {

constexpr int kDrawn = 4;  // fever times; without a graphics chip each picture takes its time

class Watch : public engine::Object {
public:
    Watch() : window_(engine::Window::open("bench", 720, 1280, engine::Window::Place::Memory)) {
        engine::Scheduler::instance().schedule(this, "frame", 0, [this](float) { frame(); });
        events::hearAlways(events::weakTimeStart, events::kAfterNodes, [this] {
            ++fevers_;
            isOpen_ = true;
        });
        events::hearAlways(events::weakTimeEnd, events::kAfterNodes, [this] { isOpen_ = false; });
    }

    void tell() {
        std::sort(busy_.begin(), busy_.end());
        std::sort(calls_.begin(), calls_.end());
        if (busy_.empty()) return;
        std::printf("%d fever times: %d draw calls in half of the frames, %d at most\n", fevers_,
                    calls_[calls_.size() / 2], calls_.back());
        std::printf("%.2f ms a frame in half of them, %.2f ms in 99 of 100, %.2f ms at most\n",
                    busy_[busy_.size() / 2], busy_[busy_.size() * 99 / 100], busy_.back());
    }

private:
    void frame() {
        if (isOpen_ && wasOpen_) busy_.push_back(busyTime() - before_);
        wasOpen_ = isOpen_;
        if (isOpen_ && fevers_ <= kDrawn && ++seen_ % 4 == 0) draw();
        before_ = busyTime();
    }

    void draw() {
        engine::Scene* const scene = engine::Director::instance().runningScene();
        window_->canvas().beginFrame({720, 1280});
        scene->visit(window_->canvas(), engine::Transform());
        window_->canvas().endFrame();
        window_->show();
        glFinish();
        calls_.push_back(window_->canvas().drawCalls());
    }

    std::unique_ptr<engine::Window> window_;
    bool isOpen_ = false, wasOpen_ = false;
    int seen_ = 0, fevers_ = 0;
    double before_ = 0;
    std::vector<double> busy_;
    std::vector<int> calls_;
};

}  // namespace

int main() {
    const engine::Ref<Watch> watch(new Watch);
    const int result = run(PLAY);
    watch->tell();
    return result;
}
