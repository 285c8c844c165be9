/*
 * Shows a combo as an animated word and a number that pops up and goes. `onEnter` builds both
 * once, with `label_` as the mark that it is done; `setCombo` then picks the word by kind and
 * either starts the number's action or clears the number. Before the node has entered a scene,
 * `setCombo` does nothing.
 */
#include "battle/ComboLabel.h"

#include "app/Constants.h"
#include "app/LanguageManager.h"
#include "app/SpineManager.h"
#include "engine/actions/Action.h"
#include "engine/draw/Label.h"

using namespace engine::actions;

namespace {

constexpr float kStartY = -100.5f, kRestY = -67;

}  // namespace

void ComboLabel::onEnter() {
    Node::onEnter();
    if (!label_) createComboLabel();
}

void ComboLabel::createComboLabel() {
    word_ = SpineManager::getInstance()->getAnimation("res/local/spine/dungeon/common/combo/");
    if (word_) {
        word_->setPosition(size().width / 2, size().height / 2);
        addChild(word_);
    }
    label_ = engine::Label::create("", LanguageManager::getInstance()->getFont(), 56);
    label_->setAnchor({0.5f, 1});
    label_->setPosition(size().width / 2, kStartY);
    label_->setOutline(OUTLINE_COLOR, 2);
    addChild(label_);
}

void ComboLabel::setCombo(int count, ComboType type) {
    static constexpr const char* kWords[] = {"normal", "power", "miss"};
    // Kinds count from 1 and words from 0: Power is 2, so word 1. Values outside the table are
    // turned away below, before they can index it.
    const int word = static_cast<int>(type) - 1;
    if (!label_ || word < 0 || word > 2) return;
    if (word_) word_->setAnimation(0, kWords[word], false);
    if (type != ComboType::Miss) {
        setLabelAction(count);
        return;
    }
    label_->stopAllActions();
    label_->setVisible(false);
    label_->setText("");
}

void ComboLabel::setLabelAction(int count) {
    const float x = size().width / 2;
    // The next hit may come while the last pop still runs; its `hide` would take the new number
    // away too early.
    label_->stopAllActions();
    label_->setText(std::to_string(count));
    label_->setScale(1.5f);
    label_->setPosition(x, kStartY);
    label_->setVisible(true);
    label_->runAction(
        sequence({together({scaleTo(0.15f, 1), moveTo(0.15f, {x, kRestY})}), delay(1), hide()}));
}
