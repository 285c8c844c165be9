#pragma once

#include <functional>
#include <string>
#include <vector>

#include "ui/Screen.h"

class ClippedIcon;
class NoticeUI;
namespace engine {
class Skeleton;
}

// A card of those one chooses from: who waits behind a doorway, or how hard it shall be. A closed
// one still shows what it hides, and says when it opens.
class SlotSelector : public Screen {
public:
    enum Look { Doorway, Difficulty, Step };
    struct Choice {
        std::string icon{};
        std::string closed{};   // why it can't be chosen; "" = it can
        std::string caption{};  // the doorways have none
        std::string element{};  // the days' masters only
        bool isNew = false;
    };

    static SlotSelector* create(Look look, const Choice& choice, std::function<void()> picked) {
        return engine::create<SlotSelector>(look, choice, std::move(picked));
    }
    using Screen::init;
    bool init(Look look, const Choice& choice, std::function<void()> picked);
    void select(bool chosen) { part("img_select")->setVisible(chosen); }

protected:
    void fill() override;

private:
    void press();

    Look look_ = Doorway;
    Choice choice_;
    std::function<void()> picked_;
    engine::Skeleton* flash_ = nullptr;  // a child
};

// A row of such cards, in the middle of their view as long as they all find room there. Without any
// choice a closed one says that there is nothing yet.
class ContentSelector {
public:
    void load(engine::ScrollView* view, SlotSelector::Look look,
              std::vector<SlotSelector::Choice> choices, std::function<void(int)> picked);
    void select(int index);  // only shows it

private:
    std::vector<SlotSelector*> cards_;  // the view's
};
