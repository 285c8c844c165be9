#include "engine/app/Clock.h"
#include "engine/app/Director.h"
#include "engine/base/Random.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/net/HttpClient.h"

// Nothing that a test began goes on: no task, transfer, timer or listener, no scene and no folder.
// The next one has the same chances each time.
void endEngine() {
    engine::HttpClient::instance().shutDown();
    engine::HttpClient::instance().setOnline(true);
    engine::Director::instance().shutDown();
    engine::clock::followSystem();
    engine::files::setAssetRoot("");
    engine::files::setSearchPaths({});
    engine::files::setWritableDirectory("");
    engine::settings::open("");
    engine::random::seed(1);
    engine::random::seedRand(1);
}
