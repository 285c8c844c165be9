/*
 * Makes tables of data on demand, loads them in a fixed order, and joins or splits comma lists.
 * The first request for a kind creates its table through the registered maker, or as a NullData,
 * and the DataHelper keeps it until its own end. Loading fetches its tables the same way, so
 * makers have to be registered before that; a later one does not replace a table already made.
 */
#include "data/DataHelper.h"

#include "data/Database.h"

namespace DB {

namespace {

// For kinds that have no table: every operation throws.
class NullData : public UnitData {
public:
    // Success here lets loading go on past a kind without a maker.
    bool init(TSqliteConnection*) override { return true; }
    void clear() override {}
    void reset() override {}
};

std::unordered_map<int, DataFactory::Maker>& makers() {
    // Built at the first call, so makers can be registered even while other globals are still
    // being set up.
    static std::unordered_map<int, DataFactory::Maker> byType;
    return byType;
}

// The order in which tables load: those that others read first. With the progress told after each.
struct Step {
    UnitData::Type type;
    int percent;
};
using Type = UnitData::Type;
constexpr Step kSteps[] = {
    {Type::StatData, 5},          {Type::ScoreData, 8},         {Type::ZoneData, 11},
    {Type::ArtifactData, 13},     {Type::BuffData, 16},         {Type::DailyGiftData, 19},
    {Type::DailyDungeonData, 22}, {Type::DropItemData, 24},     {Type::DungeonData, 27},
    {Type::BossModeData, 30},     {Type::FunctionItemData, 33}, {Type::GameContentData, 36},
    {Type::JourneyData, 38},      {Type::MonsterData, 41},      {Type::HeroData, 44},
    {Type::NormalItemData, 47},   {Type::NoticeInfoData, 49},   {Type::PassiveItemData, 52},
    {Type::QuestData, 55},        {Type::RankingData, 58},      {Type::ResourceItemData, 61},
    {Type::ShopData, 63},         {Type::SkillData, 66},        {Type::ItemSkinData, 69},
    {Type::StageModeData, 72},    {Type::TutorialData, 75},     {Type::UserServiceData, 77},
    {Type::UserMessageData, 80},  {Type::WeaponData, 83},       {Type::RewardItemData, 86},
    {Type::ResFactoryData, 88},   {Type::CalenderData, 91},     {Type::AdvertiseData, 94},
    {Type::SceneCartoonData, 97}, {Type::EventBuffData, 0},
};

}  // namespace

void DataFactory::registerMaker(UnitData::Type type, Maker maker) {
    makers()[static_cast<int>(type)] = std::move(maker);
}

UnitData* DataFactory::create(UnitData::Type type) {
    const auto maker = makers().find(static_cast<int>(type));
    return maker == makers().end() ? new NullData() : maker->second();
}

DataHelper::~DataHelper() {
    for (const std::atomic<UnitData*>& table : tables_) delete table;
    for (const auto& [type, table] : others_) delete table;
}

UnitData* DataHelper::getUnitData(UnitData::Type type) {
    const int number = static_cast<int>(type);
    const bool isKind = number >= 0 && number < kKinds;
    if (isKind)
        if (UnitData* table = tables_[static_cast<std::size_t>(number)]) return table;
    // Tables already made are returned above without the lock. Other numbers always take it, since
    // an insertion may rearrange the map during a lookup.
    std::lock_guard guard(making_);
    if (!isKind) {
        UnitData*& table = others_[number];
        if (!table) table = DataFactory::create(type);
        return table;
    }
    std::atomic<UnitData*>& table = tables_[static_cast<std::size_t>(number)];
    // Looked at again under the lock: another thread may have made the table since the first look,
    // and a second one would replace it and leak.
    if (!table) table = DataFactory::create(type);
    return table;
}

bool DataHelper::initialize(DataHelperLoadListener* listener) {
    const auto tell = [&](int percent) {
        // A step with 0 percent reports nothing, so the last figure told is 97.
        if (listener && percent > 0) listener->onDataHelperProgress(percent);
    };
    const OpenDatabases open;  // closes them however this ends
    TSqliteConnection connections = open.connections();
    tell(2);
    for (const Step& step : kSteps) {
        // The first failure ends the loading with false, and later tables stay unloaded.
        // EventBuffData may fail without harm to the result, which relies on it being the last
        // step.
        if (!getUnitData(step.type)->init(&connections)) return step.type == Type::EventBuffData;
        tell(step.percent);
    }
    return true;
}

std::string serialize_array(const std::string* items, int count) {
    std::string text;
    for (int i = 0; i < count; ++i) {
        // Commas inside an item are not escaped, so such an item comes back as several.
        if (i > 0) text += ',';
        text += items[i];
    }
    return text;
}

std::vector<std::string> deserialize_array(const std::string& text) {
    std::vector<std::string> items;
    for (std::size_t at = 0; at < text.size();) {
        // Without a further comma the item runs to the end of the text. "a,,b" gives "a", "" and
        // "b", while "a," gives only "a" because the loop stops at the end.
        const std::size_t end = std::min(text.find(',', at), text.size());
        items.push_back(text.substr(at, end - at));
        at = end + 1;
    }
    return items;
}

}  // namespace DB
