#pragma once

#include <memory>
#include <string>

#include "engine/draw/Pixels.h"
#include "engine/draw/gl/Window.h"
#include "engine/files/Files.h"
#include "engine/scene/Node.h"
#include "support/Folder.h"

namespace pictures {

// 12 x 8 pixels: four columns red, four green, four blue; the blue ones are clear in the lower
// half.
inline std::string flag() {
    const auto bytes = engine::files::decodeBase64(
        "iVBORw0KGgoAAAANSUhEUgAAAAwAAAAICAYAAADN5B7xAAAAHElEQVR42mP4z8DwHxljQFRpTJGhoYEBBQ8+DQAU"
        "M69RmMYTvwAAAABJRU5ErkJggg==");
    return {bytes.begin(), bytes.end()};
}

// Draws nodes without a screen, and tells what colour came out where.
class Screen {
public:
    explicit Screen(int side = 100) : side_(side) { openAnew(); }

    // With another canvas and context.
    void openAnew() {
        window_ = nullptr;
        window_ = engine::Window::open("test", side_, side_, engine::Window::Place::Memory);
    }

    engine::Canvas& canvas() { return window_->canvas(); }

    void draw(engine::Node* node) {
        const auto side = static_cast<float>(side_);
        canvas().beginFrame({side, side});
        node->visit(canvas(), engine::Transform());
        canvas().endFrame();
        const std::string file = folder_ / "frame.png";
        window_->savePicture(file);
        frame_ = engine::PixelTexture::fromFile(file);
    }

    // From the lower left. Letters for plain colours ("r", "g", "b", "w", "k" for black), else "?".
    char at(int x, int y) {
        const uint8_t* pixel = frame_->pixels() + 4 * ((side_ - 1 - y) * side_ + x);
        const int code = (pixel[0] > 200) * 4 + (pixel[1] > 200) * 2 + (pixel[2] > 200);
        const bool plain = (pixel[0] < 55 || pixel[0] > 200) && (pixel[1] < 55 || pixel[1] > 200) &&
                           (pixel[2] < 55 || pixel[2] > 200);
        return plain ? "kbgcrmyw"[code] : '?';
    }
    engine::Color4 colorAt(int x, int y) {
        const uint8_t* pixel = frame_->pixels() + 4 * ((side_ - 1 - y) * side_ + x);
        return {pixel[0], pixel[1], pixel[2]};
    }
    // Whether anything but black was drawn in a box.
    bool hasInk(int x, int y, int width, int height) {
        for (int i = x; i < x + width; ++i)
            for (int j = y; j < y + height; ++j)
                if (at(i, j) != 'k') return true;
        return false;
    }

private:
    int side_;
    Folder folder_;
    std::unique_ptr<engine::Window> window_;
    engine::Ref<engine::PixelTexture> frame_;
};

}  // namespace pictures
