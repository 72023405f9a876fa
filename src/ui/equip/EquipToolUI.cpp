/*
 * Shows the equipment bag as a grid and can switch it into choosing pieces to take apart. picks_
 * holds that mode and the choice; starting or stopping it is followed by showPage(), which swaps
 * the lower panels to match. From there showGroups() fits the list to the colour boxes and calls
 * showBag(), which draws the cells. Taking apart and adding slots lead to other screens or a
 * request, and the page is redrawn when the server's update arrives.
 */
#include "GameClass.h"
#include "config/ItemConfig.h"
#include "config/SystemParamConfig.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/common/PickGrid.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/equip/EquipCell.h"
#include "ui/equip/EquipCom.h"
#include "ui/equip/EquipDB.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// The bag of equipment, where the player can also choose pieces to take apart. A page of the bag.
class EquipToolUI : public UIer {
 public:
  EquipToolUI();

 private:
  void showPage();
  void showGroups(bool isShown);
  void showBag();
  void showPiece(Widget& cell, const EquipData& piece);
  void showDots();
  void beginChoosing();
  void stopChoosing();
  void decompose();
  void addSlots();

  std::shared_ptr<engine::ScrollView> lv_;
  std::shared_ptr<Widget> panItem_;
  std::shared_ptr<Widget> panTips_;
  std::shared_ptr<Widget> pnlNormal_;
  std::shared_ptr<Widget> pnlDecompose_;
  std::shared_ptr<Widget> panDecomposeSel_;
  // Not owned here. The constructor sets it before it registers the redraws that use it.
  PickGrid* picks_ = nullptr;
  // The height that the list gives up at present, kept so that showGroups() can return it before
  // it takes the new one.
  float takenRoom_ = 0;  // from the list
};

/// Red and golden pieces are only chosen one by one.
Pickable pickableOf(const EquipData& piece) { return {.id = piece.id, .group = piece.color}; }

// Builds the list from the equipment of the moment. The grid gets this function and not a finished
// list, so a call after a change sees the change.
std::vector<Pickable> listPickables() {
  std::vector<Pickable> things;
  for (const EquipData& piece : Game->equipDB->getEquipLst()) things.push_back(pickableOf(piece));
  return things;
}

EquipToolUI::EquipToolUI() : UIer("EquipToolUI", Game->equipCom) {
  loadFullCsb("ui/equip/EquipToolUI.csb");
  // One button both opens and closes the boxes: it asks for the opposite of what is visible.
  const auto select = [this] { showGroups(!panDecomposeSel_->isVisible()); };
  bindWidgetList(*root_, {
                             {"panMain/lv", lv_},
                             {"panMain/panItem", panItem_},
                             {"panMain/panTips", panTips_},
                             {"panMain/pnlNormal", pnlNormal_},
                             {"panMain/pnlNormal/btnDecompose", {this, [this] { beginChoosing(); }}},
                             {"panMain/pnlNormal/pnlSlotBuy/btnSlotBuy", {this, [this] { addSlots(); }}},
                             {"panMain/pnlDecompose", pnlDecompose_},
                             {"panMain/pnlDecompose/btnSelect", {this, select}},
                             {"panMain/pnlDecompose/btnBack", {this, [this] { stopChoosing(); }}},
                             {"panMain/pnlDecompose/btnRunDecompose", {this, [this] { decompose(); }}},
                             {"panDecomposeSel", panDecomposeSel_},
                         });
  picks_ = &PickGrid::decorate(*panDecomposeSel_,
                               {.things = {this, listPickables},
                                .groups = {E_COLOR_TYPE::WHITE, E_COLOR_TYPE::GREEN, E_COLOR_TYPE::BLUE,
                                           E_COLOR_TYPE::PURPLE, E_COLOR_TYPE::ORANGE},
                                .onChange = {this, [this] { showBag(); }}});
  // A change of tools can alter the dots, so they alone are redrawn and the list isn't rebuilt.
  redrawOn({{{Cmd::equip_list, Cmd::update_equip}, [this] { showPage(); }},
            {{Cmd::update_tool}, [this] { showDots(); }}});
}

void EquipToolUI::showPage() {
  const EquipDB& equip = *Game->equipDB;
  // With 10 empty slots and a parameter of 60 the time is 600. A full bag gives 0.
  const std::int64_t timeToFill = equip.getSlotEmptyCnt() * SystemParamConfig.value(82).toInt();
  pnlNormal_->setVisible(!picks_->isOn());
  pnlDecompose_->setVisible(picks_->isOn());
  get<Widget>(*pnlNormal_, "pnlSlotBuy/btnSlotBuy").setVisible(equip.getSlotCnt() < EquipDB::getSlotMax());
  write(
      *pnlNormal_,
      {{"pnlSlotBuy/labSlotCnt", engine::formatText("%d/%d", equip.getEquipCnt(), equip.getSlotCnt())},
       {"pnlSlotBuy/txt2", stringCfgCom.contentfmt("equip_slot_time", TimeEx::getFitFomatStr(timeToFill))}});
  picks_->showGroups();
  // The boxes follow the mode, so a redraw while choosing opens them again even if the player had
  // closed them. This call also draws the bag, which is why showPage() doesn't call showBag()
  // itself.
  showGroups(picks_->isOn());
  showDots();
}

/// Their boxes take some room from the list.
void EquipToolUI::showGroups(bool isShown) {
  const float room = isShown ? panDecomposeSel_->getContentHeight() : 0;
  panDecomposeSel_->setVisible(isShown);
  // The old room is returned before the new one is taken. With boxes 120 high, a list of height
  // 800 at y 100 becomes 680 high at y 220, and calling again with the boxes shown changes
  // nothing. Without takenRoom_ the list would shrink at each redraw.
  lv_->setContentHeight(lv_->getContentHeight() + takenRoom_ - room);
  lv_->setPositionY(lv_->getPositionY() - takenRoom_ + room);
  takenRoom_ = room;
  showBag();
}

void EquipToolUI::showBag() {
  lv_->setVisible(Game->equipDB->getEquipCnt() > 0);
  // A cell without a piece has its content hidden, and showPiece() makes it visible again in case
  // the cell was blank before.
  const auto showEmpty = [](Widget& cell) { get<Widget>(cell, "panShow").setVisible(false); };
  showList(*lv_, *panItem_, Game->equipDB->getEquipLst(),
           {this, [this](Widget& cell, const EquipData& piece) { showPiece(cell, piece); }},
           {.perRow = 5, .empty = {this, showEmpty}, .hint = panTips_.get()});
}

void EquipToolUI::showPiece(Widget& cell, const EquipData& piece) {
  auto& shown = get<Widget>(cell, "panShow");
  shown.setVisible(true);
  // The piece is captured by value, since the tap comes after the reference has ended. Position 0
  // makes the detail screen offer the button for use instead of those for a worn piece.
  updateEquipItemPnl(shown, piece, {this, [piece] { Game->equipCom->openEquipDetailUI(piece, 0, false); }});
  picks_->showBox(shown, pickableOf(piece));
}

void EquipToolUI::showDots() {
  get<Widget>(*pnlNormal_, "pnlSlotBuy/btnSlotBuy/imgRed").setVisible(Game->equipDB->canAddSlots());
  // A full bag puts the dot on the button for taking apart, as that makes room.
  get<Widget>(*pnlNormal_, "btnDecompose/imgRed").setVisible(Game->equipDB->getSlotEmptyCnt() == 0);
}

// --- taking apart ---

void EquipToolUI::beginChoosing() {
  // Tested before the start, so that an empty bag doesn't enter the choosing mode.
  if (Game->equipDB->getEquipCnt() == 0) return Game->tipMsg(stringCfgCom.content("equip_no_decompose"));
  // The mode has to change before the page is drawn, because showPage() reads it for the panels
  // and boxes. stopChoosing() keeps the same order.
  picks_->start();
  showPage();
}

void EquipToolUI::stopChoosing() {
  picks_->stop();
  showPage();
}

void EquipToolUI::decompose() {
  // Filled with copies before stopChoosing() runs below, so ending the choice can't alter the
  // pieces handed on.
  std::vector<EquipData> chosen;
  for (const std::int64_t id : picks_->getChosen()) chosen.push_back(*Game->equipDB->getEquipById(id));
  if (chosen.empty()) return Game->tipMsg(stringCfgCom.content("equip_no_decompose"));
  Game->equipCom->openEquipDescomposeUI(chosen);
  stopChoosing();
}

// --- more room ---

/// The server tells of the new slots, and the page is drawn anew.
void EquipToolUI::addSlots() {
  const std::vector<int> items = EquipDB::getToolBuyItemId();
  if (items.empty()) return;
  // If several items can add slots, just the first is offered.
  const int item = items.front();
  const Triple one{E_ROLE_ATTR_TYPE::TOOL, item};
  // Without the item there is nothing to confirm, so the player is shown the ways to gain it
  // instead.
  if (!Game->toolDB->isHaveTool(item)) {
    Game->toolCom->openGainWayUI(one);
    return;
  }
  const auto& effect = ItemConfig.effect_param(item);
  // An item without effect parameters puts 0 into the question, since an empty list has no front()
  // to read.
  const std::string question =
      stringCfgCom.contentfmt("equip_bag_slot_tips", Game->toolDB->getToolNum(item),
                              engine::Value(effect.empty() ? 0 : effect.front().amount));
  // The first answer does nothing, and the second uses up one item. `item` is captured by value
  // because the answer comes after this method has returned.
  Game->equipCom->tryShowModalDialog(
      {.content = question,
       .callback1 = {this, [] {}},
       .callback2 = {this, [item] { Game->toolCom->reqToUseItemByTid(item, 1); }}},
      "onBtnSlotBuy");
}

}  // namespace

static const ScreenEntry equipToolUIEntry("ui.equip.EquipToolUI", "EquipToolUI", [] {
  constexpr int kEquipPage = 4;
  Game->toolCom->openToolUI(kEquipPage);
});

void EquipCom::openEquipToolUI(engine::Node& page) { std::make_shared<EquipToolUI>()->addToPage(page); }
