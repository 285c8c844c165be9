/*
 * Drives buttons, pictures, texts, text fields and a loading bar, mostly through a simulated phone
 * that presses, moves and lifts fingers. Button handlers append a letter for each call, so a whole
 * gesture can be compared as one string. Other cases check sizes and positions, which must be
 * right at once, without a frame in between. Pictures are stand-alone textures with a size and no
 * content, put into the shared frame cache by name.
 */
#include <gtest/gtest.h>

#include <cmath>

#include "engine/draw/Textures.h"
#include "engine/ui/Widgets.h"
#include "support/Pictures.h"
#include "support/TestPhone.h"

using namespace engine;

namespace {

// A button of 200 x 100 that writes down what happens to it: b, m, e, c, and "!" for a click.
struct Pressed {
    Button* button = Button::create();
    // The handlers share this string rather than pointing into the struct, so they may still be
    // called after the struct is gone, as when the phone is torn down after it.
    std::shared_ptr<std::string> calls = std::make_shared<std::string>();

    Pressed() {
        button->setSize({200, 100});
        button->setTouchHandler([calls = calls](Widget*, TouchPhase phase) {
            *calls += "bmec"[static_cast<int>(phase)];
        });
        button->setClickHandler([calls = calls](Widget*) { *calls += "!"; });
    }
};

Texture* picture(float width, float height) {
    // Answers for its size without any pixels, which is all that the layout tests ask of a
    // picture.
    struct Blank : Texture {
        Size pixels;
        bool init(Size size) {
            pixels = size;
            return true;
        }
        Size sizeInPixels() const override { return pixels; }
    };
    return create<Blank>(Size(width, height));
}

void addFrame(const std::string& name, float width, float height) {
    FrameCache::instance().add(name,
                               SpriteFrame::create(picture(width, height), {0, 0, width, height}));
}

}  // namespace

// A click needs the release, not the whole path, to lie on the button. At y = 500 the finger is
// 200 away from a button 100 high: lifting there cancels, while coming back first gives an end and
// a click. The end is told before the click.
TEST(Widget, EndsOnlyWhenReleasedOnIt) {
    TestPhone phone;
    Pressed p;
    phone.add(p.button, {300, 300});

    phone.tap({300, 300});
    EXPECT_EQ(*p.calls, "be!");

    p.calls->clear();
    phone.press({300, 300});
    EXPECT_TRUE(p.button->isHighlighted());
    phone.move({300, 500});
    EXPECT_FALSE(p.button->isHighlighted());
    phone.lift({300, 500});
    EXPECT_EQ(*p.calls, "bmc");

    p.calls->clear();
    phone.press({300, 300});
    phone.move({300, 500});
    phone.move({310, 310});
    phone.lift({310, 310});
    EXPECT_EQ(*p.calls, "bmme!");
}

TEST(Widget, HearsNoMoreOnceItIsAway) {
    const std::pair<const char*, std::function<void(Button*)>> ways[] = {
        {"removed", [](Button* b) { b->removeFromParent(); }},
        {"hidden", [](Button* b) { b->setVisible(false); }},
        {"parent hidden", [](Button* b) { b->parent()->setVisible(false); }},
        {"switched off", [](Button* b) { b->setTakesTouches(false); }},
        {"disabled", [](Button* b) { b->setEnabled(false); }},
    };
    for (const auto& [way, leave] : ways) {
        SCOPED_TRACE(way);
        TestPhone phone;
        Pressed p;
        // Without this reference the removed button could be destroyed while the test still looks
        // at it.
        Ref<Button> kept(p.button);
        // The parent in between is there for the way that hides the parent instead of the button.
        phone.add(Node::create())->addChild(p.button);
        p.button->setPosition(300, 300);
        phone.press({300, 300});
        leave(p.button);
        phone.move({305, 300});
        phone.lift({305, 300});
        // Not even a cancel is told: the one who took the button away is expected to know. The
        // highlight must go nevertheless.
        EXPECT_EQ(*p.calls, "b");
        EXPECT_FALSE(p.button->isHighlighted());
        phone.tap({300, 300});
        EXPECT_EQ(*p.calls, "b");
    }
}

TEST(Widget, MayRemoveItselfInAnyPhase) {
    for (TouchPhase phase : {TouchPhase::Began, TouchPhase::Moved, TouchPhase::Ended}) {
        TestPhone phone;
        Button* button = phone.add(Button::create(), {300, 300});
        button->setSize({200, 100});
        int calls = 0;
        button->setTouchHandler([&calls, phase](Widget* sender, TouchPhase now) {
            if (now != phase) return;
            ++calls;
            sender->removeFromParent();
            // Replaces the handler while it is running, so the widget must not depend on the
            // stored function after the call. The captured values are used before this point.
            sender->setTouchHandler({});
        });
        phone.press({300, 300});
        phone.move({301, 300});
        phone.lift({301, 300});
        EXPECT_EQ(calls, 1);
        EXPECT_EQ(phone.scene()->childCount(), 0);
    }
}

// The only guard against a second purchase is a blocker that appears while the finger is down.
TEST(Widget, CoveredAtReleaseIsCancelled) {
    TestPhone phone;
    Pressed p;
    phone.add(p.button, {300, 300});
    phone.press({300, 300});
    // Its z of 10 puts it above the button, and it appears between press and release. The release
    // then no longer finds the button on top, so it becomes a cancel without a click.
    Panel* blocker = phone.add(Panel::create(), {}, 10);
    blocker->setSize({720, 1280});
    blocker->setTakesTouches(true);
    phone.lift({300, 300});
    EXPECT_EQ(*p.calls, "bc");
    phone.tap({300, 300});
    EXPECT_EQ(*p.calls, "bc");

    // A panel that takes touches also swallows them unless told otherwise. Now the tap goes
    // through to the button below.
    blocker->setSwallowsTouches(false);
    phone.tap({300, 300});
    EXPECT_EQ(*p.calls, "bcbe!");
}

// Fingers 0 and 2 press the left button, finger 1 the right one. Lifting finger 0 outside cancels
// its own press only: the highlight stays until finger 2 lets go, and that release still clicks,
// which gives "bbce!".
TEST(Widget, EachFingerPressesForItself) {
    TestPhone phone;
    Pressed left, right;
    phone.add(left.button, {200, 300});
    phone.add(right.button, {500, 300});
    phone.press({200, 300}, 0);
    phone.press({500, 300}, 1);
    phone.press({210, 300}, 2);
    phone.lift({500, 300}, 1);
    phone.lift({200, 900}, 0);
    EXPECT_TRUE(left.button->isHighlighted());
    phone.lift({210, 300}, 2);
    EXPECT_EQ(*left.calls, "bbce!");
    EXPECT_EQ(*right.calls, "be!");
}

// Opacity 0 is not the same as hidden: an invisible button can lie over a picture and still be
// tapped.
TEST(Widget, TransparentOnesTakeTouches) {
    TestPhone phone;
    Pressed p;
    phone.add(p.button, {300, 300})->setOpacity(0);
    phone.tap({300, 300});
    EXPECT_EQ(*p.calls, "be!");
}

// Menu icons follow their style's picture; a blank picture fills the slot that someone sized.
TEST(Widget, TakesItsPicturesSizeUntilSomethingElseSizesIt) {
    addFrame("small", 10, 20);
    addFrame("large", 50, 60);
    // Each change is made between loading "small" and loading "large". An image left alone follows
    // to 50 x 60; a set size, slicing or not adapting keeps the size it has. A load that fails
    // neither changes the size nor stops the image from following later.
    const std::tuple<const char*, std::function<void(ImageView*)>, Size> cases[] = {
        {"untouched", [](ImageView*) {}, {50, 60}},
        {"sized",
         [](ImageView* i) {
             i->setSize({30, 30});
         },
         {30, 30}},
        {"sliced", [](ImageView* i) { i->setSliced(true); }, {10, 20}},
        {"not adapting", [](ImageView* i) { i->setAdaptsToPicture(false); }, {10, 20}},
        {"unknown picture", [](ImageView* i) { i->load("none", PictureKind::Frame); }, {50, 60}},
    };
    for (const auto& [name, change, size] : cases) {
        SCOPED_TRACE(name);
        ImageView* image = ImageView::create("small", PictureKind::Frame);
        EXPECT_EQ(image->size(), Size(10, 20));
        change(image);
        image->load("large", PictureKind::Frame);
        EXPECT_EQ(image->size(), size);
    }
    // Without any size yet, even one that does not adapt takes its first picture's.
    Button* button = Button::create();
    button->setAdaptsToPicture(false);
    button->loadNormal("small", PictureKind::Frame);
    // The size came from the normal picture, so the larger pressed one leaves it alone.
    button->loadPressed("large", PictureKind::Frame);
    EXPECT_EQ(button->size(), Size(10, 20));
}

// Fractions are worked out anew whenever the parent's size changes: half of 100 and a tenth of 200
// give 50 x 20. Setting a position in points ends the fraction of the place but not that of the
// size.
TEST(Widget, FollowsItsParentsSizeUntilPointsAreSet) {
    Node* parent = Node::create();
    parent->setSize({100, 200});
    ImageView* child = ImageView::create();
    child->setSizeFraction({0.5f, 0.1f});
    child->setPlaceFraction({0.5f, 1});
    parent->addChild(child);
    EXPECT_EQ(child->size(), Size(50, 20));
    EXPECT_EQ(child->position(), Vec2(50, 200));
    parent->setSize({200, 400});
    EXPECT_EQ(child->size(), Size(100, 40));
    EXPECT_EQ(child->position(), Vec2(100, 400));
    child->setPosition(7, 8);
    parent->setSize({100, 200});
    EXPECT_EQ(child->size(), Size(50, 20));
    EXPECT_EQ(child->position(), Vec2(7, 8));
}

// The title is held apart from the children, so clearing those cannot take it away and counts do
// not include it.
TEST(Widget, ItsPartsAreNoChildren) {
    Button* button = Button::create();
    button->setTitleText("Go");
    EXPECT_EQ(button->childCount(), 0);
    button->addChild(Node::create());
    button->removeAllChildren();
    EXPECT_TRUE(button->children().empty());
    EXPECT_EQ(button->titleText(), "Go");
}

TEST(Widget, AButtonMakesItsTitleAnewWhenThatWasRemoved) {
    const Ref<Button> button = Button::create();
    button->setTitleText("Go");
    button->title()->removeFromParent();
    pool::drain();  // gone for good
    // The button must notice that its title is gone: colouring it must not reach the destroyed
    // object, nor bring a title back. Only setting a text makes a new one.
    button->setColor({255, 0, 0});
    EXPECT_EQ(button->titleText(), "");
    EXPECT_EQ(button->childCount(), 0);
    button->setTitleText("Stay");
    EXPECT_EQ(button->titleText(), "Stay");
}

TEST(Text, HasItsSizeAtOnce) {
    Text* text = Text::create("Ready", "", 24);
    const Size one = text->size();
    EXPECT_GT(one.width, 0);
    text->setText("Ready\nsteady");
    EXPECT_GT(text->size().height, one.height);
    text->setText("a b c d e f g h i j k l m n o p");
    // A height of 0 leaves the height open: the text wraps at 60 and grows downwards to more than
    // two lines.
    text->setArea({60, 0});
    EXPECT_EQ(text->size().width, 60);
    EXPECT_GT(text->size().height, 2 * one.height);
}

// Length and cursor count letters, not bytes: "한국xy" is four letters but eight bytes in UTF-8.
// Text that comes without the keyboard is lost, and a line break closes the keyboard instead of
// being inserted.
TEST(TextField, EditsWholeLettersWhileItHasTheKeyboard) {
    TestPhone phone;
    TextField* field = phone.add(TextField::create("name"), {300, 300});
    field->setSize({300, 60});
    field->setMaxLength(4);
    std::string events;
    field->setEventHandler(
        [&events](TextField*, TextField::Event e) { events += "ocid"[static_cast<int>(e)]; });
    Touches::instance().text("lost");
    phone.tap({300, 300});
    ASSERT_TRUE(field->hasKeyboard());
    Touches::instance().text("한국xyz");
    EXPECT_EQ(field->text(), "한국xy");
    field->setCursor(2);
    Touches::instance().deleteBackward();
    // The cursor stood after the second letter, so all three bytes of "국" went at once.
    EXPECT_EQ(field->text(), "한xy");
    Touches::instance().text("\n");
    EXPECT_FALSE(field->hasKeyboard());
    EXPECT_EQ(events, "oidc");
    field->openKeyboard();
    field->removeFromParent();
    EXPECT_FALSE(field->hasKeyboard());
    Touches::instance().text("z");
    EXPECT_EQ(field->text(), "한xy");
}

// The field covers x from 100 to 300, and the line is far longer. It begins with letters and ends
// with underscores, which leave the strip at the left empty, so ink in that strip tells which part
// is showing.
TEST(TextField, ShowsThePartOfALongLineThatHasTheCursor) {
    TestPhone phone;
    pictures::Screen screen(400);
    TextField* field = phone.add(TextField::create("", "", 30), {200, 200});
    field->setSize({200, 50});
    field->setCursorVisible(true);
    field->openKeyboard();
    // Inserting leaves the cursor at the end, so the field has to scroll there.
    field->insert("iiiiiiiiiiiiiiiiiiiiiiiiiiiiiiii____________________");
    screen.draw(field);
    EXPECT_TRUE(screen.hasInk(100, 170, 200, 60));
    EXPECT_FALSE(screen.hasInk(0, 0, 100, 400) || screen.hasInk(300, 0, 100, 400) ||
                 screen.hasInk(100, 0, 200, 170))
        << "it ran out of the field";
    EXPECT_FALSE(screen.hasInk(100, 195, 80, 30)) << "the line's end shows";
    field->setCursor(0);
    screen.draw(field);
    EXPECT_TRUE(screen.hasInk(100, 195, 80, 30)) << "its beginning shows";
}

TEST(LoadingBar, HoldsItsPercentWithinTheBar) {
    LoadingBar* bar = LoadingBar::create();
    for (auto [set, got] : std::vector<std::pair<float, float>>{
             {-5, 0}, {33.3f, 33.3f}, {250, 100}, {std::nanf(""), 0}}) {
        bar->setPercent(set);
        EXPECT_EQ(bar->percent(), got);
    }
}
