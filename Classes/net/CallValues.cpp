/*
 * Adds to a call the values that its path and body take in before it is sent. They come from the
 * session, the device, the ledger, the hero table or a record that the caller attached. Each
 * function has the shape of CallRow::prepare, and returning false means that nothing is sent,
 * which is how a missing record stops a call. The larger bodies are written as JSON text and
 * stored as a single value. For plays, one helper decides whether the record fits the call and
 * another gathers the report, before the counters of a stage run are reset.
 */
#include "net/CallValues.h"

#include "app/AuthController.h"
#include "app/FileLogger.h"
#include "app/Ids.h"
#include "app/Links.h"
#include "app/PlayDataManager.h"
#include "data/JsonWriter.h"
#include "data/Tables.h"
#include "data/ValueHelper.h"
#include "net/HttpSession.h"
#include "platform/DeviceInfo.h"

namespace GameServer {

using engine::ValueMap;

bool addDevice(HttpCall&, ValueMap& values) {
    values["device"] = DeviceInfo::getUUID();
    values["language"] = HttpData::getLanguageID();
    return true;
}

bool addNewcomer(HttpCall& call, ValueMap& values) {
    values["key"] = HttpSession::getInstance()->getAuthSession();
    return addDevice(call, values);
}

bool addLogin(HttpCall& call, ValueMap& values) {
    const std::string id = AuthController::getInstance()->getUserID();
    values["service"] = AuthController::getInstance()->getAuthType();
    values["id"] = id;
    // These speak for a login, and there is none.
    const Request::Type kind = call.row().kind;
    // Only these two kinds are held back by an empty id; other kinds are sent with the id left
    // empty.
    return !id.empty() || (kind != Request::GetUserAuthList && kind != Request::InsertUserAuth);
}

bool addKeyId(HttpCall&, ValueMap& values) {
    values["keyId"] = HttpSession::getInstance()->getUserKeyID();
    return true;
}

// What was earned since the last report goes along, and what the levels cost.
bool addPlayCoin(HttpCall& call, ValueMap& values) {
    const Ledger& ledger = *Ledger::getInstance();
    ledger.pay(call.entry(), property::kCoin);
    // Payment and sum refer to the same entry, that of this call. The sum goes as text, which
    // holds numbers too large for an int.
    values["coins"] = ledger.tell(call.entry(), property::kCoin).to_string();
    return true;
}

// Adds no value to the call; its work is the booking in the ledger.
bool addSpentStones(HttpCall& call, ValueMap&) {
    Ledger::getInstance()->pay(call.entry(), property::kBuildStone);
    return true;
}

bool addHeroState(HttpCall&, ValueMap& values) {
    // Looked up with find because the index operator would create the value. A missing state stays
    // missing, while one below 1 is raised: 0 becomes 1, 3 stays 3.
    if (const auto state = values.find("Active"); state != values.end())
        state->second = std::max(1, state->second.asInt());
    return true;
}

bool addHeroStates(HttpCall&, ValueMap& values) {
    const int64_t user = HttpSession::getInstance()->getUserPID();
    JsonWriter json;
    json.beginArray();
    // ID and Id are two members that differ only in case: the first goes out as ID, the second as
    // HeroID. Without heroes the text is an empty array, and the call is still sent.
    for (const DB::THeroData* hero : tables::heroes()) {
        json.beginObject()
            .add("ID", hero->ID)
            .add("UserID", user)
            .add("HeroID", hero->Id)
            .add("ActiveState", std::max<int>(1, hero->ActiveState))
            .add("PositionID", static_cast<int>(hero->PositionId))
            .end();
    }
    json.end();
    values["heroes"] = json.text();
    return true;
}

// The item comes from the caller's record; without it there is nothing to buy and the call is
// dropped.
bool addPurchase(HttpCall& call, ValueMap& values) {
    const auto* item = call.data<DB::TShopItemData>();
    if (!item) return false;
    values["record"] = item->Id;
    values["buyType"] = static_cast<int>(item->BuyType);
    FileLogger::getInstance()->writeLog(">> HttpDoUserBuy::requestData(); ItemID: %d, BuyType: %d",
                                        item->Id, item->BuyType);
    return true;
}

bool addAchievement(HttpCall& call, ValueMap& values) {
    const auto* achievement = call.data<DB::TQuestAchievementData>();
    if (!achievement) return false;
    values["record"] = achievement->Id;
    // The lowest difficulty sent is 1, so a stored 0 goes out as 1.
    values["difficulty"] = std::max(1, achievement->Difficulty);
    return true;
}

bool addLogoff(HttpCall&, ValueMap& values) {
    values["logoff"] = HttpSession::getInstance()->getLogoffTime();
    // The caller must have put rewardCoin into the values; without it the log-off is not sent.
    return values.contains("rewardCoin");
}

bool addGraph(HttpCall&, ValueMap& values) {
    JsonWriter json;
    json.beginObject();
    // On the left the member's name in the JSON, on the right the parameter it is read from. All
    // five members are written on every call.
    constexpr const char* kMembers[][2] = {{"Name", "name"},
                                           {"Email", "email"},
                                           {"Gender", "gender"},
                                           {"Birthday", "birthday"},
                                           {"Location", "location"}};
    for (const auto& [member, parameter] : kMembers)
        json.add(member, ValueHelper::toStr(values, parameter));
    json.end();
    values["json"] = json.text();
    return true;
}

// Sends the heroes in the order of the formation as one JSON array, and beside it the id of the
// content they are meant for.
bool addFormation(HttpCall& call, ValueMap& values) {
    const auto* formation = call.data<DB::TFormationData>();
    if (!formation) return false;
    JsonWriter json;
    json.beginArray();
    for (const DB::TFormationHeroData& hero : formation->Formation)
        json.beginObject()
            .add("HeroID", hero.HeroID)
            .add("ActiveState", hero.ActiveState)
            .add("PositionID", hero.PositionID)
            .add("SkillSlotNum", hero.SkillSlotNum)
            .end();
    json.end();
    values["json"] = json.text();
    values["content"] = formation->ContentID;
    return true;
}

// --- plays ---

namespace {

using Type = PlayModeType;

// The play that a call tells of; none if it tells of another kind. The daily dungeon has calls of
// its own, which tell of any.
const DB::TUserPlayData* playOf(const HttpCall& call) {
    const auto* play = call.data<DB::TUserPlayData>();
    // The number is checked against the range from 1 to Daily before it is relied on as a type. A
    // null from here makes addPlayBegin and addPlayEnd return false.
    if (!play || play->PlayType < 1 || Type(play->PlayType) > Type::Daily) return nullptr;
    const Request::Type kind = call.row().kind;
    const bool isForDaily =
        kind == Request::BeginUserDailyDungeon || kind == Request::EndUserDailyDungeon;
    return isForDaily || Type(play->PlayType) != Type::Daily ? play : nullptr;
}

// What a play has to report: how many fell, and what was gained.
std::string playReport(HttpCall& call, const DB::TUserPlayData& play) {
    const Ledger& ledger = *Ledger::getInstance();
    PlayDataManager& record = *PlayDataManager::getInstance();
    const Type type = Type(play.PlayType);
    int stages = play.StageCount, normal = 0, elite = 0, boss = 0, key = 0;
    // Coins and damage are text from the start, so these members keep the same JSON type when a
    // play has none to report.
    std::string coin = "0", damage = "0";
    if (type == Type::Stage) {
        // Both ends count: from stage 10 to 12 makes 3. If the run ended before its first stage,
        // as with 9 or 5 after a start at 10, the result is held at 0.
        stages = std::max(0, record.getRecentStageNum() - play.BeginValue + 1);
        normal = record.getMonsterScore(0x10);
        elite = record.getMonsterScore(0x20);
        boss = record.getMonsterScore(0x40);
        coin = ledger.tell(call.entry(), property::kCoin).to_string();
        key = ledger.tell(call.entry(), property::kDungeonKey).to_number();
        damage = record.getMaxDamage().to_currency();
    } else if (type == Type::Boss) {
        // Boss runs have a score of their own, apart from the one that stage runs use; the stage
        // count stays that of the record.
        elite = record.getBossModeMonsterScore(0x20);
        boss = record.getBossModeMonsterScore(0x80);
    } else if (type == Type::Event) {
        // The function may be unset; the keys then stay 0.
        if (const auto& gains = Links::get().dungeonGains) key = gains();
        // As the player got them, so doubled when nothing was left standing. A failed run is paid
        // nothing, and what was gained before it waits for the next report.
        if (play.PlayResult != 0) coin = ledger.tell(call.entry(), property::kCoin).to_string();
    } else {
        // The daily dungeon ends up here: it counts as one stage whatever the record says, and the
        // other numbers stay 0.
        stages = 1;
    }
    JsonWriter json;
    json.beginObject()
        .add("StageCount", stages)
        .add("NormalMob", normal)
        .add("EliteMob", elite)
        .add("BossMob", boss)
        .add("Key", key)
        .add("Coin", coin)
        .add("MaxDamage", damage);
    if (type != Type::Stage) json.add("PlayTime", static_cast<int>(play.PlayTime));
    return json.end().text();
}

}  // namespace

bool addPlayBegin(HttpCall& call, ValueMap& values) {
    const DB::TUserPlayData* play = playOf(call);
    if (!play) return false;
    values["type"] = static_cast<int>(play->PlayType);
    values["target"] = std::to_string(play->PlayTarget);
    values["begin"] = play->BeginValue;
    // A boss play has a single target, so it ends where it begins: a begin of 7 is sent with an
    // end of 7.
    values["end"] = Type(play->PlayType) == Type::Boss ? play->BeginValue : play->EndValue;
    return true;
}

bool addPlayEnd(HttpCall& call, ValueMap& values) {
    const DB::TUserPlayData* play = playOf(call);
    // Returns before anything is reset, so a call that does not fit leaves the counters and the
    // open play alone.
    if (!play) return false;
    const Type type = Type(play->PlayType);
    const bool isStages = type == Type::Stage;
    PlayDataManager& record = *PlayDataManager::getInstance();
    values["play"] = std::to_string(play->UserPlayID);
    // Cut short before the first stage is cleared, it ends there.
    const bool isBeforeFirst = isStages && record.getRecentStageNum() < 1;
    // A stage run that cleared nothing is sent as result 0 with end 1, whatever the record's own
    // result says. Other stage runs take the result from the record, and the remaining types bring
    // theirs in the play.
    values["result"] = isBeforeFirst ? 0 : isStages ? record.getPlayModeResult() : play->PlayResult;
    values["end"] = isStages              ? std::max(1, record.getRecentStageNum())
                    : type == Type::Daily ? 1
                                          : play->EndCount;
    // Must be made before the reset below, because it reads the monster scores that the reset
    // clears.
    values["report"] = playReport(call, *play);
    if (isStages) {
        // What falls from now on, the next report tells.
        Ledger::getInstance()->setOpenPlay(0);
        record.resetMonsterScore();
        record.setEndPlay();
    }
    return true;
}

}  // namespace GameServer
