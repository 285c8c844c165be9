// Newer content: fetched whole or not at all, and never outside its folder.
#include "engine/net/AssetUpdater.h"

#include <gmock/gmock.h>
#include <gtest/gtest.h>
#include <zlib.h>

#include "engine/files/Files.h"
#include "support/Folder.h"
#include "support/Frames.h"
#include "support/RawServer.h"

using namespace engine;
using Event = AssetUpdater::Event;

namespace {

// Builds the list of assets as a property list, with size and crc32 taken from the body itself and
// written as strings. Paths go in as they are, so they must not contain markup.
std::string manifest(const std::string& version, const std::string& url,
                     const std::map<std::string, std::string>& assets) {
    std::string text = "<plist version=\"1.0\"><dict><key>version</key><string>" + version +
                       "</string><key>url</key><string>" + url + "</string><key>assets</key><dict>";
    for (const auto& [path, body] : assets)
        text += "<key>" + path + "</key><dict><key>size</key><string>" +
                std::to_string(body.size()) + "</string><key>crc32</key><string>" +
                std::to_string(crc32(0, reinterpret_cast<const Bytef*>(body.data()),
                                     static_cast<uInt>(body.size()))) +
                "</string></dict>";
    return text + "</dict></dict></plist>";
}

}  // namespace

TEST(AssetUpdater, FetchesWhatDiffersAndKeepsToItsFolder) {
    clock::startStepped(1'700'000'000);
    const Folder folder, outside;
    // Climbs out of the first folder and into the second, which works because both lie side by
    // side. It names the same file as outside / "x", so one check at the end covers both ways out.
    const std::string escape = "../" + outside.path().substr(outside.path().rfind('/') + 1) + "/x";
    std::map<std::string, std::string> remote{
        {"data/same.txt", "same"}, {"data/new.txt", "news"}, {"data/bad.txt", "right"}};
    // Atomic, so that the server's handler may run on another thread than the test.
    std::atomic<bool> isMended{false};
    std::atomic<int> transfers{0};
    std::string address;
    // Holds remote and address by reference and builds the manifest anew for each request, so
    // later changes to them are served at once. "wrong" is as long as "right", which leaves the
    // checksum alone to tell them apart.
    RawServer server([&](const std::string& request) {
        ++transfers;
        if (request.find("local.manifest") != std::string::npos)
            return reply(manifest("2", address, remote));
        if (request.find("bad.txt") != std::string::npos)
            return reply(isMended ? "right" : "wrong");
        return reply("news");
    });
    // Known only once the server is up, and needed before the first manifest is asked for.
    address = server.url();
    files::setAssetRoot(folder.path());
    files::setSearchPaths({"data"});
    folder.put("local.manifest", manifest("1", address, {{"data/same.txt", "same"}}));

    const Ref<AssetUpdater> updater = AssetUpdater::create("local.manifest", folder.path() + "/");
    ASSERT_TRUE(updater->isLocalManifestLoaded());
    std::vector<Event> told;
    updater->setListener([&](Event event, float, const std::string&) { told.push_back(event); });
    updater->update();
    ASSERT_TRUE(frames::until([&] { return !told.empty() && told.back() == Event::Failed; }));
    // A failed run keeps the files that arrived well and leaves nothing under the name of the bad
    // one.
    EXPECT_EQ(files::readText(folder / "data/new.txt"), "news");
    EXPECT_FALSE(files::exists(folder / "data/bad.txt"));
    // The manifest, the new file and the bad one. The file listed alike on both sides is not
    // fetched.
    EXPECT_EQ(transfers, 3);

    isMended = true;
    updater->downloadFailedAssets();
    ASSERT_TRUE(frames::until([&] { return told.back() == Event::Finished; }));
    EXPECT_EQ(files::readText(folder / "data/bad.txt"), "right");
    // The second try costs one transfer: neither the manifest nor the good file is fetched again.
    EXPECT_EQ(transfers, 4);

    // The next run finds nothing new.
    const Ref<AssetUpdater> again = AssetUpdater::create("local.manifest", folder.path() + "/");
    again->setListener([&](Event event, float, const std::string&) { told.push_back(event); });
    again->update();
    // Holds only if the finished run also stored the newer manifest, which is the one read here.
    ASSERT_TRUE(frames::until([&] { return told.back() == Event::AlreadyUpToDate; }));

    // What leads out of the folder, or to the player's own files in it, is refused.
    folder.put("player.db", "mine");
    for (const std::string& path :
         {escape, outside / "x", std::string("player.db"), std::string("data/../player.db"),
          std::string("data//../player.db"), std::string("server/1.db")}) {
        SCOPED_TRACE(path);
        // Back to version 1 in each round, so that the server's version 2 counts as newer and its
        // list is looked at.
        folder.put("local.manifest", manifest("1", address, {}));
        // The server answers this path with "news", which fits the size and checksum listed, so
        // the refusal has to come from the path.
        remote = {{path, "news"}};
        const Ref<AssetUpdater> last = AssetUpdater::create("local.manifest", folder.path() + "/");
        last->setListener([&](Event event, float, const std::string&) { told.push_back(event); });
        // A failure from the round before would otherwise end the wait below at once.
        told.clear();
        last->update();
        ASSERT_TRUE(frames::until([&] { return !told.empty() && told.back() == Event::Failed; }));
    }
    EXPECT_FALSE(files::exists(outside / "x"));
    EXPECT_FALSE(files::exists(folder / "server/1.db"));
    EXPECT_EQ(files::readText(folder / "player.db"), "mine");
}
