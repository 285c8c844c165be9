#pragma once

#include "data/Singleton.h"
#include "engine/net/AssetUpdater.h"

// Told how the download of newer content goes.
class DownloadListener {
public:
    virtual ~DownloadListener() = default;
    virtual void onDownloadFailure() = 0;
    virtual void onDownloadAlready() = 0;
    virtual void onDownloadProgress(float percent) = 0;  // 0 to 100
    virtual void onDownloadFinished() = 0;
};

// Brings the content up to date from "local.manifest", one run at a time. Files that fail are tried
// again, four times in a row at most.
class DownloadManager : public Singleton<DownloadManager> {
public:
    // The listener must live until the run ends or another one begins.
    void updateAssets(DownloadListener* listener);

private:
    void onEvent(engine::AssetUpdater::Event event, float percent);
    void notifyFailure();
    void notifyAlready();
    void notifyProgress(float percent);
    void notifyFinished();

    DownloadListener* listener_ = nullptr;
    engine::Ref<engine::AssetUpdater> updater_;
    int retries_ = 0;  // also over several runs
};
