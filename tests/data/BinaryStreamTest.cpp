/*
 * Tests writing values into a Buffer through a Stream and reading them back, in both byte orders.
 * Writing appends and reading consumes, so a buffer is empty once everything was read. Some tests
 * look at the bytes themselves, because a mistake made alike in writing and reading would cancel
 * out in a round trip. The default byte order is shared by the whole program, and the test that
 * changes it has to put it back.
 */
#include "data/BinaryStream.h"

#include <gtest/gtest.h>

#include <limits>

using Torvo::Buffer;
using Torvo::Stream;

namespace {

// debug(0) writes the bytes in hex on a single line; another number breaks the line after so many
// bytes.
template <class T>
std::string bytesOf(T value, Torvo::Endian order) {
    Buffer buffer("", 0);
    Stream stream(buffer, order);
    stream << value;
    return buffer.debug(0);
}

// The empty buffer at the end shows that reading takes exactly as many bytes as writing added.
template <class T>
void goesAndComesBack(T value) {
    for (const Torvo::Endian order : {Torvo::Least, Torvo::Most}) {
        Buffer buffer("", 0);
        Stream stream(buffer, order);
        stream << value;
        T read{};
        stream >> read;
        EXPECT_EQ(read, value);
        EXPECT_EQ(buffer.size(), 0u);
    }
}

}  // namespace

TEST(BinaryStream, WritesInItsOrder) {
    EXPECT_EQ(bytesOf(0x01020304, Torvo::Most), "01 02 03 04");
    EXPECT_EQ(bytesOf(0x01020304, Torvo::Least), "04 03 02 01");
    EXPECT_EQ(bytesOf(true, Torvo::Most), "01");
    EXPECT_EQ(bytesOf(short{-2}, Torvo::Most), "ff fe");
    EXPECT_EQ(bytesOf(1.0f, Torvo::Most), "3f 80 00 00");
    EXPECT_EQ(bytesOf(-2.0, Torvo::Most), "c0 00 00 00 00 00 00 00");
    EXPECT_EQ(bytesOf(1.0L, Torvo::Most), "3f ff 00 00 00 00 00 00 00 00 00 00 00 00 00 00");
    // A text is led by its length in four bytes, which follow the byte order, too. The length
    // counts the closing 0: "abc" has 4. A std::string is cut at its first 0, so "a\0b" goes as
    // "a" with length 2.
    EXPECT_EQ(bytesOf("abc", Torvo::Most), "00 00 00 04 61 62 63 00");
    EXPECT_EQ(bytesOf(std::string("a\0b", 3), Torvo::Least), "02 00 00 00 61 00");
}

TEST(BinaryStream, ReadsWhatWasWritten) {
    goesAndComesBack(static_cast<signed char>(-5));
    goesAndComesBack(std::numeric_limits<unsigned short>::max());
    goesAndComesBack(std::numeric_limits<int>::min());
    goesAndComesBack(std::numeric_limits<unsigned long>::max());
    goesAndComesBack(-0.1f);
    goesAndComesBack(1e300);
    goesAndComesBack(-0.1L);
    goesAndComesBack(std::string("Grüße"));

    Buffer buffer("\x07", 1);
    bool isTrue = false;
    Stream(buffer) >> isTrue;
    EXPECT_TRUE(isTrue) << "any byte but 0";
}

TEST(BinaryStream, NewStreamsTakeTheGlobalOrder) {
    Buffer buffer("", 0);
    // Has taken the order when it was made, so the change below must not reach it.
    const Stream before(buffer);
    Stream::setGlobalEndian(Torvo::Least);
    EXPECT_EQ(Stream(buffer).getLocalEndian(), Torvo::Least);
    EXPECT_EQ(before.getLocalEndian(), Torvo::Most);
    // Later streams that name no order would otherwise write the least byte first.
    Stream::setGlobalEndian(Torvo::Most);
}

TEST(BinaryStream, ClosesWithItsSizeInFront) {
    Buffer buffer("", 0);
    Stream stream(buffer, Torvo::Most);
    stream << 1 << 2;
    stream.close();
    EXPECT_EQ(buffer.size(), 8u);
    // close() puts eight bytes in front of data() that size() doesn't count. Reading afterwards
    // still begins with the content.
    EXPECT_EQ(std::string(buffer.data() - 8, 8), std::string("\0\0\0\0\0\0\0\x08", 8));
    int one = 0;
    stream >> one;
    EXPECT_EQ(one, 1);
}

TEST(BinaryStream, DropsWhatWasReadInBatches) {
    Buffer buffer("0123456789", 10);
    // Bytes that were read are first only skipped. Once half of them are gone, here 5 of 10, the
    // rest moves to the front, so a pointer from data() holds only until the next read.
    const char* const first = buffer.data();
    char read[6];
    buffer.readRaw(read, 4);
    EXPECT_EQ(buffer.size(), 6u);
    EXPECT_EQ(buffer.data(), first + 4);
    buffer.readRaw(read, 1);
    EXPECT_EQ(buffer.size(), 5u);
    EXPECT_EQ(buffer.data(), first) << "half was read: the rest moves down";
    EXPECT_EQ(std::string(buffer.data(), buffer.size()), "56789");
    EXPECT_EQ(buffer.debug(2), "35 36\n37 38\n39");
}

TEST(BinaryStream, EndsAtItsEnd) {
    Buffer buffer("\x01\x02", 2);
    Stream stream(buffer, Torvo::Most);
    int value = 0;
    stream >> value;
    // Missing bytes count as 0: 01 02 gives 01 02 00 00.
    EXPECT_EQ(value, 0x01020000);
    EXPECT_EQ(buffer.size(), 0u);

    // A text that says it is longer than everything there is.
    buffer.setContent(
        "\xff\xff\xff\xff"
        "ab",
        6);
    // The length is cut to the two bytes that are left. The stream allocates the text with new[],
    // and the caller has to delete it.
    char* text = nullptr;
    stream >> text;
    EXPECT_STREQ(text, "ab");
    delete[] text;
}
