#include "debug/Register.h"

#include "app/Events.h"
#include "debug/DebugTest.h"

void registerTools() {
    events::hearAlways(events::debugTest, events::kAfterNodes, [](const engine::Value* value) {
        if (!value) debug::DebugTest::open();
    });
}
