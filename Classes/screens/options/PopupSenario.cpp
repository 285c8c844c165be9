/*
 * Lists the table's cartoons as slots and plays the one that is tapped. Each slot works out from
 * the player's progress whether its story is locked: a locked one is greyed and its tap names the
 * zone and stage to reach, an open one starts the still cut player over the HUD.
 */
#include "screens/options/PopupSenario.h"

#include "app/AtlasComponent.h"
#include "app/AudioManager.h"
#include "app/FinderLocaleManager.h"
#include "app/PlayDataManager.h"
#include "engine/base/Text.h"
#include "tables/SceneCartoonData.h"
#include "ui/ColorHelper.h"
#include "ui/ContainerTip.h"
#include "ui/SimpleNotification.h"
#include "ui/StillCutLayer.h"

bool PopupSenario::init() {
    if (!TorvoPopup::init()) return false;
    atlas()->addAtlas("res/dev/ui/menu/sheet_menu_party.plist");
    return createPopup("res/dev/csb/menu/option/content/senario/popup_senario.csb", this, 0);
}

void PopupSenario::fill() {
    enabledScreenClose(false);
    part<engine::Sprite>("icon_title")->setFrame("res/dev/ui/cartoon/img/icon_toon.png");
    fillList(part<engine::ScrollView>("scrollview"), DB::SceneCartoonData::get()->cartoons(),
             SlotSenario::create);
    onTap("btn_tip",
          [this] { ContainerTip::open()->setText(directText("ui_0083_01"), part("btn_tip")); });
    onTap("btn_back", [this] { closePopup(); });
    show(Drop);
}

bool SlotSenario::init(const DB::TSceneCartoonData* cartoon) {
    cartoon_ = cartoon;
    return Screen::init() && load("res/dev/csb/menu/option/content/senario/slot_senario.csb");
}

void SlotSenario::fill() {
    setName(engine::format("tale.%d", cartoon_->Id));
    auto* picture = part<engine::Sprite>("icon_right");
    picture->setFrame(engine::format("res/dev/ui/cartoon/img/icon_s%d.png", cartoon_->Id));
    part<engine::Text>("label_no")->setText(engine::format("No.%d", cartoon_->Id));
    part<engine::Text>("label_value")->setText(detailsText(cartoon_->Description));
    // Lets the touch through to the scroll view, so that the list can still be dragged by its
    // slots.
    part<engine::Widget>("btn_slot")->setSwallowsTouches(false);
    if (isLocked()) {
        part<engine::ImageView>("bg")->load("res/dev/ui/cartoon/img/imag_toon_base_02.png",
                                            engine::PictureKind::Frame);
        Color::ColorHelper::setGrayScaleShaderProgram(picture);
        onTap(
            "btn_slot",
            [this] {
                SimpleNotification::getInstance()->showNoti(
                    engine::fill(directText("data_0083"), cartoon_->Zone, cartoon_->Stage));
            },
            "");
        // Leaves before the handler below is set, so a tap on a locked story can't play it.
        return;
    }
    onTap(
        "btn_slot",
        [this] {
            if (StillCutLayer* player = StillCutLayer::create(*cartoon_)) player->openOnHud();
        },
        "SE.UI.Button.Push02");
}

// The zone counts first, the stage only within the same zone. A story of zone 3, stage 10 is
// locked at zone 3, stage 9, open at stage 10, and open in zone 4 whatever the stage.
bool SlotSenario::isLocked() const {
    const PlayDataManager& play = *PlayDataManager::getInstance();
    const int zone = play.getCurrentZone();
    return zone < cartoon_->Zone ||
           (zone == cartoon_->Zone && play.getLastStage() < cartoon_->Stage);
}
