#pragma once

#include <cstdint>
#include <functional>
#include <optional>
#include <string>

// Times as the server writes them: "2025-03-07T10:00:00", always UTC. What follows the seconds does
// not count.
namespace serverTime {

std::optional<int64_t> parse(const std::string& text);  // epoch seconds
// A text that is no time counts as now.
int64_t of(const std::string& text);
int64_t now();
// The server's clock names itself at launch; until then the device's date holds. Any thread may ask
// it.
void setClock(std::function<int64_t()> clock);

}  // namespace serverTime
