/*
 * Keeps bytes in one vector as a queue and turns texts and long doubles into bytes and back.
 * Writing appends at the end; reading copies from the offset and then moves it forward. A stream
 * holds only a reference to its buffer, which has to outlive it. The length that close puts in
 * front covers what is unread at that moment, so it comes after the last write.
 */
#include "data/BinaryStream.h"

#include <algorithm>

namespace Torvo {

// --- the buffer ---

void Buffer::writeRaw(const char* from, unsigned long count) {
    bytes_.insert(bytes_.end(), from, from + count);
}

void Buffer::readRaw(char* to, unsigned long count) {
    const unsigned long there = std::min(count, size());
    // Copying comes before the erase, which may move the remaining bytes.
    std::copy_n(data(), there, to);
    std::fill(to + there, to + count, '\0');
    eraseNBytes(there);
}

void Buffer::eraseNBytes(unsigned long count) {
    offset_ += std::min(count, size());
    // Waiting until half is read keeps small reads from shifting the vector each time: of 10
    // bytes, reading 4 moves only the offset, and one more drops all 5.
    if (offset_ < bytes_.size() / 2) return;
    bytes_.erase(bytes_.begin(), bytes_.begin() + static_cast<std::ptrdiff_t>(offset_));
    offset_ = 0;
}

void Buffer::clear() {
    bytes_.clear();
    offset_ = 0;
}

void Buffer::setContent(const char* from, unsigned long count) {
    clear();
    writeRaw(from, count);
}

void Buffer::writeHeader(const char* from, unsigned long count) {
    bytes_.insert(bytes_.begin(), from, from + count);
    // Keeps size() and data() on the same unread bytes as before.
    offset_ += count;
}

std::string Buffer::debug(unsigned char columns) const {
    static constexpr char kDigits[] = "0123456789abcdef";
    std::string text;
    for (unsigned long i = 0; i < size(); ++i) {
        if (i > 0) text += columns > 0 && i % columns == 0 ? '\n' : ' ';
        const auto byte = static_cast<unsigned char>(data()[i]);
        text += kDigits[byte >> 4];
        text += kDigits[byte & 15];
    }
    return text;
}

// --- the stream ---

Endian Stream::globalEndian = Most;

Stream& Stream::writeRaw(const char* from, unsigned count) {
    buffer_.writeRaw(from, count);
    return *this;
}
Stream& Stream::readRaw(char* to, unsigned count) {
    buffer_.readRaw(to, count);
    return *this;
}
void Stream::writeHeader(const char* from, unsigned long count) {
    buffer_.writeHeader(from, count);
}

void Stream::close() {
    const uint64_t size = buffer_.size();
    char bytes[sizeof size];
    std::memcpy(bytes, &size, sizeof size);
    turn(bytes, sizeof size);
    writeHeader(bytes, sizeof size);
}

void Stream::turn(char* bytes, unsigned count) const {
    // Memory is little-endian, so only `Least` needs no reversal. Reversing twice restores the
    // bytes, hence one method serves both directions.
    if (order_ != Least) std::reverse(bytes, bytes + count);
}

#if __LDBL_MANT_DIG__ == 113
using Quad = long double;
#else
using Quad = __float128;
#endif

void Stream::toQuad(long double value, char* bytes) {
    const Quad quad = value;
    std::memcpy(bytes, &quad, sizeof quad);
}
long double Stream::fromQuad(const char* bytes) {
    Quad quad;
    std::memcpy(&quad, bytes, sizeof quad);
    return static_cast<long double>(quad);
}

// --- texts ---

Stream& operator<<(Stream& stream, const char* text) {
    // "abc" is sent as length 4, then its three letters and the zero. The pointer must not be
    // null.
    const auto length = static_cast<uint32_t>(std::strlen(text) + 1);
    return (stream << length).writeRaw(text, length);
}
Stream& operator<<(Stream& stream, const std::string& text) {
    return stream << text.c_str();
}

// A length beyond what there is counts as the rest.
std::string Stream::readText() {
    uint32_t length = 0;
    *this >> length;
    // The cap keeps a damaged length from reserving gigabytes.
    std::string text(std::min<unsigned long>(length, buffer_.size()), '\0');
    readRaw(text.data(), static_cast<unsigned>(text.size()));
    text.resize(std::strlen(text.c_str()));
    return text;
}

Stream& operator>>(Stream& stream, std::string& text) {
    text = stream.readText();
    return stream;
}
Stream& operator>>(Stream& stream, char*& text) {
    const std::string read = stream.readText();
    text = new char[read.size() + 1];
    std::memcpy(text, read.c_str(), read.size() + 1);
    return stream;
}

}  // namespace Torvo
