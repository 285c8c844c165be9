/*
 * Runs a content update through the engine's AssetUpdater and turns its events into calls to one
 * listener. updateAssets replaces the listener and the updater of the run before; onEvent then
 * ends the run, passes progress on or fetches the failed files again. The retry count outlives a
 * run and goes back to zero only when onEvent gives up.
 */
#include "net/DownloadManager.h"

#include "engine/files/Files.h"

namespace {

constexpr int kMostRetries = 4;

}  // namespace

void DownloadManager::updateAssets(DownloadListener* listener) {
    // Whatever the run before still has to tell is for nobody.
    if (updater_) updater_->setListener(nullptr);
    listener_ = listener;
    updater_ = engine::AssetUpdater::create("local.manifest", engine::files::writableDirectory());
    if (!updater_->isLocalManifestLoaded()) return notifyFailure();
    updater_->setListener([this](engine::AssetUpdater::Event event, float percent,
                                 const std::string&) { onEvent(event, percent); });
    updater_->update();
}

void DownloadManager::onEvent(engine::AssetUpdater::Event event, float percent) {
    using Event = engine::AssetUpdater::Event;
    switch (event) {
        case Event::ManifestDownloadError:
        case Event::ManifestParseError:
            return notifyFailure();
        // The listener hears two calls here: onDownloadAlready, then onDownloadFinished.
        case Event::AlreadyUpToDate:
            notifyAlready();
            [[fallthrough]];
        case Event::Finished:
            // Let go before the listener is told, so that a run it starts from its callback
            // doesn't lose its updater.
            updater_ = nullptr;
            return notifyFinished();
        case Event::Progress:
            return notifyProgress(percent);
        case Event::Failed:
            // Counting from zero, failures 1 to 4 fetch again; the fifth makes 5 <= 4 false and
            // ends in onDownloadFailure.
            if (++retries_ <= kMostRetries) return updater_->downloadFailedAssets();
            retries_ = 0;
            return notifyFailure();
        default:
            return;
    }
}

void DownloadManager::notifyFailure() {
    if (listener_) listener_->onDownloadFailure();
}
void DownloadManager::notifyAlready() {
    if (listener_) listener_->onDownloadAlready();
}
void DownloadManager::notifyProgress(float percent) {
    if (listener_) listener_->onDownloadProgress(percent);
}
void DownloadManager::notifyFinished() {
    if (listener_) listener_->onDownloadFinished();
}
