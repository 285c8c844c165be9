#pragma once

#include <string>

#include "data/Singleton.h"

// A sink for developers' trace lines. It is switched off: it takes every line and drops it.
class FileLogger : public Singleton<FileLogger> {
public:
    void writeLog(const char*, ...) const {}
    void writeLog(const std::string&) const {}
    // The part of a path behind its last separator; "null" for none.
    static const char* getFileName(const char* path);
    // Deletes "debug.log" beside the player's data.
    void reset() const;
};
