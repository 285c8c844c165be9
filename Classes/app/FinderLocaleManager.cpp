/*
 * Turns an id into text: the path is completed with the current locale, the JSON file is parsed at
 * its first request, and the id is looked up in the result. The parsed files sit in one static
 * cache that all instances share, so the free functions at the end can use a temporary finder.
 * `forget` empties that cache, and the next request reads again.
 */
#include "app/FinderLocaleManager.h"

#include "app/LanguageManager.h"
#include "data/JsonReader.h"
#include "engine/base/Log.h"
#include "engine/files/Files.h"

namespace {

// References to an entry survive the adding of further files, but not `forget`.
std::unordered_map<std::string, LocaleTexts>& cache() {
    static std::unordered_map<std::string, LocaleTexts> files;
    return files;
}

// With "en", "data/%s_db.json" becomes "data/en_db.json".
std::string pathOf(std::string_view format, std::string_view locale) {
    std::string path(format);
    if (const auto place = path.find("%s"); place != std::string::npos)
        path.replace(place, 2, locale);
    return path;
}

}  // namespace

const std::string* LocaleTexts::find(std::string_view id) const {
    const auto place = places_.find(id);
    return place == places_.end() ? nullptr : &texts_[place->second].second;
}

const LocaleTexts& FinderLocaleManager::getFile(std::string_view pathFormat) const {
    std::string path = pathOf(pathFormat, LanguageManager::getInstance()->locale());
    // The entry exists before the file is read, so a file that yields no texts stays cached as
    // empty and isn't tried again until `forget`.
    auto [file, isNew] = cache().try_emplace(std::move(path));
    if (!isNew) return file->second;

    LocaleTexts& texts = file->second;
    const JsonDocument document(engine::files::readText(file->first));
    if (!document.isObject())
        engine::log::warning("%s: no texts could be read", file->first.c_str());
    for (const auto& [id, text] : document.root().members())
        if (text.isText()) texts.texts_.emplace_back(id, text.text());
    // Indexed after the list is complete: the keys are views into its strings, which move when the
    // vector grows. Of a repeated id the first text counts.
    texts.places_.reserve(texts.texts_.size());
    for (std::size_t i = 0; i < texts.texts_.size(); ++i)
        texts.places_.emplace(texts.texts_[i].first, i);
    return texts;
}

std::string FinderLocaleManager::findString(const LocaleTexts& texts, std::string_view key) const {
    const std::string* text = texts.find(key);
    return text ? *text : std::string(key);
}

std::string FinderLocaleManager::getString(std::string_view pathFormat,
                                           std::string_view key) const {
    return findString(getFile(pathFormat), key);
}

std::string FinderLocaleManager::getServerCode(const std::string& category, int code) const {
    const LocaleTexts& texts = getFile("data/%s_server_code.json");
    const std::string number = std::to_string(code);
    if (category.empty()) return findString(texts, number);
    // A code that means nothing special here still has its general text.
    const std::string special = category + "_" + number;
    // For category "shop" and code 12 this tries "shop_12", then "12", and at last shows "shop_12"
    // itself.
    const std::string* text = texts.find(special);
    if (!text) text = texts.find(number);
    return text ? *text : special;
}

void FinderLocaleManager::forget() {
    cache().clear();
}

std::string directText(std::string_view id) {
    return FinderLocaleManager().getString("data/%s_direct.json", id);
}
std::string nameText(std::string_view id) {
    return FinderLocaleManager().getString("data/%s_db.json", id);
}
std::string detailsText(std::string_view id) {
    return FinderLocaleManager().getString("data/%s_descript.json", id);
}
