#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <string>
#include <vector>

#include "data/Singleton.h"
#include "stats/Stat.h"

// The stats of one source: a hero, a weapon, an artifact, a buff or a passive; at most one of each
// kind.
class StatContainer {
public:
    // Type bits.
    static constexpr int kOutside = 1;  // reaches no one's final stat
    static constexpr int kOwner = 2;    // of a fighter, who collects what is aimed at him

    explicit StatContainer(int id, int targetId = 0) : id_(id), targetId_(targetId) {}
    StatContainer(const StatContainer&) = delete;

    const std::string& getName() const { return name_; }
    void setName(const std::string& name) { name_ = name; }
    int getContainerID() const { return id_; }
    int getTargetID() const { return targetId_; }  // below 1: everyone
    void setTargetID(int id) { targetId_ = id; }
    int getBuild() const { return build_; }
    void setBuild(int build) { build_ = build; }
    int getTargets() const { return targets_; }
    void setTargets(int targets) { targets_ = targets; }
    int getContainerType() const { return type_; }
    void setContainerType(int bits) { type_ |= bits; }

    // Values stay 0 until the next update. A kind that is there already stays as it is.
    void addStatData(const DB::TStatData* row);
    void removeStatData(const DB::TStatData* row);  // by kind
    void removeAll() { stats_.clear(); }
    void updateStatBuild(int build);
    void updateStatData(const DB::TStatData* row, int build);  // by kind
    Stat getStat(int kind) const;
    const std::vector<std::unique_ptr<Stat>>& getStatArray() const { return stats_; }
    int getSize() const { return static_cast<int>(stats_.size()); }
    void reset();

private:
    std::string name_;
    int id_, targetId_;
    int build_ = 0, targets_ = 0, type_ = 0;
    std::vector<std::unique_ptr<Stat>> stats_;
};

// Every source of stats, and the final stats of those who fight.
//
// A fighter's final stat holds his own stats, those aimed at him, and those aimed at everyone. Any
// thread.
class StatController : public Singleton<StatController> {
public:
    struct TBasicValue {
        int statId = 0;
        int value = 0;
        bool registered = false;  // from the tables, not added afterwards
    };

    // --- sources ---
    StatContainer* addStatContainer(int id, int targetId = 0);  // finds or makes it
    StatContainer* addStatContainer(int id, const DB::TStatData* row);
    StatContainer* getStatContainer(int id) const;
    std::vector<StatContainer*> getStatContainers() const;  // by id
    int getContainerType(int id) const;
    void addStatData(int id, int groupId);
    // As if nobody had played yet: build level 0, and only these stats.
    void renewStatData(int id, int groupId);
    void updateContainerStatData(int id, int groupId, int build);
    void updateContainerStatData(int id, const DB::TStatData* row, int build);
    void updateContainerBuild(int id, int build, bool = true);

    // --- basic values, by kind; the last one of a kind counts ---
    void registerBasicValue(int kind, int statId, int value);  // the first of a kind wins
    void addBasicValue(int kind, int statId, int value);
    void removeBasicValue(int kind, int statId);
    void restoreBasicValue(int kind);
    BigInteger getBasicValue(int kind) const;
    void setRateStatValue(int kind, int statId, int value);
    std::vector<TBasicValue> getRateStatValueListByType(int kind) const;

    // --- final stats ---
    BigInteger getBuildFactor(int level) const;
    std::vector<const Stat*> getFinalStatList(int id) const;
    void applyToTarget(int id);   // rebuilds it
    void updateHeroStat(int id);  // after a level, a build-up or a weapon
    void updateAllHeroStat();     // after what the party shares
    // A copy: buffs may rebuild it meanwhile.
    Stat getFinalStat(int id) const;
    static BigInteger getCombatPower(const Stat& total);
    BigInteger getCombatPower(int id) const { return getCombatPower(getFinalStat(id)); }

private:
    friend Singleton;
    StatController();
    std::vector<const DB::TStatData*> rowsOf(int groupId) const;

    // Stats ask back while they are updated.
    mutable std::recursive_mutex lock_;
    std::map<int, std::unique_ptr<StatContainer>> containers_;
    std::map<int, std::vector<TBasicValue>> basicValues_, rates_;
    std::map<int, Stat> totals_;
};
