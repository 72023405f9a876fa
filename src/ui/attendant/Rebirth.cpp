/*
 * Checks whether a companion may be reborn and, if so, asks the player with the price and what
 * comes back. Refusals end early with a message or with a way to the technology that is needed.
 * Otherwise AttendantCom gets a question made of functions: whether it still holds, its text, its
 * cost and what to send on agreement.
 */
#include "ui/attendant/Rebirth.h"

#include <algorithm>

#include "GameClass.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "rules/CompanionGrowth.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/common/ComTipUI.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "util/common_util/Numbers.h"

using common_util::unitConvert;

namespace {

/// The technology that allows it for a gradation.
int getTechnology(int gradation) { return 111 + std::max(gradation, 1); }

// Asks first and opens the technology tree only on agreement. Gradations 0 and 1 both lead to
// technology 112, and gradation 2 to 113.
void askForTechnology(int gradation) {
  constexpr int kTree = 2;
  const auto show = [gradation] {
    Game->ccBuildingCom->openTechTreePanel(kTree, getTechnology(gradation), 0);
  };
  askFirst(stringCfgCom.contentfmt("slg_tech_reborth2", gradation), {Game->ccBuildingCom, show});
}

std::string getQuestion(const AttendantData& companion) {
  const RebirthGains gains = getRebirthGains(companion);
  const std::int64_t price = getRebirthPrice(companion.level);
  const std::string experience = unitConvert(companion.totalExp.value_or(0));
  std::string back;
  // Souls and silver are named only if there are some, so the text never promises 0 of either.
  if (gains.souls > 0) back += stringCfgCom.contentfmt("attendant_reborn_soul", gains.souls);
  if (gains.silver > 0) back += stringCfgCom.contentfmt("attendant_reborn_silver", unitConvert(gains.silver));
  return price == 0 ? stringCfgCom.contentfmt("attendant_reborn_tips_3", experience, back)
                    : stringCfgCom.contentfmt("attendant_reborn_tips_1", price, experience, back);
}

}  // namespace

void askForRebirth(const AttendantData& companion, const engine::Callback& onReborn) {
  constexpr int kLastGradation = 3;
  const int gradation = getGradation(companion.tid);
  // Gradation 3 still passes. This check comes before the one for technology, so that nobody is
  // sent to the tree for a gradation that isn't open at all.
  if (gradation > kLastGradation) return Game->tipMsg(stringCfgCom.content("common_not_open"));
  if (gradation > Game->slgCom->getParams().att_renew) return askForTechnology(gradation);
  if (companion.level <= 1) return Game->tipMsg(stringCfgCom.content("attendant_reborn_tips_2"));

  const Triple price{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD,
                     static_cast<double>(getRebirthPrice(companion.level))};
  // Price and gains were worked out for this level. If the companion has gone or its level has
  // changed, the question no longer holds. It is looked up afresh by tid, because the copy in hand
  // would not show the change.
  const auto isSame = [tid = companion.tid, level = companion.level] {
    const AttendantPtr now = Game->attendantDB->getAttendantDataByTid(tid);
    return now && now->level == level;
  };
  AttendantCom& com = *Game->attendantCom;
  // The functions capture copies, so they don't depend on the caller's companion staying alive.
  com.ask(&com, {.holds = isSame,
                 .text = [companion] { return getQuestion(companion); },
                 .cost = [price] { return std::vector<Triple>{price}; },
                 .send = [&com, id = companion.id, onReborn] { com.reqToReborn(id, onReborn); }});
}
