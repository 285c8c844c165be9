#pragma once

#include <string_view>

#include "lessons/TutorialBase.h"

// Makes a lesson by the name that the tutorial table gives it; null for an unknown one.
class TutorialFactory {
public:
    static TutorialBase* create(std::string_view name);
};
