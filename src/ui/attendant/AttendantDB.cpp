#include "ui/attendant/AttendantDB.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BreachConfig.h"
#include "config/ColorConfig.h"
#include "data/TripleKind.h"
#include "types/AttrType.h"
#include "types/CommType.h"

static const GameModule gameModule("ui.attendant.AttendantDB", &GameClass::attendantDB);

namespace {

/// So many companions, and one at least.
bool areThere(const Triple& condition, int count) { return count >= std::max(condition.amount, 1.0); }

bool isMet(const Triple& condition) {
  const AttendantDB& attendants = *Game->attendantDB;
  switch (condition.type) {
    case E_ROLE_ATTR_TYPE::ATTENDANT_ALL_LVL:
      return condition.amount <= attendants.calAttTotalLevel();
    case E_ROLE_ATTR_TYPE::ATTENDANT_ALL_STAR:
      return condition.amount <= attendants.calAttTotalStar();
    case E_ROLE_ATTR_TYPE::ATTENDANT_TUPO:
      return areThere(condition, attendants.calAttBreakCount(condition.id));
    default:
      return areThere(condition, attendants.calAttLevelCount(condition.id));
  }
}

void showTip(const Triple&, const std::string& tip) { Game->tipMsg(tip); }

const TripleKind total{.isEnough = isMet, .whenShort = showTip};
const TripleEntry levels(E_ROLE_ATTR_TYPE::ATTENDANT_ALL_LVL, total);
const TripleEntry stars(E_ROLE_ATTR_TYPE::ATTENDANT_ALL_STAR, total);
const TripleEntry breakthroughs(E_ROLE_ATTR_TYPE::ATTENDANT_TUPO, total);
const TripleEntry levelCounts(E_ROLE_ATTR_TYPE::ATTENDANT_LVL_COUNT, total);

}  // namespace

int AttendantDB::getAttendantQuality(int companion, int breach) {
  const auto* row = BreachConfig.find(companion * 100 + breach);
  return row && row->quality > 0 ? static_cast<int>(row->quality) : 1;
}

engine::Color AttendantDB::getAttendantNameColor(int quality) {
  return ColorConfig.color(E_TYPE_FOR_COLOR::ATTENDANT * 10 + quality).value_or(WHITE);
}
