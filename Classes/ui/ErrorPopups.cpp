/*
 * Turns failed server calls into popups and decides when the game goes on. The listener passes
 * error events on as show events; PopupMaker hears those and puts at most one popup of each kind
 * on the HUD. The network popup pauses the game and tries again every second until a request
 * completes or no call is waiting. The server popup closes by itself after a while, unless its
 * button ends the application first. holdsGame_ marks a pause that still has to be undone, so that
 * it is undone once.
 */
#include "ui/ErrorPopups.h"

#include <climits>

#include "app/AtlasComponent.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Names.h"
#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "net/ServerManager.h"
#include "ui/Labels.h"
#include "ui/PopupBetaSurvey.h"
#include "ui/PressButtons.h"
#include "ui/SceneHudManager.h"
#include "ui/UIManager.h"

namespace actions = engine::actions;

namespace {

constexpr char kSheet[] = "res/dev/ui/network/sheet_network.plist";
constexpr int kMostDots = 3;
// Seconds, used twice: until the network popup retries unasked, and until the server popup closes.
constexpr float kPatience = 10;

void place(TorvoPopup* popup, const char* name) {
    SceneHudManager* hud = SceneHudManager::getInstance();
    // The maker looks popups up by this name to see whether one is open already.
    popup->setName(name);
    const engine::Size size = hud->getPlayGameHudSize();
    popup->setPosition({size.width / 2, size.height / 2});
    hud->addChild(popup, INT_MAX);
}

void loadPictures(AtlasComponent* pictures) {
    events::post(events::showIndicatorLoading);
    pictures->addAtlas(kSheet);
    events::post(events::closeIndicator);
}

}  // namespace

// --- the listener ---

void ErrorMessageListener::onAdd() {
    GameComponent::onAdd();
    hear(events::networkError,
         [](GameServer::HttpError* error) { events::post(events::showNetworkPopup, error); });
    hear(events::serverError,
         [](GameServer::HttpError* error) { events::post(events::showServerPopup, error); });
    // This is where the network popup's retryRequest arrives: each tick makes the server manager
    // go on.
    hear(events::retryRequest, [] { ServerManager::getInstance()->goOn(); });
}

// --- no connection ---

bool NetworkErrorPopup::init() {
    return TorvoPopup::init() &&
           createPopup("res/dev/csb/popup/network/network_error.csb", this, 0);
}

void NetworkErrorPopup::onEnter() {
    TorvoPopup::onEnter();
    loadPictures(atlas());
    setupUI();
    GameController::getInstance()->pause();
    // From here on reset() or onExit() owes the game a resume.
    holdsGame_ = true;
    enabledScreenClose(false);
    show(InOut);
    // Any completed request proves that the connection is back, whether or not this popup asked
    // for it.
    events::hear(events::requestCompleted, this, [this] { reset(); });
    // The phone may lie there for the night.
    runAction(actions::sequence({actions::delay(kPatience), actions::call([this] { retry(); })}));
}

void NetworkErrorPopup::setupUI() {
    frame_ = layout_->find<engine::Widget>("bg_noti");
    message_ = layout_->find<engine::Text>("label_value");
    connecting_ = layout_->find<engine::Text>("label_connecting");
    if (frame_) frame_->setTakesTouches(false);
    if (message_) {
        message_->setFont(languageFont());
        message_->setText(directText("ui_0107_01"));
    }
    if (connecting_) {
        connecting_->setFont(languageFont());
        connecting_->setText(directText("ui_0107_02"));
        connecting_->setVisible(false);
    }
    auto* button = layout_->find<engine::Button>("btn_retry");
    if (!button) return;
    retryButton_ = ZoomActionButton::replace(button);
    retryButton_->setPressedActionEnabled(false);
    retryButton_->setString(directText("ui_0107"));
    retryButton_->addTouchEventListener(onEnded([this] {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
        retry();
    }));
}

void NetworkErrorPopup::retry() {
    // Both the button and the timer lead here. The flag stays set, so the second one can't start
    // another ticker beside the first.
    if (animating_) return;
    animating_ = true;
    if (retryButton_) retryButton_->setVisible(false);
    if (connecting_) connecting_->setVisible(true);
    runAction(actions::repeatForever(
        actions::sequence({actions::delay(1), actions::call([this] { tick(); })})));
}

void NetworkErrorPopup::tick() {
    // The last call may have got an answer that is of no use to anybody.
    if (ServerManager::getInstance()->isIdle()) return reset();
    events::post(events::retryRequest);
    if (connecting_) connecting_->setText(directText("ui_0107_02") + std::string(dots_, '.'));
    // Counts 0, 1, 2, 3 and starts again, one more dot each second.
    dots_ = dots_ == kMostDots ? 0 : dots_ + 1;
}

void NetworkErrorPopup::reset() {
    // A completed request and an idle tick can both call this; only the first may resume the game
    // and restart the stage.
    if (!holdsGame_) return;
    // Clears holdsGame_ before the popup closes; otherwise onExit() would take the closing for a
    // lost scene and give up the waiting calls.
    goOn();
    events::post(events::stageRestart);
    closePopup();
    ServerManager::getInstance()->goOn();
}

void NetworkErrorPopup::goOn() {
    holdsGame_ = false;
    // Before it closes: a popup that goes while the connection is lost is not taken off the stack.
    UIManager::getInstance()->setNetworkConnectionError(false);
    GameController::getInstance()->resume();
}

void NetworkErrorPopup::onExit() {
    // The scene may go while the popup is open. Then nobody tries again.
    if (holdsGame_) {
        goOn();
        ServerManager::getInstance()->giveUp();
    }
    TorvoPopup::onExit();
}

// --- a server that fails ---

bool ServerErrorPopup::init(int status) {
    // Kept for setupUI(), which runs only when the popup enters the scene and picks the message by
    // this status.
    status_ = status;
    holdBattle();
    return TorvoPopup::init() && createPopup("res/dev/csb/popup/network/server_error.csb", this, 0);
}

void ServerErrorPopup::onEnter() {
    TorvoPopup::onEnter();
    loadPictures(atlas());
    setupUI();
    enabledScreenClose(false);
    show(InOut);
    // One call has failed, and the next may be answered: a night doesn't end here.
    runAction(
        actions::sequence({actions::delay(kPatience), actions::call([this] { closePopup(); })}));
}

void ServerErrorPopup::setupUI() {
    auto* frame = layout_->find<engine::Widget>("bg_noti");
    auto* message = layout_->find<engine::Text>("label_value");
    if (frame && message) {
        frame->setTakesTouches(false);
        message->setFont(languageFont());
        message->setText(FinderLocaleManager().getServerCode("", status_));
        // The frame follows the message: a text 100 high gets a frame of 120. The text is centred
        // afterwards, because the middle moves with the size.
        frame->setSize({frame->size().width, message->size().height * 1.2f});
        message->setPosition(middleOf(frame));
    }
    auto* close = layout_->find<engine::Button>("btn_close");
    if (!close) return;
    if (auto* caption = close->find<engine::Text>("lb_text")) {
        caption->setFont(languageFont());
        caption->setText(directText("ui_0100"));
    }
    // This ends the whole application, not just the popup, and tells the game controller first.
    close->setTouchHandler(onEnded([] {
        GameController::getInstance()->setClosing();
        engine::Director::instance().end();
    }));
}

// --- the maker ---

void PopupMaker::onEnter() {
    Node::onEnter();
    events::hear(events::showNetworkPopup, this,
                 [this](GameServer::HttpError*) { openNetworkConnection(); });
    events::hear(events::showServerPopup, this,
                 [this](GameServer::HttpError* error) { openServerError(error); });
    events::hear(events::betaSurvey, this, [this] { openBetaSurvey(); });
}

void PopupMaker::openNetworkConnection() {
    // Set even if the popup is already open; NetworkErrorPopup::goOn() takes it back.
    UIManager::getInstance()->setNetworkConnectionError(true);
    if (!SceneHudManager::getInstance()->getChild(node_name::kNetworkErrorPopup))
        place(NetworkErrorPopup::create(), node_name::kNetworkErrorPopup);
}

void PopupMaker::openServerError(const GameServer::HttpError* error) {
    // Without an error there is no status to show, so nothing opens.
    if (error && !SceneHudManager::getInstance()->getChild(node_name::kServerErrorPopup))
        place(ServerErrorPopup::create(error->code), node_name::kServerErrorPopup);
}

void PopupMaker::openBetaSurvey() {
    constexpr int kAbovePopups = 30100;
    SceneHudManager* hud = SceneHudManager::getInstance();
    if (hud->getChild(node_name::kPopupBetaSurvey)) return;
    auto* survey = PopupBetaSurvey::create();
    survey->setName(node_name::kPopupBetaSurvey);
    const engine::Size size = hud->getPlayGameHudSize();
    survey->setPosition({size.width / 2, size.height / 2});
    // Stays below the two error popups, which are added at INT_MAX.
    hud->addChild(survey, kAbovePopups);
}
