// Makes the game's sounds from its score.
//
//   make_sounds SOUND_LIST.plist score.txt OUTPUT_DIRECTORY
//
// Every path in the list gets its file: music (".ogg") is compressed, since it is streamed; effects
// (".wav") start at once as they are. Further takes of an effect lie beside it: push~2.wav.
#include <algorithm>
#include <atomic>
#include <cmath>
#include <cstdio>
#include <filesystem>
#include <map>
#include <mutex>
#include <pugixml.hpp>
#include <stdexcept>
#include <string>
#include <thread>
#include <vector>

#include "Instruments.h"
#include "Score.h"
#include "SoundFiles.h"

namespace fs = std::filesystem;

namespace {

// One file to be written. The piece is borrowed from the Score, whose list must neither change nor
// go away while jobs exist; main keeps both side by side for that.
struct Job {
    fs::path file;
    const Piece* piece;
    int stepsUp;
};

void make(const Job& job) {
    const std::vector<double> samples = perform(*job.piece, job.stepsUp);
    // The whole piece is checked before its file is opened. The margin also guards the 16-bit
    // conversion in writeWave, where a sample above 1 would wrap round to the other sign.
    for (const double sample : samples)
        if (std::abs(sample) > 0.98)
            throw std::runtime_error(job.file.string() + " is too loud: it would crackle");
    job.piece->loops ? writeVorbis(job.file, samples) : writeWave(job.file, samples);
}

// Turns each path of the list into one job, or several for an effect with takes. It throws on the
// first path that the score doesn't cover, before anything on disk has been touched.
std::vector<Job> jobsOf(const char* list, const Score& score, const fs::path& output) {
    pugi::xml_document document;
    if (!document.load_file(list)) throw std::runtime_error(std::string("could not read ") + list);
    std::vector<Job> jobs;
    std::map<const Piece*, int> users;
    for (const pugi::xpath_node& found : document.select_nodes("//string")) {
        const fs::path path = found.node().text().get();
        // Names in the score have neither the folder nor the ending: "sound/se/push.wav" is looked
        // up as "se/push".
        const std::string name = path.lexically_relative("sound").replace_extension();
        const Piece* piece = score.pieceFor(name);
        if (!piece) throw std::runtime_error("the score has nothing for " + path.string());
        if (path.extension() != (piece->loops ? ".ogg" : ".wav"))
            throw std::runtime_error(path.string() + ": music is \".ogg\", an effect \".wav\"");
        // Effects that share a piece differ in pitch, and so do their takes.
        const int place = piece->loops ? 0 : users[piece]++ % 3;
        jobs.push_back({output / path, piece, place});
        for (int take = 2; take <= piece->takes; ++take) {
            fs::path further = output / path;
            further.replace_filename(path.stem().string() + "~" + std::to_string(take) +
                                     path.extension().string());
            // Take 2 is one step above the first, and so on. The second effect to share a piece
            // has place 1, so with three takes its files are played at steps 1, 2 and 3.
            jobs.push_back({further, piece, place + take - 1});
        }
    }
    return jobs;
}

// What the list no longer names doesn't go to the players.
void removeOthers(const std::vector<Job>& jobs, const fs::path& output) {
    // Paths are gathered first and removed afterwards, since deleting entries under a running
    // directory iterator may upset it. On a first run the folder doesn't exist yet, and iterating
    // it would throw.
    std::vector<fs::path> others;
    if (fs::exists(output))
        for (const auto& entry : fs::recursive_directory_iterator(output))
            if (entry.path().extension() == ".wav" || entry.path().extension() == ".ogg")
                others.push_back(entry.path());
    for (const Job& job : jobs) std::erase(others, job.file);
    for (const fs::path& other : others) fs::remove(other);
}

void makeAll(std::vector<Job> jobs) {
    // Music first: it takes longest.
    std::stable_partition(jobs.begin(), jobs.end(),
                          [](const Job& job) { return job.piece->loops; });
    // Shared by the threads: each next++ hands out an index once, so no job is made twice and none
    // is left out.
    std::atomic<std::size_t> next = 0;
    std::mutex lock;
    std::string failure;
    const auto work = [&] {
        for (std::size_t i = next++; i < jobs.size(); i = next++) {
            try {
                make(jobs[i]);
            } catch (const std::exception& error) {
                // An exception that left a thread would end the program, so its text is kept here.
                // The other jobs still run, and of several failures the last one stored is
                // reported.
                std::lock_guard guard(lock);
                failure = error.what();
            }
        }
    };
    std::vector<std::thread> workers;
    // Counting starts at 1 because the calling thread works too. Where the number of cores is
    // unknown it is 0, and the calling thread does it all.
    for (unsigned i = 1; i < std::thread::hardware_concurrency(); ++i) workers.emplace_back(work);
    work();
    for (std::thread& worker : workers) worker.join();
    if (!failure.empty()) throw std::runtime_error(failure);
}

}  // namespace

int main(int count, char** arguments) {
    if (count != 4) {
        std::fputs("usage: make_sounds SOUND_LIST.plist score.txt OUTPUT_DIRECTORY\n", stderr);
        return 1;
    }
    try {
        const Score score = readScore(arguments[2]);
        // Score and list are read in full before old sounds are removed, so a mistake in either
        // leaves the output as it was.
        const std::vector<Job> jobs = jobsOf(arguments[1], score, arguments[3]);
        removeOthers(jobs, fs::path(arguments[3]) / "sound");
        makeAll(jobs);
    } catch (const std::exception& error) {
        std::fprintf(stderr, "make_sounds: %s\n", error.what());
        return 1;
    }
}
