/*
 * Builds the button in the lower right corner, the bar that slides up in its place, and the bar's
 * icons, each of which opens one page of the menu. The corner button and the bar's close button
 * move nothing themselves: they post events, and the handlers set up in onEnter call setOpen, so
 * other code can move the bar the same way. An icon's look follows from two flags: locked, set by
 * onUIState, and pressed, set by showPressed whenever the detail layer tells of a change. Red dots
 * go through NoticeUIManager, and the corner button has one of its own for news on the bar.
 */
#include "screens/menu/SideMenu.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Names.h"
#include "app/SettingKeys.h"
#include "app/SpineManager.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "hud/InGameHeroUIController.h"
#include "screens/menu/DetailLayer.h"
#include "screens/menu/SideMenuController.h"
#include "ui/ColorHelper.h"
#include "ui/Labels.h"
#include "ui/SceneHudManager.h"
#include "ui/SimpleNotification.h"

namespace actions = engine::actions;

namespace {

// One row for each icon. The order of the rows is the order from left to right on the bar, and
// addIcons reads as many rows as BtnSideMenu has places in icons_, so the two must grow together.
struct Part {
    MenuCategory category;
    int content;
    const char *name, *icon;
};
constexpr Part kParts[] = {
    {MenuCategory::Heroes, content_id::kHeroMenu, "notice.hero", "hero"},
    {MenuCategory::Party, content_id::kPartyMenu, "notice.party", "party"},
    {MenuCategory::Dungeon, content_id::kDungeonMenu, "notice.dungeon", "dungeon"},
    {MenuCategory::Production, content_id::kProductionMenu, "notice.product", "product"},
    {MenuCategory::Option, content_id::kOptionMenu, "notice.option", "setting"},
};

// How long a slide lasts, how far the corner button stays from the edges, and how much deeper than
// its own height the closed bar rests.
constexpr float kSlide = 0.1f, kCorner = 40, kBelow = 150;

std::string face(int number) {
    return engine::format("res/dev/ui/common/button/img/img_btn_bottommenu_%02d.png", number);
}

// The notice at the battle's edge told of this part, and the game was killed before it left.
bool wasNeverRead(int contentId) {
    // An id without a row in the table counts as read, since zone and stage are needed to form the
    // setting's key. The setting alone is not enough either: the notice must still stand at 0, so
    // a part whose dot is already up is not raised again.
    const DB::TGameContentData* const content = DB::GameContentData::get()->content(contentId);
    return content &&
           engine::settings::getBool(
               engine::format(setting::kSideNoticeSaved, content->Zone, content->Stage)) &&
           NoticeUIManager::getInstance()->getNotice(NoticeUIManager::kState, contentId) == 0;
}

bool isLesson() {
    return GameController::getInstance()->getGamePlayMode() == GamePlayMode::Tutorial;
}

}  // namespace

// --- one part ---

bool IconMenu::init(MenuCategory category, int contentId, const char* name, const char* icon) {
    if (!Node::init()) return false;
    category_ = category;
    icon_ = icon;
    // Both are keys. tap() confirms the notice by the name, while the content states and
    // contentId() go by the tag, so both have to be set before onEnter registers the icon.
    setName(name);
    setTag(contentId);
    button_ = engine::Button::create(face(2), "", "", engine::PictureKind::Frame);
    button_->setSwallowsTouches(false);  // the bar scrolls under the finger
    button_->setTouchHandler(onEnded([this] { tap(); }));
    addChild(button_, 0, std::string(name) + ".button");
    picture_ = engine::Sprite::create();
    button_->addChild(picture_);
    lock_ = engine::Sprite::createWithFrame("res/dev/ui/common/icon/img/icon_locked_02.png");
    lock_->setPosition(middleOf(button_));
    button_->addChild(lock_);
    badge_ = NoticeUI::addTo(button_);
    // Writes to the button, the picture and the lock, so it can run only once all three exist. The
    // picture gets its first frame here.
    dress();
    return true;
}

void IconMenu::onEnter() {
    NoticeDelegate::onEnter();
    GameContentStateController* const contents = GameContentStateController::getInstance();
    // Comes before the icon registers below, so that the controller already holds New when it gets
    // to know the icon, and onUIState can raise the dot again.
    if (contents->getState(tag()) == GameContentStateController::Open && wasNeverRead(tag()))
        contents->setState(tag(), GameContentStateController::New);
    contents->addStageUI(this);
    NoticeUIManager::getInstance()->addNoticeUI(this);
}

void IconMenu::onExit() {
    // Takes back both registrations of onEnter, so that neither manager keeps a pointer to an icon
    // that has left. While the game closes all of it is skipped, the base class's part included.
    if (GameController::getInstance()->isClosing()) return;
    GameContentStateController::getInstance()->removeStageUI(this);
    NoticeUIManager::getInstance()->removeNoticeUI(this);
    NoticeDelegate::onExit();
}

// Draws the whole icon anew from locked_ and pressed_, so it may be called after a change of
// either. Locked goes before pressed: an icon that is both gets face 4 and picture 01. Pressed
// alone gives face 1 and picture 02, neither gives face 2 and picture 01.
void IconMenu::dress() {
    button_->loadNormal(face(locked_ ? 4 : pressed_ ? 1 : 2), engine::PictureKind::Frame);
    picture_->setFrame(engine::format("res/dev/ui/common/icon/img/icon_menu_%s_%02d.png",
                                      icon_.c_str(), pressed_ && !locked_ ? 2 : 1));
    const engine::Vec2 middle = middleOf(button_);
    // A pressed icon's picture moves up by 8 percent of the middle's height: from 50 to 54, for
    // example.
    picture_->setPosition(middle.x, pressed_ ? middle.y * 1.08f : middle.y);
    picture_->setOpacity(locked_ ? 90 : 255);
    lock_->setVisible(locked_);
}

void IconMenu::setPressed(bool pressed) {
    // showPressed() calls this on the whole row at each change, and only the icons that really
    // change are drawn again.
    if (pressed_ == pressed) return;
    pressed_ = pressed;
    dress();
}

void IconMenu::onUIState(int state) {
    // A part without a page counts as locked whatever its state says, so a tap can't ask the
    // detail layer for a page that it doesn't have.
    locked_ =
        state == GameContentStateController::Locked || !DetailLayerController::hasPage(category_);
    dress();
    // Leaves before the test for New, so that a locked part raises no dot, neither here nor on the
    // corner button.
    if (locked_) return badge_->hide();
    if (state != GameContentStateController::New) return;
    badge_->show();
    // The news is also set under the corner button's id, so that it can be seen while the bar is
    // down.
    for (const int key : {tag(), content_id::kBottomMenu})
        NoticeUIManager::getInstance()->setNotice(NoticeUIManager::kState, key, 1);
}

void IconMenu::onNotice(Notice::State state) {
    badge_->setVisible(Notice::isNews(state) && !locked_);
}

void IconMenu::tap() {
    GameContentStateController* const contents = GameContentStateController::getInstance();
    // The second test reads locked_ afresh: if askFor has led to onUIState and the lock is gone,
    // this same tap goes on to open the page. Otherwise the player is told what is missing, or a
    // general text if there is no message for this part.
    if (locked_) contents->askFor(tag());
    if (locked_) {
        const std::string where = contents->getContentLockedMessage(tag());
        if (where.empty()) return say("ui_0109_01");
        return SimpleNotification::getInstance()->showNoti(where);
    }
    AudioManager::getInstance()->playSe("SE.UI.Button.Push");
    DetailLayerController::getInstance()->show(category_);
    NoticeUIManager::getInstance()->confirmNotice(name());
}

// --- the bar ---

class BtnSideMenu::Bar : public Screen {
public:
    static Bar* create() { return engine::create<Bar>(); }
    bool init() override { return Screen::init() && load("res/dev/csb/menu/container_menu.csb"); }
    using Screen::part;

    // Clears the layout's scroll view and sets the icons side by side. x is the left edge of the
    // next icon and ends as the width of all, which is how far the view can scroll. With buttons
    // 100 wide the middles lie at 50, 150 and so on to 450, and the inner width is 500.
    std::array<IconMenu*, 5> addIcons() {
        std::array<IconMenu*, 5> icons{};
        auto* view = part<engine::ScrollView>("scrollview");
        view->removeAllChildren();
        float x = 0;
        for (std::size_t i = 0; i < icons.size(); ++i) {
            const Part& row = kParts[i];
            icons[i] = IconMenu::create(row.category, row.content, row.name, row.icon);
            const engine::Size size = icons[i]->buttonSize();
            icons[i]->setPosition(x + size.width / 2, size.height / 2);
            view->addChild(icons[i]);
            x += size.width;
        }
        view->setInnerSize({x, view->size().height});
        return icons;
    }
    float height() { return part("layout")->size().height; }
};

bool BtnSideMenu::init() {
    if (!NoticeDelegate::init()) return false;
    setName("notice.bottom.menu");
    setTag(content_id::kBottomMenu);
    return true;
}

void BtnSideMenu::onEnter() {
    NoticeDelegate::onEnter();
    NoticeUIManager::getInstance()->addNoticeUI(this);
    // The children and the event handlers are made on the first entry only. A later one just
    // registers for notices again; without this return each event would be heard twice.
    if (button_) return;
    const engine::Size size = SceneHudManager::getInstance()->getPlayGameHudSize();
    button_ = engine::Button::create("res/dev/ui/common/base/img/img_btn_skill_bg.png", "", "",
                                     engine::PictureKind::Frame);
    auto* bag = engine::Sprite::createWithFrame("res/dev/ui/common/button/img/img_btn_menu.png");
    bag->setPosition(middleOf(button_));
    button_->addChild(bag);
    // Anchored at its own lower right corner, so that kCorner is the gap to both edges whatever
    // the picture's size.
    button_->setAnchor({1, 0});
    button_->setPosition(size.width - kCorner, kCorner);
    addChild(button_, 0, "btn_menu");
    badge_ = NoticeUI::addTo(button_);

    bar_ = Bar::create();
    auto* panel = bar_->part<engine::Widget>("layout");
    // The panel keeps touches that fall between the icons from reaching what lies under the bar.
    panel->setTakesTouches(true);
    panel->setSwallowsTouches(true);
    icons_ = bar_->addIcons();
    // The same place to which setOpen(false) slides it, since the bar starts closed.
    bar_->setPosition(0, -bar_->height() - kBelow);
    addChild(bar_);
    engine::Node* const close = bar_->part("btn_close");
    if (auto* arrow = SpineManager::getInstance()->addAnimation(
            close, "res/local/spine/ui/btn_arrow_scrolldown/", "arrow_scrolldown_idle", true))
        arrow->setPosition(middleOf(close));

    // Both answer as soon as the finger is there.
    const auto onPress = [this](engine::Widget* widget, bool isOpen, const events::Plain* event) {
        widget->setTakesTouches(true);
        // A touch counts only if the bar is in the state the button is meant for, is not sliding,
        // and no tutorial is running. The handler keeps the pointer to the event, so the event
        // must live as long as the widget.
        widget->setTouchHandler([=, this](engine::Widget*, engine::TouchPhase phase) {
            if (phase != engine::TouchPhase::Began || open_ != isOpen || moving_ || isLesson())
                return;
            events::post(*event);
            AudioManager::getInstance()->playSe("SE.UI.Button.Push");
        });
    };
    onPress(button_, false, &events::swipeScreen);
    onPress(bar_->part<engine::Widget>("btn_close"), true, &events::hideMenu);
    events::hear(events::swipeScreen, this, [this] {
        if (!moving_) setOpen(!open_);
    });
    events::hear(events::hideMenu, this, [this] {
        if (open_) setOpen(false);
    });
    // Without a map or the category in it nothing happens, not even the bar opens. If the bar is
    // already up, only the page changes.
    events::hear(events::showMenuOpen, this, [this](const engine::ValueMap* wanted) {
        if (!wanted || !wanted->count("menu.category")) return;
        if (!open_) setOpen(true);
        DetailLayerController::getInstance()->show(
            static_cast<MenuCategory>(wanted->at("menu.category").asInt()));
    });
    events::hear(events::openPrevMenu, this, [this] { reopenDungeons(); });
    events::hear(events::detailChanged, this, [this] { showPressed(); });
    events::hear(events::detailClosed, this, [this] { showPressed(); });
}

void BtnSideMenu::onExit() {
    if (GameController::getInstance()->isClosing()) return;
    NoticeUIManager::getInstance()->removeNoticeUI(this);
    NoticeDelegate::onExit();
}

void BtnSideMenu::onNotice(Notice::State state) {
    // onEnter registers for notices before it makes the badge, so there may be none yet.
    if (badge_) badge_->setVisible(Notice::isNews(state));
}

// The dungeons' list opens the page that the player had left.
void BtnSideMenu::reopenDungeons() {
    // The remembered door is only tested here, not cleared, so the page that opens can still read
    // it.
    if (!SideMenuController::getInstance()->getPrevCategory()) return;
    if (!DetailLayerController::hasPage(MenuCategory::Dungeon)) return;
    if (!open_) setOpen(true);
    DetailLayerController::getInstance()->turnTo(MenuCategory::Dungeon);
    // No icon was tapped, so the dungeons' news is confirmed here, by content id instead of by
    // name.
    NoticeUIManager::getInstance()->confirmNotice(content_id::kDungeonMenu);
}

void BtnSideMenu::showPressed() {
    // With no page open the category is None, which no icon has, so all are released. Only then,
    // and with the bar up, does the close button show.
    const MenuCategory shown = DetailLayerController::getInstance()->category();
    for (IconMenu* icon : icons_) icon->setPressed(icon->category() == shown);
    bar_->part("btn_close")->setVisible(open_ && shown == MenuCategory::None);
}

void BtnSideMenu::setOpen(bool open) {
    // The page goes down together with the bar.
    if (!open) DetailLayerController::getInstance()->close();
    open_ = open;
    // Until the bar has arrived, swipes and both buttons are ignored.
    moving_ = true;
    const float width = SceneHudManager::getInstance()->getPlayGameHudSize().width;
    // The button and the bar trade places. With a button 120 high and a bar 200 high, opening
    // sends the button from 40 to -160 and the bar from -350 to 0.
    const float buttonY = open ? -button_->size().height - kCorner : kCorner;
    const float barY = open ? 0 : -bar_->height() - kBelow;
    button_->runAction(actions::easeBackIn(actions::moveTo(kSlide, {width - kCorner, buttonY})));
    // Both slides take kSlide, so the end of the bar's frees the button, too.
    bar_->runAction(actions::sequence({actions::easeBackIn(actions::moveTo(kSlide, {0, barY})),
                                       actions::call([this] { moving_ = false; })}));
    // The heroes' cards make room, whoever has opened the menu.
    InGameHeroUIController* const heroes = InGameHeroUIController::getInstance();
    open ? heroes->hideUI() : heroes->showUI();
    // The words above the button would lie under the bar's own.
    if (engine::Node* account =
            SceneHudManager::getInstance()->getScreen()->childByName(node_name::kSignedLogin))
        account->setVisible(!open);
    NoticeUIManager::getInstance()->confirmNotice(this);
    if (open) AudioManager::getInstance()->playSe("SE.UI.Menu.ShowUp");
    // Comes last, since the close button depends on the new open_ and on whether a page is left.
    showPressed();
}
