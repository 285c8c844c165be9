#pragma once

namespace host {

// "layouts": every screen of the content set as its file lays it out, one after another; a tap
// shows the next. Empty texts say their names, so that one sees where they are.
void registerLayoutScene();

}  // namespace host
