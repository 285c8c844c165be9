/*
 * Opens the menu's pages in a single frame over the paused battle. Each category has a maker
 * registered through addPage, and show creates the frame if there is none, then lets it replace
 * its page. Closing goes through the removeUi event, and the controller forgets the frame when
 * that leaves the scene. A content can cover the page for a while; the page is merely hidden and
 * is reloaded when it returns.
 */
#include "screens/menu/DetailLayer.h"

#include <map>

#include "app/Events.h"
#include "app/GameController.h"
#include "engine/actions/Action.h"
#include "engine/base/Text.h"
#include "engine/draw/Sprite.h"
#include "platform/LogManager.h"
#include "ui/SceneHudManager.h"

namespace actions = engine::actions;

namespace {

// Both tables are indexed by category, so a category that gets a page needs an entry in each, in
// the order of the enum.
constexpr const char* kIcons[] = {"hero", "party", "dungeon", "product", "setting"};
// What the analytics are told; 0 = nothing.
constexpr int kContents[] = {content_id::kHeroMenu, content_id::kPartyMenu, 0,
                             content_id::kProductionMenu, 0};

// A static inside the function exists from its first use, so pages can be registered while other
// globals are still being set up.
std::map<MenuCategory, DetailLayerController::PageMaker>& makers() {
    static std::map<MenuCategory, DetailLayerController::PageMaker> all;
    return all;
}

}  // namespace

void DetailLayerController::addPage(MenuCategory category, PageMaker maker) {
    // A second maker for the same category replaces the first.
    makers()[category] = std::move(maker);
}

bool DetailLayerController::hasPage(MenuCategory category) {
    return makers().count(category) > 0;
}

MenuCategory DetailLayerController::category() const {
    return layer_ ? layer_->category() : MenuCategory::None;
}

void DetailLayerController::show(MenuCategory category) {
    // Asking for the open category closes it, so one button can both open and close. With nothing
    // open, close does nothing.
    if (category == MenuCategory::Close || category == this->category()) return close();
    // open calls the maker unchecked, and an empty one would throw, so unknown categories must
    // stop here.
    if (!hasPage(category)) return;
    if (!layer_) {
        auto* layer = ContainerDetailLayer::create();
        layer->setName("ContainerDetailLayer");
        layer_ = layer;
        SceneHudManager::getInstance()->addChild(layer, SceneHudManager::DetailMenu);
    }
    layer_->open(category);
    events::post(events::detailChanged);
}

void DetailLayerController::turnTo(MenuCategory category) {
    if (category != this->category()) show(category);
}

void DetailLayerController::close() {
    // layer_ stays set until the frame's onExit, so isOpen is still true right after this call if
    // the removal comes later.
    if (layer_) events::post(events::removeUi, static_cast<engine::Node*>(layer_.get()));
}

void DetailLayerController::addDetailContent(DetailContent* content) {
    if (layer_) layer_->addContent(content);
}

void DetailLayerController::removeDetailContent() {
    if (layer_) layer_->removeContent();
}

bool ContainerDetailLayer::init() {
    if (!Screen::init() || !load("res/dev/csb/menu/container_menu_detail.csb")) return false;
    auto* root = part<engine::Widget>("root");
    root->setTakesTouches(true);
    root->setSwallowsTouches(true);
    return true;
}

void ContainerDetailLayer::onEnter() {
    Screen::onEnter();
    GameController::getInstance()->pause();
    events::post(events::addUi, static_cast<engine::Node*>(this));
}

void ContainerDetailLayer::onExit() {
    // When the whole game is closing, none of what follows is done, neither resuming nor telling
    // others.
    if (GameController::getInstance()->isClosing()) return;
    Screen::onExit();
    // Cleared before the event below, so that whoever hears it finds the menu closed and the game
    // resumed.
    DetailLayerController::getInstance()->layer_ = {};
    GameController::getInstance()->resume();
    events::post(events::detailClosed);
}

// The page hides the battle, which needn't be painted then.
void ContainerDetailLayer::draw(engine::Canvas& canvas, const engine::Transform&) {
    // Measured where the root stands now, so the covered area moves along with the drop.
    const engine::Node* const root = part("root");
    canvas.cover({root->toWorldSpace({}), root->size()});
}

void ContainerDetailLayer::open(MenuCategory category) {
    // A content belongs to the page it covered, so both go when the category changes.
    for (auto* old : {&page_, &content_}) {
        if (*old) (*old)->removeFromParent();
        *old = {};
    }
    category_ = category;
    const int index = static_cast<int>(category);
    part<engine::Sprite>("icon_title")
        ->setFrame(engine::format("res/dev/ui/common/icon/img/icon_menu_%s_02.png", kIcons[index]));
    DetailContent* const page = makers()[category]();
    page_ = page;
    place(page);
    dropIn();
    if (const int content = kContents[index])
        LogManager::getInstance()->sendLog(static_cast<int>(AnalyticsKind::ViewContent), content,
                                           content);
}

void ContainerDetailLayer::place(DetailContent* content) {
    engine::Node* const room = part("container_detail");
    content->setIgnoresAnchor(true);
    content->setPosition(0, room->size().height);
    room->addChild(content);
}

void ContainerDetailLayer::dropIn() {
    engine::Node* const root = part("root");
    // A drop still under way would pull against the new one. The root starts its own height away,
    // swings past to -50 and 20, and rests at 0 after 0.2 seconds.
    root->stopAllActions();
    root->setPosition(0, root->size().height);
    root->runAction(
        actions::sequence({actions::moveTo(0.1f, {0, -50}), actions::moveTo(0.05f, {0, 20}),
                           actions::moveTo(0.05f, {0, 0})}));
}

void ContainerDetailLayer::addContent(DetailContent* content) {
    // Contents don't stack: a new one takes the place of the last, and removing it leads straight
    // back to the page.
    if (content_) content_->removeFromParent();
    content_ = content;
    place(content);
    if (page_) page_->setVisible(false);
}

void ContainerDetailLayer::removeContent() {
    if (content_) content_->removeFromParent();
    content_ = {};
    if (!page_) return;
    // Reloaded while still hidden, so that its old state doesn't show.
    page_->reloadUI();
    page_->setVisible(true);
}
