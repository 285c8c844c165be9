#include "engine/files/Settings.h"

#include <map>
#include <mutex>
#include <optional>

#include "engine/app/Clock.h"
#include "engine/app/Scheduler.h"
#include "engine/app/TaskPool.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"
#include "engine/files/Plist.h"

namespace engine::settings {

namespace {

struct Store {
    // Held from copying the values to renaming the finished file, so that an older flush never
    // overwrites a newer one. Taken before `lock`, never after.
    std::mutex writing;
    std::mutex lock;  // guards what follows
    std::map<std::string, Value, std::less<>> values;
    std::string path;
    bool opened = false;
    bool changed = false;
    bool mayBeLost = false;  // written, but a power cut may take it back
    bool writeIsDue = false, lateWriteIsDue = false;
    double written = 0;  // when a change was last written by itself
    std::optional<double> copied;
};

Store& store() {
    static auto* shared = new Store();  // workers write while the process ends
    return *shared;
}

constexpr double kPause = 1;       // seconds between two writes
constexpr double kCopyPause = 60;  // and between two copies
constexpr double kLater = 60;      // until what may come later is written by itself

std::string copyOf(const std::string& path) {
    return path + ".copy";
}

void write(bool outlivesPowerCut);
void change(Store& all, Written when = Written::Soon);

// The lock must be held.
void read(Store& all, const std::string& path) {
    all.path = path;
    all.opened = true;
    all.changed = all.mayBeLost = all.writeIsDue = all.lateWriteIsDue = false;
    all.values.clear();
    all.copied.reset();
    if (!files::exists(path)) return;
    ValueMap values = files::readPlist(path);
    // He who can't be read would be somebody new, and written over the old one.
    if (values.empty() && files::exists(copyOf(path))) {
        values = files::readPlist(copyOf(path));
        if (!values.empty()) change(all);  // so that there are two again
    }
    for (auto& [key, value] : values) all.values[key] = value;
}

// The values, opened on first use in the player's folder.
std::map<std::string, Value, std::less<>>& opened(Store& all) {
    if (!all.opened) read(all, files::writableDirectory() + "settings.plist");
    return all.values;
}

// The lock must be held.
void change(Store& all, Written when) {
    all.changed = true;
    if (when == Written::Later) {
        if (std::exchange(all.lateWriteIsDue, true)) return;
        Scheduler::instance().postAfter(kLater, [] {
            std::lock_guard guard(store().lock);
            store().lateWriteIsDue = false;
            if (store().changed) change(store());
        });
        return;
    }
    if (std::exchange(all.writeIsDue, true)) return;
    const double wait = all.written + kPause - clock::monotonicSeconds();
    Scheduler::instance().postAfter(std::max(0.0, std::min(wait, kPause)), [] {
        {
            std::lock_guard guard(store().lock);
            store().writeIsDue = false;
            store().written = clock::monotonicSeconds();
        }
        tasks::enqueue(tasks::Queue::Io, [] { write(false); });
    });
}

template <class Result, class Read>
Result get(std::string_view key, const Result& otherwise, Read read) {
    std::lock_guard guard(store().lock);
    const auto& values = opened(store());
    const auto found = values.find(key);
    return found == values.end() ? otherwise : read(found->second);
}

void set(std::string_view key, Value value, Written when = Written::Soon) {
    std::lock_guard guard(store().lock);
    auto& values = opened(store());
    const auto found = values.find(key);
    if (found == values.end())
        values.emplace(key, std::move(value));
    else if (found->second == value)
        return;
    else
        found->second = std::move(value);
    change(store(), when);
}

void write(bool outlivesPowerCut) {
    Store& all = store();
    std::lock_guard writing(all.writing);
    ValueMap copy;
    std::string path;
    {
        std::lock_guard guard(all.lock);
        if (!all.changed && !(outlivesPowerCut && all.mayBeLost)) return;
        copy.insert(all.values.begin(), all.values.end());
        path = all.path;
        all.changed = false;
        all.mayBeLost = !outlivesPowerCut;
    }
    const std::string text = plist::print(copy);
    if (!files::write(path, text, outlivesPowerCut)) {
        std::lock_guard guard(all.lock);
        all.changed = true;  // the next one tries again
        return;
    }
    const double now = clock::monotonicSeconds();
    if (all.copied && now - *all.copied < kCopyPause) return;
    all.copied = now;
    files::write(copyOf(path), text, true);  // a power cut may leave nothing else
}

}  // namespace

bool getBool(std::string_view key, bool otherwise) {
    return get(key, otherwise, [](const Value& value) { return value.asBool(); });
}
int getInt(std::string_view key, int otherwise) {
    return get(key, otherwise, [](const Value& value) { return value.asInt(); });
}
std::string getText(std::string_view key, const std::string& otherwise) {
    return get(key, otherwise, [](const Value& value) { return value.asString(); });
}
void setBool(std::string_view key, bool value) {
    set(key, Value(value));
}
void setInt(std::string_view key, int value, Written when) {
    set(key, Value(value), when);
}
void setText(std::string_view key, const std::string& value, Written when) {
    set(key, Value(value), when);
}

bool has(std::string_view key) {
    std::lock_guard guard(store().lock);
    return opened(store()).contains(key);
}

void remove(std::string_view key) {
    std::lock_guard guard(store().lock);
    auto& values = opened(store());
    const auto found = values.find(key);
    if (found == values.end()) return;
    values.erase(found);
    change(store());
}

void removeAll(std::string_view prefix) {
    std::lock_guard guard(store().lock);
    if (std::erase_if(opened(store()),
                      [prefix](const auto& entry) { return entry.first.starts_with(prefix); }) > 0)
        change(store());
}

void flush() {
    write(true);
    // A call that would write, too, may have gone with a scheduler that has ended.
    std::lock_guard guard(store().lock);
    store().writeIsDue = store().lateWriteIsDue = false;
}

void open(const std::string& path) {
    std::lock_guard writing(store().writing);
    std::lock_guard guard(store().lock);
    read(store(), path);
}

}  // namespace engine::settings
