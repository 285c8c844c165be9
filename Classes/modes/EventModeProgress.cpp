#include "modes/EventModeProgress.h"

#include "engine/base/Text.h"
#include "ui/CustomActions.h"
#include "ui/Labels.h"

bool EventModeProgress::init(TreasureKind kind) {
    if (!Screen::init() || !load("res/dev/csb/mode/treasure/stone/node_stone_progressbar.csb"))
        return false;
    kind_ = kind;
    bar_ = part<engine::LoadingBar>("progressbar");
    label_ = part<engine::Text>("label_progress");
    const bool isStone = kind == TreasureKind::Stone;
    part("img_clip")->setVisible(isStone);
    label_->setVisible(!isStone);
    if (isStone)
        bar_->load("res/dev/ui/mode/treasure/img/img_gauge_bar_02.png", engine::PictureKind::Frame);
    return true;
}

void EventModeProgress::setCount(int done, int goal) {
    const float percent =
        goal > 0 ? static_cast<float>(done) / static_cast<float>(goal) * 100 : 100;
    const bool fills = kind_ == TreasureKind::Stone || goal <= 0;
    bar_->setPercent(fills ? percent : 100 - percent);
    if (kind_ != TreasureKind::Stone)
        label_->setText(engine::fill(
            directText(kind_ == TreasureKind::Coin ? "data_0070" : "data_0070_01"), goal - done));
    if (done > 0) shake();
}

void EventModeProgress::shake() {
    if (actionByTag(kJolt))
        setPosition(place_);  // from rest, or quick thumbs would push it away
    else
        place_ = position();
    stopActionByTag(kJolt);
    runAction(jolt());
}
