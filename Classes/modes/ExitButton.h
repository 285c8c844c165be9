#pragma once

#include <functional>

#include "engine/ui/Widgets.h"

class TorvoPopupBasic;

// The way out of a side battle, at the upper right. It asks first; the battle goes on meanwhile.
// Dead until the run begins and after its end, which also closes the question, and the one whether
// to quit the game.
class ExitButton : public engine::Button {
public:
    // The question's title by its text's id, and what giving up does.
    static ExitButton* create(const char* question, std::function<void()> giveUp) {
        return engine::create<ExitButton>(question, std::move(giveUp));
    }
    bool init(const char* question, std::function<void()> giveUp);
    using engine::Button::init;

    void setRunning(bool running);

private:
    void ask();

    const char* question_ = "";
    std::function<void()> giveUp_;
    engine::Weak<TorvoPopupBasic> asked_;
};
