#pragma once

#include <string>

#include "data/Singleton.h"
#include "engine/scene/Node.h"

// Short messages over everything else ("toasts"). Each is a HUD named by its own text: it floats
// away by itself after a while, or stays until it is deleted by that text.
class SimpleNotification : public Singleton<SimpleNotification> {
public:
    static constexpr engine::Vec2 kMiddle{0, 640};
    static constexpr float kHold = 1.0f;

    // `hold` in seconds, 0 = until deleted. A box gives the panel a size in the middle of the
    // screen.
    void showNoti(const std::string& text, float hold, engine::Vec2 position, int z,
                  engine::Size box);
    void showNoti(const std::string& text) { showNoti(text, kHold, kMiddle, 0, {}); }
    void showNoti(const std::string& text, int z) { showNoti(text, kHold, kMiddle, z, {}); }
    void showNoti(const std::string& text, float hold, engine::Vec2 position) {
        showNoti(text, hold, position, 0, {});
    }
    void showNoti(const std::string& text, float hold, int z) {
        showNoti(text, hold, kMiddle, z, {});
    }
    void showNoti(const std::string& text, engine::Vec2 position, int z) {
        showNoti(text, kHold, position, z, {});
    }
    // `fraction` of the design height.
    void showNotiPosY(const std::string& text, float fraction);
    // A box of (1, 1) fits the text.
    void showNotiTimeForever(const std::string& text, float fraction, int z, engine::Size box);
    void deleteNoti(const std::string& text);

    // Tells a guest that the account is not tied to anything; null for all others.
    engine::Node* createSingedState();

    void allClearNoti() {}
    void createNotiLayer() {}
};

// The same by the id of its text, which is what most screens have to say.
void say(std::string_view id);
