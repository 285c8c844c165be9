#pragma once

#include <functional>
#include <string>
#include <utility>

#include "engine/skeleton/Skeleton.h"
#include "engine/ui/Widgets.h"
#include "ui/Screen.h"

class AtlasComponent;
class BasicButton;

// The base of every popup: a dimmed screen with a dialog on it, built from a layout file ("root" is
// the dim panel, "area" the dialog, "bg" its backdrop). It announces itself to the stack of popups,
// opens with an animation, and closes when the player taps beside the dialog, unless that is
// switched off.
class TorvoPopup : public Screen {
public:
    enum OnShowType : short { Normal = 0, Drop = 1, InOut = 2 };

    static TorvoPopup* create() { return engine::create<TorvoPopup>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;

    // At the design size, in the middle of the screen; with no parent, or itself, it is added
    // later. Null, and nothing added, without a layout.
    virtual engine::Node* createPopup(const std::string& file, engine::Node* parent, int z);
    // At the size of the HUD screen and on it; z 0 = among the popups.
    virtual engine::Node* createPopupToScene(const std::string& file, int z);
    virtual void setPopupContentSize(engine::Size size);

    // On the HUD screen, in its middle, above the menus.
    void open();
    void show(int type);
    void closePopup();
    void onExitEvent(std::function<void()> callback) { onExitEvent_ = std::move(callback); }
    void setPanelOpacity(float alpha);  // 0 to 1
    // Whether a tap beside the dialog closes it.
    void enabledScreenClose(bool enabled) { screenClose_ = enabled; }
    // True when the popup has answered the back key itself; else the key takes it away.
    virtual bool onBackKey() { return false; }

protected:
    // The battle waits as long as the popup is there, or until it lets go.
    void holdBattle(bool holds = true);

    // Plays its first animation once, and then rests in "idle". Null when it is missing.
    engine::Skeleton* addFigure(engine::Node* parent, const char* directory, const char* name,
                                engine::Vec2 place, const char* first);
    // The light that runs over a button worth pressing.
    void addShine(BasicButton* button);

    void showNormal();
    void showDrop();
    void showInOut();
    void addPopup();
    void setComponent();
    void setWidget();
    void setBackgroundTouchEvent();
    AtlasComponent* atlas() const;

    engine::Node* layout_ = nullptr;
    engine::Panel* root_ = nullptr;
    engine::Node* area_ = nullptr;
    engine::Widget* background_ = nullptr;

private:
    engine::Node* build(const std::string& file);

    bool closing_ = false;
    bool shown_ = false;
    bool screenClose_ = false;
    bool holdsBattle_ = false;
    std::function<void()> onExitEvent_;
};

// Makes a popup and opens it: openPopup<PopupCoupon>(), or with what its `create` asks for. Null
// when its layout is missing.
template <class Popup, class... Arguments>
Popup* openPopup(Arguments&&... arguments) {
    Popup* popup = Popup::create(std::forward<Arguments>(arguments)...);
    if (popup) popup->open();
    return popup;
}
