#pragma once

#include "ui/TorvoPopup.h"

namespace DB {
struct TSceneCartoonData;
}

// All told stories, to see again. Those of places where the player hasn't been yet say where that
// is.
class PopupSenario : public TorvoPopup {
public:
    static PopupSenario* create() { return engine::create<PopupSenario>(); }
    bool init() override;

protected:
    void fill() override;
};

// One of them: its number, its name, and a glimpse of it. A tap plays it.
class SlotSenario : public Screen {
public:
    static SlotSenario* create(const DB::TSceneCartoonData* cartoon) {
        return engine::create<SlotSenario>(cartoon);
    }
    using Screen::init;
    bool init(const DB::TSceneCartoonData* cartoon);

protected:
    void fill() override;

private:
    bool isLocked() const;

    const DB::TSceneCartoonData* cartoon_ = nullptr;  // the table's
};
