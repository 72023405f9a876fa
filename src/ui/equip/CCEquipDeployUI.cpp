/*
 * Shows the equipment of one lineup position with its summed attributes, and lets the player
 * change it when it is his own. The page serves two cases: without `others` it reads the player's
 * live data from equipDB, with it a fixed map of somebody else's pieces. getWorn hides that
 * difference from the drawing code, while isOwn decides about buttons, red dots and actions. The
 * state that changes is position_; a chosen tab sets it and showPosition redraws everything from
 * it. Actions only send requests or open screens, and the commands and events listed in the
 * constructor bring the redraw.
 */
#include "GameClass.h"
#include "data/AttrHelper.h"
#include "data/GameCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/RadioDecorator.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "rules/FightPower.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/deploy/DeployDB.h"
#include "ui/equip/EquipCell.h"
#include "ui/equip/EquipCom.h"
#include "ui/equip/EquipDB.h"
#include "util/common_util/Links.h"

using engine::get;
using engine::Widget;

namespace {

/// What the positions of lineups wear, one position at a time. A page of other screens.
class CCEquipDeployUI : public UIer {
 public:
  CCEquipDeployUI(int position, std::optional<std::map<int, EquipSet>> others);

 private:
  // A map that is present but empty still means somebody else's equipment; only a missing map
  // means the player's own.
  bool isOwn() const { return !others_; }
  const EquipSet& getWorn() const;
  void choosePosition(int position);
  void showPosition();
  void showTabs();
  void showSlot(int slot);
  void showTotals();
  void showButtons();

  void onSlotClicked(int slot);
  void wearBest();
  void refineAll();
  void takeAllOff();

  int position_;
  std::optional<std::map<int, EquipSet>> others_;  // by position, when they are somebody else's
  RadioDecorator* tabs_ = nullptr;
  std::shared_ptr<Widget> panEquip_;
  std::shared_ptr<Widget> panAttr_;
  std::shared_ptr<Widget> panBtn_;
};

CCEquipDeployUI::CCEquipDeployUI(int position, std::optional<std::map<int, EquipSet>> others)
    : UIer("CCEquipDeployUI", Game->equipCom), position_(position), others_(std::move(others)) {
  loadFullCsb("ui/equip/CCEquipDeployUI.csb");
  const auto help = [] { common_util::openComContentUI(stringCfgCom.content("equip_help")); };
  // The handlers read position_ when they run, so they act on the tab that is chosen then and
  // needn't be bound again after a change.
  bindWidgetList(*root_, {
                             {"panMain/panEquip", panEquip_},
                             {"panMain/panAttr", panAttr_},
                             {"panMain/panBtn", panBtn_},
                             {"panMain/panEquip/btnHelp", {this, help}},
                             {"panMain/panEquip/btnGodEquip",
                              {this, [this] { Game->equipCom->openEquipGodUpgradePnl(position_); }}},
                             {"panMain/panBtn/btnOneKeyEquip", {this, [this] { wearBest(); }}},
                             {"panMain/panBtn/btnOneKeyRefine", {this, [this] { refineAll(); }}},
                             {"panMain/panBtn/btnOnekeyOff", {this, [this] { takeAllOff(); }}},
                         });
  const auto choose = [this](engine::CheckBox& tab, bool) { choosePosition(tab.getTag()); };
  tabs_ = &RadioDecorator::decorate(get<Widget>(*root_, "panIdxLst"), {.callback = {this, choose}});
  tabs_->setRadioSelected(position_, false);
  // Stands last because showPosition uses the panels bound above and walks through tabs_. The
  // constructor itself doesn't call showPosition, so the first drawing hangs on this registration
  // too.
  redrawOn({{{Cmd::equip_off, Cmd::equip_refine, Cmd::update_equip_queue, Cmd::update_player_attr,
              GlobalEvent::EQUIP_UPDATE},
             [this] { showPosition(); }}});
}

const EquipSet& CCEquipDeployUI::getWorn() const {
  // The method returns a reference, so a position that is absent from the map needs an empty set
  // that outlives the call.
  static const EquipSet kNothing;
  if (isOwn()) return Game->equipDB->getDeployEquipListByIdx(position_);
  const auto found = others_->find(position_);
  return found == others_->end() ? kNothing : found->second;
}

void CCEquipDeployUI::choosePosition(int position) {
  position_ = position;
  showPosition();
}

void CCEquipDeployUI::showPosition() {
  write(*panEquip_, {{"imgIdx", std::to_string(position_)},
                     {"panName/labName", stringCfgCom.contentfmt("equip_idx_fmt", position_)}});
  // Slots are counted from 1 up to and including Max, and the number is part of the widget's name,
  // as in panItem_1.
  for (int slot = 1; slot <= E_EQUIP_POS_TYPE::Max; ++slot) showSlot(slot);
  showTabs();
  showTotals();
  showButtons();
}

void CCEquipDeployUI::showTabs() {
  for (engine::CheckBox* tab : tabs_->getRadioChildren()) {
    const int position = tab->getTag();
    const bool isOpen = Game->deployDB->checkThisPosOpen(position);
    get<Widget>(*tab, "panLock").setVisible(!isOpen);
    write(*tab, {{"panLock/labCondition", DeployDB::getSlgPosOpenCondStr(position)}});
    // A red dot needs all three: own equipment, an open position and something to do there. The
    // order of the tests spares the lookup for positions that are locked or not the player's.
    get<Widget>(*tab, "imgRed")
        .setVisible(isOwn() && isOpen && Game->equipDB->getDeployRedDot(position).any());
  }
}

void CCEquipDeployUI::showSlot(int slot) {
  auto& cell = get<Widget>(*panEquip_, engine::formatText("panItem_%d", slot));
  // Only the slot is captured, not the piece. onSlotClicked looks again at what is worn, so a tap
  // acts on the current equipment.
  const engine::Callback onTap{this, [this, slot] { onSlotClicked(slot); }};
  if (const EquipData* const worn = pieceIn(getWorn(), slot)) {
    updateEquipItemPnl(cell, *worn, onTap);
  } else {
    updateDefaultEquipItemPnl(cell, slot, onTap);
  }
}

void CCEquipDeployUI::showTotals() {
  FightAttrs totals;
  for (const auto& [slot, piece] : getWorn()) {
    // Adds up by attribute over all pieces: 100 of an attribute on one piece and 50 on another
    // make 150.
    for (const Triple& attribute : piece.total_attr) totals[attribute.id] += attribute.amount;
  }
  // The widgets are numbered one higher than the attributes, so attribute 2 is written to
  // attr3/txtVal.
  for (int attribute = E_FIGHT_ATTR::HP; attribute <= E_FIGHT_ATTR::MDF; ++attribute) {
    write(*panAttr_, {{engine::formatText("attr%d/txtVal", attribute + 1).c_str(),
                       engine::Value(totals[attribute]).print()}});
  }
  // Computed from the sums and not from the power of the single pieces. The totals also hold
  // attributes outside the range listed above. When the result is 0, as it can be with nothing
  // worn, the panel is hidden.
  const std::int64_t power = calcFightPower(totals);
  get<Widget>(*panEquip_, "panPower").setVisible(power > 0);
  write(*panEquip_, {{"panPower/labPower", std::to_string(power)}});
}

void CCEquipDeployUI::showButtons() {
  // For somebody else's equipment an empty value stands in, so that none of the buttons gets a red
  // dot.
  const EquipRedDot red = isOwn() ? Game->equipDB->getDeployRedDot(position_) : EquipRedDot();
  const bool wearsAny = !getWorn().empty();
  // Expects a button with an "imgRed" child; btnOnekeyOff is set without this helper and has no
  // red dot to show.
  const auto show = [](Widget& button, bool isShown, bool isRed) {
    ::changeVisible(button, isShown);
    get<Widget>(button, "imgRed").setVisible(isRed);
  };
  ::changeVisible(get<Widget>(*panBtn_, "btnOnekeyOff"), isOwn() && wearsAny);
  show(get<Widget>(*panBtn_, "btnOneKeyRefine"), isOwn() && wearsAny, red.refine);
  show(get<Widget>(*panBtn_, "btnOneKeyEquip"), isOwn(), red.equip);
  show(get<Widget>(*panEquip_, "btnGodEquip"), isOwn(), red.god);
}

// --- what the player does ---

void CCEquipDeployUI::onSlotClicked(int slot) {
  // A worn piece opens its details for anybody's equipment, with the last argument telling whether
  // it is somebody else's. An empty slot offers a choice of pieces only to the owner; in another's
  // equipment the tap does nothing.
  if (const EquipData* const worn = pieceIn(getWorn(), slot)) {
    Game->equipCom->openEquipDetailUI(*worn, position_, !isOwn());
  } else if (isOwn()) {
    Game->equipCom->openEquipUseUI(position_, slot);
  }
}

void CCEquipDeployUI::wearBest() {
  // The result is a list of piece ids. If it is empty nothing is better than what is worn, and the
  // player gets a message instead of a request.
  const std::vector<std::int64_t> better = Game->equipDB->findBetterEquip(position_);
  if (better.empty()) return Game->tipMsg(stringCfgCom.content("not_better_equip"));
  Game->equipCom->reqWear(position_, better);
}

void CCEquipDeployUI::refineAll() {
  // The check covers the whole set of the position; when it refuses, its tip is shown and the
  // refining screen stays closed.
  const EquipCom::RefineLimit limit = EquipCom::checkLstAndGetDHLimitTips(getWorn());
  if (!limit.canRefine) return Game->tipMsg(limit.tip);
  Game->equipCom->openEquipRefineAllUI(position_);
}

void CCEquipDeployUI::takeAllOff() {
  // Pieces are taken off by tid, whereas reqWear is given piece ids; the two lists must not be
  // mixed up.
  std::vector<int> tids;
  for (const auto& [slot, piece] : getWorn()) tids.push_back(piece.tid);
  Game->equipCom->reqOff(position_, tids);
}

}  // namespace

/// Alone it lies in a window of its own.
static const ScreenEntry ccEquipDeployUIEntry("ui.equip.CCEquipDeployUI", "CCEquipDeployUI", [] {
  // The widget that holds the page and the window around it take their height from this one
  // constant, so they stay in step.
  constexpr engine::Size kSize{560, 872};
  const auto place = std::make_shared<Widget>();
  place->setContentSize(kSize);
  Game->tinyCom->openComAwardContent(
      {.nContenHight = kSize.height, .bPosAtCent = true, .closeOnClickAnywhere = true}, place);
  Game->equipCom->openCCEquipDeployUI(*place);
});

void EquipCom::openCCEquipDeployUI(engine::Node& page, int position,
                                   const std::optional<std::map<int, EquipSet>>& others) {
  // The map is copied into the page, so the caller's may go away afterwards.
  std::make_shared<CCEquipDeployUI>(position, others)->addToPage(page);
}
