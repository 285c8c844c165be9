/*
 * Shows a text to agree to in a popup the size of the window. The layout is loaded in init(), but
 * the title, the scroll view and the buttons are found or made in onEnter(). An owner has to bring
 * the popup into a running scene before giving it a title, lines or actions: until then those
 * calls find null members and do nothing.
 */
#include "ui/PopupService.h"

#include "app/AtlasComponent.h"
#include "app/AudioManager.h"
#include "app/Events.h"
#include "engine/app/Director.h"
#include "engine/base/Text.h"
#include "ui/Labels.h"
#include "ui/TorvoButton.h"

bool PopupService::init() {
    if (!TorvoPopup::init()) return false;
    if (!createPopup("res/dev/csb/popup/service/popup_service.csb", this, 0)) return false;
    setPopupContentSize(engine::Director::instance().windowSize());
    return true;
}

void PopupService::onEnter() {
    TorvoPopup::onEnter();
    setComponent();
    setupUI();
}

void PopupService::setComponent() {
    events::post(events::showIndicatorLoading);
    // Loaded before setupUI(), which sets the check icon from a frame and asks for its size.
    atlas()->addAtlas("res/dev/ui/common/sheet_common_icon.plist");
    events::post(events::closeLoading);
}

void PopupService::setupUI() {
    title_ = layout_->find<engine::Text>("label_title");
    value_ = layout_->find<engine::Text>("label_value");
    scrollView_ = layout_->find<engine::ScrollView>("scrollview");
    if (title_) title_->setFont(languageFont());
    if (scrollView_) scrollView_->setShowsBar(false);
    engine::Node* frame = layout_->find("bg_popup");
    if (frame && area_) frame->setPosition(middleOf(area_));

    const auto addButton = [&](const char* slot, const char* text) -> TorvoButton* {
        engine::Node* place = layout_->find(slot);
        if (!place) return nullptr;
        auto* button = TorvoButton::create();
        button->setFontSize(26);
        button->setStrValue(directText(text));
        place->addChild(button);
        return button;
    };
    agree_ = addButton("btn_ok", "ui_0000_03");
    if (agree_) {
        constexpr char kCheck[] = "res/dev/ui/common/icon/img/icon_check.png";
        agree_->setIcon(kCheck, frameSize(kCheck));
    }
    cancel_ = addButton("btn_cancel", "ui_0069");
    if (cancel_) {
        cancel_->showAsSecond();
        cancel_->setTextMiddle();
        cancel_->getText()->setPlaceFraction({0.5f, 0.54f});
    }
}

void PopupService::setPopupTitle(const std::string& title) {
    if (title_) title_->setText(title);
}

void PopupService::setPopupValue(int first, int end) {
    constexpr int kWidth = 450, kLine = 35;
    if (value_) {
        value_->setText("");
        value_->setPlaceFraction({0, 1});
    }
    if (!scrollView_) return;
    const FinderLocaleManager texts;
    const LocaleTexts& terms = texts.getFile("data/%s_terms.json");
    const auto textOf = [&](int line) {
        return texts.findString(terms, engine::format("terms_%04d", line));
    };
    // There is room for more lines than a text has: the page ends with its last one.
    while (end > first && textOf(end - 1).empty()) --end;
    scrollView_->setInnerSize({kWidth, static_cast<float>(kLine * (end - first))});
    // Read back, so that the rows hang from the top of the size the view really has.
    const engine::Size inner = scrollView_->innerSize();
    for (int line = first; line < end; ++line) {
        auto* text = engine::Text::create(textOf(line), languageFont(), 28);
        text->setAnchor({0.5f, 1});
        scrollView_->addChild(text);
        // The anchor is the top of the row: in a height of 1400 the first line hangs at 1400 and
        // the fortieth at 35.
        text->setPosition(
            {inner.width / 2, inner.height - static_cast<float>(kLine * (line - first))});
    }
}

void PopupService::setEvent(TorvoButton* button, std::function<void()> call) {
    if (!button) return;
    // The sound plays even when the action is empty; closing the popup is left to the action.
    button->addTouchEventListener(onEnded([call = std::move(call)] {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
        if (call) call();
    }));
}
