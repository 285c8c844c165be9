/*
 * Keeps the list of letters and pages through it. Filling the layout sends the first request,
 * whose answer fills the rows and shows the popup; letting go below the last row asks for the next
 * page. The rows are built from what DB::UserMessageData holds, while page_, pageLoading_ and
 * atBottom_ steer the requests. A tapped row opens a LetterPopup, which reports back through
 * updateLetterBox and deleteLetter, so that one row can change without a new list.
 */
#include "screens/quests/LetterBox.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/Ids.h"
#include "app/TimeManager.h"
#include "platform/LogManager.h"
#include "screens/quests/LetterPopup.h"
#include "ui/ContainerTip.h"
#include "ui/Labels.h"
#include "ui/LightCSLoader.h"
#include "ui/SimpleNotification.h"
#include "ui/TorvoPopupBasic.h"

namespace {

constexpr float kGap = 10;
constexpr float kTwoLines = 56;  // at most so high; the time stands below

// A long subject ends after its second line. The open letter has all of it.
void writeSubject(engine::Text* label, const std::string& subject) {
    // The whole subject goes in first, because only the label's own height tells whether it must
    // be cut at all.
    label->setText(subject);
    std::size_t fits = 0, tooLong = subject.size();
    if (label->size().height <= kTwoLines) return;
    // UTF-8 marks the later bytes of a letter with the top bits 10, so the cut steps back to a
    // letter's first byte. If a letter of three bytes begins at 9, an end of 10 or 11 becomes 9.
    const auto shorten = [&](std::size_t end) {
        while (end > 0 && (subject[end] & 0xC0) == 0x80) --end;  // inside a letter
        // The dots are measured too, so a cut counts as fitting only together with them.
        label->setText(subject.substr(0, end) + "...");
    };
    // A search by halves: fits is the longest cut known to fit, tooLong the shortest known not to.
    // With 40 bytes of which 25 fit, it tries 20, 30, 25, 27 and 26, and stops with 25 and 26 as
    // neighbours.
    while (tooLong - fits > 1) {
        const std::size_t middle = (fits + tooLong) / 2;
        shorten(middle);
        (label->size().height <= kTwoLines ? fits : tooLong) = middle;
    }
    // The last try may have been one that was too long, so the best cut is written once more.
    shorten(fits);
}

}  // namespace

// --- a letter ---

bool Letter::init(const Mail& mail) {
    if (!Panel::init()) return false;
    mail_ = mail;
    setName("letter." + std::to_string(mail->ID));
    engine::Node* const layout = Torvo::LightCSLoader::getInstance()->createNode(
        "res/dev/csb/popup/letter/slot_letter_info.csb");
    if (!layout) return false;
    addChild(layout);
    background_ = layout->find<engine::Widget>("bg");
    auto* const name = layout->find<engine::Text>("label_name");
    auto* const time = layout->find<engine::Text>("label_time");
    if (!background_ || !name || !time) return false;
    const engine::Size size = background_->size();
    setSize({size.width + kGap, size.height + kGap});
    setTakesTouches(true);
    setSwallowsTouches(false);  // the list scrolls under the finger
    writeSubject(name, mail_->M_Subject);
    time->setText(TimeManager::getInstance()->getGlobalAfterTime(mail_->CreatedAt));
    setLetterColor(mail_->M_Receive);
    return true;
}

// Both looks are set in full, as a row on show can turn grey when its goods are taken.
void Letter::setLetterColor(bool received) {
    background_->setColor(received ? engine::Color3{166, 166, 166} : engine::Color3{255, 255, 255});
    background_->setOpacity(received ? 190 : 255);
}

// --- the box ---

bool LetterBox::init() {
    holdBattle();
    return TorvoPopup::init() && createPopup("res/dev/csb/popup/letter/popup_letter.csb", this, 0);
}

void LetterBox::onEnter() {
    TorvoPopup::onEnter();
    LogManager::getInstance()->sendLog(static_cast<int>(AnalyticsKind::ViewContent),
                                       content_id::kInboxButton, content_id::kInboxButton);
}

void LetterBox::fill() {
    setTexts({{"label_title", "ui_0070"},
              {"btn_cancel>lb_text", "ui_0100"},
              {"btn_delete>lb_text", "ui_0099"}});
    onTap(
        "btn_cancel", [this] { closePopup(); }, "SE.UI.Button.Push02");
    onTap("btn_delete", [this] { openPopupAllClose(); });
    onTap(
        "btn_tip",
        [this] {
            ContainerTip::open()->setTextTouchPoint(
                directText("ui_0070_01"), part<engine::Widget>("btn_tip")->touchEndedPosition());
        },
        "");
    // Found before the first load below, since the answer writes into it.
    list_ = part<engine::ListView>("listview");
    list_->setBounces(true);
    list_->setShowsBar(false);
    list_->setSelectionHandler([this](engine::ListView*, int row) {
        AudioManager::getInstance()->playSe("SE.UI.Button.Push");
        openLetterPopup(row);
    });
    list_->setScrollHandler(
        [this](engine::ScrollView*, engine::ScrollView::Event event) { touchScrollEvent(event); });
    loadLetterList();
    // The gift of the new day comes as a letter.
    events::hear(events::changeGamePlayDate, this, [this] { loadLetterList(); });
}

// --- pages ---

void LetterBox::loadLetterList() {
    page_ = 1;
    complete_ = false;
    DB::UserMessageData::get()->reset();
    DB::UserMessageData::get()->loadPage(page_, whenAnswered([this](const auto&) {
                                             onLoadLetterList();
                                             // show() runs with the first answer only, once the
                                             // rows are there. Later loads, for a new day or after
                                             // deleting all, just refill the list.
                                             if (shown_) return;
                                             shown_ = true;
                                             show(InOut);
                                         }));
}

// Sends no request of its own, so a change of language can call it to write the rows again.
void LetterBox::onLoadLetterList() {
    fillList(list_, DB::UserMessageData::get()->letters(), &Letter::create, 0);
}

// Asks for more when the player lets go below the last letter.
void LetterBox::touchScrollEvent(engine::ScrollView::Event event) {
    using Event = engine::ScrollView::Event;
    if (list_->selection() < 0) return;
    // Reaching the bottom only arms the load. The end of the scrolling spends the flag, so one
    // pull asks for one page however many bottom events came before; going back to the top disarms
    // it.
    if (event == Event::ToBottom) atBottom_ = true;
    if (event == Event::ToTop) atBottom_ = false;
    if (event == Event::Ended && std::exchange(atBottom_, false)) loadNextPageList();
}

void LetterBox::loadNextPageList() {
    // page_ goes up with the request itself, so a second pull before the answer would ask for the
    // page after one that may turn out empty.
    if (pageLoading_) return;
    pageLoading_ = true;
    DB::UserMessageData::get()->loadPage(++page_, whenAnswered([this](const auto& letters) {
        pageLoading_ = false;
        if (letters.empty()) {
            // Nothing came, so the number steps back and the next pull asks for this page again:
            // from 3 to 4 and back to 3. The lower limit matters when loadLetterList has set page_
            // to 1 meanwhile.
            page_ = std::max(page_ - 1, 1);
            return;
        }
        // Taken before the refill, after which the last row would be one of the new letters.
        const int last = list_->rowCount() - 1;
        onLoadLetterList();
        list_->jumpToRow(last, {0, 0}, {0, 0});  // the new ones begin under it
    }));
}

// One letter less, and the next page begins one later: what moved up would never be seen.
void LetterBox::loadMovedUp() {
    // Say a page holds 20 letters and two are loaded. After one deletion the old 41st is the 40th
    // and belongs to page 2, while page 3 begins with the old 42nd. So the last page is asked for
    // once more.
    if (complete_) return;
    DB::UserMessageData::get()->loadPage(page_, whenAnswered([this](const auto& letters) {
        if (letters.empty()) return;
        // When the answer has as many letters as the list has rows, later deletions ask no more,
        // until loadLetterList clears the flag.
        complete_ = static_cast<int>(letters.size()) == list_->rowCount();
        if (!complete_) onLoadLetterList();
    }));
}

// --- one letter ---

void LetterBox::openLetterPopup(int row) {
    auto* const letter = dynamic_cast<Letter*>(list_->row(row));
    // open_ is weak and empties itself when the popup is gone; until then another tap opens no
    // second letter.
    if (!letter || open_) return;
    auto* const popup = LetterPopup::create(this, letter->mail());
    if (!popup) return;
    open_ = popup;
    popup->open();
}

// Goes by the letter's ID and not by the list's selection. Null means that no row has it now, as
// can happen after a refill; both callers check for that.
Letter* LetterBox::getSelectedLetter(int64_t id) const {
    for (engine::Widget* row : list_->rows())
        if (auto* letter = dynamic_cast<Letter*>(row); letter && letter->mail()->ID == id)
            return letter;
    return nullptr;
}

void LetterBox::updateLetterBox(const Letter::Mail& letter) {
    if (Letter* const row = getSelectedLetter(letter->ID)) row->setLetterColor(letter->M_Receive);
}

void LetterBox::deleteLetter(int64_t id) {
    if (Letter* const row = getSelectedLetter(id)) list_->removeRow(list_->indexOf(row));
    part("empty")->setVisible(list_->rowCount() == 0);
    loadMovedUp();
}

// --- all letters ---

void LetterBox::openPopupAllClose() {
    if (list_->rowCount() == 0) return say("ui_0099_03");
    auto* const question = TorvoPopupBasic::create();
    question->createPopupToScene("", 0);
    question->setUIState(TorvoPopupBasic::OneButton);
    question->setTitle(directText("ui_0099"));
    question->setButtonString(TorvoPopupBasic::Confirm, directText("ui_0073"));
    question->setString(directText("ui_0099_01"), TorvoPopupBasic::Body);
    question->setString(directText("ui_0099_02"), TorvoPopupBasic::Second);
    // The question is a popup of its own and may outlast the box, hence the weak reference. It
    // closes itself in either case.
    question->addTouchEventListener(TorvoPopupBasic::Confirm,
                                    onEnded([self = engine::Weak<LetterBox>(this), question] {
                                        AudioManager::getInstance()->playSe("SE.UI.Button.Trash");
                                        if (self) self->deleteAllLetter();
                                        question->closePopup();
                                    }));
    question->show(InOut);
}

// Whether or not the server has agreed, the list shows what is there.
void LetterBox::deleteAllLetter() {
    // The answer does not say which letters went, so the list starts over at page one and drops no
    // single rows.
    DB::UserMessageData::get()->removeReceived(whenAnswered([this] { loadLetterList(); }));
}
