#include "notices/EmergencyComponent.h"

#include <climits>

#include "app/AudioManager.h"
#include "tables/NoticeInfoData.h"
#include "ui/Labels.h"
#include "ui/TorvoPopupBasic.h"

namespace {

void showPopup(const DB::TNoticeInfoData& notice) {
    auto* popup = TorvoPopupBasic::create();
    popup->createPopupToScene("", INT_MAX);
    popup->enabledScreenClose(true);
    popup->show(TorvoPopup::InOut);
    popup->setPanelOpacity(0.9f);
    popup->setUIState(TorvoPopupBasic::OneButton);
    popup->setTitle(directText(notice.NoticeTitle));
    popup->setString(directText(notice.NoticeText), TorvoPopupBasic::Body);
    popup->addTouchEventListener(TorvoPopupBasic::Confirm, onEnded([popup] {
                                     AudioManager::getInstance()->playSe("SE.UI.Button.Push");
                                     popup->closePopup();
                                 }));
}

}  // namespace

void EmergencyComponent::onAdd() {
    GameComponent::onAdd();
    hear(events::emergencyNotice, [this] { loadEmergencyNotice(); });
}

void EmergencyComponent::loadEmergencyNotice() {
    if (std::exchange(requested_, true)) return;
    DB::NoticeInfoData::get()->load(
        [self = engine::Weak<EmergencyComponent>(this)](const DB::TNoticeInfoData& notice) {
            if (self && self->owner()) showPopup(notice);
        });
}
