#pragma once

#include "screens/menu/DetailLayer.h"

// The options' page: the player and his account above, below them the switches, a letter to the
// makers and the ways on.
class OptionContentContainer : public DetailContent {
public:
    static OptionContentContainer* create() { return engine::create<OptionContentContainer>(); }
    bool init() override;

protected:
    void fill() override;
};

// Brings the page into the menu; called once at launch.
void registerOptionScreens();
