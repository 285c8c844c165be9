#include "BenchScene.h"
#include "Device.h"
#include "GalleryScene.h"
#include "LayoutScene.h"
#include "Options.h"

#ifdef ORRIN_SANITIZED
// Drawing drivers take the memory of their threads along when they are unloaded, and the search for
// leaks at the end stumbles over it.
extern "C" const char* __asan_default_options() {
    return "intercept_tls_get_addr=0";
}
#endif

int main(int count, char** words) {
    host::Options options;
    int exitCode = 0;
    if (!host::readOptions(count, words, options, exitCode)) return exitCode;
    host::registerBenchScenes();
    host::registerGalleryScene();
    host::registerLayoutScene();
    return host::Device(options).run();
}
