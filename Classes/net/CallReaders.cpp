/*
 * Takes replies from the server and puts what they hold where the game keeps it. Some readers
 * write to the session, some fill a record that the caller attached to the call, and others hand
 * the reply to a table under the name of an operation. A result of 0 leaves the reply's own code
 * standing, while another value takes its place, so a result may be a failure or a state that the
 * caller wants to know. How strict a reader is about an absent record or an unusable reply
 * differs: some answer -1, others pass over it with 0.
 */
#include "net/CallReaders.h"

#include "app/AuthController.h"
#include "app/FileLogger.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "data/DataHelper.h"
#include "data/Records.h"
#include "engine/base/Numbers.h"
#include "net/HttpSession.h"
#include "net/Requests.h"
#include "platform/DeviceInfo.h"

namespace GameServer {

// --- the road in ---

int readVersion(HttpCall& call, const JsonValue& record) {
    // The pointer may be null, and what it points to may hold no function; both are tested, since
    // calling an empty one would fail.
    const auto* reader = call.data<VersionReader>();
    if (!reader || !*reader) return -1;
    (*reader)(record);
    return 0;
}

// [id, key, time of the last log-off]; empty for a device that the server does not know.
int readSession(HttpCall&, const JsonValue& entries) {
    HttpSession& session = *HttpSession::getInstance();
    // Tested before the kind of value, so an empty reply counts as an unknown device and not as a
    // malformed one. The id and key are cleared, and the result is still 0.
    if (entries.size() == 0) {
        session.setUserPID(0);
        session.setAuthSession("");
        return 0;
    }
    // Checked before anything is stored, so a reply that is too short leaves the old session
    // whole.
    if (!entries.isArray() || entries.size() < 3) return -1;
    session.setUserPID(entries[0].integer64());
    session.setAuthSession(entries[1].text());
    session.setLogoffTime(entries[2].text());
    return 0;
}

int readLogin(HttpCall&, const JsonValue& reply) {
    const auto agreed = static_cast<int16_t>(reply["TermsAgreed"].integer());
    HttpSession::getInstance()->setUserTerms(agreed);
    HttpSession::getInstance()->setNickNameChanged(agreed);
    return 0;
}

int readWebToken(HttpCall&, const JsonValue& token) {
    // An empty token is a failure and does not overwrite the one in the session.
    if (token.text().empty()) return -1;
    HttpSession::getInstance()->setWebToken(token.text());
    return 0;
}

// Tells three cases apart: an empty list gives 2, a list without this login gives 0, and a match
// gives its AuthState. A match whose state is 0 thus looks the same as no match.
int readLogins(HttpCall&, const JsonValue& list) {
    if (list.size() == 0) return 2;
    const std::string id = AuthController::getInstance()->getUserID();
    for (const JsonValue& entry : list.items())
        if (entry["AuthID"].isText() && entry["AuthID"].view() == id)
            return entry["AuthState"].integer();
    return 0;
}

// Succeeds only if some entry names this very device; an empty list is therefore a failure.
int readSwap(HttpCall&, const JsonValue& list) {
    const std::string device = DeviceInfo::getUUID();
    for (const JsonValue& entry : list.items())
        if (const JsonValue id = entry["UserInfo"]["DeviceID"]; id.isText() && id.view() == device)
            return 0;
    return -1;
}

// The state itself is the result, so any state but 0 replaces the reply's code. With several
// entries the last one that has a UserInfo object decides; an empty list gives 0.
int readSuspension(HttpCall&, const JsonValue& list) {
    int state = 0;
    for (const JsonValue& entry : list.items())
        if (const JsonValue user = entry["UserInfo"]; user.isObject())
            state = user["UserState"].integer();
    return state;
}

// --- plays ---

int readPlay(HttpCall& call, const JsonValue& reply) {
    // The caller's record is filled in place. UserPlayID is the field that addPlayEnd later sends
    // to say which play has ended.
    auto* play = call.data<DB::TUserPlayData>();
    if (!play || !reply.isObject()) return -1;
    play->UserPlayID = reply["ID"].integer64();
    play->ServerTarget = reply["PlayTarget"].integer64();
    play->PlayDataID = reply["PlayDataID"].integer64();
    return 0;
}

int readPlayContent(HttpCall& call, const JsonValue& list) {
    const auto* play = call.data<DB::TUserPlayData>();
    if (!play) return -1;
    // The reply does not say which table it is for; the type of the play in the call decides.
    // Types other than Stage and Boss have nothing to store and are no error.
    const auto type = static_cast<PlayModeType>(play->PlayType);
    if (type == PlayModeType::Stage)
        return DB::table(DB::UnitData::Type::StageModeData)->syncData("SyncStageRewardList", list);
    if (type == PlayModeType::Boss)
        return DB::table(DB::UnitData::Type::BossModeData)->syncData("SyncRewardData", list);
    return 0;
}

int readPlayZone(HttpCall& call, const JsonValue& reply) {
    auto* play = call.data<DB::TUserPlayData>();
    if (!play || !reply.isObject()) return -1;
    play->ServerTarget = reply["ZoneID"].integer64();
    // Overwrites the range in the caller's record. For a stage run, playReport counts the stages
    // from this BeginValue.
    play->BeginValue = reply["BeginStage"].integer();
    play->EndValue = reply["EndStage"].integer();
    return 0;
}

int readSections(HttpCall& call, const JsonValue& list) {
    auto* play = call.data<DB::TUserPlayData>();
    if (!play) return -1;
    // Cleared first, so a second reply replaces the sections instead of adding to them; an empty
    // list leaves none.
    play->Sections.clear();
    for (const JsonValue& entry : list.items())
        play->Sections.push_back({static_cast<int16_t>(entry["Stage"].integer()),
                                  static_cast<int8_t>(entry["MobType"].integer()),
                                  static_cast<int8_t>(entry["KeyCount"].integer())});
    return 0;
}

int readZones(HttpCall&, const JsonValue& list) {
    const int result =
        DB::table(DB::UnitData::Type::StageModeData)->syncData("SyncUserZoneList", list);
    // Runs after the zones are stored and whatever their result was, but only the result of the
    // zones is returned.
    DB::table(DB::UnitData::Type::GameContentData)
        ->setData("SyncContentState", static_cast<void*>(nullptr));
    return result;
}

// --- goods, letters and notices ---

namespace {

// Shared by weapons and artifacts, whose replies differ in the name of the id. A reply that is no
// object is logged and fails, but a call without a record succeeds: that caller doesn't want the
// item back.
int readItem(HttpCall& call, const JsonValue& reply, const char* id) {
    if (!reply.isObject()) {
        FileLogger::getInstance()->writeLog(">> %s value is NULL", call.row().name);
        return -1;
    }
    auto* item = call.data<DB::TItemData>();
    if (!item) return 0;
    item->Id = reply[id].integer();
    item->Quantity = engine::held<int16_t>(reply["Quantity"].integer());
    item->Grade = engine::held<int16_t>(reply["Grade"].integer());
    item->BuildUp = engine::held<int16_t>(reply["BuildUp"].integer());
    return 0;
}

}  // namespace

int readWeapon(HttpCall& call, const JsonValue& reply) {
    const int result = readItem(call, reply, "WeaponID");
    // readItem also gives 0 when there is no record, so the pointer has to be tested as well as
    // the result.
    if (auto* item = call.data<DB::TItemData>(); item && result == 0)
        item->WeaponNum = static_cast<int8_t>(reply["WeaponNum"].integer());
    return result;
}

int readArtifact(HttpCall& call, const JsonValue& reply) {
    return readItem(call, reply, "ArtifactID");
}

int readReceipt(HttpCall& call, const JsonValue& reply) {
    auto* letter = call.data<DB::TUserMessageData>();
    // An empty answer is accepted and leaves the letter as it was.
    if (!letter || !reply.isObject() || reply.size() == 0) return 0;
    letter->M_State = static_cast<int8_t>(reply["M_State"].integer());
    letter->M_Receive = reply["M_Receive"].integer() != 0;
    return 0;
}

int readLetter(HttpCall&, const JsonValue& reply) {
    if (!reply.isObject()) return 0;
    return DB::table(DB::UnitData::Type::UserMessageData)
        ->syncData("SyncUserMessageContents", reply);
}

int readNotices(HttpCall& call, const JsonValue& list) {
    auto* notices = call.data<std::vector<DB::TNoticeData>>();
    // New notices are added behind those already in the caller's list, which is not cleared here.
    if (!notices) return 0;
    for (const JsonValue& entry : list.items())
        notices->push_back(
            {entry["ID"].integer(), entry["NoticeTitle"].text(), entry["NoticeText"].text()});
    return 0;
}

int readFormations(HttpCall&, const JsonValue& list) {
    DB::table(DB::UnitData::Type::HeroData)->syncData("FormationList", list);
    return 0;
}

int readQuestReward(HttpCall& call, const JsonValue& reply) {
    if (!reply.isObject()) return 0;
    // Only the daily quest call is told apart; each other kind that uses this reader is taken for
    // an achievement.
    return DB::table(DB::UnitData::Type::QuestData)
        ->syncData(call.row().kind == Request::DoUserQuestDaily ? "SyncQuestReward"
                                                                : "SyncAchievementReward",
                   reply);
}

// The server only says that it has done it. What that was stands in the call, which may be of an
// earlier run.
int readDoubledPay(HttpCall& call, const JsonValue& reply) {
    if (!reply.isObject()) return -1;
    // A value missing from the call counts as "0", so BigInteger gets a number to read.
    const auto value = [&call](const char* name) {
        const auto found = call.values().find(name);
        return found == call.values().end() ? std::string("0") : found->second.asString();
    };
    GameController& player = *GameController::getInstance();
    // Who doesn't say how much was doubled has doubled what the player saw.
    const std::string doubled = reply["RewardCoin"].text();
    // If the reply says 500 and the call holds 300 coins, 500 are added; if the reply names no
    // sum, 300 are. The rubies come from the call in either case.
    player.addPlainCoin(BigInteger(doubled.empty() ? value("coins") : doubled));
    player.addProperty(property::kRuby, BigInteger(value("rubies")), ruby_source::kOfflineReward);
    return 0;
}

}  // namespace GameServer
