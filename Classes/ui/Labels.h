#pragma once

#include <string>
#include <string_view>

#include "app/Constants.h"
#include "app/FinderLocaleManager.h"
#include "app/LanguageManager.h"
#include "engine/draw/Label.h"
#include "engine/draw/Textures.h"
#include "engine/ui/Widgets.h"

// Text as the screens write it: in the font of the player's language, with an outline.
inline engine::Label* makeLabel(std::string_view text, float size,
                                engine::Color4 outline = OUTLINE_COLOR, int width = 2) {
    auto* label = engine::Label::create(text, LanguageManager::getInstance()->getFont(), size);
    label->setOutline(outline, width);
    return label;
}

inline const std::string& languageFont() {
    return LanguageManager::getInstance()->getFont();
}

inline constexpr char kBlankFrame[] = "res/dev/ui/common/base/img/img_blank.png";

// How large a cached picture is; nothing when there is none.
inline engine::Size frameSize(std::string_view name) {
    const engine::SpriteFrame* frame = engine::FrameCache::instance().get(name);
    return frame ? frame->size() : engine::Size::ZERO;
}

// Loads an icon that keeps its shape in the size given: nothing = the usual 65 x 50.
inline void loadIcon(engine::ImageView* icon, const std::string& frame, engine::Size size) {
    icon->load(frame, engine::PictureKind::Frame);
    icon->setCapInsets({engine::Vec2::ZERO, frameSize(frame)});
    icon->setSize(size == engine::Size::ZERO ? engine::Size{65, 50} : size);
}

// The middle of a node's box, for what is placed inside it.
inline engine::Vec2 middleOf(const engine::Node* node) {
    return {node->size().width * 0.5f, node->size().height * 0.5f};
}

// Puts a node's middle at its position, as screens and layouts in code want it.
inline void anchorInMiddle(engine::Node* node) {
    node->setIgnoresAnchor(false);
    node->setAnchor({0.5f, 0.5f});
}

// Runs a handler when a touch ends on a widget, and for nothing else.
inline engine::Widget::TouchHandler onEnded(std::function<void()> call) {
    return [call = std::move(call)](engine::Widget*, engine::TouchPhase phase) {
        if (phase == engine::TouchPhase::Ended) call();
    };
}
