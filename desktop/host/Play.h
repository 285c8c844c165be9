#pragma once

#include <deque>
#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "engine/base/Geometry.h"

namespace host {

class Device;

// A player made of text: a file of steps, one a line, "#" for comments. It looks at the screen,
// touches it, and checks what it finds. The steps are listed in README.md beside this file.
//
// Steps that only look or touch take no time of their own; they go on within one frame until one
// has to wait.
class Play {
public:
    explicit Play(Device& device);
    ~Play();

    // False when the file can't be read or a step makes no sense; says which and why.
    bool read(const std::string& path);
    void resumeAfter(int steps);  // of the whole play, with what it includes

    // Goes as far as it can now; once a frame.
    void advance();
    bool isOver() const {
        return failed_ || (next_ >= steps_.size() && !waiting_ && moves_.empty());
    }
    bool hasFailed() const { return failed_; }
    // Seconds for which nothing can happen in the play, whatever the screen shows.
    double idleSeconds() const;

private:
    using Words = std::vector<std::string>;
    struct Verb;
    struct Step {
        int line;
        std::string text;
        const Verb* verb;
        Words words;  // after the verb
    };
    // Something to find on the device.
    struct Condition {
        std::string wanted;
        std::function<bool()> holds;
        std::function<std::string()> found;  // what there is instead
    };
    struct Waiting {
        std::optional<Condition> condition;  // none = just the time
        double until;                        // on the engine's clock
        bool consumesEvent;
    };

    static const Verb kVerbs[];
    static std::optional<Condition> readCondition(const Play* play, const Words& words);

    // What it includes lies beside it, in `folder`.
    bool readStep(const std::string& path, const std::string& folder, int line,
                  const std::string& text);
    void fail(const std::string& wanted, const std::string& found);

    void wait(double seconds);
    void until(Words words);
    void expect(const Words& words);
    void awaitError(const std::string& text);
    void tap(const Words& words);
    void tapIfShown(const std::string& name);
    void hold(const Words& words);
    void drag(const Words& words);
    void press(const std::string& name);
    void click(const Words& words);
    void release();
    void key(const std::string& name);
    void openEach();
    // Something whose answer the play waits for.
    void ask(const char* what, const Words& words);
    void learnHabit(const Words& words);
    void followHabits();
    void drum();

    // The middle of a node that a finger can reach; fails the play without one.
    std::optional<engine::Vec2> place(const std::string& name);
    void touch(engine::Vec2 from, engine::Vec2 by, double seconds);

    Device& device_;
    std::string path_;
    std::vector<Step> steps_;
    std::size_t next_ = 0;
    std::optional<Waiting> waiting_;
    std::deque<std::function<void()>> moves_;  // of the fingers, one a frame
    engine::Vec2 pressed_;                     // where the second finger is
    struct Habit {
        std::string node;                    // to tap whenever it shows
        std::optional<Condition> condition;  // only while it holds
    };
    std::vector<Habit> habits_;
    std::size_t habit_ = 0;  // the next one to look for
    std::optional<engine::Vec2> habitualTouch_;
    double nextHabit_ = 0;  // on the engine's clock
    struct Drumming {
        double tapsASecond = 0;
        std::optional<Condition> condition;  // only while it holds
        double next = 0;                     // on the engine's clock
        int taps = 0;
        bool isDown = false;
    };
    Drumming drumming_;  // with two thumbs
    bool failed_ = false;
    std::optional<int> answer_;  // of the last thing done in the game
    int errors_ = 0;             // in the log, that the play expected

    std::map<std::string, int, std::less<>> heard_;  // events since the player last did something
    std::deque<std::string> lastEvents_;
};

}  // namespace host
