#pragma once

#include "data/BigInteger.h"
#include "engine/base/Value.h"
#include "ui/Screen.h"

namespace engine {
class Skeleton;
}

// Saves the battery while the phone lies untouched: after three minutes the battle goes on in the
// dark, silent and with few frames, and the screen tells what it brings. A button, or the back key,
// leads back. The player can switch it off in the options; by hand it always comes.
//
// It lies unseen over the battle's scene and goes with it.
class EcoModeController : public Screen {
public:
    static EcoModeController* getInstance();  // of the running scene
    bool init() override;
    void onExit() override;

    bool getEcoMode() const;  // whether it comes by itself
    void setEcoMode(bool on);
    bool isDark() const { return isVisible(); }
    void onDirectEcoMode();
    void offDirectEcoMode();

protected:
    void fill() override;

private:
    void timerEcoMode();
    void disableEcoMode();
    void addEventListener();
    void showFight();
    void showCounts();
    void showGlobalTime();
    void setNotice(const engine::ValueMap* notice);

    engine::Ref<engine::TouchListener> touches_;
    engine::Ref<engine::Object> keys_;
    engine::Skeleton* figure_ = nullptr;  // a part's child
    // Since it came up.
    int monsters_ = 0, keysFound_ = 0;
    BigInteger coins_;
};
