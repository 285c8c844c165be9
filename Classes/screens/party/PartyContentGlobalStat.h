#pragma once

#include <vector>

#include "screens/party/PartyContentContainer.h"
#include "ui/TorvoPopup.h"

namespace DB {
struct TPassiveItemData;
}
namespace engine {
class Skeleton;
}

// A blessing's icon and level; a tap opens it.
class SlotGlobalStat : public Screen {
public:
    static SlotGlobalStat* create(const DB::TPassiveItemData& passive,
                                  std::function<void()> changed) {
        return engine::create<SlotGlobalStat>(passive, std::move(changed));
    }
    using Screen::init;
    bool init(const DB::TPassiveItemData& passive, std::function<void()> changed);

    const DB::TPassiveItemData& getData() const { return *passive_; }
    void updateSlot();

protected:
    void fill() override;
    void languageChanged() override { updateSlot(); }

private:
    const DB::TPassiveItemData* passive_ = nullptr;  // the table's
    std::function<void()> changed_;
};

// The party's blessings, one beside the other, and how far each group of them has grown.
class PartyContentGlobalStat : public PartyContent {
public:
    static PartyContentGlobalStat* create() { return engine::create<PartyContentGlobalStat>(); }
    bool init() override;

protected:
    void fill() override;
    void languageChanged() override { updateUI(); }

private:
    void loadGlobalStatList();
    void updateUI();
    std::vector<SlotGlobalStat*> slots_;  // the view's
};

// One blessing, what it gives now, and its next level for rubies. A tap raises it by one; whoever
// opened it hears of each change.
class PopupBuildUp : public TorvoPopup {
public:
    static PopupBuildUp* create(const DB::TPassiveItemData& passive,
                                std::function<void()> changed) {
        return engine::create<PopupBuildUp>(passive, std::move(changed));
    }
    using TorvoPopup::init;
    bool init(const DB::TPassiveItemData& passive, std::function<void()> changed);

protected:
    void fill() override;
    void languageChanged() override { setDataUI(); }

private:
    bool isHighest() const;
    bool isPayable() const;
    void setDataUI();
    void press();
    void refresh();  // here and behind it

    const DB::TPassiveItemData* passive_ = nullptr;  // the table's
    std::function<void()> changed_;
    engine::Skeleton* flash_ = nullptr;  // a child
};
