#pragma once

#include <vector>

#include "app/GameComponent.h"

namespace component {

// Asks the server of each region for a small page and takes the one that answers first and well.
// Requests made later go there; nothing waits for it.
class RegionSelector : public GameComponent {
public:
    static RegionSelector* create() { return engine::create<RegionSelector>(); }
    void onAdd() override;
    bool serialize(void* message) override;  // tries again

private:
    struct Result {
        int region;
        double seconds;
        bool isGood;
    };
    void startHttpTest();
    void onAnswer(const Result& result);
    void getFastGameServer();

    std::vector<Result> results_;
};

}  // namespace component
