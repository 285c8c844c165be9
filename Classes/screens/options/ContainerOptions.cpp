/*
 * Fills the lower part of the options: the switches, the letter to support and the row of slots.
 * The switches come from one table, whose functions read and change the real setting, so the
 * screen keeps no state of its own. fill() ties the taps to the rows and then calls
 * languageChanged(), which gives texts and switches their first look and does so again after a
 * change of language.
 */
#include "screens/options/ContainerOptions.h"

#include "BuildSettings.h"
#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "app/SpineManager.h"
#include "app/TimeManager.h"
#include "engine/app/Application.h"
#include "engine/base/Text.h"
#include "play/EcoModeController.h"
#include "screens/options/SlotOption.h"
#include "tables/UserServiceData.h"
#include "ui/Labels.h"

namespace {

// A switch is its row in the layout, its title, and how to read and turn the setting. The lambdas
// capture nothing, so they fit plain function pointers.
struct Switch {
    const char *row, *title;
    bool (*isOn)();
    void (*turn)(bool on);
};
constexpr Switch kSwitches[] = {
    {"node_bgm", "ui_0035_01",
     [] { return AudioManager::getInstance()->getSoundOnOff(AudioManager::BGM); },
     [](bool on) { AudioManager::getInstance()->setSoundOnOff(AudioManager::BGM, on); }},
    {"node_se", "ui_0035_02",
     [] { return AudioManager::getInstance()->getSoundOnOff(AudioManager::SE); },
     [](bool on) { AudioManager::getInstance()->setSoundOnOff(AudioManager::SE, on); }},
    {"node_eco", "ui_0115", [] { return EcoModeController::getInstance()->getEcoMode(); },
     [](bool on) { EcoModeController::getInstance()->setEcoMode(on); }},
};

constexpr engine::Color4 kOn{0x9B, 0xE8, 0x8C}, kOff{0x87, 0x93, 0xB5};

// What could end a field of the letter, or begin another one. Spaces stay.
std::string inAddress(const std::string& text) {
    // Turns such a letter into a percent sign and two hex digits: "a&b" becomes "a%26b". The
    // percent sign is itself on the list, so "50%" becomes "50%25" and is not read as the start of
    // a code.
    std::string safe;
    for (const char letter : text) {
        if (std::string_view("&?#%\r\n").find(letter) == std::string_view::npos)
            safe += letter;
        else
            safe += engine::format("%%%02X", letter);
    }
    return safe;
}

}  // namespace

bool ContainerOptions::init() {
    return Screen::init() && load("res/dev/csb/menu/option/container_bottom.csb");
}

void ContainerOptions::fill() {
    for (const Switch& one : kSwitches) {
        const std::string row = one.row;
        setTexts({{row + ">label_title", one.title}});
        auto* button = part<engine::Widget>(row + ">btn");
        engine::Skeleton* const press =
            SpineManager::getInstance()->addAnimation(button, "res/local/spine/ui/btn_setting/");
        onTap(
            button,
            [this, &one, press] {
                // The new state comes from the setting itself, not from the picture. `one` may be
                // kept by reference because the table outlives the screen.
                const bool on = !one.isOn();
                setBtnOnOff(one.row, on);
                if (press) press->setAnimation(0, "setting_press", false);
                one.turn(on);
            },
            "SE.UI.Button.Switch");
    }
    setTexts({{"bg_mail>label_help", "ui_0092"}, {"bg_mail>label_value", "ui_0092_01"}});
    for (const char* way : {"bg_mail", "btn_mail"})
        onTap(
            way, [this] { writeMail(); }, "SE.UI.Button.Push02");
    addSlots();
    languageChanged();
}

void ContainerOptions::languageChanged() {
    for (const Switch& one : kSwitches) setBtnOnOff(one.row, one.isOn());
    part<engine::Text>("label_version")
        ->setText(engine::fill(directText("Version : %s"), engine::device::version()));
}

void ContainerOptions::setBtnOnOff(const std::string& row, bool on) {
    const engine::Size size = part(row + ">btn")->size();
    auto* knob = part<engine::ImageView>(row + ">btn>icon_btn");
    AtlasManager::getInstance()->setResource(
        knob, engine::format("res/dev/ui/common/button/img/img_btn_upgrade_%02d.png", on ? 1 : 3));
    // The knob is half as wide as its button and sits in the left half when on. On a button 200
    // wide it is 100 wide, placed at 50 for on and 150 for off.
    knob->setSize({size.width * 0.5f, size.height});
    knob->setPlaceFraction({on ? 0.25f : 0.75f, 0.5f});
    auto* value = part<engine::Text>(row + ">btn>label_value");
    value->setText(directText(on ? "ui_0007" : "ui_0008"));
    value->setTextColor(on ? kOn : kOff);
}

void ContainerOptions::addSlots() {
    // The layout decides how many slots there are. The numbers must follow each other from 01,
    // since the first one missing ends the search. An id for which the factory makes nothing
    // leaves its place empty.
    for (int id = 1;; ++id) {
        engine::Node* const place = find(engine::format("slot_%02d", id));
        if (!place) return;
        if (engine::Node* slot = SlotOptionFactory::create(id)) place->addChild(slot);
    }
}

void ContainerOptions::writeMail() {
    const DB::TUserInfoData& user = DB::UserServiceData::get()->user();
    const TimeManager& time = *TimeManager::getInstance();
    // Only the player's own texts are escaped. The rest is written in its escaped form already,
    // with %20 for a space and %0D%0A for a new line; escaping the whole would destroy the marks
    // between the fields.
    const std::string name = inAddress(user.Nickname);
    engine::device::openAddress(std::string("mailto:") + build_settings::kSupportMail +
                                "?cc=&subject=[" + time.getGlobalDateString() + "%20" +
                                time.getGlobalTimeString() + "]%20[" + name +
                                "]%20Report&body=NickName%20:%20" + name + "%0D%0AKeyID%20:%20" +
                                inAddress(user.KeyID) + "%0D%0A%0D%0A");
}
