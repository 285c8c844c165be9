#pragma once

#include <string_view>

namespace host {

// The service that plays videos for a reward, as a desk has it: a short film of the game's own,
// with a bar that tells how long it takes. At its end it pays; whoever closes it before gets
// nothing.
void provideVideos();

// What becomes of the next ones: "play", "none" (there are none), "fail" (they don't open), "hang"
// (nothing is heard of them). False for anything else.
bool setVideos(std::string_view way);

}  // namespace host
