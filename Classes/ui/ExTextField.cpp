/*
 * Shows a text field on top of a picture and steers its keyboard from the hit test. The picture
 * takes the touches and the field takes none, so `isHit` turns the touched point into a cursor
 * position by itself. It does so while being asked, before the base class gives the answer.
 */
#include "ui/ExTextField.h"

#include <algorithm>

#include "engine/base/Log.h"

ExTextField* ExTextField::create(const std::string& placeholder, const std::string& font,
                                 int fontSize, const std::string& image, engine::PictureKind kind) {
    return engine::create<ExTextField>(placeholder, font, fontSize, image, kind);
}

bool ExTextField::init(const std::string& placeholder, const std::string& font, int fontSize,
                       const std::string& image, engine::PictureKind kind) {
    if (!ImageView::init()) return false;
    load(image, kind);
    field_ = engine::TextField::create(placeholder, font, static_cast<float>(fontSize));
    field_->setAlignment(engine::AlignX::Left, engine::AlignY::Center);
    field_->setAnchor({0, 0.5f});
    field_->setTextColor({255, 255, 255});
    field_->setPlaceholder("Touch to Edit");
    field_->setCursorVisible(true);
    field_->setPlaceFraction({0.03f, 0.52f});
    field_->setSizeFraction({0.94f, 0.8f});  // a line that is longer stays on the picture
    field_->setTag(1);
    field_->setTakesTouches(false);  // the picture takes them
    addChild(field_);
    setTakesTouches(true);
    return true;
}

void ExTextField::moveCursorToEnd() {
    field_->setCursor(static_cast<int>(field_->letterCount()));
}

// Despite being const, each call opens or closes the keyboard, so don't call it merely to test a
// point. The letter comes from the share of the width, as if all letters were equally wide: with
// 10 letters and a width of 200, x = 93 gives 0.465 * 10 + 0.5, cut to letter 5.
bool ExTextField::isHit(engine::Vec2 world) const {
    const engine::Vec2 point = toNodeSpace(world);
    const engine::Size box = boundingBox().size;
    // Some room at the right for the cursor.
    if (engine::Rect({0, 0}, {box.width + 20, box.height}).contains(point)) {
        // Touches in the extra 20 points clamp to 1, which puts the cursor behind the last letter.
        const float along = box.width > 0 ? std::clamp(point.x / box.width, 0.0f, 1.0f) : 0;
        const int letter =
            static_cast<int>(along * static_cast<float>(field_->letterCount()) + 0.5f);
        engine::log::debug("xrel = %f", static_cast<double>(along));
        engine::log::debug("letterindex = %d", letter);
        field_->openKeyboard();
        field_->setCursor(letter);
    } else {
        field_->closeKeyboard();
    }
    return ImageView::isHit(world);
}
