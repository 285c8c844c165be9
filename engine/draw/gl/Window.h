#pragma once

#include <memory>
#include <string>

#include "engine/base/Geometry.h"
#include "engine/draw/Canvas.h"

namespace engine {

// What the person at the desk did. Places are in pixels from the picture's lower left.
struct WindowEvent {
    enum class Kind {
        Quit,     // the window's own close button
        Down,     // a finger, or the mouse's left button
        Move,     // of a pressed finger
        Up,       //
        KeyDown,  // `key` names it: "Escape", "Backspace", "Return", "A", "F1"...
        KeyUp,    //
        Text,     // typed characters, while the keyboard is open
        Resized,  // the window has another size now
        Hidden,   // minimised or covered by another application
        Shown,
    };
    Kind kind = Kind::Quit;
    int finger = 0;  // 0 = the mouse
    Vec2 place;
    std::string key;
    std::string text;
};

// A surface to draw on: a window on the desk, or pixels in memory, which needs no screen at all.
// One at a time.
//
//   auto window = Window::open("Title", 720, 1280, Window::Place::Memory);
//   Director::instance().setCanvas(&window->canvas());
//   each frame: poll events, Director::frame, then `savePicture` when asked, then `show`
class Window {
public:
    enum class Place { Desk, Memory };
    // Sizes in pixels; a window too high for the desk is made smaller. Null when there is no such
    // screen or no drawing on it; the log says why.
    static std::unique_ptr<Window> open(const std::string& title, int width, int height,
                                        Place place);
    virtual ~Window() = default;

    virtual Canvas& canvas() = 0;
    // Of the picture; it keeps its shape in the middle when the window has another one.
    virtual Size pixels() const = 0;
    virtual bool poll(WindowEvent& event) = 0;  // false when nothing more has happened
    virtual void openKeyboard(bool open) = 0;
    virtual void setTitle(const std::string& title) = 0;
    // A message in a box of its own; comes back when it was read.
    virtual void tell(const std::string& title, const std::string& text) = 0;
    // Brings what was drawn to the screen; waits for it, as the screen asks.
    virtual void show() = 0;
    // The frame just drawn, before `show`, as a PNG.
    virtual bool savePicture(const std::string& path) = 0;
};

}  // namespace engine
