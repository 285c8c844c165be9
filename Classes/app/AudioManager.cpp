/*
 * Plays music and effects by id and keeps track of what is running. An id becomes a path through
 * the table that loadTable reads, so before that a play call finds no path and returns. The level
 * of the music is its volume times how far it has risen, or zero while muted; a change of any of
 * these goes through setBGMVolume, which hands the new level to the running piece. MusicFade
 * drives the rise as an action of the scene.
 */
#include "app/AudioManager.h"

#include <algorithm>

#include "app/Events.h"
#include "app/SettingKeys.h"
#include "engine/app/Director.h"
#include "engine/audio/Audio.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"

namespace audio = engine::audio;
namespace settings = engine::settings;

AudioManager::AudioManager()
    : bgmOn_(settings::getBool(setting::kMusic, true)),
      seOn_(settings::getBool(setting::kSound, true)) {}

// --- playing ---

void AudioManager::playBGM(const std::string& id, bool loop) {
    if (!bgmOn_) return;
    const std::string path = pathOf("bg", id);
    // Checked before the old piece is stopped, so an unknown id leaves the present music playing.
    if (path.empty()) return;
    if (bgmPlaying_) audio::stop(bgm_);
    bgm_ = audio::play(path, loop, getMusicLevel());
    bgmPlaying_ = true;
    audio::onFinish(bgm_, [this](int finished, const std::string&) { onFinished(finished); });
}

void AudioManager::stopBGM() {
    audio::stop(bgm_);
}

void AudioManager::playSe(const std::string& id) {
    if (!seOn_ || muted_) return;
    const std::string path = pathOf("se", id);
    if (path.empty()) return;
    const int effect = audio::play(path, false, seVolume_);
    if (effect == audio::kNone) return;
    effects_.push_back(effect);
    audio::onFinish(effect, [this](int finished, const std::string&) { onFinished(finished); });
}

void AudioManager::onFinished(int finished) {
    // A replaced piece that ends late is neither bgm_ nor among the effects, so it changes nothing
    // here.
    if (finished != bgm_) {
        const auto effect = std::find(effects_.begin(), effects_.end(), finished);
        if (effect != effects_.end()) effects_.erase(effect);
        return;
    }
    if (audio::isLooping(finished)) return;
    bgmPlaying_ = false;
    bgm_ = -1;
}

void AudioManager::pause() {
    audio::pauseAll();
}
void AudioManager::resume() {
    audio::resumeAll();
}

// --- switches and volumes ---

bool AudioManager::getSoundOnOff(int type) const {
    return type == BGM ? bgmOn_ : type == SE && seOn_;
}

void AudioManager::setSoundOnOff(int type, bool on) {
    if (type == BGM)
        setBGMOnOff(on);
    else if (type == SE)
        setSEOnOff(on);
}

void AudioManager::setBGMOnOff(bool on) {
    bgmOn_ = on;
    settings::setBool(setting::kMusic, on);
    // No id of the last piece is kept here, so switching on can't restart it and asks for it by an
    // event.
    if (on)
        events::post(events::startBgm);
    else
        stopBGM();
}

void AudioManager::setSEOnOff(bool on) {
    seOn_ = on;
    settings::setBool(setting::kSound, on);
}

float AudioManager::getVolume(int type) const {
    return type == BGM ? bgmVolume_ : type == SE ? seVolume_ : 0.0f;
}

void AudioManager::setVolume(int type, float volume) {
    if (type == BGM)
        setBGMVolume(volume);
    else if (type == SE)
        setSEVolume(volume);
}

void AudioManager::setBGMVolume(float volume) {
    bgmVolume_ = volume;
    // The volume is stored even when no music runs, and the next playBGM starts with it. At volume
    // 0.8 and half risen, the level is 0.4.
    if (bgmPlaying_ && bgmOn_) audio::setVolume(bgm_, getMusicLevel());
}

void AudioManager::setSEVolume(float volume) {
    seVolume_ = volume;
    if (!seOn_) return;
    for (int effect : effects_) audio::setVolume(effect, muted_ ? 0 : volume);
}

void AudioManager::setMuted(bool muted) {
    muted_ = muted;
    // Setting the same volumes again leaves them as they are but works the levels out anew, so the
    // earlier loudness is back after muting.
    setBGMVolume(bgmVolume_);
    setSEVolume(seVolume_);
}

void AudioManager::setFade(float seconds, float volume) {
    engine::Scene* scene = engine::Director::instance().runningScene();
    if (!bgmOn_ || !scene) return;
    auto* fade = MusicFade::create(seconds, volume);
    scene->runAction(fade);
    beginFade(*fade, volume);  // silent from here on, not from the next frame
}

void AudioManager::beginFade(const MusicFade& fade, float volume) {
    // Both setFade and the action's own start come here. Without this check the second call would
    // undo a volume set in between and begin the rise again from silence.
    if (fade_ == &fade) return;
    fade_ = &fade;
    bgmVolume_ = volume;
    setRisen(0);
}

void AudioManager::setRisen(float part) {
    risen_ = part;
    setBGMVolume(bgmVolume_);
}

void AudioManager::saveParams() {
    settings::setBool(setting::kMusic, bgmOn_);
    settings::setBool(setting::kSound, seOn_);
    settings::flush();
}

// --- the list of sounds ---

void AudioManager::loadTable() {
    if (table_.empty()) table_ = engine::files::readPlist("sound/sound.plist");
}

std::string AudioManager::pathOf(const char* kind, const std::string& id) const {
    const auto sounds = table_.find(kind);
    if (sounds == table_.end()) return "";
    const auto& paths = sounds->second.asMap();
    const auto sound = paths.find(id);
    return sound == paths.end() ? "" : sound->second.asString();
}

std::vector<std::string> AudioManager::pathsOf(const char* kind) const {
    std::vector<std::string> paths;
    if (const auto sounds = table_.find(kind); sounds != table_.end())
        for (const auto& [id, path] : sounds->second.asMap()) paths.push_back(path.asString());
    return paths;
}

void AudioManager::preloadBGM() {
    if (bgmLoaded_) return;
    loadTable();
    for (const std::string& path : pathsOf("bg")) audio::preload(path);
    // Noted only if the table has such a list, so a run without one can be repeated later.
    bgmLoaded_ = table_.contains("bg");
}

void AudioManager::preload(AudioListener* listener) {
    if (seLoaded_) return;
    loadTable();
    const std::vector<std::string> paths = pathsOf("se");
    for (std::size_t i = 0; i < paths.size(); ++i) {
        audio::preload(paths[i]);
        // With three sounds the reports are 33, 66 and 100.
        const float part = static_cast<float>(i + 1) / static_cast<float>(paths.size());
        if (listener) listener->onAudioProgress(static_cast<int>(part * 100.0f));
    }
    seLoaded_ = table_.contains("se");
}

// Neither looks at seLoaded_ nor sets it, so every call goes through all the effects again.
void AudioManager::preload() {
    loadTable();
    for (const std::string& path : pathsOf("se")) audio::preload(path);
}

std::string AudioManager::getPath(const std::string& key) const {
    const auto value = table_.find(key);
    return value == table_.end() ? "" : value->second.asString();
}

// --- the fade ---

MusicFade* MusicFade::create(float seconds, float volume, bool flag) {
    auto* fade = new MusicFade();
    fade->autorelease();
    fade->duration_ = seconds;
    fade->volume_ = volume;
    fade->flag_ = flag;
    return fade;
}

void MusicFade::start(engine::Node* target) {
    Action::start(target);
    AudioManager::getInstance()->beginFade(*this, volume_);
}

void MusicFade::update(float t) {
    AudioManager& audio = *AudioManager::getInstance();
    // A fade that a newer one has replaced may still be running; it must not touch the rise any
    // more.
    if (audio.fade_ == this) audio.setRisen(t);
}

// Clears fade_ so that it doesn't point to a destroyed action, and sets the rise to 1, as a fade
// stopped halfway would otherwise leave the music at half its volume.
MusicFade::~MusicFade() {
    AudioManager& audio = *AudioManager::getInstance();
    if (audio.fade_ != this) return;
    audio.fade_ = nullptr;
    audio.setRisen(1);
}

engine::Action* MusicFade::clone() const {
    return create(duration_, volume_, flag_);
}
