#pragma once

#include <functional>

#include "engine/ui/ScrollView.h"
#include "ui/TorvoPopup.h"

class TorvoButton;

// A long text to read and agree to: a title, lines that scroll, and two buttons whose actions the
// owner names. It does not close by itself.
class PopupService : public TorvoPopup {
public:
    static PopupService* create() { return engine::create<PopupService>(); }
    bool init() override;
    void onEnter() override;

    void setPopupTitle(const std::string& title);
    // The lines of the terms from `first` up to, not including, `end`.
    void setPopupValue(int first, int end);
    void setAgreeEvent(std::function<void()> call) { setEvent(agree_, std::move(call)); }
    void setCancelEvent(std::function<void()> call) { setEvent(cancel_, std::move(call)); }

private:
    void setComponent();
    void setupUI();
    void setEvent(TorvoButton* button, std::function<void()> call);

    engine::Text* title_ = nullptr;
    engine::Text* value_ = nullptr;
    engine::ScrollView* scrollView_ = nullptr;
    TorvoButton* agree_ = nullptr;
    TorvoButton* cancel_ = nullptr;
};
