/*
 * Builds the pieces in which rewards are shown: cards with a picture and a caption, and wide rows
 * with a picture and a number. A caller creates an empty piece, then hands it the data. Setters
 * that take an icon's name turn it into a picture's name and have that picture cached before they
 * pass it on to the shared code that shows it.
 */
#include "screens/rewards/RewardNodes.h"

#include "app/AtlasComponent.h"
#include "app/AtlasManager.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "engine/base/Text.h"
#include "ui/ClippedIcon.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"

// --- cards ---

bool ObjectSlot::init() {
    engine::Node* const layout =
        Screen::init() ? load("res/dev/csb/popup/slot_object.csb") : nullptr;
    if (!layout) return false;
    setSize(part("container_bg")->size());
    layout->setPosition(middleOf(this));  // its origin is its middle
    return true;
}

void ObjectSlot::setIcon(const std::string& picture, const std::string& ground) {
    engine::Node* const place = part("clipping_node");
    // A second call replaces the first picture: the old icon goes with the children of its place,
    // and icon_ is pointed at the new one.
    place->removeAllChildren();
    icon_ = ClippedIcon::addTo(
        place, "res/dev/ui/common/clipping/img/img_clipping_slot_daily_item.png", ground);
    icon_->setIcon(picture);
}

void ObjectSlot::setSlot(const std::string& picture, const std::string& caption) {
    setIcon(picture, "");
    part<engine::Text>("label_name")->setText(caption);
}

void RewardItemSlot::setItemData(int category, const std::string& icon, const std::string& name,
                                 int count) {
    AtlasComponent* const pictures = AtlasComponent::of(this);
    // Here the icon's name is a pattern that gets a 1 filled in, while RewardBasicItem takes its
    // name as it stands.
    const std::string picture = pictures->getLocalItemSprite(engine::fill(icon, 1));
    pictures->addSpriteCache(picture);
    setIcon(picture, AtlasManager::getInstance()->getItemBG(category));
    part<engine::Text>("label_name")->setText(nameText(name));
    part<engine::Text>("label_count")->setText(engine::format("X%d", count));
}

void RewardItemSlot::fill() {
    engine::Skeleton* const light =
        SpineManager::getInstance()->getAnimation("res/local/spine/ui/get_boss_reward_item/");
    // icon_ is null until setItemData() has run, and there may be no animation; the card then
    // stays without its light.
    if (!light || !icon_) return;
    icon_->addInside(light);
    light->setAnimation(0, "animation", false);
}

// --- rows ---

bool RewardRow::init(float fontSize, int outline, float place, float anchor) {
    if (!Node::init()) return false;
    // On a HUD 1080 wide the row is 540: the picture begins at 54, and a place of 0.9 with anchor
    // 1 ends the number at 486, so that more digits grow to the left.
    const engine::Size size{SceneHudManager::getInstance()->getPlayGameHudSize().width * 0.5f, 150};
    panel_ = engine::Panel::create();
    panel_->setSize(size);
    panel_->setAnchor({0, 0.5f});
    addChild(panel_);
    icon_ = engine::ImageView::create();
    icon_->setAnchor({0, 0.5f});
    icon_->setPosition(size.width * 0.1f, size.height * 0.5f);
    panel_->addChild(icon_);
    label_ = engine::Text::create("", languageFont(), fontSize);
    if (outline > 0) label_->setOutline(OUTLINE_COLOR, outline);
    label_->setAnchor({anchor, 0.5f});
    label_->setPosition(size.width * place, size.height * 0.5f);
    panel_->addChild(label_);
    return true;
}

void RewardRow::show(const std::string& picture, const std::string& amount) {
    icon_->load(picture, engine::PictureKind::Frame);
    label_->setText(amount);
}

void RewardBasicItem::setItemData(const std::string& icon, int count) {
    AtlasComponent* const pictures = AtlasComponent::of(this);
    const std::string picture = pictures->getLocalItemSprite(icon);
    pictures->addSpriteCache(picture);
    show(picture, engine::format("%d", count));
}

void RewardPropertyItem::setProperty(int property, int amount) {
    show(GameController::getPropertyIcon(property, true), engine::format("%d", amount));
}

// The int version writes out all digits, 12500 as "12500".
void RewardPropertyItem::setProperty(int property, const BigInteger& amount) {
    show(GameController::getPropertyIcon(property, true), amount.to_currency());
}
