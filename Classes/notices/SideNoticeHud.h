#pragma once

#include <vector>

#include "notices/SideNotice.h"

// The column of notices at the right edge of the battle. The first time that the player comes to a
// stage where a part of the game opens, one slides in; the oldest lies lowest. A swipe to the right
// takes the highest away. On this device each shows once.
class SideNoticeHud : public engine::Layer, public SideNoticeDelegate {
public:
    static SideNoticeHud* create() { return engine::create<SideNoticeHud>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;

    void removeSideNotice(SideNoticeBase* notice) override;

private:
    void checkNotice();
    void showNotice(const DB::TGameContentData& content);
    void resetNoticePosition();
    void removePopNotice();
    void removeAllNotice();

    std::vector<SideNoticeBase*> notices_;  // children, the oldest first
};
