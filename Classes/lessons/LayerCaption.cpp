/*
 * Shows a queue of text ids one at a time, in a box that swallows touches. showCaption fills the
 * queue, blocks taps for a moment and shows the first line; each later tap takes the next, and a
 * tap on the empty queue ends the box and calls closed_. isOver_ is set by whichever ending comes
 * first, the last tap or closeTutorialLayer, and shuts out the other.
 */
#include "lessons/LayerCaption.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/SpineManager.h"
#include "engine/actions/Action.h"
#include "ui/Labels.h"
#include "ui/TorvoPopupBasic.h"

namespace actions = engine::actions;

namespace {

constexpr float kBlocked = 0.512f;
constexpr int kQuestionZ = 41000;  // above captions and masks
// Where the layout has the box, with some air; how high it may lie; and its skip button above it.
constexpr float kBoxBottom = 190, kBoxTop = 406, kHighest = 1130, kSkipAbove = 40;

}  // namespace

bool LayerCaption::init() {
    return Screen::init() && load("res/dev/tutorial/layer_tutorial_caption.csb");
}

void LayerCaption::fill() {
    auto* place = part("spine_character");
    if (engine::Skeleton* wisp = SpineManager::getInstance()->addAnimation(
            place, "res/local/spine/wisp/wisp_fire/", "idle", true)) {
        wisp->setName("wisp.motion");
        wisp->setPosition(middleOf(place));
    }
    line_ = part<engine::Text>("txt_value");
    line_->setFont(languageFont());
    auto* root = part<engine::Widget>("root");
    root->setTakesTouches(true);
    root->setSwallowsTouches(true);
    root->setTouchHandler([this](engine::Widget*, engine::TouchPhase phase) {
        // Only the start of a touch counts, so one tap moves on by one line at most.
        if (phase != engine::TouchPhase::Began || isBlocked_ || isOver_) return;
        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
        show();
    });
    onTap("btn_skip", [this] { skip(); });
    part("img_touch")->runAction(actions::repeatForever(actions::blink(1, 1)));
    events::hear(events::closeTutorialLayer, this, [this] {
        // Taken away from outside: closed_ is not called, and the flag keeps a later end() from
        // calling it.
        if (!std::exchange(isOver_, true)) runAction(actions::removeSelf());
    });
}

void LayerCaption::showCaption(const std::vector<std::string>& texts,
                               std::function<void()> closed) {
    texts_.assign(texts.begin(), texts.end());
    closed_ = std::move(closed);
    delay();
    // With no texts this goes straight to end(), so closed runs before showCaption returns.
    show();
}

// Reckons from the layout's own heights, 190 to 406, so it is meant for a box that has not been
// moved yet. A light from 300 to 500 gives a shift of 310: the box then lies at 500 to 716 and the
// skip button at 756. Above a light from 350 to 1000 its top would be at 1216, over 1130, so it
// moves down by 56 instead, to 134 to 350.
void LayerCaption::keepClearOf(float bottom, float top) {
    if (bottom >= kBoxTop || top <= kBoxBottom) return;
    float shift = top - kBoxBottom;
    if (kBoxTop + shift > kHighest) shift = bottom - kBoxTop;
    if (kBoxBottom + shift < 0) return;  // there is no room beside it
    engine::Node* const skip = part("btn_skip");
    for (const auto& piece : part("root")->children())
        if (piece != skip) piece->setPosition(piece->position() + engine::Vec2{0, shift});
    if (shift > 0) skip->setPositionY(kBoxTop + shift + kSkipAbove);
}

void LayerCaption::show() {
    if (texts_.empty()) return end();
    line_->setText(FinderLocaleManager().getString("data/%s_tutorial.json", texts_.front()));
    texts_.pop_front();
    AudioManager::getInstance()->playSe("SE.UI.Tutorial.ShowChat");
}

void LayerCaption::delay() {
    isBlocked_ = true;
    runAction(actions::sequence(
        {actions::delay(kBlocked), actions::call([this] { isBlocked_ = false; })}));
}

void LayerCaption::end() {
    if (std::exchange(isOver_, true)) return;
    runAction(actions::removeSelf());
    if (closed_) closed_();
}

void LayerCaption::skip() {
    // While one question is still on the screen, another tap on the button opens no second one.
    if (isOver_ || (question_ && question_->isRunning())) return;
    auto* question = TorvoPopupBasic::create();
    if (!question->createPopupToScene("", kQuestionZ)) return;
    question_ = question;
    question->setTitle(directText("ui_0104"));
    question->setString(directText("ui_0104_01"), TorvoPopupBasic::Body);
    question->enabledScreenClose(true);
    question->addTouchEventListener(TorvoPopupBasic::Confirm,
                                    onEnded([question, self = engine::Weak<LayerCaption>(this)] {
                                        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
                                        question->closePopup();
                                        // The caption may have gone while the question was open;
                                        // then the answer only closes the popup.
                                        if (self && !self->isOver_)
                                            events::post(events::skipTutorial);
                                    }));
    question->show(TorvoPopupBasic::InOut);
}
