#pragma once

#include <string>
#include <string_view>

// The small values that the device keeps for the player. Any thread.
//
// A change is written by itself, beside the main thread: at once, and at most once a second while
// they keep coming. Counts that change with each blow may come `Later`: with the next other change, or
// after a minute. When `flush` returns, everything set before the call is on disk, whatever happens to
// the device: it waits, so it is for what must outlive a kill in the next moment. Without a change
// nothing is written. The file is replaced in one step and survives a kill at any moment; when it can't
// be read, its copy of a minute ago is.
namespace engine::settings {

enum class Written { Soon, Later };

bool getBool(std::string_view key, bool otherwise = false);
int getInt(std::string_view key, int otherwise = 0);
std::string getText(std::string_view key, const std::string& otherwise = "");
void setBool(std::string_view key, bool value);
void setInt(std::string_view key, int value, Written when = Written::Soon);
void setText(std::string_view key, const std::string& value, Written when = Written::Soon);
bool has(std::string_view key);
void remove(std::string_view key);
void removeAll(std::string_view prefix);  // every key that begins so
void flush();

// Reads the file of another player; tests and the host call it. Drops what was not flushed.
void open(const std::string& path);

}  // namespace engine::settings
