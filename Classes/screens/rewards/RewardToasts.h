#pragma once

#include <string>
#include <vector>

#include "ui/Screen.h"

namespace DB {
struct TRewardItemData;
struct TShopItemData;
}  // namespace DB

// Tells the player what he has just got: a small panel over the dimmed battle, which goes on. A tap
// anywhere or the back key puts it away. It only shows; the goods are his already.
//
//   SimpleRewardProperty::show(property::kRuby, 20);
class SimpleRewardNotiBase : public Screen {
public:
    bool init() override;
    void onEnter() override;

protected:
    void open();  // on the HUD screen, above the menus
    void close();
    engine::Panel* panel_ = nullptr;  // the dimmed screen
    engine::ImageView* background_ = nullptr;
    engine::Node* line_ = nullptr;  // below the title
    engine::Text* title_ = nullptr;
};

// Several things side by side.
class SimpleRewardItems : public SimpleRewardNotiBase {
public:
    static SimpleRewardItems* show(const std::vector<DB::TShopItemData*>& items);
    static SimpleRewardItems* show(const std::vector<DB::TRewardItemData>& items);
    bool init() override;

private:
    template <class Goods>
    void setRewardList(const std::vector<Goods>& items);
    engine::ScrollView* list_ = nullptr;
};

// A currency.
class SimpleRewardProperty : public SimpleRewardNotiBase {
public:
    static SimpleRewardProperty* show(int property, int quantity);
    void setRewardData(int property, int quantity);
};

// One thing, by its picture.
class SimpleRewardBasic : public SimpleRewardNotiBase {
public:
    static SimpleRewardBasic* show(const std::string& icon, int quantity);
    void setRewardData(const std::string& icon, int quantity);
};
