/*
 * Keeps the player's three timed buffs in step with the server and looks up the items that
 * lengthen them. The server's list goes through SyncUserData to makeItem, which hands it to
 * GameController; changes go the other way through hold or reportState, which share tell. A buff
 * can be on for the player while the server has it stopped; a bit in the settings remembers that,
 * so it outlasts a restart.
 */
#include "tables/FunctionItemData.h"

#include <algorithm>

#include "app/GameController.h"
#include "app/SettingKeys.h"
#include "engine/app/Scheduler.h"
#include "engine/files/Settings.h"
#include "net/ServerManager.h"

using GameServer::Request;

namespace DB {

namespace {

// A bit for each type.
int held() {
    return engine::settings::getInt(setting::kHeldBuffs);
}
void setHeld(int type, bool holds) {
    // Types 1, 2 and 3 use the bits 2, 4 and 8, so holding 1 and 3 stores 10.
    const int bit = 1 << type;
    engine::settings::setInt(setting::kHeldBuffs, holds ? held() | bit : held() & ~bit);
}

}  // namespace

FunctionItemData::FunctionItemData() {
    getByMap<TFunctionItemData>("ItemData", [this](const engine::ValueMap& wanted) {
        return item(need(wanted, "ItemId"));
    });
    callbackByMap("ChangeUserFunctionState", [this](engine::ValueMap state, Done done) {
        reportState(need(state, "FunctionType"), need(state, "FunctionState"), wordTo(done));
    });
    sync("SyncUserData", [this](const JsonValue& list) {
        for (const JsonValue& entry : list.items()) {
            const int type = entry["FunctionType"].integer();
            if (type < 1 || type > 3) continue;  // no buff of ours
            // A held buff counts as on though the server says 0: with 10 stored, 10 >> 3 & 1 gives
            // 1 for type 3. The seconds in ahead_ lose their fraction, so 12.9 adds 12.
            makeItem(type, entry["LimitTime"].integer() + static_cast<int>(ahead_[type]),
                     entry["FunctionState"].integer() || (held() >> type & 1));
        }
        return 0;
    });
}

bool FunctionItemData::init(TSqliteConnection* connections) {
    std::ranges::fill(ahead_, 0.0f);
    std::ranges::fill(told_, std::nullopt);
    static const Columns<TFunctionItemData> kColumns{
        {"Id", &TFunctionItemData::Id},
        {"ItemName", &TFunctionItemData::ItemName},
        {"Icon", &TFunctionItemData::Icon},
        {"FunctionType", &TFunctionItemData::FunctionType},
        {"DurationTime", &TFunctionItemData::DurationTime}};
    if (items_.read(connections->game, "SELECT * FROM tb_item_function", kColumns)) return true;
    // Another player may have logged in, and the server lists only what he has had.
    engine::Scheduler::instance().post([this] {
        for (int type = 1; type <= 3; ++type) makeItem(type, 0, 0);
    });
    return true;
}

void FunctionItemData::makeItem(int type, int limitTime, int state) {
    GameController::getInstance()->setBuff(
        {{"FunctionType", type}, {"LimitTime", limitTime}, {"FunctionState", state}});
}

void FunctionItemData::hold(int type, bool holds) {
    // The bit is set before the call, so it is there even if no answer comes. When the hold ends,
    // the bit goes only once tell has its answer.
    if (holds) setHeld(type, true);
    tell(type, !holds, {});
}

void FunctionItemData::reportState(int type, int state, std::function<void()> done) {
    if (state == 0) setHeld(type, false);
    // Each walk asks for it, and what the server knows already would keep a won zone waiting behind
    // a slow one. Bought time that runs is told anew: the server may have seen its end.
    const bool mayEnd = state != 0 && type != static_cast<int>(FunctionBuff::AutoSkill);
    // The range is tested before told_ is indexed. An empty told_ differs from any state, so a
    // call under way never silences a new one.
    if (mayEnd || type < 1 || type > 3 || told_[type] != state)
        return tell(type, state, std::move(done));
    // Posted rather than called, so done doesn't run inside the caller.
    if (done) engine::Scheduler::instance().post(std::move(done));
}

void FunctionItemData::tell(int type, int state, std::function<void()> done) {
    // Types out of range share slot 0, which keeps the arrays within bounds.
    const std::size_t kind = type >= 1 && type <= 3 ? static_cast<std::size_t>(type) : 0;
    told_[kind].reset();
    ServerManager::getInstance()->sendServer(
        Request::ChangeUserFunctionState,
        [this, type, state, kind, call = ++calls_[kind], done = std::move(done)](int code) {
            if (code == 0 && state != 0) setHeld(type, false);
            // Only the latest call may say what the server knows: if calls 5 and 6 are out, the
            // answer to 5 leaves told_ empty.
            if (code == 0 && call == calls_[kind]) told_[kind] = state;
            if (done) done();
        },
        nullptr, {{"FunctionType", type}, {"FunctionState", state}});
}

}  // namespace DB
