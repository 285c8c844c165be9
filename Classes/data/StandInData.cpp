/*
 * Answers named table operations with empty results: null, zero, false, an empty map or an empty
 * list. Each operation first passes through `say`, which logs a name the first time it comes.
 * Direct calls then return at once, while callbacks are posted to the scheduler, so a caller never
 * gets its answer inside its own call.
 */
#include "data/StandInData.h"

#include "engine/app/Scheduler.h"
#include "engine/base/Log.h"

namespace DB {

namespace {

void later(std::function<void()> answer) {
    engine::Scheduler::instance().post(std::move(answer));
}

// Returned by reference, so it has to outlive the call; a local list would dangle.
const std::vector<engine::ValueMap> kNoMaps;

}  // namespace

// The names are shared by all forms: "X" asked through `getData` and then through `setData` makes
// one log line.
void StandInData::say(std::string_view name) {
    if (said_.contains(name)) return;
    said_.emplace(name);
    // A string_view need not end in a zero byte, so the length goes along as the precision of
    // "%.*s".
    engine::log::info("table %d is not built yet: \"%.*s\" was asked of it",
                      static_cast<int>(type_), static_cast<int>(name.size()), name.data());
}

void StandInData::callbackData(std::string_view name, void*, const VoidPointHandler& callback) {
    say(name);
    // The handler is captured by value, since the caller's reference may be gone when the posted
    // answer runs. An empty handler posts nothing, as calling it would throw.
    if (callback) later([callback] { callback(nullptr); });
}
void StandInData::callbackData(std::string_view name, const engine::ValueMap&,
                               const ValueMapHandler& callback) {
    say(name);
    if (callback) later([callback] { callback(engine::emptyValueMap); });
}
void StandInData::callbackList(std::string_view name, void*,
                               const VoidPointVectorHandler& callback) {
    say(name);
    if (callback)
        later([callback] {
            // The handler takes a list it may change, so each answer gets a fresh one rather than
            // a shared constant.
            std::vector<void*> none;
            callback(none);
        });
}
void StandInData::callbackList(std::string_view name, const engine::ValueMap&,
                               const ValueMapVectorHaldler& callback) {
    say(name);
    if (callback)
        later([callback] {
            std::vector<engine::ValueMap> none;
            callback(none);
        });
}
int StandInData::preloadData(std::string_view name, void*) {
    // The comma runs `say` first and then yields the value after it; the other direct answers
    // below work the same way.
    return say(name), 0;
}
bool StandInData::isData(std::string_view name, const engine::ValueMap&) {
    return say(name), false;
}
const engine::ValueMap& StandInData::getData(std::string_view name, const engine::ValueMap&) {
    return say(name), engine::emptyValueMap;
}
void* StandInData::getData(std::string_view name, void*) {
    return say(name), nullptr;
}
const std::vector<engine::ValueMap>& StandInData::getList(std::string_view name,
                                                          const engine::ValueMap&) {
    return say(name), kNoMaps;
}
const std::vector<void*>& StandInData::getList(std::string_view name, void*) {
    return say(name), kEmptyList;
}
int StandInData::setData(std::string_view name, void*) {
    return say(name), 0;
}
int StandInData::setData(std::string_view name, const engine::ValueMap&) {
    return say(name), 0;
}
int StandInData::setData(std::string_view name, const JsonValue&) {
    return say(name), 0;
}
void StandInData::setList(std::string_view name, std::vector<void*>) {
    say(name);
}
int StandInData::createData(std::string_view name, void*) {
    return say(name), 0;
}
int StandInData::syncData(std::string_view name, const JsonValue&) {
    return say(name), 0;
}

}  // namespace DB
