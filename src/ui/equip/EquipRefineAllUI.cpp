/*
 * Offers to refine all that a position wears, by one level or by up to five, and shows the silver
 * that each choice costs. An update of the equipment or the companions runs showAll(), which first
 * fetches the limit of the position and then lets show() store a fresh plan in each choice. A tap
 * uses that stored plan and limit, so what is sent is what was last shown.
 */
#include <algorithm>

#include "GameClass.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/common/ItemCell.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/equip/EquipCom.h"
#include "ui/equip/EquipDB.h"
#include "ui/role/CurrencyDB.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::Widget;

namespace {

// The amount is 0 because this serves just for the icons and for finding silver in a cost by type
// and id.
constexpr Triple kSilver{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 0};

/// Refines all that a position wears, by one level or by up to five.
class EquipRefineAllUI : public UIer {
 public:
  explicit EquipRefineAllUI(int position);

 private:
  /// One of the two buttons, with what it costs and what it does.
  struct Choice {
    int levels;
    const char* panCost;
    const char* button;
    // Stored anew by show() at each redraw. If its tids are empty, refine() sends nothing.
    EquipCom::RefinePlan plan = {};
  };
  void showAll();
  void show(Choice& choice);
  void refine(const Choice& choice);

  int position_;
  EquipCom::RefineLimit limit_;
  std::array<Choice, 2> choices_{
      {{1, "panMain/one/pancost1", "panMain/one/btn1"}, {5, "panMain/five/pancost5", "panMain/five/btn5"}}};
};

EquipRefineAllUI::EquipRefineAllUI(int position)
    : UIer("EquipRefineAllUI", Game->equipCom), position_(position) {
  setViewType(ViewType::modal);
  loadFullCsb("ui/equip/EquipRefineAllUI.csb");
  for (const Choice& choice : choices_) {
    // The callback holds a reference, so that a tap sees the plan stored later by show(); a copy
    // would keep the empty plan of this moment. The array is a member of fixed size, so its
    // elements stay in place as long as the screen lives.
    bindWidgetList(*root_, {{choice.button, {this, [this, &choice] { refine(choice); }}}});
    initTinyIconAndTips(get<engine::ImageView>(get<Widget>(*root_, choice.panCost), "itemSilver"), kSilver);
  }
  initTinyIconAndTips(get<engine::ImageView>(*root_, "panMain/imgownedbg/itemSilver"), kSilver);
  redrawOn(
      {{{Cmd::update_equip_queue, Cmd::companion_list, GlobalEvent::EQUIP_UPDATE}, [this] { showAll(); }}});
}

void EquipRefineAllUI::showAll() {
  // Fetched before the choices are drawn, since show() reads it to decide whether the prices are
  // visible.
  limit_ = EquipCom::checkLstAndGetDHLimitTips(Game->equipDB->getDeployEquipListByIdx(position_));
  write(*root_,
        {{"panMain/panDesc/txtDesc", stringCfgCom.contentfmt("equip_idx_fmt", position_)},
         {"panMain/imgownedbg/txtSilverCnt", common_util::checkMillion(Game->currencyDB->getSilver())},
         {"panMain/txtTips", limit_.isAtTop ? "" : limit_.tip}});
  for (Choice& choice : choices_) show(choice);
}

void EquipRefineAllUI::show(Choice& choice) {
  choice.plan = EquipCom::calcRefineCostByIdx(position_, choice.levels);
  const auto isSilver = [](const Triple& cost) { return cost.type == kSilver.type && cost.id == kSilver.id; };
  const auto silver = std::ranges::find_if(choice.plan.cost, isSilver);
  // A cost may hold no silver. Then there is no entry to read, and the price shows as 0.
  const double amount = silver == choice.plan.cost.end() ? 0 : silver->amount;
  auto& panCost = get<Widget>(*root_, choice.panCost);
  auto& label = get<engine::Text>(panCost, "txtSilverCnt");
  panCost.setVisible(limit_.canRefine);
  label.setString(common_util::checkMillion(amount));
  // A plan with tids has something to send and counts as affordable. The cost is checked just for
  // a plan without any.
  setTextColor(label, colorOfEnough(!choice.plan.tids.empty() || Game->checkConditionList(choice.plan.cost)));
  changeEnabled(get<Widget>(*root_, choice.button), !choice.plan.cost.empty());
}

void EquipRefineAllUI::refine(const Choice& choice) {
  if (!limit_.canRefine) return Game->tipMsg(limit_.tip);
  // Nothing can be refined with what the player has, so the check is called for its message alone
  // and its result is dropped.
  if (choice.plan.tids.empty()) {
    Game->checkEnoughAndTips(choice.plan.cost);
  } else {
    Game->equipCom->reqRefine(position_, choice.plan.tids);
  }
}

}  // namespace

static const ScreenEntry equipRefineAllUIEntry("ui.equip.EquipRefineAllUI", "EquipRefineAllUI",
                                               [] { Game->equipCom->openEquipRefineAllUI(1); });

void EquipCom::openEquipRefineAllUI(int position) {
  std::make_shared<EquipRefineAllUI>(position)->addToScene();
}
