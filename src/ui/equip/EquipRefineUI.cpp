/*
 * Refines a single piece, worn or from the bag, and shows the next level beside the present one.
 * An equipment update runs showPiece(), which renews its copy of the piece through lookAgain() and
 * then draws the limit, the comparison and the cost. refine() repeats the checks on that copy and
 * just sends a request, so the level on the screen rises when an update brings the new data.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/EquipmentConfig.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/common/BeforeAfter.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/equip/EquipCell.h"
#include "ui/equip/EquipCom.h"
#include "ui/equip/EquipDB.h"

using engine::get;
using engine::Widget;

namespace {

/// Refines one piece, level by level. Position 0 is the bag.
class EquipRefineUI : public UIer {
 public:
  EquipRefineUI(EquipData piece, int position);

 private:
  void lookAgain();
  void showPiece();
  void showCost();
  void refine();

  EquipData piece_;
  int position_;
  std::shared_ptr<engine::Text> txtTips_;
  std::shared_ptr<engine::Button> btnRefine_;
  std::shared_ptr<engine::ListView> panCost_;
  std::shared_ptr<Widget> cost_;
};

EquipRefineUI::EquipRefineUI(EquipData piece, int position)
    : UIer("EquipRefineUI", Game->equipCom), piece_(std::move(piece)), position_(position) {
  setViewType(ViewType::modal);
  loadFullCsb("ui/equip/EquipRefineUI.csb");
  bindWidgetList(*root_, {
                             {"panMain/txtTips", txtTips_},
                             {"panMain/btnRefine", btnRefine_, {this, [this] { refine(); }}},
                             {"panMain/panPrice/panCost", panCost_},
                             {"panMain/cost", cost_},
                         });
  redrawOn(
      {{{Cmd::update_equip, Cmd::update_equip_queue, GlobalEvent::EQUIP_UPDATE}, [this] { showPiece(); }}});
}

/// A piece that has gone stays as it was.
void EquipRefineUI::lookAgain() {
  const EquipData* const worn = pieceIn(Game->equipDB->getDeployEquipListByIdx(position_), piece_.pos);
  // The id is tried first. The fallback looks at the slot of the worn equipment and asks for the
  // same tid, as another piece may have taken the slot meanwhile.
  if (const EquipData* known = Game->equipDB->getEquipById(piece_.id)) {
    piece_ = EquipData(*known);
  } else if (worn && worn->tid == piece_.tid) {
    piece_ = EquipData(*worn);
  }
}

void EquipRefineUI::showPiece() {
  lookAgain();
  EquipData next = piece_;
  // If the highest level were 40, a piece at 39 would be compared with 40, and one at 40 with
  // itself. The template argument is needed because std::min takes two values of one type.
  next.lv = static_cast<int>(std::min<std::int64_t>(piece_.lv + 1, EquipmentConfig.MaxLv()));
  // `next` begins as a copy, so without this call it would keep the attributes of the old level
  // and the comparison would show no gain.
  next = EquipDB::fixEquipData(next);
  const EquipCom::RefineLimit limit = EquipCom::checkAndGetDHLimitTips(piece_.lv);
  // Below the highest level the button stays enabled even when the limit forbids refining, so that
  // a tap can give the reason as a message.
  changeEnabled(*btnRefine_, !limit.isAtTop);
  txtTips_->setVisible(!limit.canRefine && !limit.isAtTop);
  txtTips_->setString(limit.tip);
  updateEquipItemPnl(get<Widget>(*root_, "panMain/bg/panItem1"), piece_);
  updateEquipItemPnl(get<Widget>(*root_, "panMain/bg/panItem2"), next);
  showBeforeAfter(get<Widget>(*root_, "panMain/panAttr"), compareAttrs(piece_.refine_attr, next.refine_attr));
  showCost();
}

void EquipRefineUI::showCost() {
  const std::vector<Triple> cost = EquipDB::getRefineCost(piece_.pos, piece_.lv);
  showRewards(*panCost_, *cost_, cost);
  // Item i of the list is the cell of cost[i], so the list must be filled first. Each cost gets
  // its own colour, which shows the player which one is lacking.
  for (std::size_t i = 0; i < cost.size(); ++i) {
    setTextColor(get<engine::Text>(*panCost_->getItem(i), "labNum"),
                 colorOfEnough(Game->checkEnough(cost[i])));
  }
}

void EquipRefineUI::refine() {
  // Asked again at the tap, since showPiece() doesn't keep the limit it drew.
  const EquipCom::RefineLimit limit = EquipCom::checkAndGetDHLimitTips(piece_.lv);
  if (!limit.canRefine) return Game->tipMsg(limit.tip);
  const std::vector<Triple> cost = EquipDB::getRefineCost(piece_.pos, piece_.lv);
  // An empty cost is tested first, so that it ends here without a message about lacking goods.
  if (cost.empty() || !Game->checkEnoughAndTips(cost)) return;
  // A piece in the bag goes by its id, a worn one by position and tid, the same pair that
  // lookAgain() falls back on.
  if (position_ == 0) {
    Game->equipCom->reqRefineOne(piece_.id);
  } else {
    Game->equipCom->reqRefine(position_, {piece_.tid});
  }
}

}  // namespace

static const ScreenEntry equipRefineUIEntry("ui.equip.EquipRefineUI", "EquipRefineUI", [] {
  Game->equipCom->openEquipRefineUI(EquipDB::fixEquipData({.tid = 180552, .lv = 12}));
});

void EquipCom::openEquipRefineUI(const EquipData& piece, int position) {
  std::make_shared<EquipRefineUI>(piece, position)->addToScene();
}
