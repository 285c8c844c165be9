#pragma once

#include "engine/scene/Node.h"

namespace engine {
class Label;
class Skeleton;
}  // namespace engine

// How many taps in a row have hit, in the dungeon of rubies: a word that moves, and the number
// popping up below it. A miss takes the number away.
class ComboLabel : public engine::Node {
public:
    enum class ComboType { Normal = 1, Power = 2, Miss = 3 };
    static ComboLabel* create() { return engine::create<ComboLabel>(); }
    void onEnter() override;
    void setCombo(int count, ComboType type);

private:
    void createComboLabel();
    void setLabelAction(int count);

    engine::Skeleton* word_ = nullptr;  // children
    engine::Label* label_ = nullptr;
};
