/*
 * Draws small scenes onto a screen of 120 by 120 points and reads back the colours, mostly as rows
 * of twelve letters. The fixture supplies plain boxes, a three-coloured test picture with an empty
 * lower right corner, and a scene with its own shader program. With these the tests cover
 * pictures, masks, clipping, blending and text, and also what must not happen: needless draw
 * calls, painting what is covered or far away, and waiting for a picture to load.
 */
#include <gtest/gtest.h>

#include <chrono>
#include <limits>
#include <thread>

#include "engine/app/Clock.h"
#include "engine/app/Scheduler.h"
#include "engine/draw/Label.h"
#include "engine/draw/Shapes.h"
#include "engine/draw/Sprite.h"
#include "engine/draw/gl/GlCanvas.h"
#include "engine/ui/Widgets.h"
#include "support/Pictures.h"

using namespace engine;

namespace {

class Drawing : public testing::Test {
protected:
    void SetUp() override {
        files::setAssetRoot(folder.path());
        folder.put("flag.png", pictures::flag());
        // The cache outlives a test, and each test writes its picture into a folder of its own
        // under the same name.
        TextureCache::instance().removeAll();
    }

    // Anchored at its lower left corner, so that the box is given in screen coordinates. Without a
    // picture a sprite is a plain area in its colour.
    static Sprite* solid(Color3 color, const Rect& box) {
        auto* sprite = Sprite::create();
        sprite->setAnchor({0, 0});
        sprite->setSize(box.size);
        sprite->setPosition(box.origin);
        sprite->setColor(color);
        return sprite;
    }
    // The flag over the whole screen, ten points for each pixel's width.
    static Sprite* flag() {
        auto* sprite = Sprite::create("flag.png");
        sprite->setAnchor({0, 0});
        sprite->setSize({120, 120});
        return sprite;
    }
    // The left half red, the right one blue, by a program of its own.
    Node* painted() {
        folder.put(
            "a.vsh",
            "attribute vec2 position; uniform mat3 toScreen;"
            "void main() { gl_Position = vec4((toScreen * vec3(position, 1.0)).xy, 0.0, 1.0); }");
        folder.put("a.fsh",
                   "precision mediump float; uniform vec4 paint;"
                   "void main() { gl_FragColor = paint; }");
        const Ref<ShaderProgram> program = ShaderProgram::load("a.vsh", "a.fsh");
        // Sets the value right before drawing. Both sprites share one program, so the first one's
        // red must be kept with its drawing and not be overwritten by the second one's blue.
        class Painted : public Sprite {
        public:
            Color4 paint;
            void draw(Canvas& canvas, const Transform& toWorld) override {
                shader()->setUniform("paint", paint);
                Sprite::draw(canvas, toWorld);
            }
        };
        Node* scene = Node::create();
        for (const Color3 color : {Color3{255, 0, 0}, Color3{0, 0, 255}}) {
            auto* sprite = create<Painted>();
            sprite->paint = Color4(color);
            sprite->setShader(program);
            sprite->setAnchor({0, 0});
            sprite->setSize({60, 120});
            sprite->setPosition(color.r ? 0 : 60, 0);
            scene->addChild(sprite);
        }
        return scene;
    }
    // What shows along a line, from the left, every ten points.
    std::string row(int y) {
        std::string colors;
        // Probes the middle of each ten points, 5 to 115, which makes twelve letters. With the
        // flag, each letter is one column of the picture.
        for (int x = 5; x < 120; x += 10) colors += screen.at(x, y);
        return colors;
    }

    Folder folder;
    pictures::Screen screen{120};
};

constexpr Color3 kRed{255, 0, 0}, kGreen{0, 255, 0}, kBlue{0, 0, 255};

}  // namespace

TEST_F(Drawing, StretchesFlipsAndTurnsPictures) {
    Sprite* sprite = flag();
    screen.draw(sprite);
    EXPECT_EQ(row(97), "rrrrggggbbbb");
    EXPECT_EQ(row(22), "rrrrggggkkkk");
    sprite->setFlippedX(true);
    screen.draw(sprite);
    EXPECT_EQ(row(97), "bbbbggggrrrr");
    sprite->setFlippedY(true);
    screen.draw(sprite);
    // Still flipped sideways as well, so the upper row now shows the former lower one, mirrored:
    // the empty corner has moved to the upper left.
    EXPECT_EQ(row(97), "kkkkggggrrrr");
    sprite->setFlippedX(false);
    sprite->setFlippedY(false);
    // The turn goes around the anchor, so the picture is held by its middle at the middle of the
    // screen and covers it again afterwards.
    sprite->setAnchor({0.5f, 0.5f});
    sprite->setPosition(60, 60);
    sprite->setRotation(90);
    screen.draw(sprite);
    // A quarter turn clockwise: the red left side comes to lie on top, and the empty lower right
    // corner ends at the lower left.
    EXPECT_EQ(row(112), "rrrrrrrrrrrr");
    EXPECT_EQ(row(7), "kkkkkkbbbbbb");
}

// Slicing keeps the ends whole: 4 points of red and blue stay, the green middle grows.
TEST_F(Drawing, KeepsTheCornersOfSlicedPictures) {
    Sprite* sprite = flag();
    sprite->setSliced(true);
    sprite->setCapInsets({4, 2, 4, 4});
    screen.draw(sprite);
    // Stretched plainly, 25 would be red and 95 blue, since each colour would take 40 points.
    // Green there shows that the ends kept their size.
    const std::pair<int, char> places[] = {{1, 'r'}, {25, 'g'}, {60, 'g'}, {95, 'g'}, {118, 'b'}};
    for (const auto& [x, color] : places) EXPECT_EQ(screen.at(x, 118), color) << x;
    // Insets over the whole picture stretch it plainly.
    sprite->setCapInsets({0, 0, 12, 8});
    screen.draw(sprite);
    EXPECT_EQ(row(97), "rrrrggggbbbb");
}

TEST_F(Drawing, ShowsNothingForAnUnknownPictureAndAPlainBoxForNone) {
    Sprite* sprite = Sprite::create();
    sprite->setSize({200, 200});
    screen.draw(sprite);
    EXPECT_EQ(screen.at(50, 50), 'w');
    sprite->setFrame("no such frame");
    // Given again after the frame, so that a black screen can't be put down to a box without size.
    sprite->setSize({200, 200});
    screen.draw(sprite);
    EXPECT_EQ(screen.at(50, 50), 'k');
}

TEST_F(Drawing, GrowsProgressFromItsMidpoint) {
    struct Case {
        Vec2 midpoint, rate;
        float percent;
        const char* line;
    };
    // The midpoint is where growth starts and the rate is the axis along which it happens. Half
    // from the middle covers 30 to 90, which reads as one red, four green and one blue. Upwards
    // from the bottom, half ends at 60 and never reaches the row at 97. Percentages of 400 and -5
    // count as 100 and 0.
    const Case cases[] = {
        {{0, 0.5f}, {1, 0}, 50, "rrrrggkkkkkk"},    {{1, 0.5f}, {1, 0}, 25, "kkkkkkkkkbbb"},
        {{0.5f, 0.5f}, {1, 0}, 50, "kkkrggggbkkk"}, {{0, 1}, {0, 1}, 50, "rrrrggggbbbb"},
        {{0, 0}, {0, 1}, 50, "kkkkkkkkkkkk"},       {{0, 0.5f}, {1, 0}, 400, "rrrrggggbbbb"},
        {{0, 0.5f}, {1, 0}, -5, "kkkkkkkkkkkk"},
    };
    auto* bar = ProgressNode::create("flag.png");
    bar->setAnchor({0, 0});
    bar->setSize({120, 120});
    for (const Case& c : cases) {
        // The same bar goes through all cases, so each setting has to take full effect over the
        // one before.
        bar->setMidpoint(c.midpoint);
        bar->setChangeRate(c.rate);
        bar->setPercent(c.percent);
        screen.draw(bar);
        EXPECT_EQ(row(97), c.line);
    }
}

// The recipe of every item slot: the layout's stencil picture is invisible itself, and still masks.
TEST_F(Drawing, MasksByThePicturesOwnAlpha) {
    Sprite* stencil = flag();
    stencil->setOpacity(0);
    auto* clipping = ClippingNode::create(stencil);
    clipping->addChild(solid(kRed, {0, 0, 120, 120}));
    Node* scene = Node::create();
    scene->addChild(solid(kGreen, {0, 0, 120, 120}));
    scene->addChild(clipping);

    screen.draw(scene);
    EXPECT_EQ(row(97), "rrrrrrrrrrrr");
    // The picture is empty from 80 on at this height, so the mask lets nothing through there and
    // the green behind shows.
    EXPECT_EQ(row(22), "rrrrrrrrgggg");
    clipping->setInverted(true);
    screen.draw(scene);
    EXPECT_EQ(row(97), "gggggggggggg");
    // Inverted, the same empty corner is the one place where the content appears.
    EXPECT_EQ(row(22), "ggggggggrrrr");
    // A hidden or flattened stencil makes no hole; not inverted, it lets nothing through.
    stencil->setScale(0);
    screen.draw(scene);
    EXPECT_EQ(row(97), "rrrrrrrrrrrr");
    // Restored, so that from here on hiding alone takes the stencil away.
    stencil->setScale(1);
    stencil->setVisible(false);
    screen.draw(scene);
    EXPECT_EQ(row(22), "rrrrrrrrrrrr");
    clipping->setInverted(false);
    screen.draw(scene);
    EXPECT_EQ(row(22), "gggggggggggg");
}

TEST_F(Drawing, MasksByWhatIsInvisibleWhateverItsKind) {
    Panel* panel = Panel::create();
    panel->setSize({60, 120});
    panel->setBackgroundColor(kRed);
    ImageView* image = ImageView::create("flag.png");
    image->setAnchor({0, 0});
    image->setSize({60, 120});
    // The casts give the three kinds one common type for the list. The image's empty corner plays
    // no part, as the row at 97 lies above it.
    for (Node* stencil : {static_cast<Node*>(panel), static_cast<Node*>(image),
                          static_cast<Node*>(ColorLayer::create(Color4(kRed), {60, 120}))}) {
        SCOPED_TRACE(stencil->describe());
        stencil->setOpacity(0);
        auto* clipping = ClippingNode::create(stencil);
        clipping->addChild(solid(kGreen, {0, 0, 120, 120}));
        screen.draw(clipping);
        EXPECT_EQ(row(97), "ggggggkkkkkk");
    }
}

TEST_F(Drawing, NestsMasksAndTakesThemBack) {
    auto* outer = ClippingNode::create(solid(kRed, {0, 0, 60, 120}));
    auto* inner = ClippingNode::create(solid(kRed, {30, 0, 90, 120}));
    inner->addChild(solid(kRed, {0, 0, 120, 120}));
    outer->addChild(solid(kBlue, {0, 0, 120, 120}));
    outer->addChild(inner);
    // Drawn after the inner mask and across its border. It must be cut by the outer one alone:
    // with the inner mask still in force, green would begin at 30 instead of 0.
    outer->addChild(solid(kGreen, {0, 0, 120, 50}));
    Node* scene = Node::create();
    scene->addChild(outer);
    auto* beside = ClippingNode::create(solid(kRed, {50, 0, 30, 120}));
    beside->addChild(solid(kGreen, {0, 0, 120, 120}));
    scene->addChild(beside);
    screen.draw(scene);
    // Blue up to 30, then red where both masks meet, 30 to 60. The neighbour's green covers 50 to
    // 80, which the outer mask must no longer cut at 60.
    EXPECT_EQ(row(97), "bbbrrgggkkkk");
    EXPECT_EQ(row(22), "ggggggggkkkk");
}

TEST_F(Drawing, DrawsLinesBoxesAndDiscs) {
    auto* node = DrawNode::create();
    node->box({0, 0, 120, 60}, Color4(kRed));
    node->boxOutline({20, 0, 80, 60}, 10, Color4(kGreen));
    node->line({0, 97}, {60, 97}, 10, Color4(kBlue));
    node->disc({100, 97}, 10, Color4(kGreen));
    node->circle({60, 30}, 20, 10, Color4(kBlue));
    screen.draw(node);
    EXPECT_EQ(row(97), "bbbbbbkkkggk");
    // Crosses the sides of the outline at 25 and 95, and the ring at 45 and 75, which are 15
    // points from its centre at 60.
    EXPECT_EQ(row(30), "rrgrbrrbrgrr");
    EXPECT_EQ(row(5), "rrggggggggrr");
}

TEST_F(Drawing, AddsLightWhenAskedTo) {
    Node* scene = Node::create();
    scene->addChild(solid(kRed, {0, 0, 120, 120}));
    Sprite* light = solid(kBlue, {60, 0, 60, 120});
    light->setBlend(Canvas::Blend::Additive);
    scene->addChild(light);
    screen.draw(scene);
    // Red and blue add up to magenta. Painted over in the normal way, the right half would be
    // blue.
    EXPECT_EQ(row(50), "rrrrrrmmmmmm");
}

TEST_F(Drawing, CutsShapesToBoxes) {
    Canvas& canvas = screen.canvas();
    class Clipped : public Node {
        void visit(Canvas& canvas, const Transform& toWorld) override {
            canvas.pushClip({20, 0, 60, 120});
            // A box within a box leaves what they share, here 20 to 50. Each push needs its pop,
            // or the clip would stay in force for whatever is drawn next.
            canvas.pushClip({0, 0, 50, 120});
            Node::visit(canvas, toWorld);
            EXPECT_FALSE(canvas.sees({60, 0, 10, 10}));
            canvas.popClip();
            canvas.popClip();
            // With both clips taken back, the place that was out of sight a moment ago counts as
            // visible again.
            EXPECT_TRUE(canvas.sees({60, 0, 10, 10}));
        }
    };
    Node* scene = create<Clipped>();
    scene->addChild(flag());
    screen.draw(scene);
    // The picture is cut, not squeezed.
    EXPECT_EQ(row(97), "kkrrgkkkkkkk");
    Sprite* turned = flag();
    turned->setAnchor({0.5f, 0.5f});
    turned->setPosition(60, 60);
    turned->setRotation(45);
    scene->addChild(turned);
    screen.draw(scene);
    // One point outside either edge. A turned picture has to be cut along the screen's axes, not
    // along its own.
    EXPECT_EQ(screen.at(19, 50), 'k');
    EXPECT_EQ(screen.at(51, 50), 'k');
    // Both pictures fit into one call, so cutting them does not split the batch.
    EXPECT_EQ(canvas.drawCalls(), 1);
}

// A list's row that has been scrolled out of the list, and clips its own content.
TEST_F(Drawing, NothingShowsInABoxBesideTheOneAroundIt) {
    class Clipped : public Node {
        void visit(Canvas& canvas, const Transform& toWorld) override {
            canvas.pushClip({0, 0, 50, 120});
            // The two boxes share nothing: one ends at 50, the other begins at 70. The result has
            // to be an empty area, and not one of the two or a box of negative width.
            canvas.pushClip({70, 0, 40, 120});
            Node::visit(canvas, toWorld);
            canvas.popClip();
            canvas.popClip();
        }
    };
    Node* scene = create<Clipped>();
    scene->addChild(solid(kRed, {0, 0, 120, 120}));
    // A mask inside the empty area must not open it up again.
    auto* masked = ClippingNode::create(solid(kRed, {0, 0, 120, 120}));
    masked->addChild(solid(kGreen, {0, 0, 120, 120}));
    scene->addChild(masked);
    screen.draw(scene);
    EXPECT_EQ(row(50), "kkkkkkkkkkkk");
}

// A page over the left half: what it hides is not painted, what reaches beyond it is.
TEST_F(Drawing, LeavesOutWhatIsCovered) {
    class Page : public Node {
        // Declares its area as covered without painting it, so the test can see what was left in
        // place underneath.
        void draw(Canvas& canvas, const Transform&) override { canvas.cover({0, 0, 60, 120}); }
    };
    Node* scene = Node::create();
    scene->addChild(solid(kRed, {-30, -30, 80, 180}));
    scene->addChild(flag());
    scene->addChild(solid(kBlue, {50, 0, 70, 120}));
    scene->addChild(solid(kRed, {0, 0, 20, 120}));
    scene->addChild(create<Page>());
    scene->addChild(solid(kGreen, {10, 0, 20, 120}));
    screen.draw(scene);
    // The picture reaches beyond 60 and is painted whole, which leaves its red at 35 and its green
    // at 45; the blue box starts at 50, under the page. The green box comes after the page, so it
    // shows at 15 and 25.
    EXPECT_EQ(row(97), "rggrgbbbbbbb");
}

TEST_F(Drawing, GoesGreyInItsGreyState) {
    Sprite* sprite = solid(kGreen, {0, 0, 120, 120});
    sprite->setShader(ShaderProgram::grey());
    screen.draw(sprite);
    const Color4 color = screen.colorAt(50, 50);
    EXPECT_EQ(color.r, color.g);
    EXPECT_EQ(color.g, color.b);
    // Green weighs about 0.587 in the usual brightness formula, and 0.587 of 255 is about 150.
    EXPECT_NEAR(color.g, 150, 2);
}

// A program of the game's own keeps the values that held when its node was drawn.
TEST_F(Drawing, RunsProgramsWithTheirValues) {
    screen.draw(painted());
    EXPECT_EQ(row(50), "rrrrrrbbbbbb");
}

// A phone takes the old one away while the game is in the background.
TEST_F(Drawing, ANewCanvasMakesEverythingAnew) {
    Node* scene = painted();
    scene->addChild(flag());
    Label* label = Label::create("l", "", 100);
    label->setPosition(100, 40);
    scene->addChild(label);
    // Reads the whole screen, 24 rows of twelve letters, so that a lost program, picture or glyph
    // changes the result.
    const auto look = [&] {
        screen.draw(scene);
        std::string colors;
        for (int y = 2; y < 120; y += 5) colors += row(y);
        return colors;
    };
    const std::string before = look();
    // Makes sure that picture and text were there to begin with. Two black screens would also be
    // equal.
    for (const char color : {'r', 'g', 'b', 'w'})
        EXPECT_NE(before.find(color), std::string::npos) << color;
    screen.openAnew();
    EXPECT_EQ(look(), before);
}

// On the desk. A picture that nobody drew for long is read again, and the game doesn't wait for it.
TEST_F(Drawing, PaintsAWindowWhenAllIsReadAndSomethingIsNew) {
    clock::startStepped(0);
    GlCanvas canvas(true);
    canvas.setFramePixels(120, 120);
    // Draws one frame and tells whether the canvas really painted it.
    const auto paints = [&](Node* scene) {
        canvas.beginFrame({120, 120});
        scene->visit(canvas, Transform());
        canvas.endFrame();
        return canvas.hasPainted();
    };
    // Held here because these nodes are drawn on their own and no scene keeps them.
    const Ref<Node> box = solid(kRed, {0, 0, 120, 120}), picture = flag();
    // Six seconds pass in which nobody draws the picture, long enough for it to be dropped.
    clock::advance(6);
    Scheduler::instance().advance(6);
    // The box needs no picture and is painted at once, while the flag has to be read again first.
    EXPECT_TRUE(paints(box));
    EXPECT_FALSE(paints(picture));
    // Each try asks for the picture again and then sleeps in real time, so the reading can go on
    // meanwhile. The limit of 30,000 tries, at least half a minute, keeps a picture that never
    // comes from hanging the test.
    for (int tries = 0; !paints(picture); ++tries) {
        ASSERT_LT(tries, 30'000);
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }

    // The same scene once more has nothing new to show, so the frame is skipped until the window
    // is exposed.
    EXPECT_FALSE(paints(picture));
    canvas.expose();  // another window lay on it
    EXPECT_TRUE(paints(picture));
}

TEST_F(Drawing, FadesATextAndItsOutlineAsOne) {
    Node* scene = Node::create();
    scene->addChild(solid({255, 255, 255}, {0, 0, 120, 120}));
    Label* label = Label::create("l", "", 200);
    label->setOutline({0, 0, 0}, 6);
    label->setPosition(60, 60);
    // Half transparent white over a dark outline: were the two blended one after the other, the
    // outline would darken the letter's inside. On the white ground the inside must stay white.
    label->setOpacity(128);
    scene->addChild(label);
    screen.draw(scene);
    EXPECT_EQ(screen.at(60, 60), 'w') << "the outline shines through";
    // The outline has to show somewhere on this line, or the check above would pass with no text
    // at all.
    EXPECT_NE(row(60), "wwwwwwwwwwww");
}

TEST_F(Drawing, ParksThingsAnywhere) {
    Node* scene = Node::create();
    // Far outside, beyond what an int can hold, and no number at all. The last one makes every
    // comparison false, so a check for "outside" alone would let it through.
    for (const float place :
         {-2147483648.f, 9999.f, 1e30f, std::numeric_limits<float>::quiet_NaN()}) {
        Sprite* sprite = flag();
        sprite->setPosition(place, place);
        scene->addChild(sprite);
        Label* label = Label::create("far");
        label->setPosition(place, place);
        scene->addChild(label);
    }
    screen.draw(scene);
    EXPECT_FALSE(screen.hasInk(0, 0, 100, 100));
    // Nothing may even be handed over for drawing; a black screen alone would not show that.
    EXPECT_EQ(screen.canvas().drawCalls(), 0);
}

// A list: in each row a back from one sheet, an icon from another, a text. Three draw calls,
// however many rows.
TEST_F(Drawing, NeedsFewCalls) {
    // The same picture under another name, so that it comes from a different file.
    folder.put("other.png", pictures::flag());
    Node* scene = Node::create();
    for (int i = 0; i < 20; ++i) {
        const float y = static_cast<float>(i) * 5;
        Sprite* back = Sprite::create("flag.png");
        back->setAnchor({0, 0});
        back->setSize({90, 4});
        back->setPosition(0, y);
        scene->addChild(back);
        Sprite* icon = Sprite::create("other.png");
        icon->setAnchor({0, 0});
        icon->setSize({4, 3});
        icon->setPosition(2, y + 0.5f);
        // Added as a sibling of the back, not as its child, so the scene's children alternate
        // between back, icon and text.
        back->parent()->addChild(icon);
        Label* label = Label::create("x", "", 3);
        label->setPosition(50, y + 2);
        scene->addChild(label);
    }
    screen.draw(scene);
    // Sixty things in turn from three sources become three calls. Drawing them by source keeps the
    // look, because rows are 5 points apart and a back is 4 high: things overlap within a row,
    // where back, icon and text keep their order, but the boxes of different rows don't touch.
    EXPECT_EQ(screen.canvas().drawCalls(), 3);
}
