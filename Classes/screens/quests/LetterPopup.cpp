/*
 * Shows one letter with its goods, hands them over and deletes the letter. fill() wires the
 * buttons and sends the read request; its answer lays out the words and the item cells and then
 * shows the popup. Taking and deleting both go through DB::UserMessageData, share busy_ so that
 * one waits for the other, and tell the LetterBox when they succeed. M_Receive decides which
 * buttons are seen.
 */
#include "screens/quests/LetterPopup.h"

#include "app/AtlasComponent.h"
#include "app/AtlasManager.h"
#include "app/SpineManager.h"
#include "engine/base/Text.h"
#include "hud/Rewards.h"
#include "items/ItemFactory.h"
#include "screens/quests/LetterBox.h"
#include "ui/ColorHelper.h"
#include "ui/Labels.h"
#include "ui/SimpleNotification.h"
#include "ui/UIHelper.h"

namespace {

constexpr float kGap = 10;
constexpr float kPicture = 96;

}  // namespace

// --- what came with it ---

bool LetterPopupItem::init(const DB::TMessageItemData& item) {
    if (!Screen::init() || !load("res/dev/csb/popup/letter/slot_item.csb")) return false;
    AtlasComponent* const pictures = AtlasComponent::of(this);
    const std::string icon = pictures->getLocalItemSprite(item.InboxIcon);
    pictures->addSpriteCache(icon);
    place_ = part("clipping_node");
    // The names given here are those by which setGray finds the pictures again.
    hud::showPicture(place_, "background",
                     AtlasManager::getInstance()->getItemBG(item.ItemCategory), kPicture);
    hud::showPicture(place_, "icon", icon, kPicture);
    part<engine::Text>("label_amount")->setText(engine::format("X%d", item.Quantity));
    return true;
}

void LetterPopupItem::setGray() {
    for (const char* name : {"background", "icon"})
        Color::ColorHelper::setGrayScaleShaderProgram(place_->childByName(name));
}

void LetterPopupItem::playGetItemAnimation() {
    engine::Node* const card = part("bg");
    engine::Skeleton* const burst = SpineManager::getInstance()->addAnimation(
        card, "res/local/spine/ui/get_letter_item/", "animation", false);
    if (burst) burst->setPosition(middleOf(card));
}

// --- the letter ---

bool LetterPopup::init(LetterBox* box, const Mail& letter) {
    // Both are stored before the base class sets up the popup, since fill() leads to loadData,
    // which needs the letter.
    box_ = box;
    letter_ = letter;
    return TorvoPopup::init() &&
           createPopup("res/dev/csb/popup/letter/popup_letter_detail.csb", this, 0);
}

void LetterPopup::fill() {
    setTexts({{"btn_receive>lb_text", "ui_0074"},
              {"btn_close2>lb_text", "ui_0100"},
              {"btn_delete>lb_text", "ui_0073"}});
    auto* const receive = part<engine::Widget>("btn_receive");
    if (auto* glow = SpineManager::getInstance()->addAnimation(
            receive, "res/local/spine/ui/btn_popup/", "pop_idle", true)) {
        // The glow is drawn for a button of 220 by 80 and stretched to the real one: 330 by 80
        // gives a scale of 1.5 across and 1 upwards.
        const engine::Size drawn{220, 80}, size = receive->size();
        glow->setScale(size.width / drawn.width, size.height / drawn.height);
        glow->setPosition(middleOf(receive));
    }
    for (const char* close : {"btn_close", "btn_close2"})
        onTap(close, [this] {
            // While goods are being taken or the letter deleted, the answer still has cells and
            // buttons to change here, so closing waits for it.
            if (!busy_) closePopup();
        });
    onTap(
        receive, [this] { receiveItem(); }, "SE.UI.Button.Earnup");
    onTap(
        "btn_delete", [this] { deleteLetter(); }, "SE.UI.Button.Trash");
    loadData();
}

void LetterPopup::loadData() {
    // The argument of the answer tells only whether the reading worked; showLetter takes words and
    // goods from letter_.
    DB::UserMessageData::get()->read(
        letter_, whenAnswered([this](const Mail& read) {
            if (!read) return closePopup();  // the player knows why by now, and may try again
            showLetter();
            show(InOut);
        }));
}

void LetterPopup::showLetter() {
    part<engine::Text>("label_title")->setText(directText(letter_->M_Subject));
    auto* const body = part<engine::TextField>("txt_field");
    body->setText(directText(letter_->M_Body));
    auto* const page = part<engine::ScrollView>("page");  // scrolls when there is more to read
    // The field takes its size from the page as read back, not from the text, because a scroll
    // view may keep its inner area at least as large as itself.
    page->setInnerSize(body->textSize());
    body->setSize(page->innerSize());
    body->setPosition(middleOf(page->innerContainer()));
    auto* const view = part<engine::ScrollView>("scrollview");
    // items_ holds plain pointers to the view's children, so both are emptied together; otherwise
    // setGray could reach a cell that is gone.
    view->removeAllChildren();
    items_.clear();
    for (const DB::TMessageItemData* item : *letter_->ItemList)
        if (auto* cell = LetterPopupItem::create(*item)) items_.push_back(cell);
    float x = kGap;
    const float width = items_.empty() ? 0 : items_.front()->width();
    const int count = static_cast<int>(items_.size());
    UIHelper::setScrollViewInnerSize(view, count, count, {width, view->size().height}, {kGap, 0});
    // The first cell's width serves for all, as they share one layout. Cells 100 wide stand at 10,
    // 120 and 230.
    for (LetterPopupItem* cell : items_) {
        cell->setIgnoresAnchor(true);
        cell->setPosition(x, view->innerSize().height / 2);
        view->addChild(cell);
        x += width + kGap;
    }
    // Comes after the cells are made, since it greys them when the goods are already taken.
    setButtonState(letter_->M_Receive);
}

void LetterPopup::setButtonState(bool received) {
    part("btn_receive")->setVisible(!received);
    part("btn_delete")->setVisible(received);
    part("btn_close2")->setVisible(received);
    if (received)
        for (LetterPopupItem* cell : items_) cell->setGray();
}

void LetterPopup::receiveItem() {
    // The flag is set and its old value read in one step, so a second tap, or one during a
    // deletion, ends here.
    if (std::exchange(busy_, true)) return;
    std::vector<DB::TMessageItemData> goods;
    // Copied by value, so that the answer can hand out the goods without the letter or this popup.
    for (const DB::TMessageItemData* item : *letter_->ItemList) goods.push_back(*item);
    // Only this part touches the popup. It is kept apart from the handing out below, which must
    // happen even when the popup has gone.
    auto showTaken = whenAnswered([this](int code) {
        busy_ = false;
        if (code != 0) return say("ui_0074_01");
        if (box_) box_->updateLetterBox(letter_);
        for (LetterPopupItem* cell : items_) cell->playGetItemAnimation();
        setButtonState(letter_->M_Receive);
    });
    DB::UserMessageData::get()->receive(
        letter_, [goods = std::move(goods), showTaken = std::move(showTaken)](int code) mutable {
            for (const DB::TMessageItemData& item : goods)
                if (code == 0)
                    ItemFactory::create(static_cast<uint16_t>(item.ItemCategory))
                        .make(static_cast<int>(item.ItemID), item.Quantity);
            // Called after a refusal too, because it also frees busy_ and tells the player.
            showTaken(code);
        });
}

void LetterPopup::deleteLetter() {
    if (std::exchange(busy_, true)) return;
    DB::UserMessageData::get()->remove(letter_, whenAnswered([this](bool isGone) {
                                           busy_ = false;
                                           // The letter stays open when it could not be deleted,
                                           // and with busy_ free the player can try again.
                                           if (!isGone) return;
                                           if (box_) box_->deleteLetter(letter_->ID);
                                           closePopup();
                                       }));
}
