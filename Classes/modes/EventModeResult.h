#pragma once

#include "app/Ids.h"
#include "ui/TorvoPopup.h"

// How a run through a treasure ended. It only shows it: what was caught is the player's already,
// or on its way to him. Its button leads back to the road, and so does the back key.
class EventModeResultBase : public TorvoPopup {
public:
    // The server has answered: what it refuses doesn't come.
    static void told(int code);
    bool onBackKey() override {
        leave();
        return true;
    }

protected:
    // At most one is on the screen.
    template <class Result, class... Arguments>
    static void open(Arguments... arguments) {
        if (!isShown()) put(engine::create<Result>(arguments...));
    }
    bool init(const char* layout);
    using TorvoPopup::init;
    void fill() override;
    virtual void fillResult() = 0;
    virtual void showCatch() {}

    void addEmblem(const char* directory, const char* animation);
    void showTime();
    // Later, when the thumbs have come to rest: nobody presses them by accident.
    void showButtons(std::initializer_list<const char*> names, float later);
    void leave();

private:
    static bool isShown();
    static void put(EventModeResultBase* result);
    bool isLeaving_ = false;
};

// Coins or rubies: numbers run up, and then the button comes. After a moment a tap brings the
// numbers to their end.
class EventModeResult : public EventModeResultBase {
public:
    static void show(TreasureKind kind) { open<EventModeResult>(kind); }
    bool init(TreasureKind kind);
    void update(float dt) override;
    bool onBackKey() override;

protected:
    void fillResult() override;

private:
    void skip();
    void showCatch() override;
    void end();
    void showDoubled();

    TreasureKind kind_ = TreasureKind::None;
    int goal_ = 0, kills_ = 0, shown_ = 0;
    float fraction_ = 0;
    enum { Looking, Counting, Done } state_ = Looking;
};

// The stone is broken, and this was in it.
class StoneDungeonResultVic : public EventModeResultBase {
public:
    static void show() { open<StoneDungeonResultVic>(); }
    bool init() override;

protected:
    void fillResult() override;
    void showCatch() override;

private:
    engine::Skeleton* stone_ = nullptr;  // a child
};

// The stone held, and mocks: once more, or away.
class StoneDungeonResultFail : public EventModeResultBase {
public:
    static void show() { open<StoneDungeonResultFail>(); }
    bool init() override;

protected:
    void fillResult() override;

private:
    void retry();
    bool isAsking_ = false;
};
