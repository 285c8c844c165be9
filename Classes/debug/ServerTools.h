#pragma once

#include "app/GameComponent.h"
#include "debug/DebugLayer.h"
#include "debug/ToolServers.h"

// Tools that ask servers: the game's own, the developers' and the ranking service.

// The purse, and more of each currency.
class DebugScore : public DebugLayer {
public:
    bool init() override { return load("debug_score", "Game Score Manager"); }

protected:
    void fill() override;

private:
    struct Currency;
    static const Currency kCurrencies[];
    void add(const Currency& currency);
    tool_servers::Answered completion();
    void showPurse();
};

// Deletes the player's account, or what he has played, and ends the game whatever came of it. It
// works as soon as it is added to the menu.
class DebugDeleteAccount : public GameComponent {
public:
    void onAdd() override { requestServer("/api/account/"); }

protected:
    static void requestServer(const std::string& path);
};
class DebugGameReset : public DebugDeleteAccount {
public:
    void onAdd() override { requestServer("/api/gameplay/"); }
};

// Takes a coupon's code to the server.
class DebugCoupon : public DebugLayer {
public:
    bool init() override { return load("debug_coupon", "Coupon"); }

protected:
    void fill() override;
};

// The board of the ranking service: the first ten, and those around the player.
class DebugRanking : public DebugLayer {
public:
    bool init() override { return load("debug_ranking", "Stat List"); }

protected:
    void fill() override;

private:
    void ask(const std::string& path, std::function<void(const JsonValue& answer)> show);
    void showMembers(std::string_view list, const JsonValue& members, const std::string& own);
    int memberCount_ = 0;
};

// What the phone's services show.
class DebugSdkbox : public DebugLayer {
public:
    bool init() override { return load("debug_sdkbox", "Play services"); }

protected:
    void fill() override;
};

// The calls on the road into the game, one by one.
class DebugServer : public DebugLayer {
public:
    bool init() override { return load("debug_server", "Server Test Manager"); }

protected:
    void fill() override;

private:
    void displayResult(const std::string& text);
};
