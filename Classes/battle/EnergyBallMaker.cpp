/*
 * Sends a pooled ball off from a given place, with the index of a randomly picked usable button as
 * its tag.
 */
#include "battle/EnergyBallMaker.h"

#include "battle/GameObjectCache.h"
#include "engine/base/Random.h"

void EnergyBallMaker::setActiveSkillButtonList(const std::vector<engine::Node*>& buttons) {
    buttons_.assign(buttons.begin(), buttons.end());
}

void EnergyBallMaker::spawn(engine::Vec2 position) {
    // Holds indexes into the full list, not a count of usable ones: if only the second of three
    // buttons is named "none", the tag is 0 or 2.
    std::vector<int> usable;
    for (int i = 0; i < static_cast<int>(buttons_.size()); ++i) {
        const engine::Node* const button = buttons_[static_cast<std::size_t>(i)].get();
        if (button && button->name() != "wisp" && button->name() != "none" &&
            !button->name().empty())
            usable.push_back(i);
    }
    GameObject* const ball = GameObjectCache::getInstance()->getCacheObject("EnergyBallObject");
    // Must come before the pick, which needs at least one entry to choose from.
    if (usable.empty() || isNobody(ball)) return;
    ball->setTag(
        usable[static_cast<std::size_t>(engine::random::pick(static_cast<int>(usable.size())))]);
    ball->setPosition(position);
    ball->spawn();
}
