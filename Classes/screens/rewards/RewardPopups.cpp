/*
 * Shows a popup with a fanfare for a new hero or an item. init() keeps what is to be shown, for
 * fill() and languageChanged() to read. The derived fill() runs the shared one first, which makes
 * the title, the button and two containers; then it puts its thing into content(), writes the
 * texts and calls celebrate(). This order matters, since the later steps use nodes that the shared
 * fill() has made.
 */
#include "screens/rewards/RewardPopups.h"

#include "app/AtlasComponent.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/SpineManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "tables/HeroData.h"
#include "ui/BasicButton.h"
#include "ui/Labels.h"

namespace {

constexpr engine::Vec2 kMiddle{0.5f, 0.5f};
constexpr float kHeroScale = 1.4f;
constexpr float kPatience = 60;
constexpr float kItemSize = 220;  // its longer side

}  // namespace

// --- RewardPopupBase ---

void RewardPopupBase::fill() {
    const auto addContainer = [this](const char* name) {
        auto* container = engine::Node::create();
        container->setName(name);
        area_->addChild(container);
        container->setPosition(middleOf(area_));
        return container;
    };
    // Added first, so that the rays are drawn behind the thing, although celebrate() adds them
    // after it.
    light_ = addContainer("container_spine");
    content_ = addContainer("container_content");
    // Dividing by the height turns fixed heights into fractions: in an area 1000 high the title
    // stands at 0.85 and the button at 0.25.
    const float height = area_->size().height;
    title_ = addText("txt_title", 40, {0.5f, 850 / height}, kMiddle);
    button_ = addButton("btn_ok", 401, {0.5f, 250 / height}, kMiddle, "ui_0036");
    onTap(button_, [this] { closePopup(); });
    show(InOut);
}

void RewardPopupBase::setTitle(const std::string& text) {
    title_->setText(text);
}

void RewardPopupBase::celebrate() {
    addFigure(light_, "res/local/spine/reward/backlight/", "spine_backlight", {}, "create");
    addFigure(light_, "res/local/spine/ui/fanfare/", "spine_title", {0, 400}, "congrate");
    addShine(button_);
    AudioManager::getInstance()->playSe("SE.Mode.Common.Result.Congri");
}

// --- RewardPopupHero ---

bool RewardPopupHero::init(int heroId) {
    hero_ = DB::HeroData::get()->hero(heroId);
    // An unknown id stops here, so fill() and languageChanged() can use hero_ without a check.
    return hero_ && RewardPopupBase::init();
}

void RewardPopupHero::fill() {
    RewardPopupBase::fill();
    if (engine::Skeleton* hero = SpineManager::getInstance()->getAnimation(hero_->Motion)) {
        hero->setName("spine_hero");
        hero->setScale(kHeroScale);
        // The shift counts from the unscaled height: a figure 500 high moves down by 400, though
        // it is drawn 700 high.
        hero->setPosition(0, -0.8f * hero->data()->size().height);
        hero->setSkin("skin_01");
        hero->setAttachment("tier_a", "tier_a_11");
        hero->setAttachment("tier_b", "tier_b_11");
        hero->setAnimation(0, "home", true);
        content()->addChild(hero);
    }
    setTexts({{"btn_ok>label_value", "ui_0119_03"}});
    languageChanged();
    celebrate();
    // He has joined already, and fights on when nobody is there to welcome him.
    runAction(engine::actions::sequence(
        {engine::actions::delay(kPatience), engine::actions::call([this] { closePopup(); })}));
}

void RewardPopupHero::languageChanged() {
    setTitle(engine::fill(directText("data_0032"), nameText(hero_->HeroName)));
}

// --- RewardPopupItem ---

bool RewardPopupItem::init(const std::string& name, const std::string& icon) {
    name_ = name;
    icon_ = icon;
    // A failed init leaves before the indicator is shown, so each showing is followed by its
    // closing.
    if (!RewardPopupBase::init()) return false;
    events::post(events::showIndicatorLoading);
    atlas()->addAtlas("res/dev/ui/item/sheet_item_store.plist");
    events::post(events::closeIndicator);
    return true;
}

void RewardPopupItem::fill() {
    RewardPopupBase::fill();
    auto* icon = engine::Sprite::createWithFrame(icon_);
    const engine::Size size = icon->size();
    // The longer side becomes 220: a picture of 440 by 110 gets the scale 0.5. Without a picture
    // there may be no size to divide by.
    if (icon->hasPicture()) icon->setScale(kItemSize / std::max(size.width, size.height));
    content()->addChild(icon);
    setTexts({{"btn_ok>label_value", "ui_0074"}});
    languageChanged();
    celebrate();
}

// An item may have a name of its own among the texts of the screens.
void RewardPopupItem::languageChanged() {
    setTitle(directText(nameText(name_)));
}
