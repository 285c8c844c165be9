// What the device remembers, and forgets when the account is reset.
#include <gmock/gmock.h>

#include "app/AuthController.h"
#include "app/GameController.h"
#include "app/LanguageManager.h"
#include "app/LocalDataController.h"
#include "app/TimeManager.h"
#include "support/TestPhone.h"
#include "tables/Content.h"

namespace settings = engine::settings;

TEST_F(Content, TheFirstStartWritesDefaultsOnceAndAResetTakesThemBack) {
    auto& local = *LocalDataController::getInstance();
    local.initalizeLocalData();
    EXPECT_EQ(settings::getInt("warp.count"), 1);
    EXPECT_EQ(settings::getText("latest.played.mode"), "default.info");
    EXPECT_EQ(settings::getText("saved.daily.mode.formation.6"), "0,0,0");
    // These stand for a player who has changed things. The second initalizeLocalData must not
    // write its defaults over them, so 9 has to survive it.
    settings::setInt("warp.count", 9);
    settings::setText("saved.daily.mode.formation.6", "12,0,7,");
    settings::setBool("music.off", false);
    settings::setInt("selected.language", 6);
    settings::setText("hero.equip.weapon.10100001", "53");
    settings::setInt("notice_130210101", 1);
    local.initalizeLocalData();
    EXPECT_EQ(settings::getInt("warp.count"), 9);

    // Asking also remembers the day under that key: the first call says no and notes it, the
    // second says yes. After the reset the same question gets a no again, so the noted day went
    // too.
    EXPECT_FALSE(TimeManager::getInstance()->isSameAsDateOfGamePlay("DailyReset.Quest"));
    EXPECT_TRUE(TimeManager::getInstance()->isSameAsDateOfGamePlay("DailyReset.Quest"));
    local.resetLocalData();
    EXPECT_FALSE(settings::has("warp.count"));
    EXPECT_FALSE(settings::has("saved.daily.mode.formation.6"))
        << "Saturday's formation is the old player's";
    EXPECT_FALSE(settings::has("notice_130210101")) << "and so are the red dots";
    // The weapon isn't just forgotten like the values above: 53 turns back into 11.
    EXPECT_EQ(settings::getText("hero.equip.weapon.10100001"), "11");
    EXPECT_FALSE(TimeManager::getInstance()->isSameAsDateOfGamePlay("DailyReset.Quest"));
    // The player keeps what belongs to the device.
    EXPECT_EQ(settings::getInt("selected.language"), 6);
    // The fallback is true, the opposite of what was stored, so a lost key would show up here.
    EXPECT_FALSE(settings::getBool("music.off", true));
}

// Unlike the reset, after which warp.count is missing, this ends with the defaults written anew: 9
// becomes 1. The way of logging in outlasts the change of player.
TEST_F(Content, AnotherPlayerBeginsWithoutTheFirstOnesMemories) {
    auto& local = *LocalDataController::getInstance();
    local.initalizeLocalData();
    settings::setInt("auth.type", 3);
    settings::setInt("warp.count", 9);
    local.welcomeAnother();
    EXPECT_EQ(settings::getInt("auth.type"), 3);
    EXPECT_EQ(settings::getInt("warp.count"), 1);
}

TEST_F(Content, TheLanguageIsAskedForOnce) {
    LanguageManager& language = *LanguageManager::getInstance();
    // With nothing chosen yet the answer is false, which is the sign to ask. setLanguage is enough
    // to turn it to true.
    EXPECT_FALSE(language.initalizeLanguage());
    language.setLanguage(8);
    EXPECT_TRUE(language.initalizeLanguage());
    EXPECT_EQ(language.getLanguage(), 8);
    struct Row {
        int type;
        const char* locale;
        bool hasFont;
    };
    // Type 3 has a name of its own but shares the locale "en" with type 0, so a locale doesn't
    // tell which language is set.
    for (const Row& row : {Row{0, "en", true}, Row{1, "ko", true}, Row{3, "en", false},
                           Row{6, "th", false}, Row{7, "vn", false}, Row{8, "id", true}}) {
        language.setLanguage(row.type);
        EXPECT_STREQ(language.locale(), row.locale);
        EXPECT_EQ(!language.getFont().empty(), row.hasFont) << row.type;
        EXPECT_NE(language.getStrName(row.type), "");
    }
    // Both lie just outside the numbers used above. The locale falls back to "en", while the name
    // stays empty.
    for (const int none : {-1, 9}) {
        EXPECT_STREQ(language.getStrLocale(none), "en");
        EXPECT_EQ(language.getStrName(none), "");
    }
}

TEST_F(Content, LoggingOutClosesTheGameHalfASecondLater) {
    const TestPhone phone;
    AuthController& account = *AuthController::getInstance();
    int facebookLeft = 0;
    account.setRoute(AuthType::Facebook, {.logIn = [] {},
                                          .logOut = [&] { ++facebookLeft; },
                                          .userId = [] { return "fb-7"; },
                                          .isLoggedIn = [] { return true; }});
    // A login without an id doesn't count: the type stays 0.
    account.onFacebookLoggedIn(nullptr);
    EXPECT_EQ(account.getAuthType(), 0);
    account.onFacebookLoggedIn("fb-7");
    EXPECT_EQ(account.getUserID(), "fb-7");
    account.logOut();
    EXPECT_EQ(facebookLeft, 1);
    EXPECT_EQ(account.getUserID(), "");
    // Sixty frames are a second, so 25 of them end at about 0.42 s and the ten after that at 0.58
    // s, on either side of the half second.
    phone.frames(25);
    EXPECT_FALSE(GameController::getInstance()->isClosing());
    phone.frames(10);
    EXPECT_TRUE(GameController::getInstance()->isClosing());

    // No route was set for 55, so logIn has nobody to ask and the user stays empty.
    settings::setInt("auth.type", 55);
    account.logIn();
    EXPECT_EQ(account.getUserID(), "");
}
