/*
 * Times a ping to both regions and points the game controller at the quickest good one. Adding or
 * serializing the component sends the requests, and answers gather in one list that is searched
 * once it holds two.
 */
#include "net/RegionSelector.h"

#include <algorithm>

#include "app/FileLogger.h"
#include "app/GameController.h"
#include "app/ServerAddress.h"
#include "engine/net/HttpClient.h"
#include "net/HttpAccessTime.h"

namespace component {

namespace {

constexpr int kRegions = 2;

}  // namespace

void RegionSelector::onAdd() {
    GameComponent::onAdd();
    startHttpTest();
}

bool RegionSelector::serialize(void* message) {
    startHttpTest();
    return GameComponent::serialize(message);
}

void RegionSelector::startHttpTest() {
    auto& client = engine::HttpClient::instance();
    client.setTimeouts(15, 20);
    for (int region = 0; region < kRegions; ++region) {
        auto* request = engine::HttpRequest::create();
        request->url = GameServer::baseAddress(region) + "/ping.htm";
        request->tag = GameServer::baseAddress(region);
        // An answer may arrive after the component is gone or has left its owner, so only a weak
        // reference is held and such an answer is dropped.
        request->completion = [self = engine::Weak<RegionSelector>(this),
                               time =
                                   HttpAccessTime{region}](const engine::HttpResponse& response) {
            if (!self || !self->owner()) return;
            self->onAnswer(
                {time.index, time.elapsed(), response.succeeded && response.status == 200});
        };
        client.sendImmediately(request);
    }
}

void RegionSelector::onAnswer(const Result& result) {
    results_.push_back(result);
    if (results_.size() >= kRegions) getFastGameServer();
}

void RegionSelector::getFastGameServer() {
    const Result* fastest = nullptr;
    // A failed ping never wins: 0.2 s failed against 0.5 s good picks the latter. On equal times
    // the earlier answer stays.
    for (const Result& result : results_)
        if (result.isGood && (!fastest || result.seconds < fastest->seconds)) fastest = &result;
    // Without a good answer the region index stays as it was.
    if (!fastest) return;
    GameController::getInstance()->setRegionIndex(fastest->region);
    FileLogger::getInstance()->writeLog("> selected.region: %s",
                                        GameServer::baseAddress(fastest->region).c_str());
}

}  // namespace component
