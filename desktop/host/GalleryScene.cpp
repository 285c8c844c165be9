/*
 * Fills one page with captioned cards of widgets, pictures and animations, and reports presses and
 * edits in a status line at the foot. The page is laid out from the top down by a cursor: a card
 * hangs its upper edge on it, and closing a row moves it below that row. The order in which init()
 * builds the sections is therefore the layout itself, and the last two sections take whatever
 * height is left. Pressed widgets call back into the scene, which rewrites the status text, while
 * the frame update drives the progress widgets from one shared clock.
 */
#include "GalleryScene.h"

#include <cmath>

#include "engine/actions/Action.h"
#include "engine/app/Director.h"
#include "engine/app/Scenes.h"
#include "engine/base/Text.h"
#include "engine/draw/Shapes.h"
#include "engine/skeleton/Skeleton.h"
#include "engine/ui/ScrollView.h"

namespace host {

using namespace engine;

namespace {

// These prefixes begin the names of frames inside the sheets that init() loads, so they have to
// agree with the names in the sheets.
const std::string kButtons = "res/dev/ui/common/button/img/";
const std::string kIcons = "res/dev/ui/common/icon/img/";
const std::string kBase = "res/dev/ui/common/base/img/";
const std::string kPopup = "res/dev/ui/popup/img/";

// The literal card sizes add up to this width: 12 + 696 + 12 for a full row, 12 + 300 + 12 + 384 +
// 12 for two cards. Changing the constant alone moves just the status line.
constexpr float kWidth = 720;

class GalleryScene : public Scene {
public:
    static GalleryScene* create() { return engine::create<GalleryScene>(); }
    bool init() override;
    void update(float dt) override;

private:
    void showButtons();
    void showInputs();
    void showPictures();
    void showProgress();
    void showEases();
    void showLists();
    void showActions();
    void showSkeleton();

    // A card with a caption, at `x` from the left and below the last row; returns its content.
    Panel* card(const std::string& title, float x, float width, float height);
    // Takes the height of the finished row; 12 is the gap to the next one. From 1268, a row of 112
    // leaves the cursor at 1144.
    void nextRow(float height) { top_ -= height + 12; }
    static Button* button(const std::string& title, float width);
    Button* addButton(Node* parent, const std::string& name, const std::string& title, float x);
    void say(const std::string& text) { status_->setText(text); }
    void block();

    Text* status_ = nullptr;
    // Plain pointers to children of the progress card. update() uses them on each frame, so a
    // widget taken off the page has to leave these lists too.
    std::vector<LoadingBar*> bars_;
    std::vector<ProgressNode*> gauges_;
    // y grows upwards, so the cursor falls: 1268, 1144, 1020, 858, 754, then 498 where the lists
    // begin and 366 where the actions do.
    float top_ = 1268, time_ = 0;
    int presses_ = 0;
};

bool GalleryScene::init() {
    if (!Scene::init()) return false;
    setName("gallery");
    // The sheets come first, because the sections below ask for their pictures by frame name.
    for (const char* sheet :
         {"res/dev/ui/popup/sheet_popup.plist", "res/dev/ui/common/sheet_common_base.plist",
          "res/dev/ui/common/sheet_common_button.plist",
          "res/dev/ui/common/sheet_common_icon.plist"})
        FrameCache::instance().addSheet(sheet);
    addChild(ColorLayer::create({26, 32, 50}), -1);

    status_ = Text::create("Press anything", "", 26);
    status_->setTextColor({255, 215, 106});
    status_->setPosition(kWidth / 2, 24);
    addChild(status_, 0, "label_status");

    // The order matters: each section starts where the one before left the cursor. showEases()
    // leaves its row open for showSkeleton() to close, and showActions() fits under the "Sideways"
    // card of showLists().
    showButtons();
    showInputs();
    showPictures();
    showProgress();
    showEases();
    showSkeleton();
    showLists();
    showActions();
    scheduleUpdate();
    return true;
}

// Doesn't move the cursor, so several cards can share a row; the caller ends the row with
// nextRow(). With the cursor at 1268, a card of 112 reaches from 1156 up to 1268.
Panel* GalleryScene::card(const std::string& title, float x, float width, float height) {
    Panel* panel = Panel::create();
    panel->setSize({width, height});
    panel->setPosition(x, top_ - height);
    panel->setBackgroundColor({40, 48, 72});
    addChild(panel);
    Text* caption = Text::create(title, "", 18);
    caption->setTextColor({150, 164, 196});
    caption->setAnchor({0, 1});
    caption->setPosition(10, height - 5);
    panel->addChild(caption);
    return panel;
}

// Makes a button without parent, name or handler, for addButton() and for the rows of the list.
// Slicing lets one picture serve widths of 124 and 310 without stretching its corners.
Button* GalleryScene::button(const std::string& title, float width) {
    Button* made = Button::create();
    made->setSliced(true);
    made->setCapInsets({24, 24, 20, 20});
    made->loadNormal(kButtons + "img_btn_popup_01.png", PictureKind::Frame);
    made->loadPressed(kButtons + "img_btn_popup_03.png", PictureKind::Frame);
    made->setSize({width, 64});
    made->setTitleText(title);
    made->setTitleFontSize(22);
    return made;
}

Button* GalleryScene::addButton(Node* parent, const std::string& name, const std::string& title,
                                float x) {
    // The five callers place their buttons 137 apart, which leaves 13 between widths of 124.
    Button* made = button(title, 124);
    made->setPosition(Vec2(x, 42));
    parent->addChild(made, 0, name);
    return made;
}

void GalleryScene::showButtons() {
    Panel* box = card("Buttons: plain, zooming, grey, gone after one press, blocking the screen",
                      12, 696, 112);
    addButton(box, "btn_press", "Press", 74)->setClickHandler([this](Widget*) {
        say(format("pressed: %d", ++presses_));
    });
    Button* zooming = addButton(box, "btn_zoom", "Zoom", 211);
    zooming->setZoomsWhenPressed(true);
    zooming->setClickHandler([this](Widget*) { say("zoomed"); });
    Button* grey = addButton(box, "btn_grey", "Grey", 348);
    // Changes the look and leaves the click handler in place, as the message below tells the user.
    grey->setBright(false);
    grey->setClickHandler([this](Widget*) { say("grey, and pressed all the same"); });
    addButton(box, "btn_once", "Once", 485)->setClickHandler([this](Widget* sender) {
        sender->removeFromParent();
        say("pressed once and gone");
    });
    addButton(box, "btn_block", "Block", 622)->setClickHandler([this](Widget*) { block(); });
    nextRow(112);
}

// Covers everything for two seconds.
void GalleryScene::block() {
    Panel* blocker = Panel::create();
    blocker->setSize(size());
    blocker->setBackgroundColor({0, 0, 0});
    // 102 of 255 is 40 percent, so the page stays visible under the cover.
    blocker->setBackgroundOpacity(102);
    blocker->setTakesTouches(true);
    // Order 100 puts the cover above the cards and the status line, which were added at 0.
    addChild(blocker, 100, "blocker");
    // The cover ends itself through its own action, so the scene keeps no pointer to it and no
    // timer.
    blocker->runAction(actions::sequence({actions::delay(2), actions::removeSelf()}));
    say("nothing reacts for two seconds");
}

void GalleryScene::showInputs() {
    Panel* box = card("Tick box, text field", 12, 300, 112);
    CheckBox* tick = CheckBox::create();
    tick->loadBox(kPopup + "img_check_01.png", PictureKind::Frame);
    tick->loadTick(kPopup + "img_check_02.png", PictureKind::Frame);
    tick->setSize({48, 48});
    tick->setPosition(Vec2(40, 42));
    // Set before the handler is attached, so the starting state doesn't overwrite the first status
    // text.
    tick->setSelected(true);
    tick->setEventHandler(
        [this](CheckBox* sender, CheckBox::Event) { say(sender->isSelected() ? "on" : "off"); });
    box->addChild(tick, 0, "check");

    // The frame is a picture of its own, added before the field so that it lies behind it. Both
    // share the position; 206 x 56 against 190 x 50 leaves a rim of 8 at the sides and 3 above and
    // below.
    ImageView* frame = ImageView::create(kPopup + "img_popup_bg_02.png", PictureKind::Frame);
    frame->setSliced(true);
    frame->setCapInsets({20, 20, 20, 20});
    frame->setSize({206, 56});
    frame->setPosition(Vec2(183, 42));
    box->addChild(frame);
    TextField* field = TextField::create("Your name", "", 24);
    field->setAlignment(AlignX::Center, AlignY::Center);
    field->setCursorVisible(true);
    field->setMaxLength(12);
    field->setSize({190, 50});
    field->setPosition(Vec2(183, 42));
    // Only insertions are greeted; after a deletion the status line keeps the text it had.
    field->setEventHandler([this](TextField* sender, TextField::Event event) {
        if (event == TextField::Event::Insert) say("hello, " + sender->text());
    });
    box->addChild(field, 0, "field_name");

    Panel* texts = card("Texts", 324, 384, 112);
    // Latin, Hangul, Thai and Vietnamese letters stand in one text with a line break and an
    // outline, so a script that the font can't draw shows at once.
    Text* languages = Text::create("Heroes · 영웅 · วีรบุรุษ\nAnh hùng · Pahlawan", "", 24);
    languages->setOutline({51, 51, 51}, 2);
    languages->setAlignment(AlignX::Center);
    languages->setPosition(Vec2(192, 44));
    texts->addChild(languages);
    nextRow(112);
}

void GalleryScene::showPictures() {
    Panel* slices = card("One small picture, sliced", 12, 342, 150);
    // Origin and size within the card. The four boxes fill a block from (12, 14) to (330, 120)
    // with gaps of 8 to 12, and stretch the same frame to a square, a wide, a tall and a flat
    // shape.
    const Rect boxes[] = {
        {12, 14, 60, 60}, {84, 14, 130, 60}, {226, 14, 104, 106}, {12, 82, 202, 38}};
    for (const Rect& box : boxes) {
        Sprite* sprite = Sprite::createWithFrame(kPopup + "img_popup_bg_01.png");
        sprite->setSliced(true);
        sprite->setCapInsets({30, 30, 20, 20});
        sprite->setSize(box.size);
        // The rectangles give lower left corners, so the anchor has to be there too.
        sprite->setAnchor({0, 0});
        sprite->setPosition(box.origin);
        slices->addChild(sprite);
    }

    Panel* masks = card("Clipped, clipped the other way, grey", 366, 342, 150);
    // The same picture three times: 0 is cut to a disc, 1 keeps what lies outside the disc, 2 is
    // not clipped and has a grey icon on a ground that stays blue.
    for (int i = 0; i < 3; ++i) {
        Node* picture = Node::create();
        ColorLayer* ground = ColorLayer::create({86, 130, 200}, {96, 96});
        // Half of 96, which centres the square on the node's origin, where the icon and the disc
        // are centred as well.
        ground->setPosition(-48, -48);
        picture->addChild(ground);
        Sprite* icon = Sprite::createWithFrame(kIcons + "icon_ruby.png");
        icon->setScale(1.3f);
        if (i == 2) icon->setShader(ShaderProgram::grey());
        picture->addChild(icon);
        const Vec2 place(61 + 110 * static_cast<float>(i), 64);
        if (i == 2) {
            picture->setPosition(place);
            masks->addChild(picture);
            continue;
        }
        DrawNode* disc = DrawNode::create();
        // A disc 80 across within a square of 96: the inverted copy still has a rim and corners to
        // show.
        disc->disc({0, 0}, 40, {255, 255, 255});
        ClippingNode* clip = ClippingNode::create(disc);
        clip->setInverted(i == 1);
        clip->setPosition(place);
        clip->addChild(picture);
        masks->addChild(clip);
    }
    nextRow(150);
}

void GalleryScene::showProgress() {
    Panel* box = card("Progress, from either end and upwards", 12, 696, 92);
    for (int i = 0; i < 2; ++i) {
        const Vec2 place(140 + 260 * static_cast<float>(i), 34);
        ImageView* ground = ImageView::create(kBase + "img_bg_hpbar.png", PictureKind::Frame);
        ground->setSize({240, 26});
        ground->setPosition(place);
        box->addChild(ground);
        LoadingBar* bar = LoadingBar::create();
        bar->load(kBase + (i == 0 ? "img_hpbar_green.png" : "img_hpbar_yellow.png"),
                  PictureKind::Frame);
        bar->setSize({232, 18});
        bar->setDirection(i == 0 ? LoadingBar::Direction::Left : LoadingBar::Direction::Right);
        bar->setPosition(place);
        box->addChild(bar);
        bars_.push_back(bar);
    }
    const char* icons[] = {"icon_coin.png", "icon_ruby.png", "icon_key.png"};
    for (int i = 0; i < 3; ++i) {
        const Vec2 place(565 + 52 * static_cast<float>(i), 38);
        Sprite* ground = Sprite::createWithFrame(kIcons + icons[i]);
        // A faint copy of the icon lies under the gauge, so the part not yet filled can be seen.
        ground->setOpacity(60);
        ground->setPosition(place);
        box->addChild(ground);
        ProgressNode* gauge = ProgressNode::createWithFrame(kIcons + icons[i]);
        // Midpoint at the bottom and change along y alone: the icon keeps its full width and is
        // uncovered from below.
        gauge->setMidpoint({0, 0});
        gauge->setChangeRate({0, 1});
        gauge->setPosition(place);
        box->addChild(gauge);
        gauges_.push_back(gauge);
    }
    nextRow(92);
}

void GalleryScene::update(float dt) {
    Scene::update(dt);
    time_ += dt;
    // Swings smoothly between 0 and 100 and can't leave that range: 0 at the start, 50 after about
    // 1.57 seconds, 100 after about 3.14, and 0 again after about 6.28.
    const float percent = 50 - 50 * std::cos(time_);
    for (LoadingBar* bar : bars_) bar->setPercent(percent);
    for (ProgressNode* gauge : gauges_) gauge->setPercent(percent);
}

void GalleryScene::showEases() {
    struct Ease {
        const char* name;
        // A plain function pointer is enough, since a lambda without captures converts to one;
        // that is how the eases that need a rate fit in beside the bare functions.
        Action* (*wrap)(Action*);
    };
    const Ease eases[] = {
        {"even", [](Action* a) { return a; }},
        {"in", [](Action* a) { return actions::easeIn(a, 2); }},
        {"in and out", [](Action* a) { return actions::easeInOut(a, 0.65f); }},
        {"back in", actions::easeBackIn},
        {"back out", actions::easeBackOut},
        {"elastic", [](Action* a) { return actions::easeElasticInOut(a); }},
        {"quartic", actions::easeQuarticInOut},
        {"quintic out", actions::easeQuinticOut},
        {"sine", actions::easeSineInOut},
        {"bounce out", actions::easeBounceOut},
    };
    constexpr float kRow = 21;
    // Ten eases give 34 + 21 * 10 = 244, the height that showSkeleton() writes out for its card
    // and for the row. Another ease makes this card taller, and that number has to follow.
    const float height = 34 + kRow * static_cast<float>(std::size(eases));
    Panel* box = card("Eases", 12, 400, height);
    float y = height - 40;
    for (const Ease& ease : eases) {
        Text* name = Text::create(ease.name, "", 16);
        name->setAnchor({0, 0.5f});
        name->setPosition(Vec2(10, y));
        box->addChild(name);
        DrawNode* dot = DrawNode::create();
        dot->disc({0, 0}, 8, {255, 190, 80});
        dot->setPosition(150, y);
        // The way out and the way back are wrapped separately, so the curve plays from its
        // beginning in both directions. The two moves cancel out, and the dot is back at 150 after
        // 3.8 seconds.
        dot->runAction(actions::repeatForever(actions::sequence(
            {ease.wrap(actions::moveBy(1.6f, {200, 0})), actions::delay(0.3f),
             ease.wrap(actions::moveBy(1.6f, {-200, 0})), actions::delay(0.3f)})));
        box->addChild(dot);
        y -= kRow;
    }
}

void GalleryScene::showSkeleton() {
    Panel* box = card("A skeleton", 424, 284, 244);
    // Without a figure the card stays empty, and the row is closed all the same, so the sections
    // below keep their places.
    if (Skeleton* figure = Skeleton::create(SkeletonData::load(
            "res/local/spine/loading/skeleton.skel", "res/local/spine/loading/skeleton.atlas"))) {
        figure->setAnimation(0, "loading", true);
        figure->setPosition(142, 110);
        box->addChild(figure, 0, "skeleton");
    }
    nextRow(244);
}

void GalleryScene::showLists() {
    const float height = top_ - 56;  // all that is left above the status line
    Panel* box = card("A list: drag it, tap a row", 12, 342, height);
    ListView* list = ListView::create();
    list->setSize({322, height - 40});
    list->setPosition(Vec2(10, 10));
    list->setBounces(true);
    list->setMargin(6);
    // Thirty rows of 64 with margins of 6 need about 2090, far more than the roughly 400 in view,
    // so there is something to drag.
    for (int i = 0; i < 30; ++i) {
        Button* row = button(format("Row %d", i + 1), 310);
        row->setName(format("row_%d", i + 1));
        list->append(row);
    }
    list->setSelectionHandler(
        [this](ListView*, int index) { say(format("row %d opened", index + 1)); });
    box->addChild(list, 0, "list");

    constexpr float kSide = 120;
    Panel* side = card("Sideways", 366, 342, kSide);
    ScrollView* view = ScrollView::create();
    view->setDirection(ScrollView::Direction::Horizontal);
    view->setBounces(true);
    view->setSize({322, kSide - 40});
    view->setPosition(Vec2(10, 10));
    // Twelve icons at a pitch of 100, the first at 50 and the last at 1150, fill exactly 1200.
    view->setInnerSize({1200, 0});
    const char* icons[] = {"icon_coin.png", "icon_ruby.png", "icon_key.png", "icon_stone.png"};
    for (int i = 0; i < 12; ++i) {
        ImageView* icon = ImageView::create(kIcons + icons[i % 4], PictureKind::Frame);
        icon->setPosition(Vec2(50 + 100 * static_cast<float>(i), (kSide - 40) / 2));
        view->addChild(icon);
    }
    side->addChild(view, 0, "sideways");
    // Moves on by the small card, not by the tall list beside it: the actions go into the right
    // column, under this card.
    nextRow(kSide);
}

void GalleryScene::showActions() {
    const float height = top_ - 56;
    Panel* box = card("Actions", 366, 342, height);
    // Each move takes 1.2 seconds and ends in the state it began with, so it can repeat without
    // drifting, and the six heroes stay in step.
    Action* const moves[] = {
        actions::jumpBy(1.2f, {}, 30, 2),
        actions::rotateBy(1.2f, 360),
        actions::sequence({actions::scaleTo(0.6f, 1.5f), actions::scaleTo(0.6f, 1)}),
        actions::sequence(
            {actions::tintTo(0.6f, {90, 110, 255}), actions::tintTo(0.6f, {255, 255, 255})}),
        actions::blink(1.2f, 4),
        actions::sequence({actions::fadeOut(0.6f), actions::fadeIn(0.6f)}),
    };
    int i = 0;
    for (Action* move : moves) {
        Sprite* hero = Sprite::createWithFrame(kIcons + "icon_menu_hero_02.png");
        // Three columns at 62, 171 and 280, and two rows that are shares of the height left over.
        hero->setPosition(62 + 109 * static_cast<float>(i % 3),
                          height * (i < 3 ? 0.68f : 0.25f) - 10);
        hero->runAction(actions::repeatForever(actions::sequence({move, actions::delay(0.4f)})));
        box->addChild(hero);
        ++i;
    }
}

}  // namespace

void registerGalleryScene() {
    // Hands over a way to make the scene; registering builds nothing yet.
    scenes::add("gallery", [] { return GalleryScene::create(); });
}

}  // namespace host
