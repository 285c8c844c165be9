#pragma once

#include "engine/scene/Node.h"

// The red dot at a button's upper right corner: something new waits behind it. Hidden until shown;
// it belongs to the button that it decorates.
class NoticeUI : public engine::Node {
public:
    static NoticeUI* addTo(engine::Node* button);
    void show() { setVisible(true); }
    void hide() { setVisible(false); }
};
