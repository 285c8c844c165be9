/*
 * Builds a hero's figure from his table row, dresses it in the suit he wears and hangs his best
 * owned weapon on it; without a figure the node still stands, empty, and setSkin does nothing.
 */
#include "screens/heroes/HeroAvatar.h"

#include <tuple>

#include "app/SpineManager.h"
#include "engine/base/Text.h"
#include "tables/HeroData.h"
#include "tables/ItemSkinData.h"
#include "tables/WeaponData.h"

bool HeroAvatar::init(int heroId, float scale) {
    const DB::THeroData* const hero = DB::HeroData::get()->hero(heroId);
    if (!Node::init() || !hero) return false;
    setCascadesColor(true);
    setAnchor({0.5f, 0});
    figure_ = SpineManager::getInstance()->getAnimation(hero->Motion);
    if (!figure_) return true;
    figure_->setScale(scale);
    addChild(figure_);
    const DB::TItemSkinData* const skin = DB::ItemSkinData::get()->worn(heroId, hero->SkinNum);
    setSkin(skin ? skin->Skin : "");
    setWeaponItem(heroId);
    return true;
}

void HeroAvatar::setSkin(const std::string& skin) {
    if (!figure_) return;
    if (!skin.empty()) figure_->setSkin(skin);
    figure_->setAnimation(0, "home", true);
}

void HeroAvatar::setWeaponItem(int heroId) {
    // Grade counts before number: {3, 1} beats {2, 4} and gives tier_a_31 and tier_b_31. With no
    // weapon owned, {1, 1} stays and picks the _11 attachments.
    std::tuple<int, int> best{1, 1};  // grade, number
    for (const DB::TItemData* weapon : DB::WeaponData::get()->ownedWeaponsOf(heroId))
        best = std::max(best, std::tuple<int, int>{weapon->Grade, weapon->WeaponNum});
    for (const std::string slot : {"tier_a", "tier_b"})
        figure_->setAttachment(
            slot, slot + engine::format("_%d%d", std::get<0>(best), std::get<1>(best)));
}
