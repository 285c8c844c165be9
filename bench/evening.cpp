// How far one comes in an evening. Four players sit in front of the real game, with its server, for
// three hours of game time, and a line tells every quarter of an hour how each of them fares:
//
//     bench_evening [PLAYER [SEED [MINUTES [PICTURES]]]]
//
// one of them only, with a picture at every line. 8755 minutes are a week, 28915 are three: two
// hours on the first day, then an hour each day, and twenty minutes at another time of it.
//
// They touch what a finger would touch: the ground, the heroes' cards, the way stone, the gift of a
// zone. What they buy and claim they ask the tables for, as the screens do. Who spends goes to
// lairs, treasures and the dungeon of the day besides, and fights there (evening/Outings.h).
//
// It fails when somebody stands still who buys what he can, or has won nowhere besides.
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
#include "evening/Outings.h"
#include "evening/Thumb.h"
#include "host/Device.h"
#include "host/GameSteps.h"
#include "host/Screen.h"
#include "quests/QuestManager.h"
#include "screens/shop/Purchase.h"
#include "tables/ArtifactData.h"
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
    float tapsASecond, tapsInTreasures;
    bool buysLevels;
    bool spends;    // stones, rubies, copies and keys, and collects what waits for him
    bool upgrades;  // what the party wears, and saves his rubies for that
};

constexpr Player kPlayers[] = {
    {"looker", "taps nothing but the gifts", 0, 0, false, false, false},
    {"idler", "buys what he can, and never taps the ground", 0, 4, true, true, false},
    {"tapper", "taps three times a second, buys what he can and upgrades it", 3, 6, true, true,
     true},
    {"miser", "taps three times a second and never buys", 3, 0, false, false, false},
};

constexpr int kBlessings[] = {32701001, 32702001};  // attack and health
constexpr int kFullyHoned = 400;                    // a hero's last build-up
constexpr int kArtifactChest = 31600004, kWeaponChest = 31600002;
constexpr char kYes[] = "btn_ok>label_value";  // of a question
constexpr int kEvening = 600;                  // minutes, at most
constexpr int kMinutesAZone = 20;              // at the slowest

class Evening : public engine::Object {
public:
    // `camera` takes a picture at every line; null for none.
    Evening(const Player& player, int minutes, host::Device* camera)
        : player_(player), minutes_(minutes), camera_(camera) {
        every(1, [this] { play(); });
        if (player.tapsASecond > 0) every(1 / player.tapsASecond, [this] { fight(); });
        if (player.buysLevels) every(1.3f, [this] { buyLevels(); });
        if (player.spends) every(20, [this] { spend(); });
        if (player.spends) every(2, [this] { walkBack(); });
    }

    // Whether everything has happened that has to, in so many minutes.
    bool isComplete() const { return isComplete_; }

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
        events::hearAlways(events::heroHolyMode, events::kAfterNodes, [this] {
            ++defeats_;
            if (PlayDataManager::getInstance()->getCurrentStage() >= 100) ++masters_;
        });
        events::hearAlways(events::stageBossStart, events::kAfterNodes, [this](PlayMode*) {
            masterCame_ = engine::clock::monotonicSeconds();
            ++tries_;
        });
        events::hearAlways(events::bossClear, events::kAfterNodes, [this] {
            beaten_ += engine::format("  %.0f", (engine::clock::monotonicSeconds() - masterCame_) *
                                                    GameController::getInstance()->getSpeedRate());
            if (tries_ > 1) beaten_ += engine::format(" (try %d)", tries_);
            tries_ = 0;
        });
        if (player_.spends) {
            outings_ = new Outings(player_.tapsInTreasures);
            outings_->autorelease();
        }
        std::printf(
            "\n%s: %s\n  min  zone-stage   level  build-up  defeats (by masters)  longest "
            "without a level      coins  rubies  stones  keys\n",
            player_.name, player_.story);
        return true;
    }

    bool isAway() const { return outings_ && outings_->isAway(); }

    void fight() {
        if (!isAsked_ && !(outings_ && outings_->isInTreasure()))
            thumb::touch(thumb::kFighting, thumb::kField);
    }

    // Once a second.
    void play() {
        const thumb::Glance glance;
        skipLesson(glance.sees("btn_skip"));
        if (outings_) outings_->look();
        if (!isAsked_) answer(glance);
        const double now = engine::clock::monotonicSeconds();
        int levels = 0;
        for (const DB::THeroData* hero : DB::HeroData::get()->ownedHeroes())
            levels += hero->Lv + hero->BuildUp;
        if (levels != levels_) {
            levels_ = levels;
            longest_ = std::max(longest_, now - lastLevel_);
            lastLevel_ = now;
        }
        const int minutes = static_cast<int>(now - began_) / 60;
        if (minutes / 15 > lines_) {
            lines_ = minutes / 15;
            tell(minutes);
        }
        if (minutes >= minutes_) end();
    }

    void end() {
        const int zone = PlayDataManager::getInstance()->getCurrentZone();
        const int played =
            minutes_ > kEvening ? 120 + minutes_ / 1440 * 80 : std::min(minutes_, 180);
        const bool standsStill = player_.spends && zone <= played / kMinutesAZone;
        if (standsStill) std::fprintf(stderr, "bench_evening: still in zone %d\n", zone);
        isComplete_ = !standsStill && (!outings_ || outings_->hasWonEverywhere());
        std::printf("  seconds of the master's thirty, zone by zone:%s\n  keys that came: %s\n",
                    beaten_.c_str(), host::game::value("earned", property::kDungeonKey)->c_str());
        if (outings_) outings_->tell();
        std::fflush(stdout);
        engine::Director::instance().end();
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
    static void answer(const thumb::Glance& glance) {
        for (const char* button : {"reward_panel", "OfflineRewardPopup>btn_left", "btn_receive",
                                   "btn_skip_tale", "btn_cancel", "btn_ok", "btn_side_notice",
                                   "container.start", "btn_collect", "btn_leave"})
            if (glance.sees(std::string_view(button).substr(0, std::strcspn(button, ">"))) &&
                thumb::press(button))
                return;
        // A touch beside it closes anything else, such as the calendar of gifts.
        if (!GameController::getInstance()->isPlaying()) thumb::touch(thumb::kPressing, {360, 10});
    }

    // A touch beside a question closes it, so nothing else is touched meanwhile.
    void skipLesson(bool isLesson) {
        if (isLesson && !thumb::press(kYes)) thumb::press("btn_skip");
        if (isLesson || isTaught_) isAsked_ = isLesson;
        isTaught_ = isLesson;
    }

    // With the way stone, while it is free.
    void walkBack() {
        if (isTaught_ || isAway()) return;
        if (std::exchange(isAsked_, false)) return void(thumb::press(kYes));
        const PlayDataManager& progress = *PlayDataManager::getInstance();
        const int64_t used = engine::settings::getInt(setting::kWarpCooltime);
        if (progress.getCurrentStage() + 5 >= progress.getLastStage() ||
            used + 300 >= engine::clock::epochSeconds())
            return;
        isAsked_ = thumb::press("btn_goto_last_stage");
    }

    // The lowest first, as cards offer a hundred levels, ten or one.
    void buyLevels() {
        if (isAsked_ || isAway()) return;
        int lowest = 0;
        for (const DB::THeroData* hero : DB::HeroData::get()->ownedHeroes())
            if (hero->PositionId > 0 && (lowest == 0 || hero->Lv < levelAt(lowest)))
                lowest = hero->PositionId;
        if (lowest > 0) thumb::press(("hero.slot." + std::to_string(lowest) + ">btn_hero").c_str());
    }
    static int levelAt(int position) {
        for (const DB::THeroData* hero : DB::HeroData::get()->ownedHeroes())
            if (hero->PositionId == position) return hero->Lv;
        return 0;
    }

    void spend() {
        const GameController& game = *GameController::getInstance();
        if (!std::exchange(hasReadMail_, true)) readMail();
        const bool isClaiming = !isAway() && claimQuests();
        collectGoods();
        if (!isClaiming && !isAsked_ && !isTaught_) outings_->setOut();
        if (const int stones = game.getPropertyToInt(property::kBuildStone); stones > 0) {
            const auto heroes = DB::HeroData::get()->ownedHeroes();
            const auto least =
                std::min_element(heroes.begin(), heroes.end(), [](const auto* a, const auto* b) {
                    return std::pair(a->PositionId == 0, a->BuildUp) <
                           std::pair(b->PositionId == 0, b->BuildUp);
                });
            if (const int left = kFullyHoned - (*least)->BuildUp; left > 0)
                DB::HeroData::get()->buildUp((*least)->Id, std::clamp(stones / 3, 1, left));
        }
        const int rubies = game.getPropertyToInt(property::kRuby);
        bool isSaving = false;
        for (DB::ItemTable* table :
             std::initializer_list<DB::ItemTable*>{DB::WeaponData::get(), DB::ArtifactData::get()})
            for (const DB::TItemData* each : table->items()) {
                const DB::TItemData* const item = table->refreshed(each->Id);
                if (item->BuildUp < item->BuildUpMaximum) {
                    if (item->Quantity > item->BuildUpCost) table->buildUp(item->Id, 1, [](int) {});
                } else if (player_.upgrades && item->UpgradeCost > 0 && isWorn(*item)) {
                    if (rubies >= item->UpgradeCost) return table->upgrade(item->Id, [](int) {});
                    isSaving = true;
                }
            }
        if (isSaving) return;
        // Blessings, artifacts and weapons take turns.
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

    // By somebody on the ground, or by all, as artifacts are.
    static bool isWorn(const DB::TItemData& item) {
        const DB::THeroData* const hero = DB::HeroData::get()->hero(item.Hero);
        return !hero || hero->PositionId > 0;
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

    static bool isDue(const DB::TQuestDailyData* quest) {
        return quest->Payment == 0 && quest->Work >= quest->GoalQuantity;
    }
    static bool isDue(const DB::TQuestAchievementData* each) {
        return !each->isAtItsEnd() && each->Work >= each->GoalQuantity;
    }

    // As their page does: the server counts what was done, then it pays.
    static bool claimQuests() {
        const auto some = [](const auto& list) {
            return std::any_of(list.begin(), list.end(),
                               [](const auto* each) { return isDue(each); });
        };
        const bool isSome = some(DB::QuestData::get()->dailyQuests().list()) ||
                            some(DB::QuestData::get()->achievements().list());
        if (isSome) QuestManager::getInstance()->syncQuestList(claimFirstQuest);
        return isSome;
    }
    static void claimFirstQuest() {
        const auto paid = [](int category, int quantity) {
            return [=](int code) {
                if (code == 0) GameController::getInstance()->addProperty(category, quantity, 0);
            };
        };
        QuestManager& quests = *QuestManager::getInstance();
        for (DB::TQuestDailyData* quest : DB::QuestData::get()->dailyQuests().list())
            if (isDue(quest))
                return quests.rewardDailyQuest(quest,
                                               paid(quest->ItemCategory, quest->RewardQuantity));
        for (DB::TQuestAchievementData* each : DB::QuestData::get()->achievements().list())
            if (isDue(each))
                return quests.rewardAchievement(each,
                                                paid(each->ItemCategory, each->RewardQuantity));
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
    const int minutes_;
    host::Device* const camera_;
    engine::Ref<Outings> outings_;  // of who spends, once the evening has begun
    double began_ = 0, lastLevel_ = 0, longest_ = 0, masterCame_ = 0;  // seconds of the game
    int levels_ = 0, lines_ = 0, defeats_ = 0, masters_ = 0, tries_ = 0, wishes_ = 0;
    bool hasReadMail_ = false, isAsked_ = false, isTaught_ = false, isComplete_ = false;
    std::string beaten_;
};

int play(const Player& player, int seed, int minutes, const std::string& pictures) {
    host::Options options;
    options.headless = true;
    options.play = minutes > kEvening ? WEEKS : EVENING;
    options.seed = static_cast<uint32_t>(seed);
    options.shots = pictures;
    host::Device device(options);
    const engine::Ref<Evening> evening(
        new Evening(player, minutes, pictures.empty() ? nullptr : &device));
    evening->autorelease();
    const int result = device.run();
    return evening->isComplete() ? result : 1;
}

}  // namespace

int main(int count, char** words) {
    if (count > 1) {
        for (const Player& player : kPlayers)
            if (std::strcmp(player.name, words[1]) == 0)
                return play(player, count > 2 ? std::atoi(words[2]) : 1,
                            count > 3 ? std::atoi(words[3]) : 180, count > 4 ? words[4] : "");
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
