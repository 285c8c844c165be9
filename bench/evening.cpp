// How far one comes in an evening. Four players sit in front of the real game, with its server, for
// three hours of game time, and a line tells every quarter of an hour how each of them fares:
//
//     bench_evening [PLAYER [SEED [PICTURES]]]    one of them only, with a picture at every line
//
// They touch what a finger would touch: the ground, the heroes' cards, the way stone, the gift of a
// zone. What they buy and claim they ask the tables for, as the screens do. Lairs aren't fought but
// won, by a party that is strong enough for them and away for as long as it takes; treasures and
// the dungeon of the day are left out.
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdio>
#include <cstring>
#include <map>
#include <string>
#include <vector>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/PlayDataManager.h"
#include "app/SettingKeys.h"
#include "data/Database.h"
#include "data/Goods.h"
#include "engine/app/Clock.h"
#include "engine/app/Director.h"
#include "engine/app/Scheduler.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "engine/scene/Touches.h"
#include "host/Device.h"
#include "host/GameSteps.h"
#include "host/Screen.h"
#include "quests/QuestManager.h"
#include "screens/shop/Purchase.h"
#include "tables/ArtifactData.h"
#include "tables/BossModeData.h"
#include "tables/HeroData.h"
#include "tables/PassiveItemData.h"
#include "tables/QuestData.h"
#include "tables/ResFactoryData.h"
#include "tables/ShopData.h"
#include "tables/UserMessageData.h"
#include "tables/WeaponData.h"

namespace {

struct Player {
    const char* name;
    const char* story;
    float tapsASecond;
    bool buysLevels;
    bool spends;  // stones, rubies and copies, and collects what waits for him
};

constexpr Player kPlayers[] = {
    {"looker", "taps nothing but the gifts", 0, false, false},
    {"idler", "buys what he can, and never taps the ground", 0, true, true},
    {"tapper", "taps three times a second and buys what he can", 3, true, true},
    {"miser", "taps three times a second and never buys", 3, false, false},
};

constexpr int kBlessings[] = {32701001, 32702001};  // attack and health
constexpr int kArtifactChest = 31600004, kWeaponChest = 31600002;
constexpr int kLair = 50220001, kLairsOpen = 35, kLairSeconds = 45;
constexpr char kYes[] = "btn_ok>label_value";  // of a question
constexpr int kFighting = 1, kPressing = 2;    // fingers

void act(const char* action, const std::vector<int>& numbers) {
    host::game::Words words = {action};
    for (const int number : numbers) words.push_back(std::to_string(number));
    host::game::act(words, [](int) {});
}

class Evening : public engine::Object {
public:
    // `camera` takes a picture at every line; null for none.
    Evening(const Player& player, host::Device* camera) : player_(player), camera_(camera) {
        every(1, [this] { play(); });
        if (player.tapsASecond > 0) every(1 / player.tapsASecond, [this] { fight(); });
        if (player.buysLevels) every(1.3f, [this] { buyLevels(); });
        if (player.spends) every(20, [this] { spend(); });
        if (player.spends) every(2, [this] { walkBack(); });
    }

private:
    template <class Call>
    void every(float seconds, Call call) {
        engine::Scheduler::instance().schedule(this, std::to_string(seconds), seconds,
                                               [this, call](float) {
                                                   if (begins()) call();
                                               });
    }

    // From the first stage on.
    bool begins() {
        if (began_ > 0) return true;
        const engine::Node* const scene = engine::Director::instance().runningScene();
        if (!scene || scene->name() != "stage") return false;
        began_ = engine::clock::monotonicSeconds();
        lastLevel_ = began_;
        // Whoever lost, to a master or on the way, rises again.
        events::hear(events::heroHolyMode, events::kAfterNodes, [this] {
            ++defeats_;
            if (PlayDataManager::getInstance()->getCurrentStage() >= 100) ++masters_;
        });
        std::printf(
            "\n%s: %s\n  min  zone-stage   level  build-up  defeats (by masters)  longest "
            "without a level      coins  rubies  stones  keys\n",
            player_.name, player_.story);
        return true;
    }

    static void touch(int finger, const char* name) {
        if (const engine::Node* node = host::screen::find(name))
            touch(finger, host::screen::middleOf(*node));
    }
    static void touch(int finger, engine::Vec2 place) {
        engine::Touches::instance().begin(finger, place);
        engine::Scheduler::instance().post(
            [finger, place] { engine::Touches::instance().end(finger, place); });
    }

    void fight() {
        if (!isAsked_) touch(kFighting, "stage.touch");
    }

    // Once a second.
    void play() {
        skipLesson();
        if (!isAsked_) answer();
        const double now = engine::clock::monotonicSeconds();
        int levels = 0;
        for (const DB::THeroData* hero : DB::HeroData::get()->ownedHeroes())
            levels += hero->Lv + hero->BuildUp;
        if (levels != levels_) {
            const DB::THeroData* const knight = DB::HeroData::get()->hero(10100001);
            level_ = knight->Lv + knight->BuildUp;
            levels_ = levels;
            longest_ = std::max(longest_, now - lastLevel_);
            lastLevel_ = now;
        }
        const int minutes = static_cast<int>(now - began_) / 60;
        if (minutes / 15 > lines_) {
            ++lines_;
            tell(minutes);
        }
    }

    void tell(int minutes) {
        const auto has = [](const char* name) { return *host::game::value(name, 0); };
        const DB::THeroData* const knight = DB::HeroData::get()->hero(10100001);
        const PlayDataManager& progress = *PlayDataManager::getInstance();
        std::printf("  %3d  %4d-%-3d  %9d  %8d  %7d %-12s  %18.0f s  %14s  %6s  %6s  %4s\n",
                    minutes, progress.getCurrentZone(), progress.getCurrentStage(), knight->Lv,
                    knight->BuildUp, defeats_, ("(" + std::to_string(masters_) + ")").c_str(),
                    std::max(longest_, engine::clock::monotonicSeconds() - lastLevel_),
                    BigInteger(has("coin")).to_currency().c_str(), has("ruby").c_str(),
                    has("stone").c_str(), has("key").c_str());
        std::fflush(stdout);
        if (camera_) camera_->takePicture(engine::format("%03d.png", minutes));
        longest_ = 0;
    }

    // What shows of itself: a zone's gift, a tale, who has joined, and what is new.
    static void answer() {
        for (const char* button : {"OfflineRewardPopup>btn_left", "btn_receive", "btn_skip_tale",
                                   "btn_cancel", "btn_ok", "btn_side_notice"})
            if (host::screen::find(button)) return touch(kPressing, button);
        // A touch beside it closes anything else, such as the calendar of gifts.
        if (!GameController::getInstance()->isPlaying()) touch(kPressing, engine::Vec2{360, 10});
    }

    // A touch beside a question closes it, so nothing else is touched meanwhile.
    void skipLesson() {
        const bool isLesson = host::screen::find("btn_skip");
        if (isLesson) touch(kPressing, host::screen::find(kYes) ? kYes : "btn_skip");
        if (isLesson || isTaught_) isAsked_ = isLesson;
        isTaught_ = isLesson;
    }

    // With the way stone, while it is free.
    void walkBack() {
        if (isTaught_) return;
        if (std::exchange(isAsked_, false)) return touch(kPressing, kYes);
        const PlayDataManager& progress = *PlayDataManager::getInstance();
        const int64_t used = engine::settings::getInt(setting::kWarpCooltime);
        if (progress.getCurrentStage() + 5 >= progress.getLastStage() ||
            used + 300 >= engine::clock::epochSeconds())
            return;
        touch(kPressing, "btn_goto_last_stage");
        isAsked_ = true;
    }

    // The lowest first, as cards offer a hundred levels, ten or one.
    void buyLevels() {
        if (isAsked_) return;
        int lowest = 0;
        for (const DB::THeroData* hero : DB::HeroData::get()->ownedHeroes())
            if (hero->PositionId > 0 && (lowest == 0 || hero->Lv < levelAt(lowest)))
                lowest = hero->PositionId;
        if (lowest > 0)
            touch(kPressing, ("hero.slot." + std::to_string(lowest) + ">btn_hero").c_str());
    }
    static int levelAt(int position) {
        for (const DB::THeroData* hero : DB::HeroData::get()->ownedHeroes())
            if (hero->PositionId == position) return hero->Lv;
        return 0;
    }

    void spend() {
        const GameController& game = *GameController::getInstance();
        if (!std::exchange(hasReadMail_, true)) readMail();
        claimQuests();
        collectGoods();
        visitLair();
        if (const int stones = game.getPropertyToInt(property::kBuildStone); stones > 0) {
            const auto heroes = DB::HeroData::get()->ownedHeroes();
            const auto least =
                std::min_element(heroes.begin(), heroes.end(), [](const auto* a, const auto* b) {
                    return std::pair(a->PositionId == 0, a->BuildUp) <
                           std::pair(b->PositionId == 0, b->BuildUp);
                });
            DB::HeroData::get()->buildUp((*least)->Id, std::max(1, stones / 3));
        }
        for (DB::ItemTable* table :
             std::initializer_list<DB::ItemTable*>{DB::WeaponData::get(), DB::ArtifactData::get()})
            for (const DB::TItemData* item : table->items())
                if (item->Quantity > 1 && item->BuildUp < 5)
                    table->buildUp(item->Id, 1, [](int) {});
        // Blessings, artifacts and weapons take turns.
        const int rubies = game.getPropertyToInt(property::kRuby);
        const int wish = wishes_ % 6, blessing = kBlessings[wish % 2];
        const DB::TShopBoxData* const chest =
            wish % 3 == 0 ? DB::ShopData::get()->box(wish == 0 ? kArtifactChest : kWeaponChest)
                          : nullptr;
        if (rubies < (chest ? chest->Price : DB::PassiveItemData::get()->item(blessing)->Quantity))
            return;
        ++wishes_;
        if (chest)
            purchase::box(*chest, [](const auto&) {});
        else
            DB::PassiveItemData::get()->buildUp(blessing, 1);
    }

    // The first letter, which welcomes him.
    static void readMail() {
        DB::UserMessageData& mail = *DB::UserMessageData::get();
        mail.loadPage(1, [&mail](const auto& letters) {
            if (letters.empty()) return;
            mail.read(letters.back(), [&mail](const DB::UserMessageData::Letter& letter) {
                if (!letter) return;
                std::vector<DB::TMessageItemData> items;
                for (const DB::TMessageItemData* item : *letter->ItemList) items.push_back(*item);
                mail.receive(letter, [items](int code) {
                    for (const DB::TMessageItemData& item : items)
                        if (code == 0)
                            goods::make(item.ItemCategory, static_cast<int>(item.ItemID),
                                        item.Quantity);
                });
            });
        });
    }

    // The hardest lair that his heroes are made for, as soon as he has its keys. He wins, and the
    // party is away meanwhile.
    void visitLair() {
        const PlayDataManager& progress = *PlayDataManager::getInstance();
        if (isAway_ || progress.getCurrentStage() == 100 ||
            (progress.getCurrentZone() == 1 && progress.getLastStage() < kLairsOpen))
            return;
        DB::BossModeData::loadBattles(kLair, [this](const DB::BossModeData::Battles& ranks) {
            const DB::TBossBattleData* best = nullptr;
            for (const DB::TBossBattleData& rank : ranks)
                if (rank.Lv * 6 / 5 <= level_) best = &rank;
            const int keys = GameController::getInstance()->getPropertyToInt(property::kDungeonKey);
            if (!best || keys < best->Quantity) return;
            isAway_ = true;
            GameController::getInstance()->pause();
            host::game::act({"boss", std::to_string(best->ID), "1"}, [](int) {});
            engine::Scheduler::instance().postAfter(kLairSeconds, [this] {
                act("boss-end", {kLairSeconds, 1});
                GameController::getInstance()->resume();
                isAway_ = false;
            });
        });
    }

    static void claimQuests() {
        const auto paid = [](int category, int quantity) {
            return [=](int code) {
                if (code == 0) GameController::getInstance()->addProperty(category, quantity, 0);
            };
        };
        QuestManager& quests = *QuestManager::getInstance();
        for (DB::TQuestDailyData* quest : DB::QuestData::get()->dailyQuests().list())
            if (quest->Payment == 0 && quest->Work >= quest->GoalQuantity)
                return quests.rewardDailyQuest(quest,
                                               paid(quest->ItemCategory, quest->RewardQuantity));
        for (DB::TQuestAchievementData* each : DB::QuestData::get()->achievements().list()) {
            if (each->Work < each->GoalQuantity || each->Difficulty > each->MaxDifficulty) continue;
            return quests.rewardAchievement(each, paid(each->ItemCategory, each->RewardQuantity));
        }
    }

    static void collectGoods() {
        DB::ResFactoryData::get()->reload([] {
            std::map<int, int> stored;
            for (const DB::TFactoryData* factory : DB::ResFactoryData::get()->factories())
                stored[factory->RewardCategory] += factory->StoredQuantity;
            for (const auto& [category, quantity] : stored)
                if (quantity > 0)
                    return DB::ResFactoryData::get()->collect(category, quantity, nullptr);
        });
    }

    const Player& player_;
    host::Device* const camera_;
    double began_ = 0, lastLevel_ = 0, longest_ = 0;  // seconds of the game
    int level_ = 0, levels_ = 0, lines_ = 0, defeats_ = 0, masters_ = 0, wishes_ = 0;
    bool hasReadMail_ = false, isAsked_ = false, isTaught_ = false, isAway_ = false;
};

int play(const Player& player, int seed, const std::string& pictures) {
    host::Options options;
    options.headless = true;
    options.play = PLAY;
    options.seed = static_cast<uint32_t>(seed);
    options.width = 720;
    options.height = 1280;
    options.shots = pictures;
    host::Device device(options);
    const engine::Ref<Evening> evening(new Evening(player, pictures.empty() ? nullptr : &device));
    return device.run();
}

}  // namespace

int main(int count, char** words) {
    if (count > 1) {
        for (const Player& player : kPlayers)
            if (std::strcmp(player.name, words[1]) == 0)
                return play(player, count > 2 ? std::atoi(words[2]) : 1, count > 3 ? words[3] : "");
        std::fputs("bench_evening: the players are looker, idler, tapper and miser\n", stderr);
        return 2;
    }
    // The game lives once in a process.
    int failures = 0;
    for (const Player& player : kPlayers) {
        const pid_t child = fork();
        if (child == 0) execl("/proc/self/exe", words[0], player.name, nullptr);
        int status = 0;
        waitpid(child, &status, 0);
        failures += status != 0;
    }
    return failures;
}
