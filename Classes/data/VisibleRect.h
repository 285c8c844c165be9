/*
 * Works out points of the visible screen area from the Director's origin and size. The named
 * points are fractions of that rectangle, resolved by `at`. Nothing is cached, so a change in the
 * Director shows in the next call.
 */
#pragma once

#include "engine/app/Director.h"

// Places on the visible part of the screen. `width` and `height` are the right and the top edge.
class VisibleRect {
public:
    static engine::Rect getVisibleRect() {
        const auto& director = engine::Director::instance();
        return {director.visibleOrigin(), director.visibleSize()};
    }
    static engine::Vec2 left() { return at(0, 0.5f); }
    static engine::Vec2 right() { return at(1, 0.5f); }
    static engine::Vec2 top() { return at(0.5f, 1); }
    static engine::Vec2 bottom() { return at(0.5f, 0); }
    static engine::Vec2 center() { return at(0.5f, 0.5f); }
    static engine::Vec2 leftTop() { return at(0, 1); }
    static engine::Vec2 rightTop() { return at(1, 1); }
    static engine::Vec2 leftBottom() { return at(0, 0); }
    static engine::Vec2 rightBottom() { return at(1, 0); }
    static float width() { return getVisibleRect().maxX(); }
    static float height() { return getVisibleRect().maxY(); }

private:
    // Takes fractions from the left and from the bottom. With origin (20, 0) and size 700 x 1200,
    // `top` asks for (0.5, 1) and gets (370, 1200).
    static engine::Vec2 at(float x, float y) {
        const engine::Rect rect = getVisibleRect();
        return {rect.origin.x + rect.size.width * x, rect.origin.y + rect.size.height * y};
    }
};
