#pragma once

#include <algorithm>
#include <bit>
#include <cstdint>
#include <cstring>
#include <utility>

// The digits of a `BigInteger`, eight in a segment, the lowest first. Up to 64 digits live inside
// the object, so the numbers of everyday play need no memory of their own.
//
// Two neighbours are worked on at once, as the halves of a 64-bit word. So the segment after an odd
// count is always 0, and inside the object all unused ones are.
class Segments {
    using Two = unsigned __int128;  // words

public:
    static constexpr uint32_t kInside = 8;

    Segments() = default;
    Segments(const Segments& other) { assign(other); }
    Segments(Segments&& other) noexcept { take(other); }
    ~Segments() { release(); }
    Segments& operator=(const Segments& other) {
        if (this != &other) assign(other);
        return *this;
    }
    Segments& operator=(Segments&& other) noexcept {
        if (this == &other) return *this;
        release();
        take(other);
        return *this;
    }

    uint32_t size() const { return size_; }
    bool empty() const { return size_ == 0; }
    bool isInside() const { return capacity_ == kInside; }
    int32_t* data() { return isInside() ? inside_ : heap_; }
    const int32_t* data() const { return isInside() ? inside_ : heap_; }
    int32_t& operator[](uint32_t i) { return data()[i]; }
    int32_t operator[](uint32_t i) const { return data()[i]; }
    int32_t back() const { return data()[size_ - 1]; }

    // Of the magnitudes: -1, 0 or 1.
    int compare(const Segments& other) const {
        if (size_ != other.size_) return size_ < other.size_ ? -1 : 1;
        for (uint32_t i = words(); i-- > 0;)
            if (const uint64_t a = word(i), b = other.word(i); a != b) return a < b ? -1 : 1;
        return 0;
    }

    void clear() { resize(0); }
    void push_back(int32_t segment) {
        resize(size_ + 1);
        data()[size_ - 1] = segment;
    }
    void resize(uint32_t size) {  // new ones are 0
        if (isInside() && size >= size_ && size <= kInside)
            size_ = size;  // they are
        else
            resizeLong(size);
    }
    void dropZeros() {  // at the top
        const int32_t* all = data();
        while (size_ > 0 && all[size_ - 1] == 0) --size_;
    }

    // --- two segments at once, as words ---

    static constexpr uint32_t kBase = 100000000;
    uint32_t words() const { return (size_ + 1) / 2; }
    uint64_t word(uint32_t i) const { return load(data(), i); }
    void setWord(uint32_t i, uint64_t both) { store(data(), i, both); }

    static uint64_t load(const int32_t* segments, uint32_t i) {
        uint64_t both;
        std::memcpy(&both, segments + 2 * i, sizeof both);
        return both;
    }
    static void store(int32_t* segments, uint32_t i, uint64_t both) {
        std::memcpy(segments + 2 * i, &both, sizeof both);
    }

    // Each takes the carry of the word below and leaves its own.
    static uint64_t sum(uint64_t a, uint64_t b, uint64_t& carry) {
        const Two both = Two(a + kToCarry) + b + carry;
        carry = static_cast<uint64_t>(both >> 64);
        return settle(static_cast<uint64_t>(both));
    }
    static uint64_t difference(uint64_t a, uint64_t b, uint64_t& borrow) {
        const Two both = Two(a) - b - borrow;
        borrow = static_cast<uint64_t>(both >> 64) & 1;
        return settle(static_cast<uint64_t>(both));
    }

    // Sum and difference of magnitudes of up to four segments, which is most of what play adds. The
    // target is fresh or one of the two. The difference tells whether `b` was the larger.
    static bool areShort(const Segments& a, const Segments& b) {
        return a.size_ <= 4 && b.size_ <= 4 && a.isInside() && b.isInside();
    }
    void setSum(const Segments& a, const Segments& b) {
        if (a.size_ <= 2 && b.size_ <= 2) {
            const uint64_t first = load(a.inside_, 0) + kToCarry, sum = first + load(b.inside_, 0);
            const uint64_t low = settle(sum), carry = sum < first;
            store(inside_, 0, low);
            store(inside_, 1, carry);
            size_ = carry ? 3 : (low != 0) + (low >> 32 != 0);
            return;
        }
        const Two first = a.inside(kToCarry), sum = first + b.inside();
        setShort(sum);
        if (sum < first) {
            inside_[4] = 1;
            size_ = 5;
        }
    }
    // Up to what fits inside; false when the sum has a digit more than that.
    bool setSumInside(const Segments& a, const Segments& b) {
        const uint32_t size = std::max(a.size_, b.size_);
        uint64_t carry = 0;
        for (uint32_t i = 0; i < kInside / 2; ++i)
            store(inside_, i, sum(load(a.inside_, i), load(b.inside_, i), carry));
        size_ = size < kInside && inside_[size] != 0 ? size + 1 : size;
        return carry == 0;
    }
    bool setDifference(const Segments& a, const Segments& b) {
        const Two first = a.inside(), second = b.inside();
        const bool isNegative = first < second;
        setShort(isNegative ? second - first : first - second);
        return isNegative;
    }

private:
    static_assert(std::endian::native == std::endian::little, "halves of a word are neighbours");

    // Binary sums carry from one half of a word to the next at 2^32. With this added first, they
    // carry at the base.
    static constexpr uint64_t kToCarry = ((uint64_t{1} << 32) - kBase) * 0x100000001;
    // A half that did not carry still holds what was added; one that borrowed holds as much too
    // much. Either shows in its top bit.
    static uint64_t settle(uint64_t sum) {
        return sum - ((sum >> 31) & 0x100000001) * ((uint64_t{1} << 32) - kBase);
    }

    // The lowest two words.
    Two inside(uint64_t more = 0) const {
        return (Two(load(inside_, 1) + more) << 64) | (load(inside_, 0) + more);
    }
    void setShort(Two sum) {
        const uint64_t low = settle(static_cast<uint64_t>(sum)),
                       high = settle(static_cast<uint64_t>(sum >> 64));
        store(inside_, 0, low);
        store(inside_, 1, high);
        size_ = high ? 3 + (high >> 32 != 0) : (low != 0) + (low >> 32 != 0);
    }
    void assign(const Segments& other) {
        if (isInside() && other.isInside()) {
            std::memcpy(inside_, other.inside_, sizeof inside_);
            size_ = other.size_;
        } else {
            assignLong(other);
        }
    }
    void take(Segments& other) noexcept {
        size_ = other.size_;
        capacity_ = other.capacity_;
        std::memcpy(inside_, other.inside_, sizeof inside_);  // or the place on the heap
        other.size_ = 0;
        other.capacity_ = kInside;
        std::memset(other.inside_, 0, sizeof other.inside_);
    }
    void release() {
        if (!isInside()) delete[] heap_;
    }
    void assignLong(const Segments& other);
    void resizeLong(uint32_t size);
    void grow(uint32_t size);

    uint32_t size_ = 0, capacity_ = kInside;  // a capacity is even
    union {
        int32_t inside_[kInside] = {};
        int32_t* heap_;
    };
};
