#pragma once

#include "app/FileLogger.h"
#include "engine/files/Files.h"

// A sink for lines on what the server's client transfers. Like the other one, it drops them.
class HttpUsageLog : public Singleton<HttpUsageLog> {
public:
    void writeLog(const char*, ...) const {}
    void writeLog(const std::string&) const {}
    static const char* getFileName(const char* path) { return FileLogger::getFileName(path); }
    void reset() const {
        engine::files::remove(engine::files::writableDirectory() + "debug.http.usage.log");
    }
};
