/*
 * Announces the caves that have been taken, with the best conqueror of each, once per contest
 * turn. openCaveConqueryShowUi drops the caves without conquerors, checks the turn against the one
 * kept in localDB, and builds a row for each cave that remains. The finished content is placed in
 * the common award window, which leaveOnNews closes after a later change.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "GameClass.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/LocalDB.h"
#include "data/StringCfgCom.h"
#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/common/ComponentRender.h"
#include "ui/common/UIManager.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "util/common_util/Sound.h"

using engine::get;
using engine::Widget;

namespace {

// Key in localDB for the last turn that was shown.
constexpr const char* kRound = "cave_show_round";

// The pictures do not follow the caves' numbers: cave 1 takes font_dt19 and cave 2 font_dt18.
// Numbers outside the table are drawn to its ends, so cave 6 gets the last one, font_dt21.
std::string titleOf(int cave) {
  constexpr const char* kTitles[] = {"font_dt19", "font_dt18", "font_dt20", "font_dt21"};
  const auto place = static_cast<std::size_t>(std::clamp<int>(cave, 1, std::size(kTitles)) - 1);
  return std::string("gameres/fonts/word/") + kTitles[place] + ".png";
}

/// The best of those who have taken it.
void showConquest(Widget& row, const ContestCave& cave) {
  // The lowest id is the best place. An empty list has no smallest element to read, so caves
  // without conquerors must be removed beforehand.
  const CaveConqueror& best = *std::ranges::min_element(cave.conquerors, {}, &CaveConqueror::id);
  get<engine::ImageView>(row, "imgTitle").loadTexture(titleOf(cave.id));
  write(row, {{"labName", best.player_name},
              {"labLeague", stringCfgCom.contentfmt("slg_cave_league", cave.league_name)}});
  changeColor(get<engine::Text>(row, "labName"), PlayerDB::getDHNameColor(best.dh), ColorMode::C2);
  Game->componentRender->renderPanRoleHead(get<Widget>(row, "panHead"),
                                           {.avatar_id = best.avatar, .pendant_id = best.pendant});
}

/// They go when there are new ones to show.
void leaveOnNews(engine::Node& content) {
  constexpr double kPause = 0.1;
  const auto close = [] { Game->uiManager->closeView("ComAwardContent"); };
  const auto leave = [&content, close](const engine::Value&) {
    content.doSthDelay({&content, close}, kPause);  // never, when the next ones have taken their place
  };
  engine::events().listen(GlobalEvent::SLG_CAVE_SHOW_CHANGE, {&content, leave});
}

}  // namespace

/// Once in each round.
void SlgBaseCom::openCaveConqueryShowUi() {
  if (!Game->gameSystemCom->checkSystemOpen(E_SYSTEM_TYPE::SLG_MAP)) return;
  std::vector<ContestCave> taken = getConquests();
  std::erase_if(taken, [](const ContestCave& cave) { return cave.conquerors.empty(); });
  // Leaves without noting the turn when nothing has been taken yet, so a conquest later in the
  // same turn can still be announced.
  if (taken.empty() || Game->localDB->getIntForKey(kRound) == getCaveTurn()) return;
  Game->localDB->setIntForKey(kRound, getCaveTurn());

  const auto content = engine::layouts().load("ui/slg/slgContest/CCSlgConqueryShow.csb");
  fillPlaces(*content, "panItem", taken,
             [](Widget& place, const ContestCave& cave) { showConquest(get<Widget>(place, "row"), cave); });
  constexpr float kTop = 100;
  constexpr float kRow = 116;
  // Three caves give 100 + 3 * 116 = 448. The height must be set before the award window is
  // opened, since it is passed on there.
  content->setContentHeight(kTop + static_cast<float>(taken.size()) * kRow);
  content->refreshLayout();
  leaveOnNews(*content);
  common_util::playSoundByConfig("use_silver");
  Game->tinyCom->openComAwardContent(
      {.nContenHight = content->getContentHeight(), .bPosAtCent = true, .closeOnClickAnywhere = true},
      content);
}
