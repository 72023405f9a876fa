/*
 * Works out how many spirit items a companion can still take at this moment and, if the player
 * owns at least one, opens the use dialog with that limit and a callback that sends the request.
 */
#include "ui/attendant/SpiritRefill.h"

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "data/StringCfgCom.h"
#include "lib/TimeEx.h"
#include "rules/CompanionGrowth.h"
#include "types/AttendantType.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"

void refillSpirit(const AttendantData& companion) {
  const int missing =
      SystemParamConfig.value(99)[0].toInt<int>() - spiritOf(companion, TimeUtil->getCurTimeStamp()).points;
  if (missing <= 0) return Game->tipMsg(stringCfgCom.content("att_sprite_full"));
  const int perItem = SystemParamConfig.value(122).toInt<int>();
  // Rounds up, so the last item may overfill: 45 missing at 20 each gives 64 / 20 = 3, as two
  // would leave 5 short.
  const int most = (missing + perItem - 1) / perItem;
  // Copies the id and the limit, since the callback may run when the reference to the companion is
  // gone.
  const auto choose = [tid = companion.id, most] {
    const auto give = [tid](int count) { Game->attendantCom->reqAddAttSpirit(tid, count); };
    const auto stack = Game->toolDB->getToolSidByTid(SpitetItemId);
    const ToolUse use{.most = most, .confirm = {Game->attendantCom, give}, .action = "tool_use"};
    if (stack) Game->toolCom->openUseToolUI(*stack, use);
  };
  Game->checkEnoughAndTips({{E_ROLE_ATTR_TYPE::TOOL, SpitetItemId, 1}}, {Game->attendantCom, choose});
}
