/*
 * Puts configured buildings on the map and answers taps on them. Two tables serve this: one finds
 * the building to draw at a tile, the other the building that a tapped tile belongs to. A tap
 * therefore reports the building's own tile, whichever of its tiles was hit.
 */
#include "ui/slg/slgLayout/SlgFuncLayout.h"

#include "GameClass.h"
#include "config/SlgFuncBuildingConfig.h"
#include "config/WorldMap.h"
#include "data/GameSystemCom.h"
#include "ui/slg/slgActor/BaseActor.h"

namespace {

int tileOf(const SlgFuncBuildingConfigRow& building) {
  return convetGridToKey(static_cast<int>(building.pos[0]), static_cast<int>(building.pos[1]));
}

}  // namespace

SlgFuncLayout::SlgFuncLayout(engine::Node& node, const engine::Widget& item)
    : SlgBaseLayout(SLG_MAP_BASE_ORDER::Actor, node) {
  // `item` is kept by reference and used whenever the pool needs a new view, so it has to outlive
  // this layer.
  pool().setMapObjPoolFunc(SLG_MAP_POOL_OBJ_TYPE::FuncBuilding, [this, &item](const std::string&) {
    return std::make_shared<BaseActor>(item, pool());
  });
}

void SlgFuncLayout::updateAppendGridView(int tile) {
  const SlgFuncBuildingConfigRow* const building = SlgFuncBuildingMap[tile];
  if (!building || getGridObjList(tile)) return;
  const auto view = pool().getMapObjFromPool<BaseActor>(SLG_MAP_POOL_OBJ_TYPE::FuncBuilding);
  view->setActorSprite(building->imgName);
  view->setName(building->name);
  view->setLevel(0);
  view->adjustNamePosX();
  view->setPosition(converMapGridKeyToLayout(tile));
  addObjToLayout(tile, view);
}

std::optional<SlgMapHit> SlgFuncLayout::onClickGrid(int tile) {
  constexpr int kSize = 2;
  const SlgFuncBuildingConfigRow* const building = SlgFuncBuildBlockMap[tile];
  if (!building) return {};
  // A building without a target still counts as a hit; opening it then does nothing.
  const auto open = [building] {
    if (!building->funcGoto.empty())
      Game->gameSystemCom->gotoById(static_cast<int>(building->funcGoto.front()));
  };
  return SlgMapHit{tileOf(*building), kSize, {this, open}};
}
