#pragma once

#include <string>

#include "ui/TorvoPopup.h"

class BasicButton;

// A popup that stops the battle while it is open, for news that deserve the whole screen. It has no
// frame of its own: what it shows is put on its bare ground with the words below, and only its
// buttons lead out. Each holds the battle once, so that several may lie over each other.
class PausingPopup : public TorvoPopup {
public:
    bool init() override;
    void onEnter() override;
    void onExit() override;

protected:
    // Places are fractions of the ground. Long texts keep to their room.
    engine::Text* addText(const std::string& name, float size, engine::Vec2 place,
                          engine::Vec2 anchor);
    BasicButton* addButton(const std::string& name, int style, engine::Vec2 place,
                           engine::Vec2 anchor, std::string_view textId);
};
