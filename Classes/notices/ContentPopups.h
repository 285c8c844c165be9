#pragma once

#include "data/Records.h"
#include "ui/PausingPopup.h"

// What a side notice opens: a part of the game with its icon before turning rays, its name, and a
// word about it. Both kinds are opened with their row: openPopup<PopupContentNotice>(content).
class PopupContent : public PausingPopup {
public:
    using PausingPopup::init;
    bool init(const DB::TGameContentData& content);

protected:
    void fill() override;
    void languageChanged() override;
    engine::Sprite* icon() const { return icon_; }

private:
    DB::TGameContentData content_;
    engine::Sprite* icon_ = nullptr;
    engine::Text *title_ = nullptr, *text_ = nullptr;
};

// Something has opened: the lock on its icon breaks, and then the button comes.
class PopupContentNotice : public PopupContent {
public:
    static PopupContentNotice* create(const DB::TGameContentData& content) {
        return engine::create<PopupContentNotice>(content);
    }

protected:
    void fill() override;
};

// Asks for a word in the store. Who has gone there finds the popup closed when he comes back.
class PopupContentReview : public PopupContent {
public:
    static PopupContentReview* create(const DB::TGameContentData& content) {
        return engine::create<PopupContentReview>(content);
    }

protected:
    void fill() override;

private:
    void showReview();

    bool wasShown_ = false;  // the store's page
};
