/*
 * Upgrades the divine equipment of one position, slot by slot. Server updates and taps on a slot
 * both lead to showAll(), which draws the slots and then the upgrade of the chosen one. There
 * planUpgrade() comes first and sets next_ and cost_, which the drawing methods and the upgrade
 * button then read, so the plan has to be made before it is shown or sent. Worn pieces aren't
 * kept: the methods look them up again through getWorn() and getGod().
 */
#include <algorithm>

#include "GameClass.h"
#include "config/EquipmentConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/ActionEx.h"
#include "lib/protocol/Commands.h"
#include "rules/Refining.h"
#include "types/AttrType.h"
#include "types/Tools.h"
#include "ui/common/BeforeAfter.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/equip/EquipCell.h"
#include "ui/equip/EquipCom.h"
#include "ui/equip/EquipDB.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "util/common_util/Links.h"

using engine::get;
using engine::Widget;

namespace {

constexpr int kMaterial = EquipmentConfigTable::GodEquipItemId;
constexpr int kMaxStep = EquipmentConfigTable::MaxStep;

// The amount is 0 where just the icon matters, 1 to open the ways to gain the material, and the
// cost where it is priced or checked.
Triple material(std::int64_t amount) { return tools(kMaterial, amount); }

/// Makes the equipment of a position divine, and raises it step by step. One slot is chosen at a time.
class CCEquipGodUpgradeUI : public UIer {
 public:
  explicit CCEquipGodUpgradeUI(int position);

 private:
  // May be null. getGod() tests for that, while the calls into EquipDB get the pointer as it is.
  const EquipData* getWorn(int slot) const;
  /// Null for a piece that isn't divine.
  const EquipData* getGod(int slot) const;
  void showAll();
  void showSlot(int slot);
  void planUpgrade();
  void showUpgrade();
  void showPieces();
  void showGains();
  void choose(int slot);
  void upgrade();

  int position_;
  int slot_ = E_EQUIP_POS_TYPE::Huwan;
  EquipData next_;  // what the upgrade makes; no piece at the highest step
  // Belongs to next_ and is set with it. Without a plan it is 0, so the held amount then counts as
  // enough.
  std::int64_t cost_ = 0;
  std::shared_ptr<Widget> panSlots_;
  std::shared_ptr<Widget> panInfo_;
  std::shared_ptr<Widget> panCost_;
  std::shared_ptr<engine::Button> btnUpgrade_;
};

CCEquipGodUpgradeUI::CCEquipGodUpgradeUI(int position)
    : UIer("CCEquipGodUpgradeUI", Game->equipCom), position_(position) {
  setViewType(ViewType::modal);
  loadFullCsb("ui/equip/CCEquipGodUpgradeUI.csb");
  bindWidgetList(*root_,
                 {
                     {"panMain/panSlots", panSlots_},
                     {"panMain/panInfo", panInfo_},
                     {"panMain/panCost", panCost_},
                     {"panMain/btnUpgrade", btnUpgrade_, {this, [this] { upgrade(); }}},
                     {"panMain/txtGoto", {this, [] { Game->toolCom->openGainWayUI(material(1)); }}},
                     {"panMain/btnHelp",
                      {this, [] { common_util::openComContentUI(stringCfgCom.content("equip_help")); }}},
                 });
  initTinyIconAndTips(get<engine::ImageView>(*panCost_, "img_1"), material(0));
  // Slots count from 1, so slot 2 is panItem_2. The floating starts once, here; showSlot() just
  // switches the dots on and off, so redrawing doesn't pile up actions on them.
  for (int slot = 1; slot <= E_EQUIP_POS_TYPE::Max; ++slot) {
    auto& dot = get<Widget>(*panSlots_, engine::formatText("panItem_%d/imgRed", slot));
    Game->actionEx->floatingUpAndDown(dot, {.range = 5, .time = 1.5});
  }
  // upgrade() draws nothing itself: the screen changes when one of these messages arrives.
  redrawOn({{{Cmd::update_tool, Cmd::equip_off, Cmd::update_equip_queue}, [this] { showAll(); }}});
}

const EquipData* CCEquipGodUpgradeUI::getWorn(int slot) const {
  return pieceIn(Game->equipDB->getDeployEquipListByIdx(position_), slot);
}

const EquipData* CCEquipGodUpgradeUI::getGod(int slot) const {
  const EquipData* worn = getWorn(slot);
  return worn && worn->isGod() ? worn : nullptr;
}

void CCEquipGodUpgradeUI::showAll() {
  for (int slot = 1; slot <= E_EQUIP_POS_TYPE::Max; ++slot) showSlot(slot);
  showUpgrade();
}

void CCEquipGodUpgradeUI::showSlot(int slot) {
  auto& cell = get<Widget>(*panSlots_, engine::formatText("panItem_%d", slot));
  const engine::Callback onTap{this, [this, slot] { choose(slot); }};
  // An ordinary worn piece is drawn like an empty slot, because getGod() gives null for both. The
  // red dot below still takes the worn piece into account.
  if (const EquipData* god = getGod(slot)) {
    updateEquipItemPnl(cell, *god, onTap);
  } else {
    updateDefaultEquipItemPnl(cell, slot, onTap);
  }
  get<Widget>(cell, "imgRed").setVisible(EquipDB::isGodReady(getWorn(slot), slot, kMaxStep));
  // The marker moves along x alone, so the layout must keep the cells in one row.
  if (slot == slot_) get<Widget>(*panSlots_, "imgSel").setPositionX(cell.getPositionX());
}

/// One step up, or straight to the recommended one.
void CCEquipGodUpgradeUI::planUpgrade() {
  const EquipData* god = getGod(slot_);
  const int step = god ? god->step : 0;
  // From step 3, a recommended step of 5 leads straight to 5, while a recommended 2 still gives 4,
  // so the target is above the present step in either case. A slot without a divine piece counts
  // as step 0.
  const int target = std::max(step + 1, EquipDB::getGodTarget(getWorn(slot_), kMaxStep));
  // Cleared before the early return, or the plan of the slot chosen earlier would stay.
  next_ = {};
  cost_ = 0;
  // At the highest step, or where the config has no divine piece for this step and slot, next_.tid
  // stays 0, and showUpgrade() disables the button for it.
  if (step >= kMaxStep || EquipmentConfig.GodEquipTid(target, slot_) == 0) return;
  next_.tid = static_cast<int>(EquipmentConfig.GodEquipTid(target, slot_));
  next_.lv = god ? god->lv : 0;
  // The level carries over from the old piece. This call has to come after tid and lv are set, for
  // showGains() reads the power and attributes of the finished piece.
  next_ = EquipDB::fixEquipData(next_);
  cost_ = calcGodUpgradeCost(step, target, slot_);
}

void CCEquipGodUpgradeUI::showUpgrade() {
  planUpgrade();
  const bool isGod = getGod(slot_);
  setTitleString(*btnUpgrade_, stringCfgCom.content(isGod ? "equip_god_btn1" : "equip_god_btn2"));
  changeEnabled(*btnUpgrade_, next_.tid > 0);
  write(*panInfo_, {{"txtName", stringCfgCom.content(isGod ? "equip_god_preview1" : "equip_god_preview2")}});
  showPieces();
  showGains();

  const std::int64_t held = Game->toolDB->getToolNum(kMaterial);
  write(*panCost_, {{"txtCost", std::to_string(held)}, {"txtAllCost", engine::formatText("/%d", cost_)}});
  setTextColor(get<engine::Text>(*panCost_, "txtCost"), colorOfEnough(held >= cost_));
}

/// The first divine piece is made of the material alone.
void CCEquipGodUpgradeUI::showPieces() {
  const EquipData* god = getGod(slot_);
  auto& now = get<Widget>(*panInfo_, "panCurrEquip");
  auto& price = get<Widget>(*panInfo_, "panCurrItem");
  auto& next = get<Widget>(*panInfo_, "panNextEquip");
  now.setVisible(god);
  price.setVisible(!god);
  if (god) updateEquipItemPnl(now, *god);
  if (!god) addToolAttr(price, material(cost_));
  // A planned piece ends the method here. What follows is for the case without a plan: the default
  // cell of the slot, with its name blanked.
  if (next_.tid > 0) return updateEquipItemPnl(next, next_);
  updateDefaultEquipItemPnl(next, slot_);
  write(next, {{"txtName", ""}});
}

void CCEquipGodUpgradeUI::showGains() {
  const EquipData* god = getGod(slot_);
  const EquipData now = god ? *god : EquipData();
  // Without a plan the piece is compared with itself, so both sides of the lines are equal.
  const EquipData& after = next_.tid > 0 ? next_ : now;
  std::vector<Triple> before = god ? god->total_attr : after.total_attr;
  // Without a divine piece, the attributes of the new one are copied and set to 0, so that both
  // sides list the same ones: a new piece with 120 of an attribute is compared as 0 against 120.
  if (!god) std::ranges::for_each(before, [](Triple& attribute) { attribute.amount = 0; });
  std::vector<BeforeAfter> lines = compareAttrs(before, after.total_attr);
  // The score isn't among the attributes compared above, so its line is built by hand and put in
  // front of them.
  lines.insert(lines.begin(), {.icon = "gameres/icon/goods/6102.png",
                               .name = stringCfgCom.content("equip_score"),
                               .now = std::to_string(now.power),
                               .after = std::to_string(after.power)});
  showBeforeAfter(*panInfo_, lines);
}

/// A second tap describes the piece.
void CCEquipGodUpgradeUI::choose(int slot) {
  const EquipData* god = getGod(slot);
  // The test must come before slot_ is set, or the first tap on a slot would already count as the
  // second. A slot without a divine piece opens nothing.
  if (slot == slot_ && god) Game->equipCom->openEquipDetailUI(*god, position_);
  slot_ = slot;
  showAll();
}

void CCEquipGodUpgradeUI::upgrade() {
  const EquipData* god = getGod(slot_);
  if (!Game->checkEnoughAndTips({material(cost_)})) return;
  // The old tid is 0 if the slot has no divine piece, even when it wears an ordinary one.
  Game->equipCom->reqUpstep(position_, god ? god->tid : 0, next_.tid);
}

}  // namespace

static const ScreenEntry equipGodUpgradeUIEntry("ui.equip.EquipGodUpgradeUI", "CCEquipGodUpgradeUI",
                                                [] { Game->equipCom->openEquipGodUpgradePnl(1); });

void EquipCom::openEquipGodUpgradePnl(int position) {
  std::make_shared<CCEquipGodUpgradeUI>(position)->addToScene();
}
