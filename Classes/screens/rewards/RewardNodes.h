#pragma once

#include "data/BigInteger.h"
#include "engine/ui/Widgets.h"
#include "ui/Screen.h"

class ClippedIcon;

// A thing on its card, with a caption. The card lies in the node's box, so that a list can lay it
// out.
class ObjectSlot : public Screen {
public:
    static ObjectSlot* create() { return engine::create<ObjectSlot>(); }
    bool init() override;
    // The picture must be loaded.
    void setSlot(const std::string& picture, const std::string& caption);

protected:
    // On the colour of its kind; without one the card itself shows.
    void setIcon(const std::string& picture, const std::string& ground);
    ClippedIcon* icon_ = nullptr;  // in "clipping_node"
};

// Something that was won, and how many of it.
class RewardItemSlot : public ObjectSlot {
public:
    // Any row that names goods: from the shop, out of a chest, won in a fight.
    template <class Goods>
    static RewardItemSlot* create(const Goods& item, int count) {
        auto* const slot = engine::create<RewardItemSlot>();
        slot->setItemData(item.ItemCategory, item.Icon, item.Name, count);
        return slot;
    }
    void setItemData(int category, const std::string& icon, const std::string& name, int count);

protected:
    void fill() override;  // it lights up once
};

// A picture at the left of a wide row and a number at its right. The row's middle left is at its
// place.
class RewardRow : public engine::Node {
public:
    engine::Panel* getContainerPanel() const { return panel_; }
    engine::ImageView* getIcon() const { return icon_; }

protected:
    using Node::init;
    // Where the number stands in the row, and by which of its ends.
    bool init(float fontSize, int outline, float place, float anchor);
    void show(const std::string& picture, const std::string& amount);

private:
    engine::Panel* panel_ = nullptr;  // children
    engine::ImageView* icon_ = nullptr;
    engine::Text* label_ = nullptr;
};

// Any thing, by its picture.
class RewardBasicItem : public RewardRow {
public:
    static RewardBasicItem* create() { return engine::create<RewardBasicItem>(); }
    bool init() override { return RewardRow::init(46, 0, 0.9f, 1); }
    void setItemData(const std::string& icon, int count);
};

// A currency.
class RewardPropertyItem : public RewardRow {
public:
    static RewardPropertyItem* create() { return engine::create<RewardPropertyItem>(); }
    bool init() override { return RewardRow::init(40, 2, 0.5f, 0); }
    void setProperty(int property, int amount);
    void setProperty(int property, const BigInteger& amount);  // in short: 12.50K
};
