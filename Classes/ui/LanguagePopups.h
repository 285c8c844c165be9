#pragma once

#include <functional>
#include <vector>

#include "engine/base/Value.h"
#include "engine/ui/Widgets.h"
#include "ui/TorvoPopup.h"

class ZoomActionButton;

// One language's row in a popup: touching it asks for that language ("language.change").
class LanguageCheckBox : public engine::Node {
public:
    static constexpr int kNoRow = 999999;

    static LanguageCheckBox* create() { return engine::create<LanguageCheckBox>(); }
    void onEnter() override;
    void setContainer(engine::Node* row);
    void setSelectedCheckBox(bool selected);  // a selected row takes no touches
    int getType() const;                      // the row's tag

private:
    void setup();
    void setClickEvent();

    bool selected_ = false;
    engine::Node* row_ = nullptr;
    engine::Widget* area_ = nullptr;
    engine::CheckBox* check_ = nullptr;
    engine::Text* label_ = nullptr;
};

// The list of languages that both popups show. Only OK applies the marked one.
class LanguagePopupBase : public TorvoPopup {
public:
    bool init() override;

protected:
    void setupUI();
    void setEventListener();
    void changeLanguage(const engine::ValueMap* payload);
    void confirmWith(std::function<void()> then);

    int selected_ = 0;
    std::vector<LanguageCheckBox*> checkBoxes_;
    ZoomActionButton* ok_ = nullptr;
};

// At the first start: cannot be dismissed, and hands back to the login scene.
class PopupLanguageFirst : public LanguagePopupBase {
public:
    static PopupLanguageFirst* create() { return engine::create<PopupLanguageFirst>(); }
    void onEnter() override;
    void setButtonEvent(std::function<void()> then) { confirmWith(std::move(then)); }
};

// From the options: switches at once, tells the server, and every text on the screen follows.
class PopupLanguage : public LanguagePopupBase {
public:
    static PopupLanguage* create() { return engine::create<PopupLanguage>(); }
    void onEnter() override;
};
