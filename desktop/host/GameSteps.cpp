/*
 * Runs named steps against the live game and reads single numbers back from it. A step arrives as
 * words: knows() checks the name and the number of words, then act() looks the step up in one
 * table and runs it with the words after the name. Its outcome goes to a callback as a number,
 * where the steps here use 0 for done and -1 for refused, and answers of the game's tables are
 * passed on as they come. value() is the reading side. Two hooks have to be installed beforehand:
 * countEarnings() for the totals of coins and keys, and listenForTools() for the steps that use
 * the tools menu.
 */
#include "GameSteps.h"

#include <algorithm>
#include <cstdlib>
#include <map>
#include <memory>
#include <sstream>

#include "SideSteps.h"
#include "app/Events.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "app/Links.h"
#include "app/PlayDataManager.h"
#include "app/SettingKeys.h"
#include "app/TimeManager.h"
#include "battle/DMGManager.h"
#include "battle/GameObjectCache.h"
#include "battle/Stage.h"
#include "data/Tables.h"
#include "debug/DebugTest.h"
#include "debug/Register.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "engine/files/TwinFile.h"
#include "modes/RubyMobObject.h"
#include "net/ServerManager.h"
#include "quests/QuestManager.h"
#include "stats/StatController.h"
#include "tables/ArtifactData.h"
#include "tables/BossModeData.h"
#include "tables/DailyDungeonData.h"
#include "tables/DailyGiftData.h"
#include "tables/DungeonData.h"
#include "tables/HeroData.h"
#include "tables/PassiveItemData.h"
#include "tables/QuestData.h"
#include "tables/ShopData.h"
#include "tables/StageModeData.h"
#include "tables/WeaponData.h"
#include "ui/SceneHudManager.h"

namespace host::game {

namespace {

using Done = std::function<void(int)>;
using DB::UnitData;
using engine::ValueMap;

GameController& player() {
    return *GameController::getInstance();
}

// Those that answer with a code, the only entry of a map. The others may point to anything.
constexpr std::string_view kCoded[] = {"BuildUpItem",
                                       "BuildupItem",
                                       "UpgradeItem",
                                       "DoUserDailyGift",
                                       "CollectTheProduct",
                                       "ChangeUserLanguage",
                                       "ChangeUserNickname",
                                       "DoUserRequest",
                                       "BeginPlay",
                                       "EndPlay",
                                       "BeginBossPlay",
                                       "EndBossPlay",
                                       "BeginEventPlay",
                                       "EndEventPlay",
                                       "ChangeUserHeroSkinNum",
                                       "ChangeUserHeroSkillSlotNum"};

void ask(UnitData::Type table, const std::string& operation, ValueMap arguments, Done done) {
    // The name is compared letter by letter, which is why both spellings of the first entry are
    // listed. An operation that answers with a code but is missing from the list would be reported
    // as 0, even when refused.
    const bool isCoded = std::ranges::find(kCoded, operation) != std::end(kCoded);
    DB::table(table)->callbackData(operation, &arguments, [done, isCoded](void* answer) {
        done(isCoded && answer ? static_cast<ValueMap*>(answer)->begin()->second.asInt() : 0);
    });
}

// The price goes first, and comes back when the server refuses.
void buy(int type, int id, int price, Done done) {
    // Too few rubies: -1 at once, with nothing taken and nothing sent.
    if (player().getPropertyToInt(property::kRuby) < price) return done(-1);
    player().subProperty(property::kRuby, price);
    DB::ShopData::get()->buy(id, static_cast<DB::ShopData::BuyType>(type), [price, done](int code) {
        // Codes above 9 count as a refusal. With 50 rubies and a price of 30, the balance is 20
        // while waiting; code 10 brings it back to 50, and code 0 leaves it at 20.
        if (code > 9) player().addProperty(property::kRuby, price, 0);
        done(code);
    });
}

// Text that isn't a number becomes 0. The place isn't checked, so the words must have passed
// knows() first.
int number(const Words& words, std::size_t place) {
    return std::atoi(words[place].c_str());
}

// Of "KEY=VALUE": numbers, true and false become what they look like; KEY="7" is a text.
ValueMap valuesFrom(const Words& words, std::size_t first) {
    ValueMap values;
    for (std::size_t i = first; i < words.size(); ++i) {
        // The first sign divides the word, so a value may contain more of them: A=b=c gives the
        // key A and the text b=c. knows() has already turned away words without a sign or without
        // a key.
        const std::size_t sign = words[i].find('=');
        const std::string text = words[i].substr(sign + 1);
        // The value starts as text and changes type only if the new type prints back to the same
        // text. "7" becomes an integer, while "007" would come back as "7" and so stays text.
        // Quotes are tested first, which keeps "7" in quotes a text, and integers go before
        // fractions.
        engine::Value value(text);
        if (text.size() > 1 && text.front() == '"' && text.back() == '"')
            value = engine::Value(text.substr(1, text.size() - 2));
        else if (text == "true" || text == "false")
            value = engine::Value(text == "true");
        else if (engine::Value(value.asInt()).asString() == text)
            value = engine::Value(value.asInt());
        else if (engine::Value(value.asDouble()).asString() == text)
            value = engine::Value(value.asDouble());
        // When a key is given twice, the later value replaces the earlier one.
        values[words[i].substr(0, sign)] = value;
    }
    return values;
}

// An operation of a table, in the first form that knows its name.
void operate(int kind, const std::string& operation, ValueMap values, Done done) {
    // The kind is cast as it stands, so it has to be a number of the enumeration.
    UnitData* table = DB::table(static_cast<UnitData::Type>(kind));
    // The same name may belong to any of these calls, which differ in how they take the values and
    // how they answer. The forms borrow the locals by reference, as they run before this method
    // returns; the callbacks inside them copy `done`, since an answer may come later.
    const std::function<void()> forms[] = {
        [&] { ask(static_cast<UnitData::Type>(kind), operation, values, done); },
        [&] { table->callbackData(operation, values, [done](const ValueMap&) { done(0); }); },
        [&] { table->callbackList(operation, &values, [done](std::vector<void*>&) { done(0); }); },
        [&] {
            table->callbackList(operation, values, [done](std::vector<ValueMap>&) { done(0); });
        },
        [&] { done(table->setData(operation, &values)); },
        [&] { done(table->setData(operation, std::as_const(values))); },
        [&] { done(table->isData(operation, values)); },
        [&] { done(table->getData(operation, &values) ? 0 : -1); },
    };
    // std::out_of_range is read as "this form doesn't know the name" and leads on to the next one.
    // The first form that returns normally ends the method, so the order of the list decides when
    // two forms know the same name.
    for (const auto& form : forms) {
        try {
            return form();
        } catch (const std::out_of_range&) {
        }
    }
    // No form knew the name. `done` is still called, so that whoever waits for the step gets an
    // answer.
    engine::log::error("Table %d has no operation \"%s\"", kind, operation.c_str());
    done(-1);
}

// Empty until listenForTools() fills it. Calling an empty std::function throws, so the steps
// "tool" and "tools" need that call first.
std::function<void()> toolsOpened;

struct Action {
    // The exact number of words after the name, or the least number if the step takes values.
    std::size_t words;
    // Gets the words without the step's name, so w[0] is the first argument.
    std::function<void(const Words&, Done)> run;
    bool takesValues = false;  // any number of KEY=VALUE after the words
};

// The table is built on the first call and lives as long as the program, so references into it
// stay valid.
const std::map<std::string, Action>& actions() {
    static const std::map<std::string, Action> all = {
        {"earn",
         {2,
          [](const Words& w, Done done) {  // as if monsters had dropped it
              const std::map<std::string, int> kinds = {{"coin", property::kCoin},
                                                        {"key", property::kDungeonKey}};
              const auto kind = kinds.find(w[0]);
              // The amount is read as a BigInteger, so it may exceed an int. An unknown kind
              // changes nothing and answers -1.
              if (kind != kinds.end()) player().addProperty(kind->second, BigInteger(w[1]), 0);
              done(kind == kinds.end() ? -1 : 0);
          }}},
        {"lose",  // as if nobody stood any more
         {0,
          [](const Words&, Done done) {
              events::post(events::zoneRestart);
              done(0);
          }}},
        {"time-out",  // as if the master's time were over
         {0,
          [](const Words&, Done done) {
              events::post(events::showZoneFail);
              done(0);
          }}},
        {"blow",  // of the knight, which had been on its way to each monster
         {0,
          [](const Words&, Done done) {
              GameObject* const knight =
                  GameObjectCache::getInstance()->getCacheObjectFromID(10100001);
              // A copy of the list: blows may remove objects from the stage, and the loop must not
              // walk a list that changes under it.
              const std::vector<GameObject*> all = Stage::current()->getGameObjectList();
              for (GameObject* object : all)
                  if (object->getClassType() & class_type::kMonster)
                      DMGManager::getInstance()->damage(knight, object);
              done(0);
          }}},
        {"fall",  // a hero of the party, by a monster's blow
         {1,
          [](const Words& w, Done done) {
              GameObject* const hero =
                  GameObjectCache::getInstance()->getCacheObjectFromID(number(w, 0));
              // Each blow is as strong as the health that is left, yet one may not be enough, so
              // they repeat for as long as the hero can be hit. The limit of 100 ends the loop if
              // he never falls.
              for (int blows = 0; hero->canBeHit() && blows < 100; ++blows)
                  hero->damage(hero->getHP());
              // The flag decides, not the number of blows: a hero who couldn't be hit and isn't
              // dead gives -1.
              done(hero->has(object_flag::kDead) ? 0 : -1);
          }}},
        {"rest",  // the party pauses, so that nothing comes but what the play does
         {0,
          [](const Words&, Done done) {
              GameController::getInstance()->pause();
              done(0);
          }}},
        {"buy",  // a package (3), which only the app's store sells
         {3,
          [](const Words& w, Done done) { buy(number(w, 0), number(w, 1), number(w, 2), done); }}},
        // The day's gift has been looked at: it doesn't open by itself until tomorrow.
        {"gift-seen",
         {0,
          [](const Words&, Done done) {
              // The answer is dropped; the call is made for its effect.
              TimeManager::getInstance()->isSameAsDateOfGamePlay(setting::kDailyResetAttendance);
              engine::settings::flush();  // the play may restart the game next
              done(0);
          }}},
        {"work",
         {2,
          [](const Words& w, Done done) {
              QuestManager::getInstance()->work(number(w, 0), number(w, 1));
              done(0);
          }}},
        {"enter", {1, [](const Words& w, Done done) { side::enter(number(w, 0), done); }}},
        {"mode",
         {1,
          [](const Words& w, Done done) {
              events::post(events::playMode, {{"play.mode", w[0]}});
              done(0);
          }}},
        {"compare-road", {0, [](const Words&, Done done) { side::compareRoad(done); }}},
        {"days-party",  // for the dungeon of this day: heroes, with a comma after each
         {1,
          [](const Words& w, Done done) {
              // The weekday is part of the key, so each day of the week keeps a party of its own.
              // The text is stored as given, commas included.
              engine::settings::setText(engine::format(setting::kSavedDailyFormation,
                                                       TimeManager::getInstance()->getWeekDay()),
                                        w[0]);
              done(0);
          }}},
        {"boss",
         {2,
          [](const Words& w, Done done) {
              DB::BossModeData::get()->beginPlay(number(w, 0), number(w, 1), done);
          }}},
        {"boss-end",
         {2,
          [](const Words& w, Done done) {  // seconds, result
              DB::BossModeData::get()->endPlay({number(w, 0), number(w, 1), 1, 1}, done);
          }}},
        {"treasure",
         {2,
          [](const Words& w, Done done) {
              DB::DungeonData::get()->beginPlay(number(w, 0), number(w, 1), done);
          }}},
        {"treasure-end",
         {3,
          [](const Words& w, Done done) {  // dungeon, level, result
              // The level goes into the result twice, as second and as fifth number; the 30 and
              // the final 1 are fixed.
              const int level = number(w, 1);
              DB::DungeonData::get()->endPlay({number(w, 0), level, 30, number(w, 2), level, 1},
                                              done);
          }}},
        {"daily",
         {1, [](const Words& w,
                Done done) { DB::DailyDungeonData::get()->beginPlay(number(w, 0), 1, done); }}},
        {"daily-end",
         {1, [](const Words& w,
                Done done) { DB::DailyDungeonData::get()->endPlay(30, number(w, 0), done); }}},
        {"section",
         {0,
          [](const Words&, Done done) {
              // This answer is a list and not a code, so an empty list is taken as the refusal.
              DB::StageModeData::get()->beginPlay(
                  [done](const auto& stages) { done(stages.empty() ? -1 : 0); });
          }}},
        {"section-end",
         {1,
          [](const Words& w, Done done) {  // the last stage
              PlayDataManager& play = *PlayDataManager::getInstance();
              play.setPlayModeResult(1);
              // The recent stage stays at the last one played, while the current stage is set to
              // it and then moved on; the increment has to come after the setting. All of this
              // precedes endPlay(), which gets no stage as an argument.
              play.setRecentStageNum(number(w, 0));
              play.setCurrentStage(number(w, 0));
              play.incCurrentStage();
              // The callback brings no code, so this step reports 0 whenever it is answered.
              DB::StageModeData::get()->endPlay([done] { done(0); });
          }}},
        {"zone-end",
         {0,
          [](const Words&,
             Done done) {  // as if the zone's master had fallen, and its gift were taken
              PlayDataManager& play = *PlayDataManager::getInstance();
              // The stage is set before the score and the event, so that whatever reacts to them
              // finds stage 100.
              play.setCurrentStage(100);
              play.addMonsterScore(class_type::kStageBoss);
              events::post(events::zoneClear);
              done(0);
          }}},
        {"tools",
         {0,
          [](const Words&, Done done) {
              openTools();
              done(0);
          }}},
        {"tool",  // by its name in the menu's table; a few take a value
         {1,
          [](const Words& w, Done done) {
              // Tells the listener as openTools() does, but posts no event: the tool is used
              // directly, without opening the menu.
              toolsOpened();
              const ValueMap values = valuesFrom(w, 1);
              // A tool takes a single text, so just the first entry of the map counts and its key
              // is ignored. Without values the text is empty.
              const std::string value = values.empty() ? "" : values.begin()->second.asString();
              done(debug::DebugTest::use(w[0], value) ? 0 : -1);
          },
          true}},
        {"request",
         {1,
          [](const Words& w, Done done) {
              // `done` is passed on unchanged, so the step ends with whatever code the server call
              // gives it.
              ServerManager::getInstance()->sendServer(
                  static_cast<GameServer::Request::Type>(number(w, 0)), done, nullptr,
                  valuesFrom(w, 1));
          },
          true}},
        {"table",
         {2, [](const Words& w, Done done) { operate(number(w, 0), w[1], valuesFrom(w, 2), done); },
          true}},
    };
    return all;
}

// The running totals and the file that keeps them. The file is null until countEarnings() has
// opened it.
struct Earnings {
    std::unique_ptr<engine::files::TwinFile> file;
    BigInteger coins, keys;
};
Earnings& earnings() {
    static Earnings all;
    return all;
}

// Goes through the children of the dungeon's layout and counts those of the one class that report
// a collision. Without that layout the answer is 0.
int crowsInTheRing() {
    int count = 0;
    if (const engine::Node* const field =
            SceneHudManager::getInstance()->getChild("dungeon.layout"))
        for (const auto& child : field->children())
            if (const auto* crow = dynamic_cast<const RubyMobObject*>(child.get()))
                count += crow->isCollision();
    return count;
}

// Coins that he holds, or has put into levels, and was never told of.
BigInteger surplus() {
    // What is held, less what was reported, plus the price of each level bought. Holding 500 with
    // 700 reported, and one hero at level 3 whose steps cost 100 and 150, gives 500 - 700 + 250 =
    // 50. A hero at level 1 adds nothing, and coins spent on other things lower the sum.
    BigInteger sum = player().getCoin() - earnings().coins;
    for (const DB::THeroData* hero : tables::heroes())
        for (int level = 1; level < hero->Lv; ++level)
            sum += BigInteger(DB::HeroData::get()->levelUp(level)->Cost);
    return sum;
}

}  // namespace

void countEarnings(const std::string& folder) {
    earnings().file = std::make_unique<engine::files::TwinFile>(folder + "/earned");
    // Takes up the totals of the last run, in the order in which they are written below: coins, a
    // space, keys.
    std::istringstream(earnings().file->read()) >> earnings().coins >> earnings().keys;
    // The new hook holds the old one and calls it at the end. It must go in after the game has set
    // its own, or it would be replaced, and just once: a second layer would add each amount twice.
    Links::get().questWork = [count = Links::get().questWork](int goal, const BigInteger& amount) {
        Earnings& all = earnings();
        if (goal == quest_goal::kCoins) all.coins += amount;
        if (goal == quest_goal::kKeys) all.keys += amount;
        // Written at each change of coins or keys, so the totals outlast a restart in the middle
        // of play; other goals leave the file alone.
        if (goal == quest_goal::kCoins || goal == quest_goal::kKeys)
            all.file->write(all.coins.to_string() + " " + all.keys.to_string());
        // The earlier hook, if there was one, still hears of every goal, with the amount
        // unchanged.
        if (count) count(goal, amount);
    };
}

void listenForTools(std::function<void()> opened) {
    // Stored before the tools are registered, so the listener is in place by the time a tool can
    // be found.
    toolsOpened = std::move(opened);
    registerTools();
}

void openTools() {
    // The listener hears of it before the event goes out.
    toolsOpened();
    events::post(events::debugTest);
}

bool knows(const Words& words) {
    if (words.empty()) return false;
    // A tool's name is checked here as well, so an unknown tool is turned away before anything
    // runs.
    if (words[0] == "tool" && (words.size() < 2 || !debug::DebugTest::has(words[1]))) return false;
    const auto action = actions().find(words[0]);
    if (action == actions().end()) return false;
    const auto& [least, run, takesValues] = action->second;
    const std::size_t count = words.size() - 1;
    // Either the exact number of words, or more if each extra one has a sign with a key before it.
    // find() + 1 is 0 without a sign and 1 for a leading one, and both fail; "A=" gives 2 and
    // passes with an empty value. "request 12 A=1" has two words where one is the least, and
    // passes.
    return count == least ||
           (takesValues && count > least &&
            std::all_of(words.begin() + 1 + static_cast<std::ptrdiff_t>(least), words.end(),
                        [](const std::string& word) { return word.find('=') + 1 > 1; }));
}

void act(const Words& words, std::function<void(int)> done) {
    // Checks nothing itself: an unknown name throws from at(), and the steps read their words by
    // place. Call it after knows() has agreed.
    actions().at(words[0]).run(Words(words.begin() + 1, words.end()), std::move(done));
}

std::optional<std::string> value(const std::string& name, int id) {
    const std::map<std::string, int> currencies = {{"coin", property::kCoin},
                                                   {"ruby", property::kRuby},
                                                   {"key", property::kDungeonKey},
                                                   {"stone", property::kBuildStone}};
    // Currencies are looked up first and ignore the id.
    if (const auto currency = currencies.find(name); currency != currencies.end())
        return player().getPropertyToBigInt(currency->second).to_string();
    // Here the id picks the total: that of coins gives the coins, any other the keys.
    if (name == "earned")
        return (id == property::kCoin ? earnings().coins : earnings().keys).to_string();
    if (name == "surplus") return surplus().to_string();
    if (name == "targets") return std::to_string(crowsInTheRing());
    if (name == "zone") return std::to_string(PlayDataManager::getInstance()->getCurrentZone());
    if (name == "pauses") return std::to_string(player().getPauseCount());
    if (name == "stage") return std::to_string(PlayDataManager::getInstance()->getCurrentStage());
    // An id that isn't a hero's skips this block, and a hero's id with another name falls through
    // it, so the names below are tried in both cases.
    if (const DB::THeroData* hero = DB::HeroData::get()->hero(id)) {
        if (name == "level") return std::to_string(hero->Lv);
        if (name == "build") return std::to_string(hero->BuildUp);
        if (name == "skill") return std::to_string(hero->SkillSlotNum);
        if (name == "state") return std::to_string(hero->ActiveState);
        if (name == "place") return std::to_string(hero->PositionId);  // 0 = not on the ground
        // Worked out only after the plain fields have been ruled out, as just attack and health
        // need it.
        const Stat stats = StatController::getInstance()->getFinalStat(id);
        if (name == "attack") return stats.getAD().to_string();
        if (name == "health") return stats.getHP().to_string();
    }
    if (name == "gifts") return std::to_string(DB::DailyGiftData::get()->info().DailyCount);
    if (name == "quest")
        if (const auto* quest =
                DB::QuestData::get()->dailyQuests().find(&DB::TQuestDailyData::Id, id))
            return std::to_string(quest->Work);
    if (name == "bought")  // of a daily offer
        if (const DB::TShopDaily* offer = DB::ShopData::get()->dailyOffer(id))
            return std::to_string(offer->BuyCount);
    if (name == "entered")
        if (const DB::TEventDungeonData* dungeon = DB::DungeonData::get()->dungeon(id))
            return std::to_string(dungeon->EnterCount);
    if (name == "blessing")
        if (const DB::TPassiveItemData* passive = DB::PassiveItemData::get()->item(id))
            return std::to_string(passive->BuildUp);
    // Weapons and artifacts share the same fields, so one id is tried as a weapon first and then
    // as an artifact.
    const DB::TItemData* item = DB::WeaponData::get()->item(id);
    if (!item) item = DB::ArtifactData::get()->item(id);
    if (item) {
        if (name == "copies") return std::to_string(item->Quantity);
        if (name == "grade") return std::to_string(item->Grade);
        if (name == "steps") return std::to_string(item->BuildUp);
    }
    // No value at all, which lets the caller tell an unknown name or id from a real 0.
    return std::nullopt;
}

}  // namespace host::game
