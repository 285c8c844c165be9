// Whether the treasures pay what they should, and what a run brings. A player with quick thumbs and
// no patience goes through them again and again: sometimes he aims, sometimes he only drums,
// sometimes he gives up. After each run the purse has to agree with the server to the coin.
//
//     bench_treasures [KIND [RUNS [SEED]]]     1 coins, 2 rubies, 3 the stone; 500 runs of each
//
// A line for each step of the treasure tells how its runs went, and how many taps a second were
// enough for all of it. The first run of each step is drawn: how many draw calls its frames took,
// and how often one in which nothing happened asked for memory.
#include <GLES2/gl2.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <string>
#include <vector>

#include "app/Events.h"
#include "engine/app/Clock.h"
#include "engine/app/Director.h"
#include "engine/app/Scheduler.h"
#include "engine/base/Random.h"
#include "engine/draw/Label.h"
#include "engine/draw/gl/Window.h"
#include "engine/scene/Touches.h"
#include "host/Device.h"
#include "host/GameSteps.h"
#include "host/Screen.h"
#include "modes/EventModeManager.h"
#include "support/Allocations.h"
#include "ui/SceneHudManager.h"

namespace {

constexpr int kSteps = 4, kFastest = 14;  // taps a second
constexpr double kArrived = 60;           // the play has come to its end
constexpr double kStuck = 200;
constexpr int kPatient = 1000;
constexpr char kFreeEntries[] = "sql UPDATE entered SET Times = 0";

bool chance(int percent) {
    return engine::random::integer(1, 100) <= percent;
}

// Looks at the frames of a run.
class Frames {
public:
    Frames() : window_(engine::Window::open("bench", 720, 1280, engine::Window::Place::Memory)) {
        for (const auto& event : {events::screenFx, events::eventAnimationCoin})
            events::hearAlways(event, events::kAfterNodes,
                               [this](const engine::ValueMap*) { rest_ = kRest; });
    }
    void touched() { rest_ = kRest; }

    void begin() { asked_ = allocations - before_; }  // of the frame, without what follows here
    void end() { before_ = allocations; }

    void look(engine::Node& scene) {
        texts_.swap(textsBefore_);
        texts_.clear();
        int shown = 0;
        if (const engine::Node* field = SceneHudManager::getInstance()->getChild("dungeon.layout"))
            for (const auto& each : field->children()) shown += each->isVisible();
        read(scene);
        if (shown != shown_ || texts_ != textsBefore_) rest_ = std::max(rest_, 1);
        shown_ = shown;
        if (rest_ > 0)
            --rest_;
        else
            quiet_.push_back(asked_);
        if (++frames_ % 8 == 0) {
            window_->canvas().beginFrame({720, 1280});
            scene.visit(window_->canvas(), engine::Transform());
            window_->canvas().endFrame();
            window_->show();
            glFinish();
            calls_.push_back(window_->canvas().drawCalls());
        }
    }

    void tell() {
        std::sort(quiet_.begin(), quiet_.end());
        std::sort(calls_.begin(), calls_.end());
        if (quiet_.empty() || calls_.empty()) return;
        std::printf("  draw calls: %d in half of the frames, %d at most\n",
                    calls_[calls_.size() / 2], calls_.back());
        std::printf(
            "  asked for memory in %zu quiet frames: %d times in half of them, %d in 19 of 20, %d "
            "at most\n",
            quiet_.size(), static_cast<int>(quiet_[quiet_.size() / 2]),
            static_cast<int>(quiet_[quiet_.size() * 19 / 20]), static_cast<int>(quiet_.back()));
    }

private:
    static constexpr int kRest = 3;  // frames after something has happened

    void read(const engine::Node& node) {
        if (!node.isVisible()) return;
        if (const auto* label = dynamic_cast<const engine::Label*>(&node)) texts_ += label->text();
        if (const auto* digits = dynamic_cast<const engine::CharacterMapLabel*>(&node))
            texts_ += digits->text();
        for (const auto& child : node.children()) read(*child);
    }

    std::unique_ptr<engine::Window> window_;
    int64_t before_ = 0, asked_ = 0;
    int frames_ = 0, rest_ = 0, shown_ = 0;
    std::string texts_, textsBefore_;
    std::vector<int64_t> quiet_;
    std::vector<int> calls_;
};

class Treasurer : public engine::Object {
public:
    Treasurer(host::Device& device, int kind, int runs)
        : device_(device), kind_(kind), runs_(runs) {
        engine::Scheduler::instance().schedule(this, "frame", 0, [this](float) {
            frames_.begin();
            look();
            engine::Scene* const scene = engine::Director::instance().runningScene();
            const bool isFirst = sums_[step_ - 1].runs == 0;
            if (scene && isFirst && EventModeManager::getInstance()->isStartMode())
                frames_.look(*scene);
            frames_.end();
        });
    }
    int faults() const { return faults_; }

private:
    struct Sums {
        int runs = 0, won = 0;
        double seconds = 0, share = 0, brought = 0;            // of the goal; what it brought
        int tried[kFastest + 1] = {}, all[kFastest + 1] = {};  // by taps a second; to the end

        // So many that two of three runs are won, and with more taps, too.
        int enough() const {
            int taps = kFastest + 1;
            while (taps > 1 && all[taps - 1] * 3 >= tried[taps - 1] * 2) --taps;
            return taps;
        }
    };

    void touch(engine::Vec2 place, engine::Vec2 by = {}) {
        frames_.touched();
        engine::Touches& touches = engine::Touches::instance();
        touches.begin(1, place);
        if (by != engine::Vec2::ZERO) touches.move(1, place + by);
        engine::Scheduler::instance().post([=] { engine::Touches::instance().end(1, place + by); });
    }
    bool press(const char* name) {
        const engine::Node* const node = host::screen::find(name);
        if (node) touch(host::screen::middleOf(*node));
        return node;
    }
    double now() const { return engine::clock::monotonicSeconds(); }

    void look() {
        if (next_ == 0) next_ = progress_ = now() + kArrived;
        if (now() < next_) return;
        next_ = now() + 0.1;
        if (now() > progress_ + kStuck) {
            std::printf("run %d: nothing goes on\n%s", done_, host::screen::tree(20000).c_str());
            std::fflush(stdout);
            _exit(1);
        }
        EventModeManager& run = *EventModeManager::getInstance();
        // Whom he met on the road, he greets here.
        if (host::screen::find("txt_title") && press("btn_ok")) return;
        if (host::screen::find("EventResult")) return leave();
        if (run.isStartMode()) return play();
        if (host::screen::find("container.start")) {
            began_ = now();
            press("container.start");
        } else if (host::screen::find("ZoneNavigator") && now() > asked_ + 8) {
            enter();
        }
    }

    void enter() {
        if (done_ == runs_) return finish();
        asked_ = progress_ = now();
        isReported_ = false;
        step_ = engine::random::integer(1, kSteps);
        // A player of this run: how fast he taps, how well he aims, when he has had enough.
        taps_ = engine::random::integer(1, kFastest);
        aim_ = engine::random::integer(0, 100);
        patience_ = chance(15) ? engine::random::integer(1, 20) : kPatient;
        device_.steerServer(kFreeEntries);
        host::game::act({"enter", std::to_string(41100000 + kind_ * 100 + step_)}, [](int) {});
    }

    void play() {
        next_ = now() + 1.0 / taps_;
        if (now() > began_ + patience_) {
            if (!press("TorvoPopupBasic>btn_ok") && !press("btn_ok")) press("btn_exit");
            next_ = now() + 0.5;
            return;
        }
        if (kind_ == 3 && chance(5)) return touch({300, 600}, {0, 120});
        if (kind_ == 2 && chance(aim_) && host::game::value("targets", 0) == "0") {
            next_ = now();
            return;
        }
        touch({static_cast<float>(engine::random::integer(40, 680)),
               static_cast<float>(engine::random::integer(100, 1000))});
    }

    void leave() {
        next_ = now() + 0.5;
        if (!isReported_ && now() > asked_ + 6) {
            isReported_ = true;
            next_ = now() + 1;  // until the answer has come
            return;
        }
        if (isReported_ && asked_ > 0) check();
        for (const char* button : {"btn_collect", "btn_leave", "btn_ok"})
            if (press(button)) return;
    }

    void check() {
        asked_ = -8;
        const EventModeManager& run = *EventModeManager::getInstance();
        Sums& sums = sums_[step_ - 1];
        ++sums.runs;
        const bool isWon = kind_ == 3 ? run.getTotalStone() > 0 : run.isLimit();
        sums.won += isWon;
        sums.tried[taps_] += patience_ == kPatient;
        sums.all[taps_] += isWon && patience_ == kPatient;
        sums.seconds += now() - began_;
        sums.share += static_cast<double>(run.getMonsterKillCount()) / run.getLimitCount();
        sums.brought += kind_ == 1 ? run.getTotalCoin().to_number() * (run.isLimit() ? 2 : 1)
                                   : run.getTotalCash();
        ++done_;
        for (const auto& [name, column] :
             {std::pair{"coin", "Coin"}, {"ruby", "Ruby"}, {"stone", "Stone"}}) {
            const std::string here = *host::game::value(name, 0);
            const std::string there = device_.serverValue(column);
            if (here == there) continue;
            ++faults_;
            std::printf("run %d, step %d: %s %s here, %s at the server\n", done_, step_, name,
                        here.c_str(), there.c_str());
        }
    }

    void finish() {
        static constexpr const char* kNames[] = {"", "coins", "rubies", "stone"};
        std::printf(
            "%s: %d runs, the purse was wrong %d times\n  step  runs  won  caught  seconds  "
            "brought  enough taps a second\n",
            kNames[kind_], done_, faults_);
        for (int step = 0; step < kSteps; ++step) {
            const Sums& s = sums_[step];
            if (s.runs > 0)
                std::printf("  %4d  %4d  %2.0f%%    %3.0f%%  %7.1f  %7.1f  %21d\n", step + 1,
                            s.runs, 100.0 * s.won / s.runs, 100 * s.share / s.runs,
                            s.seconds / s.runs, s.brought / s.runs, s.enough());
        }
        frames_.tell();
        std::fflush(stdout);
        _exit(faults_ > 0);  // the play behind it would stand there for days
    }

    host::Device& device_;
    const int kind_, runs_;
    int done_ = 0, faults_ = 0, step_ = 1, taps_ = 1, aim_ = 0, patience_ = 0;
    double next_ = 0, asked_ = 0, began_ = 0, progress_ = 0;  // by the game's clock
    bool isReported_ = false;
    Frames frames_;
    Sums sums_[kSteps];
};

}  // namespace

int main(int count, char** words) {
    const auto number = [&](int place, int otherwise) {
        return count > place ? std::atoi(words[place]) : otherwise;
    };
    if (const int kind = number(1, 0); kind >= 1 && kind <= 3) {
        host::Options options;
        options.headless = true;
        options.play = PLAY;
        options.seed = static_cast<uint32_t>(number(3, 1));
        host::Device device(options);
        const engine::Ref<Treasurer> treasurer(new Treasurer(device, kind, number(2, 500)));
        return device.run();
    }
    // The game lives once in a process.
    int failures = 0;
    for (const char* kind : {"1", "2", "3"}) {
        const pid_t child = fork();
        if (child == 0) execl("/proc/self/exe", words[0], kind, nullptr);
        int status = 0;
        waitpid(child, &status, 0);
        failures += status != 0;
    }
    return failures;
}
