/*
 * Keeps the player's choices for washing a pellet and shows what a wash costs. The constructor
 * binds the panel's widgets to the members and passes taps on the two wash buttons to the handler
 * it was given. The choices live in two check boxes and in target_, which the getters read at the
 * moment they are asked. Call aim when another pellet is chosen, as it decides which targets are
 * on offer, and showCosts to fill in the prices.
 */
#include "ui/attendant/PelletWash.h"

#include "GameClass.h"
#include "config/ColorConfig.h"
#include "engine/core/Format.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Text.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/attendant/Pellets.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/ItemCell.h"
#include "ui/common/WidgetList.h"

using engine::Button;
using engine::get;
using engine::Widget;

// Targets are counted through from the lowest to the highest, each with a button of its own in the
// layout, so a change of these bounds needs matching buttons there.
constexpr int kLowestTarget = E_COLOR_TYPE::BLUE;
constexpr int kUsualTarget = E_COLOR_TYPE::PURPLE;
constexpr int kHighestTarget = E_COLOR_TYPE::RED;

static std::string targetButton(int quality) { return engine::formatText("btnSelectWash%d", quality); }

/// In the colour of the quality.
static void showTarget(Button& button, int quality) {
  button.setTitleString(getPelletQualityName(quality));
  button.getTitle().setTextColor(ColorConfig.secondOf(getPelletQualityNameColor(quality)));
}

// The price of a high wash as a Triple, so that it can be shown and paid like the item costs.
static Triple getHighCost(const PelletHoleData& hole) {
  return {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD_AND_DIAMOND, static_cast<double>(hole.cost_gold)};
}

static void toggle(engine::CheckBox& box) { box.setSelected(!box.isSelected()); }

PelletWash::PelletWash(Widget& panel, const engine::Handler<void(bool isHigh)>& wash) : panel_(panel) {
  // The binding fills the members, so it has to come before anything that uses them, such as the
  // decorating of panSelectWash_ below. The handlers capture this and not the pointers, which are
  // still null while the list is built.
  bindWidgetList(
      panel_, {
                  {"btnWash", {this, [wash] { wash(false); }}},
                  {"btnHighWash", {this, [wash] { wash(true); }}},
                  {"panOptions/panSafeView", {this, [this] { toggle(*cbSafe_); }}},
                  {"panOptions/panSafeView/cbSafe", cbSafe_},
                  {"panOptions/panOnKeyWash", panOnKeyWash_},
                  {"panOptions/panOnKeyWash/panCheckOneKeyWash", {this, [this] { toggle(*cbOneKeyWash_); }}},
                  {"panOptions/panOnKeyWash/panCheckOneKeyWash/cbOneKeyWash", cbOneKeyWash_},
                  {"panOptions/panOnKeyWash/btnCurSelectWash",
                   btnCurSelectWash_,
                   {this, [this] { toggleTargets(); }}},
                  {"panSelectWash", panSelectWash_},
              });
  AlignDecorator::decorate(*panSelectWash_, {.dir = Dir::vertical, .d = 3});
  for (int quality = kLowestTarget; quality <= kHighestTarget; ++quality) {
    // The text and colour of these buttons are set once here; later aim only shows or hides them.
    auto& button = get<Button>(*panSelectWash_, targetButton(quality));
    showTarget(button, quality);
    bindClickFunc(button, {this, [this, quality] { setTarget(quality); }});
  }
}

bool PelletWash::isSafe() const { return cbSafe_->isSelected(); }
bool PelletWash::isOneKey() const { return cbOneKeyWash_->isSelected(); }

// --- how good it is to become ---

/// A pellet that is better than the one before is safe from what was chosen for that.
void PelletWash::aim(int quality, int before) {
  // At the highest quality there is nothing left to aim for: the one-key choice is cleared, both
  // panels are hidden and target_ stays as it was.
  const bool canRise = quality < kHighestTarget;
  if (!canRise || (before != 0 && before < quality)) cbOneKeyWash_->setSelected(false);
  changeVisible(*panOnKeyWash_, canRise);
  if (!canRise) return panSelectWash_->setVisible(false);
  for (int target = kLowestTarget; target <= kHighestTarget; ++target) {
    // Only targets above the present quality are on offer. A blue pellet hides the blue button and
    // leaves purple, orange and red.
    changeVisible(get<Widget>(*panSelectWash_, targetButton(target)), target > quality);
  }
  // Blue survives as a choice while the pellet is below blue; any other choice is replaced. A
  // green pellet with the target blue keeps blue, but with the target orange it goes back to
  // purple. A purple pellet gets orange, one step above itself.
  const bool staysLow = quality < kLowestTarget && target_ == kLowestTarget;
  setTarget(staysLow ? kLowestTarget : std::max(quality + 1, kUsualTarget));
}

// All changes of the target pass through here, so that the button shows the same quality as
// target_. The list of targets closes too, also when aim makes the change.
void PelletWash::setTarget(int quality) {
  target_ = quality;
  showTarget(*btnCurSelectWash_, quality);
  panSelectWash_->setVisible(false);
}

void PelletWash::toggleTargets() { panSelectWash_->setVisible(!panSelectWash_->isVisible()); }

// --- costs ---

std::vector<Triple> PelletWash::getCost(const AttendantData& companion, int hole, bool isHigh) const {
  const PelletHoleData data = getPelletHoleData(companion.pellet_type, hole);
  // A high wash replaces the item cost altogether, while the cost of a safe wash is added to
  // either kind.
  std::vector<Triple> cost = isHigh ? std::vector<Triple>{getHighCost(data)} : data.cost;
  if (isSafe()) cost.insert(cost.end(), data.cost_safe.begin(), data.cost_safe.end());
  return cost;
}

void PelletWash::showCosts(const AttendantData& companion, int hole) {
  const PelletHoleData data = getPelletHoleData(companion.pellet_type, hole);
  // Without a row for the hole both lists are empty, and front() needs an entry. The panel then
  // keeps what it showed before.
  if (data.cost.empty() || data.cost_safe.empty()) return;
  const Triple& normal = data.cost.front();
  addToolAttr(get<Widget>(panel_, "panCost"), normal, ItemTap::getWay);
  addToolAttr(get<Widget>(panel_, "panHighCost"), getHighCost(data), ItemTap::getWay);
  addToolAttr(get<Widget>(panel_, "panOptions/panSafeView/panSafeCost"), data.cost_safe.front(),
              ItemTap::getWay);
  const Pellet* const pellet = findPellet(companion, hole);
  const bool isPoor = pellet && pellet->quality <= E_COLOR_TYPE::GREEN;
  // The comparison is strict: if a wash takes 10, then 10 in stock show no mark and 11 do.
  const bool isRich =
      static_cast<double>(Game->getNum(normal.type, normal.id)) > normal.amount;  // more than one wash needs
  get<Widget>(panel_, "btnWash/imgRed").setVisible(isPoor && isRich);
}
