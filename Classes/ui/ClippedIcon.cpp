/*
 * Builds a small tree once in addTo: an inner node, plain or clipping, that carries a ground
 * sprite and an icon sprite. Later calls only change the icon's frame, switch the grey shader on
 * both sprites or put more content inside.
 */
#include "ui/ClippedIcon.h"

#include <algorithm>

#include "engine/draw/Shapes.h"
#include "ui/ColorHelper.h"
#include "ui/Labels.h"

ClippedIcon* ClippedIcon::addTo(engine::Node* place, std::string_view mask,
                                std::string_view ground) {
    auto* icon = engine::create<ClippedIcon>();
    icon->setAnchor({0.5f, 0.5f});
    icon->setPosition(middleOf(place));
    if (mask.empty()) {
        icon->inside_ = engine::Node::create();
    } else {
        auto* stencil = engine::Sprite::createWithFrame(mask);
        // The stencil gives the node its size, so this comes before anything that is placed by
        // middleOf(icon).
        icon->setSize(stencil->size());
        stencil->setPosition(middleOf(icon));
        icon->inside_ = engine::ClippingNode::create(stencil);
    }
    icon->addChild(icon->inside_);
    icon->setCascadesOpacity(true);
    icon->inside_->setCascadesOpacity(true);
    icon->addInside(icon->ground_ = engine::Sprite::createWithFrame(ground));
    if (!mask.empty()) icon->ground_->setSize(icon->size());
    icon->addInside(icon->icon_ = engine::Sprite::createWithFrame(""));
    place->addChild(icon);
    return icon;
}

void ClippedIcon::addInside(engine::Node* node) {
    node->setPosition(middleOf(this));
    inside_->addChild(node);
}

void ClippedIcon::setIcon(const std::string& frame) {
    icon_->setFrame(frame);
    const float room = std::min(size().width, size().height);
    // Scales by the width to the shorter side: a picture 200 wide in a 100 x 80 mask gets 80 / 200
    // = 0.4.
    if (room > 0 && icon_->hasPicture()) icon_->setScale(room / icon_->size().width);
}

void ClippedIcon::setGrey(bool grey) {
    for (engine::Sprite* part : {ground_, icon_})
        grey ? Color::ColorHelper::setGrayScaleShaderProgram(part)
             : Color::ColorHelper::releaseShaderProgram(part);
}
