#pragma once

#include <functional>
#include <string>
#include <vector>

#include "app/GameComponent.h"
#include "data/JsonReader.h"

namespace module {

// Asks the server for the newest version of the app and whether it is open, and tells by one of
// three events how the start goes on. A developer's device always goes on. What an unusable answer
// means is for whoever made it to say.
class GameVersion : public GameComponent {
public:
    static GameVersion* create() { return engine::create<GameVersion>(); }
    void setUnanswered(std::function<void()> call) { unanswered_ = std::move(call); }
    bool init() override;
    void onAdd() override;
    bool serialize(void* message) override;

    void onRequestAppVersion();
    void parseValueData(const JsonValue& record);  // the reply's record
    // Above 0 when the first is newer. Up to four numbers count; missing ones are 0.
    static int cmpVersion(const std::string& first, const std::string& second);
    bool isRegisteredDevice() const;

private:
    std::vector<std::string> registeredDevices_;
    std::function<void()> unanswered_;
    bool isDecided_ = false;
};

}  // namespace module
