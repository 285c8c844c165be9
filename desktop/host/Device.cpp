#include "Device.h"

#include <signal.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <chrono>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <random>
#include <thread>
#include <vector>

#include "BuildSettings.h"
#include "GameSteps.h"
#include "JavaStandIns.h"
#include "Play.h"
#include "Videos.h"
#include "app/ServerAddress.h"
#include "app/SettingKeys.h"
#include "data/Database.h"
#include "engine/app/Clock.h"
#include "engine/app/Director.h"
#include "engine/app/Scenes.h"
#include "engine/audio/Speaker.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/base/Text.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/net/HttpClient.h"
#include "engine/platform/JavaBridge.h"
#include "engine/scene/Touches.h"
#include "engine/ui/Widgets.h"
#include "server/GameServer.h"
#include "start/Game.h"

namespace host {

using engine::Director;
using engine::Touches;
using engine::Vec2;
using engine::Window;
using engine::WindowEvent;

namespace {

// Where a stepped run begins: a Friday, 2025-03-07 10:00 UTC.
constexpr int64_t kFirstDate = 1'741'341'600;

std::string programPath() {
    std::error_code ignored;
    return std::filesystem::read_symlink("/proc/self/exe", ignored).string();
}

std::string usualDataFolder() {
    if (const char* folder = std::getenv("XDG_DATA_HOME"); folder && *folder)
        return std::string(folder) + "/orrin";
    const char* home = std::getenv("HOME");
    return std::string(home && *home ? home : ".") + "/.local/share/orrin";
}

// Says at the start what would else come as the fault of some good file.
bool canWriteTo(const std::string& folder) {
    const std::string file = folder + "/.room";
    std::FILE* const probe = std::fopen(file.c_str(), "wb");
    const std::vector<char> some(1 << 16, 'x');
    bool done = probe && std::fwrite(some.data(), 1, some.size(), probe) == some.size();
    done = probe && std::fflush(probe) == 0 && done;
    const int problem = errno;
    if (probe) std::fclose(probe);
    std::remove(file.c_str());
    if (!done)
        std::fprintf(stderr, "orrin: %s %s: %s\n",
                     problem == ENOSPC ? "there is no room left in" : "nothing can be written to",
                     folder.c_str(), std::strerror(problem));
    return done;
}

// Ctrl+C and its like close the game as the window's own button does; a second one at once.
volatile sig_atomic_t interrupted = 0;

void listenToSignals() {
    struct sigaction action {};
    action.sa_handler = [](int signal) { interrupted = signal; };
    action.sa_flags = static_cast<int>(SA_RESETHAND);
    for (const int signal : {SIGINT, SIGTERM, SIGHUP}) sigaction(signal, &action, nullptr);
}

// How long the desk has slept since it was switched on: one clock goes on meanwhile, one doesn't.
double secondsAsleep() {
    const std::chrono::duration<double> awake = std::chrono::steady_clock::now().time_since_epoch();
    return engine::clock::monotonicSeconds() - awake.count();
}
constexpr double kNap = 60;  // shorter ones don't count, nor does a moment between the two clocks
constexpr float kAwayInterval = 0.1f;  // between frames that nobody sees

}  // namespace

Device::Device(const Options& options) : options_(options) {
    if (options_.program.empty()) options_.program = programPath();
    if (options_.width == 0) {
        options_.width = options_.headless ? 720 : 540;
        options_.height = options_.headless ? 1280 : 960;
    }
}

Device::~Device() {
    if (!ownsData_) return;
    std::error_code ignored;
    std::filesystem::remove_all(options_.data, ignored);
}

// --- the start ---

int Device::run() {
    startClock();
    if (!preparePlaces()) return 2;
    setOnline(!options_.offline);
    if (!engine::java::virtualMachine()) {
        provideJavaStandIns(options_.headless ? options_.seed : 0);
        provideVideos();
    }
    // Kept with the player's data, so that a window can go on with him.
    if (options_.headless && !engine::settings::has(setting::kOwnDeviceId))
        engine::settings::setText(
            setting::kOwnDeviceId,
            engine::format("%08x-0000-4000-8000-000000000000", options_.seed));
    if (!options_.play.empty()) {
        play_ = std::make_unique<Play>(*this);
        if (!play_->read(options_.play)) return 2;
        play_->resumeAfter(options_.resumeAfterSteps);
    }
    if (!startServer()) return 1;
    if (!options_.headless && !openWindow()) return 1;
    if (!start()) return 1;

    listenToSignals();
    if (options_.headless)
        loopStepped();
    else
        loopInRealTime();
    finishPlay();
    const bool failed = play_ && (play_->hasFailed() || interrupted);
    end();
    return failed ? 1 : 0;
}

void Device::startClock() {
    if (options_.headless) {
        engine::clock::startStepped(options_.resumeDate ? options_.resumeDate : kFirstDate);
        if (options_.seed == 0) options_.seed = 1;
    }
    if (options_.seed != 0) {
        engine::random::seed(options_.seed);
        engine::random::seedRand(options_.seed);
    }
}

bool Device::preparePlaces() {
    namespace fs = std::filesystem;
    if (options_.data.empty() && !options_.play.empty()) {
        std::error_code problem;  // none that is a folder
        std::string pattern = (fs::temp_directory_path(problem) / "orrin-XXXXXX").string();
        if (problem || !mkdtemp(pattern.data())) {
            std::fprintf(stderr, "orrin: no temporary folder can be made at %s\n", pattern.c_str());
            return false;
        }
        options_.data = pattern;
        ownsData_ = true;
    }
    ownsData_ = ownsData_ || options_.keepsData;
    if (options_.data.empty()) options_.data = usualDataFolder();
    if (!engine::files::createDirectories(options_.data) || !canWriteTo(options_.data))
        return false;
    // Two games with one player would write over each other's files.
    if (!engine::files::claimDirectory(options_.data, "settings.plist")) {
        std::fputs("orrin: this player is in the game already, in another window\n", stderr);
        return false;
    }
    engine::files::setWritableDirectory(options_.data);
    if (!ownsData_) {
        // The last run's log stays beside the new one.
        const std::string log = options_.data + "/log.txt";
        std::rename(log.c_str(), (options_.data + "/log-before.txt").c_str());
        engine::log::setFile(log);
    }

    if (options_.content.empty())
        options_.content = fs::path(options_.program).parent_path().parent_path() / "content";
    engine::files::setAssetRoot(options_.content);
    return true;
}

// The game brings its own server, unless another one is named.
bool Device::startServer() {
    if (options_.server.empty()) {
        const std::string build =
            std::filesystem::path(options_.program).parent_path().parent_path();
        server::GameServer::Options mine;
        mine.players = options_.data + "/server";
        mine.content = options_.content + "/data/gamedata.db";
        mine.catalogue = build + "/server/serverdata.db";
        mine.now = [] { return engine::clock::epochSeconds(); };
        try {
            server_ = std::make_unique<server::GameServer>(mine);
        } catch (const std::exception& problem) {
            std::fprintf(stderr, "orrin: the game server can't start: %s\n", problem.what());
            return false;
        }
        if (server_->port() == 0) {
            std::fputs("orrin: the game server found no free port\n", stderr);
            return false;
        }
        if (!options_.slow.empty()) server_->steer("slow " + options_.slow);
    }
    const std::string address = server_ ? server_->address() : options_.server;
    if (address.empty()) return true;
    using GameServer::ToolServer;
    for (const int region : {0, 1}) GameServer::setBaseAddress(region, address);
    for (const auto server : {ToolServer::Development, ToolServer::Ranking, ToolServer::Timing})
        GameServer::setToolAddress(server, address);
    return true;
}

bool Device::openWindow() {
    window_ = Window::open("Orrin", options_.width, options_.height, Window::Place::Desk);
    if (!window_) {
        std::fputs("orrin: no display; use --headless PLAY\n", stderr);
        return false;
    }
    Director::instance().setCanvas(&window_->canvas());
    engine::audio::speaker::open();
    engine::device::setMessageBox([this](const std::string& text, const std::string& title) {
        messages_.emplace_back(title, text);
    });
    return true;
}

bool Device::start() {
    engine::device::setVersion(build_settings::kAppVersion);
    Director& director = Director::instance();
    director.createView("Orrin", window_ ? window_->pixels()
                                         : engine::Size(static_cast<float>(options_.width),
                                                        static_cast<float>(options_.height)));
    director.setInput([this] {
        if (window_) handleEvents();
        if (play_) play_->advance();
    });
    application_.reset(createGame());
    game::listenForTools([this] {
        if (server_) server_->steer("trust");  // what a tool gives must last
    });
    if (!application_->applicationDidFinishLaunching()) {
        std::fputs("orrin: the application could not start\n", stderr);
        return false;
    }
    if (!options_.scene.empty() && !openScene(options_.scene)) {
        std::fprintf(stderr, "orrin: there is no scene named %s\n", options_.scene.c_str());
        return false;
    }
    if (play_) game::countEarnings(options_.data);
    return true;
}

// --- the loop ---

// The steps after the application's own end.
void Device::finishPlay() {
    while (play_ && Director::instance().hasEnded() && !play_->isOver() && !interrupted)
        play_->advance();
}

void Device::loopStepped() {
    Director& director = Director::instance();
    const auto began = std::chrono::steady_clock::now();
    const double first = engine::clock::monotonicSeconds();
    while (!play_->isOver() && !interrupted) {
        double dt = director.frameInterval();
        // Nothing moves while the application is away: a night there is one step.
        if (away_) dt = std::max(dt, play_->idleSeconds());
        engine::clock::advance(dt);
        if (!director.frame(static_cast<float>(dt))) break;
        if (away_) play_->advance();
        if (!picture_.empty()) savePicture();
        showPages();
    }
    finishPlay();
    const std::chrono::duration<double> real = std::chrono::steady_clock::now() - began;
    std::fprintf(stderr, "%s: %s, %.1f s of the game in %.2f s\n", options_.play.c_str(),
                 play_->hasFailed() ? "failed"
                 : interrupted      ? "interrupted"
                                    : "done",
                 engine::clock::monotonicSeconds() - first, real.count());
}

void Device::loopInRealTime() {
    Director& director = Director::instance();
    using Clock = std::chrono::steady_clock;
    Clock::time_point last = Clock::now(), due = last;
    double asleep = secondsAsleep();
    while (true) {
        if (interrupted) director.end();
        // For the game, a night with the lid closed is one in the player's pocket. It comes back
        // before anything else is told to the server, which counts from what it heard last.
        if (const double now = secondsAsleep(); now - asleep > kNap) {
            asleep = now;
            if (!away_) application_->applicationWillEnterForeground();
        }
        const Clock::time_point now = Clock::now();
        const float dt = std::chrono::duration<float>(now - last).count();
        last = now;
        if (!director.frame(dt)) return;
        if (!director.isLoopRunning()) {
            handleEvents();
            if (play_) play_->advance();
        }
        if (play_ && play_->hasFailed()) return;
        if (!picture_.empty()) savePicture();
        if (!away_) window_->show();
        showMessages();
        showPages();
        showStatistics();

        // Frames keep to their interval on average, whatever the screen's own rhythm; a frame that
        // came late is not made up for.
        due += std::chrono::duration_cast<Clock::duration>(
            std::chrono::duration<float>(away_ ? kAwayInterval : director.frameInterval()));
        if (due < Clock::now()) due = Clock::now();
        std::this_thread::sleep_until(due);
    }
}

// Between frames, so that the screen behind the box is whole.
void Device::showMessages() {
    for (const auto& [title, text] : std::exchange(messages_, {})) window_->tell(title, text);
}

// A page opens in another application: the player leaves the game for it, and comes back.
void Device::showPages() {
    const std::vector<std::string>& pages = engine::device::openedAddresses();
    for (; pagesShown_ < pages.size(); ++pagesShown_) {
        if (away_) continue;
        putAway();
        if (!options_.headless)
            window_->tell("Orrin", "On a phone, this page would open now:\n" + pages[pagesShown_]);
        takeOut();
    }
}

void Device::showStatistics() {
    if (!Director::instance().showsFrameStatistics()) return;
    static int frames = 0;
    static double since = engine::clock::monotonicSeconds();
    ++frames;
    const double passed = engine::clock::monotonicSeconds() - since;
    if (passed < 1) return;
    window_->setTitle(engine::format("Orrin: %.0f frames a second, %d draw calls", frames / passed,
                                     window_->canvas().drawCalls()));
    frames = 0;
    since += passed;
}

void Device::handleEvents() {
    Touches& touches = Touches::instance();
    const engine::Size pixels = window_->pixels();
    const engine::Size points = Director::instance().windowSize();
    auto toPoints = [&](Vec2 place) {
        return Vec2(place.x * points.width / pixels.width, place.y * points.height / pixels.height);
    };
    WindowEvent event;
    while (window_->poll(event)) {
        switch (event.kind) {
            case WindowEvent::Kind::Quit:
                Director::instance().end();
                break;
            case WindowEvent::Kind::Down:
                touches.begin(event.finger, toPoints(event.place));
                break;
            case WindowEvent::Kind::Move:
                touches.move(event.finger, toPoints(event.place));
                break;
            case WindowEvent::Kind::Up:
                touches.end(event.finger, toPoints(event.place));
                break;
            case WindowEvent::Kind::KeyDown:
                if (event.key == "Backspace") touches.deleteBackward();
                if (event.key == "Return" && keyboardOpen_) touches.text("\n");
                if (event.key == "F1") game::openTools();
                break;
            case WindowEvent::Kind::KeyUp:
                if (event.key == "Escape") touches.keyReleased(engine::Key::Back);
                break;
            case WindowEvent::Kind::Text:
                touches.text(event.text);
                break;
            case WindowEvent::Kind::Hidden:
                putAway();
                break;
            case WindowEvent::Kind::Shown:
                takeOut();
                break;
            case WindowEvent::Kind::Resized:
                break;  // the picture follows the window
        }
    }
    const bool wantsKeyboard = engine::TextField::withKeyboard() != nullptr;
    if (wantsKeyboard != keyboardOpen_) window_->openKeyboard(keyboardOpen_ = wantsKeyboard);
}

void Device::end() {
    // What the game has to report still goes out, if the server takes it soon.
    putAway();
    auto& network = engine::HttpClient::instance();
    const auto patience = std::chrono::steady_clock::now() + std::chrono::seconds(3);
    while (!options_.headless && network.outside() > 0 &&
           std::chrono::steady_clock::now() < patience)
        std::this_thread::sleep_for(std::chrono::milliseconds(10));
    network.shutDown();
    Director::instance().shutDown();
    // Its library may keep memory of its own, where no search for leaks looks.
    DB::Database::deleteInstance();
    engine::audio::speaker::close();
    play_.reset();
    Director::instance().setCanvas(nullptr);
    window_.reset();
    server_.reset();
}

// --- what a play can do ---

void Device::putAway() {
    if (std::exchange(away_, true)) return;
    application_->applicationDidEnterBackground();
    engine::HttpClient::instance().sendWaiting();
}

void Device::takeOut() {
    if (!std::exchange(away_, false)) return;
    application_->applicationWillEnterForeground();
}

bool Device::openScene(const std::string& name) {
    engine::Scene* scene = engine::scenes::make(name);
    if (scene) Director::instance().replaceScene(scene);
    return scene != nullptr;
}

bool Device::takePicture(const std::string& name) {
    if (!window_) {
        window_ = Window::open("Orrin", options_.width, options_.height, Window::Place::Memory);
        if (!window_) return false;
    }
    picture_ = name.front() == '/' ? name : options_.shots + "/" + name;
    Director::instance().setCanvas(&window_->canvas());
    return true;
}

void Device::savePicture() {
    if (!options_.shots.empty()) {
        std::error_code ignored;
        std::filesystem::create_directories(std::filesystem::path(picture_).parent_path(), ignored);
        window_->savePicture(picture_);
    }
    picture_.clear();
    // A headless run draws only what is asked for.
    if (options_.headless) Director::instance().setCanvas(nullptr);
}

void Device::setOnline(bool online) {
    engine::HttpClient::instance().setOnline(online);
}

bool Device::steerServer(const std::string& order) {
    return server_ && server_->steer(order);
}

bool Device::spoilFile(const std::string& name) {
    const std::string path = options_.data + "/" + name;
    return engine::files::exists(path) && engine::files::write(path, std::string(4096, '?'));
}
std::string Device::serverValue(const std::string& expression) const {
    return server_ ? server_->player(expression) : "no server";
}
int Device::serverCount(int kind) const {
    return server_ ? server_->count(kind) : 0;
}

bool Device::serverSaw(int kind, const std::vector<std::string>& parts) const {
    if (!server_) return false;
    const auto seen = server_->seen();
    return std::any_of(seen.begin(), seen.end(), [&](const server::GameServer::Seen& call) {
        const std::string all = call.target + "\n" + call.body;
        return call.kind == kind &&
               std::all_of(parts.begin(), parts.end(), [&](const std::string& part) {
                   return all.find(part) != std::string::npos;
               });
    });
}

void Device::restart(int stepsDone) {
    std::vector<std::string> words = {options_.program, options_.play};
    auto add = [&](const char* name, const std::string& value) {
        if (value.empty()) return;
        words.emplace_back(name);
        words.push_back(value);
    };
    if (options_.headless) {
        words.emplace_back("--headless");
        add("--resume-date", std::to_string(engine::clock::epochSeconds()));
    }
    if (ownsData_) words.emplace_back("--keeps-data");
    if (!engine::HttpClient::instance().isOnline()) words.emplace_back("--offline");
    add("--resume-after", std::to_string(stepsDone));
    add("--data", options_.data);
    add("--content", options_.content);
    add("--server", options_.server);
    add("--scene", options_.scene);
    words.emplace_back("--shots");
    words.push_back(options_.shots);
    add("--slow", options_.slow);
    add("--seed", options_.seed ? std::to_string(options_.seed) : "");
    add("--size", std::to_string(options_.width) + "x" + std::to_string(options_.height));
    std::vector<char*> arguments;
    for (std::string& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);
    std::fflush(nullptr);
    execv(arguments[0], arguments.data());
    std::perror("orrin: the program can't be started again");
    std::_Exit(1);
}

}  // namespace host
