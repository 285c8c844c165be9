#pragma once

#include <string>

#include "engine/scene/Node.h"

namespace DB {
struct TFactoryData;
}
namespace engine {
class Text;
}

// How a zone's gift is shown, in the navigator, its popup and the reward: the thing on the ground
// of its kind, in the middle of a layout's "clipping_node". A new one takes the place of the old.
namespace hud {

// One picture in the middle of a place, its longer side as long as said.
void showPicture(engine::Node* place, const char* name, const std::string& picture, float size);
void showReward(engine::Node* place, const DB::TFactoryData* reward, float size);
// How many; a workshop, which makes them again and again, says so instead.
void showQuantity(engine::Text* label, const DB::TFactoryData* reward);
const DB::TFactoryData* rewardOfZone(int zone);  // null for a zone without one
std::string zoneTitlePicture(int zone);          // ten signs take turns
std::string zoneTitleText(int zone);  // what a sign says; none in English, in which it is painted

}  // namespace hud
