#pragma once

#include <memory>

#include "debug/DebugLayer.h"

// Tools for the device and its files.

// A text file beside the player's data, line by line.
class DebugFileLog : public DebugLayer {
public:
    bool init() override { return init("debug.log"); }

protected:
    bool init(const char* file);
    void fill() override;

private:
    const char* file_ = nullptr;
};

class DebugHttpUsageLog : public DebugFileLog {
public:
    bool init() override { return DebugFileLog::init("debug.http.usage.log"); }
};

// The texts of a language: what is written under a key.
class DebugJsonFile : public DebugLayer {
public:
    bool init() override { return load("debug_json_check", "Locale Json File.Checker"); }
    void onExit() override;

protected:
    void fill() override;

private:
    void loadJsonFile(const std::string& pattern);
    void findString(const std::string& key);
    std::string language_;
    JsonDocument texts_{""};
    engine::TextField* key_ = nullptr;  // a part
};

// Names for tests to come.
class DebugShowScene : public engine::Layer {};
class DebugSkillTest : public engine::Layer {};
