/*
 * Sets up the shared sweep screen for one stage: its awards, costs, remaining attempts and the
 * request that a sweep sends. There is no view class here; the whole behaviour lies in the options
 * given to openSweepScreen. The screen calls back into askForSweep, which picks the component that
 * sends the request by the type of the stage.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/DailyDungeonConfig.h"
#include "config/DungeonConfig.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/BattleType.h"
#include "types/Tools.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SweepScreen.h"
#include "ui/dailyDungeon/DailyDungeonCom.h"
#include "ui/dungeon/DungeonCom.h"

namespace {

void askForSweep(int stage, const SweepRun::Answer& done) {
  if (DungeonConfig.type(stage) != BatDungeonType::DAILY_DUNGEON) {
    return Game->dungeonCom->c2sWipeOut(stage, done);
  }
  // A daily dungeon is asked for by dungeon and difficulty, not by stage. The difficulty is the
  // place in the dungeon's list counted from 1: the third stage has offset 2 and gives 3. A stage
  // that isn't in the list counts as 1.
  const std::int64_t dungeon = DungeonConfig.belong(stage);
  const auto& stages = DailyDungeonConfig.dup_id_list(dungeon);
  const auto found = std::ranges::find(stages, stage);
  const auto difficulty = found == stages.end() ? 1 : found - stages.begin() + 1;
  Game->ddCom->c2sWipeOut(static_cast<int>(dungeon), static_cast<int>(difficulty), done);
}

}  // namespace

static const ScreenEntry wipeOutViewEntry("ui.dungeon.WipeOutView", "WipeOutView",
                                          [] { Game->dungeonCom->openWipeOutView(200001); });

void DungeonCom::openWipeOutView(int stage, const Triple& wanted) {
  const auto sweep = [stage](const SweepRun::Answer& answer) { askForSweep(stage, answer); };
  // A `wanted` of type 0 means that no particular item is sought and is passed on as an empty
  // optional. The costs are the sweep ticket and the mana of the stage.
  openSweepScreen({
      .screen = "WipeOutView",
      .owner = this,
      .awards = DungeonConfig.award(stage),
      .wanted = wanted.type == 0 ? std::optional<Triple>() : wanted,
      .costs = {tools(kSweepTicket),
                {E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::MANA,
                 static_cast<double>(DungeonConfig.mana_cost(stage))}},
      .getLeft = {this, [this, stage] { return getCmRemainTimes(stage); }},
      .leftChangesOn = Cmd::hard_reset,
      .pause = 0.5,
      .suspense = 0,
      .step = 0,
      .saysEnd = true,
      .sweep = {this, sweep},
  });
}
