// What all screens share: parts, texts, answers that come late, lists.
#include <gmock/gmock.h>

#include "app/Events.h"
#include "app/LanguageManager.h"
#include "support/Folder.h"
#include "support/GameFiles.h"
#include "support/TestPhone.h"
#include "ui/Labels.h"
#include "ui/Screen.h"

using namespace engine;
using namespace testing;

namespace {

// A card with a title, a button, and a list.
class Card : public Screen {
public:
    static Card* create() { return engine::create<Card>(); }
    bool init() override {
        if (!Screen::init()) return false;
        title = Text::create();
        addChild(title, 0, "label_title");
        list = ScrollView::create();
        list->setSize({250, 100});
        addChild(list, 0, "list");
        return true;
    }
    // Counts its own runs, so a test can see whether a new text came from another fill. Two
    // language changes and a second adding leave the count at 1: the texts given to setTexts are
    // renewed without it.
    void fill() override {
        ++fills;
        setTexts({{"label_title", "ui_0036"}});
    }
    using Screen::fillList;
    using Screen::part;
    using Screen::whenAnswered;

    Text* title = nullptr;
    ScrollView* list = nullptr;
    int fills = 0;
};

Node* slot(float width, float height) {
    Node* node = Node::create();
    node->setSize({width, height});
    return node;
}

class Screens : public Test {
protected:
    void SetUp() override {
        openGameFiles(folder_.path());
        LanguageManager::getInstance()->setLanguage(LanguageManager::English);
        phone_.emplace();
    }
    // Declared before phone_ and so destroyed after it: the folder outlasts the phone.
    Folder folder_;
    std::optional<TestPhone> phone_;
};

}  // namespace

TEST_F(Screens, AnAnswerEndsTheWaitButIsNotToldToAScreenThatHasGone) {
    int waits = 0, answers = 0;
    // A balance of open waits: each whenAnswered adds one, and each wrapper takes its own away
    // when it is called or dropped, so the count runs 3, 2, 1, 0.
    events::hear(events::showIndicator, events::kAfterNodes, [&] { ++waits; });
    events::hear(events::closeIndicator, events::kAfterNodes, [&] { --waits; });
    Card* card = phone_->add(Card::create());

    std::function<void(int)> first = card->whenAnswered([&](int code) { answers += code; });
    std::function<void(int)> second = card->whenAnswered([&](int code) { answers += code; });
    std::function<void(int)> third = card->whenAnswered([&](int code) { answers += code; });
    EXPECT_EQ(waits, 3);
    first(1);
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(waits, 2);

    // Nothing here holds the card, so the pointer must not be used from now on. The second wrapper
    // may still be called: it ends its wait but skips the callback, which leaves answers at 1
    // instead of 11.
    card->removeFromParent();
    phone_->frames(2);
    second(10);
    EXPECT_EQ(answers, 1);
    EXPECT_EQ(waits, 1);
    third = nullptr;  // no answer will come
    EXPECT_EQ(waits, 0);
}

TEST_F(Screens, TextsFollowTheLanguageAlsoWhileTheScreenIsAway) {
    // The Ref keeps the card alive between removeFromParent and the second adding.
    engine::Ref<Card> card = phone_->add(Card::create());
    EXPECT_EQ(card->title->text(), "OK");
    LanguageManager::getInstance()->setLanguage(LanguageManager::Korean);
    events::post(events::changeLanguage);
    EXPECT_EQ(card->title->text(), "확인");

    card->removeFromParent();
    phone_->frames(1);
    LanguageManager::getInstance()->setLanguage(LanguageManager::Thai);
    events::post(events::changeLanguage);
    phone_->add(card.get());
    EXPECT_EQ(card->title->text(), "ตกลง");
    EXPECT_EQ(card->title->label()->font(), languageFont());
    EXPECT_EQ(card->fills, 1);
}

TEST_F(Screens, AMissingPartIsReplacedByOneThatNobodySees) {
    Card* card = phone_->add(Card::create());
    auto* missing = card->part<Text>("label_nowhere");
    auto* ofAnotherKind = card->part<Button>("label_title");
    missing->setText("Boo");
    missing->setVisible(true);
    EXPECT_FALSE(missing->isHit(missing->toWorldSpace({1, 1})));
    EXPECT_NE(ofAnotherKind, nullptr);
    EXPECT_EQ(card->part<Text>("label_title"), card->title);
}

TEST_F(Screens, AListReadsFromTheTopAndStaysWhereItWasScrolled) {
    Card* card = phone_->add(Card::create());
    Node* empty = Node::create();
    card->addChild(empty, 0, "empty");
    std::vector<int> records{1, 2, 3, 4, 5, 6, 7};
    std::vector<Node*> slots;
    const auto fill = [&] {
        slots.clear();
        card->fillList(
            card->list, records,
            [&](int record) {
                // The null is stored too, so that slots[i] always belongs to records[i].
                slots.push_back(record == 2 ? nullptr : slot(120, 50));
                return slots.back();
            },
            10);
    };
    fill();
    // Two side by side, one left out: three rows of 50 with gaps of 10.
    EXPECT_EQ(card->list->innerSize(), Size(250, 170));
    // Positions count from the bottom of the inner area: the top row lies at 170 - 50 = 120, the
    // next at 120 - 60 = 60. Record 2 takes no place, so record 3 moves up into the second column,
    // at 120 + 10 = 130.
    EXPECT_EQ(slots[0]->position(), Vec2(0, 120));
    EXPECT_EQ(slots[2]->position(), Vec2(130, 120));
    EXPECT_EQ(slots[3]->position(), Vec2(0, 60));
    EXPECT_EQ(card->list->innerPosition(), Vec2(0, -70));
    EXPECT_FALSE(empty->isVisible());

    // The top is at 100 - 170 = -70, so -40 is 30 below it. The eighth record makes a fourth row
    // and a height of 230. The distance from the top is what stays, giving -130 + 30 = -100.
    card->list->setInnerPosition({0, -40});  // 30 down
    records.push_back(8);
    fill();
    EXPECT_EQ(card->list->innerPosition(), Vec2(0, 100 - 230 + 30));

    // With no records, fillList shows the card's child named "empty", which the first fill had
    // hidden.
    records.clear();
    fill();
    EXPECT_TRUE(empty->isVisible());
}
