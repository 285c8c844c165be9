#include "engine/net/AssetUpdater.h"

#include <zlib.h>

#include <algorithm>

#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace engine {

namespace {

bool staysInside(const std::string& path) {
    if (path.empty() || path.front() == '/' || path.find('\\') != std::string::npos) return false;
    for (std::size_t at = 0; at <= path.size();) {
        const std::size_t end = std::min(path.find('/', at), path.size());
        const std::string part = path.substr(at, end - at);
        if (part.empty() || part == "." || part == "..") return false;
        at = end + 1;
    }
    return true;
}

bool isWhole(const std::string& body, const ValueMap& expected) {
    const auto size = expected.find("size"), sum = expected.find("crc32");
    if (size == expected.end() || sum == expected.end()) return false;
    const uLong actual =
        crc32(0, reinterpret_cast<const Bytef*>(body.data()), static_cast<uInt>(body.size()));
    return size->second.asString() == std::to_string(body.size()) &&
           sum->second.asString() == std::to_string(actual);
}

const ValueMap& assetsOf(const ValueMap& manifest) {
    const auto assets = manifest.find("assets");
    return assets == manifest.end() ? emptyValueMap : assets->second.asMap();
}

std::string textOf(const ValueMap& map, const char* key) {
    const auto value = map.find(key);
    return value == map.end() ? "" : value->second.asString();
}

}  // namespace

bool AssetUpdater::init(const std::string& manifest, const std::string& storage) {
    name_ = manifest;
    storage_ = storage;
    // What an earlier update left counts before what came with the game.
    if (files::exists(storage_ + name_)) local_ = files::readPlist(storage_ + name_);
    if (files::exists(name_)) shipped_ = files::readPlist(name_);
    if (!isLocalManifestLoaded()) local_ = shipped_;
    return true;
}

bool AssetUpdater::isContent(const std::string& asset) const {
    if (!staysInside(asset)) return false;
    const std::size_t slash = asset.find('/');
    const std::vector<std::string> folders = files::searchPaths();
    return assetsOf(shipped_).contains(asset) ||
           (slash != std::string::npos &&
            std::ranges::find(folders, asset.substr(0, slash + 1)) != folders.end());
}

void AssetUpdater::tell(Event event, const std::string& asset) {
    const Ref<AssetUpdater> self(this);
    if (const Listener listener = listener_) listener(event, percent(), asset);
}

float AssetUpdater::percent() const {
    return wanted_ == 0 ? 0 : 100.0f * static_cast<float>(done_) / static_cast<float>(wanted_);
}

void AssetUpdater::update() {
    if (!isLocalManifestLoaded()) return tell(Event::NoLocalManifest);
    auto* request = HttpRequest::create();
    request->url = textOf(local_, "url") + name_;
    request->tag = "AssetUpdater";
    request->target = this;
    request->completion = [this](const HttpResponse& response) { onManifest(response); };
    HttpClient::instance().sendImmediately(request);
}

void AssetUpdater::onManifest(const HttpResponse& response) {
    if (!response.succeeded || response.status != 200) return tell(Event::ManifestDownloadError);
    const std::string file = storage_ + name_ + ".new";
    remoteText_ = response.body;
    remote_ = files::write(file, remoteText_) ? files::readPlist(file) : ValueMap();
    files::remove(file);
    if (textOf(remote_, "version").empty() || textOf(remote_, "url").empty())
        return tell(Event::ManifestParseError);
    if (textOf(remote_, "version") == textOf(local_, "version"))
        return tell(Event::AlreadyUpToDate);
    tell(Event::NewVersionFound);

    failed_.clear();
    const ValueMap& known = assetsOf(local_);
    for (const auto& [path, expected] : assetsOf(remote_)) {
        const auto own = known.find(path);
        if (own == known.end() || !(own->second == expected)) failed_[path] = expected.asMap();
    }
    wanted_ = static_cast<int>(failed_.size());
    done_ = 0;
    downloadFailedAssets();
}

void AssetUpdater::downloadFailedAssets() {
    if (open_ > 0) return;
    const Assets assets = std::exchange(failed_, {});
    open_ = static_cast<int>(assets.size()) + 1;
    for (const auto& [path, expected] : assets) fetch(path, expected);
    if (--open_ == 0) onAsset("", {}, {});
}

void AssetUpdater::fetch(const std::string& asset, const ValueMap& expected) {
    auto* request = HttpRequest::create();
    request->url = textOf(remote_, "url") + asset;
    request->tag = "AssetUpdater";
    request->target = this;
    request->completion = [this, asset, expected](const HttpResponse& response) {
        --open_;
        onAsset(asset, expected, response);
    };
    HttpClient::instance().send(request);
}

void AssetUpdater::onAsset(const std::string& asset, const ValueMap& expected,
                           const HttpResponse& response) {
    if (!asset.empty()) {
        const std::string path = storage_ + asset;
        const bool good = isContent(asset) && response.succeeded && response.status == 200 &&
                          isWhole(response.body, expected) &&
                          files::createDirectories(path.substr(0, path.rfind('/'))) &&
                          files::write(path, response.body);
        if (good) {
            ++done_;
        } else {
            log::warning("%s could not be brought up to date", asset.c_str());
            failed_[asset] = expected;
        }
        tell(good ? Event::AssetUpdated : Event::AssetFailed, asset);
        tell(Event::Progress, asset);
    }
    if (open_ > 0) return;
    if (!failed_.empty()) return tell(Event::Failed);
    if (!files::write(storage_ + name_, remoteText_)) return tell(Event::Failed);
    local_ = remote_;
    tell(Event::Finished);
}

}  // namespace engine
