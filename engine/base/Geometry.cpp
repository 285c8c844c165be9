/*
 * Maps points, boxes and whole transforms by plain arithmetic on their fields, with no shared
 * state.
 */
#include "engine/base/Geometry.h"

#include <algorithm>
#include <cmath>
#include <limits>

namespace engine {

float Vec2::length() const {
    return std::sqrt(x * x + y * y);
}

Transform Transform::inverse() const {
    const float determinant = a * d - b * c;
    // With a, b, c, d zero and a finite far offset, finite points all land on one corner; an
    // infinite offset could breed NaN in later sums.
    if (determinant == 0) {
        const float far = std::numeric_limits<float>::max();
        return {0, 0, 0, 0, far, far};
    }
    const float k = 1 / determinant;
    return {d * k, -b * k, -c * k, a * k, (c * ty - d * tx) * k, (b * tx - a * ty) * k};
}

Rect Transform::apply(const Rect& box) const {
    const Vec2 corners[4] = {
        apply(Vec2{box.minX(), box.minY()}), apply(Vec2{box.maxX(), box.minY()}),
        apply(Vec2{box.minX(), box.maxY()}), apply(Vec2{box.maxX(), box.maxY()})};
    // Rotation or negative scale reorders corners, so both extremes are searched over all four and
    // the size can't turn negative.
    Vec2 low = corners[0], high = corners[0];
    for (Vec2 p : corners) {
        low = {std::min(low.x, p.x), std::min(low.y, p.y)};
        high = {std::max(high.x, p.x), std::max(high.y, p.y)};
    }
    return {low, Size{high.x - low.x, high.y - low.y}};
}

}  // namespace engine
