/*
 * Works out a stat from a table row, the owner's level and the rates of his items, and words it
 * for display. Item rates gather in two sums, and compute joins them with the basic value when
 * setBasicStat is called. The text methods read that stored value but take the rates as they stand
 * now, so after a change of rates setBasicStat must run first, or the two parts of a text
 * disagree.
 */
#include "skills/TorvoStat.h"

#include <algorithm>

#include "app/FinderLocaleManager.h"
#include "battle/GameObject.h"
#include "engine/base/Text.h"
#include "stats/StatData.h"

namespace {

// How a stat reads: alone; before the items' share; that share, and how its number is written.
struct Texts {
    int kind;
    const char *own, *whole, *items, *share;
};
constexpr Texts kTexts[] = {
    {stat_kind::AD, "data_0006", "data_0006", "data_0006_02", nullptr},
    {stat_kind::HP, "data_0008", "data_0008", "data_0008_02", nullptr},
    {stat_kind::DR, "data_0009_01", "data_0009_01", "data_0011_02", "%.02f"},
    {stat_kind::AS, "data_0007", "data_0007", "data_0007_02", nullptr},
    {stat_kind::CR, "data_0010_01", "data_0010_01", "data_0011_02", "%.02f"},
    {stat_kind::CD, "data_0011_01", "data_0011_01", "data_0011_02", "%.01f"},
    {stat_kind::SD, "data_0013_01", "data_0014_01", "data_0011_02", "%.01f"},
    {stat_kind::SC, "data_0015", "data_0015_01", nullptr, nullptr},  // any other kind, too
};

const Texts& textsOf(int kind) {
    // The last row is left out of the search: std::find_if returns its position when nothing
    // matches, which makes it the fallback.
    const auto found = std::find_if(std::begin(kTexts), std::end(kTexts) - 1,
                                    [kind](const Texts& texts) { return texts.kind == kind; });
    return *found;
}

// The values of these two are kept as decimal text, as a float would lose digits of large numbers.
bool isBig(int kind) {
    return kind == stat_kind::AD || kind == stat_kind::HP;
}

float scaled(const BigInteger& value, float unit) {
    return static_cast<float>(value.to_number()) * unit;
}

template <class Argument>
std::string text(const char* id, const Argument& argument) {
    return engine::fill(directText(id), argument);
}

}  // namespace

TorvoStatContainer::TorvoStatContainer(int kind, const DB::TStatData& row) : kind_(kind) {
    basic_ = kind == stat_kind::CD ? row.BasicRate : BigInteger(row.BasicValue);
    // A basic value below 1 becomes 40000, which compute reads as 4, the same as value_ holds
    // before the first computing.
    if (kind == stat_kind::AS && basic_ < BigInteger::ONE) basic_ = 40000;
    value_ = isBig(kind) ? "1" : kind == stat_kind::AS ? "4" : "0";
}

BigInteger* TorvoStatContainer::sourceOf(std::string_view name) {
    return name == "Weapon" ? &weapon_ : name == "Artifact" ? &artifact_ : nullptr;
}

void TorvoStatContainer::addStatValue(std::string_view source, const BigInteger& rate) {
    if (BigInteger* sum = sourceOf(source)) *sum += rate;
}

void TorvoStatContainer::removeItemValueData(std::string_view source) {
    if (BigInteger* sum = sourceOf(source)) *sum = BigInteger::ZERO;
}

void TorvoStatContainer::removeAllItemValueData() {
    weapon_ = artifact_ = BigInteger::ZERO;
}

void TorvoStatContainer::setBasicStat(std::function<void()> done) {
    // Stored before the call, so done already reads the new value.
    value_ = compute();
    if (done) done();
}

engine::Value TorvoStatContainer::compute() const {
    const BigInteger rate = getStatRateValue();
    switch (kind_) {
        case stat_kind::AD:
        case stat_kind::HP: {
            const int level = owner_ ? owner_->getLevel() + owner_->getBuild() : 1;
            const auto factor = kind_ == stat_kind::AD ? &DB::TStatFactorData::HeroFactorAD
                                                       : &DB::TStatFactorData::HeroFactorHP;
            // Basic 10 at level 3 with a factor of 5 grows to 10 * (5 + 3) = 80. A rate of 2550
            // counts as 25 whole percent and adds 80 * 25 / 100 = 20, which makes 100.
            const BigInteger grown =
                basic_ * (DB::StatData::get()->heroFactor(level, factor) + BigInteger(level));
            return (grown + grown * (rate / 100) / 100).to_string();
        }
        case stat_kind::DR:
            // The sum is capped at 8000, which gives 80.
            return scaled(std::min(basic_ + rate, BigInteger(8000)), 0.01f);
        case stat_kind::AS:
            // Here the items take away: 40000 with a rate of 2500 gives 3.75, and they lower the
            // value by at most 1.
            return scaled(basic_ - std::min(rate, BigInteger(10000)), 0.0001f);
        case stat_kind::CR:
            return scaled(std::min(basic_ + rate, BigInteger(10000)), 0.01f);
        case stat_kind::CD:
            return scaled(basic_ + rate, 0.01f);
        case stat_kind::SD:
            return scaled(basic_ + rate, 1);
    }
    // Other kinds rest on the items alone; the basic value has no part, and the result is capped
    // at 2.
    return scaled(std::min(rate, BigInteger(20000)), 0.0001f);
}

std::string TorvoStatContainer::getStatLocaleStr() const {
    const Texts& texts = textsOf(kind_);
    if (kind_ == stat_kind::AD) return text(texts.own, BigInteger(value_.asString()).to_currency());
    if (kind_ == stat_kind::HP) return text(texts.own, value_.asString());
    if (kind_ == stat_kind::CD) return text(texts.own, engine::format("%.01f", value_.asFloat()));
    return text(texts.own, value_.asFloat());
}

std::string TorvoStatContainer::getLocaleAllStatInfo() const {
    const Texts& texts = textsOf(kind_);
    const BigInteger rate = getStatRateValue();
    if (isBig(kind_))
        return text(texts.whole, BigInteger(value_.asString()).to_currency()) + " " +
               text(texts.items, std::max(rate / 100, BigInteger::ZERO).to_currency());
    if (!texts.items) return text(texts.whole, value_.asFloat());
    const std::string whole = kind_ == stat_kind::CD
                                  ? text(texts.whole, engine::format("%.01f", value_.asFloat()))
                                  : text(texts.whole, value_.asFloat());
    // Of the rows with an items text, AS is the one that gets here; its share has the same cap as
    // in compute.
    if (!texts.share)
        return whole + " " + text(texts.items, scaled(std::min(rate, BigInteger(10000)), 0.0001f));
    // Not capped as the value is: a DR of 7000 with a rate of 2000 has the value 80 but the share
    // 20.00.
    const float share = scaled(rate, kind_ == stat_kind::SD ? 1 : 0.01f);
    return whole + " " + text(texts.items, engine::format(texts.share, share));
}

std::unique_ptr<TorvoStatContainer> TorvoStatFactory::create(int kind, const DB::TStatData* row) {
    // No row gives no container, so callers have to test for null.
    return row ? std::make_unique<TorvoStatContainer>(kind, *row) : nullptr;
}
