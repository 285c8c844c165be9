#pragma once

#include <string>

#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "data/DataHelper.h"
#include "engine/scene/Component.h"
#include "net/DownloadManager.h"
#include "start/Steps.h"

class LoadingLayer;

// Puts fresh copies of the two shipped databases beside the player's data, fills every table from
// them on a worker, and loads sounds and common pictures.
class LoadGameData : public engine::Component,
                     public DB::DataHelperLoadListener,
                     public AtlasListener,
                     public AudioListener,
                     public DownloadListener {
public:
    static LoadGameData* create() { return engine::create<LoadGameData>(); }
    void setDelegate(InitCompleteDelegate* delegate) { delegate_ = delegate; }
    virtual LoadingLayer* getLoadingLayer() const { return loadingLayer_.get(); }
    virtual void setLoadingLayer(LoadingLayer* layer);

    void load();
    void downloadDatabase();

    void onDownloadFailure() override { makeLocalDatabase(); }
    void onDownloadAlready() override {}
    void onDownloadProgress(float percent) override;
    void onDownloadFinished() override { initializeDatabase(); }
    void onDataHelperProgress(int percent) override;  // on the worker
    void onAtlasProgress(int percent) override;
    void onAudioProgress(int percent) override;  // on the worker

private:
    void makeLocalDatabase();
    static bool copyDatabaseFile(const std::string& name, bool* isFull);
    void initializeDatabase();
    void preloadGameData();
    void loadSoundResource();
    void loadAtlasResource();
    void end();
    void fail();
    void setProgress(const char* pattern, int percent);

    InitCompleteDelegate* delegate_ = nullptr;
    engine::Weak<LoadingLayer> loadingLayer_;
};
