#pragma once

#include <functional>
#include <memory>
#include <string_view>

#include "data/Records.h"
#include "engine/base/Value.h"

class GameObject;

// One stat of a fighter by itself: its basic value from a row, what his weapon and his artifacts
// add, and the texts that show both. Attack and hit points also grow with the fighter's level.
//
//   auto attack = TorvoStatFactory::create(stat_kind::AD, row);
//   attack->setOwner(hero);
//   attack->addStatValue("Weapon", 2550);  // in 1/10000
//   attack->setBasicStat([] { ... });      // computes, then calls back once
class TorvoStatContainer {
public:
    TorvoStatContainer(int kind, const DB::TStatData& row);
    void setOwner(const GameObject* owner) { owner_ = owner; }

    // "Weapon" or "Artifact"; others do nothing. The value follows with the next `setBasicStat`.
    void addStatValue(std::string_view source, const BigInteger& rate);
    void removeItemValueData(std::string_view source);
    void removeAllItemValueData();

    void setBasicStat(std::function<void()> done);
    const engine::Value& getStatValue() const { return value_; }  // big ones as text
    const BigInteger& getStatBasic() const { return basic_; }
    BigInteger getStatRateValue() const { return weapon_ + artifact_; }

    std::string getStatLocaleStr() const;
    std::string getLocaleAllStatInfo() const;  // with the share of the items

private:
    BigInteger* sourceOf(std::string_view name);
    engine::Value compute() const;

    const int kind_;
    const GameObject* owner_ = nullptr;
    BigInteger basic_, weapon_, artifact_;
    engine::Value value_;
};

class TorvoStatFactory {
public:
    static std::unique_ptr<TorvoStatContainer> create(int kind, const DB::TStatData* row);
};
