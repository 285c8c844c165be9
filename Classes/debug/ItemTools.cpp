/*
 * Fills three debug pages with rows made from the game's tables: artifacts that can be raised,
 * heroes beside the row of a single weapon, and a market's slots. A shared helper turns an item
 * into a row and decides which buttons get an action. Requests for artifacts carry a callback that
 * refreshes the page, so the row follows the answer.
 */
#include "debug/ItemTools.h"

#include "app/AtlasComponent.h"
#include "tables/ArtifactData.h"
#include "tables/HeroData.h"
#include "tables/WeaponData.h"

using engine::format;

// An item with its ways to grow, as far as they are open to it now.
static ToolRow itemRow(const DB::TItemData& item, std::function<void()> buildUp,
                       std::function<void()> upgrade) {
    const bool canGrow = item.BuildUp < item.BuildUpMaximum;
    ToolRow::Button most{"강화 MAX"}, step{format("강화(%d)", item.BuildUpCost)},
        grade{"업그레이드"};
    if (canGrow) most.tap = [] {};
    // At build-up 10 of 10, or with a quantity of 0, the button is shown but has no tap.
    if (canGrow && item.Quantity > 0) step.tap = std::move(buildUp);
    // Grades 1 to 4 can rise; from 5 on the button has no tap.
    if (item.Grade < 5) grade.tap = std::move(upgrade);
    return {.name = std::to_string(item.Id),
            .text = format("등급:%d\n강화:%d\n수량:%d ", item.Grade, item.BuildUp, item.Quantity),
            .buttons = {most, step, grade}};
}

void DebugArtifact::fill() {
    AtlasComponent::of(this)->addAtlas("res/dev/ui/item/sheet_item_artifact.plist");
    DB::ArtifactData* const artifacts = DB::ArtifactData::get();
    rows("data_list", artifacts->items(), [=, this](const DB::TItemData* row) {
        const DB::TItemData* const item = artifacts->refreshed(row->Id);
        // The buttons' callbacks take this number along, not the item's pointer, so they don't
        // depend on where the record lies when one is tapped.
        const int id = item->Id;
        // Makes a new callback for the request at hand.
        const auto answered = [this] { return whenAnswered([this](int) { refresh(); }); };
        ToolRow shown = itemRow(
            *item, [=] { artifacts->buildUp(id, 1, answered()); },
            [=] { artifacts->upgrade(id, answered()); });
        shown.icon = engine::fill(item->Icon, item->Grade);
        shown.buttons.push_back({"+유물", [=, this] {
                                     artifacts->addCopies(id, 100);
                                     // No callback goes along with the copies, so the page is
                                     // refreshed at once.
                                     refresh();
                                 }});
        return shown;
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

// Its buttons do nothing yet.
void DebugWeapon::updateItemCell(int weapon) {
    std::vector<const DB::TItemData*> wanted;
    // Without such a weapon the vector stays empty, and no row is asked for.
    if (const auto* item = DB::WeaponData::get()->refreshed(weapon)) wanted.push_back(item);
    rows("weapon_list", wanted, [](const DB::TItemData* item) {
        return itemRow(
            *item, [] {}, [] {});
    });
}

void DebugItemMarket::fill() {
    onTap("btn_add_slot", [this] {
        slots_ += 10;
        part<engine::ScrollView>("inventory")->removeAllChildren();
    });
}
