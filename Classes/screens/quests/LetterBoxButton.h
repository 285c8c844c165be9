#pragma once

#include "screens/menu/InterfaceIconMenu.h"

// Opens the letters; one of the icons at the right of the battle. Its red dot shows when a letter
// with goods waits, and goes with the first look.
class LetterBoxButton : public InterfaceIconMenu {
public:
    static LetterBoxButton* create() { return engine::create<LetterBoxButton>(); }
    bool init() override;
    void onEnter() override;
    void onNotice(Notice::State state) override;

protected:
    void open() override;

private:
    void initNotice();
};
