#pragma once

// Told how the download of newer content goes.
class DownloadListener {
public:
    virtual ~DownloadListener() = default;
    virtual void onDownloadFailure() = 0;
    virtual void onDownloadAlready() = 0;
    virtual void onDownloadProgress(float percent) = 0;
    virtual void onDownloadFinished() = 0;
};

// Brings the content up to date from the manifest that ships with the game.
class DownloadManager {
public:
    static DownloadManager* getInstance();
    void updateAssets(DownloadListener* listener);
};
