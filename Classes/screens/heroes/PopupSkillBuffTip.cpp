/*
 * Fills a tooltip about a skill's strength and fits its box to the texts. Opening it creates the
 * popup, hands it to the HUD and then gives it its contents. Five rows stand one below another:
 * title, present effect, caption, next effect and requirement. All texts have to be set before the
 * layout step, which measures the rows, sizes the box and only then places them.
 */
#include "screens/heroes/PopupSkillBuffTip.h"

#include <algorithm>

#include "engine/base/Text.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"

namespace {

constexpr float kMargin = 20, kGap = 10;

void place(engine::Node* node, engine::Vec2 anchor, engine::Vec2 position) {
    // A node that ignores its anchor would be placed by its corner whatever anchor is set, so this
    // is switched off first.
    node->setIgnoresAnchor(false);
    node->setAnchor(anchor);
    node->setPosition(position);
}

}  // namespace

void PopupSkillBuffTip::open(const Tip& tip) {
    PopupSkillBuffTip* popup = create();
    if (!popup) return;
    popup->setName("skill.tip");
    SceneHudManager::getInstance()->addHud(popup, SceneHudManager::Popup);
    popup->setUI(tip);
}

bool PopupSkillBuffTip::init() {
    if (!Layer::init() || !createUI("res/dev/csb/menu/hero/skill/skill_buff_tip.csb")) return false;
    now_ = find<engine::Text>("label_value_01");
    next_ = find<engine::Text>("label_value_02");
    middle_ = find<engine::Widget>("container_middle");
    bottom_ = find<engine::Widget>("container_bottom");
    // A layout that lacks one of these parts makes init() fail, so the methods below use them
    // without a check.
    return box_ && titleRow_ && now_ && next_ && middle_ && bottom_;
}

void PopupSkillBuffTip::setUI(const Tip& tip) {
    setTitleUI(tip);
    now_->setText(tip.details);
    setMiddleUI();
    setBottomUI(tip);
    next_->setText(tip.next);
    resizePopupUI();
    show();
}

void PopupSkillBuffTip::setTitleUI(const Tip& tip) {
    auto* icon = titleRow_->find<engine::ImageView>("img_icon");
    auto* label = titleRow_->find<engine::Text>("label_value");
    icon->load(tip.icon, engine::PictureKind::Frame);
    label->setText(tip.title + " " + tip.level);
    const float height = std::max(icon->size().height, label->size().height);
    // The 20 is the gap between icon and label. An icon 40 wide and a label of 100 make a row of
    // 160, with the label starting at 60.
    titleRow_->setSize({icon->size().width + label->size().width + 20, height});
    place(icon, {0, 0.5f}, {0, height / 2});
    place(label, {0, 0.5f}, {icon->size().width + 20, height / 2});
}

void PopupSkillBuffTip::setMiddleUI() {
    middle_->find<engine::Text>("label_value")->setText(directText("ui_0005_04"));
}

void PopupSkillBuffTip::setBottomUI(const Tip& tip) {
    bottom_->setVisible(tip.required != 0);
    // Hiding the row isn't enough, since resizePopupUI() counts hidden rows too. With no size it
    // adds nothing but its gap.
    if (tip.required == 0) return bottom_->setSize(engine::Size::ZERO);
    auto* label = bottom_->find<engine::Text>("label_value");
    auto* icon = bottom_->find<engine::ImageView>("img_icon");
    auto* level = bottom_->find<engine::Text>("label_level");
    label->setText(directText("ui_0005_12"));
    level->setText(engine::format("%d", tip.required));
    const engine::Size text = label->size(), picture = icon->size();
    const float height = std::max(text.height, picture.height);
    bottom_->setSize({text.width + picture.width + level->size().width + 20, height});
    place(label, {0, 0.5f}, {0, height / 2});
    place(icon, {0, 0.5f}, {text.width + 10, height / 2});
    place(level, {0, 0.5f}, {picture.width + 5, picture.height / 2});
}

void PopupSkillBuffTip::resizePopupUI() {
    engine::Node* const rows[] = {titleRow_, now_, middle_, next_, bottom_};
    auto* caption = middle_->find<engine::Text>("label_value");
    // Shrunk to its caption before measuring, so that the width from an earlier layout can't keep
    // the box wide.
    middle_->setSize(caption->size());
    // Two margins and the four gaps between five rows make 80. Rows of 40, 60, 20, 60 and 30 bring
    // the height to 290.
    float width = 0, height = 2 * kMargin + 4 * kGap;
    for (const engine::Node* row : rows) {
        width = std::max(width, row->size().width);
        height += row->size().height;
    }
    width += 2 * kMargin;
    box_->setSize({width, height});

    // The caption parts the box in two, with a line to each side of it.
    const float line = caption->size().height / 2;
    // Now as wide as the box, for the lines at its sides. The height stays as measured, so the sum
    // above still holds.
    middle_->setSize({width, caption->size().height});
    place(caption, {0.5f, 0.5f}, {width / 2, line});
    place(middle_->find("img_line_left"), {0, 0.5f}, {10, line});
    place(middle_->find("img_line_right"), {1, 0.5f}, {width - 10, line});

    // Rows hang from their upper left corners. In the box of 290 the title is at 270, and the next
    // row at 270 - 40 - 10 = 220. The middle row starts at 0 because it spans the margins too.
    float y = height - kMargin;
    for (engine::Node* row : rows) {
        place(row, {0, 1}, {row == middle_ ? 0 : kMargin, y});
        y -= row->size().height + kGap;
    }
}
