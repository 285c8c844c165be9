/*
 * Reads a play, a text of steps, and carries it out on the running game. read checks each line
 * against kVerbs and stores it, so that mistakes show before anything runs. advance then works in
 * small portions: first a pending wait, then the queued moves, then the next step. Steps that take
 * time leave their work in waiting_ or moves_ and return at once. Conditions pair a test with a
 * description of what is there instead, which fail prints when it stops the play.
 */
#include "Play.h"

#include <algorithm>
#include <cstdio>
#include <cstring>
#include <ctime>
#include <filesystem>
#include <fstream>

#include "Device.h"
#include "GameSteps.h"
#include "JavaStandIns.h"
#include "Screen.h"
#include "Videos.h"
#include "debug/Gui.h"
#include "engine/app/Clock.h"
#include "engine/app/Director.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "engine/platform/PlugIns.h"
#include "engine/scene/Events.h"
#include "engine/scene/Touches.h"
#include "screens/Screens.h"
#include "ui/UIManager.h"

namespace host {

using engine::Director;
using engine::format;
using engine::Node;
using engine::Touches;
using engine::Vec2;

namespace {

// It also limits the steps error, click, request and table, which wait for something too.
constexpr double kPatience = 30;  // seconds of the game that an "until" waits
// The thumbs take the numbers 2 and 3 in turn, so drumming goes on beside a touch of the two
// fingers without disturbing it.
constexpr int kFinger = 0, kOtherFinger = 1, kThumb = 2;  // and the other thumb
constexpr int kTreeLines = 40;                            // of the report on a failed step

// Takes the text only as a whole: "2s" leaves the end at the "s" and gives nothing, as does an
// empty text.
std::optional<double> number(const std::string& text) {
    const char* end = nullptr;
    const double value = engine::leadingNumber(text.c_str(), &end);
    if (text.empty() || *end) return std::nullopt;
    return value;
}

// The text must match to its end. It is read as UTC, whatever zone the computer has:
// "2025-03-08T00:00:05" gives 1741392005.
std::optional<int64_t> date(const std::string& text) {
    std::tm parts{};
    const char* end = strptime(text.c_str(), "%Y-%m-%dT%H:%M:%S", &parts);
    if (!end || *end) return std::nullopt;
    return timegm(&parts);
}

// Words, and texts between quotes, in which \" and \n are what one expects. False without the
// closing quote.
bool split(const std::string& line, std::vector<std::string>& words) {
    for (std::size_t at = 0; at < line.size();) {
        if (line[at] == ' ' || line[at] == '\t' || line[at] == '\r') {
            ++at;
            continue;
        }
        // A remark starts only where a word could start; a # inside a word or between quotes is an
        // ordinary character.
        if (line[at] == '#') break;
        std::string word;
        if (line[at] == '"') {
            for (++at; at < line.size() && line[at] != '"'; ++at) {
                // Behind a backslash an n becomes a line break, and other characters stand for
                // themselves, so a quote or a backslash can be part of the text.
                if (line[at] == '\\' && at + 1 < line.size())
                    word += line[++at] == 'n' ? '\n' : line[at];
                else
                    word += line[at];
            }
            // At the end of the line the loop ran out without a quote. Otherwise this steps over
            // the closing one; the word is kept even if it is empty.
            if (at++ == line.size()) return false;
        } else {
            while (at < line.size() && line[at] != ' ' && line[at] != '\t' && line[at] != '\r')
                word += line[at++];
        }
        words.push_back(std::move(word));
    }
    return true;
}

// One of the lines contains the text.
bool holds(const std::vector<std::string>& lines, const std::string& text) {
    return std::any_of(lines.begin(), lines.end(), [&](const std::string& line) {
        return line.find(text) != std::string::npos;
    });
}
std::string lastOf(const std::vector<std::string>& lines) {
    return lines.empty() ? "none so far" : "\"" + lines.back() + "\"";
}

std::string sceneName() {
    const Node* scene = Director::instance().runningScene();
    return scene ? scene->name() : "";
}

}  // namespace

struct Play::Verb {
    const char* name;
    std::size_t least, most;  // words after the verb
    const char* usage;
    // Runs only with words that readStep has accepted, which is why the functions below use
    // numbers, dates and conditions without asking whether there are any. A new verb with such
    // words needs its check there.
    void (*run)(Play& play, const Words& words);
    bool acts = true;  // the player does something; events are counted from there
};

// Each stored step points into this table. The names are also compared as texts in readStep,
// resumeAfter and advance, so renaming a verb means changing it there too.
const Play::Verb Play::kVerbs[] = {
    {"wait", 1, 1, "SECONDS", [](Play& play, const Words& words) { play.wait(*number(words[0])); },
     false},
    {"until", 1, 7, "CONDITION [within SECONDS]",
     [](Play& play, const Words& words) { play.until(words); }, false},
    {"expect", 1, 5, "CONDITION", [](Play& play, const Words& words) { play.expect(words); },
     false},
    {"error", 1, 1, "\"TEXT\"", [](Play& play, const Words& words) { play.awaitError(words[0]); },
     false},
    {"tap", 1, 2, "NAME, or X Y", [](Play& play, const Words& words) { play.tap(words); }},
    {"try", 1, 1, "NAME", [](Play& play, const Words& words) { play.tapIfShown(words[0]); }},
    {"hold", 2, 2, "NAME SECONDS", [](Play& play, const Words& words) { play.hold(words); }},
    {"drag", 3, 3, "NAME DX DY", [](Play& play, const Words& words) { play.drag(words); }},
    {"press", 1, 1, "NAME", [](Play& play, const Words& words) { play.press(words[0]); }},
    {"click", 2, 2, "WINDOW LABEL", [](Play& play, const Words& words) { play.click(words); }},
    {"release", 0, 0, "", [](Play& play, const Words&) { play.release(); }},
    {"type", 1, 1, "\"TEXT\"",
     [](Play&, const Words& words) { Touches::instance().text(words[0]); }},
    {"key", 1, 1, "back or delete", [](Play& play, const Words& words) { play.key(words[0]); }},
    {"background", 0, 0, "", [](Play& play, const Words&) { play.device_.putAway(); }},
    {"foreground", 0, 0, "", [](Play& play, const Words&) { play.device_.takeOut(); }},
    {"restart", 0, 0, "", [](Play& play, const Words&) {
         // advance has already counted this step. If it is the fifth, next_ is 5, and
         // resumeAfter(5) goes on with the sixth instead of restarting again.
         play.device_.restart(static_cast<int>(play.next_));
     }},
    {"spoil", 1, 1, "FILE",
     [](Play& play, const Words& words) {
         if (!play.device_.spoilFile(words[0])) play.fail("a file of the player's", "none");
     }},
    {"date", 1, 1, "2025-03-08T00:00:05",
     [](Play&, const Words& words) { engine::clock::setDate(*date(words[0])); }},
    {"zone", 1, 1, "HOURS",
     [](Play&, const Words& words) {
         // Parts of an hour work as well: 5.5 becomes 19800 seconds.
         engine::clock::setZone(static_cast<int>(*number(words[0]) * 3600));
     }},
    {"network", 1, 1, "on or off",
     [](Play& play, const Words& words) { play.device_.setOnline(words[0] == "on"); }},
    {"account", 1, 1, "accepts, refuses, ignores or disconnects",
     [](Play&, const Words& words) {
         namespace services = engine::plugins::play_services;
         // Leaves before setAccountAnswer, which would take this word for a refusal.
         if (words[0] == "disconnects") return services::disconnect();
         setAccountAnswer(words[0] == "accepts");
         if (words[0] == "ignores") services::setAnswer(0, "");
     }},
    {"videos", 1, 1, "play, none, fail or hang",
     [](Play& play, const Words& words) {
         if (!setVideos(words[0])) play.fail("play, none, fail or hang", words[0]);
     }},
    {"open", 1, 1, "NAME",
     [](Play& play, const Words& words) {
         if (words[0] == "each") return play.openEach();
         // The device's scenes come first; a screen is tried only if no scene has the name.
         if (!play.device_.openScene(words[0]) && !screens::open(words[0]))
             play.fail(format("a scene or screen named \"%s\"", words[0].c_str()), "none");
     }},
    {"server", 1, 12, "ORDER",
     [](Play& play, const Words& words) {
         // The order arrives as one text with single spaces, whatever spaces and quotes the line
         // had.
         std::string order;
         for (const std::string& word : words) order += (order.empty() ? "" : " ") + word;
         if (!play.device_.steerServer(order)) play.fail("an order for the game server", order);
     },
     false},
    {"do", 1, 8, "ACTION ...",
     [](Play& play, const Words& words) {
         // Cleared first, since the answer may come while act still runs. Unlike request and
         // table, this step doesn't wait; a later "until answer CODE" can.
         play.answer_.reset();
         game::act(words, [&play](int code) { play.answer_ = code; });
     }},
    {"request", 1, 12, "KIND [KEY=VALUE ...]",
     [](Play& play, const Words& words) { play.ask("request", words); }},
    {"table", 2, 12, "KIND OPERATION [KEY=VALUE ...]",
     [](Play& play, const Words& words) { play.ask("table", words); }},
    {"whenever", 1, 5, "NAME [CONDITION]",
     [](Play& play, const Words& words) { play.learnHabit(words); }, false},
    {"drum", 1, 5, "TAPS [CONDITION]",
     [](Play& play, const Words& words) {
         play.drumming_.tapsASecond = *number(words[0]);
         // Without further words there is no condition, and the drumming goes on during every
         // wait. A rate of 0 ends it.
         play.drumming_.condition = readCondition(&play, Words(words.begin() + 1, words.end()));
     },
     false},
    {"tree", 0, 0, "",
     [](Play&, const Words&) {
         std::fputs(screen::tree().c_str(), stdout);
         std::fflush(stdout);
     },
     false},
    {"shot", 1, 1, "FILE.png",
     [](Play& play, const Words& words) {
         if (!play.device_.takePicture(words[0])) play.fail("a picture", "nothing can be drawn");
         play.moves_.push_back([] {});  // this frame shows what was, not what the next step does
     },
     false},
};

Play::Play(Device& device) : device_(device) {
    gui::listen();
    // The observer counts each event by name in heard_, which conditions ask and acting steps
    // clear. lastEvents_ is not cleared with it: it keeps the last twelve for the report of a
    // failure.
    engine::Events::instance().setObserver([this](std::string_view event) {
        const auto known = heard_.find(event);
        if (known == heard_.end())
            heard_.emplace(event, 1);
        else
            ++known->second;
        lastEvents_.emplace_back(event);
        if (lastEvents_.size() > 12) lastEvents_.pop_front();
    });
}

Play::~Play() {
    // The observer holds a pointer to this play and must not outlive it.
    engine::Events::instance().setObserver(nullptr);
}

// --- reading ---

bool Play::read(const std::string& path) {
    path_ = path;
    std::ifstream file(path);
    // A file without a single character is refused too, as a play of no steps would pass
    // unnoticed.
    if (!file || file.peek() == std::ifstream::traits_type::eof()) {
        std::fprintf(stderr, "%s: there is no play here\n", path.c_str());
        return false;
    }
    bool good = true;
    std::string text;
    const std::string folder = std::filesystem::path(path).parent_path();
    // readStep stands before the &&, so the reading goes on after a bad line and one start reports
    // all the mistakes.
    for (int line = 1; std::getline(file, text); ++line)
        good = readStep(path, folder, line, text) && good;
    return good;
}

// Turns one line into a step, or an include into the steps of another file by calling itself.
// Empty lines and remarks are fine and add nothing. A refused line is reported and not stored.
bool Play::readStep(const std::string& path, const std::string& folder, int line,
                    const std::string& text) {
    auto refuse = [&](const std::string& why) {
        std::fprintf(stderr, "%s:%d: %s\n", path.c_str(), line, why.c_str());
        return false;
    };
    Words words;
    if (!split(text, words)) return refuse("a closing quote is missing");
    if (words.empty()) return true;
    // The path counts from the folder of the file that has the include, also for includes within
    // includes. Mistakes in the included steps are reported with the outermost play's path and
    // line.
    if (words[0] == "include" && words.size() == 2) {
        // Steps that several plays share; they count as this line.
        const std::filesystem::path included = std::filesystem::path(folder) / words[1];
        std::ifstream file(included);
        if (!file) return refuse("there is no such file");
        bool good = true;
        for (std::string step; std::getline(file, step);)
            good = readStep(path, included.parent_path(), line, step) && good;
        return good;
    }
    const Verb* verb = nullptr;
    for (const Verb& each : kVerbs)
        if (words[0] == each.name) verb = &each;
    if (!verb) return refuse(format("there is no step \"%s\"", words[0].c_str()));
    words.erase(words.begin());

    const std::string name = verb->name;
    // The number of words comes first, because the checks below reach for words that a short step
    // doesn't have.
    bool good = words.size() >= verb->least && words.size() <= verb->most;
    if (good && (name == "wait" || name == "zone")) good = number(words[0]).has_value();
    if (good && name == "hold") good = number(words[1]).has_value();
    if (good && name == "drum")
        good = number(words[0]) &&
               (words.size() == 1 || readCondition(this, Words(words.begin() + 1, words.end())));
    if (good && name == "whenever")
        good = words.size() == 1 || readCondition(this, Words(words.begin() + 1, words.end()));
    if (good && name == "drag") good = number(words[1]) && number(words[2]);
    if (good && name == "tap" && words.size() == 2) good = number(words[0]) && number(words[1]);
    if (good && name == "date") good = date(words[0]).has_value();
    if (good && name == "do") good = game::knows(words);
    if (good && (name == "request" || name == "table")) {
        // The game knows these actions with the verb in front, the same form in which ask hands
        // them over.
        Words action = words;
        action.insert(action.begin(), name);
        good = game::knows(action);
    }
    if (good && name == "key") good = words[0] == "back" || words[0] == "delete";
    if (good && name == "network") good = words[0] == "on" || words[0] == "off";
    if (good && name == "account")
        good = words[0] == "accepts" || words[0] == "refuses" || words[0] == "ignores" ||
               words[0] == "disconnects";
    if (good && (name == "until" || name == "expect")) {
        Words condition = words;
        // "until event X within 5" is checked as the condition "event X" and the number 5. The
        // same cut is made again in Play::until; the two must agree.
        if (name == "until" && words.size() > 2 && words[words.size() - 2] == "within") {
            good = number(words.back()).has_value();
            condition.resize(words.size() - 2);
        }
        good = good && readCondition(this, condition);
    }
    if (!good) return refuse(format("it should read: %s %s", verb->name, verb->usage));
    steps_.push_back({line, text, verb, std::move(words)});
    return true;
}

// Builds a condition from words, or nothing if they make no sense. It serves twice: readStep
// throws the result away and only wants to know if there is one, and the running step builds it
// anew. Nothing is looked up while building; holds and found look at the game whenever they are
// called. They own copies of their words but keep the bare pointer to the play, which has to
// outlive them.
std::optional<Play::Condition> Play::readCondition(const Play* play, const Words& words) {
    if (words.empty()) return std::nullopt;
    const std::string& kind = words[0];
    const std::string last = words.back();
    // Turns round whatever follows: "no node X" holds as long as the node can't be found. Since
    // the rest is read by the same function, each kind below has its opposite for free.
    if (kind == "no" && words.size() > 1) {
        auto opposite = readCondition(play, Words(words.begin() + 1, words.end()));
        if (!opposite) return std::nullopt;
        return Condition{"no " + opposite->wanted, [holds = opposite->holds] { return !holds(); },
                         [] { return "it is there"; }};
    }
    if (kind == "node" && words.size() == 2)
        return Condition{format("node \"%s\"", last.c_str()),
                         [last] { return screen::find(last) != nullptr; },
                         [] { return "nothing of that name"; }};
    if (kind == "text" && words.size() == 2)
        return Condition{format("text \"%s\"", last.c_str()),
                         [last] { return screen::findText(last) != nullptr || gui::says(last); },
                         [] { return "nothing that says so"; }};
    // Here the whole text of the named node must be equal, not just a part of it.
    if (kind == "text" && words.size() == 3)
        return Condition{format("text \"%s\" on \"%s\"", last.c_str(), words[1].c_str()),
                         [name = words[1], last] {
                             const Node* node = screen::find(name);
                             return node && screen::textOf(*node) == last;
                         },
                         [name = words[1]]() -> std::string {
                             const Node* node = screen::find(name);
                             if (!node) return "nothing of that name";
                             return "\"" + screen::textOf(*node) + "\"";
                         }};
    if (kind == "scene" && words.size() == 2)
        return Condition{format("scene \"%s\"", last.c_str()),
                         [last] { return sceneName() == last; },
                         [] { return format("scene \"%s\"", sceneName().c_str()); }};
    // Events count from the last step that acts, or from the last one awaited with until, so an
    // old one doesn't fulfil a new expectation.
    if (kind == "event" && words.size() == 2)
        return Condition{format("event \"%s\"", last.c_str()),
                         [play, last] { return play->heard_.contains(last); },
                         [] { return "none since the player last did something"; }};
    if (kind == "setting" && words.size() == 3)
        return Condition{format("setting %s = %s", words[1].c_str(), last.c_str()),
                         [key = words[1], last] { return engine::settings::getText(key) == last; },
                         [key = words[1]] { return "\"" + engine::settings::getText(key) + "\""; }};
    if (kind == "answer" && words.size() == 2)
        return Condition{
            "answer " + last,
            [play, last] { return play->answer_ && std::to_string(*play->answer_) == last; },
            [play] { return play->answer_ ? std::to_string(*play->answer_) : "none yet"; }};
    if (kind == "have" && (words.size() == 3 || words.size() == 4)) {
        // One function gives both the value to compare and the report of what was there. Values
        // are compared as texts, so 1 and 1.0 differ. An id that is no number becomes 0.
        const auto value = [name = words[1], id = std::atoi(words[2].c_str())] {
            return game::value(name, id).value_or("nothing of that name");
        };
        return Condition{format("%s = %s", words[1].c_str(), last.c_str()),
                         [value, last] { return value() == last; }, value};
    }
    // "have NAME ID saved WHAT" compares the game's value with the server's. A value that the game
    // doesn't know equals no text, so the condition doesn't hold then.
    if (kind == "have" && words.size() == 5 && words[3] == "saved")
        return Condition{format("%s as the server has it in %s", words[1].c_str(), last.c_str()),
                         [play, name = words[1], id = std::atoi(words[2].c_str()), last] {
                             return game::value(name, id) == play->device_.serverValue(last);
                         },
                         [play, name = words[1], id = std::atoi(words[2].c_str()), last] {
                             return format("%s here, %s there",
                                           game::value(name, id).value_or("nothing").c_str(),
                                           play->device_.serverValue(last).c_str());
                         }};
    // The server's side.
    if (kind == "saved" && words.size() == 3) {
        const auto value = [play, what = words[1]] { return play->device_.serverValue(what); };
        return Condition{format("the server's %s = %s", words[1].c_str(), last.c_str()),
                         [value, last] { return value() == last; }, value};
    }
    if (kind == "request" && words.size() > 1) {
        // What follows the kind; with nothing there, the server is asked with an empty list.
        const Words parts(words.begin() + 2, words.end());
        return Condition{format("request of kind %s with all that", words[1].c_str()),
                         [play, kind = std::atoi(words[1].c_str()), parts] {
                             return play->device_.serverSaw(kind, parts);
                         },
                         [play, kind = std::atoi(words[1].c_str())] {
                             return format("%d of that kind", play->device_.serverCount(kind));
                         }};
    }
    // The number must fit exactly: "requests 7 2" no longer holds once a third request of kind 7
    // has come.
    if (kind == "requests" && words.size() == 3) {
        const auto count = [play, kind = std::atoi(words[1].c_str())] {
            return std::to_string(play->device_.serverCount(kind));
        };
        return Condition{format("%s requests of kind %s", last.c_str(), words[1].c_str()),
                         [count, last] { return count() == last; }, count};
    }
    if (kind == "message" && words.size() == 2)
        return Condition{format("message \"%s\"", last.c_str()),
                         [last] { return holds(engine::device::shownMessages(), last); },
                         [] { return lastOf(engine::device::shownMessages()); }};
    if (kind == "page" && words.size() == 2)
        return Condition{format("page %s", last.c_str()),
                         [last] { return holds(engine::device::openedAddresses(), last); },
                         [] { return lastOf(engine::device::openedAddresses()); }};
    if (kind == "end" && words.size() == 1)
        return Condition{"end of the application", [] { return Director::instance().hasEnded(); },
                         [] { return "it goes on"; }};
    return std::nullopt;
}

// --- running ---

void Play::resumeAfter(int steps) {
    // Skips the steps that ran before the application started anew. Only the habits are learned
    // again, because they live in this object and later steps count on them.
    for (; next_ < steps_.size() && static_cast<int>(next_) < steps; ++next_)
        if (std::strcmp(steps_[next_].verb->name, "whenever") == 0) learnHabit(steps_[next_].words);
}

double Play::idleSeconds() const {
    // Only a plain wait has an end known in advance. A condition may come true at any moment, so
    // it gives 0, as does no wait at all. Past the end the result is negative.
    if (!waiting_ || waiting_->condition) return 0;
    return waiting_->until - engine::clock::monotonicSeconds();
}

// Goes on as far as it can in one call. Steps that leave neither a wait nor a move follow each
// other at once; an unfinished wait ends the call, and so does a move unless the play is over with
// it.
void Play::advance() {
    // The tap of a habit began in an earlier call and ends here, at the same place, before
    // anything else can use that finger.
    if (habitualTouch_) Touches::instance().end(kFinger, *std::exchange(habitualTouch_, {}));
    // Stands before the check for the end, so that a thumb that is still down comes up even when
    // the play is over.
    drum();
    if (isOver()) return;
    while (!failed_) {
        // The 1e-6 lets a wait end on time when the sum of seconds misses its end by mere
        // rounding.
        if (waiting_) {
            // Nothing more happens after the application's end.
            const bool timeIsUp = engine::clock::monotonicSeconds() >= waiting_->until - 1e-6 ||
                                  Director::instance().hasEnded();
            if (!waiting_->condition) {
                if (!timeIsUp) return;
            } else if (!waiting_->condition->holds()) {
                // Time matters only if the condition doesn't hold, so one that comes true at the
                // last moment still counts. Habits are followed only here, while a condition is
                // awaited, not during a plain wait.
                if (timeIsUp)
                    fail(waiting_->condition->wanted, waiting_->condition->found());
                else
                    followHabits();
                return;
            } else if (waiting_->consumesEvent) {
                // An awaited event is used up: a second "until event X" waits for a new X.
                heard_.clear();
            }
            waiting_.reset();
            continue;
        }
        if (!moves_.empty()) {
            // Taken off the queue before it runs. A move may call wait, and then the moves behind
            // it stay back until that wait is over.
            const auto move = std::move(moves_.front());
            moves_.pop_front();
            move();
            // One move a call, so the game sees a finger go down, move and come up in separate
            // frames.
            if (!isOver()) return;
            continue;
        }
        const Step* const step = next_ < steps_.size() ? &steps_[next_] : nullptr;
        // An error in the log fails the play, unless the next step expects it.
        const auto errors = engine::log::errors();
        // errors_ is the number of errors that earlier error steps have accounted for; more than
        // that means a new one. The check comes before each step and once the last is done, but
        // not during a wait.
        if (errors.count > errors_ && !(step && std::strcmp(step->verb->name, "error") == 0))
            return fail("no error in the log", errors.last);
        if (!step) return;
        // Counted before it runs: fail looks for the culprit at next_ - 1, and restart hands on
        // the number of finished steps.
        ++next_;
        // Cleared before the step and not after it, so that events which the step itself sets off
        // are still heard.
        if (step->verb->acts) heard_.clear();
        step->verb->run(*this, step->words);
    }
}

// Reports and marks the play as failed, but does return; a caller that has more to do must leave
// by itself. advance then starts no further move or step.
void Play::fail(const std::string& wanted, const std::string& found) {
    const Step& step = steps_[next_ > 0 ? next_ - 1 : 0];
    failed_ = true;
    std::string events;
    for (const std::string& event : lastEvents_) events += (events.empty() ? "" : ", ") + event;
    std::fprintf(stderr,
                 "%s:%d: %s\n  expected: %s\n  there was: %s\n  last events: %s\n  the screen:\n%s",
                 path_.c_str(), step.line, step.text.c_str(), wanted.c_str(), found.c_str(),
                 events.empty() ? "none" : events.c_str(), screen::tree(kTreeLines).c_str());
}

void Play::wait(double seconds) {
    waiting_ = Waiting{std::nullopt, engine::clock::monotonicSeconds() + seconds, false};
}

void Play::until(Words words) {
    double patience = kPatience;
    if (words.size() > 2 && words[words.size() - 2] == "within") {
        patience = *number(words.back());
        words.resize(words.size() - 2);
    }
    // Only a plain "event" uses up what was heard; "no event X" begins with another word and
    // leaves it.
    waiting_ = Waiting{readCondition(this, words), engine::clock::monotonicSeconds() + patience,
                       words[0] == "event"};
}

void Play::expect(const Words& words) {
    // Asks once, now. What needs time to come true belongs in an until.
    const auto condition = readCondition(this, words);
    if (!condition->holds()) fail(condition->wanted, condition->found());
}

// This test changes something: when it holds, it takes over the log's count. With errors_ at 1 and
// 3 in the log, only the third one's text is compared, and the second is then excused along with
// it.
void Play::awaitError(const std::string& text) {
    const auto came = [this, text] {
        const auto errors = engine::log::errors();
        if (errors.count == errors_ || errors.last.find(text) == std::string::npos) return false;
        errors_ = errors.count;
        return true;
    };
    waiting_ = Waiting{Condition{format("an error that says \"%s\"", text.c_str()), came,
                                 [] { return engine::log::errors().last; }},
                       engine::clock::monotonicSeconds() + kPatience, false};
}

// --- the finger ---

static bool isOnScreen(Vec2 place) {
    return engine::Rect({0, 0}, Director::instance().windowSize()).contains(place);
}

// Gives the middle of a node, or fails the play and gives nothing, so callers merely leave out the
// touch. The place is taken once; a node that moves afterwards isn't followed.
std::optional<Vec2> Play::place(const std::string& name) {
    const Node* node = screen::find(name);
    const std::string wanted = format("a node \"%s\" to touch", name.c_str());
    if (!node) {
        fail(wanted, "nothing of that name");
        return std::nullopt;
    }
    const Vec2 middle = screen::middleOf(*node);
    if (!isOnScreen(middle)) {
        fail(wanted, format("one outside the screen, at %g, %g", middle.x, middle.y));
        return std::nullopt;
    }
    return middle;
}

// Down in this frame, up in a later one.
void Play::touch(Vec2 from, Vec2 by, double seconds) {
    moves_.push_back([=] { Touches::instance().begin(kFinger, from); });
    if (by != Vec2::ZERO) {
        // A drag by 80 goes in steps of 10, one a frame. The last part is 8 / 8, so the finger is
        // already where it is lifted.
        constexpr int kParts = 8;
        for (int part = 1; part <= kParts; ++part)
            moves_.push_back([=] {
                Touches::instance().move(kFinger, from + by * (static_cast<float>(part) / kParts));
            });
    }
    // The wait is itself a move, so its time starts only after the finger is down, and the lifting
    // behind it is held back until it is over.
    if (seconds > 0) moves_.push_back([this, seconds] { wait(seconds); });
    moves_.push_back([=] { Touches::instance().end(kFinger, from + by); });
}

void Play::learnHabit(const Words& words) {
    habits_.push_back({words[0], readCondition(this, Words(words.begin() + 1, words.end()))});
}

// Taps what the player always taps, once a second; a moment after it shows, since screens that are
// just opening don't listen yet. Of several that show, one after the other.
void Play::followHabits() {
    const double now = engine::clock::monotonicSeconds();
    if (habits_.empty() || now < nextHabit_) return;
    // Set before the search, so one that finds nothing also waits a second before the next.
    nextHabit_ = now + 1;
    for (std::size_t tried = 0; tried < habits_.size(); ++tried) {
        // habit_ runs on from call to call. With three habits and habit_ at 4, the second is tried
        // first, then the third, then the first, so one that keeps showing can't crowd out the
        // others.
        const Habit& habit = habits_[habit_++ % habits_.size()];
        const Node* node = screen::find(habit.node);
        if (!node || (habit.condition && !habit.condition->holds())) continue;
        habitualTouch_ = screen::middleOf(*node);
        Touches::instance().begin(kFinger, *habitualTouch_);
        return;
    }
}

// On the lower half of the screen, where thumbs are, and taking turns.
void Play::drum() {
    Drumming& d = drumming_;
    const engine::Size screen = Director::instance().windowSize();
    const auto place = [&] {
        // In a window of 540 x 960 the thumbs tap at 162, 288 and 378, 288.
        return Vec2{screen.width * (d.taps % 2 == 0 ? 0.3f : 0.7f), screen.height * 0.3f};
    };
    // Lifts with the old count and raises it only then, because finger and place both depend on
    // it: down and up must belong to the same thumb.
    if (std::exchange(d.isDown, false)) {
        Touches::instance().end(kThumb + d.taps % 2, place());
        ++d.taps;
    }
    const double now = engine::clock::monotonicSeconds();
    // Drums only while a step waits; a thumb already down is lifted above in any case.
    if (d.tapsASecond <= 0 || !waiting_ || now < d.next) return;
    if (!Director::instance().isLoopRunning()) return;  // the phone is put away
    if (d.condition && !d.condition->holds()) return;
    // Counts from the planned time to keep the rate: at 10 taps a second, one due at 1.00 but made
    // at 1.01 puts the next at 1.10, not 1.11. After a long pause, at 5.00, it is 5.08, so missed
    // taps don't come in a burst.
    d.next = std::max(d.next, now - 0.02) + 1 / d.tapsASecond;
    d.isDown = true;
    Touches::instance().begin(kThumb + d.taps % 2, place());
}

void Play::tap(const Words& words) {
    if (words.size() == 2) {
        touch({static_cast<float>(*number(words[0])), static_cast<float>(*number(words[1]))}, {},
              0);
    } else if (const auto middle = place(words[0])) {
        touch(*middle, {}, 0);
    }
}

// For a player who can't know what is there.
void Play::tapIfShown(const std::string& name) {
    // A missing node, or one outside the screen, is no failure here, unlike with tap; the step
    // then does nothing.
    const Node* const node = screen::find(name);
    if (node && isOnScreen(screen::middleOf(*node))) touch(screen::middleOf(*node), {}, 0);
}

void Play::hold(const Words& words) {
    if (const auto middle = place(words[0])) touch(*middle, {}, *number(words[1]));
}

void Play::drag(const Words& words) {
    if (const auto middle = place(words[0]))
        touch(*middle,
              {static_cast<float>(*number(words[1])), static_cast<float>(*number(words[2]))}, 0);
}

// A second finger, which stays where it is while the first one goes on.
void Play::press(const std::string& name) {
    const auto middle = place(name);
    if (!middle) return;
    // Remembered for release, which lifts the finger where it went down even if the node has moved
    // or gone by then.
    pressed_ = *middle;
    moves_.push_back([at = *middle] { Touches::instance().begin(kOtherFinger, at); });
}

// A label in one of the developers' windows, which are no nodes.
void Play::click(const Words& words) {
    // The test does the clicking: it is tried in each call of advance until the window has taken
    // it, and the wait ends with that, so there is no second click.
    waiting_ = Waiting{
        Condition{
            format("\"%s\" to click in the window \"%s\"", words[1].c_str(), words[0].c_str()),
            [window = words[0], label = words[1]] { return gui::press(window, label); },
            gui::everythingSaid},
        engine::clock::monotonicSeconds() + kPatience, false};
}

void Play::release() {
    moves_.push_back([at = pressed_] { Touches::instance().end(kOtherFinger, at); });
}

void Play::ask(const char* what, const Words& words) {
    Words action = words;
    action.insert(action.begin(), what);
    // An answer to an earlier request would end the wait at once. Any code ends it; which one it
    // was is for a following "expect answer CODE" to check.
    answer_.reset();
    game::act(action, [this](int code) { answer_ = code; });
    waiting_ = Waiting{
        Condition{"an answer", [this] { return answer_.has_value(); }, [] { return "none"; }},
        engine::clock::monotonicSeconds() + kPatience, false};
}

// The game's screens, one after the other. Each shows, with nothing but words to read on it, and
// when the back key has closed it, nothing of it holds the battle any more.
void Play::openEach() {
    // The state before the first screen, with which the state after each one is compared.
    const std::string pauses = *game::value("pauses", 0);
    // Queues three moves for each screen: open it, look at it and close it, see that it is gone.
    // The names are captured as views, so the texts behind them have to last until the queue has
    // run.
    for (const std::string_view name : screens::names()) {
        moves_.push_back([this, name] {
            screens::open(name);
            // Gives the screen half a second to open; the move that looks at it can't start
            // before.
            wait(0.5);
        });
        moves_.push_back([this, name] {
            // After a failure the remaining moves stay in the queue, so the report shows the
            // screen that caused it.
            if (UIManager::getInstance()->getUIStakCount() == 0)
                return fail(format("the screen \"%s\"", std::string(name).c_str()), "none");
            if (const std::string raw = screen::findRawText(); !raw.empty())
                return fail(format("texts on \"%s\"", std::string(name).c_str()), raw);
            key("back");
            wait(0.5);
        });
        moves_.push_back([this, name, pauses] {
            if (UIManager::getInstance()->getUIStakCount() > 0)
                return fail("no screen after the back key", std::string(name));
            if (game::value("pauses", 0) != pauses)
                fail("a battle that goes on", std::string(name) + " holds it");
        });
    }
}

void Play::key(const std::string& name) {
    // Whatever isn't "back" deletes; readStep lets only these two words through.
    if (name == "back")
        Touches::instance().keyReleased(engine::Key::Back);
    else
        Touches::instance().deleteBackward();
}

}  // namespace host
