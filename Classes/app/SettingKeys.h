#pragma once

// The keys of everything that the device remembers for the player (engine/files/Settings.h). A key
// with a %d is completed with engine::format.
namespace setting {

// What the device told last, for a moment in which it tells none; made up if it never told any.
inline constexpr char kOwnDeviceId[] = "device.own.id";
inline constexpr char kFirstRunDone[] = "userdefault.once.reset_01";
inline constexpr char kDisplayFps[] = "display.fps";
inline constexpr char kTutorialComplete[] = "tutorial.complete";
inline constexpr char kCommitEndUserPlay[] = "comit.enduserplay";
inline constexpr char kOwedVideo[] = "video.owed";  // player, row of the content, coins away
inline constexpr char kAuthType[] = "auth.type";    // AuthType
inline constexpr char kEcomodeInitState[] = "ecomode.init.state";
inline constexpr char kEcomodeState[] = "ecomode.state";
inline constexpr char kInitNoticeData[] = "init.notice.data";
inline constexpr char kLatestPlayedMode[] = "latest.played.mode";
inline constexpr char kChallengeCount[] = "challenge.count";
inline constexpr char kLoadSoundFile[] = "load.sound.file";
inline constexpr char kDebugHolyMode[] = "debug.holy.mode";

// The last day on which something was seen: each check stores today, so it answers "new" once a
// day.
inline constexpr char kLeastPlayDate[] = "least.play.date";
inline constexpr char kDailyResetQuest[] = "DailyReset.Quest";
inline constexpr char kDailyResetDailyDungeon[] = "DailyReset.DailyDungeon";
inline constexpr char kDailyResetAttendance[] = "DailyReset.Attendance";
inline constexpr char kDailyResetTreasure[] = "DailyReset.Treasure";

inline constexpr char kChangeNicknameCooltime[] =
    "change.nickname.cooltime";  // time of the last change
inline constexpr char kInitWarpData[] = "init.warp.data";
inline constexpr char kWarpCount[] = "warp.count";
inline constexpr char kHeldBuffs[] = "buff.held";  // timed ones that stand still at the server
inline constexpr char kWarpCooltime[] = "warp.cooltime";  // time of the last warp

// The play under way, as the next start has to report it.
inline constexpr char kPlayTargetId[] = "play.target.id";  // the play id's low 32 bits
inline constexpr char kPlayBeginStage[] = "play.begin.stage";
inline constexpr char kPlayRecentZone[] = "play.recent.zone.num";
inline constexpr char kPlayRecentStage[] = "play.recent.stage.num";
inline constexpr char kNormalMobCount[] = "normal.mob.count";
inline constexpr char kEliteMobCount[] = "elite.mob.count";
inline constexpr char kStageBossCount[] = "stage.boss.count";
inline constexpr char kBossModeBossCount[] = "boss.mode.boss.count";
inline constexpr char kBossModeEliteCount[] = "boss.mode.elite.count";
inline constexpr char kUserPlayMaxDamage[] = "user.play.max.damage";

inline constexpr char kSavedDailyFormation[] = "saved.daily.mode.formation.%d";  // weekday 0 to 6
inline constexpr char kDailyDungeon[] = "daily.dungeon.%d";                      // weekday 0 to 6
inline constexpr char kSideNoticeSaved[] = "%d.%d.saved";                        // zone, stage
inline constexpr char kHeroEquipWeapon[] = "hero.equip.weapon.%d";               // hero id
inline constexpr char kNotice[] = "notice_%d%d";                                 // kind, notice id
inline constexpr char kNotices[] = "notice_";                                    // how all begin

inline constexpr char kSelectedLanguage[] = "selected.language";
inline constexpr char kInitLanguage[] = "init.language";
// Despite their names they hold the on state: true = it plays.
inline constexpr char kMusic[] = "music.off";
inline constexpr char kSound[] = "sound.off";
inline constexpr char kTesterSurvey[] = "Tester.Survey";

}  // namespace setting

// How the player has logged in, as "auth.type" keeps it.
enum class AuthType { None = 0, PlayServicesAsked = 1, PlayServices = 2, Facebook = 3, Guest = 99 };
