#pragma once

#include <span>
#include <string_view>

#include "app/GameComponent.h"
#include "battle/Fsm.h"

// What a fighter does now, and what it plays when that changes: the common half of `HeroAction` and
// `MonsterAction`, which bring the words they are told and the rows of what follows.
//
// He is in one state at a time. A word enters its state, even the same one anew; "idle" tells that
// a motion is over, which only some states answer. An unknown word changes nothing.
template <class Action>
class FighterAction : public GameComponent {
public:
    void state(std::string_view name) {
        if (name == "idle") {
            states_.signal(fsm::code("idle"));
            return;
        }
        for (const Message& message : messages_)
            if (message.name == name) return states_.enter(message.state);
    }
    int getState() const { return states_.top(); }

protected:
    struct Message {
        std::string_view name;
        int state;
    };
    struct Transition {
        int state, trigger;
        void (Action::*play)();
    };

    // The rows have to outlive the part.
    void learn(std::span<const Message> messages, std::span<const Transition> transitions) {
        messages_ = messages;
        for (const Transition& row : transitions)
            states_.bind(row.state, row.trigger,
                         [this, play = row.play] { (static_cast<Action*>(this)->*play)(); });
    }
    void enter(int state) { states_.enter(state); }

private:
    std::span<const Message> messages_;
    fsm::stack states_{0};
};
