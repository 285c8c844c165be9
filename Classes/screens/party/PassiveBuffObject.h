#pragma once

#include "ui/TorvoPopup.h"

// The blessings' icon among the buffs at the left of the battle; a tap lists what they give.
class PassiveBuffObject : public engine::Node {
public:
    static PassiveBuffObject* create() { return engine::create<PassiveBuffObject>(); }
    bool init() override;
};

// What every blessing gives now, in three columns: attack, defence and skills, fortune.
class PassiveInfoPopup : public TorvoPopup {
public:
    static PassiveInfoPopup* create() { return engine::create<PassiveInfoPopup>(); }
    bool init() override;

protected:
    void fill() override;
    void languageChanged() override { setPassiveBuffInfo(); }

private:
    void setPassiveBuffInfo();
};
