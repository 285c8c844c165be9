#include "debug/ItemTools.h"

#include "app/AtlasComponent.h"
#include "tables/ArtifactData.h"
#include "tables/HeroData.h"

using engine::format;

void DebugArtifact::fill() {
    AtlasComponent::of(this)->addAtlas("res/dev/ui/item/sheet_item_artifact.plist");
    DB::ArtifactData* const artifacts = DB::ArtifactData::get();
    rows("data_list", artifacts->items(), [=, this](const DB::TItemData* row) {
        const DB::TItemData* const item = artifacts->refreshed(row->Id);
        const bool canGrow = item->BuildUp < item->BuildUpMaximum;
        const int id = item->Id;
        const auto answered = [this] { return whenAnswered([this](int) { refresh(); }); };
        ToolRow::Button most{"강화 MAX"}, buildUp{format("강화(%d)", item->BuildUpCost)},
            upgrade{"업그레이드"}, add{"+유물"};
        if (canGrow) most.tap = [] {};
        if (canGrow && item->Quantity > 0)
            buildUp.tap = [=] { artifacts->buildUp(id, 1, answered()); };
        if (item->Grade < 5) upgrade.tap = [=] { artifacts->upgrade(id, answered()); };
        add.tap = [=, this] {
            artifacts->addCopies(id, 100);
            refresh();
        };
        return ToolRow{
            std::to_string(id),
            format("등급:%d\n강화:%d\n수량:%d ", item->Grade, item->BuildUp, item->Quantity),
            engine::fill(item->Icon, item->Grade),
            {most, buildUp, upgrade, add}};
    });
}

void DebugWeapon::fill() {
    rows("hero_list", DB::HeroData::get()->heroes(), [this](const DB::THeroData* hero) {
        const int id = hero->Id;
        return ToolRow{.name = std::to_string(id),
                       .text = format("hero:%d", id),
                       .buttons = {{"선택", [this, id] { hero_ = id; }}}};
    });
}

void DebugItemMarket::fill() {
    onTap("btn_add_slot", [this] {
        slots_ += 10;
        part<engine::ScrollView>("inventory")->removeAllChildren();
    });
}
