#pragma once

#include <string>

#include "tables/ShopData.h"
#include "ui/Screen.h"

// The two counters of the shop.
enum class ShopCategory : short { Cash = 0, Ruby = 1 };

// The shop's texts, by their ids.
namespace shop_text {
// Of a group: its title, with "_1" its tip, with "_2" the tip of its popups.
std::string ofGroup(int group, const char* which = "");
}  // namespace shop_text

// One offer in a group: the thing, its name and its price. A tap opens the popup that sells it; the
// slot itself takes no money and grants nothing. It hangs from its upper left corner.
class ShopItemBase : public Screen {
public:
    bool init() override;
    void setItemSlotBG(const std::string& frame);
    // Fills the slot; again whenever the player has bought something.
    virtual void setUI() = 0;

protected:
    void setIcon(const std::string& frame);
    void setItemName(const std::string& id);
    void setPrice(int price, int currency);
    void setPrice(const std::string& text);   // as it stands, without an icon
    void setValue(const std::string& value);  // how many; nothing for one
    void setSoldout(bool soldOut);
    void onSlotTap(Tap tap);  // it sinks a little while it is held

private:
    void setPressed(bool pressed);
    bool isSoldOut_ = false;          // a tap says so
    engine::Node* layout_ = nullptr;  // child
};

// Each kind of offer has its record, and says when it comes anew: the number of that countdown, and
// the period. Offers without a period have none.

class ShopItemBox : public ShopItemBase {
public:
    using Record = DB::TShopBoxData;
    static ShopItemBox* create(const Record& record);
    static int countdownOf(const Record&) { return 0; }
    static int resetOf(const Record&) { return 0; }
    void setUI() override;

private:
    int64_t box_ = 0;  // the list of chests may be read anew
};

class ShopItemDaily : public ShopItemBase {
public:
    using Record = DB::TShopDaily;
    static ShopItemDaily* create(const Record& record);
    static int countdownOf(const Record& record);
    static int resetOf(const Record& record) { return record.ResetType; }
    void setUI() override;

private:
    const Record* record_ = nullptr;
};

class ShopItemNormal : public ShopItemBase {
public:
    using Record = DB::TShopItemData;
    static ShopItemNormal* create(const Record& record);
    static int countdownOf(const Record& record);
    static int resetOf(const Record& record) { return record.ResetType; }
    void setUI() override;

private:
    const Record* record_ = nullptr;
};

class ShopItemPackage : public ShopItemBase {
public:
    using Record = DB::TShopSpecialData;
    static ShopItemPackage* create(const Record& record);
    static int countdownOf(const Record& record);
    static int resetOf(const Record& record) { return record.ResetType; }
    void setUI() override;

private:
    const Record* record_ = nullptr;
};

// What is only to be looked at here.
class ShopItemSpecial : public ShopItemBase {
public:
    using Record = DB::TShopItemData;
    static ShopItemSpecial* create(const Record& record);
    static int countdownOf(const Record& record);
    static int resetOf(const Record& record) { return record.ResetType; }
    void setUI() override;

private:
    const Record* record_ = nullptr;
};
