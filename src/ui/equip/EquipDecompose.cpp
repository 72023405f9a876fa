/*
 * Sorts out, before pieces are taken apart, those that an open position could use, and warns of
 * them. openEquipDescomposeUI splits the chosen pieces with isWanted and shows the warning only
 * when some are wanted. From there the player goes on with all of them or just with the rest, and
 * both ways lead to openEquipDescomposeTipsUI.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/EquipmentConfig.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/deploy/DeployDB.h"
#include "ui/equip/EquipCell.h"
#include "ui/equip/EquipCom.h"
#include "ui/equip/EquipDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

using Pieces = std::vector<EquipData>;

/// Warns of chosen pieces that some position could use.
class EquipDecompose : public UIer {
 public:
  /// `rest` are those of the chosen ones that nobody wants.
  EquipDecompose(const Pieces& chosen, const Pieces& better, const Pieces& rest);
};

EquipDecompose::EquipDecompose(const Pieces& chosen, const Pieces& better, const Pieces& rest)
    : UIer("EquipDecompose", Game->equipCom) {
  setViewType(ViewType::modal);
  loadFullCsb("ui/equip/EquipDecompose.csb");
  std::shared_ptr<engine::ScrollView> lv;
  std::shared_ptr<Widget> item;
  const auto goOn = [this](const Pieces& pieces) {
    // If all chosen pieces are wanted, the rest is empty and keeping them simply closes the
    // screen.
    if (!pieces.empty()) Game->equipCom->openEquipDescomposeTipsUI(pieces);
    destroy();
  };
  // This fills lv and item, which showList needs below. The handlers hold copies of the lists,
  // since the references given to the constructor may be gone by the time of a tap.
  bindWidgetList(*root_, {
                             {"panMain/lv", lv},
                             {"panMain/panItem", item},
                             {"panMain/panFoot/btnDescompose", {this, [goOn, chosen] { goOn(chosen); }}},
                             {"panMain/panFoot/btnKeep", {this, [goOn, rest] { goOn(rest); }}},
                         });
  const auto show = [](Widget& cell, const EquipData& piece) {
    updateEquipItemPnl(get<Widget>(cell, "panShow"), piece);
  };
  showList(*lv, *item, better, {this, show}, {.perRow = 4});
}

/// Whether it would serve a position that is open better than what is worn there.
bool isWanted(const EquipData& piece) {
  for (int position = 1; position <= EquipmentConfigTable::EquipDeployIdxMax; ++position) {
    // A closed position is skipped and doesn't end the search. At an open one with an empty slot,
    // any piece that fits the slot is wanted.
    if (!Game->deployDB->checkThisPosOpen(position)) continue;
    const EquipSet& worn = Game->equipDB->getDeployEquipListByIdx(position);
    if (EquipDB::checkEquipBetter(pieceIn(worn, piece.pos), piece)) return true;
  }
  return false;
}

}  // namespace

static const ScreenEntry equipDecomposeEntry("ui.equip.EquipDecompose", "EquipDecompose", [] {
  Pieces pieces;
  for (int slot = 1; slot <= E_EQUIP_POS_TYPE::Max; ++slot) {
    // Opens the screen with a made-up set, one piece for each slot: slot 1 gives the tid 181051.
    pieces.push_back(EquipDB::fixEquipData({.tid = 181050 + slot, .lv = 3}));
  }
  Game->equipCom->openEquipDescomposeUI(pieces);
});

void EquipCom::openEquipDescomposeUI(const std::vector<EquipData>& pieces) {
  Pieces better;
  Pieces rest;
  // Each piece lands in exactly one of the two lists, in its former order.
  std::ranges::partition_copy(pieces, std::back_inserter(better), std::back_inserter(rest), isWanted);
  if (better.empty()) return openEquipDescomposeTipsUI(pieces);
  std::make_shared<EquipDecompose>(pieces, better, rest)->addToScene();
}
