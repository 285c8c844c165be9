#include "ui/SimpleNotification.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/SettingKeys.h"
#include "engine/actions/Action.h"
#include "engine/files/Settings.h"
#include "ui/Labels.h"
#include "ui/LightCSLoader.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

void SimpleNotification::showNoti(const std::string& text, float hold, engine::Vec2 position, int z,
                                  engine::Size box) {
    if (text.empty()) return;
    engine::Node* toast =
        Torvo::LightCSLoader::getInstance()->createNode("res/dev/csb/notice/layer_noti.csb");
    if (!toast) return;
    SceneHudManager* screen = SceneHudManager::getInstance();

    if (auto* root = toast->find<engine::Widget>("root")) {
        root->setPosition(position);
        root->setTakesTouches(false);
        if (box.width != 0 && box.height != 0) {
            anchorInMiddle(root);
            root->setSize(box);
            root->setPosition({screen->getPlayGameHudSize().width * 0.5f, position.y});
        }
        if (auto* label = toast->find<engine::Text>("label_value")) {
            label->setFont(languageFont());
            label->setText(text);
            label->setPosition(middleOf(root));
        }
    }
    toast->setName(text);
    screen->addHud(toast, SceneHudManager::Toast, z);
    AudioManager::getInstance()->playSe("SE.UI.Notice.Message");
    if (hold == 0) return;
    toast->runAction(actions::sequence({
        actions::delay(hold),
        actions::together({actions::moveTo(0.5f, {0, 25}), actions::fadeOut(0.5f)}),
        actions::call([text] { getInstance()->deleteNoti(text); }),
    }));
}

void SimpleNotification::showNotiPosY(const std::string& text, float fraction) {
    showNoti(text, kHold, {0, fraction * DESIGN_SIZE.height}, 0, {});
}

void SimpleNotification::showNotiTimeForever(const std::string& text, float fraction, int z,
                                             engine::Size box) {
    if (box == engine::Size{1, 1}) {
        const engine::Size size = engine::Label::create(text, languageFont(), 40)->size();
        box = {size.width * 1.25f, size.height * 1.1f};
    }
    showNoti(text, 0, {0, fraction * DESIGN_SIZE.height}, z, box);
}

void SimpleNotification::deleteNoti(const std::string& text) {
    SceneHudManager::getInstance()->removeHud(text);
}

engine::Node* SimpleNotification::createSingedState() {
    const auto auth = static_cast<AuthType>(engine::settings::getInt(setting::kAuthType));
    if (auth != AuthType::Guest) return nullptr;
    constexpr float kWidth = 150, kSize = 18;
    auto* label = makeLabel(directText("ui_0080_06"), kSize);
    label->setDimensions({kWidth, 0});
    label->setAlignment(engine::AlignX::Center);
    events::hear(events::changeLanguage, label, [label] {
        label->setFont(languageFont());
        label->setText(directText("ui_0080_06"));
    });
    return label;
}

void say(std::string_view id) {
    SimpleNotification::getInstance()->showNoti(directText(id));
}
