#pragma once

namespace host {

// "pictures": every picture of the content set under its name, sheet after sheet; a tap shows the
// next page.
void registerPictureScene();

}  // namespace host
