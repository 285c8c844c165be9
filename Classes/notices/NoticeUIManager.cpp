#include "notices/NoticeUIManager.h"

#include <algorithm>

#include "app/Events.h"
#include "app/GameController.h"
#include "app/Ids.h"
#include "app/SettingKeys.h"
#include "data/Tables.h"
#include "engine/actions/Action.h"
#include "engine/base/Numbers.h"
#include "engine/base/Text.h"
#include "engine/files/Settings.h"
#include "tables/ArtifactData.h"
#include "tables/BossModeData.h"
#include "tables/GameContentData.h"
#include "tables/HeroData.h"
#include "tables/ItemSkinData.h"
#include "tables/ResFactoryData.h"
#include "tables/SkillData.h"
#include "tables/UserMessageData.h"
#include "tables/WeaponData.h"

namespace {

std::string settingKey(int type, int key) {
    return engine::format(setting::kNotice, type, key);
}

constexpr int kSideMenu[] = {content_id::kHeroMenu, content_id::kPartyMenu,
                             content_id::kDungeonMenu, content_id::kProductionMenu,
                             content_id::kOptionMenu};

}  // namespace

NoticeUIManager::~NoticeUIManager() {
    for (const auto& listener : listeners_) engine::Events::instance().remove(listener.get());
}

int NoticeUIManager::getNotice(int type, int key) const {
    return engine::settings::getInt(settingKey(type, key), 0);
}

int NoticeUIManager::setNotice(int type, int key, int value) {
    if (type == kState) {
        engine::settings::setInt(settingKey(kState, key), value);
        setNoticeUI(key, 1);
    } else if (type == kCounter && value > 0) {
        const int counted = getNotice(kCounter, key);
        if (counted == 0 && getNotice(kState, key) == 0) raise(key);
        engine::settings::setInt(settingKey(kCounter, key),
                                 engine::held<int>(int64_t{counted} + value));
        setNoticeUI(key, 2);
    } else {
        return -1;
    }
    return 0;
}

int NoticeUIManager::confirmNotice(int key) {
    engine::settings::setInt(settingKey(kState, key), -1);
    engine::settings::setInt(settingKey(kCounter, key), 0);
    setNoticeUI(key, -1);
    return 0;
}

int NoticeUIManager::confirmNotice(const std::string& name) {
    NoticeDelegate* button = getNoticeUI(name);
    return button ? confirmNotice(button->tag()) : -1;
}

int NoticeUIManager::confirmNotice(NoticeDelegate* button) {
    return button && getNoticeUI(button->tag()) ? confirmNotice(button->tag()) : -1;
}

void NoticeUIManager::onMenuNotice(int key) {
    raise(key);
    if (std::ranges::find(kSideMenu, key) != std::end(kSideMenu)) raise(content_id::kBottomMenu);
}

void NoticeUIManager::saveNoticeData() {
    engine::settings::flush();
}

// --- buttons ---

void NoticeUIManager::addNoticeUI(NoticeDelegate* button) {
    if (getNoticeUI(button->tag()) || getNoticeUI(button->name())) return;
    buttons_.push_back(button);
    // What he has not looked at is still there after a restart, or a visit to a dungeon. The screen
    // around the button is complete with the next frame.
    if (getNotice(kState, button->tag()) > 0)
        button->runAction(
            engine::actions::call([button] { button->onNotice(Notice::State::New); }));
}

void NoticeUIManager::removeNoticeUI(NoticeDelegate* button) {
    const auto found = std::ranges::find(buttons_, button);
    if (found != buttons_.end()) buttons_.erase(found);
}

NoticeDelegate* NoticeUIManager::getNoticeUI(int tag) const {
    for (NoticeDelegate* button : buttons_)
        if (button->tag() == tag) return button;
    return nullptr;
}

NoticeDelegate* NoticeUIManager::getNoticeUI(const std::string& name) const {
    for (NoticeDelegate* button : buttons_)
        if (button->name() == name) return button;
    return nullptr;
}

void NoticeUIManager::setNoticeUI(int tag, int state) {
    if (NoticeDelegate* button = getNoticeUI(tag))
        button->onNotice(static_cast<Notice::State>(state));
}

void NoticeUIManager::setNoticeUI(const std::string& name, int state) {
    if (NoticeDelegate* button = getNoticeUI(name))
        button->onNotice(static_cast<Notice::State>(state));
}

// --- the start ---

void NoticeUIManager::init(InitCompleteDelegate* delegate) {
    delegate_ = delegate;
    scene_ = dynamic_cast<engine::Scene*>(delegate);
    isScene_ = scene_.get() != nullptr;
    if (engine::settings::getBool(setting::kInitNoticeData, false)) return finish();
    // Before any work: one that is cut short is not run again.
    engine::settings::setBool(setting::kInitNoticeData, true);
    engine::settings::flush();
    initNoticeData();
}

void NoticeUIManager::initNoticeData() {
    isFirstRun_ = true;
    const auto owned = [this](const std::vector<DB::TItemData*>& items) {
        for (const DB::TItemData* item : items)
            if (item->Quantity != 0) confirmNotice(item->Id);
    };
    const auto& heroes = DB::HeroData::get()->heroes();
    for (const DB::THeroData* hero : heroes) {
        if (hero->ActiveState != 0) confirmNotice(hero->Id);
    }
    if (heroes.empty()) return finish();
    owned(DB::WeaponData::get()->items());
    for (const DB::TItemSkinData& skin : DB::ItemSkinData::get()->skins())
        if (skin.HaveCount > 0) confirmNotice(skin.Id);
    owned(DB::ArtifactData::get()->items());
    for (const DB::TFactoryData* factory : DB::ResFactoryData::get()->factories())
        if (factory->ItemCategory == item_category::kFactory) confirmNotice(factory->Id);
    initBossMode();
}

void NoticeUIManager::initBossMode() {
    const int level = DB::HeroData::get()->maxLevel();
    DB::BossModeData::loadAllBattles([this, level](const DB::BossModeData::Battles& battles) {
        for (const DB::TBossBattleData& battle : battles)
            if (battle.Lv <= level) confirmNotice(battle.BossId);
        initPost();
    });
}

void NoticeUIManager::initPost() {
    DB::UserMessageData& mail = *DB::UserMessageData::get();
    mail.reset();
    mail.loadPage(0, [this](const std::vector<DB::UserMessageData::Letter>& letters) {
        const bool isWaiting =
            std::ranges::any_of(letters, [](const auto& letter) { return !letter->M_Receive; });
        if (isWaiting) raise(content_id::kInboxButton);
        finish();
    });
}

void NoticeUIManager::finish() {
    if (isFirstRun_) {
        isFirstRun_ = false;
        saveNoticeData();
    }
    InitCompleteDelegate* delegate = std::exchange(delegate_, nullptr);
    if (isScene_ && !scene_) return;  // the game went elsewhere meanwhile
    if (delegate) delegate->complete(InitCompleteDelegate::Finish);
}

// --- in the stage ---

void NoticeUIManager::addEventListener() {
    if (!listeners_.empty()) return;
    static const std::pair<events::Plain, int> kMenus[] = {
        {events::noticeHero, content_id::kHeroMenu},
        {events::noticeParty, content_id::kPartyMenu},
        {events::noticeDungeon, content_id::kDungeonMenu},
        {events::noticeProduct, content_id::kProductionMenu},
        {events::noticeOption, content_id::kOptionMenu},
        {events::noticeInbox, content_id::kInboxButton},
        {events::noticeMission, content_id::kQuestButton}};
    for (const auto& [event, key] : kMenus)
        listeners_.emplace_back(events::hearAlways(event, events::kAfterNodes,
                                                   [this, key = key] { onMenuNotice(key); }));
    for (const auto& event : {events::heroLevelUp, events::heroBuildUp})
        listeners_.emplace_back(events::hearAlways(event, events::kAfterNodes,
                                                   [this](GameObject*) { setBossState(); }));
    listeners_.emplace_back(
        events::hearAlways(events::updateHeroStatUi, events::kAfterNodes, [this](const int* id) {
            if (const DB::THeroData* hero = id ? DB::HeroData::get()->hero(*id) : nullptr)
                setHeroSkillState(hero->Id, hero->Lv, hero->BuildUp);
        }));
}

void NoticeUIManager::setBossState() {
    if (GameContentStateController::getInstance()->getState(content_id::kDungeonMenu) == 1) return;
    const int level = DB::HeroData::get()->maxLevel();
    DB::BossModeData::loadAllBattles([this, level](const DB::BossModeData::Battles& battles) {
        for (const DB::TBossBattleData& battle : battles) {
            if (battle.Lv > level || getNotice(kState, battle.BossId) != 0) continue;
            raise(battle.BossId);
            raise(content_id::kBossDungeon);
        }
    });
}

void NoticeUIManager::setHeroSkillState(int heroId, int level, int build) {
    for (const auto* skill : DB::SkillData::get()->heroSkills(heroId, build)) {
        const bool isHisFromTheStart = skill->RequireLevel <= 1;
        if (isHisFromTheStart || skill->RequireLevel > level) continue;
        if (getNotice(kState, skill->ActiveSkillID) != 0) continue;
        raise(skill->ActiveSkillID);
        raise(content_id::kSkillTab + skill->Hero);
    }
}
