#include "data/SlgSoldierPower.h"

#include "config/FightPower.h"
#include "config/SlgSoldierConfig.h"
#include "util/common_util/Numbers.h"

const Index<std::int64_t, std::int64_t> SlgSoldierPower([] {
  return mapRows(SlgSoldierConfig, [](const SlgSoldierConfigRow& grade) {
    FightAttrs attributes;
    for (const Triple& attribute : grade.add_attr) attributes[attribute.id] = attribute.amount;
    return calcFightPower(attributes);
  });
});

std::int64_t getSoldierPower(std::int64_t grade, std::int64_t soldiers) {
  return common_util::scaleUp(soldiers, SlgSoldierPower[grade]);
}
