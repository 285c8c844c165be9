/*
 * Looks through the first page of letters for one whose goods are not taken, and opens the letter
 * box on a tap. It looks whenever the icon enters and again when the game day changes; a find goes
 * through onNotice, which also tells the column.
 */
#include "screens/quests/LetterBoxButton.h"

#include <algorithm>

#include "app/AudioManager.h"
#include "app/Events.h"
#include "app/Ids.h"
#include "screens/quests/LetterBox.h"

bool LetterBoxButton::init() {
    // The gift of the new day comes as a letter.
    events::hear(events::changeGamePlayDate, this, [this] { initNotice(); });
    return InterfaceIconMenu::init(content_id::kInboxButton, "notice.inbox", 2004);
}

void LetterBoxButton::onEnter() {
    InterfaceIconMenu::onEnter();
    initNotice();
}

void LetterBoxButton::initNotice() {
    DB::UserMessageData::get()->loadPage(
        1, [self = engine::Weak<LetterBoxButton>(this)](const auto& letters) {
            // Only ever raises the notice; open() is what confirms it. The icon may be gone when
            // the answer comes.
            const bool isWaiting =
                std::ranges::any_of(letters, [](const auto& letter) { return !letter->M_Receive; });
            if (isWaiting && self) self->onNotice(Notice::State::New);
        });
}

void LetterBoxButton::onNotice(Notice::State state) {
    InterfaceIconMenu::onNotice(state);
    if (Notice::isNews(state)) tellColumn();
}

void LetterBoxButton::open() {
    AudioManager::getInstance()->playSe("SE.UI.Button.Push");
    openPopup<LetterBox>();
    onNotice(Notice::State::Confirmed);
}
