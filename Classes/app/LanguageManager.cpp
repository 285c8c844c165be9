#include "app/LanguageManager.h"

#include "app/Events.h"
#include "app/FinderLocaleManager.h"
#include "app/SettingKeys.h"
#include "data/Tables.h"
#include "engine/files/Settings.h"

namespace {

struct Language {
    const char* locale;
    const char* nameId;
    bool hasGameFont;  // the game's own font covers its letters
};

// A language's texts are a column in desktop/content/texts. It also wants a row in
// popup_language.json, a line under the title (pictures/start.xml), and to be named in
// texts/CMakeLists.txt and tests/content/FilesTest.cpp.
constexpr Language kLanguages[LanguageManager::kCount] = {
    {"en", "ui_0094_02", true},  {"ko", "ui_0094_01", true},  {"en", "ui_0094_05", false},
    {"en", "ui_0094_03", false}, {"en", "ui_0094_06", false}, {"en", "ui_0094_07", false},
    {"th", "ui_0094_08", false}, {"vn", "ui_0094_09", false}, {"id", "ui_0094_10", true},
};
constexpr Language kUnknown{"en", "", false};

const Language& language(int type) {
    return type >= 0 && type < LanguageManager::kCount ? kLanguages[type] : kUnknown;
}

}  // namespace

void LanguageManager::loadLanguage() {
    language_ = engine::settings::getInt(setting::kSelectedLanguage);
}

bool LanguageManager::initalizeLanguage() {
    if (engine::settings::getBool(setting::kInitLanguage)) {
        loadLanguage();
        return true;
    }
    language_ = English;
    engine::settings::setBool(setting::kInitLanguage, true);
    return false;
}

void LanguageManager::setLanguage(int type) {
    language_ = type;
    engine::settings::setInt(setting::kSelectedLanguage, type);
    events::post(events::reloadTip);
}

const char* LanguageManager::getStrLocale(int type) const {
    return language(type).locale;
}

std::string LanguageManager::getStrName(int type) const {
    const char* id = language(type).nameId;
    return *id ? FinderLocaleManager().getString("data/%s_direct.json", id) : "";
}

const std::string& LanguageManager::getFont() const {
    static const std::string game = "res/dev/fonts/VevuzuVirFontTTF/VevuzuVir Black.ttf", system;
    return language(language_).hasGameFont ? game : system;
}

void LanguageManager::sendServerChangeLanguage() {
    tables::saveLanguage();
}
