/*
 * Holds the state of box, hunt and dig event as the server last sent it, along with the guide's
 * local settings. Each reader replaces its part as a whole, and only `readHunt` compares old with
 * new, to tell the map of a treasure that is gone.
 */
#include "ui/slg/SlgTreasures.h"

#include <algorithm>
#include <utility>

#include "GameClass.h"
#include "engine/core/Value.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "types/Tools.h"
#include "ui/tool/ToolDB.h"

using engine::Value;

bool SlgTreasures::checkTreasureRed() const {
  const auto isHeld = [](int map) { return Game->toolDB->getToolNum(map) > 0; };
  return isInfindTreasure() || std::ranges::any_of(TREASURE_MAP_ITEM, isHeld);
}

void SlgTreasures::clearTreasures() {
  // This resets without a `DEL_MAP_TREASURE_OBJ`, unlike the end of a hunt in `readHunt`.
  box_ = {};
  hunt_ = {};
  event_ = {};
  boxesOpened_ = 0;
  isGuideShown_ = false;
  compassUsed_ = 0;
}

void SlgTreasures::readBox(const Value& data) {
  box_.awards = gainsOf(data["awards"]);
  // Whether the box can be taken follows from its awards alone.
  box_.canGain = !box_.awards.empty();
}

void SlgTreasures::readHunt(const Value& data) {
  const Hunt before = std::exchange(hunt_, {.pos = data["pos"].toInt<int>(),
                                            .state = data["state"].toInt<int>(),
                                            .tips_times = data["tips_times"].toInt<int>(),
                                            .type = data["type"].toInt<int>()});
  // The old tile has to be sent, since `hunt_` already holds 0. A hunt that moves straight from
  // one tile to another sends nothing.
  if (before.pos > 0 && hunt_.pos == 0) Game->notify(GlobalEvent::DEL_MAP_TREASURE_OBJ, before.pos);
}

void SlgTreasures::readEvent(const Value& data) {
  event_ = {.event_id = data["event_id"].toInt<int>(), .question_id = data["question_id"].toInt<int>()};
}

void SlgTreasures::readBoxesOpened(const Value& reply) { boxesOpened_ = reply["used_num"].toInt<int>(); }
