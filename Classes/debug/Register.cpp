/*
 * Opens the ImGui overlay whenever the debugTest event comes, and makes two test scenes reachable
 * by the names "test" and "gui".
 */
#include "debug/Register.h"

#include "app/Events.h"
#include "debug/Overlay.h"
#include "debug/TestScenes.h"
#include "engine/app/Scenes.h"

void registerTools() {
    events::hearAlways(events::debugTest, events::kAfterNodes,
                       [](const engine::Value*) { imguiDebug::open(); });
    engine::scenes::add("test", TestScene::createScene);
    engine::scenes::add("gui", imguiDebugScene::createScene);
}
