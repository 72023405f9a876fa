#include "ui/attendant/Rebirth.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/ItemConfig.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantGrowth.h"
#include "ui/attendant/AttendantLists.h"
#include "ui/common/ComTipUI.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/tool/ToolType.h"
#include "util/common_util/Numbers.h"

using common_util::unitConvert;

namespace {

/// What the card of a companion is worth; 0 for all other items.
std::int64_t getSouls(int item) {
  constexpr int kTemplates = 10000;
  if (ItemConfig.type(item) != E_TOOL_TYPE::ATTENDANT) return 0;
  const auto* row = BaseAttendantConfig.find(item % kTemplates);
  return row && row->card_param.size() > 1 ? row->card_param[1] : 0;
}

/// The technology that allows it for a gradation.
int getTechnology(int gradation) { return 111 + std::max(gradation, 1); }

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
  if (gains.souls > 0) back += stringCfgCom.contentfmt("attendant_reborn_soul", gains.souls);
  if (gains.silver > 0) back += stringCfgCom.contentfmt("attendant_reborn_silver", unitConvert(gains.silver));
  return price == 0 ? stringCfgCom.contentfmt("attendant_reborn_tips_3", experience, back)
                    : stringCfgCom.contentfmt("attendant_reborn_tips_1", price, experience, back);
}

}  // namespace

RebirthGains getRebirthGains(const AttendantData& companion) {
  RebirthGains gains;
  for (int breach = 0; breach < companion.breach; ++breach) {
    for (const Triple& cost : getBreachComsume(companion.tid, breach)) {
      const auto amount = static_cast<std::int64_t>(cost.amount);
      if (cost.type == E_ROLE_ATTR_TYPE::ASSETS && cost.id == E_CURRENCY_ATTR::SILVER) gains.silver += amount;
      if (cost.type == E_ROLE_ATTR_TYPE::TOOL) gains.souls += getSouls(cost.id) * amount;
    }
  }
  return gains;
}

std::int64_t getRebirthPrice(int level) {
  constexpr int kFreeLevels = 20;
  return 2 * std::max(level - kFreeLevels, 0);
}

void askForRebirth(const AttendantData& companion, const engine::Callback& onReborn) {
  constexpr int kLastGradation = 3;
  const int gradation = getGradation(companion.tid);
  if (gradation > kLastGradation) return Game->tipMsg(stringCfgCom.content("common_not_open"));
  if (gradation > Game->slgCom->getParams().att_renew) return askForTechnology(gradation);
  if (companion.level <= 1) return Game->tipMsg(stringCfgCom.content("attendant_reborn_tips_2"));

  const Triple price{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD,
                     static_cast<double>(getRebirthPrice(companion.level))};
  const auto isSame = [tid = companion.tid, level = companion.level] {
    const AttendantPtr now = Game->attendantDB->getAttendantDataByTid(tid);
    return now && now->level == level;
  };
  AttendantCom& com = *Game->attendantCom;
  com.ask(&com, {.holds = isSame,
                 .text = [companion] { return getQuestion(companion); },
                 .cost = [price] { return std::vector<Triple>{price}; },
                 .send = [&com, id = companion.id, onReborn] { com.reqToReborn(id, onReborn); }});
}
