#pragma once

#include "screens/shop/ShopPopups.h"

namespace DB {
struct TAdvertiseData;
}
namespace engine {
class Skeleton;
}

// A chest that opens before the player, and shows what was in it. Who leaves before that sees it
// elsewhere.
class ShopBoxPopup : public ShopPopup {
public:
    using Goods = DB::ShopData::Goods;
    void onExit() override;

protected:
    void setBox(const DB::TShopBoxData& box);
    void playOpening();
    virtual void onOpened() = 0;  // the chest stands open
    void showRewardItems();
    static void showElsewhere(const Goods& goods);

    DB::TShopBoxData box_;  // the list that it came from may be read anew
    Goods goods_;           // the player's, but not shown yet

private:
    engine::Skeleton* chest_ = nullptr;  // child of "main"; null without its files
};

// Sells a chest for rubies, and the next one, as often as the day allows. What was in it shows when
// both the server has answered and the chest is open.
class SimpleRewardBoxItems : public ShopBoxPopup {
public:
    static SimpleRewardBoxItems* create(const DB::TShopBoxData& box);
    static int limit(const DB::TShopBoxData& box);
    static int left(const DB::TShopBoxData& box);  // until it comes anew

protected:
    void setupOffer() override;
    void onOpened() override { join(); }

private:
    void buyBox();
    void join();
    void reloadBoxUI();
    void showLimit();

    engine::Text* limit_ = nullptr;  // child of "main"
    bool isBuying_ = false;
    bool isJoined_ = false;  // one of the two that a purchase waits for has come
};

// Offers a chest for a video, which `watch` plays: once, whatever becomes of it. When it has paid,
// a touch opens the chest. The battle waits meanwhile.
class SimpleRewardBoxItemsByAd : public ShopBoxPopup {
public:
    static SimpleRewardBoxItemsByAd* create(const DB::TAdvertiseData& video,
                                            std::function<void()> watch);

protected:
    void setupOffer() override;
    void onOpened() override;

private:
    void getDropBoxItems();

    int64_t video_ = 0;
    std::function<void()> watch_;
    engine::Text* prompt_ = nullptr;  // child of the dimmed ground
};
