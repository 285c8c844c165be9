#pragma once

#include <string>
#include <vector>

#include "data/Singleton.h"
#include "engine/actions/Action.h"
#include "engine/base/Value.h"

// Told how far the sounds have loaded, on the worker that loads them.
class AudioListener {
public:
    virtual ~AudioListener() = default;
    virtual void onAudioProgress(int percent) = 0;
};

class MusicFade;

// All sound of the game, by the ids of "sound/sound.plist": one piece of music (BGM) at a time, any
// number of effects (SE). Keeps the player's two switches and a volume for each kind.
//
// The list of sounds is read by the first preload; before that everything is silent.
class AudioManager : public Singleton<AudioManager> {
public:
    enum SoundType { BGM = 0, SE = 1 };

    void playBGM(const std::string& id, bool loop);
    void stopBGM();
    void playSe(const std::string& id);
    void pause();
    void resume();

    bool getSoundOnOff(int type) const;
    void setSoundOnOff(int type, bool on);
    void setBGMOnOff(bool on);  // on asks the running mode to start its music again
    void setSEOnOff(bool on);
    float getVolume(int type) const;
    void setVolume(int type, float volume);
    void setBGMVolume(float volume);
    void setSEVolume(float volume);
    // Sets the music's volume, and lets the music rise to it from silence. The volume can change
    // meanwhile: how far it has risen is a factor of its own.
    void setFade(float seconds, float volume);
    // Nothing is heard meanwhile, whatever popups do to the volumes.
    void setMuted(bool muted);
    // What is heard of the music now.
    float getMusicLevel() const { return muted_ ? 0 : bgmVolume_ * risen_; }

    void loadTable();  // which sounds there are; silent before
    void preloadBGM();
    void preload(AudioListener* listener);  // on a worker
    void preload();

    std::string getPath(const std::string& key) const;
    void saveParams();
    void setSplashBgmID(int id) { splashBgm_ = id; }
    int getSplashBgmID() const { return splashBgm_; }
    int playingEffects() const { return static_cast<int>(effects_.size()); }
    bool isBGMPlaying() const { return bgmPlaying_; }

private:
    friend Singleton;
    friend class MusicFade;
    AudioManager();
    void beginFade(const MusicFade& fade, float volume);
    void setRisen(float part);
    std::string pathOf(const char* kind, const std::string& id) const;
    std::vector<std::string> pathsOf(const char* kind) const;
    void onFinished(int audio);

    int bgm_ = -1;
    bool bgmPlaying_ = false;
    std::vector<int> effects_;
    engine::ValueMap table_;  // {"bg": {id: path}, "se": {id: path}}
    int splashBgm_ = -1;
    float bgmVolume_ = 1.0f, seVolume_ = 1.0f;
    float risen_ = 1.0f;               // 0..1, through the latest fade
    const MusicFade* fade_ = nullptr;  // under way
    bool bgmOn_ = true, seOn_ = true, muted_ = false;
    bool bgmLoaded_ = false, seLoaded_ = false;
};

// Raises the music from silence. A newer one takes over; when it is stopped on the way, the music
// is heard in full.
class MusicFade : public engine::Action {
public:
    static MusicFade* create(float seconds, float volume, bool flag = false);
    ~MusicFade() override;
    void start(engine::Node* target) override;
    void update(float t) override;
    Action* clone() const override;

private:
    float volume_ = 0;
    bool flag_ = false;
};
