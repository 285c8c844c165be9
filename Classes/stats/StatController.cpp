/*
 * Keeps the sources of stats, the basic values they build on and a finished total for each target.
 * Changing a container recomputes its own stats but not the totals: applyToTarget() gathers the
 * stats that count for an id and stores the sum, which getFinalStat() then hands out. So callers
 * update containers first and apply afterwards. One recursive lock guards the maps, as the methods
 * call each other while holding it. The combat power is worked out from a total alone, without any
 * of this state.
 */
#include "stats/StatController.h"

#include <algorithm>

#include "app/Links.h"
#include "data/Tables.h"
#include "engine/base/Log.h"
#include "stats/StatData.h"

// --- one source ---

void StatContainer::addStatData(const DB::TStatData* row) {
    for (const auto& stat : stats_)
        if (stat->getStatData() && stat->getStatData()->StatType == row->StatType) return;
    stats_.push_back(std::make_unique<Stat>(row));
    // Needed before any update, since the stat asks its container for the build level.
    stats_.back()->setContainer(this);
}

void StatContainer::removeStatData(const DB::TStatData* row) {
    std::erase_if(stats_, [row](const auto& stat) {
        // Compares the kind, not the pointer, so another row of the same kind serves as well to
        // remove the stat.
        return stat->getStatData() && stat->getStatData()->StatType == row->StatType;
    });
}

void StatContainer::updateStatBuild(int build) {
    // Must be stored before the loop, because most stats read the level from here and not from the
    // argument.
    build_ = build;
    for (const auto& stat : stats_) stat->updateBuild(build);
}

void StatContainer::updateStatData(const DB::TStatData* row, int build) {
    build_ = build;
    for (const auto& stat : stats_)
        if (stat->getStatData() && stat->getStatData()->StatType == row->StatType)
            return stat->updateStatData(row);
}

Stat StatContainer::getStat(int kind) const {
    Stat total;
    for (const auto& stat : stats_)
        if (stat->getType() == kind) total += *stat;
    return total;
}

void StatContainer::reset() {
    for (const auto& stat : stats_) stat->reset();
}

// --- all of them ---

namespace {

using Guard = std::lock_guard<std::recursive_mutex>;

}  // namespace

StatController::StatController() {
    StatContainer* system = addStatContainer(1);
    // Marked as outside, so that owners do not collect its stats in getFinalStatList().
    system->setContainerType(StatContainer::kOutside);
    system->setName("system");
}

StatContainer* StatController::addStatContainer(int id, int targetId) {
    const Guard guard(lock_);
    auto& container = containers_[id];
    // A container that exists already is returned unchanged, and its target stays what it was
    // whatever targetId says.
    if (!container) container = std::make_unique<StatContainer>(id, targetId);
    return container.get();
}

StatContainer* StatController::addStatContainer(int id, const DB::TStatData* row) {
    const Guard guard(lock_);
    // Has to be asked before the next line, which creates the container. An existing one does not
    // get the row.
    const bool isNew = !containers_.contains(id);
    StatContainer* container = addStatContainer(id);
    if (isNew && row) container->addStatData(row);
    return container;
}

StatContainer* StatController::getStatContainer(int id) const {
    const Guard guard(lock_);
    const auto container = containers_.find(id);
    return container == containers_.end() ? nullptr : container->second.get();
}

std::vector<StatContainer*> StatController::getStatContainers() const {
    const Guard guard(lock_);
    std::vector<StatContainer*> all;
    for (const auto& [id, container] : containers_) all.push_back(container.get());
    return all;
}

int StatController::getContainerType(int id) const {
    const StatContainer* container = getStatContainer(id);
    return container ? container->getContainerType() : 0;
}

std::vector<const DB::TStatData*> StatController::rowsOf(int groupId) const {
    return DB::StatData::get()->group(groupId);
}

void StatController::addStatData(int id, int groupId) {
    const Guard guard(lock_);
    StatContainer* container = getStatContainer(id);
    if (!container) return;
    // Rows whose kind is present already are skipped, so calling this twice adds nothing.
    for (const DB::TStatData* row : rowsOf(groupId)) container->addStatData(row);
}

void StatController::renewStatData(int id, int groupId) {
    const Guard guard(lock_);
    if (StatContainer* container = getStatContainer(id)) {
        container->updateStatBuild(0);  // takes back what they add to basic values
        // Has to follow the update to level 0, which works through the very stats that are removed
        // here.
        container->removeAll();
    }
    addStatData(id, groupId);
    // The stored total came from the old rows. Until applyToTarget() runs again, getFinalStat()
    // gives an empty Stat for this id.
    totals_.erase(id);
}

void StatController::updateContainerStatData(int id, int groupId, int build) {
    const Guard guard(lock_);
    for (const DB::TStatData* row : rowsOf(groupId)) updateContainerStatData(id, row, build);
}

void StatController::updateContainerStatData(int id, const DB::TStatData* row, int build) {
    const Guard guard(lock_);
    if (StatContainer* container = getStatContainer(id)) container->updateStatData(row, build);
}

void StatController::updateContainerBuild(int id, int build, bool) {
    const Guard guard(lock_);
    if (StatContainer* container = getStatContainer(id)) container->updateStatBuild(build);
}

// --- basic values ---

void StatController::registerBasicValue(int kind, int statId, int value) {
    const Guard guard(lock_);
    // The first registration of a kind stands; a later one with another value is ignored.
    basicValues_.try_emplace(kind, std::vector<TBasicValue>{{statId, value, true}});
}

void StatController::addBasicValue(int kind, int statId, int value) {
    const Guard guard(lock_);
    const auto values = basicValues_.find(kind);
    // Without a registered value for the kind there is nothing to add to, and the call has no
    // effect.
    if (values != basicValues_.end()) values->second.push_back({statId, value, false});
}

void StatController::removeBasicValue(int kind, int statId) {
    const Guard guard(lock_);
    const auto values = basicValues_.find(kind);
    // Goes by the id alone, so a registered value with this id is removed too.
    if (values != basicValues_.end())
        std::erase_if(values->second,
                      [statId](const TBasicValue& value) { return value.statId == statId; });
}

void StatController::restoreBasicValue(int kind) {
    const Guard guard(lock_);
    const auto values = basicValues_.find(kind);
    if (values != basicValues_.end())
        std::erase_if(values->second, [](const TBasicValue& value) { return !value.registered; });
}

BigInteger StatController::getBasicValue(int kind) const {
    const Guard guard(lock_);
    const auto values = basicValues_.find(kind);
    // The latest entry counts, not the sum: with 1000 registered and 1080 added after it, this
    // gives 1080. Whoever adds an entry must therefore include what was there before, as
    // Stat::updateRate() does.
    return values == basicValues_.end() || values->second.empty() ? 0 : values->second.back().value;
}

void StatController::setRateStatValue(int kind, int statId, int value) {
    const Guard guard(lock_);
    auto& rates = rates_[kind];
    for (TBasicValue& rate : rates)
        if (rate.statId == statId) {
            // Replacing the old rate keeps repeated updates of the same stat from piling up.
            rate.value = value;
            return;
        }
    rates.push_back({statId, value, false});
}

std::vector<StatController::TBasicValue> StatController::getRateStatValueListByType(
    int kind) const {
    const Guard guard(lock_);
    const auto rates = rates_.find(kind);
    // A copy, so the caller can go through it while the rates change.
    return rates == rates_.end() ? std::vector<TBasicValue>() : rates->second;
}

// --- final stats ---

BigInteger StatController::getBuildFactor(int level) const {
    // Level 0 gives the factor 0, with which AD and HP rows add nothing to a total. Above that,
    // level 10 with a hero factor of 5 gives 15.
    if (level == 0) return 0;
    return BigInteger(level) + DB::StatData::get()->heroFactor(level);
}

std::vector<const Stat*> StatController::getFinalStatList(int id) const {
    const Guard guard(lock_);
    std::vector<const Stat*> stats;
    const bool collects = getContainerType(id) & StatContainer::kOwner;
    for (const auto& [containerId, container] : containers_) {
        const int target = container->getTargetID();
        // For an owner with id 7, containers aimed at 7 count, and so do those with a target below
        // 1, which serve every owner; one aimed at 8 or marked as outside does not. An id that is
        // no owner gets just the stats of its own container.
        const bool counts = collects
                                ? (target == id || target < 1) &&
                                      !(container->getContainerType() & StatContainer::kOutside)
                                : containerId == id;
        if (!counts) continue;
        // The pointers belong to the containers and are valid as long as those keep their stats.
        for (const auto& stat : container->getStatArray()) stats.push_back(stat.get());
    }
    return stats;
}

void StatController::applyToTarget(int id) {
    const Guard guard(lock_);
    const StatContainer* container = getStatContainer(id);
    if (!container) return;
    Stat total;
    // Must be set before the loop, since each AD and HP row is multiplied by it while being added.
    total.setBuildFactor(getBuildFactor(container->getBuild()));
    if (container->getContainerType() & StatContainer::kOwner) {
        // Called before the list is gathered, so that whatever it changes in the containers is
        // counted. It runs with the lock held.
        if (const auto& ready = Links::get().readyBuffs) ready(id);
        for (const Stat* stat : getFinalStatList(id)) total += *stat;
    }
    // Stored for other containers as well, with nothing but the build factor in it.
    totals_[id] = total;
}

Stat StatController::getFinalStat(int id) const {
    const Guard guard(lock_);
    const auto total = totals_.find(id);
    return total == totals_.end() ? Stat() : total->second;
}

void StatController::updateHeroStat(int id) {
    // The new total is stored before the listener is told, so it can read it with getFinalStat().
    applyToTarget(id);
    if (const auto& tell = Links::get().heroHasGrown) tell(id);
}

void StatController::updateAllHeroStat() {
    for (const DB::THeroData* hero : tables::heroes()) {
        applyToTarget(hero->Id);
        if (const auto& tell = Links::get().heroStatsChanged) tell(hero->Id, true);
    }
}

BigInteger StatController::getCombatPower(const Stat& total) {
    // The two references point into the total and are not copies.
    const BigInteger ad = total.getAD() / 100, &cd = total.getCD(), &sd = total.getSD();
    const int as = total.getAS(), sc = total.getSC(), cr = total.getCR();
    const int adr = total.getADR(), hpr = total.getHPR();
    // The whole reduction and more would divide by nothing.
    const int dr = std::min(total.getDR(), 9999), drr = std::min(total.getDRR(), 9999);

    // The plain stats are added beside their product, so each counts even when the other is 0.
    // With ad at 1000 and adr at 500 this gives 50 + 1500 = 1550.
    const BigInteger x = ad * adr / 10000 + (ad + adr);
    // getAS() stops at 20000, so the product adds at most x once more. An x of 1550 with 10000
    // gives 775 + 11550 = 12325.
    const BigInteger speed = x * as / 20000 + (x + as);
    // The plain part of cd counts from 20000 up. With x at 1550, cd at 25000 and cr at 2000, (3875
    // + 5000) * 2000 / 10000 + 2000 gives 3775.
    const BigInteger critical = (x * cd / 10000 + (cd - 20000)) * cr / 10000 + cr;
    const BigInteger skill = x * sd / 10000 / 2 + sd;
    // A skill of 21550 with sc at 10000 contributes 4310 + 21550 + 10000 = 35860.
    const BigInteger offence = speed + critical + (skill * sc / 50000 + skill + sc);

    const BigInteger hp = total.getHP() / 1000;
    // Reduction stretches the health: dr at 5000 makes the quotient 20000, which doubles an hp of
    // 1000 to 2000, and dr itself brings it to 7000.
    const BigInteger reduced = hp * (100000000 / (10000 - dr)) / 10000 + dr;
    const BigInteger more = reduced * (hpr / 10000 + 1) + hpr;
    // The same stretch for drr: at 2000 the quotient is 12500, so 7000 becomes 8750, and 2000 is
    // added on top.
    return offence + more * (100000000 / (10000 - drr)) / 10000 + drr;
}
