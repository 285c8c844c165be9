/*
 * Draws formatted text lines above the running scene and lets them go by age or number. Logging
 * from any thread just changes entries under lock_; labels are made, moved and removed in update.
 * There the order matters: labels of cleared entries go first, then changed entries get theirs and
 * push older ones up, then outdated entries are erased. The entries sit in a list, so the pointer
 * that log returns stays good while other lines come and go.
 */
#include "debug/ScreenLog.h"

#include <cstdarg>
#include <cstdio>

#include "app/GameController.h"
#include "engine/app/Clock.h"
#include "engine/app/Director.h"
#include "engine/app/Scenes.h"
#include "engine/files/Configuration.h"

using engine::Director;
using Guard = std::lock_guard<std::recursive_mutex>;

namespace {

constexpr std::size_t kMostLines = 31;

std::string written(const char* format, va_list arguments) {
    char text[8191];
    std::vsnprintf(text, sizeof text, format, arguments);
    return text;
}

engine::Color4 colorOf(int level) {
    switch (level) {
        case ScreenLog::Red:
            return {255, 0, 0};
        case ScreenLog::Orange:
            return {255, 127, 0};
        case ScreenLog::Yellow:
            return {255, 255, 0};
        case ScreenLog::Green:
            return {0, 255, 0};
        case ScreenLog::Gray:
            return {166, 166, 166};
        default:
            return {255, 255, 255};
    }
}

}  // namespace

ScreenLog* ScreenLog::getInstance() {
    if (auto* log = dynamic_cast<ScreenLog*>(engine::scenes::nodeAbove())) return log;
    auto* const log = engine::create<ScreenLog>();
    engine::scenes::setNodeAbove(log);
    return log;
}

bool ScreenLog::init() {
    timeout_ = static_cast<float>(engine::configuration::get("screenlog.timeout").asInt());
    return Layer::init();
}

void ScreenLog::onEnter() {
    Layer::onEnter();
    scheduleUpdate();
}

void ScreenLog::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    unscheduleUpdate();
    Layer::onExit();
}

void ScreenLog::setFontFile(const std::string& name, float size) {
    font_ = name;
    fontSize_ = size;
}

// --- any thread ---

screenLogMessage* ScreenLog::log(int level, const char* format, ...) {
    // Levels are single bits, so a mask picks a mix: with mask 5, Red (1) and Yellow (4) are
    // logged, while Orange gives 2 & 5 = 0 and is dropped.
    if (!format || !(level & levelMask_)) return nullptr;
    va_list arguments;
    va_start(arguments, format);
    // The text is formatted before the lock is taken, so other threads wait just for the
    // insertion.
    std::string text = written(format, arguments);
    va_end(arguments);
    const Guard guard(lock_);
    return &entries_.emplace_back(
        screenLogMessage{.level = level,
                         .text = std::move(text),
                         .timeStamp = engine::clock::monotonicMicroseconds()});
}

void ScreenLog::setMessageText(screenLogMessage* message, const char* format, ...) {
    va_list arguments;
    va_start(arguments, format);
    std::string text = written(format, arguments);
    va_end(arguments);
    const Guard guard(lock_);
    for (screenLogMessage& entry : entries_) {
        // Addresses are compared and message is never read, so a pointer to an erased line isn't
        // followed.
        if (&entry != message) continue;
        entry.text = std::move(text);
        entry.dirty = true;
        // A new text starts the line's time afresh.
        entry.timeStamp = engine::clock::monotonicMicroseconds();
    }
}

void ScreenLog::clearEntries() {
    const Guard guard(lock_);
    for (const screenLogMessage& entry : entries_)
        if (entry.label) gone_.push_back(entry.label);
    entries_.clear();
}

void ScreenLog::screenLog(const engine::Value* text) {
    if (text) getInstance()->log(White, "%s", text->asString().c_str());
}

// --- the frame ---

void ScreenLog::update(float) {
    const Guard guard(lock_);
    for (engine::Label* label : std::exchange(gone_, {})) removeChild(label);
    std::size_t older = 0;
    for (screenLogMessage& entry : entries_) {
        // older counts the entries before this one, whose labels exist by now. With two shown
        // lines and two new ones, the first new line lifts two labels and the second lifts three.
        if (checkLabel(entry)) moveLabelsUp(older);
        ++older;
    }
    const int64_t now = engine::clock::monotonicMicroseconds();
    std::size_t newer = entries_.size();
    std::erase_if(entries_, [&](const screenLogMessage& entry) {
        const float age = static_cast<float>(now - entry.timeStamp) / 1'000'000;
        // newer becomes the number of entries after this one. With 33 entries the first sees 32
        // and the second 31, so both go; the third sees 30 and stays unless it is older than
        // timeout_.
        if (--newer < kMostLines && age <= timeout_) return false;
        removeChild(entry.label);
        return true;
    });
}

// True when the line is new.
bool ScreenLog::checkLabel(screenLogMessage& message) {
    if (!message.dirty) return false;
    engine::Label* const old = message.label;
    createLabel(message);
    message.dirty = false;
    if (!old) return true;
    // A changed line takes over the place of its old label, so nothing else has to move.
    message.label->setPosition(old->position());
    removeChild(old);
    return false;
}

void ScreenLog::createLabel(screenLogMessage& message) {
    message.label = engine::Label::create(message.text, font_, fontSize_);
    message.label->setAnchor({0, 0});
    message.label->setOutline({0, 0, 0}, 3);
    message.label->setTextColor(colorOf(message.level));
    message.label->setPosition({3, 0.2f * Director::instance().windowSize().width});
    addChild(message.label);
}

void ScreenLog::moveLabelsUp(std::size_t count) {
    const float step = Director::instance().windowSize().height / 50 - 1;
    for (screenLogMessage& entry : entries_) {
        if (count-- == 0) return;
        entry.label->setPositionY(entry.label->position().y + step);
    }
}
