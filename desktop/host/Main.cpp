#include <malloc.h>

#include "BattleScene.h"
#include "BenchScene.h"
#include "Device.h"
#include "FigureScene.h"
#include "GalleryScene.h"
#include "KitScene.h"
#include "LayoutScene.h"
#include "Options.h"
#include "PictureScene.h"

int main(int count, char** words) {
    // A picture's pixels go back to the system when they are freed, and leave no holes in the heap.
    mallopt(M_MMAP_THRESHOLD, 1 << 19);
    host::Options options;
    int exitCode = 0;
    if (!host::readOptions(count, words, options, exitCode)) return exitCode;
    host::registerBenchScenes();
    host::registerBattleScenes();
    host::registerGalleryScene();
    host::registerKitScene();
    host::registerFigureScene();
    host::registerLayoutScene();
    host::registerPictureScene();
    return host::Device(options).run();
}
