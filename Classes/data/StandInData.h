/*
 * A table without content that overrides every by-name operation of `UnitData`. The base's lookup,
 * which throws for names that are not registered, is therefore not reached through these calls.
 * Nothing is registered here either, so `offers` still says false for names that the calls accept.
 */
#pragma once

#include <set>

#include "data/UnitData.h"

namespace DB {

// Stands for a table that the game does not have yet: takes everything, knows nothing, answers in a
// later frame, and says in the log once for each operation that it was asked.
class StandInData : public UnitData {
public:
    explicit StandInData(Type type) : type_(type) {}
    // False would stop the start, so this reports success without touching the connections.
    bool init(TSqliteConnection*) override { return true; }
    // There is no content to drop. The logged names stay, so neither this nor `reset` makes the
    // log repeat itself.
    void clear() override {}
    void reset() override {}

    // An operation added to the base as a virtual by-name call needs an override here too, or
    // asking for it would throw.
    void callbackData(std::string_view name, void* argument,
                      const VoidPointHandler& callback) override;
    void callbackData(std::string_view name, const engine::ValueMap& argument,
                      const ValueMapHandler& callback) override;
    void callbackList(std::string_view name, void* argument,
                      const VoidPointVectorHandler& callback) override;
    void callbackList(std::string_view name, const engine::ValueMap& argument,
                      const ValueMapVectorHaldler& callback) override;
    int preloadData(std::string_view name, void* argument) override;
    bool isData(std::string_view name, const engine::ValueMap& argument) override;
    const engine::ValueMap& getData(std::string_view name,
                                    const engine::ValueMap& argument) override;
    void* getData(std::string_view name, void* argument) override;
    const std::vector<engine::ValueMap>& getList(std::string_view name,
                                                 const engine::ValueMap& argument) override;
    const std::vector<void*>& getList(std::string_view name, void* argument) override;
    int setData(std::string_view name, void* argument) override;
    int setData(std::string_view name, const engine::ValueMap& argument) override;
    int setData(std::string_view name, const JsonValue& value) override;
    void setList(std::string_view name, std::vector<void*> list) override;
    int createData(std::string_view name, void* argument) override;
    int syncData(std::string_view name, const JsonValue& value) override;

private:
    void say(std::string_view name);

    // Only tells the tables apart in the log.
    Type type_;
    // `std::less<>` lets a string_view be looked up without building a string first; one is built
    // only for a new name.
    std::set<std::string, std::less<>> said_;
};

}  // namespace DB
