#pragma once

#include <cstdint>
#include <list>
#include <mutex>
#include <string>
#include <vector>

#include "engine/base/Value.h"
#include "engine/draw/Label.h"

class ScreenLog;

// A line of the log. Who logged it may change its text later.
struct screenLogMessage {
    int level = 0;
    std::string text;
    engine::Label* label = nullptr;  // from the next frame on
    bool dirty = true;               // the text has changed since
    int64_t timeStamp = 0;           // microseconds
};

// Lines over every scene: new ones push the older ones up, and each goes after a while. Any thread
// may log; the lines show from the next frame on. The first call puts it there.
class ScreenLog : public engine::Layer {
public:
    enum Level { Red = 1, Orange = 2, Yellow = 4, Green = 8, White = 16, Gray = 32 };

    static ScreenLog* getInstance();  // first on the main thread
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void update(float dt) override;

    void setFontFile(const std::string& name, float size);
    void setLevelMask(int mask) { levelMask_ = mask; }
    void setTimeoutSeconds(float seconds) { timeout_ = seconds; }

    // None for a level that isn't logged.
    [[gnu::format(printf, 3, 4)]] screenLogMessage* log(int level, const char* format, ...);
    // Nothing happens to a line that has gone.
    [[gnu::format(printf, 3, 4)]] void setMessageText(screenLogMessage* message, const char* format,
                                                      ...);
    void clearEntries();
    static void screenLog(const engine::Value* text);  // what "screen.log" carries

private:
    bool checkLabel(screenLogMessage& message);
    void createLabel(screenLogMessage& message);
    void moveLabelsUp(std::size_t count);

    std::string font_;
    float fontSize_ = 20;
    int levelMask_ = 63;
    float timeout_ = 0;
    std::recursive_mutex lock_;
    std::list<screenLogMessage> entries_;  // oldest first
    std::vector<engine::Label*> gone_;     // of cleared entries; the next frame takes them off
};
