/*
 * Shows the icons for timed buffs and for the bonus of the weekday. A buff icon keeps no time
 * itself: on buffUpdateState it reads its timer in BuffController and redraws, and a tap reverses
 * that timer. The bonus icon is made anew by its container whenever the day changes, and is handed
 * to the column that holds it. That column has to be set with setDelegate before the container
 * enters the scene.
 */
#include "hud/BuffIcons.h"

#include <utility>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "app/TimeManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "hud/ScrollMenu.h"
#include "skills/BuffController.h"
#include "tables/BuffData.h"
#include "ui/ColorHelper.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"
#include "ui/TouchTooltip.h"

namespace actions = engine::actions;

namespace {

constexpr int kSpeedUp = 1, kAutoTap = 2, kAutoSkill = 3;
constexpr float kTimeSize = 26, kRest = 1.5f;
constexpr engine::Color4 kTimeOutline{51, 51, 51, 255};
constexpr char kGround[] = "res/dev/ui/common/base/img/img_bg_function_icons.png";

}  // namespace

const NormalBuffObject::Kind NormalBuffObject::kKinds[3] = {
    {kSpeedUp, "res/dev/ui/common/icon/img/icon_2x_01.png", "ui_0010_01", "ui_0010_02"},
    {kAutoTap, "res/dev/ui/common/icon/img/icon_autotap_01.png", "ui_0011_01", "ui_0011_02"},
    {kAutoSkill, "res/dev/ui/common/icon/img/icon_autoskill_01.png", "ui_0012_01", "ui_0012_02"},
};

bool NormalBuffObject::init(const Kind& kind) {
    if (!Node::init()) return false;
    kind_ = &kind;
    icon_ = engine::ImageView::create(kind.icon, engine::PictureKind::Frame);
    icon_->setTakesTouches(true);
    icon_->setTouchHandler(onEnded([this] { tapped(); }));
    addChild(icon_, 0, engine::format("buff.%d", kind.buff));
    time_ = engine::Text::create("", languageFont(), kTimeSize);
    time_->setOutline(kTimeOutline, 2);
    time_->setLimits({icon_->size().width - 6, 0});
    time_->setAnchor({0.5f, 1});
    time_->setPosition(middleOf(icon_));
    icon_->addChild(time_);

    events::hear(events::buffUpdateState, this, [this] { updateUI(); });
    events::hear(events::changeLanguage, this, [this] { time_->setFont(languageFont()); });
    if (kind.buff == kAutoSkill)
        events::hear(events::tutorialAutoSkill, this, [this] {
            BuffController::getInstance()->startBuff(kAutoSkill);
            showNotification();
        });
    return true;
}

BuffTimerObject* NormalBuffObject::timer() const {
    return BuffController::getInstance()->FinderTimer(kind_->buff);
}

void NormalBuffObject::updateUI() {
    const BuffTimerObject* const buff = timer();
    if (!buff) return;
    const GameController& game = *GameController::getInstance();
    // Time left makes the icon a switch even while the buff is off; at 0 a tap can only explain.
    const Tap tap = buff->getTime() > 0 ? Tap::Switches : Tap::Explains;
    if (game.getGamePlayMode() == GamePlayMode::Tutorial) {
        // The lessons use the buffs as they need them.
        if (kind_->buff == kAutoTap) return show(buff->getActive(), tap, "");
        // Outside automatic taps, a buff in the tutorial looks switched on whatever its timer
        // says, and its icon takes no touch.
        return show(true, Tap::Nothing, "");
    }
    show(buff->getActive(), tap, buff->getStrTime());
}

void NormalBuffObject::show(bool coloured, Tap tap, const std::string& time) {
    tap_ = tap;
    icon_->setTakesTouches(tap != Tap::Nothing);
    time_->setText(time);
    // The shader changes only when the state does. coloured_ starts as true because a new icon is
    // drawn in its own colours.
    if (coloured_ == coloured) return;
    coloured_ = coloured;
    if (coloured)
        Color::ColorHelper::releaseShaderProgram(icon_);
    else
        Color::ColorHelper::setGrayScaleShaderProgram(icon_);
}

void NormalBuffObject::tapped() {
    // The order decides the answer: no time left comes first, for whichever buff. With time left,
    // automatic skills ignore the tap, and the other two either refuse during the rest or switch.
    if (tap_ == Tap::Explains) return say("ui_0109");
    if (kind_->buff == kAutoSkill) return;
    if (locked_) {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push02");
        return say("ui_0107_03");
    }
    reverse();
}

void NormalBuffObject::reverse() {
    // The first press creates the animation, which plays at once; later presses replay the same
    // one. If it can't be loaded, press_ stays null and the next press tries again.
    if (press_)
        press_->setAnimation(0, "bufficon_press", false);
    else if ((press_ = SpineManager::getInstance()->addAnimation(
                  icon_, "res/local/spine/ui/btn_icon_buff/", "bufficon_press", false)))
        press_->setPosition(middleOf(icon_));
    AudioManager::getInstance()->playSe("SE.UI.Button.Switch");
    // Holds off quick double taps: after a switch at 0 s, a tap at 1 s is refused with a message,
    // and one at 2 s switches again.
    locked_ = true;
    runAction(
        actions::sequence({actions::delay(kRest), actions::call([this] { locked_ = false; })}));
    // Comes before the message, which reads the timer's state and so names the new one.
    if (BuffTimerObject* const buff = timer()) buff->reverse();
    showNotification();
}

void NormalBuffObject::showNotification() {
    if (const BuffTimerObject* const buff = timer())
        say(buff->getActive() ? kind_->on : kind_->off);
}

// --- the bonus of the day ---

bool EventBuffObject::init(const DB::TEventBuffData& bonus) {
    if (!Node::init()) return false;
    // Only the address is kept, so the table row has to outlive the icon; showTip reads it at each
    // tap.
    bonus_ = &bonus;
    auto* const ground = engine::ImageView::create(kGround, engine::PictureKind::Frame);
    ground->setTakesTouches(true);
    ground->setTouchHandler(onEnded([this] {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
        showTip();
    }));
    addChild(ground, 0, "buff.event");
    auto* const icon = engine::Sprite::createWithFrame(bonus.Icon);
    icon->setPosition(middleOf(ground));
    ground->addChild(icon);
    return true;
}

void EventBuffObject::showTip() {
    TouchTooltip::open(bonus_->Icon, detailsText(bonus_->TitleText),
                       detailsText(bonus_->DetailsText));
}

bool EventBuffContainer::init() {
    if (!Node::init()) return false;
    events::hear(events::changeGamePlayDate, this, [this] {
        showToday();
        events::post(events::noticeScrollLeftMenu);
    });
    // The bonus goes by the player's own midnight, which is not the server's.
    const auto look = [this, weekday = TimeManager::getInstance()->getWeekDay()]() mutable {
        const int today = TimeManager::getInstance()->getWeekDay();
        // The exchange stores today and gives back the day seen before. From 3 to 4 it returns 3,
        // which differs, so the icon changes; 30 s later it returns 4 and nothing happens.
        if (std::exchange(weekday, today) == today) return;
        showToday();
        events::post(events::noticeScrollLeftMenu);
    };
    runAction(actions::repeatForever(actions::sequence({actions::delay(30), actions::call(look)})));
    events::hear(events::testDayChange, this, [this] {
        // Steps through 1 to 7, then 0, then 1 again. The test day stays only until the next
        // showToday().
        testDay_ = testDay_ < 7 ? testDay_ + 1 : 0;
        showDay(testDay_);
    });
    return true;
}

void EventBuffContainer::onEnter() {
    Node::onEnter();
    showToday();
}

void EventBuffContainer::showToday() {
    showDay(TimeManager::getInstance()->getWeekDay());
}

void EventBuffContainer::showDay(int weekday) {
    // The old icon leaves the column before the new day is looked up, so a day without a bonus
    // leaves no icon behind.
    if (icon_) column_->removeUI(icon_.get());
    icon_ = nullptr;
    const DB::TEventBuffData* const bonus = DB::EventBuffData::get()->ofDay(weekday);
    if (!bonus) return;
    icon_ = EventBuffObject::create(*bonus);
    column_->addUI(icon_.get());
}
