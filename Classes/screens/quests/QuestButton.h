#pragma once

#include "screens/menu/InterfaceIconMenu.h"

namespace engine {
class Skeleton;
}

// Opens the quests; one of the icons at the right of the battle. It shines as long as something new
// can be claimed.
class QuestButton : public InterfaceIconMenu {
public:
    static QuestButton* create() { return engine::create<QuestButton>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void onNotice(Notice::State state) override;

protected:
    void open() override;

private:
    engine::Skeleton* press_ = nullptr;  // children of the button; null without their files
    engine::Skeleton* shine_ = nullptr;
};
