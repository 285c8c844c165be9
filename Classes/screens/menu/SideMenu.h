#pragma once

#include <array>

#include "app/Ids.h"
#include "notices/NoticeUI.h"
#include "notices/NoticeUIManager.h"
#include "tables/GameContentData.h"
#include "ui/Screen.h"

// A part of the menu as a button: open, pressed while its page shows, or locked until the player
// has come far enough. Its tag is the part's content id, under which its red dot is kept, too.
class IconMenu : public NoticeDelegate, public GameContentUIInterface {
public:
    static IconMenu* create(MenuCategory category, int contentId, const char* name,
                            const char* icon) {
        return engine::create<IconMenu>(category, contentId, name, icon);
    }
    using Node::init;
    bool init(MenuCategory category, int contentId, const char* name, const char* icon);
    void onEnter() override;
    void onExit() override;

    void setPressed(bool pressed);
    MenuCategory category() const { return category_; }
    int contentId() const override { return tag(); }
    void onUIState(int state) override;
    void onNotice(Notice::State state) override;
    engine::Size buttonSize() const { return button_->size(); }

private:
    void tap();
    void dress();
    MenuCategory category_ = MenuCategory::None;
    std::string icon_;
    bool locked_ = false, pressed_ = false;
    engine::Button* button_ = nullptr;  // children
    engine::Sprite* picture_ = nullptr;
    engine::Sprite* lock_ = nullptr;
    NoticeUI* badge_ = nullptr;
};

// The button at the lower right corner, and the bar with the parts of the menu that it brings up.
// The bar lies above the pages, so that one tap turns from one to the other. "swipe.screen" opens
// and closes it, "hide.menu" closes it, "show.menu.open" opens a page as if its button was tapped;
// after a battle in a dungeon "open.prev.menu" opens the page that led there.
class BtnSideMenu : public NoticeDelegate {
public:
    static BtnSideMenu* create() { return engine::create<BtnSideMenu>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void onNotice(Notice::State state) override;

private:
    class Bar;
    void setOpen(bool open);
    void reopenDungeons();
    void showPressed();  // whose page shows

    bool open_ = false, moving_ = false;
    engine::Button* button_ = nullptr;  // children
    NoticeUI* badge_ = nullptr;
    Bar* bar_ = nullptr;
    std::array<IconMenu*, 5> icons_{};  // the bar's
};
