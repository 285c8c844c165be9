#include <gtest/gtest.h>

#include "app/Events.h"
#include "app/LanguageManager.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "start/LanguagePopups.h"
#include "support/Folder.h"
#include "support/Stage.h"
#include "tables/Register.h"
#include "ui/UIManager.h"

namespace {

// In the options: the mark moves with each touch, and only OK changes the game's language.
TEST(PopupLanguage, AppliesTheMarkedLanguageWithOk) {
    const Folder folder;
    engine::settings::open(folder / "settings");
    engine::files::setAssetRoot(BUILD_DIR "/content");
    engine::files::setSearchPaths({"config", "data", "shader", "res", "sound"});
    registerTables();
    UIManager::getInstance();  // closes what is to be closed
    const Stage stage;
    LanguageManager& languages = *LanguageManager::getInstance();
    languages.setLanguage(LanguageManager::Korean);
    int changes = 0;
    events::hear(events::changeLanguage, stage.scene(), [&] { ++changes; });

    const auto open = [&] {
        auto* popup = PopupLanguage::create();
        stage.scene()->addChild(popup);
        stage.frames(30);
        return engine::Weak<PopupLanguage>(popup);
    };
    const auto touch = [&](const engine::Weak<PopupLanguage>& popup, const char* row,
                           const char* part) {
        const engine::Node* node = popup->find(row)->find(part);
        stage.tap(node->toWorldSpace({node->size().width / 2, node->size().height / 2}));
    };
    const auto isMarked = [](const engine::Weak<PopupLanguage>& popup, const char* row) {
        return popup->find(row)->find<engine::CheckBox>("check")->isSelected();
    };

    auto popup = open();
    EXPECT_TRUE(isMarked(popup, "check_1"));
    touch(popup, "check_8", "button_check");
    EXPECT_TRUE(isMarked(popup, "check_8"));
    EXPECT_FALSE(isMarked(popup, "check_1"));
    EXPECT_EQ(languages.getLanguage(), LanguageManager::Korean);
    stage.tap({5, 5});  // beside it
    stage.frames(30);
    EXPECT_FALSE(popup);
    EXPECT_EQ(languages.getLanguage(), LanguageManager::Korean);

    popup = open();
    touch(popup, "check_8", "button_check");
    touch(popup, "area", "btn_ok");
    stage.frames(30);
    EXPECT_FALSE(popup);
    EXPECT_EQ(languages.getLanguage(), LanguageManager::Indonesian);
    EXPECT_EQ(changes, 1);
}

}  // namespace
