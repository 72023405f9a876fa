/*
 * Asks for confirmation before equipment is taken apart, previews the award, and sends the request
 * if the player agrees. The constructor does all the work: it binds the buttons and fills the
 * count and the award list once, so the screen doesn't follow later changes. Both buttons close
 * it.
 */
#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "framework/Texts.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/equip/EquipCom.h"
#include "ui/equip/EquipDB.h"

namespace {

/// Asks whether pieces are to be taken apart, and shows what that brings.
class EquipDecomposeTips : public UIer {
 public:
  explicit EquipDecomposeTips(const std::vector<EquipData>& pieces);
};

EquipDecomposeTips::EquipDecomposeTips(const std::vector<EquipData>& pieces)
    : UIer("EquipDecomposeTips", Game->equipCom) {
  constexpr std::size_t kMostKinds = 3;
  setViewType(ViewType::modal);
  loadFullCsb("ui/equip/EquipDecomposeTips.csb");
  std::shared_ptr<engine::ListView> lv;
  std::shared_ptr<engine::Widget> item;
  // The callback gets its own copy of the ids, because `pieces` is a reference that may be gone
  // when the button is tapped.
  std::vector<std::int64_t> ids;
  for (const EquipData& piece : pieces) ids.push_back(piece.id);
  const auto decompose = [this, ids] {
    Game->equipCom->reqDecompose(ids);
    destroy();
  };
  bindWidgetList(*root_, {
                             {"panMain/board/lv", lv},
                             {"panMain/item", item},
                             {"panMain/panFoot/btnKeep", {this, [this] { destroy(); }}},
                             {"panMain/panFoot/btnDescompose", {this, decompose}},
                         });
  write(*root_, {{"panMain/txtCount", stringCfgCom.contentfmt("equip_decompose_gain", pieces.size())}});
  std::vector<Triple> remains = EquipDB::calcEquipLstDecomposeAward(pieces);
  // Five kinds of award are cut to the first three, while two stay two: without the min, resize()
  // would pad a short list with blank entries.
  remains.resize(std::min(remains.size(), kMostKinds));
  showRewards(*lv, *item, remains);
}

}  // namespace

static const ScreenEntry equipDecomposeTipsEntry("ui.equip.EquipDecomposeTips", "EquipDecomposeTips", [] {
  Game->equipCom->openEquipDescomposeTipsUI({EquipDB::fixEquipData({.tid = 181051, .lv = 3})});
});

void EquipCom::openEquipDescomposeTipsUI(const std::vector<EquipData>& pieces) {
  std::make_shared<EquipDecomposeTips>(pieces)->addToScene();
}
