#pragma once

#include "tables/UserMessageData.h"
#include "ui/TorvoPopup.h"

// A letter in the list: what it is about and how old it is; grey once its goods are taken.
class Letter : public engine::Panel {
public:
    using Mail = DB::UserMessageData::Letter;

    static Letter* create(const Mail& mail) { return engine::create<Letter>(mail); }
    using Panel::init;
    bool init(const Mail& mail);

    const Mail& mail() const { return mail_; }
    void setLetterColor(bool received);

private:
    Mail mail_;
    engine::Widget* background_ = nullptr;  // child
};

// The player's letters, page after page as he scrolls down. A tap opens one; the letter tells when
// its goods are taken or it is gone. The battle waits meanwhile.
class LetterBox : public TorvoPopup {
public:
    static LetterBox* create() { return engine::create<LetterBox>(); }
    bool init() override;
    void onEnter() override;

    // Called by the open letter.
    void updateLetterBox(const Letter::Mail& letter);
    void deleteLetter(int64_t id);

protected:
    void fill() override;
    void languageChanged() override { onLoadLetterList(); }

private:
    void loadLetterList();
    void loadNextPageList();
    void loadMovedUp();
    void onLoadLetterList();
    void touchScrollEvent(engine::ScrollView::Event event);
    void openLetterPopup(int row);
    void openPopupAllClose();
    void deleteAllLetter();
    Letter* getSelectedLetter(int64_t id) const;

    engine::ListView* list_ = nullptr;  // the layout's
    int page_ = 1;                      // the last one asked for
    bool atBottom_ = false;             // the finger has pulled the list beyond its end
    bool pageLoading_ = false, shown_ = false;
    bool complete_ = false;  // a deleted letter made room for no other
    engine::Weak<TorvoPopup> open_;  // the letter
};
