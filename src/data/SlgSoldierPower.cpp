/*
 * Works out each grade's power per soldier from its attributes, and scales it by a number of
 * soldiers.
 */
#include "data/SlgSoldierPower.h"

#include "config/SlgSoldierConfig.h"
#include "rules/FightPower.h"
#include "rules/Rounding.h"

const Index<std::int64_t, std::int64_t> SlgSoldierPower([] {
  return mapRows(SlgSoldierConfig, [](const SlgSoldierConfigRow& grade) {
    FightAttrs attributes;
    // An id that occurs twice keeps its last amount.
    for (const Triple& attribute : grade.add_attr) attributes[attribute.id] = attribute.amount;
    return calcFightPower(attributes);
  });
});

std::int64_t getSoldierPower(std::int64_t grade, std::int64_t soldiers) {
  return scaleUp(soldiers, SlgSoldierPower[grade]);
}
