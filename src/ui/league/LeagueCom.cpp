#include "ui/league/LeagueCom.h"

#include "GameClass.h"
#include "data/SystemKind.h"
#include "types/SystemFuncType.h"
#include "ui/league/LeagueDB.h"

static const GameModule gameModule("ui.league.LeagueCom", &GameClass::leagueCom);
static const SystemEntry systemEntries[] = {
    {E_SYSTEM_TYPE::LEAGUE, {.open = [](int) { Game->leagueCom->openLeague(); }, .closesOthers = true}},
    {E_SYSTEM_TYPE::LEAGUE_PARTY, {.open = [](int) { Game->leagueCom->openLeague(); }, .closesOthers = true}},
    {E_SYSTEM_TYPE::LEAGUE_DONATE, {.open = [](int) { Game->leagueCom->openLeagueDonateUI(); }}},
};

LeagueCom::LeagueCom() {
  listenToLeagueCp();
  commands({
      {27100, {applyTo(&GameClass::leagueDB), callback()}},
      {27101, {callback()}},
  });
}
