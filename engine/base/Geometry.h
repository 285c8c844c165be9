#pragma once

#include <cstdint>

// Points, sizes, boxes and colours. Units are points; the origin is at the bottom left, y goes up.
namespace engine {

struct Vec2 {
    float x = 0, y = 0;

    constexpr Vec2() = default;
    constexpr Vec2(float x_, float y_) : x(x_), y(y_) {}
    constexpr Vec2 operator+(Vec2 o) const { return {x + o.x, y + o.y}; }
    constexpr Vec2 operator-(Vec2 o) const { return {x - o.x, y - o.y}; }
    constexpr Vec2 operator-() const { return {-x, -y}; }
    constexpr Vec2 operator*(float f) const { return {x * f, y * f}; }
    constexpr Vec2& operator+=(Vec2 o) { return *this = *this + o; }
    constexpr Vec2& operator-=(Vec2 o) { return *this = *this - o; }
    constexpr bool operator==(const Vec2&) const = default;
    float length() const;
    float distance(Vec2 other) const { return (*this - other).length(); }

    static const Vec2 ZERO;
};

struct Size {
    float width = 0, height = 0;

    constexpr Size() = default;
    constexpr Size(float width_, float height_) : width(width_), height(height_) {}
    constexpr bool operator==(const Size&) const = default;

    static const Size ZERO;
};

struct Rect {
    Vec2 origin;
    Size size;

    constexpr Rect() = default;
    constexpr Rect(float x, float y, float width, float height)
        : origin(x, y), size(width, height) {}
    constexpr Rect(Vec2 origin_, Size size_) : origin(origin_), size(size_) {}
    constexpr float minX() const { return origin.x; }
    constexpr float minY() const { return origin.y; }
    constexpr float maxX() const { return origin.x + size.width; }
    constexpr float maxY() const { return origin.y + size.height; }
    constexpr bool operator==(const Rect&) const = default;
    // Edges belong to the box: a point on one is inside, boxes that touch intersect.
    constexpr bool contains(Vec2 p) const {
        return p.x >= minX() && p.x <= maxX() && p.y >= minY() && p.y <= maxY();
    }
    constexpr bool intersects(const Rect& o) const {
        return !(maxX() < o.minX() || o.maxX() < minX() || maxY() < o.minY() || o.maxY() < minY());
    }
};

inline constexpr Vec2 Vec2::ZERO{};
inline constexpr Size Size::ZERO{};

struct Color3 {
    uint8_t r = 255, g = 255, b = 255;
    constexpr bool operator==(const Color3&) const = default;
};

struct Color4 {
    uint8_t r = 255, g = 255, b = 255, a = 255;
    constexpr Color4() = default;
    constexpr Color4(uint8_t r_, uint8_t g_, uint8_t b_, uint8_t a_ = 255)
        : r(r_), g(g_), b(b_), a(a_) {}
    constexpr Color4(Color3 c, uint8_t a_ = 255) : r(c.r), g(c.g), b(c.b), a(a_) {}
    constexpr bool operator==(const Color4&) const = default;
};

// A flat (two-dimensional) transform: x' = a*x + c*y + tx, y' = b*x + d*y + ty.
struct Transform {
    float a = 1, b = 0, c = 0, d = 1, tx = 0, ty = 0;

    static Transform translation(Vec2 by) { return {1, 0, 0, 1, by.x, by.y}; }
    constexpr Vec2 apply(Vec2 p) const { return {a * p.x + c * p.y + tx, b * p.x + d * p.y + ty}; }
    // First `inner`, then this.
    constexpr Transform operator*(const Transform& i) const {
        return {a * i.a + c * i.b,        b * i.a + d * i.b,  //
                a * i.c + c * i.d,        b * i.c + d * i.d,  //
                a * i.tx + c * i.ty + tx, b * i.tx + d * i.ty + ty};
    }
    // The way back; of a flattened transform (scale 0), one that sends every point to infinity.
    Transform inverse() const;
    // The smallest upright box around the transformed box.
    Rect apply(const Rect& box) const;
};

}  // namespace engine
