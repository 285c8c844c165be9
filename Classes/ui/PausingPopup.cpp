/*
 * Base for popups that hold the battle: init() builds the empty ground, and subclasses then fill
 * it through addText() and addButton(), which measure their widths from that ground.
 */
#include "ui/PausingPopup.h"

#include "app/AtlasManager.h"
#include "ui/BasicButton.h"
#include "ui/Labels.h"

namespace {

constexpr float kMargin = 30;
constexpr float kDim = 0.84f;  // texts lie right on the battle

}  // namespace

bool PausingPopup::init() {
    if (!TorvoPopup::init() || !createPopup("res/dev/csb/popup/none_popup.csb", this, 0))
        return false;
    // Reached once the popup is built, so a failed init() leaves the battle as it was.
    holdBattle();
    setPanelOpacity(kDim);
    return true;
}

void PausingPopup::onEnter() {
    TorvoPopup::onEnter();
    enabledScreenClose(false);
}

void PausingPopup::onExit() {
    stopAllActions();
    TorvoPopup::onExit();
}

engine::Text* PausingPopup::addText(const std::string& name, float size, engine::Vec2 place,
                                    engine::Vec2 anchor) {
    auto* text = engine::Text::create("", languageFont(), size);
    text->setName(name);
    text->setOutline(OUTLINE_COLOR, 2);
    text->setAlignment(engine::AlignX::Center, engine::AlignY::Center);
    // Leaves the margin on both sides: a ground 720 wide gives the text 660.
    text->setLimits({area_->size().width - 2 * kMargin, 0});
    text->setAnchor(anchor);
    area_->addChild(text);
    text->setPositionFraction(place);
    return text;
}

BasicButton* PausingPopup::addButton(const std::string& name, int style, engine::Vec2 place,
                                     engine::Vec2 anchor, std::string_view textId) {
    auto* button = BasicButton::create();
    button->setName(name);
    button->setSliced(true);
    // Comes before setSize(), which keeps the height that the button has with this texture. On a
    // ground 720 wide each button becomes 330 wide.
    AtlasManager::getInstance()->setButtonTexture(button, style, false);
    // Two of them lie side by side.
    button->setSize({area_->size().width / 2 - kMargin, button->size().height});
    button->setAnchor(anchor);
    area_->addChild(button);
    button->setPositionFraction(place);

    auto* text = engine::Text::create("", languageFont(), 30);
    text->setName("label_value");
    text->setOutline(OUTLINE_COLOR, 2);
    text->setLimits({button->size().width - kMargin, 0});
    button->addChild(text);
    text->setPlaceFraction({0.5f, 0.54f});
    // The path finds the label by the names set above, so the button must already lie in the
    // popup, under a name that no other button there has.
    setTexts({{name + ">label_value", textId}});
    return button;
}
