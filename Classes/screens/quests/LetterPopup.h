#pragma once

#include <vector>

#include "tables/UserMessageData.h"
#include "ui/TorvoPopup.h"

class LetterBox;

// A thing that came with a letter, with its quantity. Its origin is the middle of its left side.
class LetterPopupItem : public Screen {
public:
    static LetterPopupItem* create(const DB::TMessageItemData& item) {
        return engine::create<LetterPopupItem>(item);
    }
    using Screen::init;
    bool init(const DB::TMessageItemData& item);
    void setGray();
    void playGetItemAnimation();
    float width() { return part("bg")->size().width; }

private:
    engine::Node* place_ = nullptr;  // holds the pictures
};

// An open letter: its words and what came with it, to take; then it can be deleted. It reads itself
// from the server when it opens, and goes again when that fails. Goods that the server has given
// are the player's even if the letter was closed before the answer.
class LetterPopup : public TorvoPopup {
public:
    using Mail = DB::UserMessageData::Letter;

    static LetterPopup* create(LetterBox* box, const Mail& letter) {
        return engine::create<LetterPopup>(box, letter);
    }
    using TorvoPopup::init;
    bool init(LetterBox* box, const Mail& letter);

protected:
    void fill() override;

private:
    void loadData();
    void showLetter();
    void setButtonState(bool received);
    void receiveItem();
    void deleteLetter();

    engine::Weak<LetterBox> box_;
    Mail letter_;
    std::vector<LetterPopupItem*> items_;  // children of the scroll view
    bool busy_ = false;                    // taking the goods, or deleting
};
