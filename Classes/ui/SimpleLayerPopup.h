#pragma once

#include <vector>

#include "engine/ui/ScrollView.h"
#include "ui/TorvoPopup.h"

class BasicButton;

// The base of the item popups: a main title and icon, a content part with a title, a tip and a list
// that scrolls, and up to three buttons. While its subclass fills it, the loading indicator covers
// the screen; `showPopup` ends the wait.
class SimpleLayerPopup : public TorvoPopup {
public:
    enum BtnSelect { Left = 0, Middle = 1, Right = 2 };
    enum BtnState { Normal = 0, Pressed = 1, Disabled = 2, All = 3 };
    // Where a text stands in its parent; anything else leaves it.
    enum UIPoint { AtMiddle = 1, AtTop = 2, AtBottom = 3, AtLeft = 4, AtRight = 5 };

    static SimpleLayerPopup* create() { return engine::create<SimpleLayerPopup>(); }
    bool init() override;
    void onEnter() override;

    void showPopup();
    virtual void reloadUI() {}

    void setMainTitle(const std::string& text, int point);
    void setMainIcon(const std::string& frame);
    void setContentTitle(const std::string& text);
    void setContentTip(const std::string& text);
    void setScrollInnerSize(engine::Size size);
    void addScrollItem(engine::Node* node, engine::Vec2 anchor, engine::Vec2 position);
    void removeScrollItems();
    BasicButton* getBtn(int button) const;
    void addButtonEvent(int button, engine::Widget::TouchHandler handler);
    void setButtonTexture(int button, const std::string& frame, int state);
    void setButtonTextFont(int button, const std::string& font);
    void setButtonString(int button, const std::string& text, int point);
    void setUIPoint(engine::Node* node, int point);

protected:
    virtual void setup();
    void setupUI();

    engine::Node* main_ = nullptr;
    engine::Sprite* mainIcon_ = nullptr;
    engine::Text* mainTitle_ = nullptr;
    engine::Node* contentBackground_ = nullptr;
    engine::Node* line_ = nullptr;
    engine::Text* contentTitle_ = nullptr;
    engine::Text* tip_ = nullptr;
    engine::Node* content_ = nullptr;
    engine::ScrollView* scrollView_ = nullptr;
    BasicButton* buttons_[3] = {};
    std::vector<engine::Node*> items_;  // children of the scroll view
};
