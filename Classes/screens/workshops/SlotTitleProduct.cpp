/*
 * Heads one product with its stock, its rate of production and a button to collect.
 * setProductCount reads the stock from the table and switches the button through
 * showCollectButton. A tap counts afresh and sends the collect request; once the server has
 * agreed, the table is reloaded and the stock counted again.
 */
#include "screens/workshops/SlotTitleProduct.h"

#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "app/Ids.h"
#include "app/SpineManager.h"
#include "engine/base/Text.h"
#include "screens/rewards/RewardToasts.h"
#include "screens/workshops/PopupProductDetailList.h"
#include "tables/ResFactoryData.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"

namespace {

constexpr int kHour = 3600, kDay = 24 * kHour;

// Number and name go into the picture files: ruby gives "icon_factory_big_02.png" and
// "icon_ruby_small.png".
struct Look {
    int product, factory;
    const char* icon;
};
constexpr Look kLooks[] = {
    {property::kDungeonKey, 1, "key"},
    {property::kRuby, 2, "ruby"},
    {property::kBuildStone, 3, "stone"},
};

}  // namespace

bool SlotTitleProduct::init(int product) {
    product_ = product;
    return Screen::init() && load("res/dev/csb/menu/product/slot_select_product.csb");
}

void SlotTitleProduct::fill() {
    for (const Look& look : kLooks) {
        if (look.product != product_) continue;
        part<engine::Sprite>("icon")->setFrame(
            engine::format("res/dev/ui/menu/product/img/icon_factory_big_%02d.png", look.factory));
        part<engine::Sprite>("icon_product")
            ->setFrame(engine::format("res/dev/ui/menu/product/img/icon_%s_small.png", look.icon));
    }
    setTexts({{"btn_collect>label_value", "ui_0074"}});
    engine::Node* const button = part("btn_collect");
    // Has to come before setProductCount below, which starts the idle animation if there is
    // something to collect. It may be null, so each use tests it.
    light_ = SpineManager::getInstance()->addAnimation(button, "res/local/spine/ui/btn_big/");
    if (light_) {
        constexpr engine::Size kDrawn{300, 96};
        // Stretched from its drawn size to the button's: a button of 150 by 48 gives a scale of
        // 0.5 both ways.
        light_->setScale(button->size().width / kDrawn.width,
                         button->size().height / kDrawn.height);
    }
    onTap(
        "btn_detail", [this] { showDetailInfo(); }, "SE.UI.Button.Push02");
    onTap(
        "btn_collect", [this] { touchCollect(); }, "");
    setProductCount();
    setProductInfo();
}

void SlotTitleProduct::updateCount(const DB::TFactoryData& factory) {
    if (factory.RewardCategory == product_) setProductCount();
}

void SlotTitleProduct::setProductCount() {
    count_ = DB::ResFactoryData::get()->countStored(product_);
    showCollectButton(count_ > 0);
}

// Stones come slowly; so does whatever one piece takes more than an hour for.
void SlotTitleProduct::setProductInfo() {
    const DB::ResFactoryData& table = *DB::ResFactoryData::get();
    const DB::ResFactoryData::Output hourly = table.outputOf(product_, kHour);
    // The day's rate is used when there are workshops but an hour yields no whole piece. With no
    // workshop at all, products other than stones keep the hourly text, with a quantity of 0.
    const bool isSlow =
        product_ == property::kBuildStone || (hourly.factories > 0 && hourly.quantity == 0);
    const std::string rate =
        isSlow ? engine::fill(directText("data_0021_02"), table.outputOf(product_, kDay).quantity)
               : engine::fill(directText("data_0021_01"), hourly.quantity);
    part<engine::Text>("label_product_info")
        ->setText(engine::fill(directText("data_0021"), hourly.factories) + "\n" + rate);
}

// --- collecting ---

void SlotTitleProduct::showCollectButton(bool enabled) {
    enabled_ = enabled;
    // A disabled button shows 0 whatever count_ holds, as it does while a collect request is open.
    part<engine::Text>("label_count")->setText(engine::format("%d", enabled ? count_ : 0));
    AtlasManager::getInstance()->setButtonTexture(part<engine::Button>("btn_collect"),
                                                  enabled ? 202 : 302, true);
    // idles_ is set only when the animation really starts. A recount during idling therefore
    // doesn't restart it, and a tap clears the flag so that the next stock can.
    if (!enabled || !light_ || std::exchange(idles_, true)) return;
    light_->setAnimation(0, "big_idle", true);
}

void SlotTitleProduct::touchCollect() {
    if (!enabled_) return say("ui_0017_02");
    // Counted again at the tap, so the request asks for what is ready now. It must come before
    // idles_ is cleared, because it can set that flag itself.
    setProductCount();
    idles_ = false;
    if (light_) light_->setAnimation(0, "big_press", false);
    AudioManager::getInstance()->playSe("SE.UI.Button.Earnup");
    collect();
}

// A workshop may finish something while the server answers: that stays for the next time.
void SlotTitleProduct::collect() {
    DB::ResFactoryData::get()->collect(
        product_, count_, whenAnswered([this, collected = count_](int code) {
            if (code != 0) return;
            SimpleRewardProperty::show(product_, collected);
            DB::ResFactoryData::get()->reload(whenAnswered([this] { setProductCount(); }));
        }));
    // Goes dark with the request and doesn't wait for the answer.
    showCollectButton(false);
}

void SlotTitleProduct::showDetailInfo() {
    openPopup<PopupProductDetailList>(product_);
}
