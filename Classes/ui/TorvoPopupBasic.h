#pragma once

#include "engine/ui/Widgets.h"
#include "ui/TorvoPopup.h"

class TorvoButton;

// The message popup: a title, a text or two, a close button, and up to two buttons. Unless a
// handler says otherwise, each of them closes it.
class TorvoPopupBasic : public TorvoPopup {
public:
    enum TextType { Body = 0, Second = 1 };
    enum UIPopupState { NoButton = 0, OneButton = 1, TwoButtons = 2 };
    enum PopupButton { Confirm = 0, Cancel = 1, ConfirmDisabled = 2, Close = 3 };

    static TorvoPopupBasic* create() { return engine::create<TorvoPopupBasic>(); }

    // An empty path takes the default message layout.
    engine::Node* createPopup(const std::string& file, engine::Node* parent, int z) override;
    engine::Node* createPopupToScene(const std::string& file, int z) override;
    void setPopupContentSize(engine::Size size) override;

    void setTitle(const std::string& text);
    // The dialog grows when the texts need more room than it has.
    virtual void setString(const std::string& text, int type);
    void setFontSize(int size, int type);
    virtual void setUIState(int state);

    TorvoButton* getButton(int button) const;
    void addTouchEventListener(int button, engine::Widget::TouchHandler handler);
    void setButtonIcon(int button, const std::string& icon);
    void setButtonString(int button, const std::string& text);
    void setButtonData(int button, const std::string& icon, const std::string& text);
    void setButtonEnabled(int button, bool enabled);
    void setButtonLoadTexture(int button, const std::string& frame);
    void setButtonTextAnchor(int button, engine::Vec2 anchor);

private:
    engine::Node* setup(engine::Node* layout);
    void centerBackground();
    engine::Node* frame() const;  // "bg_3"

    engine::Text* title_ = nullptr;
    engine::TextField* body_ = nullptr;
    engine::Text* second_ = nullptr;
    engine::Widget* close_ = nullptr;
    engine::Widget* confirmSlot_ = nullptr;
    engine::Widget* cancelSlot_ = nullptr;
    TorvoButton* confirm_ = nullptr;
    TorvoButton* cancel_ = nullptr;
};

// Asks whether the player wants to pay so many rubies; a touch beside it means no.
void askForRubies(const std::string& title, const std::string& question, int price,
                  std::function<void()> yes);
