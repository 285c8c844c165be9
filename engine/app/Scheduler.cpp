#include "engine/app/Scheduler.h"

#include <algorithm>
#include <cmath>
#include <mutex>
#include <vector>

#include "engine/actions/ActionRunner.h"
#include "engine/app/Clock.h"
#include "engine/scene/NodeState.h"

namespace engine {

namespace {

// Frames add up to a hair less than an interval that is a whole number of them.
constexpr double kHair = 1e-6;

struct Timer : Object {
    Object* target = nullptr;
    Weak<Object> life;
    Node* node = nullptr;  // the target, when it is one
    std::string key;
    double interval = 0, elapsed = 0, sinceCall = 0;
    int left = 0;  // calls to come
    bool gone = false;
    std::function<void(float)> call;
};

struct Delayed {
    double due;
    int64_t order;
    std::function<void()> call;
};

}  // namespace

struct Scheduler::State {
    std::vector<Node*> updates;  // gaps are closed after each walk
    bool updateGaps = false;
    std::vector<Ref<Timer>> timers;
    int walks = 0;

    std::mutex lock;  // guards what follows
    std::vector<std::function<void()>> posted;
    std::vector<Delayed> delayed;
    int64_t orders = 0;

    Timer* timer(const Object* target, std::string_view key) {
        for (Timer* timer : timers)
            if (timer->target == target && timer->key == key && !timer->gone && timer->life)
                return timer;
        return nullptr;
    }

    // A function may hold the last reference to what is just running, so it goes with the frame.
    template <class Choose>
    void drop(Choose choose) {
        for (Ref<Timer>& timer : timers)
            if (choose(*timer)) timer->gone = true;
        if (walks) return;
        std::erase_if(timers, [](const Ref<Timer>& timer) {
            if (!timer->gone) return false;
            timer->retain();
            timer->autorelease();
            return true;
        });
    }

    void runUpdates(float dt) {
        ++walks;
        const std::size_t count = updates.size();
        for (std::size_t i = 0; i < count; ++i) {
            Node* node = updates[i];
            if (!node) continue;
            const Node::State& state = Node::State::of(node);
            if (!state.running || state.paused) continue;
            Ref<Node> alive(node);
            node->update(dt);
        }
        --walks;
        if (walks || !updateGaps) return;
        updateGaps = false;
        std::erase(updates, nullptr);
        for (std::size_t i = 0; i < updates.size(); ++i)
            Node::State::of(updates[i]).updateSlot = static_cast<int>(i);
    }

    void runTimers(float dt) {
        if (timers.empty()) return;
        ++walks;
        const std::size_t count = timers.size();
        for (std::size_t i = 0; i < count; ++i) {
            const Ref<Timer> timer = timers[i];
            if (timer->gone) continue;
            const Ref<Object> target = timer->life.get();
            if (!target) {
                timer->gone = true;
                continue;
            }
            if (timer->node && (!timer->node->isRunning() || timer->node->isPaused())) continue;
            timer->elapsed += dt;
            timer->sinceCall += dt;
            if (timer->elapsed + kHair < timer->interval) continue;
            if (timer->interval > 0)
                timer->elapsed =
                    std::max(0.0, std::fmod(timer->elapsed + kHair, timer->interval) - kHair);
            const double passed = std::exchange(timer->sinceCall, 0);
            if (timer->left > 0 && --timer->left == 0) timer->gone = true;
            timer->call(static_cast<float>(passed));
        }
        if (--walks == 0) drop([](const Timer& timer) { return timer.gone; });
    }

    void runPosted() {
        std::vector<std::function<void()>> now;
        {
            std::lock_guard guard(lock);
            now.swap(posted);
            if (!delayed.empty()) {
                const double time = clock::monotonicSeconds() + kHair;
                const auto due =
                    std::partition(delayed.begin(), delayed.end(),
                                   [&](const Delayed& each) { return each.due > time; });
                std::sort(due, delayed.end(), [](const Delayed& a, const Delayed& b) {
                    return a.due != b.due ? a.due < b.due : a.order < b.order;
                });
                for (auto each = due; each != delayed.end(); ++each)
                    now.push_back(std::move(each->call));
                delayed.erase(due, delayed.end());
            }
        }
        for (const auto& call : now) call();
    }
};

Scheduler& Scheduler::instance() {
    static auto* scheduler = new Scheduler();  // never destroyed: workers post to the very end
    return *scheduler;
}

Scheduler::Scheduler() : state_(new State) {}
Scheduler::~Scheduler() {
    delete state_;
}

void Scheduler::startUpdate(Node* node) {
    int& slot = Node::State::of(node).updateSlot;
    if (slot >= 0) return;
    slot = static_cast<int>(state_->updates.size());
    state_->updates.push_back(node);
}

void Scheduler::stopUpdate(Node* node) {
    int& slot = Node::State::of(node).updateSlot;
    if (slot < 0) return;
    state_->updates[slot] = nullptr;
    state_->updateGaps = true;
    slot = -1;
}

bool Scheduler::updates(const Node* node) const {
    return Node::State::of(node).updateSlot >= 0;
}

void Scheduler::schedule(Object* target, std::string_view key, float interval,
                         std::function<void(float)> call, int repeat) {
    if (Timer* timer = state_->timer(target, key)) {
        timer->interval = interval;
        return;
    }
    auto* timer = new Timer();
    timer->autorelease();
    timer->target = target;
    timer->life = target;
    timer->node = dynamic_cast<Node*>(target);
    timer->key = key;
    timer->interval = interval;
    timer->left = repeat == kForever ? 0 : repeat + 1;
    timer->call = std::move(call);
    if (timer->node) Node::State::of(timer->node).uses |= Node::State::Timers;
    state_->timers.emplace_back(timer);
}

void Scheduler::unschedule(Object* target, std::string_view key) {
    state_->drop([&](const Timer& timer) { return timer.target == target && timer.key == key; });
}

void Scheduler::unscheduleAll(Object* target) {
    if (auto* node = dynamic_cast<Node*>(target)) {
        stopUpdate(node);
        uint8_t& uses = Node::State::of(node).uses;
        if (!(uses & Node::State::Timers)) return;
        uses &= static_cast<uint8_t>(~Node::State::Timers);
    }
    state_->drop([&](const Timer& timer) { return timer.target == target; });
}

bool Scheduler::isScheduled(const Object* target, std::string_view key) const {
    return state_->timer(target, key) != nullptr;
}

void Scheduler::post(std::function<void()> call) {
    std::lock_guard guard(state_->lock);
    state_->posted.push_back(std::move(call));
}

void Scheduler::postAfter(double seconds, std::function<void()> call) {
    std::lock_guard guard(state_->lock);
    state_->delayed.push_back(
        {clock::monotonicSeconds() + seconds, ++state_->orders, std::move(call)});
}

void Scheduler::shutDown() {
    for (Node* node : state_->updates)
        if (node) Node::State::of(node).updateSlot = -1;
    state_->updates.clear();
    state_->drop([](const Timer&) { return true; });
    std::vector<std::function<void()>> posted;
    std::vector<Delayed> delayed;  // their functions go when the lock is free
    std::lock_guard guard(state_->lock);
    posted.swap(state_->posted);
    delayed.swap(state_->delayed);
}

void Scheduler::advance(float dt) {
    state_->runUpdates(dt);
    ActionRunner::instance().advance(dt);
    state_->runTimers(dt);
    state_->runPosted();
}

}  // namespace engine
