#pragma once

#include <deque>
#include <functional>
#include <string>
#include <vector>

#include "ui/Screen.h"

class TorvoPopupBasic;

// The wisp's speech box: one line a tap, and after the last one it tells who opened it and goes.
// Its skip button asks first, and then ends the lessons (`skip.tutorial`) without telling.
class LayerCaption : public Screen {
public:
    static LayerCaption* create() { return engine::create<LayerCaption>(); }
    bool init() override;

    // By their ids. The first one stays for half a second at least: the finger that has just fought
    // may still be tapping.
    void showCaption(const std::vector<std::string>& texts, std::function<void()> closed);
    // Moves the box above or below what it speaks of: heights on the screen.
    void keepClearOf(float bottom, float top);

protected:
    void fill() override;

private:
    void show();
    void delay();
    void skip();
    void end();

    std::deque<std::string> texts_;
    std::function<void()> closed_;
    engine::Text* line_ = nullptr;  // of the layout
    engine::Weak<TorvoPopupBasic> question_;
    bool isBlocked_ = false, isOver_ = false;
};
