#pragma once

#include <string>

#include "data/Records.h"
#include "net/HttpCall.h"

// What the calls tell besides their parameters. Each adds values for its row; false = there is
// nothing to send.
namespace GameServer {

bool addDevice(HttpCall& call, engine::ValueMap& values);
bool addNewcomer(HttpCall& call, engine::ValueMap& values);
bool addLogin(HttpCall& call, engine::ValueMap& values);
bool addKeyId(HttpCall& call, engine::ValueMap& values);
bool addPlayCoin(HttpCall& call, engine::ValueMap& values);
bool addSpentStones(HttpCall& call, engine::ValueMap& values);
bool addHeroState(HttpCall& call, engine::ValueMap& values);
bool addHeroStates(HttpCall& call, engine::ValueMap& values);
bool addPurchase(HttpCall& call, engine::ValueMap& values);
bool addAchievement(HttpCall& call, engine::ValueMap& values);
bool addLogoff(HttpCall& call, engine::ValueMap& values);
bool addGraph(HttpCall& call, engine::ValueMap& values);
bool addFormation(HttpCall& call, engine::ValueMap& values);
bool addPlayBegin(HttpCall& call, engine::ValueMap& values);
bool addPlayEnd(HttpCall& call, engine::ValueMap& values);

// The number that names the caller's record.
template <class Record, auto Field>
bool addRecordId(HttpCall& call, engine::ValueMap& values) {
    const auto* record = call.data<Record>();
    if (record) values["record"] = std::to_string(record->*Field);
    return record != nullptr;
}

}  // namespace GameServer
