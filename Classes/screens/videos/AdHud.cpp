/*
 * Runs the icons that offer a video for a reward. An icon looks ready only while a video is loaded
 * and its waiting time is over; isReady_ and isCooling_ hold these two conditions. A repeated
 * check follows the loading and a countdown follows the waiting, and both end in
 * setAnimationState, which picks the animation. A tap goes to play(), where the kinds differ.
 */
#include "screens/videos/AdHud.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/SpineManager.h"
#include "app/TimeManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "screens/shop/ShopBoxPopups.h"
#include "screens/videos/AdRewardController.h"
#include "tables/AdvertiseData.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"
#include "ui/TorvoButton.h"

namespace actions = engine::actions;

namespace {

constexpr engine::Size kCell{65, 62};
constexpr float kCheckEvery = 5;  // seconds

}  // namespace

bool AdHudBase::init(DB::TAdvertiseData* video, const char* skeleton) {
    if (!Node::init()) return false;
    // Must come first, since type() reads the record; a null video isn't allowed.
    video_ = video;
    isReady_ = AdRewardController::isReady(type());

    auto* const button = TorvoButton::create();
    // The button only takes the touch and has a blank picture; what is seen are the figure and the
    // time, which lie above it.
    const char* const blank = "res/dev/ui/common/base/img/img_blank_100.png";
    button->loadTexture(blank);
    button->loadTextureDisabled(blank);
    button->setButtonSize(kCell);
    button->setButtonAnchorPoint({0.5f, 0.5f});
    button->addTouchEventListener(onEnded([this] { tap(); }));
    addChild(button, 0, "btn_video");

    figure_ = SpineManager::getInstance()->getAnimation(skeleton);
    if (figure_) addChild(figure_, 10);
    label_ = engine::Text::create("", languageFont(), 20);
    label_->setName("label_time");
    label_->setOutline(OUTLINE_COLOR, 2);
    label_->setAnchor({0.5f, 1});
    addChild(label_, 20);

    // The delay stands first, so the first check comes five seconds after the icon is made.
    runAction(actions::repeatForever(actions::sequence(
        {actions::delay(kCheckEvery), actions::call([this] { checkAdLoad(); })})));
    events::hear(events::adFinish, this, [this](DB::TAdvertiseData* video) {
        // Every icon hears of every finished video and answers only for its own.
        if (!video || video->Id != video_->Id) return;
        DB::AdvertiseData::get()->addViewCount(static_cast<int>(video->Id));
        // Comes after the counting, so the wait is reckoned from the record as the new view has
        // left it.
        setAdCooltime();
    });
    // Countdowns stand still while the game does.
    events::hear(events::onEnterForeground, this, [this] {
        TimerEventController::getInstance()->stop(static_cast<int>(video_->Id),
                                                  CountdownKind::Advertisement);
        // setAdCooltime() doesn't write the label, so an old time would stay there if the wait
        // ended in the background.
        label_->setText("");
        setAdCooltime();
    });
    return true;
}

AdRewardType AdHudBase::type() const {
    return AdRewardType(video_->RewardType);
}

void AdHudBase::onEnter() {
    Node::onEnter();
    // onExit() takes the icon off its countdown, so each entry must join it again.
    setAdCooltime();
}

void AdHudBase::onExit() {
    TimerEventController::getInstance()->removeDelegate(this);
    auto* const videos = External::Ad::MediationController::getInstance();
    // Another icon may have become the delegate since; that one must be left in place.
    if (videos->getDelegate() == this) videos->setDelegate(nullptr);
    Node::onExit();
}

void AdHudBase::tap() {
    AudioManager::getInstance()->playSe("SE.UI.Button.Push");
    if (isReady_ && !isCooling_) return play();
    say("ui_0059_05");
}

// --- when the next one comes ---

void AdHudBase::setAdCooltime() {
    // With a LimitTime of 600 and an UpdateTime 200 seconds ago, 400 are left. Zero or less means
    // that there is no wait.
    const int64_t left = TimeManager::getInstance()->getAfter(video_->UpdateTime,
                                                              static_cast<int>(video_->LimitTime));
    isCooling_ = left > 0;
    if (isCooling_)
        TimerEventController::getInstance()->setTimer(static_cast<int>(video_->Id),
                                                      static_cast<int>(left), this,
                                                      CountdownKind::Advertisement);
    setAnimationState();
}

void AdHudBase::onTimer(int, int secondsLeft) {
    label_->setText(secondsLeft > 0 ? TimeManager::getInstance()->getStrTimeMin(secondsLeft) : "");
    // The end is checked against the clock: if time is still left, the countdown starts again,
    // otherwise the icon wakes.
    if (secondsLeft <= 0) setAdCooltime();
}

void AdHudBase::checkAdLoad() {
    // Only a change sets the animation, so the running one isn't started anew every five seconds.
    if (AdRewardController::isReady(type()) != isReady_) setAnimationState();
    // isReady_ is fresh by now, so a video is asked for only while none is ready.
    if (!isReady_) AdRewardController::load(type());
}

void AdHudBase::setAdEnabled(bool enabled) {
    isReady_ = enabled;
    setAnimationState();
}

void AdHudBase::setAnimationState() {
    isReady_ = AdRewardController::isReady(type());
    // The record's Icon is a pattern for the animation's name, filled with idle only if both
    // conditions hold.
    if (figure_)
        figure_->setAnimation(
            0, engine::fill(video_->Icon, isReady_ && !isCooling_ ? "idle" : "disable"), true);
}

// --- the two kinds ---

bool AdRubyReward::init(DB::TAdvertiseData* video) {
    setName("AdRubyReward");
    return AdHudBase::init(video, "res/local/spine/ui/btn_ads_ruby/");
}

void AdRubyReward::play() {
    AdRewardController::getInstance()->watch(type(), video_);
}

bool AdBoxReward::init(DB::TAdvertiseData* video) {
    setName("AdBoxReward");
    return AdHudBase::init(video, "res/local/spine/ui/btn_ads_box/");
}

void AdBoxReward::play() {
    // The contents are shown first, and the video starts from the popup's callback. That takes the
    // record and not the icon, which may have gone by then.
    openPopup<SimpleRewardBoxItemsByAd>(*video_, [video = video_] {
        AdRewardController::getInstance()->watch(AdRewardType::ShopBox, video);
    });
}

AdHudBase* AdHudFactory::create(DB::TAdvertiseData& video) {
    AdHudBase* icon = nullptr;
    // Offline videos have no icon, and a type outside the enum leaves it null, so callers must
    // expect null.
    switch (AdRewardType(video.RewardType)) {
        case AdRewardType::ShopItem:
            icon = AdRubyReward::create(&video);
            break;
        case AdRewardType::ShopBox:
            icon = AdBoxReward::create(&video);
            break;
        case AdRewardType::Offline:
            return nullptr;
    }
    // There is one delegate for all icons, so the one made last takes the place of those before
    // it.
    if (icon) External::Ad::MediationController::getInstance()->setDelegate(icon);
    return icon;
}
