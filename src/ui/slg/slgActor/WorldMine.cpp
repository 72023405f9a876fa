/*
 * Shows a mine and, beside its name, who gathers there. updateInfo sets picture and plate and ends
 * with updateCollectName, which can also run by itself when a troop comes or goes, since it looks
 * the troop up by the stored tile.
 */
#include "ui/slg/slgActor/WorldMine.h"

#include "GameClass.h"
#include "config/WorldMineConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slg/slgActor/Owner.h"

using engine::get;
using engine::Text;

bool WorldMine::canShow(const MineInfo& mine) { return WorldMineConfig.find(mine.npc_id) != nullptr; }

void WorldMine::updateInfo(const MineInfo& mine) {
  const WorldMineConfigRow* const row = WorldMineConfig.find(mine.npc_id);
  if (!row) return;
  mine_ = mine;
  setActorSprite(WorldMineConfig.imgName(row->id));
  setWorldAreaSprite(areaMarkOf("slg_mine_area", mine_.pos));
  setActorSpine(row->mine_type == SLG_MINE_TYPE::Precious ? "preciousmine" : "");
  setName(row->desc);
  setLevel(static_cast<int>(row->lv));
  setNamePos(static_cast<float>(row->name_pos));
  updateCollectName();
}

engine::Callback WorldMine::getClick() const {
  return {this, [this] { Game->slgCom->openSlgMineInfo(mine_); }};
}

void WorldMine::updateCollectName() {
  auto& name = get<Text>(top(), "panName/txtCollectName");
  const CollectInfo* const troop = Game->slgMapCom->getWorldColoectData(mine_.pos);
  name.setVisible(troop != nullptr);
  if (troop) {
    name.setString(stringCfgCom.contentfmt("slg_collect_name", troop->name));
    changeColor(name, colorOf(ownerOf(troop->player_id, troop->league_id)));
  }
  adjustNamePosX();
}

// Measuring also places the gatherer's name, so its visibility and text have to be set before. A
// base width of 100 and a name of 60 put the name at 96 and give 168; a hidden name adds nothing.
float WorldMine::calcNameContentWidth() const {
  constexpr float kGap = 8;
  const float width = BaseActor::calcNameContentWidth();
  auto& name = get<Text>(top(), "panName/txtCollectName");
  if (!name.isVisible()) return width;
  name.setPositionX(width - kGap / 2);
  return width + name.getContentWidth() + kGap;
}
