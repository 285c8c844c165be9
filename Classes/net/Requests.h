#pragma once

#include <functional>

#include "app/Ledger.h"
#include "data/JsonReader.h"

namespace GameServer {

// The data of kind 3: gets the newest version's record.
using VersionReader = std::function<void(const JsonValue& record)>;

// Makes every kind of request known to the factory; once, at launch.
void registerRequests();

// The call that an entry of the ledger stands for, once more.
class HttpData;
HttpData* repeat(Ledger::Entry& entry);

// The first "UnixTime" of a list of server times; -1 when there is none.
int64_t getTime(const JsonValue& list);

}  // namespace GameServer
