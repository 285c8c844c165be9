/*
 * Lets the player look at a hero's suits, buy them and put them on. The tab holds the suit on show
 * and tells every slot of a new choice; each slot compares it with its own and, if chosen, works
 * out what its button does. A tap on a slot goes up to the tab and comes back to all slots, so one
 * is marked at a time. Buying and wearing go through the skin table, and the slot reads the
 * outcome from the table's rows, which must be up to date before select runs again.
 */
#include "screens/heroes/HeroContentSkin.h"

#include <algorithm>

#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "app/SpineManager.h"
#include "engine/base/Text.h"
#include "notices/NoticeUI.h"
#include "notices/NoticeUIManager.h"
#include "screens/heroes/HeroAvatar.h"
#include "tables/HeroData.h"
#include "tables/ItemSkinData.h"
#include "ui/ClippedIcon.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"
#include "ui/TorvoPopupBasic.h"
#include "ui/UIHelper.h"

namespace {

constexpr engine::Size kCell{133, 154};
constexpr float kGap = 5;
constexpr float kAvatarScale = 1.3f;
constexpr float kBelowReward = 0.3f;  // of the screen's height: the suit itself shows above
constexpr char kImages[] = "res/dev/ui/menu/hero/img/";

std::string nameOf(const DB::TItemSkinData& skin) {
    return nameText(skin.SkinName);
}

}  // namespace

bool HeroContentSkin::init(const DB::THeroData* hero) {
    hero_ = hero;
    return Screen::init() && load("res/dev/csb/menu/hero/skin/hero_content_skin.csb");
}

void HeroContentSkin::fill() {
    part("label_skin_buff")->setVisible(false);
    for (const char* label : {"label_name", "label_skin_quantity"})
        part<engine::Text>(label)->setText("");
    auto* const view = part<engine::ScrollView>("scrollview");
    const std::vector<DB::TItemSkinData*> skins = DB::ItemSkinData::get()->ofHero(hero_->Id);
    const auto count = static_cast<int>(skins.size());
    // There is one column for each suit, and the loop below must step by the same cell and gap:
    // 133 + 5 puts the slots at 0, 138, 276 and so on.
    UIHelper::setScrollViewInnerSize(view, count, count, kCell, {kGap, 0});
    float x = 0;
    for (const DB::TItemSkinData* skin : skins) {
        auto* const slot = SlotSkin::create(this, hero_, skin);
        slot->setName(engine::format("skin.%d", skin->SkinNum));
        slot->setIgnoresAnchor(true);
        slot->setPosition(x, view->innerSize().height / 2);
        view->addChild(slot);
        slots_.push_back(slot);
        x += kCell.width + kGap;
    }
    // Comes after the slots exist, since select marks them. He opens in what he wears; if no such
    // suit is found, the labels stay empty.
    select(DB::ItemSkinData::get()->worn(hero_->Id, hero_->SkinNum));
    for (const auto& purse : {events::updateGem, events::updateAllProperty})
        events::hear(purse, this, [this] {
            // Rubies decide between the buy button and its refusal. Only the slots choose again;
            // the avatar is left alone, so its animation does not start over.
            for (SlotSkin* slot : slots_) slot->select(skin_);
        });
}

void HeroContentSkin::select(const DB::TItemSkinData* skin) {
    // Keeps the suit on show when there is none to replace it.
    if (!skin) return;
    skin_ = skin;
    for (SlotSkin* slot : slots_) slot->select(skin);
    updateUI();
}

void HeroContentSkin::updateUI() {
    if (!skin_) return;
    engine::Node* const place = part("hero_avatar");
    // The avatar is made anew for each choice, so the one before has to go first or the two would
    // stand in one place.
    place->removeAllChildren();
    if (auto* const avatar = HeroAvatar::create(hero_->Id, kAvatarScale)) {
        // The avatar comes dressed in what the hero wears; this puts the chosen suit over it,
        // owned or not, and leaves his weapon as it is.
        avatar->setSkin(skin_->Skin);
        place->addChild(avatar);
    }
    part<engine::Text>("label_name")->setText(nameOf(*skin_));
    const std::vector<DB::TItemSkinData*> skins = DB::ItemSkinData::get()->ofHero(hero_->Id);
    // Counts suits, not copies: two owned of five are told as 2 and 5, even if one has a HaveCount
    // of 3.
    const auto owned = std::count_if(skins.begin(), skins.end(),
                                     [](const auto* skin) { return skin->HaveCount > 0; });
    part<engine::Text>("label_skin_quantity")
        ->setText(engine::fill(directText("data_0045_02"), owned, skins.size()));
}

// --- a suit ---

bool SlotSkin::init(HeroContentSkin* tab, const DB::THeroData* hero,
                    const DB::TItemSkinData* skin) {
    tab_ = tab;
    hero_ = hero;
    skin_ = skin;
    return Screen::init() && load("res/dev/csb/menu/hero/skin/slot_skin.csb");
}

void SlotSkin::fill() {
    // Made before showOwned, which greys it.
    icon_ = ClippedIcon::addTo(part("clipping_node"),
                               "res/dev/ui/common/clipping/img/img_clipping_slot_skin_01.png",
                               "res/local/sprite/item/normal/img/img_bg_purple.png");
    icon_->setIcon(skin_->Icon);
    auto* const button = part<engine::Widget>("btn_slot");
    // Touches pass on to the scroll view, so a drag that begins on a slot or its button can still
    // move the row.
    button->setSwallowsTouches(false);
    part<engine::Widget>("btn_skin")->setSwallowsTouches(false);
    light_ = SpineManager::getInstance()->addAnimation(button, "res/local/spine/ui/btn_skin/");
    onTap(
        button,
        [this] {
            if (tab_) tab_->select(skin_);
        },
        "SE.UI.Button.Push02");
    showOwned();
    setNotice();
}

void SlotSkin::showOwned() {
    icon_->setGrey(skin_->HaveCount < 1);
}

// The player sees the news now.
void SlotSkin::setNotice() {
    NoticeUIManager& notices = *NoticeUIManager::getInstance();
    if (notices.getNotice(NoticeUIManager::kState, skin_->Id) != 1) return;
    // The mark stays on this slot though the notice is confirmed right after it, so it is gone the
    // next time the tab is built.
    NoticeUI::addTo(part("layout"))->show();
    notices.confirmNotice(skin_->Id);
}

void SlotSkin::select(const DB::TItemSkinData* chosen) {
    chosen_ = chosen == skin_;
    part<engine::ImageView>("img_select")
        ->load(std::string(kImages) +
                   (chosen_ ? "img_bg_slot_skin_01.png" : "img_bg_slot_skin_02.png"),
               engine::PictureKind::Frame);
    // Compared by number with the hero's row, which is read anew at each call, so a change of
    // clothes shows as soon as select runs again.
    const bool isWorn = skin_->SkinNum == hero_->SkinNum;
    part("btn_skin")->setVisible(chosen_ && !isWorn);
    if (!chosen_ || isWorn) return;
    // The order matters: an owned suit can be put on whatever its price, and one with no Quantity
    // is refused with its own details before rubies are looked at.
    if (skin_->HaveCount > 0) return setEquipEvent();
    if (skin_->Quantity < 1)
        return setDisBuyEvent(detailsText(skin_->DetailsText),
                              "res/dev/ui/common/icon/img/icon_locked_02.png");
    // The exact price is enough: at a price of 300, 299 rubies are refused and 300 lead to the
    // purchase.
    if (GameController::getInstance()->getPropertyToInt(property::kRuby) < skin_->Price)
        return setDisBuyEvent(directText("ui_0110"),
                              std::string(kImages) + "icon_purchase_disable.png");
    setBuyEvent();
}

// --- its button ---

void SlotSkin::setAction(int style, const std::string& icon, Tap tap) {
    auto* const button = part<engine::Button>("btn_skin");
    AtlasManager::getInstance()->setButtonTexture(button, style, true);
    auto* const sprite = part<engine::Sprite>("btn_skin>icon");
    sprite->setFrame(icon);
    // Placed by the size that the button has once its texture is set: on one of 200 by 100 the
    // icon sits at 100, 55.
    sprite->setPosition(button->size().width * 0.5f, button->size().height * 0.55f);
    onTap(button, std::move(tap), "");
}

void SlotSkin::flash() {
    if (light_) light_->setAnimation(0, "skin_press", false);
}

void SlotSkin::setDisBuyEvent(const std::string& message, const std::string& icon) {
    // The message is captured by value, as the caller's string is gone by the time of the tap. The
    // button stays alive to tell why the suit can't be had.
    setAction(303, icon, [this, message] {
        flash();
        AudioManager::getInstance()->playSe("SE.UI.Button.Push02");
        SimpleNotification::getInstance()->showNoti(message);
    });
}

void SlotSkin::setEquipEvent() {
    setAction(103, std::string(kImages) + "icon_equip.png", [this] {
        flash();
        AudioManager::getInstance()->playSe("SE.UI.Button.Equip");
        equipSkin();
    });
}

void SlotSkin::setBuyEvent() {
    setAction(103, std::string(kImages) + "icon_purchase.png", [this] { askToBuy(); });
}

void SlotSkin::askToBuy() {
    AudioManager::getInstance()->playSe("SE.UI.Button.Purchase");
    askForRubies(directText("ui_0066"), engine::fill(directText("data_0028_03"), nameOf(*skin_)),
                 skin_->Price, [self = engine::Weak<SlotSkin>(this)] {
                     if (self) self->buy();
                 });
}

void SlotSkin::buy() {
    // One flag serves buying and wearing, so a slot has at most one request under way and a second
    // tap is dropped.
    if (asking_) return;
    asking_ = true;
    DB::ItemSkinData::get()->buy(*skin_, whenAnswered([this](int) {
        // Cleared before the outcome is looked at, so that a failed purchase can be tried again.
        asking_ = false;
        // Success is read from the suit's count, not from the answer's code.
        if (skin_->HaveCount < 1) return;
        SimpleNotification::getInstance()->showNotiPosY(
            engine::fill(directText("data_0029"), nameOf(*skin_)), kBelowReward);
        showOwned();
        // Goes through the tab and not just this slot, because the number of owned suits is shown
        // there. If the player has moved on to another suit, his choice stays.
        if (chosen_ && tab_) tab_->select(skin_);  // it can be put on, and counts among his
        NoticeUIManager& notices = *NoticeUIManager::getInstance();
        // The purchase settles the news at each level: the suit, the hero's skin tab, the hero
        // himself and the menu.
        for (const int news :
             {skin_->Id, hero_->Id + content_id::kSkinTab, hero_->Id, content_id::kHeroMenu})
            notices.confirmNotice(news);
    }));
}

// He changes at once. If the server refuses, he is as he was.
void SlotSkin::equipSkin() {
    if (asking_) return;
    asking_ = true;
    // Hidden at once, so that it can't be tapped while the request is under way.
    part("btn_skin")->setVisible(false);
    DB::ItemSkinData::get()->wear(*skin_, [self = engine::Weak<SlotSkin>(this)](int code) {
        // The answer can come after the slot is gone or off the stage, so this is checked before
        // any member is touched.
        if (!self || !self->isRunning()) return;
        self->asking_ = false;
        if (code <= 0) return say("ui_0013_12");
        // Another suit may have been chosen meanwhile; then this slot's button is left hidden.
        if (self->chosen_) self->select(self->skin_);
    });
}
