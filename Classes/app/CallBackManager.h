#pragma once

#include <functional>
#include <string>
#include <vector>

#include "data/Singleton.h"
#include "data/UnitData.h"
#include "engine/base/Value.h"

// Counts table requests whose answers are still to come, so that the application can end when the
// last one is there. Who handles an answer calls `removeCallback`.
class CallBackManager : public Singleton<CallBackManager> {
public:
    virtual ~CallBackManager() = default;

    bool init();
    void reset() { count_ = 0; }
    void addCallbackCount() { ++count_; }
    int getCallbackCount() const { return count_; }
    void removeCallbackCount();
    void removeCallback() { removeCallbackCount(); }
    void exit();      // ends the application when nothing is pending
    void closeApp();  // stops the game and ends as soon as nothing is pending

    // Forward to a table and count; nothing any more once the application is closing. Give the
    // count.
    int callbackData(DB::UnitData::Type type, const std::string& operation,
                     const engine::ValueMap& parameters, const ValueMapHandler& callback);
    int callbackList(DB::UnitData::Type type, const std::string& operation,
                     const engine::ValueMap& parameters, const ValueMapVectorHaldler& callback);
    int saveData(DB::UnitData::Type type, const std::string& operation,
                 const engine::ValueMap& parameters, const VoidPointHandler& callback);
    void removeCallbackData(int) {}
    void removeCallbackListData(int) {}
    void removeSaveCallbackData(int) {}

private:
    int count_ = 0;
};
