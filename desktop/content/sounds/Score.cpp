/*
 * Turns the text of a score into pieces made of timed notes. readScore hands each line to a
 * Reader, which tells by the first word what it is: voices and chords are stored by name, an
 * effect becomes a finished piece at once, and a loop opens a piece that the following lines fill
 * part by part. Music lines go through readMusic to a tune or a pattern, and both end in add,
 * which appends to the last piece. Names must be defined before they are used, and the notes keep
 * pointers to their voices. Errors are thrown deep down and get their line number in readScore.
 */
#include "Score.h"

#include <fnmatch.h>

#include <algorithm>
#include <cctype>
#include <cmath>
#include <cstdlib>
#include <fstream>
#include <sstream>
#include <stdexcept>

namespace {

// The pulse is thus 5/24 of a second, an eighth at tempo 144 by the reckoning of beginLoop.
constexpr double kRun = 5 / 72.0;  // between the notes of a run: a third of the pulse

[[noreturn]] void fail(const std::string& what) {
    throw std::runtime_error(what);
}

// Empty parts in the middle are kept, but one at the very end is dropped: "1:0.5:" gives two
// parts, which readVoice then refuses. Empty text gives none.
std::vector<std::string> split(const std::string& text, char at) {
    std::vector<std::string> parts;
    std::istringstream in(text);
    for (std::string part; std::getline(in, part, at);) parts.push_back(part);
    return parts;
}

// "c4", "f5", or Hertz.
double pitchOf(const std::string& note) {
    static constexpr int kSteps[] = {9, 11, 0, 2, 4, 5, 7};  // a to g, half tones above c
    if (note.empty()) fail("a note is missing");
    // A leading digit means Hertz. Half tones between the named notes have no letters here, so
    // they have to be written this way.
    if (std::isdigit(static_cast<unsigned char>(note[0]))) return std::atof(note.c_str());
    if (note[0] < 'a' || note[0] > 'g' || note.size() != 2 || !std::isdigit(note[1]))
        fail("there is no note " + note);
    // The octave changes at c and a4 is 440 Hz. For c5 the exponent is (0 - 9) / 12 + 1 = 0.25,
    // which gives about 523 Hz.
    return 440 * std::pow(2.0, (kSteps[note[0] - 'a'] - 9) / 12.0 + note[1] - '4');
}

// "a4" or "a4>d4".
std::pair<double, double> glideOf(const std::string& text) {
    // Without a ">" the first substr takes the whole text and both ends are the same pitch.
    const std::size_t to = text.find('>');
    const double from = pitchOf(text.substr(0, to));
    return {from, to == std::string::npos ? from : pitchOf(text.substr(to + 1))};
}

// A part of a loop as it was written, for those that play it again.
struct Part {
    std::string chords;
    // Filled by readMusic, so it also holds the lines that were meant for all parts of that loop.
    std::vector<std::string> lines;
};

// Keeps what must be remembered from line to line. The maps don't move their entries when they
// grow, which the pointers to voices and chords rely on.
class Reader {
public:
    void read(const std::string& line);
    // Moving the map of voices keeps its entries where they are, so the pointers in the notes stay
    // good. A copy would leave them pointing into the old score. The reader is spent afterwards.
    Score takeScore() { return std::move(score_); }

private:
    void readVoice(std::istringstream& words);
    void readChord(std::istringstream& words);
    void readEffect(const std::string& name, std::istringstream& words);

    void beginLoop(std::istringstream& words);
    void beginPart(const std::string& chords);
    void playAgain(std::istringstream& words);
    void readMusic(const std::string& line);
    void readTune(const Voice& voice, double volume, const std::string& notes);
    void readPattern(const Voice& voice, double volume, std::string keys);
    void add(const Voice& voice, double volume, int at, int length, double from, double to);

    const Voice& voiceOf(const std::string& name) const {
        const auto found = score_.voices.find(name);
        if (found == score_.voices.end()) fail("there is no voice " + name);
        return found->second;
    }
    int steps() const { return static_cast<int>(harmony_.size()); }

    Score score_;
    std::map<std::string, std::vector<double>> chords_;  // the bass, then the notes above it
    std::map<std::string, std::vector<Part>> parts_;     // of each loop

    // The loop under way. A step is an eighth.
    std::vector<std::string> always_;                  // lines that hold for all its parts
    double step_ = 0, partStart_ = 0;                  // seconds
    int bar_ = 8;                                      // steps
    // Points into chords_. Comparing two steps compares the pointers, so two chord names count as
    // a change even if their notes agree.
    std::vector<const std::vector<double>*> harmony_;  // of the part, the chord at every step
};

// The order of the tests matters. A slash marks an effect, and what is left needs a loop as the
// last piece. Until the first part has chords, music lines are put aside in always_; after that
// they are played at once.
void Reader::read(const std::string& line) {
    std::istringstream words(line);
    std::string kind;
    if (!(words >> kind)) return;
    if (kind == "voice")
        readVoice(words);
    else if (kind == "chord")
        readChord(words);
    else if (kind == "loop")
        beginLoop(words);
    else if (kind.find('/') != std::string::npos)
        readEffect(kind, words);
    else if (score_.pieces.empty() || !score_.pieces.back().loops)
        fail("there is no loop to play this in");
    else if (kind == "part")
        beginPart(line.substr(line.find("part") + 4));
    else if (kind == "again")
        playAgain(words);
    else if (harmony_.empty())
        always_.push_back(line);
    else
        readMusic(line);
}

void Reader::readVoice(std::istringstream& words) {
    std::string name;
    words >> name;
    Voice& voice = score_.voices[name];
    words >> voice.attack >> voice.release;
    if (!words) fail("a voice needs a name, an attack and a release");
    for (std::string word; words >> word;) {
        // "@" gives a drum its own pitch, which the key "x" in a pattern needs.
        if (word[0] == '@') {
            std::tie(voice.drumFrom, voice.drumTo) = glideOf(word.substr(1));
            continue;
        }
        // As a number the flag is 1 or 0, so substr drops the "~" just where there is one.
        const bool isNoise = word[0] == '~';
        const auto numbers = split(word.substr(isNoise), ':');
        if (numbers.size() != 3) fail("a part of a voice reads PITCH:LEVEL:FALL, not " + word);
        voice.partials.push_back({std::atof(numbers[0].c_str()), std::atof(numbers[1].c_str()),
                                  std::atof(numbers[2].c_str()), isNoise});
    }
}

void Reader::readChord(std::istringstream& words) {
    std::string name;
    words >> name;
    for (std::string note; words >> note;) chords_[name].push_back(pitchOf(note));
    // readPattern divides by the number of notes above the bass, so there must be at least one.
    if (chords_[name].size() < 2) fail("a chord needs a bass and a note above it");
}

void Reader::readEffect(const std::string& name, std::istringstream& words) {
    Piece piece;
    piece.name = "se/" + name;
    words >> piece.level >> piece.room >> piece.takes;
    if (!words) fail("an effect needs a level, a room and the number of its takes");
    std::string voice, pitches;
    // The tones follow each other in groups of five words until the line ends; a group cut short
    // is an error.
    for (double volume = 0, start = 0, length = 0; words >> voice;) {
        words >> volume >> pitches >> start >> length;
        if (!words || length <= 0) fail("a tone reads VOICE VOLUME PITCH START SECONDS");
        // Pitches joined by "+" are a run: "c5+e5+g5" from 0 sounds at 0, 0.069 and 0.139 seconds,
        // each for the full length. A "." sounds nothing but still takes its place in time.
        for (const std::string& pitch : split(pitches, '+')) {
            if (pitch != ".") {
                const auto [from, to] = glideOf(pitch);
                piece.notes.push_back({&voiceOf(voice), from, to, start, length, volume});
            }
            start += kRun;
        }
    }
    score_.pieces.push_back(std::move(piece));
}

// --- music ---

void Reader::beginLoop(std::istringstream& words) {
    Piece piece;
    piece.loops = true;
    double tempo = 0;
    words >> piece.name >> piece.level >> piece.room >> tempo >> bar_;
    if (!words || tempo <= 0 || bar_ <= 0) fail("a loop reads NAME LEVEL ROOM TEMPO EIGHTHS");
    piece.name = "bgm/" + piece.name;
    score_.pieces.push_back(std::move(piece));
    // The tempo counts quarters a minute, and an eighth is half of one: at 120 a step lasts 0.25
    // seconds.
    step_ = 30 / tempo;
    partStart_ = 0;
    // With no harmony the first part starts at 0 and the lines before it go to always_, which must
    // not keep those of an earlier loop.
    harmony_.clear();
    always_.clear();
}

void Reader::beginPart(const std::string& chords) {
    // The old part's steps have to be counted before its harmony is cleared. With 32 steps of 0.25
    // seconds the next part begins 8 seconds later.
    partStart_ += steps() * step_;
    harmony_.clear();
    std::istringstream bars(chords);
    for (std::string bar; bars >> bar;) {
        // A bar may be shared by chords: with 8 eighths, two names parted by "/" get 4 steps each,
        // a single one all 8.
        const auto halves = split(bar, '/');
        for (const std::string& name : halves) {
            const auto chord = chords_.find(name);
            if (chord == chords_.end()) fail("there is no chord " + name);
            harmony_.insert(harmony_.end(), static_cast<std::size_t>(bar_) / halves.size(),
                            &chord->second);
        }
    }
    Piece& piece = score_.pieces.back();
    piece.length = partStart_ + steps() * step_;
    // This entry must stand before any line is played, since readMusic adds its line to the last
    // part.
    parts_[piece.name].push_back({chords, {}});
    for (const std::string& line : always_) readMusic(line);
}

// Reads LOOP ORDER and then any number of OLD>NEW voices. The letters of the order name parts,
// "aab" playing the first twice and then the second.
void Reader::playAgain(std::istringstream& words) {
    std::string from, order;
    words >> from >> order;
    const auto parts = parts_.find("bgm/" + from);
    if (parts == parts_.end()) fail("there is no loop " + from + " before this one");
    std::map<std::string, std::string> instead;
    for (std::string word; words >> word;) {
        const auto voices = split(word, '>');
        if (voices.size() != 2) fail("another voice reads OLD>NEW, not " + word);
        instead[voices[0]] = voices[1];
    }
    for (const char letter : order) {
        // A character below "a" turns into a huge number here, so one comparison catches both
        // ends.
        const auto index = static_cast<std::size_t>(letter - 'a');
        if (index >= parts->second.size()) fail(from + " has no part " + letter);
        // A copy, because beginPart adds to the parts of the loop under way. If that is the loop
        // being repeated, its list may move in memory.
        const Part part = parts->second[index];
        beginPart(part.chords);
        for (const std::string& line : part.lines) {
            const std::size_t end = line.find(' ');
            const auto other = instead.find(line.substr(0, end));
            // readMusic records the line with its new voice, so a later loop that repeats this one
            // hears the change too.
            readMusic(other == instead.end() ? line : other->second + line.substr(end));
        }
    }
}

// VOICE VOLUME, then a tune or a pattern.
void Reader::readMusic(const std::string& line) {
    std::istringstream words(line);
    std::string name, notes;
    double volume = 0;
    words >> name >> volume >> std::ws;
    std::getline(words, notes);
    if (notes.empty()) fail("a line of music reads VOICE VOLUME NOTES");
    // One letter from a to g makes it a tune, as pattern keys are digits and signs. A line of
    // nothing but rests counts as a pattern and plays nothing.
    const bool isTune = notes.find_first_of("abcdefg") != std::string::npos;
    isTune ? readTune(voiceOf(name), volume, notes) : readPattern(voiceOf(name), volume, notes);
    parts_[score_.pieces.back().name].back().lines.push_back(line);
}

// "c5-- .. | a5---": names with their pitch, as long as they are written.
void Reader::readTune(const Voice& voice, double volume, const std::string& notes) {
    int at = 0;
    std::istringstream words(notes);
    for (std::string word; words >> word;) {
        if (word == "|") {
            if (at % bar_ != 0) fail("a bar is not full before its eighth " + std::to_string(at));
            continue;
        }
        const bool rests = word[0] == '.';
        // The letter of a note doesn't count but its digit does: "c5--" lasts 3 eighths, "c5" one,
        // and ".." rests for two.
        const int length = static_cast<int>(word.size()) - (rests ? 0 : 1);
        if (!rests) {
            const double pitch = pitchOf(word.substr(0, 2));
            add(voice, volume, at, length, pitch, pitch);
        }
        at += length;
        if (at > steps()) fail("a tune is longer than its part");
    }
    // A tune may stop before its part does, leaving silence, but only at the end of a bar.
    if (at % bar_ != 0) fail("a tune ends within a bar");
}

// Each key chooses from the chord of its eighth; the keys repeat to the end of the part.
void Reader::readPattern(const Voice& voice, double volume, std::string keys) {
    std::erase(keys, '|');
    const int count = static_cast<int>(keys.size());
    const auto keyAt = [&](int at) { return keys[static_cast<std::size_t>(at % count)]; };
    const auto chordAt = [&](int at) { return harmony_[static_cast<std::size_t>(at)]; };
    for (int at = 0; at < steps(); ++at) {
        // With the keys "0---" and a new chord at step 2, the bass sounds for two steps. At step 2
        // the search runs back to "0", and the new bass sounds for the other two. If it meets a
        // rest first, the rest goes on.
        char key = keyAt(at);
        // A held note moves with the chord.
        if (key == '-' && at > 0 && chordAt(at) != chordAt(at - 1))
            for (int back = at; key == '-' && back > 0;) key = keyAt(--back);
        if (key == '.' || key == '-') continue;

        // The note is held for as long as dashes follow over the same chord, never past the end of
        // the part.
        int length = 1;
        while (at + length < steps() && keyAt(at + length) == '-' &&
               chordAt(at + length) == chordAt(at))
            ++length;

        const std::vector<double>& chord = *chordAt(at);
        const int upper = static_cast<int>(chord.size()) - 1;
        const auto play = [&](double from, double to) { add(voice, volume, at, length, from, to); };
        if (key == 'x') {
            if (voice.drumFrom <= 0) fail("only a voice with a pitch of its own is a drum");
            play(voice.drumFrom, voice.drumTo);
        } else if (key == '*') {
            // Starts at 1 to leave out the bass.
            for (std::size_t i = 1; i < chord.size(); ++i) play(chord[i], chord[i]);
        } else if (key == '0' || key == '9') {
            const double bass = chord[0] * (key == '9' ? 2 : 1);
            play(bass, bass);
        } else if (key >= '1' && key <= '8') {
            // Keys beyond the chord's size start over an octave higher. With three upper notes,
            // "5" gives note 4: 4 % 3 picks the second of them, and 4 / 3 = 1 doubles its pitch.
            const int note = key - '1';
            const double pitch =
                chord[static_cast<std::size_t>(1 + note % upper)] * (1 << note / upper);
            play(pitch, pitch);
        } else {
            fail(std::string("a pattern has no key ") + key);
        }
    }
}

void Reader::add(const Voice& voice, double volume, int at, int length, double from, double to) {
    // Steps count from the start of the part, so volume 0.5 becomes 0.4 on steps 1, 3, 5 and so
    // on.
    const double played = volume * (at % 2 != 0 ? 0.8 : 1);  // lighter between the beats
    score_.pieces.back().notes.push_back(
        {&voice, from, to, partStart_ + at * step_, length * step_, played});
}

}  // namespace

const Piece* Score::pieceFor(const std::string& name) const {
    // Searching from the end lets a later, more exact piece override a general one before it. The
    // piece's name is the pattern, and without flags its "*" matches slashes as well.
    const auto found = std::find_if(pieces.rbegin(), pieces.rend(), [&name](const Piece& piece) {
        return fnmatch(piece.name.c_str(), name.c_str(), 0) == 0;
    });
    return found == pieces.rend() ? nullptr : &*found;
}

Score readScore(const std::string& path) {
    std::ifstream file(path);
    if (!file) fail("could not read " + path);
    Reader reader;
    int number = 0;
    for (std::string line; std::getline(file, line);) {
        ++number;
        try {
            // Cuts off a comment; without a "#" the whole line is read.
            reader.read(line.substr(0, line.find('#')));
        } catch (const std::runtime_error& error) {
            fail(path + ":" + std::to_string(number) + ": " + error.what());
        }
    }
    return reader.takeScore();
}
