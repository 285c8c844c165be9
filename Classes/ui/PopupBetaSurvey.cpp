/*
 * Asks its question in a separate popup as soon as the node enters the scene, while the node
 * itself shows nothing. Confirming opens the survey page, notes that in the settings and removes
 * both.
 */
#include "ui/PopupBetaSurvey.h"

#include "BuildSettings.h"
#include "app/AudioManager.h"
#include "app/SettingKeys.h"
#include "engine/app/Application.h"
#include "engine/files/Settings.h"
#include "ui/Labels.h"
#include "ui/PressButtons.h"
#include "ui/TorvoPopupBasic.h"

void PopupBetaSurvey::onEnter() {
    Node::onEnter();
    createPopupLayer();
}

void PopupBetaSurvey::createPopupLayer() {
    auto* popup = TorvoPopupBasic::create();
    // Without a popup the node stays where it is and nothing is asked.
    if (!popup || !popup->createPopupToScene("", 0)) return;
    popup->setTitle(directText("ui_0000_04"));
    popup->setString(directText("ui_0000_05"), TorvoPopupBasic::Body);
    popup->enabledScreenClose(true);
    popup->show(TorvoPopup::InOut);
    popup->setButtonString(TorvoPopupBasic::Cancel, directText("ui_0100"));
    popup->setButtonString(TorvoPopupBasic::Confirm, directText("ui_0000_06"));
    // The popup is not added to this node and may outlive it. The weak pointer turns null with the
    // node, and the button then opens no page and just closes the popup.
    popup->addTouchEventListener(TorvoPopupBasic::Confirm,
                                 onEnded([survey = engine::Weak<PopupBetaSurvey>(this), popup] {
                                     AudioManager::getInstance()->playSe("SE.UI.Button.Push");
                                     if (survey) {
                                         survey->showLink();
                                         survey->close();
                                     }
                                     popup->closePopup();
                                 }));
}

void PopupBetaSurvey::showLink() {
    engine::device::openAddress(build_settings::kSurveyPage);
    engine::settings::setBool(setting::kTesterSurvey, true);
}

void PopupBetaSurvey::close() {
    removeFromParent();
}
