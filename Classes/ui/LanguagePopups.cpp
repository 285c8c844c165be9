/*
 * Lets the player pick one language from a list and confirm it. A touched row only posts
 * `languageChange` with its type; the popup hears it, remembers the choice and marks all rows
 * anew, so one row at most is marked. The language itself changes when OK is pressed.
 * `changeLanguage`, a different event, tells the rest of the game after that.
 */
#include "ui/LanguagePopups.h"

#include "app/AudioManager.h"
#include "app/Events.h"
#include "engine/app/Director.h"
#include "engine/base/Text.h"
#include "ui/Labels.h"
#include "ui/PressButtons.h"

// --- LanguageCheckBox ---

void LanguageCheckBox::onEnter() {
    Node::onEnter();
    selected_ = false;
}

// The row needs its tag before this call, since `setup` reads the language from it.
// `setClickEvent` comes second because it uses the touch area that `setup` finds.
void LanguageCheckBox::setContainer(engine::Node* row) {
    row_ = row;
    setup();
    setClickEvent();
}

void LanguageCheckBox::setup() {
    area_ = row_->find<engine::Widget>("button_check");
    check_ = row_->find<engine::CheckBox>("check");
    label_ = row_->find<engine::Text>("txt_language");
    if (!label_) return;
    const int type = getType();
    // Each name is written in letters that the game's own font may lack.
    const bool hasGameFont = type == LanguageManager::English || type == LanguageManager::Korean ||
                             type == LanguageManager::Indonesian;
    label_->setFont(hasGameFont ? "res/dev/fonts/VevuzuVirFontTTF/VevuzuVir Black.ttf" : "");
    label_->setText(LanguageManager::getInstance()->getStrName(type));
}

void LanguageCheckBox::setClickEvent() {
    if (!area_) return;
    area_->setTouchHandler([this](engine::Widget*, engine::TouchPhase phase) {
        if (phase != engine::TouchPhase::Began || selected_) return;
        // Set before posting, so that another touch on this row posts nothing more.
        selected_ = true;
        events::post(events::languageChange, {{"Type", getType()}});
    });
}

void LanguageCheckBox::setSelectedCheckBox(bool selected) {
    if (!check_) return;
    // The chosen row stops taking touches: it can't be unticked, only replaced by choosing
    // another.
    selected_ = selected;
    check_->setSelected(selected);
    if (area_) area_->setTakesTouches(!selected);
}

int LanguageCheckBox::getType() const {
    return row_ ? row_->tag() : kNoRow;
}

// --- the list ---

bool LanguagePopupBase::init() {
    return TorvoPopup::init() &&
           createPopup("res/dev/csb/menu/option/content/language/popup_language.csb", this, 0) !=
               nullptr;
}

void LanguagePopupBase::setupUI() {
    if (auto* title = layout_->find<engine::Text>("label_title")) {
        title->setFont(languageFont());
        title->setText(directText("ui_0094"));
    }
    ok_ = ZoomActionButton::replace(layout_->find<engine::Button>("btn_ok"));
    if (ok_) {
        ok_->setPressedActionEnabled(false);
        ok_->setString(directText("ui_0036"));
    }
    // A language without a row in the layout is skipped, so the layout decides which ones are
    // offered. The tag ties each row to its language.
    for (int type = 0; type < LanguageManager::kCount; ++type) {
        engine::Node* row = layout_->find(engine::format("check_%d", type));
        if (!row) continue;
        row->setTag(type);
        auto* box = LanguageCheckBox::create();
        addChild(box);
        box->setContainer(row);
        checkBoxes_.push_back(box);
    }
}

void LanguagePopupBase::setEventListener() {
    events::hear(events::languageChange, this, [this](const engine::ValueMap* payload) {
        // An event without a type is dropped here, because `changeLanguage` takes null to mean the
        // current language and would undo the player's choice.
        if (payload && payload->contains("Type")) changeLanguage(payload);
    });
}

void LanguagePopupBase::changeLanguage(const engine::ValueMap* payload) {
    selected_ =
        payload ? payload->at("Type").asInt() : LanguageManager::getInstance()->getLanguage();
    for (LanguageCheckBox* box : checkBoxes_) box->setSelectedCheckBox(box->getType() == selected_);
}

void LanguagePopupBase::confirmWith(std::function<void()> then) {
    if (!ok_) return;
    ok_->addTouchEventListener(onEnded([this, then = std::move(then)] {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
        // The language is set before `then` runs, so that whatever follows already finds the new
        // one.
        LanguageManager::getInstance()->setLanguage(selected_);
        if (then) then();
    }));
}

void PopupLanguageFirst::onEnter() {
    TorvoPopup::onEnter();
    setPopupContentSize(engine::Director::instance().windowSize());
    if (area_) area_->setSize(DESIGN_SIZE);
    setupUI();
    setEventListener();
    // Marks the current language, which needs the rows from `setupUI`. OK without a touch
    // therefore keeps it.
    changeLanguage(nullptr);
    // Touching beside the popup doesn't close this one, unlike `PopupLanguage`.
    enabledScreenClose(false);
    show(InOut);
}

void PopupLanguage::onEnter() {
    TorvoPopup::onEnter();
    setupUI();
    setEventListener();
    confirmWith([this] {
        LanguageManager::getInstance()->sendServerChangeLanguage();
        events::post(events::changeLanguage);
        closePopup();
    });
    changeLanguage(nullptr);
    enabledScreenClose(true);
    show(InOut);
}
