#pragma once

#include <cstdint>
#include <memory>
#include <string>
#include <vector>

#include "engine/draw/Textures.h"

namespace engine {

// What a canvas keeps of a texture on its device; it goes when the texture goes.
class DeviceCopy {
public:
    virtual ~DeviceCopy() = default;
};

// The one kind of texture there is: rows of pixels from the top, four bytes each, with the colours
// already multiplied by alpha. A picture from a file is only checked and measured when it is
// loaded; its pixels are read when a canvas asks for them, or beside the game's own work when there
// is a screen to expect that. What no canvas has drawn five seconds later is forgotten again.
class PixelTexture final : public Texture {
public:
    // Null when the file is missing or damaged, with one line in the log.
    static PixelTexture* fromFile(std::string_view path);
    // Transparent, to be painted: pages of glyphs.
    static PixelTexture* blank(int width, int height);
    bool init(int width, int height);
    ~PixelTexture() override;

    Size sizeInPixels() const override {
        return {static_cast<float>(width_), static_cast<float>(height_)};
    }
    int width() const { return width_; }
    int height() const { return height_; }

    static void expectScreen();

    // False while its pixels are on their way, which begins with the first question.
    bool isRead();
    // Waits for them. Null when the file has gone or broken since it was loaded.
    const uint8_t* pixels();
    // A canvas has its copy now; what can be read again needn't stay in memory.
    void releasePixels();

    // Painting: rows from `top` on have changed.
    uint8_t* paint(int top, int bottom);
    bool isPainted() const { return dirtyTop_ < dirtyBottom_; }
    int dirtyTop() const { return dirtyTop_; }
    int dirtyBottom() const { return dirtyBottom_; }
    void clearPainted() { dirtyTop_ = dirtyBottom_ = 0; }

    std::unique_ptr<DeviceCopy> device;

private:
    void readBeside(std::vector<uint8_t> file);
    void forgetUndrawn();

    std::string path_;
    std::vector<uint8_t> pixels_;
    std::shared_ptr<struct Reading> reading_;  // under way, or waiting for its turn
    int width_ = 0, height_ = 0;
    int dirtyTop_ = 0, dirtyBottom_ = 0;
    bool broken_ = false;
};

}  // namespace engine
