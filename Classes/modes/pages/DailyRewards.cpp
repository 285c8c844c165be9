#include "modes/pages/DailyRewards.h"

#include <algorithm>

#include "app/AtlasComponent.h"
#include "app/AtlasManager.h"
#include "app/FinderLocaleManager.h"
#include "app/Ids.h"
#include "engine/base/Text.h"
#include "tables/ArtifactData.h"
#include "tables/DailyDungeonData.h"
#include "tables/ResourceItemData.h"
#include "ui/ClippedIcon.h"
#include "ui/ContainerTip.h"
#include "ui/UIHelper.h"

namespace {

constexpr int kStones = 30100005;
constexpr int kColumns = 3;
constexpr engine::Size kCell{104, 105}, kGap{10, 10};
constexpr engine::Vec2 kStonesPlace{0.8085f, 0.5f};  // of the panel

}  // namespace

bool SlotDailyRewardItem::init(int item) {
    item_ = item;
    return Screen::init() && load("res/dev/csb/menu/dungeon/daily/slot_item.csb");
}

void SlotDailyRewardItem::fill() {
    part<engine::Widget>("btn_slot")->setTakesTouches(false);
    const DB::TResourceItemData* const item = DB::ResourceItemData::get()->item(item_);
    if (!item) return;
    icon_ =
        ClippedIcon::addTo(part("clipping_node"),
                           "res/dev/ui/common/clipping/img/img_clipping_party_slot_square_03.png",
                           AtlasManager::getInstance()->getItemBG(item->ItemCategory));
    AtlasComponent* const pictures = AtlasComponent::of(this);
    const std::string picture = pictures->getLocalItemSprite(
        item->ItemCategory == item_category::kArtifact ? item->InboxIcon : item->Icon);
    pictures->addSpriteCache(picture);
    icon_->setIcon(picture);
    icon_->setGrey(true);
}

void SlotDailyRewardItem::setDailyData(
    const std::vector<DB::TDailyDungeonExpectedRewardData*>& expected) {
    const auto found =
        std::ranges::find(expected, item_, &DB::TDailyDungeonExpectedRewardData::DropItemId);
    const bool isFound = found != expected.end();
    if (icon_) icon_->setGrey(!isFound);
    part<engine::Text>("label_drop_rate")
        ->setText(isFound ? engine::format("%d%%", (*found)->Rate / 100) : "");
}

bool DungeonDailyReward::init() {
    return Screen::init() && load("res/dev/csb/menu/dungeon/daily/dungeon_content_reward.csb");
}

void DungeonDailyReward::fill() {
    auto* const tip = part<engine::Widget>("btn_tip");
    onTap(
        tip, [tip] { ContainerTip::open()->setText(directText("ui_0117_03"), tip); },
        "SE.UI.Menu.ShowUp");
    const auto add = [this](int item, engine::Node* room, engine::Vec2 place) {
        slots_.push_back(SlotDailyRewardItem::create(item));
        slots_.back()->setIgnoresAnchor(true);
        slots_.back()->setPosition(place);
        room->addChild(slots_.back());
    };
    engine::Node* const panel = part("root");
    add(kStones, panel,
        {panel->size().width * kStonesPlace.x, panel->size().height * kStonesPlace.y});
    auto* const view = part<engine::ScrollView>("scrollview");
    view->removeAllChildren();
    view->setShowsBar(false);
    const auto& artifacts = DB::ArtifactData::get()->items();
    const int count = static_cast<int>(artifacts.size());
    UIHelper::setScrollViewInnerSize(view, count, kColumns, kCell, kGap);
    for (int i = 0; i < count; ++i)
        add(artifacts[static_cast<std::size_t>(i)]->Id, view,
            {static_cast<float>(i % kColumns) * (kCell.width + kGap.width) + kCell.width / 2,
             view->innerSize().height -
                 static_cast<float>(i / kColumns) * (kCell.height + kGap.height) -
                 kCell.height / 2});
}

void DungeonDailyReward::setData(
    const std::vector<DB::TDailyDungeonExpectedRewardData*>& expected) {
    for (SlotDailyRewardItem* slot : slots_) slot->setDailyData(expected);
}
