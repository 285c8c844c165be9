#pragma once

namespace host {

// Small scenes of the host's own: "bench", where a tap makes another spark that wanders about, and
// "empty", with nothing in it.
void registerBenchScenes();

}  // namespace host
