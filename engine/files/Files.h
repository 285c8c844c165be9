#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/Value.h"

// Files by name. A relative name is looked for in each search path in turn, then in the asset root.
// Reads may come from any thread.
namespace engine::files {

void setAssetRoot(const std::string& directory);
std::string assetRoot();
void setSearchPaths(const std::vector<std::string>& paths);  // relative to the asset root
std::vector<std::string> searchPaths();

std::string fullPath(std::string_view name);  // "" when there is none
bool exists(std::string_view name);
std::string readText(std::string_view name);  // "" when missing
std::vector<uint8_t> readBytes(std::string_view name);
// Replaces the file in one step: a kill leaves the old or the new one whole.
// Unless it outlives a power cut, too, it costs next to nothing.
bool write(const std::string& path, std::string_view content, bool outlivesPowerCut = true);
bool remove(const std::string& path);
bool createDirectories(const std::string& path);
// No other process claims the folder until this one has ended, whatever ends it. One that is just
// closing has some seconds. False: another one has it.
// From the first time on only its owner enters it, if it is empty or has `ownFile`: others may need
// what else lies in any other.
bool claimDirectory(const std::string& path, const std::string& ownFile);

// Where the player's data lies; ends in "/". Setting it clears away what a killed run left of files
// that it was writing.
std::string writableDirectory();
void setWritableDirectory(const std::string& directory);

// A missing or damaged plist gives an empty map and one log line with the path and the place.
ValueMap readPlist(std::string_view name);

std::vector<uint8_t> decodeBase64(std::string_view text);

}  // namespace engine::files
