/*
 * Lets the player pick a piece from the bag for one slot of a position, or take off what he wears
 * there. openEquipUseUI opens it only if there is something to show. The constructor then draws
 * once: the worn piece on top, if there is one, and below it the fitting pieces of the bag.
 * Nothing redraws the window later, because wearing and taking off both send a request and close
 * it.
 */
#include <algorithm>

#include "GameClass.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/LayoutBinding.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "ui/common/BeforeAfter.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/equip/EquipCell.h"
#include "ui/equip/EquipCom.h"
#include "ui/equip/EquipDB.h"
#include "ui/tool/ToolCom.h"
#include "util/component/RecordList.h"

using engine::get;
using engine::Widget;

namespace {

/// Chooses a piece of the bag for a slot of a position.
class CCEquipUseUI : public UIer {
 public:
  CCEquipUseUI(int position, int slot);

 private:
  void showPieces(int slot);
  void showPiece(Widget& cell, const EquipData& piece);
  void wear(const EquipData& piece);
  void takeOff(const EquipData& piece);

  int position_;
  std::shared_ptr<Widget> panWorn_;
  std::shared_ptr<Widget> panItem_;
  std::shared_ptr<engine::ScrollView> lv_;
  std::shared_ptr<engine::ScrollView> lv1_;  // below what is worn
  std::shared_ptr<Widget> panTips_;
};

CCEquipUseUI::CCEquipUseUI(int position, int slot)
    : UIer("CCEquipUseUI", Game->equipCom), position_(position) {
  setViewType(ViewType::modal);
  loadFullCsb("ui/equip/CCEquipUseUI.csb");
  bindWidgetList(*root_, {
                             {"panMain/panWorn", panWorn_},
                             {"panMain/panItem", panItem_},
                             {"panMain/lv", lv_},
                             {"panMain/lv1", lv1_},
                             {"panMain/panTips", panTips_},
                         });
  showPieces(slot);
}

void CCEquipUseUI::showPieces(int slot) {
  // This is a copy of the bag, so filtering and sorting it leave the data in equipDB alone.
  std::vector<EquipData> pieces = Game->equipDB->getEquipLst();
  std::erase_if(pieces, [slot](const EquipData& piece) { return piece.pos != slot; });
  // Strongest first. Pieces of equal power go by colour and then by id, both descending, which
  // gives a fixed order even for pieces that are otherwise alike.
  std::ranges::sort(pieces, std::greater(),
                    [](const EquipData& piece) { return std::tuple(piece.power, piece.color, piece.id); });

  const EquipData* const worn = pieceIn(Game->equipDB->getDeployEquipListByIdx(position_), slot);
  // Two lists share the window: lv when the slot is empty, lv1 when the worn piece takes up room
  // above. Exactly one of them is visible, and the same choice is made again for showList below.
  lv_->setVisible(!worn);
  lv1_->setVisible(worn);
  if (worn) {
    // The worn piece gets a clone, as panItem_ itself serves as the model for the list. A row 120
    // high in a panel of 200 is placed at y = 200 - 120 = 80.
    const auto row = cloneAndBind(*panItem_);
    row->setPosition({0, panWorn_->getContentHeight() - row->getContentHeight()});
    panWorn_->addChild(row);
    showPiece(*row, *worn);
  }
  showList(worn ? *lv1_ : *lv_, *panItem_, std::move(pieces),
           {this, [this](Widget& cell, const EquipData& piece) { showPiece(cell, piece); }},
           {.hint = panTips_.get()});
}

void CCEquipUseUI::showPiece(Widget& cell, const EquipData& piece) {
  // An id of 0 marks a worn piece. This decides which button and which background the row shows,
  // so the same method serves the list and the row on top.
  const bool isWorn = piece.id == 0;
  auto& row = get<Widget>(cell, "row");
  updateEquipItemPnl(get<Widget>(row, "panItem"), piece);
  auto& name = get<engine::Text>(row, "labName");
  // The level appears only above 0: level 5 adds "+5" to the name, level 0 adds nothing.
  name.setString(piece.lv > 0 ? engine::formatText("%s+%d", piece.name, piece.lv) : piece.name);
  changeColor(name, Game->attrCom->getAttrData(piece.toTriple()).name_color);
  write(row, {{"txtPingfen", std::to_string(piece.power)}});
  showBeforeAfter(get<Widget>(row, "panAttr"), listAttrs(piece.total_attr));
  get<Widget>(row, "board2").setVisible(isWorn);
  get<Widget>(row, "btnUse").setVisible(!isWorn);
  get<Widget>(row, "btnTakeoff").setVisible(isWorn);
  // Both buttons are bound, though only one is visible. The handlers hold a copy of the piece,
  // since the reference is good only for this call.
  bindWidgetList(row, {{"btnUse", {this, [this, piece] { wear(piece); }}},
                       {"btnTakeoff", {this, [this, piece] { takeOff(piece); }}}});
}

void CCEquipUseUI::wear(const EquipData& piece) {
  Game->equipCom->reqWear(position_, {piece.id});
  // Comes after the request because the piece belongs to the tap handler of a row, which may go
  // together with the window.
  destroy();
}

void CCEquipUseUI::takeOff(const EquipData& piece) {
  // A worn piece has id 0 here, so it is named by its tid, unlike in wear.
  Game->equipCom->reqOff(position_, {piece.tid});
  destroy();
}

}  // namespace

static const ScreenEntry ccEquipUseUIEntry("ui.equip.CCEquipUseUI", "CCEquipUseUI", [] {
  Game->equipCom->openEquipUseUI(1, E_EQUIP_POS_TYPE::Huwan);
});

/// Who has nothing for the slot learns where to get it.
void EquipCom::openEquipUseUI(int position, int slot) {
  // The whole bag is searched for a piece of this slot. With none there and none worn, the player
  // is led to the ways of gaining equipment. A worn piece alone is enough to open the window, as
  // it can still be taken off.
  const bool hasAny = std::ranges::count(Game->equipDB->getEquipLst(), slot, &EquipData::pos) > 0;
  if (!hasAny && !pieceIn(Game->equipDB->getDeployEquipListByIdx(position), slot)) {
    return Game->toolCom->openGainWayOfKind(E_ROLE_ATTR_TYPE::EQUIP);
  }
  std::make_shared<CCEquipUseUI>(position, slot)->addToScene();
}
