#pragma once

#include <functional>
#include <map>
#include <string>

#include "engine/base/Value.h"
#include "engine/net/HttpClient.h"

namespace engine {

// Brings files up to date from a server. A manifest is a plist:
//
//   version   text; another one than ours means news
//   url       where the remote manifest and its assets lie, with a slash at the end
//   assets    path -> { size, crc32 }, below the url and below the storage folder
//
// Only what differs is fetched. An asset counts when its size and checksum are right. The storage
// holds the player's own files, too: only what lies in one of the content's folders (the search
// paths), or stands in the manifest that came with the game, is replaced. The new manifest takes
// the old one's place last, so an update that was cut short goes on next time.
class AssetUpdater : public Object {
public:
    enum class Event {
        NoLocalManifest = 0,
        ManifestDownloadError = 1,
        ManifestParseError = 2,
        NewVersionFound = 3,
        AlreadyUpToDate = 4,
        Progress = 5,  // percent of the assets
        AssetUpdated = 6,
        AssetFailed = 7,
        Finished = 8,
        Failed = 9,  // some assets did; they can be fetched again
    };
    using Listener = std::function<void(Event event, float percent, const std::string& asset)>;

    static AssetUpdater* create(const std::string& manifest, const std::string& storage) {
        return engine::create<AssetUpdater>(manifest, storage);
    }
    bool init(const std::string& manifest, const std::string& storage);

    bool isLocalManifestLoaded() const { return local_.contains("url"); }
    void setListener(Listener listener) { listener_ = std::move(listener); }
    void update();
    void downloadFailedAssets();
    float percent() const;

private:
    using Assets = std::map<std::string, ValueMap>;
    bool isContent(const std::string& asset) const;
    void onManifest(const HttpResponse& response);
    void fetch(const std::string& asset, const ValueMap& expected);
    void onAsset(const std::string& asset, const ValueMap& expected, const HttpResponse& response);
    void tell(Event event, const std::string& asset = "");

    std::string name_, storage_, remoteText_;
    ValueMap shipped_, local_, remote_;
    Assets failed_;
    int wanted_ = 0, done_ = 0, open_ = 0;
    Listener listener_;
};

}  // namespace engine
