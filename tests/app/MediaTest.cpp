// Sounds, pictures and figures: what plays, and how long each stays loaded.
#include <gmock/gmock.h>

#include "app/AtlasComponent.h"
#include "app/AtlasManager.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/SpineManager.h"
#include "engine/audio/Audio.h"
#include "engine/draw/Textures.h"
#include "engine/files/Files.h"
#include "engine/files/Settings.h"
#include "engine/ui/Widgets.h"
#include "support/Folder.h"
#include "support/GameFiles.h"
#include "support/TestPhone.h"

using namespace testing;

namespace {

// The phone is optional so that it can be built after the game files and settings are open. It is
// declared after the folder and is therefore destroyed before it.
class Media : public Test {
protected:
    void SetUp() override {
        openGameFiles(folder_.path());
        engine::settings::open(folder_ / "settings");
        phone_.emplace();
    }
    // Counts 60 frames to a second and cuts off the rest, so wait(0) runs no frame at all.
    void wait(double seconds) { phone_->frames(static_cast<int>(seconds * 60)); }

    Folder folder_;
    std::optional<TestPhone> phone_;
};

// Serves both kinds of loading and puts their percentages into one list, so use one object for
// each loading whose steps are to be told apart.
struct Progress : AudioListener, AtlasListener {
    void onAudioProgress(int percent) override { told.push_back(percent); }
    void onAtlasProgress(int percent) override { told.push_back(percent); }
    std::vector<int> told;
};

bool hasFrame(const char* name) {
    return engine::FrameCache::instance().get(name) != nullptr;
}

constexpr char kPopupSheet[] = "res/dev/ui/popup/sheet_popup.plist";
// Lies in the sheet above, so its presence in the cache tells whether the sheet is loaded.
constexpr char kPopupFrame[] = "res/dev/ui/popup/img/img_check_01.png";

}  // namespace

TEST_F(Media, SoundsFollowTheSwitchesAndTheirVolumes) {
    AudioManager& audio = *AudioManager::getInstance();
    const std::string effect = "SE.UI.Button.Push", music = "BGM.Scene.Splash01";
    audio.playSe(effect);
    audio.playBGM(music, true);
    EXPECT_EQ(audio.playingEffects(), 0) << "the list of sounds is not there yet";
    EXPECT_FALSE(audio.isBGMPlaying());

    // Reads the list of sounds that both music and effects depend on. An unknown name then adds no
    // effect, so ten calls leave exactly ten playing.
    audio.preloadBGM();
    for (int i = 0; i < 10; ++i) audio.playSe(effect);
    audio.playSe("SE.No.Such.Sound");
    EXPECT_EQ(audio.playingEffects(), 10);
    wait(5);
    EXPECT_EQ(audio.playingEffects(), 0);

    audio.playBGM(music, true);
    wait(120);
    EXPECT_TRUE(audio.isBGMPlaying()) << "it loops";
    // The fade starts from silence: halfway through its 3 seconds the level is half of 0.8, and
    // after 3.5 seconds it stands at the full 0.8.
    audio.setFade(3, 0.8f);
    wait(1.5);
    EXPECT_NEAR(audio.getMusicLevel(), 0.4f, 0.02f);
    wait(2);
    EXPECT_FLOAT_EQ(audio.getMusicLevel(), 0.8f);

    int asked = 0;
    events::hear(events::startBgm, 1, [&] { ++asked; });
    audio.setSoundOnOff(AudioManager::BGM, false);
    audio.setSoundOnOff(AudioManager::SE, false);
    // Despite its name the key holds whether music is on. The default of true would come back if
    // nothing had been stored.
    EXPECT_FALSE(engine::settings::getBool("music.off", true));
    // With music switched off a fade is ignored, so the volume remains 0.8 and not 0.1. Nor does a
    // change of the effect volume start an effect.
    audio.setFade(1, 0.1f);
    audio.playSe(effect);
    audio.setSEVolume(0.45f);
    wait(2);
    EXPECT_FLOAT_EQ(audio.getVolume(AudioManager::BGM), 0.8f);
    EXPECT_EQ(audio.playingEffects(), 0);
    EXPECT_EQ(asked, 0);
    // The manager does not restart the music itself but posts startBgm, once, and only on
    // switching on. The switch for effects is separate and stays off.
    audio.setSoundOnOff(AudioManager::BGM, true);
    EXPECT_EQ(asked, 1) << "the mode starts its music again";
    EXPECT_FALSE(audio.getSoundOnOff(AudioManager::SE));
}

TEST_F(Media, MusicRisesUnderAPopupAndComesBackInFull) {
    AudioManager& audio = *AudioManager::getInstance();
    // Takes the volume that was set as its goal, not the level reached so far. After one second of
    // the first fade the level is 0.15; with that as the goal, the second fade would end far too
    // low.
    const auto startAnew = [&] { audio.setFade(3, audio.getVolume(AudioManager::BGM)); };
    // Options are open: music goes off and on twice, then they close before it has risen.
    audio.setBGMVolume(0.45f);
    startAnew();
    EXPECT_EQ(audio.getMusicLevel(), 0) << "from the first moment on";
    wait(1);
    startAnew();
    wait(1.5);
    // The second fade began again at 0, so after 1.5 of 3 seconds it is at half of 0.45.
    EXPECT_NEAR(audio.getMusicLevel(), 0.225f, 0.01f);
    // Changing the volume during a fade moves its goal but not its progress: still halfway, now to
    // 1, gives 0.5. Two more seconds take it past its end.
    audio.setBGMVolume(1);
    EXPECT_NEAR(audio.getMusicLevel(), 0.5f, 0.02f);
    wait(2);
    EXPECT_EQ(audio.getMusicLevel(), 1);

    // Its scene goes before the fade has ended, or even begun.
    for (const double seconds : {0.0, 1.0}) {
        startAnew();
        wait(seconds);
        engine::Director::instance().replaceScene(engine::Scene::create());
        wait(0.1);
        EXPECT_EQ(audio.getMusicLevel(), 1);
    }
}

TEST_F(Media, NothingIsHeardInTheDarkWhateverPopupsDo) {
    AudioManager& audio = *AudioManager::getInstance();
    audio.preloadBGM();
    audio.playBGM("BGM.Scene.Splash01", true);
    audio.setMuted(true);
    // A popup lowers the music and puts it back. While muted neither step may be heard, but the
    // last volume is remembered and applies as soon as the mute ends.
    for (const float volume : {0.45f, 1.0f}) audio.setVolume(AudioManager::BGM, volume);
    audio.playSe("SE.UI.Button.Push");
    EXPECT_EQ(audio.getMusicLevel(), 0);
    EXPECT_EQ(audio.playingEffects(), 0);
    audio.setMuted(false);
    EXPECT_EQ(audio.getMusicLevel(), 1);
}

TEST_F(Media, LoadingTellsHowFarItIsOnce) {
    Progress sounds, again, pictures;
    AudioManager::getInstance()->preload(&sounds);
    // A second preload has nothing left to load and so tells its listener nothing. No frame runs
    // in this test, so the loading is done by the time the call returns.
    AudioManager::getInstance()->preload(&again);
    EXPECT_THAT(again.told, IsEmpty());
    AtlasManager::getInstance()->preload(&pictures);
    for (const auto* told : {&sounds.told, &pictures.told}) {
        ASSERT_GT(told->size(), 4u);
        EXPECT_TRUE(std::is_sorted(told->begin(), told->end()));
        EXPECT_EQ(told->back(), 100);
        // There is one call for each step, so the first percentage is 100 divided by the number of
        // calls, rounded down: with 8 steps it would be 12.
        EXPECT_EQ(told->front(), 100 / static_cast<int>(told->size()));
    }
    EXPECT_TRUE(hasFrame(kPopupFrame));
}

TEST_F(Media, AMissingOrDamagedListOfSoundsIsSilence) {
    // Leads away from the game files opened in SetUp, to a folder where only the lists written
    // below are found.
    engine::files::setAssetRoot(folder_.path());
    AudioManager& audio = *AudioManager::getInstance();
    Progress progress;
    for (const char* list : {"", "not a list", "<plist><dict><key>bg</key><string>x</string>"}) {
        // The empty text writes no file, which is the case of the missing list. The other two are
        // a file that is no plist and one that breaks off before its closing tags.
        if (*list) folder_.put("sound/sound.plist", list);
        audio.preloadBGM();
        audio.preload(&progress);
        audio.playBGM("BGM.Scene.Splash01", true);
        audio.playSe("SE.UI.Button.Push");
        EXPECT_FALSE(audio.isBGMPlaying());
        EXPECT_EQ(audio.playingEffects(), 0);
    }
}

TEST_F(Media, PicturesStayAsLongAsAScreenNeedsThem) {
    const char* image = "res/local/sprite/common/blank.png";
    auto* first = phone_->add(engine::Node::create());
    auto* second = phone_->add(engine::Node::create());
    // The first screen asks twice. Both requests must go when it goes, or the second screen giving
    // up its own would not free the pictures.
    for (engine::Node* screen : {first, first, second}) {
        AtlasComponent::of(screen)->addAtlas(kPopupSheet);
        AtlasComponent::of(screen)->addSpriteCache(image);
    }
    EXPECT_TRUE(hasFrame(kPopupFrame) && hasFrame(image));
    first->removeFromParent();
    // The frames let the removed screen and its component go before the cache is looked at.
    wait(0.1);
    EXPECT_TRUE(hasFrame(kPopupFrame) && hasFrame(image));
    AtlasComponent::of(second)->removeSpriteCache(image);
    // Giving up a picture a second time does nothing.
    AtlasComponent::of(second)->removeSpriteCache(image);
    EXPECT_FALSE(hasFrame(image));
    second->removeFromParent();
    wait(0.1);
    EXPECT_FALSE(hasFrame(kPopupFrame));

    AtlasManager& manager = *AtlasManager::getInstance();
    manager.removeAtlas(kPopupSheet);  // nobody holds it
    manager.addAtlas(kPopupSheet);
    manager.addAtlas(kPopupSheet);
    // Clears the sheet whatever the number of its holders, here two, and leaves it in a state
    // where it can be loaded again.
    manager.clearResource();
    EXPECT_FALSE(hasFrame(kPopupFrame));
    manager.addAtlas(kPopupSheet);
    EXPECT_TRUE(hasFrame(kPopupFrame));
    // Files that do not exist must neither stop the loading nor trouble the clearing after it.
    manager.addAtlas("res/no/such.plist");
    manager.addSpriteFrame("res/no/such.png");
    manager.clearResource();
}

TEST_F(Media, PicturesByCode) {
    AtlasManager& manager = *AtlasManager::getInstance();
    const std::string icon = "res/dev/ui/common/icon/img/icon_type_",
                      blank = "res/local/sprite/common/blank.png";
    // Attack code, defence code and the picture expected. A pair without a picture of its own,
    // such as 1 and 0, gives the blank one.
    const std::tuple<int, int, std::string> elements[] = {{2, 2, icon + "physical.png"},
                                                          {4, 0, icon + "magicalnormal.png"},
                                                          {1, 0, blank},
                                                          {0, 3, blank}};
    for (const auto& [attack, defence, path] : elements)
        EXPECT_EQ(manager.getElementPath(attack, defence), path);
    EXPECT_THAT(manager.getSkillRangePath(16), EndsWith("icon_skilltype_04.png"));
    // An unknown range gives an empty path, while an unknown item gets a background of its own.
    EXPECT_EQ(manager.getSkillRangePath(17), "");
    EXPECT_THAT(manager.getItemBG(3031), EndsWith("img_bg_artifact.png"));
    EXPECT_THAT(manager.getItemBG(0), EndsWith("img_bg_blink.png"));

    auto* atlas = AtlasComponent::create();
    EXPECT_EQ(atlas->getLocalItemSprite("res/dev/ui/item/normal/img/x.png"),
              "res/local/sprite/item/normal/img/x.png");
    // The path is taken apart at its slashes and empty parts are dropped, so /res//dev/ui counts
    // as res/dev/ui, whose start is then exchanged for res/local/sprite. A path of slashes alone
    // leaves nothing.
    EXPECT_EQ(atlas->getLocalItemSprite("/res//dev/ui"), "res/local/sprite");
    EXPECT_EQ(atlas->getLocalItemSprite("//"), "");

    auto* button = engine::Button::create();
    button->setSize({200, 100});
    auto* label = engine::Text::create("", "", 20);
    button->addChild(label, 0, "label_value");
    manager.setButtonTexture(button, 205, false);
    EXPECT_THAT(button->normalPicture(), EndsWith("img_btn_toggle_green_02.png"));
    // A code without a texture puts the blank picture on the button instead of keeping the green
    // one.
    manager.setButtonTexture(button, 999, false);
    EXPECT_THAT(button->disabledPicture(), EndsWith("img_blank.png"));
}

TEST_F(Media, FiguresShareTheirFiles) {
    SpineManager& figures = *SpineManager::getInstance();
    const std::string loading = "res/local/spine/loading/";
    engine::Skeleton *one = figures.getAnimation(loading), *two = figures.getAnimation(loading);
    // Both are needed below, so the test stops here if either is null. Each call makes a figure of
    // its own, though the files are the same.
    ASSERT_TRUE(one && two);
    EXPECT_NE(one, two);
    // Runs before the first figure is played: its files must still be there for the second of
    // animation that follows.
    figures.initalize();  // figures in use keep what they show
    phone_->add(one)->setAnimation(0, "loading", true);
    wait(1);
    EXPECT_TRUE(figures.getAnimation(7, loading));
    // The number 7 is tied to the directory it was first used with, so a different one given later
    // is not even looked for.
    EXPECT_TRUE(figures.getAnimation(7, "somewhere/else/")) << "the first directory holds";
    EXPECT_FALSE(figures.getAnimation("no/such/"));
    EXPECT_FALSE(figures.getAnimation(8, "no/such/"));
    // Removing what was not loaded has to pass without effect.
    figures.removeAnimation("no/such/");
}
