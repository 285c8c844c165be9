#pragma once

#include "ui/Screen.h"

namespace DB {
struct TFactoryData;
}
namespace engine {
class Skeleton;
}

// All workshops that make one thing: how many there are, how fast they are, and what lies ready to
// be collected. Its middle is at its place.
class SlotTitleProduct : public Screen {
public:
    static SlotTitleProduct* create(int product) {
        return engine::create<SlotTitleProduct>(product);
    }
    using Screen::init;
    bool init(int product);

    void updateCount(const DB::TFactoryData& factory);  // it has finished something
    void setProductCount();

protected:
    void fill() override;
    void languageChanged() override { setProductInfo(); }

private:
    void setProductInfo();
    void showCollectButton(bool enabled);
    void touchCollect();
    void collect();
    void showDetailInfo();

    int product_ = 0, count_ = 0;
    bool enabled_ = false, idles_ = false;
    engine::Skeleton* light_ = nullptr;  // on the button
};
