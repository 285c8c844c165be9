#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <utility>
#include <vector>

#include "Options.h"
#include "engine/app/Application.h"
#include "engine/draw/gl/Window.h"

namespace server {
class GameServer;
}

namespace host {

class Play;

// The phone on the desk: it has a clock, a folder for the player's data, a network and, unless it
// runs headless, a window. It starts the application, runs its loop, puts it away and takes it out.
class Device {
public:
    explicit Device(const Options& options);
    ~Device();

    // The application's whole life. Gives the program's exit code.
    int run();

    // What a play can do to it.
    void putAway();  // the player turns to another application
    void takeOut();
    bool openScene(const std::string& name);
    bool takePicture(const std::string& name);  // of the frame under way
    void setOnline(bool online);
    // The game server inside this program.
    bool steerServer(const std::string& order);
    // Rubbish takes the place of a file in the player's folder. False when there is none.
    bool spoilFile(const std::string& name);
    std::string serverValue(const std::string& expression) const;
    int serverCount(int kind) const;
    // Whether one call of that kind held all these parts, in its address or its body.
    bool serverSaw(int kind, const std::vector<std::string>& parts) const;
    // The system kills the application, and the player starts it again. Does not return.
    void restart(int stepsDone);

private:
    bool preparePlaces();
    void startClock();
    bool openWindow();
    bool start();
    bool startServer();
    void loopStepped();
    void finishPlay();
    void loopInRealTime();
    void handleEvents();
    void savePicture();
    void showMessages();
    void showPages();
    void showStatistics();
    void end();

    Options options_;
    bool ownsData_ = false;  // a temporary folder, to be removed
    std::unique_ptr<server::GameServer> server_;
    std::unique_ptr<engine::ApplicationDelegate> application_;
    std::unique_ptr<Play> play_;
    std::unique_ptr<engine::Window> window_;
    bool away_ = false;
    bool keyboardOpen_ = false;
    std::string picture_;                                        // to save after this frame
    std::vector<std::pair<std::string, std::string>> messages_;  // title and text, to be shown
    std::size_t pagesShown_ = 0;  // of those that the game has opened
};

}  // namespace host
