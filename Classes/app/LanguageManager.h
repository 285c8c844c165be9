#pragma once

#include <string>

#include "data/Singleton.h"

// The player's language. Its number is also the server's language id.
class LanguageManager : public Singleton<LanguageManager> {
public:
    enum LanguageType { English = 0, Korean = 1, Thai = 6, Vietnamese = 7, Indonesian = 8 };
    static constexpr int kCount = 9;  // 2 to 5 have a name but read the English texts

    void loadLanguage();
    // At the first start English is taken; tells whether it was a later one.
    bool initalizeLanguage();
    void setLanguage(int type);
    int getLanguage() const { return language_; }

    const char* getStrLocale(int type) const;  // "en", "ko", "th", "vn", "id"
    const char* locale() const { return getStrLocale(language_); }
    std::string getStrName(int type) const;  // as written in the current language
    const std::string& getFont() const;      // "" = the system's font
    void sendServerChangeLanguage();

private:
    friend Singleton;
    LanguageManager() { loadLanguage(); }
    int language_ = 0;
};
