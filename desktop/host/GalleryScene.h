#pragma once

namespace host {

// "gallery": everything that the engine can show and that a finger can press, on one page. The
// line at its foot says what happened last.
void registerGalleryScene();

}  // namespace host
