#include "ui/attendant/AttendantDB.h"

#include <algorithm>

#include "GameClass.h"
#include "data/TripleKind.h"
#include "types/AttrType.h"

static const GameModule entry("ui.attendant.AttendantDB", &GameClass::attendantDB);

namespace {

/// A condition on all companions together. When it isn't met only a tip tells so.
TripleKind total(std::function<bool(const Triple&)> isEnough) {
  return {.isEnough = std::move(isEnough),
          .whenShort = [](const Triple&, const std::string& tip) { Game->tipMsg(tip); }};
}

/// So many companions, and one at least.
bool areThere(double wanted, int count) { return count >= std::max(wanted, 1.0); }

const TripleEntry levels(E_ROLE_ATTR_TYPE::ATTENDANT_ALL_LVL, total([](const Triple& condition) {
                           return condition.amount <= Game->attendantDB->calAttTotalLevel();
                         }));
const TripleEntry stars(E_ROLE_ATTR_TYPE::ATTENDANT_ALL_STAR, total([](const Triple& condition) {
                          return condition.amount <= Game->attendantDB->calAttTotalStar();
                        }));
const TripleEntry breakthroughs(E_ROLE_ATTR_TYPE::ATTENDANT_TUPO, total([](const Triple& condition) {
                                  return areThere(condition.amount,
                                                  Game->attendantDB->calAttBreakCount(condition.id));
                                }));
const TripleEntry levelCounts(E_ROLE_ATTR_TYPE::ATTENDANT_LVL_COUNT, total([](const Triple& condition) {
                                return areThere(condition.amount,
                                                Game->attendantDB->calAttLevelCount(condition.id));
                              }));

}  // namespace
