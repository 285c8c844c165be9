/*
 * Fills the generic popup with message content: texts, a close widget and two buttons created in
 * code inside slots of the layout. Both create methods let the base class build the nodes and then
 * run setup, which finds the parts, empties the texts and gives the buttons a closing handler.
 * Later calls change those parts and skip the ones the layout lacks. Sizes flow one way: setString
 * may enlarge background_, and setUIState places the slots from the size it finds, so texts should
 * be set before the button state. askForRubies shows the whole sequence.
 */
#include "ui/TorvoPopupBasic.h"

#include "app/AudioManager.h"
#include "ui/Labels.h"
#include "ui/TorvoButton.h"

namespace {

constexpr char kDefaultLayout[] = "res/dev/csb/popup/layer_popup.csb";
}  // namespace

// The base class has already added the popup to its parent when setup runs, so the texts and
// buttons are still null during the base call. A null layout passes through setup unchanged.
engine::Node* TorvoPopupBasic::createPopup(const std::string& file, engine::Node* parent, int z) {
    return setup(TorvoPopup::createPopup(file.empty() ? kDefaultLayout : file, parent, z));
}

engine::Node* TorvoPopupBasic::createPopupToScene(const std::string& file, int z) {
    return setup(TorvoPopup::createPopupToScene(file.empty() ? kDefaultLayout : file, z));
}

engine::Node* TorvoPopupBasic::setup(engine::Node* layout) {
    if (!layout) return nullptr;
    centerBackground();
    title_ = layout->find<engine::Text>("label_title");
    body_ = layout->find<engine::TextField>("txtfield_body");
    second_ = layout->find<engine::Text>("label_value_2");
    close_ = layout->find<engine::Widget>("btn_close");
    confirmSlot_ = layout->find<engine::Widget>("btn_ok");
    cancelSlot_ = layout->find<engine::Widget>("btn_cancel");

    // Clears whatever text the layout file carries, so a popup that sets only some of its texts
    // shows nothing in the others.
    for (engine::Text* text : {title_, second_}) {
        if (!text) continue;
        text->setFont(languageFont());
        text->setText("");
    }
    if (body_) {
        body_->setFont(languageFont());
        body_->setText("");
        body_->setPlaceholder("");
        body_->setSizeFraction({0.9f, 0.9f});
    }

    // A missing slot gives a null button, which the setters check for through getButton. Slot and
    // button therefore exist together.
    const auto addButton = [](engine::Widget* slot, const char* icon,
                              const char* text) -> TorvoButton* {
        if (!slot) return nullptr;
        TorvoButton* button = TorvoButton::create();
        button->setIcon(std::string("res/dev/ui/common/icon/img/") + icon, engine::Size::ZERO);
        button->setStrValue(directText(text));
        button->setFontSize(26);
        slot->addChild(button);
        return button;
    };
    confirm_ = addButton(confirmSlot_, "icon_check.png", "ui_0036");
    cancel_ = addButton(cancelSlot_, "icon_x.png", "ui_0037");
    if (cancel_) cancel_->showAsSecond();

    const auto closes = onEnded([this] {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
        closePopup();
    });
    // Each button gets its own copy of the handler. ConfirmDisabled is left out, so a touch on the
    // disabled confirm button has no action from here.
    for (int button : {Close, Confirm, Cancel}) addTouchEventListener(button, closes);
    return layout;
}

// The base class resizes area_ but leaves background_ alone, so this runs after setup and again
// after each change of content size.
void TorvoPopupBasic::centerBackground() {
    if (background_ && area_) background_->setPosition(middleOf(area_));
}

void TorvoPopupBasic::setPopupContentSize(engine::Size size) {
    TorvoPopup::setPopupContentSize(size);
    centerBackground();
}

// --- texts ---

void TorvoPopupBasic::setTitle(const std::string& text) {
    if (title_) title_->setText(text);
}

engine::Node* TorvoPopupBasic::frame() const {
    return layout_ ? layout_->find("bg_3") : nullptr;
}

// Whichever text is set, the room is worked out for both together, so the order of the two calls
// does not matter for what is measured.
void TorvoPopupBasic::setString(const std::string& text, int type) {
    if (type == Body && body_) body_->setText(text);
    if (type == Second && second_) second_->setText(text);

    auto* inner = dynamic_cast<engine::Widget*>(frame());
    if (!inner || !background_) return;
    // With a body text 300 high and a second label 40 high, 370 is needed. If the inner frame is
    // 250 high, the background grows by 120. A shorter text later does not shrink it again.
    const float needed =
        (body_ ? body_->textSize().height : 0) + (second_ ? second_->size().height : 0) + 30;
    const float more = needed - inner->size().height;
    if (more <= 0) return;
    background_->setSize({background_->size().width, background_->size().height + more});
    // The background now has a new height, so the title goes back to its top edge and the inner
    // frame is sized and placed again by fractions.
    if (auto* head = layout_->find<engine::Widget>("title")) head->setPlaceFraction({0.5f, 1.0f});
    inner->setSizeFraction({0.93f, 0.55f});
    inner->setPlaceFraction({0.5f, 0.54f});
}

// Does not measure the room again, so set the font size before setString if the dialog has to grow
// with it.
void TorvoPopupBasic::setFontSize(int size, int type) {
    if (type == Body && body_) body_->setFontSize(static_cast<float>(size));
    if (type == Second && second_) second_->setFontSize(static_cast<float>(size));
}

// --- buttons ---

void TorvoPopupBasic::setUIState(int state) {
    // setup creates confirm_ and cancel_ along with their slots, so checking the slots covers the
    // buttons too.
    if (!background_ || !confirmSlot_ || !cancelSlot_) return;
    const engine::Size box = background_->size();
    switch (state) {
        case NoButton:
            confirm_->setVisibleButton(false);
            cancel_->setVisibleButton(false);
            // With the buttons gone, the inner frame takes over their room, up to 80 percent of
            // the height.
            if (auto* inner = dynamic_cast<engine::Widget*>(frame())) {
                inner->setSizeFraction({0.96f, 0.8f});
                inner->setPlaceFraction({0.5f, 0.42f});
            }
            if (body_) body_->setSizeFraction({0.9f, 0.9f});
            break;
        case OneButton:
            // The slot's x is the left edge of the button, so half of the spare width centers it:
            // a button 200 wide in a box 600 wide starts at 200.
            confirmSlot_->setPosition(
                {(box.width - confirm_->getButtonSize().width) * 0.5f, box.height * 0.235f});
            confirmSlot_->setVisible(true);
            cancelSlot_->setVisible(false);
            break;
        case TwoButtons:
            // Cancel goes left and confirm right: in a box 600 wide they start at 48 and 318.
            // These are fixed positions, so call this again if the background grows afterwards.
            confirmSlot_->setPosition({box.width * 0.53f, box.height * 0.235f});
            cancelSlot_->setPosition({box.width * 0.08f, box.height * 0.235f});
            confirmSlot_->setVisible(true);
            cancelSlot_->setVisible(true);
            break;
    }
}

// Confirm and ConfirmDisabled are two states of one button. Close gives null because close_ is a
// plain widget, which addTouchEventListener handles by itself.
TorvoButton* TorvoPopupBasic::getButton(int button) const {
    if (button == Confirm || button == ConfirmDisabled) return confirm_;
    return button == Cancel ? cancel_ : nullptr;
}

void TorvoPopupBasic::addTouchEventListener(int button, engine::Widget::TouchHandler handler) {
    if (button == Close) {
        if (close_) close_->setTouchHandler(std::move(handler));
    } else if (TorvoButton* found = getButton(button)) {
        found->addTouchEventListener(std::move(handler), button == ConfirmDisabled);
    }
}

void TorvoPopupBasic::setButtonIcon(int button, const std::string& icon) {
    if (TorvoButton* found = getButton(button)) found->setIcon(icon, frameSize(icon));
}

void TorvoPopupBasic::setButtonString(int button, const std::string& text) {
    if (TorvoButton* found = getButton(button)) found->setStrValue(text);
}

void TorvoPopupBasic::setButtonData(int button, const std::string& icon, const std::string& text) {
    setButtonIcon(button, icon);
    setButtonString(button, text);
}

void TorvoPopupBasic::setButtonEnabled(int button, bool enabled) {
    // ConfirmDisabled turns the meaning round: enabling the disabled state switches the confirm
    // button off.
    if (TorvoButton* found = getButton(button))
        found->setEnabledButton(button == ConfirmDisabled ? !enabled : enabled);
}

void TorvoPopupBasic::setButtonLoadTexture(int button, const std::string& frame) {
    if (TorvoButton* found = getButton(button)) found->loadTexture(frame);
}

void TorvoPopupBasic::setButtonTextAnchor(int button, engine::Vec2 anchor) {
    TorvoButton* found = getButton(button);
    // Only the exact middle is supported; another anchor leaves the button as it was. Centering
    // also swaps the icon for the blank frame, so the text stands alone.
    if (!found || anchor != engine::Vec2{0.5f, 0.5f}) return;
    found->setTextMiddle();
    found->setTextHorizontalAlign(engine::AlignX::Center);
    found->setTextVerticalAlign(engine::AlignY::Center);
    found->setIcon(kBlankFrame, frameSize(kBlankFrame));
}

void askForRubies(const std::string& title, const std::string& question, int price,
                  std::function<void()> yes) {
    auto* const popup = TorvoPopupBasic::create();
    // Without a layout the question is not shown and yes is not called.
    if (!popup->createPopupToScene("", 0)) return;
    popup->setTitle(title);
    popup->setString(question, TorvoPopupBasic::Body);
    popup->setButtonData(TorvoPopupBasic::Confirm, "res/dev/ui/common/icon/img/icon_ruby.png",
                         std::to_string(price));
    popup->enabledScreenClose(true);
    popup->show(TorvoPopup::InOut);
    // Replaces the closing handler of the confirm button only; cancel and close keep theirs and
    // end without calling yes. The price is just the button's label here, so the paying is up to
    // yes.
    popup->addTouchEventListener(TorvoPopupBasic::Confirm,
                                 onEnded([popup, yes = std::move(yes), isPaid = false]() mutable {
                                     // The popup may still take touches until its removal has been
                                     // handled. The flag lives in the handler, hence mutable, and
                                     // lets yes run once however often the button is touched.
                                     if (std::exchange(isPaid, true)) return;
                                     AudioManager::getInstance()->playSe("SE.UI.Button.Push");
                                     popup->closePopup();
                                     yes();
                                 }));
}
