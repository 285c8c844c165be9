#pragma once

#include <bit>
#include <cstddef>
#include <cstdint>
#include <cstring>
#include <string>
#include <type_traits>
#include <vector>

// Plain values as bytes and back, in either byte order. Nothing stands between the values: who
// reads has to know what was written.
namespace Torvo {

// Which byte comes first. Any other number counts as `Most`.
enum Endian { Least = 0, Most = 1 };

class IBuffer {
public:
    virtual void writeRaw(const char* from, unsigned long count) = 0;
    virtual void readRaw(char* to, unsigned long count) = 0;
    virtual unsigned long size() const = 0;
    virtual const char* data() const = 0;
    virtual void eraseNBytes(unsigned long count) = 0;
    virtual void clear() = 0;
    virtual void setContent(const char* from, unsigned long count) = 0;
    virtual void writeHeader(const char* from, unsigned long count) = 0;
    virtual std::string debug(unsigned char columns) const = 0;
    virtual ~IBuffer() = default;
};

// Grows at its end and is read from its front. What was read goes in batches.
class Buffer : public IBuffer {
public:
    Buffer(const char* from, unsigned long count) { setContent(from, count); }

    void writeRaw(const char* from, unsigned long count) override;
    // Beyond the end it reads zeros.
    void readRaw(char* to, unsigned long count) override;
    unsigned long size() const override { return bytes_.size() - offset_; }  // not yet read
    const char* data() const override { return bytes_.data() + offset_; }
    void eraseNBytes(unsigned long count) override;
    void clear() override;
    void setContent(const char* from, unsigned long count) override;
    // In front of everything, and already counted as read.
    void writeHeader(const char* from, unsigned long count) override;
    // What is not yet read, in hexadecimal; 0 columns make a single row.
    std::string debug(unsigned char columns) const override;

private:
    std::vector<char> bytes_;
    std::size_t offset_ = 0;
};

class Stream {
public:
    explicit Stream(IBuffer& buffer) : Stream(buffer, globalEndian) {}
    Stream(IBuffer& buffer, Endian order) : buffer_(buffer), order_(order) {}

    Endian getLocalEndian() const { return order_; }
    // Of streams made from now on.
    static void setGlobalEndian(Endian order) { globalEndian = order; }
    static Endian getGlobalEndian() { return globalEndian; }

    Stream& writeRaw(const char* from, unsigned count);
    Stream& readRaw(char* to, unsigned count);
    void writeHeader(const char* from, unsigned long count);
    // Puts the number of bytes in front of them.
    void close();

    template <class T, class = std::enable_if_t<std::is_arithmetic_v<T>>>
    Stream& operator>>(T& value) {
        char bytes[kSize<T>];
        readRaw(bytes, kSize<T>);
        turn(bytes, kSize<T>);
        if constexpr (std::is_same_v<T, bool>)
            value = bytes[0] != 0;
        else if constexpr (std::is_same_v<T, long double>)
            value = fromQuad(bytes);
        else
            std::memcpy(&value, bytes, sizeof value);
        return *this;
    }
    std::string readText();
    template <class T>
    Stream& write(T value) {
        char bytes[kSize<T>];
        if constexpr (std::is_same_v<T, long double>)
            toQuad(value, bytes);
        else
            std::memcpy(bytes, &value, sizeof value);
        turn(bytes, kSize<T>);
        return writeRaw(bytes, kSize<T>);
    }

    static Endian globalEndian;

private:
    static_assert(std::endian::native == std::endian::little);
    template <class T>
    static constexpr unsigned kSize = std::is_same_v<T, long double> ? 16 : sizeof(T);

    void turn(char* bytes, unsigned count) const;  // between memory and the stream's order
    // A long double has another form on each kind of processor; the stream's has 128 bits.
    static void toQuad(long double value, char* bytes);
    static long double fromQuad(const char* bytes);

    IBuffer& buffer_;
    Endian order_;
};

template <class T, class = std::enable_if_t<std::is_arithmetic_v<T>>>
Stream& operator<<(Stream& stream, T value) {
    return stream.write(value);
}

// Texts have their length with the closing zero in front, as 32 bits, and end at their first zero.
Stream& operator<<(Stream& stream, const char* text);
Stream& operator<<(Stream& stream, const std::string& text);
Stream& operator>>(Stream& stream, char*& text);  // the caller's, from new[]
Stream& operator>>(Stream& stream, std::string& text);

}  // namespace Torvo
