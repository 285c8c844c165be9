#pragma once

#include <queue>
#include <string>

#include "engine/base/Value.h"
#include "engine/ui/Widgets.h"

namespace UI {

// A line that shows the game's tips one after another, for ever: each stands 3 seconds, then runs
// out to the left. "show.tip.viewer" adds a line; a new language starts it anew.
class TipViewer : public engine::Node {
public:
    static TipViewer* create() { return engine::create<TipViewer>(); }
    void onEnter() override;

    void addQueueTipList(const engine::ValueMap& line);  // {"Description"}
    void removeQueueTipList();
    void reload();

private:
    void setup();
    void addEventListener();
    void loadTipList();
    void showTip();
    void actionDisableTip();
    void next();
    void clearLine();

    bool busy_ = false;
    engine::Panel* panel_ = nullptr;
    engine::Text* label_ = nullptr;
    std::queue<std::string> queue_;
};

}  // namespace UI

// One tip, picked at random when it enters the scene.
class TipObject : public engine::Node {
public:
    static TipObject* create() { return engine::create<TipObject>(); }
    void onEnter() override;

private:
    void setup();
    void show();
    engine::Label* label_ = nullptr;
};
