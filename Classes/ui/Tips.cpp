/*
 * Shows the game's tips in two forms. TipViewer works through a queue: showTip takes the front and
 * holds it, actionDisableTip slides it out, and next shows the one after it or refills an empty
 * queue from the tip file. busy_ is set from showTip until clearLine, so two tips never share the
 * line. TipObject shows a single tip, drawn by number.
 */
#include "ui/Tips.h"

#include "app/Events.h"
#include "data/ValueHelper.h"
#include "engine/actions/Action.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "ui/Labels.h"
#include "ui/LightCSLoader.h"

namespace actions = engine::actions;

namespace {

constexpr char kTips[] = "data/%s_tip.json";
constexpr int kHold = 3;  // the tag of the action that lets a tip stand

}  // namespace

namespace UI {

void TipViewer::onEnter() {
    Node::onEnter();
    setup();
    addEventListener();
    reload();
}

void TipViewer::setup() {
    if (label_) return;
    engine::Node* layout =
        Torvo::LightCSLoader::getInstance()->createNode("res/dev/csb/notice/node_tip_viewer.csb");
    // Without a layout label_ stays null, and showTip then does nothing.
    if (!layout) return;
    panel_ = layout->find<engine::Panel>("bg_panel");
    label_ = layout->find<engine::Text>("label");
    if (panel_) {
        panel_->setSize({550, 58});
        panel_->setVisible(false);
    }
    if (auto* clipping = layout->find<engine::Widget>("cliping"))
        clipping->setSizeFraction({0.93f, 1.0f});
    if (label_) label_->setText("");
    addChild(layout);
}

void TipViewer::addEventListener() {
    events::hear(events::showTipViewer, this, [this](const engine::ValueMap* line) {
        if (line) addQueueTipList(*line);
    });
    events::hear(events::reloadTip, this, [this] { reload(); });
}

void TipViewer::loadTipList() {
    queue_ = {};
    for (const auto& [id, text] : FinderLocaleManager().getFile(kTips).all()) queue_.push(text);
    // The font is set at each load because a reload may follow a change of language.
    if (label_) label_->setFont(languageFont());
    showTip();
}

void TipViewer::showTip() {
    if (busy_ || queue_.empty() || !label_ || !panel_) return;
    label_->setText(queue_.front());
    panel_->setVisible(true);
    busy_ = true;
    queue_.pop();
    engine::Action* hold =
        actions::sequence({actions::delay(3), actions::call([this] { actionDisableTip(); })});
    hold->setTag(kHold);
    runAction(hold);
}

void TipViewer::actionDisableTip() {
    const float width = label_->size().width;
    // The time grows with the width, so from x = 0 a tip of any length leaves at 100 units a
    // second: one 450 wide takes 4.5 seconds.
    label_->runAction(
        actions::sequence({actions::moveTo(width * 0.01f, {-width, label_->position().y}),
                           actions::call([this] { next(); })}));
}

void TipViewer::clearLine() {
    if (!label_ || !panel_) return;
    label_->setText("");
    label_->setPosition({0, label_->position().y});
    panel_->setVisible(false);
    busy_ = false;
}

void TipViewer::next() {
    clearLine();
    if (queue_.empty())
        loadTipList();
    else
        showTip();
}

void TipViewer::reload() {
    // Were the old tip's time to run on, it would cut every later one short.
    stopActionByTag(kHold);
    if (label_) label_->stopAllActions();
    // This has to come before loadTipList: with busy_ still set, showTip would return without
    // showing anything.
    clearLine();
    loadTipList();
}

void TipViewer::addQueueTipList(const engine::ValueMap& line) {
    const std::string text = ValueHelper::tryGetStr(line, "Description", "");
    if (text.empty()) return;
    queue_.push(text);
    // An idle viewer shows the line at once; otherwise it waits behind the tips already queued.
    showTip();
}

void TipViewer::removeQueueTipList() {
    // The tip on show has left the queue already, so this drops the next one waiting.
    if (!queue_.empty()) queue_.pop();
}

}  // namespace UI

void TipObject::onEnter() {
    Node::onEnter();
    setup();
    show();
}

void TipObject::setup() {
    if (label_) return;
    label_ = engine::Label::create("", "", 28);
    label_->setDimensions({640, 300});
    label_->setAlignment(engine::AlignX::Center, engine::AlignY::Top);
    label_->setPosition(middleOf(this));
    addChild(label_);
}

void TipObject::show() {
    const int count = static_cast<int>(FinderLocaleManager().getFile(kTips).all().size());
    if (count == 0) return;
    // The ids have to run from tip_0001 up to the count without gaps: a draw of 7 asks for
    // tip_0007.
    const std::string id = engine::format("tip_%04d", engine::random::integer(1, count));
    label_->setText(FinderLocaleManager().getString(kTips, id));
}
