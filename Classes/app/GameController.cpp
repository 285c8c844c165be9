/*
 * Holds the parts of the game state that need more than a plain getter or setter. `pause` and
 * `resume` work on one counter and the playing flag, and `resetPlayState` brings both back to the
 * start. The function buffs live in a map that is filled when the controller is made; their
 * setters change memory, and `saveBuff` writes a buff to its table. The challenge count and the
 * latest mode are kept in the settings instead of in fields.
 */
#include "app/GameController.h"

#include "app/BattleGround.h"
#include "app/Events.h"
#include "app/Links.h"
#include "app/SettingKeys.h"
#include "data/Tables.h"
#include "engine/app/Clock.h"
#include "engine/app/Director.h"
#include "engine/base/Random.h"
#include "engine/files/Settings.h"

namespace settings = engine::settings;

void GameController::onMade() {
    engine::random::seedRand(static_cast<uint32_t>(engine::clock::epochSeconds()));
    initBuff();
}

// --- whether the battle runs ---

void GameController::pause() {
    ++pauseCount_;
    flags_ &= ~static_cast<uint64_t>(game_flag::kPlaying);
}

// After two pauses the first call leaves the count at 1 and returns; the second reaches 0 and lets
// the battle run.
void GameController::resume() {
    --pauseCount_;
    if (pauseCount_ > 0) return;
    resetPlayState();
    // Who hears it may hold the battle again.
    events::post<GameObject>(events::heroDeath, nullptr);
}

// Drops all open pauses at once. During a connection error it then pauses anew, so the count ends
// at 1 and the battle stays held.
void GameController::resetPlayState() {
    pauseCount_ = 0;
    flags_ |= game_flag::kPlaying;
    const auto& isNetworkConnectionError = Links::get().isNetworkConnectionError;
    if (isNetworkConnectionError && isNetworkConnectionError()) pause();
}

void GameController::closeApplication() {
    pause();
    // Must precede the end: components that are removed while this flag is set leave their
    // listeners alone.
    setClosing();
    engine::Director::instance().end();
}

// --- speed and buffs ---

void GameController::setSpeedRate(float rate) {
    speedRate_ = rate;
}

void GameController::setBuffState(bool on) {
    buffState_ = on;
}

// Types outside 1 to 3 get no entry, so the setters ignore them and the getters give 0 or false. A
// second call keeps the existing values.
void GameController::initBuff() {
    for (int type = 1; type <= 3; ++type) buffs_.emplace(type, Buff());
}

int GameController::getBuffTime(int type) const {
    const auto buff = buffs_.find(type);
    return buff == buffs_.end() ? 0 : buff->second.limitTime;
}

void GameController::setBuffTime(int type, int seconds) {
    if (const auto buff = buffs_.find(type); buff != buffs_.end()) buff->second.limitTime = seconds;
}

bool GameController::getBuffOnOff(int type) const {
    const auto buff = buffs_.find(type);
    return buff != buffs_.end() && buff->second.state != 0;
}

void GameController::setBuffOnOff(int type, int state) {
    const auto buff = buffs_.find(type);
    if (buff == buffs_.end()) return;
    buff->second.state = state;
    // The speed follows this buff's state, so switching it off also brings the rate back to 1.
    if (type == static_cast<int>(FunctionBuff::SpeedUp)) setSpeedRate(state ? 2.0f : 1.0f);
}

void GameController::setBuff(const engine::ValueMap& buff) {
    const auto type = buff.find("FunctionType"), limit = buff.find("LimitTime"),
               state = buff.find("FunctionState");
    // All three keys must be there, or neither time nor state changes and no event goes out.
    if (type == buff.end() || limit == buff.end() || state == buff.end()) return;
    setBuffTime(type->second.asInt(), limit->second.asInt());
    setBuffOnOff(type->second.asInt(), state->second.asInt());
    // Posted after both values are set, so that listeners see them together.
    events::post(events::buffUpdateState);
}

void GameController::saveBuff(int type) {
    const auto buff = buffs_.find(type);
    if (buff == buffs_.end()) return;
    tables::saveFunctionState(type, buff->second.limitTime, buff->second.state);
}

// --- small state ---

bool GameController::isStageMonster() const {
    // False as well when there is no stage layer.
    return stageLayer_ && stageLayer_->isStageMonster();
}

void GameController::setStageLayer(BattleGround* layer) {
    stageLayer_ = layer;
}
void GameController::setHud(engine::Layer* hud) {
    hud_ = hud;
}

int GameController::getChallengeCount() const {
    return settings::getInt(setting::kChallengeCount);
}

void GameController::addChallengeCount(int n) {
    settings::setInt(setting::kChallengeCount, getChallengeCount() + n);
}

void GameController::resetChallenge() {
    settings::setInt(setting::kChallengeCount, 0);
}

std::string GameController::getCurrentMode() const {
    return settings::getText(setting::kLatestPlayedMode, "default.info");
}

void GameController::setCurrentMode(const std::string& mode) {
    settings::setText(setting::kLatestPlayedMode, mode);
}

void GameController::flushUserDefault() {
    settings::flush();
}

void GameController::loadAllGameData() {
    if (loadCallback_) loadCallback_();
}
