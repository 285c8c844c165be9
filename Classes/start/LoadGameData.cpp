#include "start/LoadGameData.h"

#include "app/FileLogger.h"
#include "app/GameController.h"
#include "data/Database.h"
#include "engine/app/Scheduler.h"
#include "engine/app/TaskPool.h"
#include "engine/base/Text.h"
#include "ui/Labels.h"
#include "ui/LoadingLayer.h"

namespace tasks = engine::tasks;

void LoadGameData::setLoadingLayer(LoadingLayer* layer) {
    loadingLayer_ = layer;
}

void LoadGameData::load() {
    FileLogger::getInstance()->writeLog("\n> Load GameData.");
    if (!loadingLayer_) return;
    loadingLayer_->onStart();
    makeLocalDatabase();
}

void LoadGameData::makeLocalDatabase() {
    // Megabytes to copy and to check: the picture moves on meanwhile.
    struct Outcome {
        bool isCopied = false, isFull = false;
    };
    const auto outcome = std::make_shared<Outcome>();
    tasks::enqueue(
        tasks::Queue::Io,
        [outcome] {
            outcome->isCopied = copyDatabaseFile("gamedata.db", &outcome->isFull) &&
                                copyDatabaseFile("userdata.db", &outcome->isFull);
        },
        [self = engine::Ref<LoadGameData>(this), outcome](bool) {
            if (!self->owner()) return;
            if (outcome->isCopied) return self->initializeDatabase();
            outcome->isFull ? endStart(directText("ui_0107_10")) : self->fail();
        });
}

bool LoadGameData::copyDatabaseFile(const std::string& name, bool* isFull) {
    return DB::copyShippedDatabase(name, isFull);
}

void LoadGameData::initializeDatabase() {
    // The component stays alive until the worker is done with it, even when its scene goes.
    tasks::enqueue(
        tasks::Queue::Io, [this] { DB::DataHelper::getInstance()->initialize(this); },
        [self = engine::Ref<LoadGameData>(this)](bool failed) {
            if (!self->owner()) return;
            if (failed) return self->fail();
            self->preloadGameData();
            self->loadSoundResource();
        });
}

void LoadGameData::preloadGameData() {
    GameController::getInstance()->loadAllGameData();
}

void LoadGameData::loadSoundResource() {
    tasks::enqueue(
        tasks::Queue::Io,
        [this] { AudioManager::getInstance()->preload(static_cast<AudioListener*>(this)); },
        [self = engine::Ref<LoadGameData>(this)](bool) {
            if (self->owner()) self->loadAtlasResource();
        });
}

void LoadGameData::loadAtlasResource() {
    AtlasManager::getInstance()->preload(this);
    end();
}

void LoadGameData::end() {
    delegate_->complete(InitCompleteDelegate::UserData);
}

void LoadGameData::fail() {
    endStart(directText("ui_0107_09"));
}

void LoadGameData::downloadDatabase() {
    DownloadManager::getInstance()->updateAssets(this);
}

void LoadGameData::onDownloadProgress(float percent) {
    if (loadingLayer_) loadingLayer_->onProgress(percent);
}

void LoadGameData::setProgress(const char* pattern, int percent) {
    const auto layer = loadingLayer_.get();
    if (layer) layer->setMessage(engine::fill(pattern, percent));
}

// The two that a worker calls show nothing, so they need not cross to the main thread.
void LoadGameData::onDataHelperProgress(int) {}
void LoadGameData::onAudioProgress(int) {}
void LoadGameData::onAtlasProgress(int percent) {
    setProgress("> Loading Img Resource...%d%%", percent);
}
