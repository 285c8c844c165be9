#pragma once

#include "app/GameComponent.h"
#include "engine/ui/Widgets.h"
#include "net/HttpData.h"
#include "ui/TorvoPopup.h"

class ZoomActionButton;

// Turns failed calls to the server into popups, and lets them go on when the player asks for it. A
// component of the battle scene.
class ErrorMessageListener : public GameComponent {
public:
    static ErrorMessageListener* create() { return engine::create<ErrorMessageListener>(); }
    void onAdd() override;
};

// The connection is lost, or the server isn't there for a moment: the game waits, and tries again
// each second, once the player has asked for it or ten seconds have passed. Any answer of the
// server ends the wait, and so does a server that fails all calls that waited.
class NetworkErrorPopup : public TorvoPopup {
public:
    static NetworkErrorPopup* create() { return engine::create<NetworkErrorPopup>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;

private:
    void setupUI();
    void retry();
    void tick();
    void reset();
    void goOn();

    engine::Widget* frame_ = nullptr;
    engine::Text* message_ = nullptr;
    engine::Text* connecting_ = nullptr;
    ZoomActionButton* retryButton_ = nullptr;
    bool animating_ = false, holdsGame_ = false;
    int dots_ = 0;
};

// The server cannot answer one call properly, and trying again wouldn't help. The player may leave;
// else the game goes on after ten seconds.
class ServerErrorPopup : public TorvoPopup {
public:
    static ServerErrorPopup* create(int status) { return engine::create<ServerErrorPopup>(status); }
    bool init(int status);
    void onEnter() override;

private:
    void setupUI();
    int status_ = 0;
};

// Opens popups that code far from any screen asks for by event; each at most once.
class PopupMaker : public engine::Node {
public:
    static PopupMaker* create() { return engine::create<PopupMaker>(); }
    void onEnter() override;

private:
    void openNetworkConnection();
    void openServerError(const GameServer::HttpError* error);
    void openBetaSurvey();
};
