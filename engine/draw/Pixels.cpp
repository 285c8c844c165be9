/*
 * Loads pictures in two steps: a PNG is first checked and measured, and its pixels are decoded
 * later, by a worker thread or by whoever asks first. Other kinds are decoded at once, since that
 * is how their size is found. A Reading carries the job between a texture and the workers; its
 * state and the queue are guarded by one lock, while the slow decoding runs outside it. Pixels
 * that came from a file can be dropped and read again, painted ones can't.
 */
#include "engine/draw/Pixels.h"

#include <SDL_image.h>
#include <zlib.h>

#include <condition_variable>
#include <cstring>
#include <deque>
#include <mutex>
#include <system_error>
#include <thread>

#include "engine/app/Scheduler.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {
namespace {

constexpr int kLargestSide = 8192;
constexpr uint8_t kPngStart[8] = {0x89, 'P', 'N', 'G', '\r', '\n', 0x1a, '\n'};

// Each byte is widened before the shift, as a high first byte would overflow an int. The bytes 0,
// 0, 1, 0 give 256.
uint32_t bigEndian(const uint8_t* bytes) {
    return uint32_t{bytes[0]} << 24 | uint32_t{bytes[1]} << 16 | uint32_t{bytes[2]} << 8 | bytes[3];
}

// Walks the file's parts: each whole and with its right sum, the last one the end mark. Says what
// is wrong, or null.
const char* checkPng(const std::vector<uint8_t>& file, int& width, int& height) {
    // The caller must have seen the eight starting bytes, or file.size() - at would wrap round.
    size_t at = sizeof(kPngStart);
    bool first = true, hasPixels = false;
    // A part has 12 bytes besides its data: four each for length, type and sum.
    while (file.size() - at >= 12) {
        const uint8_t* part = file.data() + at;
        const uint32_t length = bigEndian(part);
        // Subtracting on this side can't wrap, because the loop has made sure of 12 bytes. Adding
        // 12 to a huge length could.
        if (length > file.size() - at - 12) return "is cut off";
        // The sum covers type and data but not the length, hence length + 4 from part + 4.
        if (crc32(0, part + 4, length + 4) != bigEndian(part + 8 + length)) return "is damaged";
        if (first) {
            // The 13 bytes make it certain that width and height can be read below.
            if (std::memcmp(part + 4, "IHDR", 4) != 0 || length != 13) return "is no picture";
            const uint32_t w = bigEndian(part + 8), h = bigEndian(part + 12);
            if (w < 1 || h < 1 || w > kLargestSide || h > kLargestSide) return "has no usable size";
            width = static_cast<int>(w), height = static_cast<int>(h);
            first = false;
        }
        if (std::memcmp(part + 4, "IDAT", 4) == 0) hasPixels = true;
        if (std::memcmp(part + 4, "IEND", 4) == 0) return hasPixels ? nullptr : "has no pixels";
        // The first part starts at 8 and has 13 bytes of data, so the next one is at 8 + 25 = 33.
        at += 12 + length;
    }
    return "is cut off";
}

// The picture as rows of four bytes a pixel; empty when it can't be read.
std::vector<uint8_t> decode(const std::vector<uint8_t>& file, int& width, int& height) {
    std::vector<uint8_t> pixels;
    // The 1 makes SDL_image close the stream, also when loading fails.
    SDL_Surface* read =
        IMG_Load_RW(SDL_RWFromConstMem(file.data(), static_cast<int>(file.size())), 1);
    if (!read) return pixels;
    // This format has the bytes in the order red, green, blue, alpha on every machine.
    SDL_Surface* surface = SDL_ConvertSurfaceFormat(read, SDL_PIXELFORMAT_RGBA32, 0);
    SDL_FreeSurface(read);
    if (!surface) return pixels;
    width = surface->w, height = surface->h;
    if (width > 0 && height > 0 && width <= kLargestSide && height <= kLargestSide) {
        pixels.resize(size_t{4} * width * height);
        for (int y = 0; y < height; ++y) {
            // Rows may be padded, so each start is found by the pitch and not by the width.
            const auto* from =
                static_cast<const uint8_t*>(surface->pixels) + size_t(y) * surface->pitch;
            uint8_t* to = pixels.data() + size_t{4} * width * y;
            for (int x = 0; x < width; ++x, from += 4, to += 4) {
                const int alpha = from[3];
                // Multiplies by alpha and rounds to the nearest: 200 at alpha 128 is (25600 + 127)
                // / 255 = 100.
                for (int i = 0; i < 3; ++i) to[i] = uint8_t((from[i] * alpha + 127) / 255);
                to[3] = uint8_t(alpha);
            }
        }
    }
    SDL_FreeSurface(surface);
    return pixels;
}

// While this is false, loading a PNG checks it and starts no thread.
bool screenExpected = false;

}  // namespace

// A picture on its way from the file to pixels.
struct Reading {
    std::string path;
    int width, height;               // as it was loaded
    std::vector<uint8_t> file = {};  // its bytes, if they are at hand
    std::vector<uint8_t> pixels = {};
    // Read and changed under the readers' lock. The other fields belong to whoever does the
    // reading: a worker once it is UnderWay, or the caller who took it from the queue.
    enum { Waiting, UnderWay, Done } state = Waiting;

    void read() {
        if (file.empty()) file = files::readBytes(path);
        int w = 0, h = 0;
        pixels = decode(file, w, h);
        // The texture's size is fixed since loading, so a file that has changed its size meanwhile
        // counts as unreadable.
        if (w != width || h != height) pixels.clear();
        if (pixels.empty())
            log::error("The picture %s can't be read: %s", path.c_str(), IMG_GetError());
        // Swapping gives the memory back; clear() would keep it.
        std::vector<uint8_t>().swap(file);
    }
};

namespace {

// Two threads that read pictures beside the game. With one each, what they free would stay in as many
// heaps.
class Readers {
public:
    // False without a thread to spare: then the picture is read when it is drawn.
    bool begin(const std::shared_ptr<Reading>& reading) {
        std::lock_guard guard(lock_);
        // The first two readings start a thread each. If the second thread can't be had, one is
        // enough; without the first the caller is told.
        if (threads_ < 2) try {
                std::thread([this] { work(); }).detach();
                ++threads_;
            } catch (const std::system_error&) {
                if (threads_ == 0) return false;
            }
        queue_.push_back(reading);
        // Workers and those waiting in end() share this condition. Waking just one could wake the
        // wrong one.
        changed_.notify_all();
        return true;
    }

    // What somebody waits for is read before the rest.
    bool isDone(const std::shared_ptr<Reading>& reading) {
        std::lock_guard guard(lock_);
        // Waiting means that it is in the queue, as both change under the lock, so the search
        // finds it. Asking for C in A, B, C gives C, A, B.
        if (reading->state == Reading::Waiting) {
            const auto place = std::find(queue_.begin(), queue_.end(), reading);
            std::rotate(queue_.begin(), place, place + 1);
        }
        return reading->state == Reading::Done;
    }

    // What nobody has begun is the caller's to read, if he wants it still.
    std::vector<uint8_t> end(const std::shared_ptr<Reading>& reading, bool isWanted) {
        std::unique_lock guard(lock_);
        // Taken out of the queue, the reading is the caller's alone, and the lock can go while he
        // decodes.
        if (reading->state == Reading::Waiting) {
            queue_.erase(std::find(queue_.begin(), queue_.end(), reading));
            guard.unlock();
            if (isWanted) reading->read();
            return std::move(reading->pixels);
        }
        // Once a worker has begun, the caller waits for it to finish, even if the pixels aren't
        // wanted.
        changed_.wait(guard, [&] { return reading->state == Reading::Done; });
        return std::move(reading->pixels);
    }

private:
    // Holds the lock except while reading.
    [[noreturn]] void work() {
        std::unique_lock guard(lock_);
        while (true) {
            changed_.wait(guard, [this] { return !queue_.empty(); });
            const std::shared_ptr<Reading> reading = std::move(queue_.front());
            queue_.pop_front();
            // Set before the lock goes, so that end() doesn't look in the queue for a reading that
            // has left it.
            reading->state = Reading::UnderWay;
            guard.unlock();
            reading->read();
            guard.lock();
            reading->state = Reading::Done;
            changed_.notify_all();
        }
    }

    std::mutex lock_;
    std::condition_variable changed_;
    std::deque<std::shared_ptr<Reading>> queue_;
    int threads_ = 0;
};

Readers& readers() {
    // Never deleted: the detached threads still use its lock and condition while the program ends.
    static auto* readers = new Readers;  // its threads outlive the game
    return *readers;
}

}  // namespace

void PixelTexture::expectScreen() {
    if (!std::exchange(screenExpected, true)) IMG_Init(IMG_INIT_PNG);  // before a worker needs it
}

PixelTexture* PixelTexture::fromFile(std::string_view path) {
    std::vector<uint8_t> file = files::readBytes(path);
    const std::string name(path);
    if (file.empty()) {
        log::error("The picture %s is missing", name.c_str());
        return nullptr;
    }
    int width = 0, height = 0;
    std::vector<uint8_t> pixels;
    // A PNG leaves `pixels` empty here, which further down tells that its reading is still to
    // come.
    if (file.size() > sizeof(kPngStart) && std::equal(kPngStart, kPngStart + 8, file.begin())) {
        if (const char* fault = checkPng(file, width, height)) {
            log::error("The picture %s %s", name.c_str(), fault);
            return nullptr;
        }
    } else {
        pixels = decode(file, width, height);
        if (pixels.empty()) {
            log::error("The picture %s is of no known kind: %s", name.c_str(), IMG_GetError());
            return nullptr;
        }
    }
    auto* texture = create<PixelTexture>(width, height);
    texture->path_ = files::fullPath(path);
    texture->pixels_ = std::move(pixels);
    // Hands over the bytes already in memory, so the worker needn't read the file again.
    if (screenExpected && texture->pixels_.empty()) texture->readBeside(std::move(file));
    return texture;
}

PixelTexture::~PixelTexture() {
    // Takes the reading off the queue, or waits for the worker that is busy with it.
    if (reading_) readers().end(reading_, false);
}

void PixelTexture::readBeside(std::vector<uint8_t> file) {
    reading_ = std::make_shared<Reading>(Reading{path_, width_, height_, std::move(file)});
    // Without a thread, reading_ is empty and pixels() reads on the spot.
    if (!readers().begin(reading_)) reading_ = nullptr;
    // The weak reference lets the texture go before the time is up.
    Scheduler::instance().postAfter(5, [weak = Weak(this)] {
        if (weak) weak->forgetUndrawn();
    });
}

void PixelTexture::forgetUndrawn() {
    // A canvas has made its copy, so the texture has been drawn and stays.
    if (device) return;
    if (reading_) readers().end(std::exchange(reading_, nullptr), false);
    releasePixels();
}

PixelTexture* PixelTexture::blank(int width, int height) {
    auto* texture = create<PixelTexture>(width, height);
    // New elements are zero, which is transparent.
    texture->pixels_.resize(size_t{4} * width * height);
    return texture;
}

bool PixelTexture::init(int width, int height) {
    width_ = width, height_ = height;
    return true;
}

bool PixelTexture::isRead() {
    // A broken picture counts as read, or its canvas would ask for ever.
    if (!pixels_.empty() || broken_) return true;
    if (reading_) return readers().isDone(reading_);
    readBeside({});
    // True when no thread could be had: the caller may then go on to pixels(), which does the work
    // itself.
    return !reading_;
}

const uint8_t* PixelTexture::pixels() {
    if (pixels_.empty() && !broken_) {
        // Takes over a reading that has begun or waits its turn, and otherwise reads here and now.
        if (reading_) {
            pixels_ = readers().end(std::exchange(reading_, nullptr), true);
        } else {
            Reading reading{path_, width_, height_};
            reading.read();
            pixels_ = std::move(reading.pixels);
        }
        // Remembered, so that a broken file isn't tried again at each draw.
        broken_ = pixels_.empty();
    }
    return pixels_.empty() ? nullptr : pixels_.data();
}

void PixelTexture::releasePixels() {
    // Without a path there is nothing to read them from again, so painted pages keep their pixels.
    if (!path_.empty()) std::vector<uint8_t>().swap(pixels_);
}

uint8_t* PixelTexture::paint(int top, int bottom) {
    // Joins the rows into one span: 10 to 20 and then 40 to 50 become 10 to 50. The pointer
    // returned is to the first row of the whole picture, not to `top`.
    if (isPainted()) {
        dirtyTop_ = std::min(dirtyTop_, top);
        dirtyBottom_ = std::max(dirtyBottom_, bottom);
    } else {
        dirtyTop_ = top, dirtyBottom_ = bottom;
    }
    return pixels_.data();
}

}  // namespace engine
