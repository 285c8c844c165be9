#include "notices/NoticeUI.h"

#include <climits>

#include "engine/draw/Sprite.h"

NoticeUI* NoticeUI::addTo(engine::Node* button) {
    auto* badge = engine::create<NoticeUI>();
    auto* dot = engine::Sprite::createWithFrame("res/dev/ui/common/icon/img/icon_notice.png");
    dot->setAnchor({1, 1});
    dot->setPosition(button->size().width, button->size().height);
    badge->addChild(dot, 0, "notice_icon");
    badge->hide();
    button->addChild(badge, INT_MAX, "notice_layout");
    return badge;
}
