/*
 * Draws one hero's place in the battle, with his skill beside him, and turns a tap into a level-up
 * or a shot. InGameHeroUISlot owns the touch area and passes the hero, his death and his return to
 * both halves. The hero half works out which level-up the coins allow and buys it; the skill half
 * keeps two cooldowns, its own and one that another slot's shot sets off. Setting a hero goes
 * through clear() first, so that nothing of the one before remains. Leaving the scene empties both
 * halves, so a hero has to be set again afterwards.
 */
#include "hud/HeroSlots.h"

#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "skills/Buff.h"
#include "skills/GameBuffController.h"
#include "skills/SkillButtonCoolTimer.h"
#include "tables/HeroData.h"
#include "tables/HeroKinds.h"
#include "tables/SkillData.h"
#include "ui/ColorHelper.h"
#include "ui/Labels.h"

namespace actions = engine::actions;

namespace {

std::string picture(const char* name) {
    return std::string("res/local/sprite/stage/img/") + name + ".png";
}

void setGrey(engine::Node* node, bool grey) {
    if (grey)
        Color::ColorHelper::setGrayScaleShaderProgram(node);
    else
        Color::ColorHelper::releaseShaderProgram(node);
}

}  // namespace

// --- the skill ---

bool InGameSkillSlot::init() {
    if (!Node::init()) return false;
    background_ = engine::Sprite::createWithFrame(picture("img_bg_stage_skill"));
    addChild(background_);
    icon_ = engine::Sprite::create();
    icon_->setPosition(middleOf(background_));
    background_->addChild(icon_);
    // The timers are made only in onEnter, which is why clear() checks them for null.
    clear();
    return true;
}

void InGameSkillSlot::onEnter() {
    Node::onEnter();
    // Entering again must not add a second pair of timers or hear the event twice.
    if (skillTimer_) return;
    skillTimer_ = SkillButtonCoolTimer::create();
    skillTimer_->enableTimer(!GameController::getInstance()->isOnRoad());
    addChild(skillTimer_);
    globalTimer_ = SkillButtonCoolTimer::create();
    globalTimer_->enableTimer(false);
    addChild(globalTimer_);
    events::hear(events::globalSkillCoolTime, this, [this](InGameSkillSlot* fired) {
        // The slot that fired is left out, as its own cooldown already holds it; an empty slot has
        // nothing to hold back.
        if (fired == this || !hero_) return;
        globalCooling_ = true;
        // The shared pause shrinks with the game's speed: 1 at rate 1, 0.5 at rate 2.
        globalTimer_->setTimer(1 / GameController::getInstance()->getSpeedRate(),
                               [this] { globalCooling_ = false; });
    });
}

void InGameSkillSlot::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    clear();
    Node::onExit();
}

void InGameSkillSlot::clear() {
    // Has to come before hero_ is dropped, since the buff is found by the hero's id.
    if (hero_) GameBuffController::getInstance()->turnOff(hero_->getID());
    if (skillTimer_) skillTimer_->clear();
    if (globalTimer_) globalTimer_->clear();
    hero_ = nullptr;
    skillId_ = 0;
    // The flags are reset here without waiting for the timers' callbacks, so the next hero starts
    // with no cooldown. alive_ stays false until setUIState says otherwise.
    cooling_ = globalCooling_ = alive_ = false;
    background_->setVisible(false);
}

// Looked up anew at each call, so a change of BuildUp or SkillSlotNum in the hero's record counts
// from the next shot. Null without a hero or without his record.
const DB::THeroActiveSkill* InGameSkillSlot::skillRow() const {
    const DB::THeroData* hero = hero_ ? DB::HeroData::get()->hero(hero_->getID()) : nullptr;
    return hero ? DB::SkillData::get()->heroSkill(hero->Id, hero->BuildUp, hero->SkillSlotNum)
                : nullptr;
}

void InGameSkillSlot::setData(GameObject* hero) {
    if (!hero) return;
    hero_ = hero;
    const DB::THeroActiveSkill* const row = skillRow();
    const DB::TActiveSkill* const skill =
        row ? DB::SkillData::get()->skill(row->ActiveSkillID) : nullptr;
    // The hero stays set, but the picture remains hidden as clear() left it.
    if (!skill) return;
    skillId_ = row->ActiveSkillID;
    icon_->setFrame(skill->Icon);
    icon_->setSize({56, 56});
    background_->setVisible(true);
}

bool InGameSkillSlot::isReady() const {
    const GameController& game = *GameController::getInstance();
    return hero_ && alive_ && !cooling_ && !globalCooling_ && game.isPlaying() &&
           game.isStageMonster();
}

bool InGameSkillSlot::onShot() {
    const DB::THeroActiveSkill* const row = isReady() ? skillRow() : nullptr;
    if (!row) return false;
    // Set before the events go out, so a listener that asks isReady() meanwhile already gets
    // false.
    cooling_ = true;
    // Cooltime counts in hundredths and getSC() in ten-thousandths: 1000 and 5000 give 10 - 0.5 =
    // 9.5.
    const float rest = static_cast<float>(row->Cooltime) * 0.01f -
                       static_cast<float>(hero_->getStat()->getSC()) * 0.0001f;
    skillTimer_->setTimer(rest, [this] { cooling_ = false; });
    events::post(events::globalSkillCoolTime, this);
    events::post(events::launchSkill, this);
    GameBuffController::getInstance()->turnOn(*hero_, row->BuffId, row->BuffBuildUp);
    return true;
}

void InGameSkillSlot::setUIState(bool alive) {
    if (!hero_) return;
    alive_ = alive;
    setGrey(icon_, !alive);
}

// --- the hero ---

bool InGameHeroSlot::init() {
    if (!Node::init()) return false;
    background_ = engine::Sprite::createWithFrame(picture("img_bg_stage_hero"));
    addChild(background_);
    const engine::Size size = background_->size();
    portrait_ = engine::Sprite::create();
    portrait_->setAnchor({0.5f, 0});
    portrait_->setPosition(size.width / 2, 0);
    background_->addChild(portrait_);
    elementFrame_ = engine::Sprite::createWithFrame(picture("img_bg_stage_element"));
    const engine::Size frame = elementFrame_->size();
    elementFrame_->setAnchor({0, 1});
    // Lets the frame stick out over the upper left corner by a quarter of its size: a frame of 40
    // by 40 starts 10 to the left and ends 10 above.
    elementFrame_->setPosition(-0.25f * frame.width, size.height + 0.25f * frame.height);
    background_->addChild(elementFrame_);
    elementIcon_ = engine::Sprite::create();
    elementIcon_->setPosition(middleOf(elementFrame_));
    elementFrame_->addChild(elementIcon_);
    levelText_ = makeLabel("", 24);
    levelText_->setAnchor({0, 0.5f});
    levelText_->setPosition(1.15f * frame.width, frame.height / 2);
    elementFrame_->addChild(levelText_);
    const auto addEffect = [this](const char* folder) {
        return SpineManager::getInstance()->addAnimation(background_, folder);
    };
    offerEffect_ = addEffect("res/local/spine/ui/btn_stage_hero_IncreaseLevel/");
    levelUpEffect_ = addEffect("res/local/spine/ui/btn_stage_hero_levelup/");
    // The level-up and the use of a skill share this effect, so hiding it at the end serves both.
    if (levelUpEffect_)
        levelUpEffect_->setCompleteListener(
            [this](int, const std::string&) { levelUpEffect_->setVisible(false); });
    gainText_ = makeLabel("", 30);
    gainText_->setPosition(middleOf(background_));
    background_->addChild(gainText_);
    clear();
    return true;
}

engine::Size InGameHeroSlot::getSlotSize() const {
    return background_->size();
}

void InGameHeroSlot::onEnter() {
    Node::onEnter();
    // The component and the listeners are added once, however often the slot enters the scene.
    if (upgrade_) return;
    upgrade_ = UI::Hero::HeroUpgradeComponent::create();
    addComponent(upgrade_);
    events::hear(events::updateHeroStatUi, this, [this](const int* id) {
        // Starts the sum behind the "+" text again, but only when the event names this hero.
        if (record_ && id && *id == record_->Id) boughtLevels_ = 0;
    });
    events::hear(events::autoIncreaseLevel, this, [this] { setIncreaseLevel(); });
    events::hear(events::changeLanguage, this, [this] {
        for (engine::Label* label : {levelText_, gainText_}) label->setFont(languageFont());
        if (record_) showLevel();
    });
}

void InGameHeroSlot::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    clear();
    Node::onExit();
}

void InGameHeroSlot::clear() {
    hero_ = nullptr;
    record_ = nullptr;
    boughtLevels_ = 0;
    withdrawOffer();
    setGrey(portrait_, false);
    portrait_->setFrame(picture("img_char_none"));  // the place waits for a friend
    elementFrame_->setVisible(false);
    gainText_->stopAllActions();
    gainText_->setText("");
    if (levelUpEffect_) levelUpEffect_->setVisible(false);
}

// Also called without clear() by updateHeroLevel(), to read the same hero's record again;
// boughtLevels_ then carries on.
void InGameHeroSlot::setData(GameObject* hero) {
    record_ = hero ? DB::HeroData::get()->hero(hero->getID()) : nullptr;
    if (!record_) return;
    hero_ = hero;
    const HeroKind* const kind = heroKind(record_->Id);
    portrait_->setFrame(kind ? picture(kind->portrait) : "");
    elementIcon_->setFrame(
        AtlasManager::getInstance()->getElementPath(record_->HeroAT, record_->HeroDT));
    elementFrame_->setVisible(true);
    showLevel();
    setIncreaseLevel();
}

void InGameHeroSlot::showLevel() {
    levelText_->setText(engine::fill(directText("data_0001"), record_->Lv));
}

void InGameHeroSlot::withdrawOffer() {
    offerLevels_ = 0;
    offerCost_ = 0;
    if (offerEffect_) offerEffect_->setVisible(false);
}

void InGameHeroSlot::setIncreaseLevel() {
    if (!record_) return;
    const int before = offerLevels_;
    const DB::THeroLevelData* const price = DB::HeroData::get()->levelUp(record_->Lv);
    // The first offer that fits wins, so the largest step comes first. With coins for 10 levels
    // but not for 100, offer(100) fails, offer(10) stores its step and price, and offer(1) isn't
    // asked.
    const bool isOffered =
        price && (offer(100, price->Cost100) || offer(10, price->Cost10) || offer(1, price->Cost));
    if (!isOffered) return withdrawOffer();
    if (!offerEffect_) return;
    // Restarting the loop at each refresh would make it jump, so it starts only for a new step or
    // after it was hidden.
    if (offerLevels_ != before || !offerEffect_->isVisible())
        offerEffect_->setAnimation(0, engine::format("lv_%d", offerLevels_), true);
    // Off the road only the picture goes; the step and its price stay stored for onLevelup().
    offerEffect_->setVisible(GameController::getInstance()->isOnRoad());
}

// Stores the offer only if it passes both tests, so a refused step leaves the fields alone. Coins
// equal to the price are enough, and a step may end exactly on kHighestLevel but not beyond it.
bool InGameHeroSlot::offer(int levels, const std::string& cost) {
    const BigInteger price(cost);
    if (record_->Lv + levels > DB::HeroData::kHighestLevel ||
        GameController::getInstance()->getPropertyToBigInt(property::kCoin) < price)
        return false;
    offerLevels_ = levels;
    offerCost_ = price;
    return true;
}

void InGameHeroSlot::onLevelup() {
    if (!record_ || offerLevels_ == 0 || !upgrade_) return;
    if (upgrade_->levelUp(record_->Id, offerLevels_, offerCost_)) {
        AudioManager::getInstance()->playSe("SE.UI.Button.LevelUp");
        if (levelUpEffect_) {
            levelUpEffect_->setAnimation(0, "hero_levelup", false);
            levelUpEffect_->setVisible(true);
        }
        events::post(events::reloadIncreaseLevel, const_cast<DB::THeroData*>(record_));
        boughtLevels_ += offerLevels_;
        showLevel();
        showGain();
    }
    // Runs after a refused purchase too, so the offer again fits the coins and the level as they
    // are now.
    setIncreaseLevel();
}

void InGameHeroSlot::showGain() {
    levelText_->stopAllActions();
    levelText_->setColor({166, 166, 166});
    levelText_->runAction(actions::tintTo(0.5f, {255, 255, 255}));
    // A quick second tap meets the text halfway. Without the reset of place and opacity it would
    // climb 20 further each time and stay faded. Two purchases of 10 show "+10" and then "+20",
    // unless updateHeroStatUi for this hero comes between them.
    gainText_->stopAllActions();
    gainText_->setPosition(middleOf(background_));
    gainText_->setOpacity(255);
    gainText_->setText(engine::format("+%d", boughtLevels_));
    gainText_->runAction(
        actions::sequence({actions::show(), actions::moveBy(0.15f, {0, 20}), actions::delay(1),
                           actions::fadeOut(0.2f), actions::hide()}));
}

void InGameHeroSlot::setUIState(bool alive) {
    if (hero_) setGrey(portrait_, !alive);
}

void InGameHeroSlot::playSkillEffect() {
    if (!record_ || !levelUpEffect_) return;
    levelUpEffect_->setAnimation(0, "hero_useskill", false);
    levelUpEffect_->setVisible(true);
}

// --- both ---

bool InGameHeroUISlot::init() {
    if (!Node::init()) return false;
    heroButton_ = InGameHeroSlot::create();
    addChild(heroButton_);
    const engine::Size size = heroButton_->getSlotSize();
    skillButton_ = InGameSkillSlot::create();
    skillButton_->setPosition(0.4f * size.width, -0.4f * size.height);
    heroButton_->addChild(skillButton_);
    // One blank button of the hero's size takes the touches for both halves; onTouch() then
    // chooses by the state of the game.
    auto* touch = engine::Button::create(kBlankFrame, "", "", engine::PictureKind::Frame);
    touch->setSliced(true);
    touch->setSize(size);
    touch->setTouchHandler(onEnded([this] { onTouch(); }));
    heroButton_->addChild(touch, 0, "btn_hero");

    events::hear(events::heroDeath, this, [this](GameObject* hero) { setAlive(hero, false); });
    events::hear(events::heroRegen, this, [this](GameObject* hero) { setAlive(hero, true); });
    events::hear(events::tutorialTouchEvent, this, [this](const engine::ValueMap* lesson) {
        if (!lesson || !hero_) return;
        const auto event = lesson->find("event"), id = lesson->find("Id");
        // A lesson without an event or an id, or for another hero, is passed over. A matching one
        // calls onLevelup() directly, without onTouch()'s question about the road.
        if (event == lesson->end() || id == lesson->end() || id->second.asInt() != getHeroID())
            return;
        if (event->second.asString() == "tutorial.hero.levelup") heroButton_->onLevelup();
    });
    return true;
}

void InGameHeroUISlot::clear() {
    hero_ = nullptr;
    heroButton_->clear();
    skillButton_->clear();
}

void InGameHeroUISlot::setData(GameObject* hero) {
    clear();
    hero_ = hero;
    heroButton_->setData(hero);
    skillButton_->setData(hero);
    // Comes last, since clear() has marked the skill as not alive and both halves need the hero
    // before they take a state. With null the slot just stays empty.
    setAlive(hero, hero && hero->getActiveType() == active_type::kAlive);
}

void InGameHeroUISlot::setAlive(const GameObject* hero, bool alive) {
    // Death and return are announced to all slots, so each picks out its own hero by id.
    if (!hero || !hero_ || hero->getID() != getHeroID()) return;
    heroButton_->setUIState(alive);
    skillButton_->setUIState(alive);
}

void InGameHeroUISlot::updateHeroLevel() {
    if (hero_) heroButton_->setData(hero_);
}

void InGameHeroUISlot::reloadIncreaseLevel() {
    if (hero_) heroButton_->setIncreaseLevel();
}

void InGameHeroUISlot::onTouch() {
    if (!hero_) return;
    const GameController& game = *GameController::getInstance();
    // The road is asked first, so a tap there never fires a skill. In the lair the effect plays
    // only if the shot went off; anywhere else the tap does nothing.
    if (game.isOnRoad()) return heroButton_->onLevelup();
    if (game.isInLair() && skillButton_->onShot()) heroButton_->playSkillEffect();
}
