#include "ui/league/LeagueDB.h"

#include "GameClass.h"
#include "config/ColorConfig.h"
#include "config/LeagueGiftConfig.h"
#include "data/AttrCom.h"
#include "data/TripleKind.h"
#include "types/AttrType.h"
#include "types/CommType.h"

static const GameModule gameModule("ui.league.LeagueDB", &GameClass::leagueDB);

namespace {

void show(const Triple& triple, AttrData& data) {
  data.name = LeagueGiftConfig.sName(triple.id);
  const auto* row = LeagueGiftConfig.find(triple.id);
  if (!row) return;
  data.desc = row->desc;
  data.icon = LeagueGiftConfig.icon(triple.id);
  data.quality = static_cast<int>(row->quality);
  data.quality_icon = E_COLOR_ICON[data.quality];
  data.effect_ani = static_cast<int>(row->effect_ani);
  data.name_color = ColorConfig.color(E_TYPE_FOR_COLOR::TOOL * 10 + data.quality).value_or(WHITE);
}

const TripleEntry gifts(E_ROLE_ATTR_TYPE::LEAGUE_GIFT, {.show = show});

}  // namespace

void LeagueDB::onProtocol(int command, const engine::Value& data) {
  if (command == 27100) onLeagueHelpData(data);
  onLeagueCp(command, data);
}
