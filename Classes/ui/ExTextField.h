#pragma once

#include <string>

#include "engine/ui/Widgets.h"

// A line of text on a picture that the player can change: a touch opens the keyboard at the touched
// letter, a touch beside it closes it.
class ExTextField : public engine::ImageView {
public:
    static ExTextField* create(const std::string& placeholder, const std::string& font,
                               int fontSize, const std::string& image, engine::PictureKind kind);
    using ImageView::init;
    bool init(const std::string& placeholder, const std::string& font, int fontSize,
              const std::string& image, engine::PictureKind kind);

    void moveCursorToEnd();
    bool isHit(engine::Vec2 world) const override;
    engine::TextField* field() const { return field_; }

private:
    engine::TextField* field_ = nullptr;
};
