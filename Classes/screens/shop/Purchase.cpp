/*
 * Takes the price out of the purse first, then asks the server for the goods, and lets the
 * callback that waits for the answer keep the purchase alive. The answer settles it; a callback
 * that is dropped unused settles it too, through the destructor of Payment. Both ways of failing
 * end in putPurseRight, which reads the player's data anew and closes the shop, and askAgain
 * repeats the reading when that fails.
 */
#include "screens/shop/Purchase.h"

#include <memory>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "engine/app/Scheduler.h"
#include "net/ServerManager.h"
#include "ui/SimpleNotification.h"

namespace purchase {

namespace {

constexpr int kMostTries = 5;
constexpr double kBetweenTries = 10;  // seconds

// Until the server has said what he has, the player misses the price.
void askAgain(int tries) {
    // The first repeat waits as well. Counting starts at kMostTries, and the call with tries at 1
    // is the last, so a server that stays silent is asked five more times and then left alone.
    engine::Scheduler::instance().postAfter(kBetweenTries, [tries] {
        ServerManager::getInstance()->sendServer(GameServer::Request::GetUserInfoData,
                                                 [tries](int code) {
                                                     if (!ServerManager::isTaken(code) && tries > 1)
                                                         askAgain(tries - 1);
                                                 });
    });
}

void putPurseRight() {
    events::post(events::showIndicator);
    ServerManager::getInstance()->sendServer(GameServer::Request::GetUserInfoData, [](int code) {
        events::post(events::closeStore);
        events::post(events::closeIndicator);
        if (!ServerManager::isTaken(code)) askAgain(kMostTries);
    });
}

// The purchase under way, kept by the call that asks the server. When that goes without an answer,
// so does the purchase.
class Payment {
public:
    static std::shared_ptr<Payment> make(int price) {
        if (underWay_) return nullptr;
        GameController* const player = GameController::getInstance();
        if (player->getPropertyToInt(property::kRuby) < price) {
            say("ui_0110");
            return nullptr;
        }
        player->subProperty(property::kRuby, price);
        return std::make_shared<Payment>();
    }
    Payment() { underWay_ = this; }
    ~Payment() {
        if (underWay_ != this) return;
        underWay_ = nullptr;
        // The callback that held this purchase is being destroyed at this moment, so the events
        // and the new request are left to the scheduler. The indicator that box() opened is closed
        // here, because the callback that would have closed it never ran.
        engine::Scheduler::instance().post([] {
            events::post(events::closeIndicator);
            putPurseRight();
        });
    }
    Payment(const Payment&) = delete;
    Payment& operator=(const Payment&) = delete;

    void settle(bool bought) {
        // A purchase is settled once. Clearing underWay_ makes a second call, and the destructor
        // later on, find another value and do nothing.
        if (underWay_ != this) return;
        underWay_ = nullptr;
        if (!bought) putPurseRight();
    }

private:
    inline static const Payment* underWay_ = nullptr;
};

}  // namespace

bool item(int id, DB::ShopData::BuyType type, int price, std::function<void(int)> done) {
    const std::shared_ptr<Payment> payment = Payment::make(price);
    if (!payment) return false;
    // Payment cannot be copied, so the callback shares it. After the return the callback alone
    // keeps it, which is how its destructor notices an answer that never comes.
    DB::ShopData::get()->buy(id, type, [payment, done = std::move(done)](int code) {
        payment->settle(ServerManager::isTaken(code));
        done(code);
    });
    return true;
}

bool box(const DB::TShopBoxData& box, std::function<void(const DB::ShopData::Goods&)> done) {
    const std::shared_ptr<Payment> payment = Payment::make(box.Price);
    if (!payment) return false;
    events::post(events::showIndicator);
    DB::ShopData::get()->openBox(static_cast<int>(box.ShopBoxId), box.AdvertiseBuy,
                                 [payment, done = std::move(done)](const auto& goods) {
                                     // An empty list counts as refused. Settling goes before done,
                                     // so that done may already start the next purchase.
                                     payment->settle(!goods.empty());
                                     done(goods);
                                     events::post(events::closeIndicator);
                                 });
    return true;
}

}  // namespace purchase
