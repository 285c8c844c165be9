#pragma once

#include <deque>
#include <functional>
#include <map>
#include <string_view>
#include <utility>

// A small stack of states that tells which motion of a fighter runs now.
namespace fsm {

// Names of up to four letters as numbers: "idle", "run".
constexpr int code(std::string_view name) {
    int packed = 0;
    for (const char letter : name) packed = packed << 8 | static_cast<unsigned char>(letter);
    return packed;
}

// What a state can be told by the stack itself.
inline constexpr int kInit = code("init");  // it is on top now
inline constexpr int kQuit = code("quit");  // it leaves the top
inline constexpr int kPush = code("push");  // another one covers it
inline constexpr int kBack = code("back");  // it is on top again

class stack {
public:
    using Callback = std::function<void()>;

    explicit stack(int first) { enter(first); }
    ~stack() {
        while (!states_.empty()) pop();
    }

    // What happens when this state hears that trigger; one callback for each pair.
    void bind(int state, int trigger, Callback callback);
    bool call(int state, int trigger) const;  // whether somebody reacts
    // Puts the state in the place of the top one, even when it is the same.
    void enter(int state);
    // The topmost state that reacts hears it, and those above it go. A callback decides what to
    // play; the state stays.
    bool signal(int trigger);
    void pop();
    int top() const { return states_.empty() ? 0 : states_.back(); }

private:
    std::map<std::pair<int, int>, Callback> callbacks_;
    std::deque<int> states_;  // the last is the top
};

}  // namespace fsm
