/*
 * Runs callbacks by pairs of state and trigger, over a deque whose last entry is the top. Entering
 * swaps the top, a signal searches downwards, and popping wakes the state below.
 */
#include "battle/Fsm.h"

namespace fsm {

void stack::bind(int state, int trigger, Callback callback) {
    callbacks_[{state, trigger}] = std::move(callback);
}

bool stack::call(int state, int trigger) const {
    const auto found = callbacks_.find({state, trigger});
    if (found == callbacks_.end()) return false;
    const Callback callback = found->second;  // may change the stack and its callbacks
    callback();
    return true;
}

void stack::enter(int state) {
    if (states_.empty()) {
        states_.push_back(state);
    } else {
        call(states_.back(), kQuit);
        states_.back() = state;
    }
    call(state, kInit);
}

bool stack::signal(int trigger) {
    for (std::size_t above = 0; above < states_.size(); ++above) {
        if (!call(states_[states_.size() - 1 - above], trigger)) continue;
        // The callback has already run. With 1, 2, 3 stacked and only 1 reacting, above is 2, so 3
        // and then 2 quit and go.
        for (; above > 0 && states_.size() > 1; --above) {
            call(states_.back(), kQuit);
            states_.pop_back();
        }
        return true;
    }
    return false;
}

void stack::pop() {
    if (states_.empty()) return;
    call(states_.back(), kQuit);
    states_.pop_back();
    if (!states_.empty()) call(states_.back(), kBack);
}

}  // namespace fsm
