#include "debug/DeviceTools.h"

#include <sstream>

#include "engine/files/Files.h"
#include "ui/Labels.h"

bool DebugFileLog::init(const char* file) {
    file_ = file;
    return load("debug_file_log", "File Log Viwer");
}

void DebugFileLog::fill() {
    auto* const list = part<engine::ListView>("list_view");
    std::istringstream text(engine::files::readText(engine::files::writableDirectory() + file_));
    for (std::string line; std::getline(text, line);) {
        auto* const row = engine::Text::create(line, languageFont(), 18);
        row->setArea({list->size().width, 0});
        row->setAlignment(engine::AlignX::Left);
        list->append(row);
    }
}

void DebugJsonFile::fill() {
    for (const char* language : {"en", "id", "ko", "th", "vn"})
        onTap(std::string("btn_") + language, [this, language] { language_ = language; });
    part<engine::Button>("btn_db")->setTitleText("DB");
    static constexpr const char* kFiles[][2] = {{"btn_db", "data/%s_db.json"},
                                                {"btn_direct", "data/%s_direct.json"},
                                                {"btn_server_code", "data/%s_server_code.json"},
                                                {"btn_shop_group", "data/%s_shopgroup.json"},
                                                {"btn_terms", "data/%s_terms.json"},
                                                {"btn_tip", "data/%s_tip.json"},
                                                {"btn_tutorial", "data/%s_tutorial.json"}};
    for (const auto& [button, file] : kFiles)
        onTap(button, [this, file = file] { loadJsonFile(file); });
    key_ = part<engine::TextField>("img_set_key>textfield");
    key_->setCursorVisible(true);
    auto* const typing = part<engine::Widget>("img_set_key>button");
    onTap(typing, [this] { key_->openKeyboard(); });
    key_->setEventHandler([typing](engine::TextField*, engine::TextField::Event event) {
        if (event == engine::TextField::Event::Attached) typing->setTakesTouches(false);
        if (event == engine::TextField::Event::Detached) typing->setTakesTouches(true);
    });
    onTap("btn_find", [this] { findString(key_->text()); });
}

void DebugJsonFile::onExit() {
    key_->closeKeyboard();
    DebugLayer::onExit();
}

void DebugJsonFile::loadJsonFile(const std::string& pattern) {
    texts_ = JsonDocument(engine::files::readText(engine::fill(pattern, language_)));
}

// A key without a text shows as itself.
void DebugJsonFile::findString(const std::string& key) {
    part<engine::TextField>("img_string_view>textfield")->setText(texts_.root()[key].text(key));
}
