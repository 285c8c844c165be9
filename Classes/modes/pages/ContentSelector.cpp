#include "modes/pages/ContentSelector.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "app/FinderLocaleManager.h"
#include "app/SpineManager.h"
#include "engine/base/Text.h"
#include "notices/NoticeUI.h"
#include "ui/ClippedIcon.h"
#include "ui/ColorHelper.h"
#include "ui/SimpleNotification.h"

namespace {

constexpr char kGround[] = "res/local/sprite/item/normal/img/img_bg_blink.png";

struct Card {
    const char* name;  // of the first: "door_1"
    const char* layout;
    const char* mask;
    const char* ground;
    float width, gap;
    const char* flash;  // its directory and animation; none for a step
    const char* press;
};
constexpr Card kCards[] = {
    {"door_%d", "res/dev/csb/menu/dungeon/boss/slot_boss.csb",
     "res/dev/ui/common/clipping/img/img_clipping_slot_card_01.png", "", 174, 10,
     "res/local/spine/ui/btn_card_big/", "card_big_press"},
    {"difficulty_%d", "res/dev/csb/menu/dungeon/daily/slot_difficulty.csb",
     "res/dev/ui/common/clipping/img/img_clipping_slot_card_01.png", kGround, 162, 10,
     "res/local/spine/ui/btn_card_medium/", "card_med_press"},
    {"step_%d", "res/dev/csb/menu/dungeon/treasure/slot_treasure.csb",
     "res/dev/ui/common/clipping/img/img_clipping_dungeon_slot_square_02.png", kGround, 131, 16,
     nullptr, nullptr},
};

}  // namespace

bool SlotSelector::init(Look look, const Choice& choice, std::function<void()> picked) {
    look_ = look;
    choice_ = choice;
    picked_ = std::move(picked);
    return Screen::init() && load(kCards[look].layout);
}

void SlotSelector::fill() {
    const Card& card = kCards[look_];
    const bool isClosed = !choice_.closed.empty();
    auto* const icon = ClippedIcon::addTo(part("clipping_node"), card.mask, card.ground);
    icon->setIcon(choice_.icon);
    select(false);
    if (look_ == Doorway)
        part("img_lock")->setVisible(isClosed);  // a gate, through which one still sees him
    else
        icon->setGrey(isClosed);
    if (look_ != Doorway) part<engine::Text>("label_lv")->setText(choice_.caption);
    if (look_ == Difficulty) {
        part("img_lock")->setVisible(false);
        auto* const element = part<engine::Sprite>("icon_element");
        element->setFrame(choice_.element);
        if (isClosed) Color::ColorHelper::setGrayScaleShaderProgram(element);
    }
    auto* const button = part<engine::Widget>("btn_slot");
    button->setSwallowsTouches(false);  // the row scrolls under the finger
    if (card.flash) flash_ = SpineManager::getInstance()->addAnimation(button, card.flash);
    if (choice_.isNew) NoticeUI::addTo(button)->show();
    onTap(
        button, [this] { press(); }, "");
}

void SlotSelector::press() {
    if (!choice_.closed.empty()) return SimpleNotification::getInstance()->showNoti(choice_.closed);
    if (flash_) flash_->setAnimation(0, kCards[look_].press, false);
    AudioManager::getInstance()->playSe("SE.UI.Button.Push02");
    picked_();
}

// --- the row ---

void ContentSelector::load(engine::ScrollView* view, SlotSelector::Look look,
                           std::vector<SlotSelector::Choice> choices,
                           std::function<void(int)> picked) {
    if (choices.empty()) choices.push_back({.closed = directText("ui_0109_01")});
    const Card& kind = kCards[look];
    const auto count = static_cast<float>(choices.size());
    const float length = std::max(0.0f, count * (kind.width + kind.gap) - kind.gap);
    const float height = view->size().height;
    view->removeAllChildren();
    view->setShowsBar(false);
    view->setInnerSize({length, height});
    const float margin = (view->innerSize().width - length) / 2;
    cards_.clear();
    for (int i = 0; i < static_cast<int>(choices.size()); ++i) {
        auto* const card = SlotSelector::create(look, choices[static_cast<std::size_t>(i)],
                                                [picked, i] { picked(i); });
        card->setIgnoresAnchor(true);
        card->setPosition(margin + static_cast<float>(i) * (kind.width + kind.gap), height / 2);
        view->addChild(card, 0, engine::format(kind.name, i + 1));
        cards_.push_back(card);
    }
}

void ContentSelector::select(int index) {
    for (int i = 0; i < static_cast<int>(cards_.size()); ++i)
        cards_[static_cast<std::size_t>(i)]->select(i == index);
}
