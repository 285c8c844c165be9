/*
 * Sets up the buttons and listeners first and brings in the goods only once endPlay has been
 * answered. From then on load renews the tables, makes the groups of the current counter and has
 * setScrollView stack them. A change of counter, play date or language goes through load too,
 * which does nothing while isOpen_ is false.
 */
#include "screens/shop/ShopLayer.h"

#include "app/AudioManager.h"
#include "app/AuthController.h"
#include "app/Events.h"
#include "app/Ids.h"
#include "app/PlayDataManager.h"
#include "app/SpineManager.h"
#include "platform/LogManager.h"
#include "screens/shop/ShopFactory.h"
#include "screens/shop/ShopGroups.h"
#include "tables/StageModeData.h"
#include "ui/SceneHudManager.h"

namespace {

constexpr float kGap = 24;

}  // namespace

bool ShopLayer::init() {
    holdBattle();
    return TorvoPopup::init() && createPopup("res/dev/csb/popup/store/layer_store.csb", this, 0);
}

void ShopLayer::onEnter() {
    TorvoPopup::onEnter();
    LogManager::getInstance()->sendLog(static_cast<int>(AnalyticsKind::ViewContent),
                                       content_id::kShopButton, content_id::kShopButton);
}

void ShopLayer::onExit() {
    // The ground hangs from the HUD manager, not from this layer, so it wouldn't go with it. It is
    // null if the shop closes before endPlay was answered.
    if (purseGround_) purseGround_->removeFromParent();
    events::post(events::beginStagePlay);
    TorvoPopup::onExit();
}

// Its ground hides the battle, which needn't be painted then.
void ShopLayer::draw(engine::Canvas& canvas, const engine::Transform&) {
    if (area_->isVisible()) canvas.cover({background_->toWorldSpace({}), background_->size()});
}

void ShopLayer::fill() {
    setPanelOpacity(0);  // the purse stays readable
    isGuest_ = AuthController::getInstance()->isLoggedInGuest();
    // Guests stay at this counter, since change() turns them away.
    counter_ = isGuest_ ? ShopCategory::Ruby : ShopCategory::Cash;
    face_ = SpineManager::getInstance()->addAnimation(part("spine_menu"),
                                                      "res/local/spine/ui/btn_store/",
                                                      isGuest_ ? "ruby_guest" : "cash_idle", true);
    if (face_)
        face_->setCompleteListener([this](int, const std::string& done) {
            // Only the end of a press animation completes a change; the idle ones must not release
            // isChanging_.
            if (done != "cash_press" && done != "ruby_press") return;
            // cash_press leads away from the cash counter, so the ruby idle follows it, and the
            // reverse.
            face_->setAnimation(0, done == "cash_press" ? "ruby_idle" : "cash_idle", true);
            isChanging_ = false;
        });
    onTap(
        "btn_back", [this] { closePopup(); }, "SE.UI.Button.Push02");
    onTap(
        "btn_menu", [this] { change(); }, "");
    events::hear(events::closeStore, this, [this] { closePopup(); });
    events::hear(events::changeGamePlayDate, this, [this] { load(); });

    PlayDataManager::getInstance()->setPlayModeResult(1);
    DB::StageModeData::get()->endPlay(whenAnswered([this] {
        // Must be set before load(), which would return at once otherwise.
        isOpen_ = true;
        coverPurse();
        load();
        show(Drop);
    }));
}

// Below the purse, which lies below the shop.
void ShopLayer::coverPurse() {
    auto* const ground = engine::Panel::create();
    ground->setSize({size().width, size().height - background_->size().height});
    ground->setPosition(0, background_->size().height);
    ground->setBackgroundColor({0x14, 0x1A, 0x2E});
    ground->setBackgroundOpacity(255);
    SceneHudManager::getInstance()->addChild(ground, SceneHudManager::DetailMenu);
    purseGround_ = ground;
}

void ShopLayer::change() {
    if (isGuest_ || isChanging_) return;
    AudioManager::getInstance()->playSe("SE.UI.Button.ShopTab");
    const bool wasCash = counter_ == ShopCategory::Cash;
    counter_ = wasCash ? ShopCategory::Ruby : ShopCategory::Cash;
    // Without a skeleton, or if the animation can't start, this stays false, so the button isn't
    // locked waiting for an end that never comes.
    isChanging_ = face_ && face_->setAnimation(0, wasCash ? "cash_press" : "ruby_press", false);
    load();
    // load() keeps the scrolled distance, which means nothing among the other counter's goods.
    part<engine::ScrollView>("scrollview_items")->jumpToTopLeft();
}

void ShopLayer::load() {
    if (!isOpen_) return;
    DB::ShopData::get()->renew();
    groups_ = ShopFactory::create(counter_);
    auto* const view = part<engine::ScrollView>("scrollview_items");
    view->removeAllChildren();
    for (ShopGroupBase* group : groups_) view->addChild(group);
    setScrollView();
}

void ShopLayer::setScrollView() {
    // Starts one gap short, as there is none below the last group: heights of 300 and 200 give -24
    // + 324 + 224 = 524.
    float height = -kGap;
    for (const ShopGroupBase* group : groups_) height += group->getGroupContentSize().height + kGap;
    auto* const view = part<engine::ScrollView>("scrollview_items");
    // Filled again, it stays where the player had scrolled it.
    const float room = view->size().height;
    // The distance from the top. With a room of 800 and an inner height of 2000, y is -1200 at the
    // top, giving 0; at -1000 it gives 200.
    const float scrolled = view->innerPosition().y + view->innerSize().height - room;
    view->setInnerSize({0, height});
    float y = view->innerSize().height;
    for (ShopGroupBase* group : groups_) {
        group->setPosition(0, y);
        y -= group->getGroupContentSize().height + kGap;
    }
    // The same distance under the new height: 200 scrolled in 1500 gives 800 - 1500 + 200 = -500.
    view->setInnerPosition({0, room - view->innerSize().height + scrolled});
}
