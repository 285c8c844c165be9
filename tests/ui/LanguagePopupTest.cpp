/*
 * Opens the language popup twice on a test phone, once to leave it by a tap beside it and once to
 * confirm with OK. Both rounds mark the same row, so the only difference is how the popup closes.
 * The language manager and a counter on the change event show what came of it.
 */
#include <gtest/gtest.h>

#include "app/Events.h"
#include "app/LanguageManager.h"
#include "engine/files/Settings.h"
#include "support/Folder.h"
#include "support/GameFiles.h"
#include "support/TestPhone.h"
#include "tables/Register.h"
#include "ui/LanguagePopups.h"
#include "ui/UIManager.h"

namespace {

// In the options: the mark moves with each touch, and only OK changes the game's language.
TEST(PopupLanguage, AppliesTheMarkedLanguageWithOk) {
    const Folder folder;
    engine::settings::open(folder / "settings");
    openGameFiles(folder.path());
    registerTables();
    UIManager::getInstance();  // closes what is to be closed
    const TestPhone phone;
    LanguageManager& languages = *LanguageManager::getInstance();
    // Set before the listener is added, so that this change isn't counted, and before the popup
    // opens, as its first mark comes from here.
    languages.setLanguage(LanguageManager::Korean);
    int changes = 0;
    events::hear(events::changeLanguage, phone.scene(), [&] { ++changes; });

    const auto open = [&] {
        auto* popup = PopupLanguage::create();
        phone.scene()->addChild(popup);
        phone.frames(30);
        // A Weak turns false once the popup has gone, which the checks below rely on.
        return engine::Weak<PopupLanguage>(popup);
    };
    const auto touch = [&](const engine::Weak<PopupLanguage>& popup, const char* row,
                           const char* part) {
        // The part that takes the touch and the check box that shows the mark are two different
        // nodes of a row.
        const engine::Node* node = popup->find(row)->find(part);
        phone.tap(node->toWorldSpace({node->size().width / 2, node->size().height / 2}));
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
    phone.tap({5, 5});  // beside it
    phone.frames(30);
    EXPECT_FALSE(popup);
    EXPECT_EQ(languages.getLanguage(), LanguageManager::Korean);

    popup = open();
    touch(popup, "check_8", "button_check");
    touch(popup, "area", "btn_ok");
    phone.frames(30);
    EXPECT_FALSE(popup);
    EXPECT_EQ(languages.getLanguage(), LanguageManager::Indonesian);
    // One change over both rounds: neither moving the mark nor leaving without OK announces
    // anything.
    EXPECT_EQ(changes, 1);
}

}  // namespace
