/*
 * Turns an option's number into a card: the factory picks a row of the table, the card shows the
 * row's icon, and its tap calls the row's function.
 */
#include "screens/options/SlotOption.h"

#include "BuildSettings.h"
#include "engine/app/Application.h"
#include "engine/base/Text.h"
#include "screens/options/PopupCoupon.h"
#include "screens/options/PopupSenario.h"
#include "screens/quests/DailyGiftPopup.h"
#include "ui/LanguagePopups.h"

namespace {

// The order is the numbering: id 3 takes kRows[2], the coupon. A new row in the middle would shift
// the ids after it.
constexpr SlotOptionBase::Row kRows[] = {
    {"icon_language", [] { openPopup<PopupLanguage>(); }},
    {"icon_daily", [] { openPopup<DailyGiftPopup>(); }},
    {"icon_coupon", [] { openPopup<PopupCoupon>(); }},
    {"icon_toon", [] { openPopup<PopupSenario>(); }},
    {"icon_announcement", [] { engine::device::openAddress(build_settings::kCommunityPage); }},
};

}  // namespace

SlotOptionBase* SlotOptionFactory::create(int id) {
    if (id < 1 || id > static_cast<int>(std::size(kRows)) || !kRows[id - 1].open) return nullptr;
    return SlotOptionBase::create(kRows[id - 1]);
}

bool SlotOptionBase::init(const Row& row) {
    // Keeps the address, so a row has to outlive its card, as those of the static table do.
    row_ = &row;
    return Screen::init() && load("res/dev/csb/menu/option/slot_option_content.csb");
}

void SlotOptionBase::fill() {
    part<engine::Sprite>("icon")->setFrame(
        engine::format("res/dev/ui/menu/option/img/%s.png", row_->icon));
    onTap("btn_slot", row_->open, "SE.UI.Button.Push02");
}
