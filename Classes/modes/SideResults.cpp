#include "modes/SideResults.h"

#include "app/AudioManager.h"
#include "app/SpineManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "modes/SideBattleMode.h"
#include "screens/rewards/RewardNodes.h"
#include "ui/BasicButton.h"
#include "ui/Labels.h"

namespace actions = engine::actions;

namespace {

constexpr char kDigits[] = "res/dev/fonts/VevuzuVirFontTTF/VevuzuVir Black.ttf";
constexpr float kButtonComes = 0.9f;

// To the road, as soon as the enemies have gone.
void leave(TorvoPopup& popup, SideBattleMode* run) {
    if (!run || run->leave()) popup.closePopup();
}

void comeLater(engine::Node* button) {
    const float scale = button->scaleX();
    button->setVisible(false);
    button->setScale(0.01f);
    button->runAction(actions::sequence({actions::delay(kButtonComes), actions::show(),
                                         actions::easeBackOut(actions::scaleTo(0.2f, scale))}));
}

}  // namespace

// --- won ---

bool SideVictory::init(SideBattleMode& run) {
    run_ = &run;
    if (!TorvoPopup::init() ||
        !createPopup("res/dev/csb/popup/dungeon/boss/popup_victory.csb", this, 0))
        return false;
    setName(run.kind().won);
    enabledScreenClose(false);
    return true;
}

void SideVictory::fill() {
    if (engine::Skeleton* cup = SpineManager::getInstance()->addAnimation(
            root_, "res/local/spine/dungeon/common/result/clear/", "victory", false))
        cup->setPosition(root_->size().width * 0.5f, root_->size().height * 0.75f);
    setTexts({{"label_static_time", "ui_0019_15"}, {"btn_ok>lb_text", "ui_0036"}});
    const float seconds = run_->clearSeconds();
    const int tenths =
        static_cast<int>((seconds - static_cast<float>(static_cast<int>(seconds))) * 10);
    auto* const time = engine::Text::create(
        engine::format("%d.%d", static_cast<int>(seconds), tenths), kDigits, 50);
    time->setName("label_time");
    time->setAnchor({0.5f, 0});
    part("time")->addChild(time);
    auto* const master = ObjectSlot::create();
    master->setSlot(run_->battle().Icon, "");
    if (engine::Node* const name = master->find("bg_name")) name->setVisible(false);
    part("boss_slot")->addChild(master);
    languageChanged();
    onTap("btn_ok", [this] { leave(*this, run_.get()); });
    comeLater(part("btn_ok"));
    show(InOut);
    AudioManager::getInstance()->playSe("SE.Mode.Common.Result.Victory");
}

void SideVictory::languageChanged() {
    if (run_)
        part<engine::Text>("label_info")
            ->setText(nameText(run_->battle().BossName) + "   " +
                      engine::fill(directText("data_0058_01"), run_->battle().Rank));
}

bool SideVictory::onBackKey() {
    leave(*this, run_.get());
    return true;
}

// --- lost ---

bool SideDefeat::init(SideBattleMode& run) {
    run_ = &run;
    if (!RewardPopupBase::init()) return false;
    setName(run.kind().lost);
    return true;
}

void SideDefeat::fill() {
    RewardPopupBase::fill();
    const auto add = [this](const char* directory, const char* name, float y, float scale) {
        engine::Skeleton* const figure =
            SpineManager::getInstance()->addAnimation(content(), directory, "spawn", false);
        if (!figure) return;
        figure->setName(name);
        figure->setPosition(0, y);
        figure->setScale(scale);
    };
    add("res/local/spine/event_mode_result/defeat_01/", "spine_defeat_01", 350, 1);
    add("res/local/spine/event_mode_result/defeat_02/", "spine_defeat_02", -100, 1.2f);
    onTap(button_, [this] { leave(*this, run_.get()); });
    comeLater(button_);
    AudioManager::getInstance()->playSe("SE.Mode.Common.Result.Defeat");
}

bool SideDefeat::onBackKey() {
    leave(*this, run_.get());
    return true;
}
