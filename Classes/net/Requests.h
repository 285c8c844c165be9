#pragma once

#include <functional>

#include "data/JsonReader.h"

namespace GameServer {

// The data of kind 3: gets the newest version's record.
using VersionReader = std::function<void(const JsonValue& record)>;

// Makes every kind of request known to the factory; once, at launch.
void registerRequests();

// Sends the level-ups again that the last run had no answer for, since it was killed. They count
// once, whether the server had heard of them or not.
void resendLevelReports();

// The first "UnixTime" of a list of server times; -1 when there is none.
int64_t getTime(const JsonValue& list);

}  // namespace GameServer
