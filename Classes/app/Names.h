/*
 * Gathers lookup names as shared constants, so that whoever gives a name and whoever searches by
 * it use the same text. Nodes and components have a namespace each.
 */
#pragma once

// Names by which parts of the game find each other among the children and components of a node.
namespace node_name {

inline constexpr char kSimpleLoading[] = "SimpleLoading";
inline constexpr char kSceneBackground[] = "SceneBackground";
inline constexpr char kLoadingLayer[] = "LoadingLayer";
inline constexpr char kStageLayer[] = "StageLayer";
inline constexpr char kSpineDoor[] = "SpineDoor";
inline constexpr char kGestureEventLayer[] = "GestureEventLayer";
inline constexpr char kPopupMaker[] = "PopupMaker";
inline constexpr char kTutorialObject[] = "TutorialObject";
// The text does not always follow from the constant's name: this one has a dot, as have
// kSignedLogin and kPlayMode. Use the constant and do not retype the string, since a lookup by a
// different spelling finds nothing.
inline constexpr char kGameHud[] = "game.hud";
inline constexpr char kNetworkErrorPopup[] = "NetworkErrorPopup";
inline constexpr char kServerErrorPopup[] = "ServerErrorPopup";
inline constexpr char kPopupBetaSurvey[] = "PopupBetaSurvey";
inline constexpr char kSignedLogin[] = "singed.login";
inline constexpr char kNullGameObject[] = "NullGameObject";

}  // namespace node_name

namespace component_name {

inline constexpr char kAtlas[] = "AtlasComponent";
inline constexpr char kUserLogin[] = "UserLogin";
inline constexpr char kGameVersion[] = "GameVersion";
inline constexpr char kRegionSelector[] = "RegionSelector";
inline constexpr char kErrorMessageListener[] = "ErrorMessageListener";
inline constexpr char kBackgroundProcess[] = "BackgroundProcess";
inline constexpr char kPlayMode[] = "play.mode.component";

}  // namespace component_name
