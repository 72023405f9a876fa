// What `Game` answers about rewards, costs and conditions: whether the player has them, and what to do when
// not.

#include <algorithm>

#include "GameClass.h"
#include "data/TripleKind.h"
#include "types/AttrType.h"
#include "ui/recharge/RechargeCom.h"
#include "ui/role/CurrencyDB.h"
#include "ui/tool/ToolCom.h"

// A kind without a `held` function can't be counted and gives 0.
std::int64_t GameClass::getNum(int type, int id) const {
  const TripleKind& kind = tripleKind(type);
  return kind.held ? kind.held(id) : 0;
}

// A kind's own test goes before the plain comparison with what is held. A kind with neither is
// never met.
bool GameClass::checkEnough(const Triple& triple) const {
  const TripleKind& kind = tripleKind(triple.type);
  if (kind.isEnough) return kind.isEnough(triple);
  return kind.held && triple.amount <= static_cast<double>(kind.held(triple.id));
}

// An empty list has nothing unmet, so it counts as fulfilled. Each triple is judged by itself;
// amounts of the same item aren't added up.
std::optional<Triple> GameClass::findUnmet(const std::vector<Triple>& list) const {
  const auto unmet =
      std::find_if(list.begin(), list.end(), [this](const Triple& triple) { return !checkEnough(triple); });
  return unmet == list.end() ? std::nullopt : std::optional(*unmet);
}

bool GameClass::checkEnoughAndTips(const std::vector<Triple>& list, const engine::Callback& action,
                                   const std::string& tip) {
  if (const auto unmet = findUnmet(list)) {
    const TripleKind& kind = tripleKind(unmet->type);
    // Only `whenShort` gets the tip; the screen with ways to gain the item doesn't show it.
    if (kind.whenShort) {
      kind.whenShort(*unmet, tip);
    } else {
      toolCom->openGainWayUI(*unmet);
    }
    return false;
  }
  action();
  return true;
}

// With an empty list nothing is met: the action doesn't run and the answer is false, unlike in
// `checkEnoughAndTips`.
bool GameClass::checkSatisfyOne(const std::vector<Triple>& list, const engine::Callback& action) {
  if (std::any_of(list.begin(), list.end(), [this](const Triple& triple) { return checkEnough(triple); })) {
    action();
    return true;
  }
  for (const Triple& triple : list) {
    if (triple.type == E_ROLE_ATTR_TYPE::ASSETS &&
        (triple.id == E_CURRENCY_ATTR::GOLD || triple.id == E_CURRENCY_ATTR::GOLD_AND_DIAMOND)) {
      rcgCom->showRcgTips();
    } else {
      toolCom->openGainWayUI(triple);
    }
  }
  return false;
}

// Works on its own copy of the list. One currency must cover the whole cost, for it is never
// split: at a cost of 100, 80 gold and 150 diamonds make it a diamond cost, while 80 and 90 leave
// it as it was.
std::vector<Triple> GameClass::convertGoldAnDiamond2EnougthOne(std::vector<Triple> costs) const {
  for (Triple& cost : costs) {
    if (cost.type != E_ROLE_ATTR_TYPE::ASSETS || cost.id != E_CURRENCY_ATTR::GOLD_AND_DIAMOND) continue;
    if (cost.amount <= static_cast<double>(currencyDB->getGold())) {
      cost.id = E_CURRENCY_ATTR::GOLD;
    } else if (cost.amount <= static_cast<double>(currencyDB->getDiamond())) {
      cost.id = E_CURRENCY_ATTR::DIAMOND;
    }
  }
  return costs;
}
