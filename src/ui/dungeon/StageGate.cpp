/*
 * Decides whether a stage can be entered and tells the player what is in the way. checkStage only
 * works out the answer, and passGate acts on it. Mana and strength are separate questions, asked
 * by checkMana and warnIfWeak. These four don't call one another, so the caller decides which of
 * them to use and in what order.
 */
#include "ui/dungeon/StageGate.h"

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "ui/common/PowerGrade.h"
#include "ui/common/WidgetEffects.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolCom.h"

namespace {

PowerGrade gradeFor(int stage) {
  return gradePower(Game->playerDB->getRoleFightPower(), DungeonConfig.commend_power(stage));
}

}  // namespace

// The first test that fails gives the reason: unknown stage, unmet condition, stage that must be
// passed before, then isReached. Only an unmet condition also fills `missing`, which makes
// passGate take another way.
StageGate checkStage(int stage, bool isReached) {
  const DungeonConfigRow* row = DungeonConfig.find(stage);
  if (!row) return {stringCfgCom.content("common_not_open")};
  if (!row->condition.empty() && !Game->checkEnough(row->condition.front())) {
    const Triple& condition = row->condition.front();
    return {Game->gameSystemCom->getConditionStr(condition), condition};
  }
  // Stage ids are compared as numbers: with a limit of 200005 the stage stays shut at 200004 and
  // opens at 200005.
  if (Game->dungeonCom->getMaxPassDupId() < row->dup_limit) {
    return {stringCfgCom.contentfmt("dup_limit_tips", DungeonConfig.name(row->dup_limit))};
  }
  if (!isReached) return {stringCfgCom.content("dup_previous_tips")};
  return {};
}

bool passGate(const StageGate& gate) {
  // `missing` is tested first, since such a gate has a reason too and would otherwise get only the
  // plain message.
  if (gate.missing) {
    Game->checkEnoughAndTips({*gate.missing});
  } else if (!gate.isOpen()) {
    Game->tipMsg(gate.reason);
  }
  return gate.isOpen();
}

bool checkMana(int stage) {
  const Triple mana{E_ROLE_ATTR_TYPE::RECOVER, E_ROLE_RECOVER_ATTR::MANA,
                    static_cast<double>(DungeonConfig.mana_cost(stage))};
  if (Game->checkEnough(mana)) return true;
  Game->toolCom->openGainWayUI({mana.type, mana.id});
  return false;
}

void showMana(engine::Widget& panel, int stage) {
  // The limit is only printed, not applied: 130 mana would show as 130/100.
  constexpr int kMost = 100;
  write(panel, {{"panManaCost/txt", engine::Value(DungeonConfig.mana_cost(stage)).print()},
                {"panMana/txt1", stringCfgCom.content("mana")},
                {"panMana/txt2", engine::formatText("%d/%d", Game->playerDB->getMana(), kMost)}});
}

void warnIfWeak(int stage, const engine::Callback& goOn) {
  // Only the grade `weak` asks; `close` goes straight on. The first button has an empty callback,
  // so the fight starts through the second alone.
  if (gradeFor(stage) != PowerGrade::weak) return goOn();
  Game->tinyCom->showModalDialog({.content = stringCfgCom.content("dungeon_challenge_tips1"),
                                  .callback1 = {Game, [] {}},
                                  .callback2 = goOn,
                                  .str1 = stringCfgCom.content("dungeon_challenge_tips2"),
                                  .str2 = stringCfgCom.content("dungeon_challenge_tips3")});
}

bool showRecommendedPower(engine::Text& label, int stage) {
  constexpr engine::Color kGreen{104, 234, 28};
  constexpr engine::Color kYellow{250, 206, 51};
  constexpr engine::Color kRed{243, 69, 40};
  const std::int64_t asked = DungeonConfig.commend_power(stage);
  // The label is left as it was when nothing is asked for, so the caller must use the answer to
  // hide it.
  if (asked <= 0) return false;
  const PowerGrade grade = gradeFor(stage);
  label.setString(stringCfgCom.contentfmt("dungeon_power_tips", asked));
  setTextColor(label, grade == PowerGrade::enough ? kGreen : grade == PowerGrade::close ? kYellow : kRed);
  return true;
}
