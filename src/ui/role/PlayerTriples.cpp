// What rewards, costs and conditions mean that name the player's attributes and progress.

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "data/TripleKind.h"
#include "types/AttrType.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/guide/operate/OperateExecutor.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/role/PlayerDB.h"
#include "ui/task/TaskDB.h"
#include "ui/tool/ToolCom.h"

namespace {

// Drops a fraction, so 3.9 becomes 3. The amount has to fit in an int.
int wholeOf(const Triple& triple) { return static_cast<int>(triple.amount); }

// For four ids the amount names a stage, task, story or guide, and the answer comes from the
// module that records its completion. For the rest it is a quantity: holding 30 meets an amount of
// 30 but not 31. An attribute that was never set counts as 0, so it fails a positive amount.
bool isMet(const Triple& triple) {
  switch (triple.id) {
    case E_ROLE_ATTR::DUP_PROCESS:
      return Game->dungeonCom->isPassDup(wholeOf(triple));
    case E_ROLE_ATTR::TASK_ID:
      return Game->taskDB->isFinished(wholeOf(triple));
    case E_ROLE_ATTR::story_id:
      return Game->storyCom->isCompleted(wholeOf(triple));
    case E_ROLE_ATTR::guide_id:
      return Game->opCom->hasCompleted(wholeOf(triple));
    default:
      return triple.amount <= static_cast<double>(Game->playerDB->getRoleAttrByType(triple.id));
  }
}

// Empty when the stage isn't configured, which `conditionText` turns into its "common_not_open"
// text.
std::string stageName(const Triple& triple) {
  const auto* stage = DungeonConfig.find(wholeOf(triple));
  return stage ? stage->name : "";
}

std::string conditionText(const Triple& triple, bool isShort) {
  // An empty word swaps the key, so a name that can't be found doesn't leave a sentence with a gap
  // in it.
  const auto filled = [](const char* key, const std::string& word) {
    return stringCfgCom.contentfmt(word.empty() ? "common_not_open" : key, word);
  };
  switch (triple.id) {
    case E_BASE_ATTR::LV:
      return filled(isShort ? "role_level_tips_short" : "role_level_tips",
                    engine::Value(triple.amount).print());
    case E_BASE_ATTR::DH_ID:
      return filled(isShort ? "dh_level_tips_short" : "dh_level_tips",
                    Game->playerDB->getDHName(wholeOf(triple)));
    case E_ROLE_ATTR::DUP_PROCESS:
      return filled(isShort ? "dup_level_tips_short" : "dup_level_tips", stageName(triple));
    // Has no short form: `isShort` makes no difference here.
    case E_ROLE_ATTR::TASK_ID:
      return stringCfgCom.contentfmt("task_tips", triple.amount);
    default:
      return stringCfgCom.content("common_not_open");
  }
}

// A stage is answered with its condition in the long form, since `conditionText` has a sentence
// for it. Other ids open the ways to gain them.
void leadToAttribute(const Triple& triple, const std::string&) {
  if (triple.id == E_ROLE_ATTR::DUP_PROCESS) {
    Game->tipMsg(conditionText(triple, false));
  } else {
    Game->toolCom->openGainWayUI(triple);
  }
}

// Overwrites just the fields that need other words than a plain number, and leaves `data` as it
// came for the remaining ids. The amount of `DH_ID` is a rank's id, so its name is shown.
void showAttribute(const Triple& triple, AttrData& data) {
  switch (triple.id) {
    case E_ROLE_ATTR::DUP_PROCESS:
      data.name = stringCfgCom.content("dungeon_stage");
      data.num = stringCfgCom.contentfmt("worship_condition_str", stageName(triple));
      break;
    case E_BASE_ATTR::DH_ID:
      data.num = Game->playerDB->getDHName(wholeOf(triple));
      break;
    case E_BASE_ATTR::DH_EXP:
      data.num = DhRank::getDHDay(wholeOf(triple));
      break;
    default:
      break;
  }
}

// `isEnough` is given beside `held` because a stage, task, story or guide id can't be judged by
// comparing quantities. The functions reach `Game` when they are called, so building this static
// entry doesn't need it yet.
const TripleEntry attributesEntry(E_ROLE_ATTR_TYPE::PLAYER,
                                  {
                                      .held = [](int id) { return Game->playerDB->getRoleAttrByType(id); },
                                      .isEnough = isMet,
                                      .whenShort = leadToAttribute,
                                      .condition = conditionText,
                                      .show = showAttribute,
                                  });

// Sets `held` alone. Its id is an `E_ROLE_RECOVER_ATTR`, a separate numbering from that of the
// player's attributes, which is why it has its own entry.
const TripleEntry recoverValuesEntry(E_ROLE_ATTR_TYPE::RECOVER, {.held = [](int id) {
                                       return Game->playerDB->getRoleRecoverValue(id);
                                     }});

const TripleEntry otherValuesEntry(E_ROLE_ATTR_TYPE::OTHER,
                                   {.held = [](int id) { return Game->playerDB->getOtherValue(id); }});

}  // namespace
