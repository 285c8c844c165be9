#pragma once

namespace host {

// "figures": the moving figures of the content set, one after another, each animation as a strip of
// moments from its beginning to its end; a tap shows the next ones.
void registerFigureScene();

}  // namespace host
