// Popups, toasts, indicators, doors and the back key, on a screen like the stage's.
#include <gmock/gmock.h>

#include "app/AudioManager.h"
#include "app/Constants.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/LanguageManager.h"
#include "app/Names.h"
#include "engine/draw/Textures.h"
#include "engine/files/Settings.h"
#include "support/Allocations.h"
#include "support/Folder.h"
#include "support/GameFiles.h"
#include "support/TestPhone.h"
#include "ui/Gestures.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"
#include "ui/SimpleNotification.h"
#include "ui/SpineDoor.h"
#include "ui/TorvoButton.h"
#include "ui/TorvoPopupBasic.h"
#include "ui/TouchTooltip.h"
#include "ui/UIManager.h"
#include "ui/UISimpleLoading.h"

using namespace engine;

namespace {

// Gives each test a phone with a screen layer, the HUD, the popup stack and a loading indicator on
// top. The managers are singletons that outlive a test, so SetUp has to bring them back to a known
// start.
class Kit : public testing::Test {
protected:
    void SetUp() override {
        // The game's files have to be open before the phone and the sprite sheets are made from
        // them.
        openGameFiles(folder_.path());
        phone_.emplace();
        UIManager::getInstance();
        for (const char* sheet : {"common/sheet_common_base", "common/sheet_common_button",
                                  "common/sheet_common_icon", "popup/sheet_popup"})
            FrameCache::instance().addSheet(std::string("res/dev/ui/") + sheet + ".plist");
        screen_ = Layer::create();
        screen_->setSize(DESIGN_SIZE);
        phone_->add(screen_);
        SceneHudManager::getInstance()->initalize();
        SceneHudManager::getInstance()->setupHud(screen_);
        loading_ = UISimpleLoading::create();
        // The highest z there is keeps the indicator above popups opened later, so that it can
        // hold back their touches as well.
        phone_->scene()->addChild(loading_, INT32_MAX);
        loading_->setName(node_name::kSimpleLoading);
        UIManager::getInstance()->addLoadingLayer();
        phone_->frames(1);
    }
    // Opens a popup with a title, a text and two buttons and starts its opening animation. The
    // pointer holds only as long as the popup does; tests that let it close keep a Weak instead.
    TorvoPopupBasic* openPopup() {
        auto* popup = TorvoPopupBasic::create();
        popup->createPopupToScene("", 0);
        popup->setTitle("title");
        popup->setString("text", TorvoPopupBasic::Body);
        popup->setUIState(TorvoPopupBasic::TwoButtons);
        popup->show(TorvoPopup::InOut);
        return popup;
    }
    // Runs frames at 60 a second instead of sleeping, so 60 seconds of game time are 3600 frames.
    // A fraction of a frame is dropped.
    void wait(double seconds) { phone_->frames(static_cast<int>(seconds * 60)); }

    Folder folder_;
    // Optional, because the phone can be made only once the files are open. Declared after the
    // folder, it is destroyed before it.
    std::optional<TestPhone> phone_;
    Layer* screen_ = nullptr;
    UISimpleLoading* loading_ = nullptr;
};

}  // namespace

TEST_F(Kit, PopupsCloseByTheBackKeyByATapBesideThemAndByTheirButtons) {
    UIManager& ui = *UIManager::getInstance();
    // Lets a second pass first, so that a popup whose closing animation is running has gone by the
    // time the Weak is read. Each call therefore moves the game on.
    const auto isOpen = [&](const Weak<TorvoPopupBasic>& popup) {
        wait(1);
        return static_cast<bool>(popup);
    };
    Weak<TorvoPopupBasic> popup(openPopup());
    wait(1);
    EXPECT_EQ(ui.getUIStakCount(), 1);
    Touches::instance().keyReleased(Key::Back);
    EXPECT_FALSE(isOpen(popup));
    EXPECT_EQ(ui.getUIStakCount(), 0);

    popup = Weak<TorvoPopupBasic>(openPopup());
    popup->enabledScreenClose(true);
    wait(1);
    // A tap on the dialog itself must not count as one beside it, even with closing by the screen
    // switched on.
    phone_->tap({360, 640});  // on the dialog
    EXPECT_TRUE(isOpen(popup));
    phone_->tap({360, 60});
    EXPECT_FALSE(isOpen(popup));

    // Two on top of each other go one by one, the top one first.
    const Weak<TorvoPopupBasic> below(openPopup()), above(openPopup());
    wait(1);
    Touches::instance().keyReleased(Key::Back);
    EXPECT_FALSE(isOpen(above));
    EXPECT_TRUE(isOpen(below));

    // What opens beneath the question whether to quit waits until that has gone.
    ui.closeApp();
    const Weak<TorvoPopupBasic> unseen(openPopup());
    // The three are the popup left over from above, the question and the unseen one.
    EXPECT_EQ(ui.getUIStakCount(), 3);
    Touches::instance().keyReleased(Key::Back);
    // The question leaves the stack with the key itself, before any frame has run.
    EXPECT_EQ(ui.getUIStakCount(), 2);
    EXPECT_TRUE(isOpen(unseen));
    Touches::instance().keyReleased(Key::Back);
    EXPECT_FALSE(isOpen(unseen));
}

TEST_F(Kit, ADialogGrowsWithItsTextAndARefusalHasItsOwnAnswer) {
    auto* popup = openPopup();
    wait(1);
    Node *frame = popup->find("bg"), *inner = popup->find("bg_3");
    // Both heights are taken before the text changes, as the later sums start from them.
    const float height = frame->size().height, room = inner->size().height;
    popup->setString("short", TorvoPopupBasic::Body);
    // A text that fits leaves the frame as it was; it doesn't shrink either.
    EXPECT_EQ(frame->size().height, height);
    std::string text;
    for (int i = 0; i < 20; ++i) text += "line\n";
    popup->setString(text, TorvoPopupBasic::Body);
    const float body = popup->find<TextField>("txtfield_body")->textSize().height;
    const float second = popup->find("label_value_2")->size().height;
    // The frame grows by just what the inner box lacks: the text, the second label and 30 units of
    // margin, less the room that was there.
    EXPECT_FLOAT_EQ(frame->size().height, height + body + second + 30 - room);

    int refused = 0;
    popup->addTouchEventListener(TorvoPopupBasic::ConfirmDisabled, [&](Widget*, TouchPhase phase) {
        // A tap reports several phases; counting the ended one makes each tap count once.
        refused += phase == TouchPhase::Ended;
    });
    popup->setButtonEnabled(TorvoPopupBasic::ConfirmDisabled, true);
    wait(0.1);
    auto* face = popup->getButton(TorvoPopupBasic::Confirm)->getText()->parent();
    // A tenth from the left and a tenth from the right: the whole face has to answer, not just its
    // middle.
    for (const float x : {0.1f, 0.9f})
        phone_->tap(face->toWorldSpace({face->size().width * x, face->size().height / 2}));
    EXPECT_EQ(refused, 2);
    EXPECT_EQ(UIManager::getInstance()->getUIStakCount(), 1) << "it stays open";
}

TEST_F(Kit, NothingClosesWhileTheConnectionIsLost) {
    UIManager& ui = *UIManager::getInstance();
    const Weak<TorvoPopupBasic> popup(openPopup());
    wait(1);
    // While this is set the back key must leave the popup alone; once it is cleared the same key
    // closes it again.
    ui.setNetworkConnectionError(true);
    Touches::instance().keyReleased(Key::Back);
    wait(1);
    EXPECT_TRUE(popup);
    ui.setNetworkConnectionError(false);
    wait(1);
    Touches::instance().keyReleased(Key::Back);
    wait(1);
    EXPECT_FALSE(popup);
}

TEST_F(Kit, PopupsThatWentWithTheirSceneAreForgotten) {
    AudioManager& audio = *AudioManager::getInstance();
    openPopup();
    wait(1);
    // An open popup turns the music down. Replacing the scene takes the popup away without closing
    // it, so something else has to turn the music up again.
    EXPECT_LT(audio.getVolume(AudioManager::BGM), 0.5f);
    Director::instance().replaceScene(Scene::create());
    wait(0.1);
    UIManager::getInstance()->addLoadingLayer();  // the next stage begins
    EXPECT_EQ(audio.getVolume(AudioManager::BGM), 1.0f);
    EXPECT_EQ(UIManager::getInstance()->getUIStakCount(), 0);
}

TEST_F(Kit, AThousandPopupsLeaveMemoryWhereItWas) {
    const auto openAndClose = [&](int times) {
        for (int i = 0; i < times; ++i) {
            // Closed in the same call as it is opened, before its animation has run a frame; the
            // two frames after it let the scene drop it.
            openPopup()->closePopup();
            phone_->frames(2);
        }
        return allocatedBytes();
    };
    // The first 200 fill caches that are kept for good, so they are not measured. The next 1000
    // may add less than 100,000 bytes, which is under 100 for each popup.
    const std::size_t before = openAndClose(200);
    EXPECT_LT(openAndClose(1000), before + 100'000);
}

TEST_F(Kit, NothingIsAllocatedWhileNothingHappens) {
    auto* door = SpineDoor::create();
    SceneHudManager::getInstance()->addHud(door, SceneHudManager::Transition);
    SceneHudManager::getInstance()->addHud(GestureEventLayer::create(), SceneHudManager::Hud);
    events::post(events::doorAnimation, ValueMap{{"Animation", "open"}, {"Audio", ""}});
    openPopup();
    // Door, popup and indicator get time to finish their animations, since starting and ending
    // them may allocate.
    wait(3);
    events::post(events::showIndicator);
    wait(2);
    events::post(events::closeIndicator);
    wait(1);
    const int64_t before = allocations;
    // 600 frames, in which a single allocation fails the test.
    wait(10);
    EXPECT_EQ(allocations, before);
}

TEST_F(Kit, TheIndicatorWaitsBlocksAndGivesUp) {
    events::post(events::showIndicator);
    EXPECT_TRUE(loading_->isLoading());
    bool pressed = false;
    auto* button = Button::create();
    button->setSize({100, 100});
    // Any phase sets the flag, so even the start of a touch that gets through is noticed.
    button->setTouchHandler([&](Widget*, TouchPhase) { pressed = true; });
    screen_->addChild(button);
    button->setPosition({360, 640});
    phone_->tap({360, 640});
    EXPECT_FALSE(pressed) << "the second tap of a purchase";
    openPopup()->closePopup();
    EXPECT_FALSE(loading_->isSpinning()) << "a popup that opens meanwhile";
    // Touches are blocked at once, but the spinner takes its time: still hidden after this second,
    // turning half a second later. Short waits thus show no flicker.
    wait(1);
    EXPECT_FALSE(loading_->isSpinning());
    wait(0.5);
    EXPECT_TRUE(loading_->isSpinning());
    // Counted: as many closes as shows.
    events::post(events::showIndicator);
    events::post(events::closeIndicator);
    EXPECT_TRUE(loading_->isLoading());
    events::post(events::closeIndicator);
    EXPECT_FALSE(loading_->isLoading());
    events::post(events::closeIndicator);  // one too many changes nothing
    // If the extra close had taken the count to -1, this show would only bring it back to 0 and
    // nothing would be loading.
    events::post(events::showIndicator);
    EXPECT_TRUE(loading_->isLoading());
    auto* spinner = loading_->find<Skeleton>("spinner");
    ASSERT_TRUE(spinner);
    // The indicator holds for a minute and has given up two seconds later, without a close. Its
    // touches then reach the button again.
    wait(60);
    EXPECT_TRUE(loading_->isLoading());
    EXPECT_EQ(spinner->currentAnimation(0), "loading");
    wait(2);
    EXPECT_FALSE(loading_->isLoading());
    EXPECT_EQ(spinner->currentAnimation(0), "") << "idle things cost nothing";
    phone_->tap({360, 640});
    EXPECT_TRUE(pressed);
}

TEST_F(Kit, ADoorThatNobodyOpensCountsAsALostConnection) {
    auto* door = SpineDoor::create();
    SceneHudManager::getInstance()->addHud(door, SceneHudManager::Transition);
    wait(2);
    EXPECT_FALSE(door->isOpen());
    const ValueMap open{{"Animation", "open"}, {"Audio", ""}},
        close{{"Animation", "close"}, {"Audio", ""}};
    events::post(events::doorAnimation, open);
    wait(2);
    EXPECT_TRUE(door->isOpen());
    // Longer than a closed door is allowed to take, so this shows that an open one isn't timed.
    wait(60);
    EXPECT_EQ(GameController::getInstance()->getConnectionState(), 0);
    events::post(events::doorAnimation, close);
    // The limit for a closed door lies between 44 and 48 seconds; the state is read on both sides
    // of it.
    wait(44);
    EXPECT_EQ(GameController::getInstance()->getConnectionState(), 0);
    wait(4);
    EXPECT_EQ(GameController::getInstance()->getConnectionState(), 4);
}

TEST_F(Kit, ToastsFloatAwayOrStayUntilTheyAreDeleted) {
    SimpleNotification& toasts = *SimpleNotification::getInstance();
    SceneHudManager& hud = *SceneHudManager::getInstance();
    toasts.showNoti("short");
    toasts.showNotiTimeForever("long", 0.5f, 0, {1, 1});
    wait(0.5);
    // The HUD knows a toast by its text, and deleteNoti finds it by the same text.
    EXPECT_TRUE(hud.getHud("short"));
    wait(5);
    EXPECT_FALSE(hud.getHud("short"));
    EXPECT_TRUE(hud.getHud("long"));
    toasts.deleteNoti("long");
    wait(1);
    EXPECT_FALSE(hud.getHud("long"));
}

TEST_F(Kit, TextsFollowTheLanguage) {
    LanguageManager& language = *LanguageManager::getInstance();
    const FinderLocaleManager texts;
    const std::string english = directText("ui_0107");
    // Type 0 comes last, which leaves the shared language manager with the language the first text
    // was read in.
    for (const int type : {1, 6, 7, 8, 0}) {
        language.setLanguage(type);
        // The texts must be equal for type 0 and differ for each other type in the list.
        EXPECT_EQ(directText("ui_0107") == english, type == 0) << type;
        // A text or a file that doesn't exist gives back the key, in each of these languages.
        EXPECT_EQ(texts.getString("data/%s_direct.json", "no_such_text"), "no_such_text");
        EXPECT_EQ(texts.getString("data/%s_no_such_file.json", "x"), "x");
    }
    // A server's code by category, alone, and unknown.
    EXPECT_NE(texts.getServerCode("shop", 2006), texts.getServerCode("", 2006));
    // The shop has no text of its own for 2008, so the code's general text is used. 4711 has
    // neither and comes back as category and number.
    EXPECT_EQ(texts.getServerCode("shop", 2008), texts.getServerCode("", 2008));
    EXPECT_EQ(texts.getServerCode("shop", 4711), "shop_4711");
}
