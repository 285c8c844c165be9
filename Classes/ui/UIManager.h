#pragma once

#include <vector>

#include "data/Singleton.h"
#include "engine/scene/Node.h"
#include "engine/scene/Touches.h"

class TorvoPopup;
class UISimpleLoading;

// The stack of open popups and overlays, for the whole run of the game. They announce themselves
// with "add.ui" and ask to go with "remove.ui". While anything is open, music and effects are
// lowered. The back key closes the top one, unless it answers the key itself; with nothing open it
// asks whether to quit.
//
// While the popup that tells of a lost connection shows, nothing may close: what asks meanwhile
// goes when the connection is back.
class UIManager : public Singleton<UIManager> {
public:
    ~UIManager();

    void initalize();
    void reset();
    void addUI(engine::Node* node);
    void removeUI(engine::Node* node);  // null = the top one; asks to quit when nothing is open
    void removePopUI();
    void removeSelectUI(engine::Node* node);
    int getUIStakCount() const { return static_cast<int>(stack_.size()); }
    void closeApp();   // asks whether to quit
    void stayInApp();  // the question goes, unanswered

    void setNetworkConnectionError(bool error);
    bool isNetworkConnectionError() const { return networkConnectionError_; }
    // Looks the running scene's loading indicator up.
    void addLoadingLayer();

private:
    friend Singleton;
    UIManager() = default;
    void onMade();
    void addEventListener();
    void onKeyReleased(engine::Key key);
    void forgetGone();

    std::vector<engine::Ref<engine::Node>> stack_;
    std::vector<engine::Ref<engine::Node>> waiting_;  // to go when the connection is back
    std::vector<engine::Ref<engine::Object>> listeners_;
    engine::Ref<engine::Object> keys_;
    engine::Weak<UISimpleLoading> loading_;
    engine::Weak<TorvoPopup> quit_;
    bool networkConnectionError_ = false;
};
