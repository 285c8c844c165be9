#pragma once

#include <map>
#include <string>

namespace common {

// The system's own names for error codes, as they appear in logs and reports. What the player reads
// stands in the text files.
class ErrorHelper {
public:
    // Names a code; a second name for the same code replaces the first.
    ErrorHelper(int code, std::string message);

    int code() const { return code_; }
    const std::string& message() const { return message_; }

    static std::map<int, std::string>& GetErrorMap();

private:
    int code_;
    std::string message_;
};

}  // namespace common
