#pragma once

#include <string>
#include <string_view>

#include "engine/skeleton/Skeleton.h"

// Figures that a run waits for. What is missing, a figure or one of its animations, is over at once
// (the log tells which), so that no run waits for a picture.
namespace mode_figures {

// Null when its directory is missing.
engine::Skeleton* add(engine::Node* parent, const char* directory, engine::Vec2 place, int z = 0);
void loop(engine::Skeleton* figure, std::string_view animation);
// Once; then `done`, unless something else was played meanwhile.
template <class Done>
void play(engine::Skeleton* figure, std::string_view animation, Done done) {
    if (figure) {
        figure->setCompleteListener([done](int, const std::string&) { done(); });
        if (figure->setAnimation(0, animation, false)) return;
        figure->setCompleteListener({});
    }
    done();
}
inline void play(engine::Skeleton* figure, std::string_view animation) {
    play(figure, animation, [] {});
}

}  // namespace mode_figures
