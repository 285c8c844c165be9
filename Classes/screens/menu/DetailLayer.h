#pragma once

#include <functional>

#include "app/Ids.h"
#include "data/Singleton.h"
#include "ui/Screen.h"

class ContainerDetailLayer;

// A page of the menu, or a content that takes its place for a while, such as one hero in place of
// the list. It hangs from the upper edge of the page's room.
class DetailContent : public Screen {
public:
    virtual void reloadUI() {}  // it shows again after a content had covered it
};

// Opens the pages of the menu, one at a time, over the paused battle. The page of each category is
// brought by its room, by name of the category.
class DetailLayerController : public Singleton<DetailLayerController> {
public:
    using PageMaker = std::function<DetailContent*()>;
    static void addPage(MenuCategory category, PageMaker maker);
    static bool hasPage(MenuCategory category);

    // Opens a category, turns to another one, or closes the one that is open.
    void show(MenuCategory category);
    void turnTo(MenuCategory category);  // the same, but leaves an open one open
    void close();
    bool isOpen() const { return static_cast<bool>(layer_); }
    MenuCategory category() const;  // None while nothing is open

    void addDetailContent(DetailContent* content);
    void removeDetailContent();

private:
    friend class ContainerDetailLayer;
    engine::Weak<ContainerDetailLayer> layer_;
};

// The page's frame: it drops in over the battle, which waits meanwhile, and is on the stack of
// popups, so that the back key closes it.
class ContainerDetailLayer : public Screen {
public:
    static ContainerDetailLayer* create() { return engine::create<ContainerDetailLayer>(); }
    bool init() override;
    void onEnter() override;
    void onExit() override;
    void draw(engine::Canvas& canvas, const engine::Transform& toWorld) override;

    void open(MenuCategory category);
    void addContent(DetailContent* content);
    void removeContent();
    MenuCategory category() const { return category_; }

private:
    void place(DetailContent* content);
    void dropIn();
    MenuCategory category_ = MenuCategory::None;
    engine::Weak<DetailContent> page_, content_;
};
