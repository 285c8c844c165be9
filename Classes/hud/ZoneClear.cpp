/*
 * Shows the reward for a beaten zone step by step, then waits for the player. showZoneClearReward
 * starts it: the texts and prizes are filled in, and a chain of actions brings out one part after
 * another, ending with the button and a countdown. A tap posts zoneClear, a countdown that runs
 * out posts zoneReset, and both first go through end(), which hides everything for the next time.
 * At the last zone nothing is shown and zoneClear goes out at once.
 */
#include "hud/ZoneClear.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/PlayDataManager.h"
#include "app/SpineManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "hud/Rewards.h"
#include "ui/Labels.h"

namespace actions = engine::actions;

namespace {

constexpr int kPatience = 60;
constexpr int kCountdownTag = 1;
constexpr float kPrize = 105, kNextPrize = 80;

// Parts that come one after the other.
constexpr const char* kParts[] = {"container_1",          "container_2", "label_reward_name",
                                  "label_reward_count",   "btn_receive", "img_next_bg",
                                  "label_tip_reset_stage"};

void sound(const char* id) {
    AudioManager::getInstance()->playSe(id);
}

// Takes 0.35 seconds and the rest. The part appears at the scale its caller gave it, stays so for
// 0.15 seconds and then shrinks to 1.
engine::Action* popIn(float rest) {
    return actions::sequence({actions::show(), actions::delay(0.15f),
                              actions::easeQuarticInOut(actions::scaleTo(0.2f, 1)),
                              actions::delay(rest)});
}

}  // namespace

bool ZoneClear::init() {
    return Screen::init() && load("res/dev/csb/mode/stage/layer_zone_clear.csb");
}

void ZoneClear::fill() {
    setTexts({{"label_static_title", "ui_0103"},
              {"label_reward_name", "ui_0103_01"},
              {"label_static_next", "ui_0103_03"},
              {"btn_receive>lb_text", "ui_0074"}});
    auto* root = part<engine::Widget>("root");
    root->setTakesTouches(true);
    root->setSwallowsTouches(true);
    onTap(
        "btn_receive", [this] { receive(); }, "SE.UI.Button.Earnup");
    engine::Node* button = part("btn_receive");
    collect_ = SpineManager::getInstance()->getAnimation("res/local/spine/ui/btn_collect/");
    if (collect_) {
        collect_->setPosition(middleOf(button));
        collect_->setCompleteListener([this](int, const std::string& animation) {
            // Only the end of the opening animation leads to the flash and to "idle"; without this
            // test an end of "idle" would flash again.
            if (animation != "animation") return;
            flash();
            collect_->setAnimation(0, "idle", true);
        });
        button->addChild(collect_);
    }
    hideAll();
    events::hear(events::showZoneClearReward, this, [this] { show(); });
}

// Used both for the first state and after each showing. The steps of playSteps() run as actions on
// these parts and on "root", so stopping them breaks the chain: a gift taken while the button
// still fades in never reaches offer().
void ZoneClear::hideAll() {
    setVisible(false);
    for (const char* name : kParts) {
        engine::Node* node = part(name);
        node->stopAllActions();
        node->setVisible(false);
    }
    part("root")->stopAllActions();
    // These three are faded in and so must start from nothing; the name and the count get their
    // starting scale in showName.
    part("root")->setOpacity(0);
    part("container_1")->setOpacity(0);
    part("btn_receive")->setOpacity(0);
    // offer() shows this label a second before the first tick() writes to it, and the last number
    // of an earlier countdown would stand there.
    part<engine::Text>("label_tip_reset_stage")->setText("");
    if (collect_) collect_->setVisible(false);
}

void ZoneClear::show() {
    const int zone = PlayDataManager::getInstance()->getCurrentZone();
    if (zone >= PlayDataManager::kLastZone) {
        end();
        return events::post(events::zoneClear);
    }
    events::post(events::ecomodeEventListener, {{"ecomode.event.number", "0116_01"}});
    showRewards();
    setVisible(true);
    playSteps();
}

void ZoneClear::showRewards() {
    const int zone = PlayDataManager::getInstance()->getCurrentZone();
    part<engine::ImageView>("img_font_title")
        ->load(hud::zoneTitlePicture(zone), engine::PictureKind::Frame);
    part<engine::Text>("label_zone_name")->setText(hud::zoneTitleText(zone));
    const auto reward = [this](int number, std::string label, float size) {
        const DB::TFactoryData* prize = hud::rewardOfZone(number);
        hud::showReward(part(label + ">clipping_node"), prize, size);
        hud::showQuantity(part<engine::Text>(label), prize);
    };
    reward(zone, "label_reward_count", kPrize);
    // show() has turned back at the last zone, so zone + 1 is at most kLastZone.
    reward(zone + 1, "label_next_reward_count", kNextPrize);
}

void ZoneClear::playSteps() {
    engine::Node *root = part("root"), *sign = part("container_1");
    engine::Node *name = part("label_reward_name"), *count = part("label_reward_count");
    engine::Node *next = part("img_next_bg"), *button = part("btn_receive");

    const auto offerButton = [=, this] {
        button->runAction(actions::sequence(
            {actions::show(), actions::fadeIn(0.5f), actions::call([this] { offer(); })}));
    };
    const auto showNext = [=] {
        sound("SE.UI.Notice.NextReward");
        const float width = next->size().width;
        // Moved aside by its own width and then slid back by the same amount, so it ends where the
        // layout has it and can be shown again.
        next->setPositionX(next->position().x + width);
        next->runAction(actions::sequence(
            {actions::show(), actions::easeQuarticInOut(actions::moveBy(0.5f, {-width, 0})),
             actions::delay(1), actions::call(offerButton)}));
    };
    const auto showCount = [=] {
        sound("SE.UI.Notice.TextShow");
        count->runAction(actions::sequence({popIn(0.8f), actions::call(showNext)}));
    };
    const auto showName = [=, this] {
        name->setScale(2);
        count->setScale(2);
        part("container_2")->setVisible(true);
        sound("SE.UI.Notice.TextShow");
        name->runAction(actions::sequence({popIn(0.15f), actions::call(showCount)}));
    };
    const auto showSign = [=] {
        sign->runAction(actions::sequence({actions::show(), actions::fadeIn(0.5f),
                                           actions::delay(0.5f), actions::call(showName)}));
    };
    root->runAction(
        actions::sequence({actions::show(), actions::fadeIn(0.3f), actions::call(showSign)}));
}

void ZoneClear::offer() {
    sound("SE.UI.Notice.ClearReward");
    if (collect_) {
        collect_->setVisible(true);
        collect_->setAnimation(0, "animation", false);
    }
    part("label_tip_reset_stage")->setVisible(true);
    seconds_ = kPatience;
    engine::Action* const countdown = actions::repeatForever(
        actions::sequence({actions::delay(1), actions::call([this] { tick(); })}));
    // The countdown runs on the screen itself, which hideAll() doesn't stop; end() finds it by
    // this tag.
    countdown->setTag(kCountdownTag);
    runAction(countdown);
}

// The first call comes after one second and writes 59; the sixtieth reaches 0 and gives the zone
// up.
void ZoneClear::tick() {
    seconds_ = std::max(0, seconds_ - 1);
    part<engine::Text>("label_tip_reset_stage")
        ->setText(engine::fill(directText("data_0076"), seconds_));
    if (seconds_ > 0) return;
    end();
    events::post(events::zoneReset);
}

void ZoneClear::receive() {
    // Once the countdown has ended the screen, a late tap must not post zoneClear after zoneReset.
    if (!isVisible()) return;
    end();
    events::post(events::zoneClear);
}

void ZoneClear::end() {
    stopActionByTag(kCountdownTag);
    hideAll();
    events::post(events::ecomodeEventListener);
}

void ZoneClear::flash() {
    engine::Node* root = part("root");
    // The light is made at the first flash and used again for later ones.
    auto* light = root->childByName<engine::Sprite>("imgScreenFx");
    if (!light) {
        light = engine::Sprite::create();
        light->setSize(root->size());
        light->setPosition(middleOf(root));
        root->addChild(light, 0, "imgScreenFx");
    }
    light->setVisible(true);
    light->setOpacity(255);
    light->runAction(actions::sequence({actions::fadeOut(0.5f), actions::hide()}));
}
