#pragma once

#include <string>
#include <string_view>

#include "engine/draw/Sprite.h"

// A thing's picture on its ground, both cut to the shape of their place: weapons, skills, clothes.
// Grey while it is not the player's.
class ClippedIcon : public engine::Node {
public:
    // In the middle of a place in a layout ("clipping_node"). The mask is a picture of which only
    // the alpha counts; it gives the size. Without a mask nothing is cut, without a ground the
    // thing lies on the place itself.
    static ClippedIcon* addTo(engine::Node* place, std::string_view mask, std::string_view ground);

    void setIcon(const std::string& frame);  // fills the mask's shorter side
    void setGrey(bool grey);
    // Drawn over the thing, and cut like it: a light that answers a touch.
    void addInside(engine::Node* node);

private:
    engine::Node* inside_ = nullptr;
    engine::Sprite* ground_ = nullptr;
    engine::Sprite* icon_ = nullptr;
};
