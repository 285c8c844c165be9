#pragma once

#include <string>

#include "engine/ui/Widgets.h"

// A card says by its looks whether what lies on it is the player's, and whether it is the one on
// show.
enum class CardLook { Plain = 1, NotOwned = 2, Chosen = 3 };

inline void setCardLook(engine::ImageView* card, CardLook look) {
    const engine::Size size = card->size();
    card->load("res/dev/ui/menu/basic/img/img_card_0" + std::to_string(static_cast<int>(look)) +
                   ".png",
               engine::PictureKind::Frame);
    card->setSize(size);
}
