#pragma once

#include <string>

#include "ui/Screen.h"

// Music, sounds and power saving, each with a switch that works at once; a letter to the makers;
// and the row of ways on. Hangs from its origin.
class ContainerOptions : public Screen {
public:
    static ContainerOptions* create() { return engine::create<ContainerOptions>(); }
    bool init() override;

protected:
    void fill() override;
    void languageChanged() override;

private:
    void setBtnOnOff(const std::string& row, bool on);
    void addSlots();
    void writeMail();
};
