/*
 * Shows a dimmed panel with a box whose size follows its contents. init builds the nodes through
 * createUI, and onEnter announces the tooltip and connects the touch. The caller then sets the
 * title, adds lines and finishes with setupEnd, which measures everything once and starts the
 * opening animation. shown_ and closed_ frame the time in which a touch counts: after the
 * animation and before the removal is asked for.
 */
#include "ui/TouchTooltip.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "engine/actions/Action.h"
#include "ui/Labels.h"
#include "ui/LightCSLoader.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

bool TouchTooltip::init() {
    if (!Layer::init() || !createUI("res/dev/csb/notice/container_icon_tip.csb")) return false;
    if (titleLabel_) {
        titleLabel_->setOutline(OUTLINE_COLOR, 2);
        titleLabel_->setShadow(OUTLINE_COLOR, {2, -2});
    }
    return true;
}

void TouchTooltip::open(const std::string& icon, const std::string& title,
                        const std::string& text) {
    TouchTooltip* const tip = create();
    if (!tip) return;
    tip->setName("tooltip");
    // The tooltip joins the screen before it has contents, which works because createUI keeps the
    // box hidden until setupEnd.
    SceneHudManager::getInstance()->addChild(tip, SceneHudManager::Popup);
    tip->setTitle(icon, title, engine::PictureKind::Frame);
    tip->addText(text, 28);
    tip->setupEnd();
}

bool TouchTooltip::createUI(const std::string& layout) {
    anchorInMiddle(this);
    setSize(SceneHudManager::getInstance()->getPlayGameHudSize());
    setPosition(middleOf(this));

    layout_ = Torvo::LightCSLoader::getInstance()->createNode(layout);
    if (!layout_) return false;
    anchorInMiddle(layout_);
    layout_->setSize(size());
    layout_->setPosition(middleOf(this));
    addChild(layout_);

    panel_ = layout_->find<engine::Panel>("root");
    box_ = layout_->find<engine::ImageView>("bg");
    titleRow_ = layout_->find<engine::Widget>("container_title");
    // A layout without one of these parts still counts as created. The title's icon and label then
    // stay null, and the later methods check for what they use.
    if (!panel_ || !box_ || !titleRow_) return true;
    panel_->setAdaptsToPicture(false);
    anchorInMiddle(panel_);
    panel_->setSize(layout_->size());
    panel_->setPosition(middleOf(layout_));
    panel_->setBackgroundOpacity(178);

    box_->setSliced(true);
    box_->setAdaptsToPicture(false);
    anchorInMiddle(box_);
    box_->setPosition(middleOf(panel_));
    // Touches on the box fall through to the panel, so touching the explanation closes it as well.
    box_->setTakesTouches(false);
    box_->setVisible(false);

    titleRow_->setAdaptsToPicture(false);
    titleIcon_ = titleRow_->find<engine::ImageView>("img_icon");
    titleLabel_ = titleRow_->find<engine::Text>("label_value");
    return true;
}

void TouchTooltip::setTitle(const std::string& icon, const std::string& title,
                            engine::PictureKind kind) {
    if (titleIcon_) titleIcon_->load(icon, kind);
    if (titleLabel_) titleLabel_->setText(title);
}

void TouchTooltip::addText(const std::string& text, int size) {
    if (!box_) return;
    constexpr float kWidest = 620;
    engine::Label* line = makeLabel(text, static_cast<float>(size));
    if (line->size().width > kWidest) line->setDimensions({kWidest, 0});
    // The top left corner is the anchor, which lets resetSizeTooltip place lines from the top
    // down.
    line->setAnchor({0, 1});
    box_->addChild(line);
    lines_.push_back(line);
}

void TouchTooltip::setPanelOpacity(float opacity) {
    // The value is not clamped here, so callers must keep it within 0 to 1; 0.5 gives 127.
    if (panel_) panel_->setBackgroundOpacity(static_cast<uint8_t>(opacity * 255));
}

// Must come after the title and all lines: a line added later is neither measured nor placed.
void TouchTooltip::setupEnd() {
    if (!box_ || !titleRow_) return;
    resetSizeTooltip();
    show();
}

void TouchTooltip::resetSizeTooltip() {
    constexpr float kMargin = 20, kGap = 10;
    const engine::Size icon = titleIcon_ ? titleIcon_->size() : engine::Size::ZERO;
    const engine::Size text = titleLabel_ ? titleLabel_->size() : engine::Size::ZERO;
    const engine::Size row{icon.width + text.width + kGap, std::max(icon.height, text.height)};
    titleRow_->setSize(row);

    // Widths take the maximum and heights add up. An icon of 40 by 40 and a title of 100 by 30
    // make a row of 150 by 40; one line of 300 by 60 then gives a box of 340 by 150 with the
    // margins.
    engine::Size box = row;
    for (const engine::Label* line : lines_) {
        box.width = std::max(box.width, line->size().width);
        box.height += line->size().height + kGap;
    }
    box.width += 2 * kMargin;
    box.height += 2 * kMargin;
    box_->setSize(box);
    box_->setPosition(middleOf(panel_));

    // Walks down from the top margin in the same steps that made the height. In that example the
    // row is at 130 and the line at 80, so the line ends at 20, exactly the bottom margin.
    float y = box.height - kMargin;
    titleRow_->setPosition({kMargin, y});
    y -= row.height + kGap;
    for (engine::Label* line : lines_) {
        line->setPosition({kMargin, y});
        y -= line->size().height + kGap;
    }
}

void TouchTooltip::show() {
    // Returns to the scale the layout gave the box. The opacity starts at 0 and rises only in the
    // second step, so the smallest sizes are not seen.
    const float scale = box_->scale();
    box_->setVisible(true);
    box_->setOpacity(0);
    box_->runAction(actions::sequence({
        actions::scaleTo(0.05f, 0.5f * scale),
        actions::together({actions::scaleTo(0.075f, 1.2f * scale), actions::fadeIn(0.075f)}),
        actions::scaleTo(0.035f, scale),
        actions::call([this] { shown_ = true; }),
    }));
}

void TouchTooltip::onEnter() {
    Layer::onEnter();
    addPopup();
    setup();
}

void TouchTooltip::addPopup() {
    // Resets both flags on entry, before show can run in open, so the end of the animation is what
    // makes the tooltip ready to close.
    shown_ = closed_ = false;
    events::post<engine::Node>(events::addUi, this);
}

void TouchTooltip::setTouchEvent() {
    if (!panel_) return;
    panel_->setTakesTouches(true);
    panel_->setSwallowsTouches(true);
    panel_->setTouchHandler(onEnded([this] {
        if (!shown_ || closed_) return;
        AudioManager::getInstance()->playSe("SE.UI.Notice.TextShow");
        removePopup();
    }));
}

// Posts the removal once; closed_ also silences the touch handler while the request is being
// handled.
void TouchTooltip::removePopup() {
    if (closed_) return;
    closed_ = true;
    events::post<engine::Node>(events::removeUi, this);
}
