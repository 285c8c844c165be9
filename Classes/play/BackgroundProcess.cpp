#include "play/BackgroundProcess.h"

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "notices/NoticeUIManager.h"
#include "tables/ResFactoryData.h"

BackgroundFactory::BackgroundFactory()
    : BackgroundFactory(DB::ResFactoryData::get()->factories()) {}

BackgroundFactory::BackgroundFactory(std::vector<DB::TFactoryData*> factories)
    : factories_(std::move(factories)) {}

void BackgroundFactory::update(float) {
    NoticeUIManager* const notices = NoticeUIManager::getInstance();
    if (notices->getNotice(NoticeUIManager::kState, content_id::kProductionMenu) == 1) return;
    for (const int category : {property::kBuildStone, property::kDungeonKey, property::kRuby}) {
        if (!isFullItemCategory(category)) continue;
        notices->setNotice(NoticeUIManager::kState, category, 1);
        events::post(events::noticeProduct);
    }
}

bool BackgroundFactory::isFullItemCategory(int category) const {
    int stored = 0;
    for (const DB::TFactoryData* factory : factories_) {
        if (factory->ItemCategory != item_category::kFactory ||
            factory->RewardCategory != category || factory->StorageLimit == 0)
            continue;
        stored += factory->StoredQuantity;
        if (stored >= factory->StorageLimit) return true;
    }
    return false;
}

void BackgroundProcess::onAdd() {
    GameComponent::onAdd();
    jobs_.push_back(std::make_unique<BackgroundFactory>());
}

void BackgroundProcess::onRemove() {
    if (GameController::getInstance()->isClosing()) return;
    jobs_.clear();
    GameComponent::onRemove();
}

void BackgroundProcess::update(float seconds) {
    GameComponent::update(seconds);
    if (!GameController::getInstance()->isPlaying()) return;
    elapsed_ += seconds;
    if (elapsed_ < 1) return;
    elapsed_ = 0;
    for (const auto& job : jobs_) job->update(seconds);
}
