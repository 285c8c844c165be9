#include "modes/SimpleRewardDungeonLayer.h"

#include "modes/EventModeManager.h"
#include "ui/LightCSLoader.h"

namespace {

constexpr engine::Size kStrip{717, 149};

struct Prize {
    const char *layout, *icon;
};
constexpr Prize kPrizes[] = {
    {},
    {"res/dev/csb/popup/dungeon/node_result_reward_info_2.csb", "icon_coin.png"},
    {"res/dev/csb/popup/dungeon/node_result_reward_info_1.csb", "icon_ruby.png"},
    {"res/dev/csb/popup/dungeon/node_result_reward_info_1.csb", "icon_stone.png"}};

}  // namespace

bool SimpleRewardDungeonLayer::init(TreasureKind kind) {
    kind_ = kind;
    return SimpleScrollRewardLayer::init();
}

void SimpleRewardDungeonLayer::fill() {
    SimpleScrollRewardLayer::fill();
    hide({"btn_ok", "btn_retry"});
    const Prize& prize = kPrizes[static_cast<int>(kind_)];
    engine::Node* const info =
        prize.layout ? Torvo::LightCSLoader::getInstance()->createNode(prize.layout) : nullptr;
    if (!info) return;
    list_->setInnerSize(kStrip);
    info->setPosition(kStrip.width / 2, kStrip.height / 2);
    list_->addChild(info);

    const EventModeManager& run = *EventModeManager::getInstance();
    const BigInteger amount =
        kind_ == TreasureKind::Coin ? run.getTotalCoin() / 2 : BigInteger(run.getTotalCash());
    part<engine::Text>("label_text")->setText(amount.to_currency());
    auto* const icon = part<engine::ImageView>("scrollview>icon");
    const engine::Size size = icon->size();
    icon->load(std::string("res/dev/ui/common/icon/img/") + prize.icon, engine::PictureKind::Frame);
    icon->setSize({size.width * 1.2f, size.height * 1.2f});
}

void SimpleRewardDungeonLayer::onExit() {
    EventModeManager::getInstance()->semiReset();
    SimpleScrollRewardLayer::onExit();
}
