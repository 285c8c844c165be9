/*
 * Carries calls by name to the handlers that a table registered. Each form has its own map, and
 * the public calls do no more than look the name up there with `find` and run what they get, so
 * conversion and null handling lie in the registered adapters. `offers` asks the same maps without
 * throwing. Beside that, the class keeps the times of requests, and passes time texts on to
 * `serverTime` and grants to `goods`.
 */
#include "data/UnitData.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>
#include <typeinfo>

#include "data/Goods.h"
#include "data/ServerTime.h"
#include "engine/app/Clock.h"

namespace DB {

namespace {

// `typeid` on a reference to a polymorphic object names the derived table, not `UnitData`. The
// demangled text comes from malloc, hence `std::free`; if demangling fails, the raw name serves.
std::string nameOf(const UnitData& table) {
    const std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(typeid(table).name(), nullptr, nullptr, nullptr), std::free);
    return name ? name.get() : typeid(table).name();
}

}  // namespace

// A name registered in another form is not found here, so the message tells the table, the name
// and the form asked for. The returned reference stays good when more handlers are added, as map
// entries do not move.
template <class Handler>
const Handler& UnitData::find(const Named<Handler>& handlers, std::string_view name,
                              const char* form) const {
    const auto handler = handlers.find(name);
    if (handler == handlers.end())
        throw std::out_of_range(nameOf(*this) + " has no operation \"" + std::string(name) +
                                "\" as " + form);
    return handler->second;
}

void UnitData::callbackData(std::string_view name, void* argument,
                            const VoidPointHandler& callback) {
    // Adapters made with `callbackByMap` copy the argument map and swap an empty callback for one
    // that does nothing, so there the caller's map may go away before the answer comes.
    find(callbacks_, name, "callbackData by pointer")(argument, callback);
}
void UnitData::callbackData(std::string_view name, const engine::ValueMap& argument,
                            const ValueMapHandler& callback) {
    find(mapCallbacks_, name, "callbackData by value map")(argument, callback);
}
void UnitData::callbackList(std::string_view name, void* argument,
                            const VoidPointVectorHandler& callback) {
    find(listCallbacks_, name, "callbackList by pointer")(argument, callback);
}
void UnitData::callbackList(std::string_view name, const engine::ValueMap& argument,
                            const ValueMapVectorHaldler& callback) {
    find(mapListCallbacks_, name, "callbackList by value map")(argument, callback);
}
int UnitData::preloadData(std::string_view name, void* argument) {
    return find(preloads_, name, "preloadData")(argument);
}
bool UnitData::isData(std::string_view name, const engine::ValueMap& argument) {
    return find(predicates_, name, "isData")(argument);
}
const engine::ValueMap& UnitData::getData(std::string_view name, const engine::ValueMap& argument) {
    return find(mapGetters_, name, "getData by value map")(argument);
}
void* UnitData::getData(std::string_view name, void* argument) {
    // What the pointer means depends on the registration: a record, or with `getNumber` the number
    // itself, which must not be dereferenced. By map or by value, a null argument gives null.
    return find(getters_, name, "getData by pointer")(argument);
}
const std::vector<engine::ValueMap>& UnitData::getList(std::string_view name,
                                                       const engine::ValueMap& argument) {
    return find(mapLists_, name, "getList by value map")(argument);
}
const std::vector<void*>& UnitData::getList(std::string_view name, void* argument) {
    // The list belongs to the handler registered under this name. Asking for the same name again
    // refills it, so callers who need it longer must copy it.
    return find(lists_, name, "getList by pointer")(argument);
}
int UnitData::setData(std::string_view name, void* argument) {
    return find(setters_, name, "setData by pointer")(argument);
}
int UnitData::setData(std::string_view name, const engine::ValueMap& argument) {
    return find(mapSetters_, name, "setData by value map")(argument);
}
int UnitData::setData(std::string_view name, const JsonValue& value) {
    // Uses the same map as `syncData`, so one registration with `sync` serves both calls.
    return find(syncs_, name, "setData from JSON")(value);
}
void UnitData::setList(std::string_view name, std::vector<void*> list) {
    // The list came by value and is moved on, which spares a second copy.
    find(listSetters_, name, "setList")(std::move(list));
}
int UnitData::createData(std::string_view name, void* argument) {
    return find(creators_, name, "createData")(argument);
}
int UnitData::syncData(std::string_view name, const JsonValue& value) {
    return find(syncs_, name, "syncData")(value);
}

// Looks only at registered handlers, so a table that overrides the calls themselves, as
// `StandInData` does, offers nothing here. A new `Form` needs its own case; otherwise it falls
// through to false.
bool UnitData::offers(Form form, std::string_view name) const {
    switch (form) {
        case Form::Callback:
            return callbacks_.contains(name);
        case Form::MapCallback:
            return mapCallbacks_.contains(name);
        case Form::ListCallback:
            return listCallbacks_.contains(name);
        case Form::MapListCallback:
            return mapListCallbacks_.contains(name);
        case Form::Preload:
            return preloads_.contains(name);
        case Form::Predicate:
            return predicates_.contains(name);
        case Form::MapGetter:
            return mapGetters_.contains(name);
        case Form::Getter:
            return getters_.contains(name);
        case Form::MapList:
            return mapLists_.contains(name);
        case Form::List:
            return lists_.contains(name);
        case Form::Setter:
            return setters_.contains(name);
        case Form::MapSetter:
            return mapSetters_.contains(name);
        case Form::ListSetter:
            return listSetters_.contains(name);
        case Form::Json:
            return syncs_.contains(name);
        case Form::Creator:
            return creators_.contains(name);
    }
    return false;
}

bool UnitData::isRecentlyRequest(const std::string& name) {
    const double now = engine::clock::monotonicSeconds();
    // `emplace` leaves a known name's time alone. First asked at second 100, a name gives false
    // and is noted; at 130 it gives true, at 160 false again, and it stays false until
    // `setRequestCooltime` renews the time.
    const auto [time, isNew] = requestTimes_.emplace(name, now);
    return !isNew && now - time->second < 60;
}

void UnitData::setRequestCooltime(const std::string& name) noexcept {
    // Renews only a name that `isRecentlyRequest` has noted; others are passed over, so nothing is
    // inserted.
    const auto time = requestTimes_.find(name);
    if (time != requestTimes_.end()) time->second = engine::clock::monotonicSeconds();
}

int64_t UnitData::getTimeStamp(const char* text) const {
    // A std::string must not be built from null, so null is replaced first.
    return serverTime::of(text ? text : "");
}

void UnitData::makeItems(int category, int itemId, int quantity) {
    goods::make(category, itemId, quantity);
}
void UnitData::makeItems(int category, int quantity) {
    goods::make(category, quantity);
}

}  // namespace DB
