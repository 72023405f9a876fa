/*
 * Fills the two global sets of switches from the settings, the platform and the debug level.
 * Settings are read only inside setUpBuild(), so a changed one takes effect at its next call.
 */
#include "BuildSettings.h"

#include "Settings.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/system/Phone.h"

DebugSwitches DebugCfg;
BuildSettings Build;

bool isDeveloperBuild() { return engine::debugLevel() > 0; }

void setUpBuild() {
  const bool isDesktop = engine::phone().getPlatform() == "windows";
  const auto read = [](const char* name, bool otherwise) { return settings()[name].toBool(otherwise); };
  // Starts from the header's defaults, so that members not set below don't keep values from an
  // earlier call.
  DebugCfg = {};
  DebugCfg.D_RENDER = read("D_RENDER", false);
  DebugCfg.D_SKELETON_SLOTS = read("D_SKELETON_SLOTS", false);
  DebugCfg.D_SKELETON_BONE = read("D_SKELETON_BONE", false);
  DebugCfg.SHOW_TIME_OUT = read("SHOW_TIME_OUT", false);
  DebugCfg.OPEN_ALL_SYS = read("OPEN_ALL_SYS", false);
  DebugCfg.DUP_PASS = isDeveloperBuild();
  DebugCfg.USE_BATTLE_TEST = read("USE_BATTLE_TEST", false);
  DebugCfg.USE_SKILL_TEST = read("USE_SKILL_TEST", false);
  DebugCfg.USE_SLG_MAP_EDITOR = read("USE_SLG_MAP_EDITOR", false);
  DebugCfg.USE_TEST_RELOAD = read("USE_TEST_RELOAD", false);
  DebugCfg.WinTestSubPkgDL = read("WinTestSubPkgDL", false);
  // The setting's name differs from the member's here.
  DebugCfg.SLG_DEBUG_MODOl = read("SLG_DEBUG_FLAGS", false);
  Build = {};
  Build.RELEASE_VERSION = !isDesktop;
  Build.SHOW_ERROR_IN_SCRN = isDesktop;
  Build.AUTO_LOGIN = read("auto_login", false);
  // The only switch here whose fallback is true.
  Build.TRAVEL_DB_CLOSED = read("TRAVEL_DB_CLOSED", true);
}
