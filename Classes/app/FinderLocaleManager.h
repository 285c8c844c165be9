#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <utility>
#include <vector>

// The texts of one file in one language, in the file's order.
class LocaleTexts {
public:
    const std::string* find(std::string_view id) const;
    const std::vector<std::pair<std::string, std::string>>& all() const { return texts_; }

private:
    friend class FinderLocaleManager;
    std::vector<std::pair<std::string, std::string>> texts_;
    std::unordered_map<std::string_view, std::size_t> places_;
};

// Finds what the player reads: a text by its id, in the current language. A file is read once; an
// id without a text shows as itself.
class FinderLocaleManager {
public:
    // `pathFormat` holds "%s" for the language: "data/%s_direct.json".
    const LocaleTexts& getFile(std::string_view pathFormat) const;
    std::string findString(const LocaleTexts& texts, std::string_view key) const;
    std::string getString(std::string_view pathFormat, std::string_view key) const;
    // What a server's result code means; `category` may be "".
    std::string getServerCode(const std::string& category, int code) const;

    // Files may have been replaced by a download.
    static void forget();
};

// The most used file, filled with numbers or texts where it asks for them.
std::string directText(std::string_view id);
// What a table's row calls its thing, and how it explains it, by the ids that stand in the row.
std::string nameText(std::string_view id);
std::string detailsText(std::string_view id);
