#pragma once

#include "ui/TorvoPopup.h"

// Which zones make a thing, how much of it and how fast. A touch anywhere closes it.
class PopupProductDetailList : public TorvoPopup {
public:
    static PopupProductDetailList* create(int product) {
        return engine::create<PopupProductDetailList>(product);
    }
    using TorvoPopup::init;
    bool init(int product);

protected:
    void fill() override;

private:
    int product_ = 0;
};
