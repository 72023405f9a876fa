#include "ui/timeActivity/TimeActivityCom.h"

#include "GameClass.h"
#include "ui/timeActivity/TimeActivityDB.h"

static const GameModule gameModule("ui.timeActivity.TimeActivityCom", &GameClass::timeActivityCom);

TimeActivityCom::TimeActivityCom() {
  pushes({
      {kList, {applyTo(&GameClass::timeActivityDB)}},
      {kNotice, {notify()}},
  });
}
