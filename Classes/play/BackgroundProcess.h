#pragma once

#include <memory>
#include <vector>

#include "app/GameComponent.h"

namespace DB {
struct TFactoryData;
}

// A job that looks after something while the player fights.
class ImplBackground {
public:
    virtual ~ImplBackground() = default;
    virtual void update(float seconds) = 0;
};

// Watches the factories' storages: one that is full raises the red dot of its goods and of the
// product menu. It changes no storage; the server's list and the product page do.
class BackgroundFactory : public ImplBackground {
public:
    BackgroundFactory();
    explicit BackgroundFactory(std::vector<DB::TFactoryData*> factories);
    void update(float seconds) override;
    // All factories that make these goods share one storage.
    bool isFullItemCategory(int category) const;

private:
    std::vector<DB::TFactoryData*> factories_;  // the table's rows
};

// Runs the jobs once a second of play; a paused game doesn't count. A part of the stage's scene.
class BackgroundProcess : public GameComponent {
public:
    static BackgroundProcess* create() { return engine::create<BackgroundProcess>(); }
    void onAdd() override;
    void onRemove() override;
    void update(float seconds) override;

private:
    float elapsed_ = 0;
    std::vector<std::unique_ptr<ImplBackground>> jobs_;
};
