#pragma once

#include "engine/ui/Widgets.h"
#include "notices/NoticeUI.h"
#include "notices/NoticeUIManager.h"
#include "tables/GameContentData.h"

// An icon of the HUD that leads to a part of the game: with a red dot for news, and dark, with a
// lock on it, until the player has come far enough. Its tag is the part's content id, under which
// its dot is kept, too. Its middle is at its place.
class InterfaceIconMenu : public NoticeDelegate, public GameContentUIInterface {
public:
    using Node::init;
    void onEnter() override;
    void onExit() override;

    int contentId() const override { return tag(); }
    void onUIState(int state) override;
    void onNotice(Notice::State state) override;

protected:
    // `style` is one of the atlas manager's buttons. The name must be the icon's own.
    bool init(int contentId, const char* name, int style);
    virtual void open() = 0;  // a tap, once the part is open
    // A closed column hides its lower icons; then its arrow tells of their news.
    void tellColumn() const;
    bool isLocked() const { return locked_; }

    engine::Button* button() const { return button_; }

private:
    bool locked_ = false;
    engine::Button* button_ = nullptr;  // children
    engine::Node* lock_ = nullptr;
    NoticeUI* badge_ = nullptr;
};
