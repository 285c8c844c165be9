#include "engine/actions/Action.h"

#include <algorithm>

#include "engine/scene/Node.h"

namespace engine {

void Action::start(Node* target) {
    target_ = target;
    elapsed_ = 0;
}

void Action::stop() {
    target_ = nullptr;
}

bool Action::isDone() const {
    return elapsed_ >= duration_;
}

void Action::step(float dt) {
    const double now = elapsed_ + dt;
    const bool last = now + kHair >= duration_;
    seek(last ? std::max<double>(now, duration_) : now, last);
}

void Action::seek(double time, bool last) {
    elapsed_ = time;
    update(last || duration_ <= 0 ? 1 : static_cast<float>(time / duration_));
}

Action* Action::reverse() const {
    return nullptr;
}

}  // namespace engine
