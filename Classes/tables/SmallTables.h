#pragma once

#include "data/Rows.h"

namespace DB {

// Plain goods: which currency each of them is.
class NormalItemData : public UnitData {
public:
    NormalItemData();
    static NormalItemData* get() { return typed<NormalItemData>(Type::NormalItemData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}
    // {"Id", "Name", "Icon", "Type": text} of an `ItemCategory`; empty for an unknown one.
    const engine::ValueMap& item(const std::string& category) const;

private:
    std::map<std::string, engine::ValueMap> items_;
};

// A timed effect that adds stats.
struct TBuffData {
    int Id = 0;
    int16_t Type = 0;     // 1 = of the game itself, 2 = of heroes
    int16_t Targets = 0;  // 1 = one hero
    int StatGroupGrouping = 0;
    int TimeLeft = 0;  // seconds
    std::string BuffName, Icon, StatIcon, SkillBuffIcon, DetailsText;
};

class BuffData : public UnitData {
public:
    BuffData();
    static BuffData* get() { return typed<BuffData>(Type::BuffData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}
    TBuffData* buff(int id) const { return buffs_.find(&TBuffData::Id, id); }
    std::vector<TBuffData*> ofType(int type) const { return buffs_.of(&TBuffData::Type, type); }

private:
    Rows<TBuffData> buffs_;
};

// A bonus on one day of the week.
struct TEventBuffData {
    int Id = 0, BuffID = 0, BuffBuildUp = 0;
    int ExcuteDay = 0;  // 0 = Sunday
    std::string Icon, TitleText, DetailsText, NameKR;
};

class EventBuffData : public UnitData {
public:
    EventBuffData();
    static EventBuffData* get() { return typed<EventBuffData>(Type::EventBuffData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}
    TEventBuffData* ofDay(int weekday) const {
        return rows_.find(&TEventBuffData::ExcuteDay, weekday);
    }

private:
    Rows<TEventBuffData> rows_;
};

// An item that makes one of the game's three timed buffs run longer.
struct TFunctionItemData {
    int Id = 0;
    std::string ItemName, Icon;
    int DurationTime = 0;     // seconds
    int8_t FunctionType = 0;  // FunctionBuff
};

class FunctionItemData : public UnitData {
public:
    FunctionItemData();
    static FunctionItemData* get() { return typed<FunctionItemData>(Type::FunctionItemData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}
    TFunctionItemData* item(int id) const { return items_.find(&TFunctionItemData::Id, id); }
    void makeItem(int type, int limitTime, int state);
    // Tells the server how a timed buff stands.
    void reportState(int type, int state, std::function<void()> done);

private:
    Rows<TFunctionItemData> items_;
};

// What a rewarded video gives, and when the next one may be seen.
struct TAdvertiseData {
    int64_t Id = 0, ItemId = 0;
    int ItemCategory = 0;
    int64_t Quantity = 0;
    int64_t LimitTime = 0;  // seconds between two views
    int8_t RewardType = 0;  // AdRewardType
    std::string Icon;
    int8_t ResetPeriod = 1, ViewCount = 0;
    int64_t UpdateTime = 0;  // of the last view; 0 = ready
};

class AdvertiseData : public UnitData {
public:
    AdvertiseData();
    static AdvertiseData* get() { return typed<AdvertiseData>(Type::AdvertiseData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}
    const std::vector<TAdvertiseData*>& videos() const { return rows_.list(); }
    int addViewCount(int id);

private:
    int sync(const JsonValue& reply);
    Rows<TAdvertiseData> rows_;
};

// The one notice that the server sends to everyone in an emergency.
struct TNoticeInfoData {
    int64_t ID = 0;
    int NoticeNo = 0;
    int16_t LanguageID = 0, NoticeType = 0;
    std::string NoticeTitle, NoticeText, NoticeURL;
};

class NoticeInfoData : public UnitData {
public:
    NoticeInfoData();
    static NoticeInfoData* get() { return typed<NoticeInfoData>(Type::NoticeInfoData); }
    bool init(TSqliteConnection*) override;
    void clear() override {}
    void reset() override {}
    void load(std::function<void(const TNoticeInfoData&)> done);

private:
    TNoticeInfoData notice_;
};

struct TJourneyInfoData {
    int Id = 0, Zone = 0, TotalExp = 0;
    int HeroID = 0;       // who is away
    int PlayResult = -1;  // 1 = over
    std::string Icon, Name;
    int64_t PlayID = 0;
    int StartTime = 0, ReqTime = 0;
};
struct TJourneyLevelData {
    int Id = 0, JourneyID = 0, PlayType = 0, TotalExp = 0, ReqTime = 0, HeroLv = 0, DropCode = 0;
};
struct TJourneyUserData {
    int Exp = 0, IcmpCount = 0, IcmpCountMax = 0;
};

// Sends a hero away for a while.
class JourneyData : public UnitData {
public:
    JourneyData();
    static JourneyData* get() { return typed<JourneyData>(Type::JourneyData); }
    bool init(TSqliteConnection* connections) override;
    void clear() override {}
    void reset() override {}

    const std::vector<TJourneyInfoData*>& journeys() const { return journeys_.list(); }
    const std::vector<TJourneyLevelData*>& levels() const { return levels_.list(); }
    const TJourneyUserData& user() const { return user_; }
    // The server's reply changes the journey and the hero who is away.
    bool begin(int level, int hero) const;  // false for an unknown level
    static void end(int play, const std::string& coins);
    static void endAtOnce(int play, const std::string& coins);

private:
    int syncPlay(const JsonValue& play);
    TJourneyInfoData* take(const JsonValue& play);

    Rows<TJourneyInfoData> journeys_;
    Rows<TJourneyLevelData> levels_;
    TJourneyUserData user_;
};

}  // namespace DB
