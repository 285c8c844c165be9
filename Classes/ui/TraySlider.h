#pragma once

#include <vector>

#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"

// Picks one of several pictures: a closed cell shows the choice, a tab at its right slides a tray
// out. It hears no touches itself: its owner asks `inBounds` and then opens or closes it.
class TraySlider : public engine::Node {
public:
    struct Colors {
        engine::Color4 frameFill, frameBorder, backgroundFill, backgroundBorder, tabFill, tabBorder;
    };

    static TraySlider* create() { return engine::create<TraySlider>(); }
    static TraySlider* createWithSpritesRectAndColors(const std::vector<engine::Sprite*>& sprites,
                                                      const engine::Rect& cell,
                                                      const Colors& colors);
    using Node::init;
    bool init(const std::vector<engine::Sprite*>& sprites, const engine::Rect& cell,
              const Colors& colors);

    // Remembers the cell under the point.
    bool inBounds(engine::Vec2 point);
    void open();
    void close();
    bool isOpen() const { return open_; }
    bool moving() const { return moving_; }
    int getSelected() const { return selected_ - 1; }

private:
    void scaleSprite(engine::Sprite* sprite) const;
    void pick();
    void showItems(bool visible);

    bool open_ = false, moving_ = false;
    int selected_ = 0, previous_ = 0;  // 0 = the closed cell
    float openShift_ = 0;
    std::vector<engine::Ref<engine::Sprite>> items_;
    engine::Rect cell_, touchArea_;
    engine::DrawNode *frame_ = nullptr, *background_ = nullptr, *tab_ = nullptr;
    engine::Sprite *arrow_ = nullptr, *choice_ = nullptr;
};
