#pragma once

#include <functional>
#include <string>

#include "engine/scene/Node.h"

// The developers' windows, made anew in each frame with Dear ImGui. The game's canvas draws them,
// and the finger is their mouse.
//
//   gui::addWindows("imgui.callback", [this] {
//       gui::Window window("DEBUG");
//       if (ImGui::Button("Close")) close();
//   });
//   addChild(gui::createLayer());
//
// They are made while such a layer stands in the scene. Before the first one nothing of this
// exists, and with the last one all but the windows' state goes.
namespace gui {

// Called in each frame, in the order of the names. One of the same name is replaced.
void addWindows(const std::string& name, std::function<void()> make);
void removeWindows(const std::string& name);
engine::Node* createLayer();

// A window with what is made until the end of the block. It stays where it is put.
class Window {
public:
    explicit Window(const char* title);
    Window(const Window&) = delete;
    ~Window();
    explicit operator bool() const { return shows_; }

private:
    std::string title_, said_;
    Window* around_;
    bool shows_;
};

// --- for plays ---

// What the windows say is written down from now on.
void listen();
bool says(const std::string& text);  // in the last frame
std::string everythingSaid();
// Presses what has this label in the window: "Close", or "table>1" within an `ImGui::PushID`. True
// as soon as it has been pressed; until then, ask again in the next frame.
bool press(const std::string& window, const std::string& label);

}  // namespace gui
