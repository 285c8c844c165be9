#pragma once

#include <functional>
#include <string>
#include <vector>

#include "screens/menu/DetailLayer.h"

class NoticeUI;
class SubMenuTabButton;

// A page of the menu with tabs: one hero, the party. Each tab has its icon, its red dot, its tip,
// and a content that is made when it opens. The content hangs from the upper edge of the layout's
// "content" and goes when another tab opens.
//
//   setTabs({{"btn_tab_L", content_id::kWeaponTab, "res/.../icon_menu_weapon_%02d.png",
//   "ui_0040_06",
//             [this] { return HeroContentWeapon::create(this); }}, ...});
//   openTab(0);
class TabbedContent : public DetailContent {
protected:
    struct Tab {
        const char* place;  // the layout's button, whose place and name it takes
        int id;             // content_id: what locks it and raises its dot
        std::string icon;   // with 1 in it at rest, with 2 while it is open
        const char* tip;    // a text
        std::function<Screen*()> make;
    };
    // Once, in `fill`. "btn_tip" explains the open tab, "btn_back" is the way out.
    void setTabs(std::vector<Tab> tabs);
    // Also anew, when what the page is about has changed. The player has seen its news then.
    void openTab(int tab);
    int openedTab() const { return opened_; }
    Screen* content() const { return content_; }
    void showNotices();
    virtual void tabOpened() {}  // for what the page itself shows beside the tab
    virtual int noticeKey(int id) const { return id; }
    virtual void leave() = 0;

private:
    struct Shown {
        Tab tab;
        SubMenuTabButton* button = nullptr;
        NoticeUI* badge = nullptr;
    };
    void addTab(int index);

    std::vector<Shown> tabs_;
    int opened_ = 0;
    Screen* content_ = nullptr;  // in the layout's "content"
};
