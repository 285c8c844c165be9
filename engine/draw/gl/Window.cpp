/*
 * Opens an SDL window with an OpenGL ES 2 context and serves it through the Window interface.
 * `Window::open` makes both and hands them to an SdlWindow, which owns them from then on. The
 * canvas does the drawing, `show` brings it to the screen, `savePicture` reads it back, and `poll`
 * turns SDL's events into WindowEvents. They share the size that `measure` keeps. SDL counts from
 * the top left and the canvas from the bottom left, so places and rows of pixels are turned over
 * on the way.
 */
#include "engine/draw/gl/Window.h"

#include <SDL.h>
#include <SDL_image.h>

#include <vector>

#include "engine/app/Application.h"
#include "engine/base/Log.h"
#include "engine/draw/gl/GlCanvas.h"
#include "engine/draw/gl/LeakCheck.h"

namespace engine {
namespace {

class SdlWindow final : public Window {
public:
    SdlWindow(SDL_Window* window, SDL_GLContext context, Place place)
        : window_(window), context_(context) {
        canvas_ = std::make_unique<GlCanvas>(place == Place::Desk);
        // Passes the size on to the canvas, so the canvas has to exist first.
        measure();
    }

    ~SdlWindow() override {
        // The canvas goes first, while its context still exists; left to the member's own
        // destructor it would go after the window and SDL's video part.
        canvas_ = nullptr;
        SDL_GL_DeleteContext(context_);
        SDL_DestroyWindow(window_);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
    }

    Canvas& canvas() override { return *canvas_; }
    Size pixels() const override { return canvas_->picture().size; }
    void setTitle(const std::string& title) override { SDL_SetWindowTitle(window_, title.c_str()); }
    void tell(const std::string& title, const std::string& text) override {
        SDL_ShowSimpleMessageBox(SDL_MESSAGEBOX_INFORMATION, title.c_str(), text.c_str(), window_);
    }
    void openKeyboard(bool open) override { open ? SDL_StartTextInput() : SDL_StopTextInput(); }

    void show() override {
        if (!canvas_->hasPainted()) return;  // it shows already
        const WithoutLeakCheck quiet;
        SDL_GL_SwapWindow(window_);
    }

    bool poll(WindowEvent& event) override;
    bool savePicture(const std::string& path) override;

private:
    // A dense screen has more pixels than window units: 1440 pixels over 720 units give 2, the
    // factor that mouse places need. A width of 0 gives 1 instead of a division by zero.
    void measure() {
        int width = 0, height = 0;
        SDL_GL_GetDrawableSize(window_, &width_, &height_);
        SDL_GetWindowSize(window_, &width, &height);
        pixelsPerUnit_ = width > 0 ? static_cast<float>(width_) / static_cast<float>(width) : 1;
        canvas_->setFramePixels(width_, height_);
    }

    bool translate(const SDL_Event& from, WindowEvent& event);

    SDL_Window* window_;
    SDL_GLContext context_;
    std::unique_ptr<GlCanvas> canvas_;
    int width_ = 0, height_ = 0;
    float pixelsPerUnit_ = 1;  // of the screen's own coordinates
};

// Goes on past what `translate` turns down, so false means that SDL's queue is empty. The event is
// cleared each time, so no field is left over from an earlier one.
bool SdlWindow::poll(WindowEvent& event) {
    SDL_Event next;
    while (SDL_PollEvent(&next)) {
        event = {};
        if (translate(next, event)) return true;
    }
    return false;
}

bool SdlWindow::translate(const SDL_Event& from, WindowEvent& event) {
    using Kind = WindowEvent::Kind;
    auto mouse = [&](Kind kind, int x, int y) {
        event.kind = kind;
        // From units below the top to pixels above the picture's lower edge. With a height of 2560
        // pixels, a factor of 2 and an origin of (0, 100), y = 300 gives 2560 - 600 - 100 = 1860.
        event.place = Vec2(static_cast<float>(x) * pixelsPerUnit_,
                           static_cast<float>(height_) - static_cast<float>(y) * pixelsPerUnit_) -
                      canvas_->picture().origin;
        return true;
    };
    switch (from.type) {
        case SDL_QUIT:
            event.kind = Kind::Quit;
            return true;
        case SDL_MOUSEBUTTONDOWN:
        case SDL_MOUSEBUTTONUP:
            if (from.button.button != SDL_BUTTON_LEFT) return false;
            return mouse(from.type == SDL_MOUSEBUTTONDOWN ? Kind::Down : Kind::Up, from.button.x,
                         from.button.y);
        case SDL_MOUSEMOTION:
            if (!(from.motion.state & SDL_BUTTON_LMASK)) return false;
            return mouse(Kind::Move, from.motion.x, from.motion.y);
        case SDL_FINGERDOWN:
        case SDL_FINGERMOTION:
        case SDL_FINGERUP:
            event.kind = from.type == SDL_FINGERDOWN     ? Kind::Down
                         : from.type == SDL_FINGERMOTION ? Kind::Move
                                                         : Kind::Up;
            // One more than the id's low 16 bits: 0 stays the mouse's, and the result lies between
            // 1 and 65536.
            event.finger = static_cast<int>(from.tfinger.fingerId & 0xffff) + 1;
            // SDL gives touches as shares of the window, 0 to 1 from the top left, so the pixel
            // size alone scales them.
            event.place = Vec2(from.tfinger.x * static_cast<float>(width_),
                               (1 - from.tfinger.y) * static_cast<float>(height_)) -
                          canvas_->picture().origin;
            return true;
        case SDL_KEYDOWN:
        case SDL_KEYUP:
            event.kind = from.type == SDL_KEYDOWN ? Kind::KeyDown : Kind::KeyUp;
            event.key = SDL_GetKeyName(from.key.keysym.sym);
            return true;
        case SDL_TEXTINPUT:
            event.kind = Kind::Text;
            event.text = from.text.text;
            return true;
        case SDL_WINDOWEVENT:
            switch (from.window.event) {
                case SDL_WINDOWEVENT_SIZE_CHANGED:
                    // Comes before the return, so that the canvas has the new size when the caller
                    // handles Resized.
                    measure();
                    event.kind = Kind::Resized;
                    return true;
                case SDL_WINDOWEVENT_MINIMIZED:
                    event.kind = Kind::Hidden;
                    return true;
                case SDL_WINDOWEVENT_EXPOSED:
                    // This concerns the canvas alone; the caller gets no event and `poll` looks
                    // on.
                    canvas_->expose();
                    return false;
                case SDL_WINDOWEVENT_RESTORED:
                    event.kind = Kind::Shown;
                    return true;
                default:
                    return false;
            }
        default:
            return false;
    }
}

bool SdlWindow::savePicture(const std::string& path) {
    std::vector<uint8_t> pixels(size_t{4} * width_ * height_);
    const WithoutLeakCheck quiet;
    if (!canvas_->hasPainted()) canvas_->repaint();  // this buffer may hold an older frame
    glPixelStorei(GL_PACK_ALIGNMENT, 1);
    glReadPixels(0, 0, width_, height_, GL_RGBA, GL_UNSIGNED_BYTE, pixels.data());
    // Rows come from the bottom; the screen shows no alpha.
    std::vector<uint8_t> rows;
    rows.reserve(size_t{3} * width_ * height_);
    for (int y = height_ - 1; y >= 0; --y)
        for (int x = 0; x < width_; ++x) {
            const uint8_t* pixel = pixels.data() + 4 * (size_t(y) * width_ + x);
            rows.insert(rows.end(), pixel, pixel + 3);
        }
    // The surface only borrows `rows`, which must live until it is freed. Its rows lie 3 * width
    // bytes apart, without padding, just as they were gathered.
    SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(rows.data(), width_, height_, 24,
                                                              3 * width_, SDL_PIXELFORMAT_RGB24);
    const bool saved = surface && IMG_SavePNG(surface, path.c_str()) == 0;
    SDL_FreeSurface(surface);
    if (!saved) log::error("The picture %s could not be written: %s", path.c_str(), SDL_GetError());
    return saved;
}

}  // namespace

std::unique_ptr<Window> Window::open(const std::string& title, int width, int height, Place place) {
    const WithoutLeakCheck quiet;
    // The driver is chosen when the video part starts, so the hint must come before that.
    if (place == Place::Memory) SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    // A touch would otherwise arrive twice, as a finger and as a made-up mouse, and a mouse click
    // may do likewise.
    SDL_SetHint(SDL_HINT_TOUCH_MOUSE_EVENTS, "0");
    SDL_SetHint(SDL_HINT_MOUSE_TOUCH_EVENTS, "0");
    // SDL would otherwise catch SIGINT and SIGTERM and turn them into a quit event.
    SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
    if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
        log::error("There is no screen to open a window on: %s", SDL_GetError());
        return nullptr;
    }
    // Without a display the library would draw where nobody sees it.
    const std::string screen = SDL_GetCurrentVideoDriver();
    if (place == Place::Desk && (screen == "offscreen" || screen == "dummy")) {
        log::error("There is no display");
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return nullptr;
    }
    const device::SurfaceBits bits = device::surfaceBits();
    const std::pair<SDL_GLattr, int> wishes[] = {
        {SDL_GL_CONTEXT_PROFILE_MASK, SDL_GL_CONTEXT_PROFILE_ES},
        {SDL_GL_CONTEXT_MAJOR_VERSION, 2},
        {SDL_GL_CONTEXT_MINOR_VERSION, 0},
        {SDL_GL_RED_SIZE, bits.red},
        {SDL_GL_GREEN_SIZE, bits.green},
        {SDL_GL_BLUE_SIZE, bits.blue},
        {SDL_GL_ALPHA_SIZE, bits.alpha},
        {SDL_GL_DEPTH_SIZE, bits.depth},
        {SDL_GL_STENCIL_SIZE, bits.stencil},
        {SDL_GL_DOUBLEBUFFER, 1},
    };
    // The attributes shape the window and the context made after them, so they must be set before
    // both.
    for (const auto& [what, value] : wishes) SDL_GL_SetAttribute(what, value);

    // A window as high as a phone may be too high for the desk.
    SDL_Rect desk;
    if (place == Place::Desk && SDL_GetDisplayUsableBounds(0, &desk) == 0 && desk.h > 0) {
        const int highest = desk.h * 9 / 10;  // with its title bar
        // Width first, since it needs the old height: on a desk 1000 high the limit is 900, and
        // 720 x 1280 becomes 506 x 900.
        if (height > highest) width = width * highest / height, height = highest;
    }

    SDL_Window* window = SDL_CreateWindow(
        title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED, width, height,
        SDL_WINDOW_OPENGL | SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI);
    SDL_GLContext context = window ? SDL_GL_CreateContext(window) : nullptr;
    // Without a window there is no context either, so this covers both failures. The message is
    // read before the clean-up, whose calls could replace it.
    if (!context) {
        log::error("The window could not be opened: %s", SDL_GetError());
        if (window) SDL_DestroyWindow(window);
        SDL_QuitSubSystem(SDL_INIT_VIDEO);
        return nullptr;
    }
    SDL_GL_SetSwapInterval(place == Place::Desk ? 1 : 0);
    float dots = 0;
    if (place == Place::Desk &&
        SDL_GetDisplayDPI(SDL_GetWindowDisplayIndex(window), &dots, nullptr, nullptr) == 0)
        device::setDotsPerInch(static_cast<int>(dots));
    SDL_StopTextInput();
    return std::make_unique<SdlWindow>(window, context, place);
}

}  // namespace engine
