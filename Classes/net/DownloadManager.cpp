#include "net/DownloadManager.h"

DownloadManager* DownloadManager::getInstance() {
    static DownloadManager manager;
    return &manager;
}

void DownloadManager::updateAssets(DownloadListener* listener) {
    // Without a manifest there is nothing to compare with.
    if (listener) listener->onDownloadFailure();
}
