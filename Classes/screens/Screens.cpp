#include "screens/Screens.h"

#include "app/Events.h"
#include "screens/options/PopupCoupon.h"
#include "screens/shop/BannerPopup.h"

namespace screens {

namespace {

struct Entry {
    std::string_view name;
    void (*open)();
};

// By name.
constexpr Entry kScreens[] = {
    {"banner", [] { openPopup<BannerPopup>(); }},
    {"coupon", [] { openPopup<PopupCoupon>(); }},
    {"survey", [] { events::post(events::betaSurvey); }},
};

}  // namespace

bool open(std::string_view name) {
    for (const Entry& entry : kScreens) {
        if (entry.name != name) continue;
        entry.open();
        return true;
    }
    return false;
}

std::vector<std::string_view> names() {
    std::vector<std::string_view> names;
    for (const Entry& entry : kScreens) names.push_back(entry.name);
    return names;
}

}  // namespace screens
