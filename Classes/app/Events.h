#pragma once

#include <functional>
#include <string_view>

#include "engine/base/Value.h"
#include "engine/scene/Events.h"
#include "engine/scene/Node.h"

// Every event that the parts of the game tell each other, with what it carries. Post and hear them
// through the functions at the end: they keep the type of the payload the same on both sides, so
// that nobody casts.
//
//   events::post(events::updateCoin);
//   events::post(events::doorAnimation, {{"Animation", "open"}, {"Audio", "SE.Scene.Door.Open"}});
//   events::hear(events::addUi, events::kAfterNodes, [](engine::Node* popup) { ... });
//
// A post is synchronous; the payload lives only during it and may be null unless said otherwise.

class GameObject;
class PlayMode;
class InGameSkillSlot;
namespace GameServer {
struct HttpError;
}
namespace DB {
struct TAdvertiseData;
struct TFunctionItemData;
struct THeroActiveSkill;
struct THeroData;
}  // namespace DB

namespace events {

template <class Payload>
struct Event {
    std::string_view name;
};

using Plain = Event<void>;
using WithMap = Event<const engine::ValueMap>;
using WithValue = Event<const engine::Value>;

// Application, account, start-up
inline constexpr Plain appBackground{"app.background"};
inline constexpr Plain appForeground{"app.foreground"};
inline constexpr Plain onEnterForeground{"on.enter.foreground"};
inline constexpr Plain changeGamePlayDate{"change.game.play.date"};  // the server's day changed
inline constexpr Plain startLogin{"start.login"};
inline constexpr Plain systemIsOnline{"system.is.online"};
inline constexpr Plain maintenanceNotice{"maintenance.notice"};
inline constexpr Plain updateToTheLatestVersion{"update.to.the.latest.version"};
// {"Type": int}: a language row was touched
inline constexpr WithMap languageChange{"language.change"};
inline constexpr Plain changeLanguage{"change.language"};  // the language has changed
inline constexpr Plain reloadTip{"ReloadTip"};
inline constexpr Plain startBgm{"start.bgm"};
// {"analytics.key.name", "analytics.key.value", "analytics.key.category",
//  "analytics.key.item": int}
inline constexpr WithMap analyticsEventLog{"analytics.event.log"};
// 2 yes, 4 neutral, 8 no
inline constexpr Event<int> alertViewNotification{"AlertViewNotification"};
inline constexpr WithValue systemError{"system.error"};      // text
inline constexpr WithValue screenLog{"screen.log"};          // text
inline constexpr WithValue databaseError{"database.error"};  // int

// The server's client
inline constexpr Plain requestStart{"request.start"};
inline constexpr Plain requestEnd{"request.end"};
inline constexpr Plain requestCompleted{"RequestCompleted"};
inline constexpr Event<GameServer::HttpError> networkError{"network.error"};
inline constexpr Event<GameServer::HttpError> serverError{"server.error"};
inline constexpr WithValue errorCode{"error.code"};  // int
inline constexpr Event<GameServer::HttpError> showNetworkPopup{"show.network.popup"};
inline constexpr Event<GameServer::HttpError> showServerPopup{"show.server.popup"};
inline constexpr Plain retryRequest{"RetryRequest"};
inline constexpr Plain emergencyNotice{"emergency.notice"};

// User interface
inline constexpr Event<engine::Node> addUi{"add.ui"};        // a popup has entered
inline constexpr Event<engine::Node> removeUi{"remove.ui"};  // a popup wants to go
inline constexpr Plain removeAllUi{"remove.all.ui"};
inline constexpr Plain showIndicator{"show.indicator"};  // counted: each needs its close
inline constexpr Plain showIndicatorLoading{"show.indicator.loading"};
inline constexpr Plain showIndicatorReward{"show.indicator.reward"};
inline constexpr Plain closeIndicator{"close.indicator"};
inline constexpr Plain allCloseIndicator{"all.close.indicator"};
inline constexpr Plain closeLoading{"close.loading"};
inline constexpr WithMap doorAnimation{"door.animation"};  // {"Animation", "Audio": text}
// {"color.r", "color.g", "color.b", "opacity": int}, or none: white at full strength
inline constexpr WithMap screenFx{"screen.fx"};
inline constexpr WithMap screenFxColor{"screen.fx.color"};  // the same
inline constexpr Plain screenFxReset{"screen.fx.reset"};
inline constexpr WithMap showTipViewer{"show.tip.viewer"};  // {"Description": text}
inline constexpr Plain betaSurvey{"beta.survey"};
inline constexpr WithValue debugTest{"debug.test"};  // text "guide.line", or none
inline constexpr Plain swipeUp{"swipe.up"};
inline constexpr Plain swipeDown{"swipe.down"};
inline constexpr Plain swipeLeft{"swipe.left"};
inline constexpr Plain swipeRight{"swipe.right"};
inline constexpr Plain swipeScreen{"swipe.screen"};
inline constexpr Plain hideMenu{"hide.menu"};
inline constexpr Plain openPrevMenu{"open.prev.menu"};
// {"menu.category": int, "menu.name": text}
inline constexpr WithMap showMenuOpen{"show.menu.open"};
inline constexpr Plain detailChanged{"detail.changed"};  // a page of the menu was turned
inline constexpr Plain detailClosed{"detail.closed"};
inline constexpr Plain noticeScrollRightMenu{"notice.scroll.right.menu"};
inline constexpr Plain noticeScrollLeftMenu{"notice.scroll.left.menu"};
inline constexpr WithMap hudState{"hud.state"};  // {"state": int}
// {"PositionX", "PositionY", "Duration", "scale": float, "rotation": int}
inline constexpr WithMap touchMotion{"touch.motion"};
inline constexpr Plain stopTouchMotion{"stop.touch.motion"};

// Currencies, shop, advertisements
inline constexpr Plain updateCoin{"update.coin"};
inline constexpr Plain updateGem{"update.gem"};
inline constexpr Plain updateKey{"update.key"};
inline constexpr Plain updateStone{"update.stone"};
inline constexpr Plain updateAllProperty{"update.all.property"};
inline constexpr Plain updateUserBuyRecord{"update.user.buy.record"};
inline constexpr Plain updatePackageGroup{"update.package.group"};
inline constexpr Plain closeStore{"close_store"};
inline constexpr Event<DB::TAdvertiseData> onRewardAd{"on.reward.ad"};
inline constexpr Event<DB::TAdvertiseData> adFinish{"ad.finish"};  // compare by `Id`
// A video that pays nothing: closed early, refused by the server, or never begun.
inline constexpr Event<DB::TAdvertiseData> adUnpaid{"ad.unpaid"};

// Battle scene and stage loop
inline constexpr WithMap playMode{"play.mode"};  // {"play.mode", "battle.type", "battle.id": text}
inline constexpr Plain objectPooling{"object.pooling"};
inline constexpr Plain heroesSpawn{"heroes.spawn"};
inline constexpr Plain updateHeroPosition{"update.hero.position"};
inline constexpr Plain runHeroPlz{"run.hero.plz"};
inline constexpr Plain stageScroll{"stage.scroll"};
inline constexpr Plain stageStart{"stage.start"};
inline constexpr Plain stageClear{"stage.clear"};
inline constexpr Plain stageRestart{"stage.restart"};
inline constexpr Plain zoneClear{"zone.clear"};
inline constexpr Plain zoneReset{"zone.reset"};
inline constexpr Plain zoneRestart{"zone.restart"};
inline constexpr Plain gotoLastStage{"goto.last.stage"};
inline constexpr Plain bossClear{"boss.clear"};
inline constexpr Plain showZoneClearReward{"show.zone.clear.reward"};
inline constexpr Plain showZoneFail{"show.zone.fail"};
inline constexpr Plain warningTag{"warning.tag"};
inline constexpr Plain showZoneTitle{"show.zone.title"};
inline constexpr Event<PlayMode> stageBossStart{"stage.boss.start"};
inline constexpr Plain updateNavigator{"update.navigator"};
inline constexpr Plain updateNavigatorInfo{"update.navigator.info"};  // its popup has a new zone
inline constexpr Plain autoIncreaseLevel{"auto.increase.level"};
inline constexpr Plain beginStagePlay{"begin.stage.play"};
inline constexpr Event<GameObject> objectClear{"object.clear"};  // the monster
inline constexpr Event<GameObject> dropCoin{"drop.coin"};
inline constexpr Event<GameObject> dropDungeonKey{"drop.dungeon.key"};
// None when the game goes on after a pause.
inline constexpr Event<GameObject> heroDeath{"hero.death"};
inline constexpr Event<GameObject> heroRegen{"hero.regen"};
inline constexpr Plain heroHolyMode{"hero.holy.mode"};
inline constexpr Plain updateHpBar{"update.hp.bar"};
inline constexpr Plain stageTouch{"stage.touch"};
inline constexpr Plain lockTapAttack{"lock.tap.attack"};
inline constexpr Plain freeTapAttack{"free.tap.attack"};
// {"Duration", "strangth.x", "strangth.y": float}, or none
inline constexpr WithMap stageShake{"stage.shake"};
inline constexpr WithMap showEffect{"show.effect"};  // {"Name": text}
inline constexpr Plain contentNotice{"ContentNotice"};
inline constexpr Plain loginFailed{"login.failed"};  // an account that the player had used before
inline constexpr Plain ecomodeOff{"ecomode.off"};    // the player is back
// {"ecomode.event.number": text}, none = over
inline constexpr WithMap ecomodeEventListener{"ecomode.event.listener"};
inline constexpr Plain saveData{"save.data"};
inline constexpr Plain testDayChange{"test.day.change"};

// Heroes, skills, buffs
inline constexpr Plain buffAllLoad{"buff.all.load"};
inline constexpr Plain buffAllSleep{"buff.all.sleep"};
inline constexpr Event<DB::TFunctionItemData> buffAddTime{"buff.add.time"};
inline constexpr Plain buffUpdateState{"buff.update.state"};
inline constexpr Plain buffSpeedUp{"buff.speed.up"};
inline constexpr Plain buffAutoTap{"buff.auto.tap"};
inline constexpr Plain buffAutoSkill{"buff.auto.skill"};
inline constexpr Event<InGameSkillSlot> launchSkill{"launch.skill"};
inline constexpr Event<InGameSkillSlot> globalSkillCoolTime{"global.skill.cool.time"};
inline constexpr Event<DB::THeroActiveSkill> updateSkill{"update.skill"};
inline constexpr Plain removeAllSkillButton{"remove.all.skill.button"};
inline constexpr Event<DB::THeroData> updateHeroLevel{"update.hero.level"};
inline constexpr Event<DB::THeroData> reloadIncreaseLevel{"reload.increase.level"};
inline constexpr Event<int> updateHeroStatUi{"update.hero.stat.ui"};  // hero id
inline constexpr Event<GameObject> heroLevelUp{"hero.level.up"};      // may be the null object
inline constexpr Event<GameObject> heroBuildUp{"hero.build.up"};
inline constexpr Event<GameObject> heroBuildReset{"hero.build.reset"};
inline constexpr Plain equipWeapon{"equip.weapon"};
inline constexpr WithMap equipSkin{"equip.skin"};  // {"HeroID": int, "Skin": text}
inline constexpr Plain weakTimeStart{"weak.time.start"};
inline constexpr Plain weakTimeEnd{"weak.time.end"};

// Notices, quests, tutorial
inline constexpr Plain noticeHero{"notice.hero"};
inline constexpr Plain noticeParty{"notice.party"};
inline constexpr Plain noticeProduct{"notice.product"};
inline constexpr Plain noticeMission{"notice.mission"};
inline constexpr Plain noticeDungeon{"notice.dungeon"};
inline constexpr Plain noticeOption{"notice.option"};
inline constexpr Plain noticeInbox{"notice.inbox"};
inline constexpr Plain confirmNoticeQuests{"confirm.notice.quests"};
inline constexpr Plain updateQuestList{"update.quest.list"};
inline constexpr WithMap showTutorial{"show.tutorial"};  // none, or {"Tutorial": text}
inline constexpr Plain skipTutorial{"skip.tutorial"};
inline constexpr Plain endTutorialSenario{"end.tutorial.senario"};
inline constexpr Plain closeTutorialLayer{"close.tutoria.layer"};
inline constexpr Plain tutorialAutoSkill{"tutorial.auto.skill"};
inline constexpr Plain tutorialEventAutoSkill{"tutorial.event.auto.skill"};
inline constexpr WithMap tutorialTouchEvent{"tutorial.touch.event"};  // {"event": text, "Id": int}

// Side modes
inline constexpr Plain databaseLoadingComplete{"database.loading.complete"};
inline constexpr Event<PlayMode> eventStart{"event.start"};  // the first tap in a treasure
inline constexpr Plain giveUp{"give.up"};
inline constexpr Plain eventEnd{"event.end"};                         // its run is over
inline constexpr WithMap eventAnimationCoin{"event.animation.coin"};  // {"animation": text}

// --- posting and hearing ---

// Who hears first: parts of the stage, then listeners bound to a node, then controllers.
constexpr int kBeforeNodes = -1;
constexpr int kAfterNodes = 1;

inline void post(const Plain& event) {
    engine::Events::instance().post(event.name);
}

template <class Payload>
void post(const Event<Payload>& event, Payload* payload) {
    engine::Events::instance().post(event.name, const_cast<std::remove_const_t<Payload>*>(payload));
}
inline void post(const WithMap& event, const engine::ValueMap& payload) {
    post(event, &payload);
}
inline void post(const WithMap& event) {
    engine::Events::instance().post(event.name);
}
inline void post(const WithValue& event, const engine::Value& payload) {
    post(event, &payload);
}
inline void post(const WithValue& event) {
    engine::Events::instance().post(event.name);
}

// What a listener of an event looks like: with the payload, or without when there is none.
template <class Payload>
struct CallOf {
    using Type = std::function<void(Payload*)>;
    static std::function<void(void*)> untyped(Type call) {
        return [call = std::move(call)](void* payload) { call(static_cast<Payload*>(payload)); };
    }
};
template <>
struct CallOf<void> {
    using Type = std::function<void()>;
    static std::function<void(void*)> untyped(Type call) {
        return [call = std::move(call)](void*) { call(); };
    }
};

// Bound to a node: hears only while the node is in the running scene, and goes with it.
template <class Payload>
engine::EventListener* hear(const Event<Payload>& event, engine::Node* node,
                            typename CallOf<Payload>::Type call) {
    return engine::Events::instance().listen(event.name, node,
                                             CallOf<Payload>::untyped(std::move(call)));
}
// Until removed, or until the battle is left.
template <class Payload>
engine::EventListener* hear(const Event<Payload>& event, int priority,
                            typename CallOf<Payload>::Type call) {
    return engine::Events::instance().listen(event.name, priority,
                                             CallOf<Payload>::untyped(std::move(call)));
}
// As long as the process lives: for objects that register once.
template <class Payload>
engine::EventListener* hearAlways(const Event<Payload>& event, int priority,
                                  typename CallOf<Payload>::Type call) {
    return engine::Events::instance().listenAlways(event.name, priority,
                                                   CallOf<Payload>::untyped(std::move(call)));
}

}  // namespace events
