/*
 * Replaces the layout's tab buttons with ones that can be locked and carry a red dot, and shows
 * the content of one tab at a time. setTabs has to run first, since openTab, showNotices and the
 * tip all reach into tabs_. A tap on an unlocked tab leads to openTab, which drops the old
 * content, makes the new one, confirms the tab's news and then tells the page through tabOpened.
 */
#include "screens/menu/TabbedContent.h"

#include "app/AudioManager.h"
#include "engine/base/Text.h"
#include "notices/NoticeUI.h"
#include "notices/NoticeUIManager.h"
#include "tables/GameContentData.h"
#include "ui/ContainerTip.h"
#include "ui/Labels.h"
#include "ui/SubMenuTabButton.h"

using engine::PictureKind;

void TabbedContent::setTabs(std::vector<Tab> tabs) {
    for (Tab& tab : tabs) tabs_.push_back({std::move(tab)});
    for (int i = 0; i < static_cast<int>(tabs_.size()); ++i) addTab(i);
    onTap(
        "btn_tip",
        [this] {
            ContainerTip::open()->setText(
                directText(tabs_[static_cast<std::size_t>(opened_)].tab.tip), part("btn_tip"));
        },
        "SE.UI.Menu.ShowUp");
    onTap(
        "btn_back", [this] { leave(); }, "SE.UI.Button.Push02");
}

// Takes the place, the name and the pictures of the layout's button.
void TabbedContent::addTab(int index) {
    Shown& shown = tabs_[static_cast<std::size_t>(index)];
    const int id = shown.tab.id;
    auto* const source = part<engine::Button>(shown.tab.place);
    GameContentStateController* const contents = GameContentStateController::getInstance();
    auto* const button = SubMenuTabButton::create();
    shown.button = button;
    button->setTag(id);
    button->setPosition(source->position());
    button->loadNormal(source->normalPicture(), PictureKind::Frame);
    button->loadPressed(source->pressedPicture(), PictureKind::Frame);
    button->loadDisabled(source->disabledPicture(), PictureKind::Frame);
    button->setButtonSize(source->size());
    button->addSpineAnimation("res/local/spine/ui/btn_tab/");
    button->enableLockedButton(contents->askFor(id));
    button->setLockedNoticeMessage(contents->getContentLockedMessage(id));
    button->setLockedIconRight();
    // The old button gives up its name, so that a search for the place finds the new one. It stays
    // in the tree, hidden.
    source->setName("");
    source->setVisible(false);
    source->parent()->addChild(button, 0, shown.tab.place);
    shown.badge = NoticeUI::addTo(button->getButton());
    button->addTouchEventListener(onEnded([this, button, index] {
        if (button->isLockedButton()) return;
        AudioManager::getInstance()->playSe("SE.UI.Button.Tab");
        button->playAnimation(0, "tab_press_1", false);
        openTab(index);
    }));
}

void TabbedContent::openTab(int tab) {
    opened_ = tab;
    for (int i = 0; i < static_cast<int>(tabs_.size()); ++i) {
        Shown& shown = tabs_[static_cast<std::size_t>(i)];
        // The open tab takes no touches, so a second tap doesn't build its content again. Its icon
        // has 2 filled in, the others 1: "_%02d.png" becomes "_02.png".
        shown.button->setTouchEnabled(i != tab);
        shown.button->setIcon(engine::fill(shown.tab.icon, i == tab ? 2 : 1), {1, 1});
        shown.button->uiResetPosition();
    }
    Shown& shown = tabs_[static_cast<std::size_t>(tab)];
    engine::Node* const room = part("content");
    room->removeAllChildren();
    // A tab without a maker leaves the room empty and content_ null.
    content_ = shown.tab.make ? shown.tab.make() : nullptr;
    if (content_) {
        content_->setIgnoresAnchor(true);
        // The content's origin goes to the room's upper edge, from which it hangs.
        content_->setPosition(0, room->size().height);
        room->addChild(content_);
    }
    NoticeUIManager::getInstance()->confirmNotice(noticeKey(shown.tab.id));
    shown.badge->hide();
    // Last, so that content() and openedTab() already give the new tab.
    tabOpened();
}

void TabbedContent::showNotices() {
    for (const Shown& shown : tabs_)
        shown.badge->setVisible(NoticeUIManager::getInstance()->getNotice(
                                    NoticeUIManager::kState, noticeKey(shown.tab.id)) == 1);
}
