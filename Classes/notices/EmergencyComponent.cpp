#include "notices/EmergencyComponent.h"

#include <climits>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "net/ServerManager.h"
#include "tables/NoticeInfoData.h"
#include "ui/Labels.h"
#include "ui/TorvoPopupBasic.h"

namespace {

constexpr int kEmergency = 111;

// A side battle waits until it is read; the road goes on, perhaps all night.
class EmergencyPopup : public TorvoPopupBasic {
public:
    static EmergencyPopup* create() { return engine::create<EmergencyPopup>(); }
    void onEnter() override {
        TorvoPopupBasic::onEnter();
        hold();
        events::hear(events::closeLoading, this, [this] { hold(); });  // the way led off the road
    }

private:
    void hold() { holdBattle(!GameController::getInstance()->isOnRoad()); }
};

void showPopup(const DB::TNoticeInfoData& notice) {
    auto* popup = EmergencyPopup::create();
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
    // Every answer says that there is one, for hours; he is told once.
    if (std::exchange(requested_, true)) return;
    ServerManager::getInstance()->showResultCode("", kEmergency);
    DB::NoticeInfoData::get()->load(
        [self = engine::Weak<EmergencyComponent>(this)](const DB::TNoticeInfoData& notice) {
            if (!self || !self->owner()) return;
            // It didn't come; the next answer says again that there is one.
            if (notice.NoticeText.empty())
                self->requested_ = false;
            else
                showPopup(notice);
        });
}
