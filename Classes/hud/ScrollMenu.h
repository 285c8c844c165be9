#pragma once

#include <functional>
#include <initializer_list>
#include <vector>

#include "engine/draw/Sprite.h"
#include "engine/scene/Node.h"

namespace DB {
struct TAdvertiseData;
}

// A column of icons at the side of the battle, hanging down from its place, with an arrow under it:
// closed it shows the first few, open all of them. The arrow glows when something has changed in a
// closed column.
//
// How to hang an icon into a column: name its maker at launch, in a room's `Register.cpp`,
//
//   play_parts::addNode("QuestButton", [](auto&&...) { return QuestButton::create(); });
//
// and the column puts it at the place that `LeftScrollMenu` or `RightScrollMenu` has for that name;
// whoever nobody has brought leaves no gap. A cell is 65 x 62 with its middle at the node's origin.
// It tells the closed column of news by `events::noticeScrollRightMenu` (or `...Left...`).
class ScrollMenu : public engine::Node {
public:
    static ScrollMenu* create() { return engine::create<ScrollMenu>(); }
    bool init() override;

    // Both before the first icon.
    void setViewObjectCount(int closed) { closedCount_ = closed; }
    void setObjectSize(engine::Size cell) { cell_ = cell; }

    // At the bottom. Who adds or removes leaves the column open.
    void addObject(engine::Node* icon);
    void removeObject(engine::Node* icon);
    void openScrollMenu();
    void closeScrollMenu();
    void setNoticeIcon(bool on);  // only a closed column shows it

protected:
    // The icons that rooms above have brought under these names.
    void addParts(std::initializer_list<const char*> names);
    bool isEmpty() const { return icons_.empty(); }

private:
    void layOut();
    void setClipping(int cells);
    engine::Size columnFor(int cells) const;

    std::vector<engine::Node*> icons_;  // children of the container, top first
    engine::Size cell_;
    int closedCount_ = 0;
    bool open_ = false;
    engine::Node* clipping_ = nullptr;
    engine::Node* container_ = nullptr;
    engine::Node* background_ = nullptr;
    engine::Node* button_ = nullptr;
    engine::Sprite* arrow_ = nullptr;
    engine::Node* glow_ = nullptr;
};

// Where buffs that come and go with the day put their icons.
class ContainerDelegate {
public:
    virtual void addUI(engine::Node* icon) = 0;
    virtual void removeUI(engine::Node* icon) = 0;

protected:
    ~ContainerDelegate() = default;
};

// At the left, what helps the party: double speed, automatic taps, automatic skills; the party's
// blessings ("PassiveBuffObject"); and the bonus of the day, if it has one.
class LeftScrollMenu : public ScrollMenu, public ContainerDelegate {
public:
    static LeftScrollMenu* create() { return engine::create<LeftScrollMenu>(); }
    void onEnter() override;
    void addUI(engine::Node* icon) override { addObject(icon); }
    void removeUI(engine::Node* icon) override { removeObject(icon); }

private:
    void addMenus();
};

// At the right, what waits for the player: videos, quests ("QuestButton"), letters
// ("LetterBoxButton"), and power saving ("EcoModeButton"). It starts closed.
class RightScrollMenu : public ScrollMenu {
public:
    static RightScrollMenu* create() { return engine::create<RightScrollMenu>(); }
    void onEnter() override;

    // Who shows videos names what makes a video's icon; null for one that has no place here.
    using VideoIcon = std::function<engine::Node*(DB::TAdvertiseData& video)>;
    static void setVideoIcon(VideoIcon maker);

private:
    void addMenus();
    void addAdView();
};
