/*
 * Finds and shows the pictures and texts for a zone's gift and its sign. showReward turns a reward
 * into two picture names and leaves the drawing to showPicture; without a reward both names stay
 * empty, which hides the sprites but keeps them for the next call.
 */
#include "hud/Rewards.h"

#include "app/AtlasComponent.h"
#include "app/AtlasManager.h"
#include "app/FinderLocaleManager.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "engine/ui/Widgets.h"
#include "tables/ResFactoryData.h"
#include "tables/ZoneData.h"
#include "ui/Labels.h"

namespace hud {

void showPicture(engine::Node* place, const char* name, const std::string& picture, float size) {
    // The name is the key by which a later call finds the sprite again, so pictures are replaced
    // and don't pile up.
    auto* sprite = place->childByName<engine::Sprite>(name);
    if (!sprite) {
        sprite = engine::Sprite::create();
        sprite->setPosition(middleOf(place));
        place->addChild(sprite, 0, name);
    }
    sprite->setFrame(picture);
    const engine::Size natural = sprite->size();
    // A picture of 100 x 50 with size 80 gets scale 0.8 and shows as 80 x 40; one without extent
    // keeps scale 1, which avoids a division by zero.
    const float longer = std::max(natural.width, natural.height);
    sprite->setScale(longer > 0 ? size / longer : 1);
    sprite->setVisible(!picture.empty());
}

void showReward(engine::Node* place, const DB::TFactoryData* reward, float size) {
    std::string icon, ground;
    if (reward) {
        AtlasComponent* const pictures = AtlasComponent::of(place);
        icon = pictures->getLocalItemSprite(reward->Icon);
        pictures->addSpriteCache(icon);
        ground = AtlasManager::getInstance()->getItemBG(reward->ItemCategory);
    }
    // The ground is added first, so that the icon comes to lie over it.
    showPicture(place, "background", ground, size);
    showPicture(place, "icon", icon, size);
}

void showQuantity(engine::Text* label, const DB::TFactoryData* reward) {
    if (!reward) return label->setText("");
    label->setText(reward->ProductionTime > 0 ? directText("ui_0103_02")
                                              : engine::format("%d", reward->Quantity));
}

const DB::TFactoryData* rewardOfZone(int zone) {
    // If several rows name the same zone, the first one counts.
    for (const DB::TFactoryData* factory : DB::ResFactoryData::get()->factories())
        if (factory->Zone == zone) return factory;
    return nullptr;
}

std::string zoneTitlePicture(int zone) {
    // Zones 1 to 10 keep their number, 11 starts again at 1, and 20 gives 10, since a remainder of
    // 0 stands for the tenth sign.
    const int picture = zone % 10 > 0 ? zone % 10 : 10;
    return engine::format("res/dev/ui/zone/img/zone_name_%02d.png", picture);
}

std::string zoneTitleText(int zone) {
    const DB::TZoneData* const row = DB::ZoneData::get()->zone(zone);
    const bool isPainted =
        LanguageManager::getInstance()->getLanguage() == LanguageManager::English;
    return row && !isPainted ? nameText(row->ZoneName) : "";
}

}  // namespace hud
