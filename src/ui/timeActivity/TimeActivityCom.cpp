/*
 * Registers the module and routes two server pushes: the activity list to the shared
 * `timeActivityDB`, the notice to its listeners.
 */
#include "ui/timeActivity/TimeActivityCom.h"

#include "GameClass.h"
#include "lib/protocol/Commands.h"
#include "ui/timeActivity/TimeActivityDB.h"

static const GameModule timeActivityComModule("ui.timeActivity.TimeActivityCom", &GameClass::timeActivityCom);

TimeActivityCom::TimeActivityCom() {
  pushes({
      {Cmd::activity, {applyTo(&GameClass::timeActivityDB)}},
      {Cmd::act_notice, {notify()}},
  });
}
