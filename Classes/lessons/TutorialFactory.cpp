/*
 * Looks up a lesson's maker by name in a table that is built on the first call and kept from then
 * on.
 */
#include "lessons/TutorialFactory.h"

#include "data/NameHash.h"
#include "engine/base/Text.h"
#include "lessons/TutorialHeroes.h"
#include "lessons/TutorialSenario.h"

namespace {

// Each number up to this one needs its row in TutorialContentBase::initalize, or its lesson opens
// no screen.
constexpr int kContentLessons = 9;

NameFactory<TutorialBase> makers() {
    NameFactory<TutorialBase> all;
    // The makers hold references to the rows, which therefore have to outlive the table.
    for (const auto& row : TutorialSenario::rows())
        all.add(row.name, [&row] { return TutorialSenario::create(row); });
    for (const HeroKind& hero : kHeroKinds)
        all.add(hero.joining, [&hero] { return TutorialHeroes::create(hero); });
    for (int i = 1; i <= kContentLessons; ++i)
        all.add(engine::format("tu_c_%02d", i), [] { return TutorialContentBase::create(); });
    return all;
}

}  // namespace

TutorialBase* TutorialFactory::create(std::string_view name) {
    static const NameFactory<TutorialBase> all = makers();
    return all.create(name);
}
