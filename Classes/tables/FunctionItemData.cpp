#include "tables/FunctionItemData.h"

#include "app/GameController.h"
#include "engine/app/Scheduler.h"
#include "net/ServerManager.h"

using GameServer::Request;

namespace DB {

FunctionItemData::FunctionItemData() {
    getByMap<TFunctionItemData>("ItemData", [this](const engine::ValueMap& wanted) {
        return item(need(wanted, "ItemId"));
    });
    callbackByMap("ChangeUserFunctionState", [this](engine::ValueMap state, Done done) {
        reportState(need(state, "FunctionType"), need(state, "FunctionState"), wordTo(done));
    });
    sync("SyncUserData", [this](const JsonValue& list) {
        for (const JsonValue& entry : list.items())
            makeItem(entry["FunctionType"].integer(), entry["LimitTime"].integer(),
                     entry["FunctionState"].integer());
        return 0;
    });
}

bool FunctionItemData::init(TSqliteConnection* connections) {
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
    if (type < 1 || type > 3) return;  // no buff of ours
    GameController::getInstance()->setBuff(
        {{"FunctionType", type}, {"LimitTime", limitTime}, {"FunctionState", state}});
}

void FunctionItemData::reportState(int type, int state, std::function<void()> done) {
    ServerManager::getInstance()->sendServer(Request::ChangeUserFunctionState,
                                             [done = std::move(done)](int) {
                                                 if (done) done();
                                             },
                                             nullptr,
                                             {{"FunctionType", type}, {"FunctionState", state}});
}

}  // namespace DB
