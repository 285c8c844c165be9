/*
 * Shows who the player is, lets him change his nickname and log out. The nickname's group has two
 * states, at rest and editing, switched by onNickNameChangeState, and a wait after a change,
 * during which a countdown stands in for the change button. checkCooltime starts that countdown
 * from a saved time, onTimer writes it, and removeTimer ends it and gives the button back. The
 * name at rest comes from the user's data, so a refused change falls back to the old one.
 */
#include "screens/options/ContainerUserInfo.h"

#include "app/AudioManager.h"
#include "app/AuthController.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/LocalDataController.h"
#include "app/TimeManager.h"
#include "engine/files/Settings.h"
#include "tables/StageModeData.h"
#include "tables/UserServiceData.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"
#include "ui/TorvoPopupBasic.h"

namespace {

constexpr int kDay = 86400;
constexpr char kSmall[] = "SE.UI.Button.Small";
// The nickname's full letter size, which showNickname goes below only for lack of room.
constexpr float kLetters = 30;

const DB::TUserInfoData& user() {
    return DB::UserServiceData::get()->user();
}

std::string accountKind() {
    switch (static_cast<AuthType>(AuthController::getInstance()->getAuthType())) {
        case AuthType::PlayServicesAsked:
            return "GameCenter";
        case AuthType::PlayServices:
            return "Google";
        case AuthType::Facebook:
            return "Facebook";
        case AuthType::Guest:
            return directText("Guest");
        default:
            return "";
    }
}

// Reads how the player had logged in, and where he stands, before the device forgets it.
void logOut() {
    events::post(events::showIndicator);  // until the game ends
    DB::StageModeData::get()->writeEnd();
    AuthController::getInstance()->logOut();
    LocalDataController::getInstance()->resetLocalData();
}

}  // namespace

bool ContainerUserInfo::init() {
    return Screen::init() && load("res/dev/csb/menu/option/container_top.csb");
}

void ContainerUserInfo::fill() {
    setTexts({{"group_id>label_title", "ui_0076"},
              {"group_nickname>label_title", "ui_0077"},
              {"group_nickname>btn_change>label_value", "ui_0077_03"},
              {"group_create_day>label_title", "ui_0078"},
              {"group_account>label_title", "ui_0079"},
              {"btn_logout>label_value", "ui_0080_05"}});
    part<engine::Text>("group_id>label_value")->setText(user().KeyID);
    part<engine::Text>("group_create_day>label_value")->setText(user().CreatedAt);

    name_ = part<engine::TextField>("group_nickname>label_value");
    timeLeft_ = part<engine::Text>("group_nickname>label_timer");
    change_ = part<engine::Widget>("group_nickname>btn_change");
    onTap(
        change_, [this] { onNickNameChangeState(true); }, kSmall);
    onTap(
        "group_nickname>btn_cancel", [this] { onNickNameChangeState(false); }, kSmall);
    onTap(
        "group_nickname>btn_ok", [this] { onChangeNickName(); }, kSmall);
    onTap(
        "btn_logout", [this] { askLogout(); }, "SE.UI.Button.Push02");
    // The order matters. Going to rest shows the change button, and checkCooltime must come after
    // it to hide the button again if the wait is still on. All of it needs the three children
    // found above.
    onNickNameChangeState(false);
    languageChanged();
    checkCooltime();
}

void ContainerUserInfo::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    // The timer controller holds a pointer to this screen, which must be gone before the screen
    // is.
    removeTimer();
    name_->closeKeyboard();
    Screen::onExit();
}

void ContainerUserInfo::languageChanged() {
    part<engine::Text>("group_account>label_value")->setText(accountKind());
    // There is no flag for editing; the ok button's visibility tells. While the player types, a
    // change of language must not write over his text.
    const bool isEditing = part("group_nickname>btn_ok")->isVisible();
    if (!isEditing) showNickname(user().Nickname);
}

// --- another name ---

void ContainerUserInfo::onNickNameChangeState(bool editing) {
    part("group_nickname>btn_ok")->setVisible(editing);
    part("group_nickname>btn_cancel")->setVisible(editing);
    change_->setVisible(!editing);
    name_->setCursorVisible(editing);
    // Back at rest, the stored name replaces whatever was typed. Editing starts with an empty
    // field.
    if (!editing) {
        name_->closeKeyboard();
        return showNickname(user().Nickname);
    }
    showNickname("");
    name_->openKeyboard();
}

// A long one in wide letters is written smaller.
void ContainerUserInfo::showNickname(const std::string& nickname) {
    // Measures the name at full size on a label made just for that, then shrinks the letters by
    // the share that fits. A name 300 wide in a field of 200 gets 30 * 200 / 300 = 20.
    const float width = engine::Label::create(nickname, languageFont(), kLetters)->size().width;
    const float room = name_->size().width;
    name_->setFontSize(width > room ? kLetters * room / width : kLetters);
    name_->setText(nickname);
}

void ContainerUserInfo::onChangeNickName() {
    // Must be read first, as going back to rest puts the old name into the field.
    const std::string wanted = name_->text();
    onNickNameChangeState(false);
    // An empty name is never sent; the player is told that nothing has changed.
    if (wanted.empty()) return showNotification(NotChanged);
    // The wanted name shows while the answer is awaited. The answer then puts the stored name in
    // its place, which is the old one if the change failed.
    showNickname(wanted);
    DB::UserServiceData::changeNickname(wanted, whenAnswered([this](int code) {
                                            showNickname(user().Nickname);
                                            showNotification(code == 0 ? Changed : NotChanged);
                                            checkCooltime();
                                        }));
}

void ContainerUserInfo::showNotification(NickChangeState state) {
    say(state == Changed ? "ui_0077_01" : "ui_0077_02");
}

void ContainerUserInfo::checkCooltime() {
    // Kept in 32 bits, which last until 2106 without a sign.
    const auto changed =
        static_cast<uint32_t>(engine::settings::getInt(setting::kChangeNicknameCooltime));
    // Nothing saved means no wait, and the button stays as it is.
    if (changed < 1) return;
    const int64_t left = TimeManager::getInstance()->getAfter(changed, kDay);
    if (left < 1) return removeTimer();
    // Hidden for as long as the timer runs; removeTimer brings it back.
    change_->setVisible(false);
    TimerEventController::getInstance()->setTimer(countdown::kNickname, static_cast<int>(left),
                                                  this);
}

void ContainerUserInfo::onTimer(int timerId, int secondsLeft) {
    // One method serves whatever timers report here, so the id is checked before the text is
    // touched.
    if (timerId != countdown::kNickname) return;
    if (secondsLeft < 1) return removeTimer();
    timeLeft_->setText(TimeManager::getInstance()->getTimeString(secondsLeft));
}

// The common end of the wait: when it is found to be over, when it runs out, and when the screen
// leaves.
void ContainerUserInfo::removeTimer() {
    TimerEventController::getInstance()->removeDelegate(countdown::kNickname, this);
    timeLeft_->setText("");
    change_->setVisible(true);
}

// --- the way out ---

void ContainerUserInfo::askLogout() {
    auto* question = TorvoPopupBasic::create();
    // If the popup can't be put into the scene, nothing else happens. Logging out hangs on the
    // Confirm button alone.
    if (!question->createPopupToScene("", 0)) return;
    question->setTitle(directText("ui_0093"));
    question->setString(directText("ui_0080_10"), TorvoPopupBasic::Body);
    question->setString(directText("ui_0080_11"), TorvoPopupBasic::Second);
    question->enabledScreenClose(true);
    question->show(TorvoPopup::InOut);
    question->addTouchEventListener(TorvoPopupBasic::Confirm, onEnded([question] {
                                        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
                                        logOut();
                                        question->closePopup();
                                    }));
}
