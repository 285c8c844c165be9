#pragma once

#include "data/Records.h"
#include "engine/ui/Widgets.h"

class SideNoticeBase;

// Who keeps the notices, and hears of one that has done its work.
class SideNoticeDelegate {
public:
    virtual void removeSideNotice(SideNoticeBase* notice) = 0;

protected:
    ~SideNoticeDelegate() = default;
};

// A ribbon at the right edge of the battle: here is something new. It slides in, waits as long as
// it takes, and shows more of it when it is tapped; whoever swipes it away doesn't want to know.
class SideNoticeBase : public engine::Node {
public:
    bool init() override;
    void onEnter() override;

    // What it is about; once it has entered.
    virtual void setData(const DB::TGameContentData& content);
    void slideIn();
    void setDelegate(SideNoticeDelegate* delegate) { delegate_ = delegate; }
    // On its way out it takes no more taps.
    void setRunningRemove(bool removing) { isLeaving_ = removing; }
    float getContainerHeight() const;
    virtual void unlock() {}  // what it tells of opens

protected:
    virtual void open() = 0;  // what a tap shows
    engine::Sprite* icon() const { return icon_; }

    DB::TGameContentData content_;

private:
    void createUI();
    void tap();

    engine::Sprite *background_ = nullptr, *icon_ = nullptr;
    SideNoticeDelegate* delegate_ = nullptr;  // outlives it
    bool isLeaving_ = false;
};

// A menu, a tab or a dungeon has opened. It stays locked until the notice has left, however it
// does, or waits out of sight.
class SideNoticeContent : public SideNoticeBase {
public:
    static SideNoticeContent* create() { return engine::create<SideNoticeContent>(); }
    void onExit() override;
    void unlock() override;

protected:
    void open() override;
};

// Whoever has come that far may tell others how he likes it.
class SideNoticeReview : public SideNoticeBase {
public:
    static SideNoticeReview* create() { return engine::create<SideNoticeReview>(); }

protected:
    void open() override;
};

// The tale of this stage.
class SideNoticeCartoon : public SideNoticeBase {
public:
    static SideNoticeCartoon* create() { return engine::create<SideNoticeCartoon>(); }
    void setData(const DB::TGameContentData& content) override;

protected:
    void open() override;
};

namespace SideNoticeFactory {
// Null for a part of the game that is never announced.
SideNoticeBase* create(int contentId);
}  // namespace SideNoticeFactory
