#include "debug/HeroTools.h"

#include "app/AtlasComponent.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "battle/GameObjectCache.h"
#include "debug/ToolServers.h"
#include "engine/base/Random.h"
#include "engine/layout/LayoutLoader.h"
#include "skills/Buff.h"
#include "stats/StatController.h"
#include "tables/BuffData.h"
#include "tables/HeroData.h"
#include "ui/LightCSLoader.h"

using engine::format;

// --- levels ---

namespace {

// 1, 10 or 100 levels, with chances of a half, a quarter and a quarter.
int randomLevels() {
    const auto heads = [] {
        return 2 * (static_cast<float>(engine::random::rand()) * 0x1p-31f) - 1 > 0;
    };
    return heads() ? 1 : heads() ? 10 : 100;
}

BigInteger priceOf(int level, int levels) {
    BigInteger price;
    for (int at = level; at < level + levels; ++at)
        if (const DB::THeroLevelData* row = DB::HeroData::get()->levelUp(at))
            price += BigInteger(row->Cost);
    return price;
}

}  // namespace

bool DebugCharacterUpgrade::init() {
    if (!load("debug_character_upgrade", "Character Upgrade Manager")) return false;
    upgrade_ = UI::Hero::HeroUpgradeComponent::create();
    return addComponent(upgrade_);
}

void DebugCharacterUpgrade::fill() {
    AtlasComponent::of(this)->addAtlas("res/dev/ui/common/sheet_common_icon.plist");
    onTap("btn_reload", [this] { reload(); });
    reload();
}

void DebugCharacterUpgrade::reload() {
    rows("character_list", DB::HeroData::get()->ownedHeroes(), [this](const DB::THeroData* hero) {
        const int id = hero->Id, levels = randomLevels();
        return ToolRow{std::to_string(id),
                       format("Lv: %d Bd: %d", hero->Lv, hero->BuildUp),
                       engine::fill(hero->Icon, hero->SkinNum),
                       {{format("Lv +1\n(%s)", priceOf(hero->Lv, 1).to_currency().c_str()),
                         [=, this] { levelUp(id, 1); }},
                        {format("Lv +%d", levels), [=, this] { levelUp(id, levels); }},
                        {"Build +1", [=, this] { buildUp(id, 1); }}}};
    });
}

// The server takes the price of a level from what the player has earned. So he earns it first.
void DebugCharacterUpgrade::levelUp(int hero, int levels) {
    const int level = DB::HeroData::get()->hero(hero)->Lv;
    const BigInteger price = priceOf(level, levels);
    if (level < DB::HeroData::kHighestLevel) GameController::getInstance()->addCoin(price);
    upgrade_->levelUp(hero, levels, price);
    events::post(events::updateHeroLevel, DB::HeroData::get()->hero(hero));
    refresh();
}

void DebugCharacterUpgrade::buildUp(int hero, int steps) {
    upgrade_->buildUp(hero, steps);
    refresh();
}

void DebugCharacterBuildup::fill() {
    rows("character_list", DB::HeroData::get()->heroes(), [this](const DB::THeroData* hero) {
        ToolRow row{.buttons = {{}, {}, {}, {}}};
        if (hero->Id == hero_)
            row.text = format("%d 레벨: %d\n강화: %d", hero->Id, hero->Lv, hero->BuildUp);
        return row;
    });
}

void DebugCharacterBuildup::updateHeroCell(int hero) {
    hero_ = hero;
    refresh();
}

// --- activation ---

void DebugHeroActive::fill() {
    AtlasComponent::of(this)->addAtlas("res/dev/ui/common/sheet_common_icon.plist");
    rows("data_list", DB::HeroData::get()->heroes(), [this](const DB::THeroData* hero) {
        using DB::HeroData;
        const int id = hero->Id, state = hero->ActiveState;
        ToolRow::Button activate{"활성"};
        if (state <= HeroData::kNotOwned) activate.tap = [this, id] { addHero2Server(id); };
        constexpr engine::Color3 kWhite{255, 255, 255}, kGreen{0, 255, 0}, kGrey{166, 166, 166};
        return ToolRow{std::to_string(id),
                       format("hero:%d\n name: %s", id, hero->HeroName.c_str()),
                       engine::fill(hero->Icon, hero->SkinNum),
                       {activate},
                       state == HeroData::kOwned         ? kWhite
                       : state == HeroData::kOnTheGround ? kGreen
                                                         : kGrey};
    });
}

// He is the player's also when this page has gone by then.
void DebugHeroActive::addHero2Server(int hero) {
    const auto answered = [self = engine::Weak<DebugHeroActive>(this),
                           hero](const engine::HttpResponse& answer) {
        if (!answer.succeeded || answer.status != 200) return;
        // He may have come meanwhile: he would begin anew, at the first level.
        DB::HeroData* const heroes = DB::HeroData::get();
        if (heroes->hero(hero)->ActiveState <= DB::HeroData::kNotOwned)
            heroes->addHero(hero, DB::HeroData::kOwned, 0);
        if (self) self->refresh();
    };
    tool_servers::ask(
        tool_servers::Method::Post, "/api/heroes", answered,
        format("{ \"UserID\": %s, \"HeroID\": %d }", tool_servers::playerId().c_str(), hero));
}

// --- one of the heroes ---

void DebugHeroes::listHeroes(std::function<void(const DB::THeroData&)> chosen) {
    fillList(
        part<engine::ListView>("list_hero"), DB::HeroData::get()->heroes(),
        [&](const DB::THeroData* hero) {
            engine::Node* const slot =
                Torvo::LightCSLoader::getInstance()->createNode("res/a_debug/node_hero_cell.csb");
            if (!slot) return slot;
            slot->setName(std::to_string(hero->Id));
            auto* const button = slot->find<engine::Button>("button");
            button->setTitleText(hero->HeroName);
            onTap(button, [hero, chosen] { chosen(*hero); });
            return slot;
        },
        0);
}

void DebugHeroSkill::fill() {
    listHeroes([this](const DB::THeroData& hero) {
        hero_ = hero.Id;
        clearChoices();
    });
    choices(4, [this](engine::CheckBox*) {
        if (hero_ == 0) clearChoices();
    });
}

void DebugHeroStat::fill() {
    listHeroes([this](const DB::THeroData& hero) {
        const GameObject& fighter = *GameObjectCache::getInstance()->getCacheObjectFromID(hero.Id);
        part<engine::Text>("txt_stat")
            ->setText(format("target:%s level: %d build: %d\nelement AT: %d DT: %d\n\n",
                             hero.HeroName.c_str(), fighter.getLevel(), fighter.getBuild(),
                             static_cast<int>(fighter.getAT()), static_cast<int>(fighter.getDT())) +
                      std::string(8, '\n'));
    });
}

// --- stats ---

void DebugStat::fill() {
    choices(6, [this](engine::CheckBox* box) { loadContainerList(engine::layout::dataOf(box)); });
    loadContainerList("");
}

// All of them without a name.
void DebugStat::loadContainerList(const std::string& name) {
    StatController* const stats = StatController::getInstance();
    std::vector<StatContainer*> wanted;
    for (StatContainer* container : stats->getStatContainers())
        if (name.empty() || container->getName() == name) wanted.push_back(container);
    rows("container_list", wanted, [stats](const StatContainer* container) {
        const int id = container->getContainerID();
        // Its stats are taken from their rows again, which changes nothing that one sees.
        const auto update = [=] {
            for (const auto& stat : container->getStatArray())
                stats->updateContainerStatData(id, stat->getStatData(), stat->getBuild());
        };
        return ToolRow{
            std::to_string(id),
            format("id:%d stats:%d build:%d", id, container->getSize(), container->getBuild()),
            "",
            {{"선택", update}}};
    });
}

void DebugBuff::fill() {
    addChild(BuffSlots::create());
    choices(2, [this](engine::CheckBox* box) { loadList(box->tag()); });
    loadList(1);
}

void DebugBuff::loadList(int type) {
    constexpr int kKnight = 10100001;
    rows("buff_list", DB::BuffData::get()->ofType(type), [this](const DB::TBuffData* buff) {
        const auto mark = [id = buff->Id] {
            GameObjectCache::getInstance()->getCacheObjectFromID(kKnight)->setBuffID(id);
        };
        return ToolRow{
            std::to_string(buff->Id),
            format("id:%d \ntargets:%d time.left:%d", buff->Id, buff->Targets, buff->TimeLeft),
            "",
            {{"Buff.On", mark}, {"Stat", [this, id = buff->Id] { loadStatList(id); }}}};
    });
}

void DebugBuff::loadStatList(int buff) {
    rows("stat_list", StatController::getInstance()->getFinalStatList(buff), [](const Stat* stat) {
        return ToolRow{.text = format("container.id:%d stat.id:%d build:%d \ntype:%s value:%s",
                                      stat->getContainer()->getContainerID(),
                                      stat->getStatData()->StatId, stat->getContainer()->getBuild(),
                                      stat->getName(), stat->getValue().to_currency().c_str())};
    });
}

// --- buffs as icons ---

bool BuffSlots::init() {
    if (!Node::init()) return false;
    setName(kName);
    for (const char* sheet : {"base", "icon"})
        AtlasComponent::of(this)->addAtlas(
            format("res/dev/ui/common/sheet_common_%s.plist", sheet));
    return true;
}

void BuffSlots::addBuff(int id) {
    if (Buff* const buff = BuffFactory::create(id)) addChild(buff);
    updateBuffSlot();
}

void BuffSlots::removeBuff(int id) {
    for (const auto& buff : children())
        if (static_cast<Buff*>(buff.get())->getBuffID() == id) buff->removeFromParent();
    updateBuffSlot();
}

void BuffSlots::updateBuffSlot() {
    constexpr int kColumns = 4;
    constexpr float kSize = 46, kMargin = 10;
    int place = 0;
    for (const auto& buff : children()) {
        const engine::Vec2 cell(static_cast<float>(place % kColumns),
                                static_cast<float>(place / kColumns));
        buff->setPosition(cell * (kSize + kMargin) +
                          engine::Vec2{kMargin + kSize / 2, kMargin + kSize / 2});
        ++place;
    }
}
