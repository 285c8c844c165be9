/*
 * Cuts paths down to file names, with either kind of slash, and deletes the debug log.
 */
#include "app/FileLogger.h"

#include "engine/files/Files.h"

const char* FileLogger::getFileName(const char* path) {
    if (!path) return "null";
    const char* name = path;
    // A path that ends in a separator gives "".
    for (const char* at = path; *at; ++at)
        if (*at == '/' || *at == '\\') name = at + 1;
    return name;
}

void FileLogger::reset() const {
    const std::string path = engine::files::writableDirectory() + "debug.log";
    if (engine::files::exists(path)) engine::files::remove(path);
}
