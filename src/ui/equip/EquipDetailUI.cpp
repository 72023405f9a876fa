/*
 * Shows one piece of equipment with its base and refined attributes, and offers the buttons that
 * suit where it is. The position decides: above zero the piece can be changed or taken off, at
 * zero it can be put to use, and a read-only view hides the whole button panel. The piece is
 * copied and drawn once at opening, so the screen doesn't follow later changes.
 */
#include "GameClass.h"
#include "config/EquipmentConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/common/BeforeAfter.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/equip/EquipCell.h"
#include "ui/equip/EquipCom.h"
#include "ui/equip/EquipDB.h"

using engine::get;
using engine::Widget;

namespace {

constexpr int kPageOfEquipment = 4;  // of a companion's screen

/// A piece of equipment: one of the bag, one that a position wears, or one that nobody has.
class EquipDetailUI : public UIer {
 public:
  EquipDetailUI(EquipData piece, int position, bool isReadOnly);

 private:
  void showPiece();
  /// Each button leads on, so the screen closes.
  engine::Callback leadingOn(void (EquipDetailUI::*action)());
  void refine() { Game->equipCom->openEquipRefineUI(piece_, position_); }
  void change() { Game->equipCom->openEquipUseUI(position_, piece_.pos); }
  // A worn piece is named to the server by its position and tid, not by its id.
  void takeOff() { Game->equipCom->reqOff(position_, {piece_.tid}); }
  void use() { Game->attendantCom->openAttendantDetailOnMain(kPageOfEquipment); }

  EquipData piece_;
  // Above 0 it is the position that wears the piece, and 0 means that none does. The choice of
  // buttons in the constructor rests on this.
  int position_;
};

EquipDetailUI::EquipDetailUI(EquipData piece, int position, bool isReadOnly)
    : UIer("EquipDetailUI", Game->equipCom), piece_(std::move(piece)), position_(position) {
  setViewType(ViewType::partScr);
  loadFullCsb("ui/equip/EquipDetailUI.csb");
  std::shared_ptr<Widget> panBtn;
  std::shared_ptr<Widget> btnChange;
  std::shared_ptr<Widget> btnTakeoff;
  std::shared_ptr<Widget> btnUse;
  bindWidgetList(*root_, {
                             {"panMain/panBtn", panBtn},
                             {"panMain/panBtn/btnUp", leadingOn(&EquipDetailUI::refine)},
                             {"panMain/panBtn/btnChange", btnChange, leadingOn(&EquipDetailUI::change)},
                             {"panMain/panBtn/btnTakeoff", btnTakeoff, leadingOn(&EquipDetailUI::takeOff)},
                             {"panMain/panBtn/btnUse", btnUse, leadingOn(&EquipDetailUI::use)},
                         });
  // The buttons sit inside this panel, so hiding it hides them too, and the lines below needn't
  // look at isReadOnly.
  panBtn->setVisible(!isReadOnly);
  btnChange->setVisible(position > 0);
  btnTakeoff->setVisible(position > 0);
  btnUse->setVisible(position == 0);
  showPiece();
}

engine::Callback EquipDetailUI::leadingOn(void (EquipDetailUI::*action)()) {
  return {this, [this, action] {
            (this->*action)();
            // The action has to run first, since it reads piece_ and position_, which belong to
            // the screen that is closed here.
            destroy();
          }};
}

void EquipDetailUI::showPiece() {
  auto& cell = get<Widget>(*root_, "panMain/panItem");
  auto& attributes = get<Widget>(*root_, "panMain/bg2");
  // Used twice below: for the rows, and to show txtNone when the piece has no refined attributes.
  const std::vector<BeforeAfter> refined = listAttrs(piece_.refine_attr);
  // A tap on the cell does nothing, as this already is the view that the bag opens from its own
  // cells.
  updateEquipItemPnl(cell, piece_, {this, [] {}});
  write(*root_, {{"panMain/panItem/txtPos", EquipCom::getPosName(piece_.pos)},
                 {"panMain/panItem/labDes", EquipmentConfig.desc(piece_.tid)},
                 {"panMain/txtPower", std::to_string(piece_.power)},
                 {"panMain/txtBasePower", stringCfgCom.contentfmt("equip_base_power", piece_.basepower)}});
  showBeforeAfter(get<Widget>(attributes, "panBase"), listAttrs(piece_.base_attr));
  showBeforeAfter(get<Widget>(attributes, "panRefine"), refined);
  get<Widget>(attributes, "panRefine/txtNone").setVisible(refined.empty());
}

}  // namespace

static const ScreenEntry equipDetailUIEntry("ui.equip.EquipDetailUI", "EquipDetailUI", [] {
  Game->equipCom->openEquipDetailUI(EquipDB::fixEquipData({.tid = 180552, .lv = 12}), 1, false);
});

void EquipCom::openEquipDetailUI(const EquipData& piece, int position, bool isReadOnly) {
  std::make_shared<EquipDetailUI>(piece, position, isReadOnly)->addToScene(UIZorder::Dialog);
}
