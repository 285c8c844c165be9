/*
 * Holds one emergency notice and asks the server for it on demand. load sends the request, the
 * sync handler stores a notice that arrives, and the caller is then handed whatever notice_ holds,
 * whichever code the request ended with.
 */
#include "tables/NoticeInfoData.h"

#include "net/ServerManager.h"

using GameServer::Request;

namespace DB {

NoticeInfoData::NoticeInfoData() {
    callbackByMap("EmergencyNoticeData", [this](engine::ValueMap, Done done) {
        load([this, done](const TNoticeInfoData&) { done(&notice_); });
    });
    sync("SyncEmergencyNoticeData", [this](const JsonValue& reply) {
        // The notice may come alone or as the first entry of a list; further entries are ignored.
        // An empty reply counts as success and leaves the former notice in place.
        const JsonValue notice = reply.isArray() ? reply[0] : reply;
        if (notice.size() == 0) return 0;
        notice_ = {notice["ID"].integer64(),
                   notice["NoticeNo"].integer(),
                   static_cast<int16_t>(notice["LanguageID"].integer()),
                   static_cast<int16_t>(notice["NoticeType"].integer()),
                   notice["NoticeTitle"].text(),
                   notice["NoticeText"].text(),
                   notice["NoticeURL"].text()};
        return 0;
    });
}

bool NoticeInfoData::init(TSqliteConnection*) {
    notice_ = {};
    return true;
}

void NoticeInfoData::load(std::function<void(const TNoticeInfoData&)> done) {
    ServerManager::getInstance()->sendServer(Request::GetEmergencyNoticeInfoList,
                                             [this, done = std::move(done)](int) {
                                                 if (done) done(notice_);
                                             });
}

}  // namespace DB
