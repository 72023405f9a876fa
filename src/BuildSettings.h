#pragma once

#include <string>

/// Switches for developers. A setting of the same name turns one on.
struct DebugSwitches {
  std::string AndroidInnerTestChannel = "12298";  // the distribution channel of internal test builds
  std::string Windows_ChannelId = "9999";
  bool D_RENDER = false;            // panels show a ground
  bool D_SKELETON_SLOTS = false;    // with D_RENDER: outlines of skeletons' pictures
  bool D_SKELETON_BONE = false;     // with D_RENDER: skeletons' bones
  bool SHOW_TIME_OUT = false;       // a request that times out shows a toast
  bool OPEN_ALL_SYS = false;        // every feature counts as unlocked
  bool DUP_PASS = false;            // every battle may be skipped; always so in developer builds
  bool USE_BATTLE_TEST = false;     // the battle scene opens instead of the login scene
  bool USE_SKILL_TEST = false;      // the battle scene tests skills
  bool USE_SLG_MAP_EDITOR = false;  // the world map's editor opens instead of the login scene
  bool USE_TEST_RELOAD = false;     // the update screen reloads once even without an update
  bool WinTestSubPkgDL = false;     // the desktop fetches sub-packages as phones do
  bool SLG_DEBUG_MODOl = false;     // map objects show debug sprites
};
extern DebugSwitches DebugCfg;

/// What differs between the desktop, on which the game is developed, and the phones that it is released for.
struct BuildSettings {
  bool RELEASE_VERSION = false;      // the server list hides servers that are marked so
  bool SHOW_ERROR_IN_SCRN = true;    // uncaught errors also show on the screen
  bool SHOW_RCG = true;              // top-up entries show
  bool SHOW_WAIT_NET = true;         // the loading wait may show while requests wait
  bool AUTO_LOGIN = false;           // the login screen signs in once by itself
  bool UPDATE_PATCH_TESTER = false;  // a desktop build asks for servers as an Android client does
  bool create_role_story = true;     // a new player's story plays when the intro is left
  bool TRAVEL_DB_CLOSED = true;      // the travel board begins anew with each login, and its boxes stay shut
  double story_char_velo = 200;      // stories reveal a letter every 10 / this many seconds
};
extern BuildSettings Build;

/// Sets both from the platform and the settings, at the start and at each hot reload.
void setUpBuild();
bool isDeveloperBuild();
