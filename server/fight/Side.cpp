/*
 * Holds what changes on one side while a fight lasts: HP, shield, fury, buffs and the counter of
 * turns. The lineup is kept by reference and has to outlive the side. HP come from the lineup if
 * it brings its own figures, and from its power otherwise. nextTurn() advances the counter that
 * isFirstTime() reads, so the latter is valid only after a turn has been taken.
 */
#include "server/fight/Side.h"

#include <algorithm>
#include <cmath>

#include "config/BaseAttendantConfig.h"
#include "config/BuffConfig.h"
#include "types/AttrType.h"

namespace server {

constexpr double kBlowOfPower = 0.5;
/// Those who have a talisman deal a part of it through that: it counts in their power already.
constexpr double kOfCompanions = 0.75;

Side::Side(SideEnum::Type side, const Lineup& fighters)
    : number(side),
      lineup(fighters),
      usualHp(hpOf(lineup.power)),
      maxHp(lineup.hp ? lineup.hp->most : usualHp),
      hp(lineup.hp ? lineup.hp->left : usualHp) {
  gainFury(static_cast<int>(valueOf(lineup.attributes, E_FIGHT_ATTR::RAGE)));
}

std::int64_t Side::change(double amount, std::int64_t least) {
  const std::int64_t before = hp;
  // The floor is never above the present HP, so a loss can't raise them: at 0 HP with a `least` of
  // 1, the floor is 0.
  hp = std::clamp<std::int64_t>(hp + std::llround(amount), std::min(least, hp), maxHp);
  return hp - before;
}

void Side::gainFury(int amount) {
  if (!lineup.talismans.empty()) fury = std::clamp(fury + amount, 0, kFullFury);
}

BuffOp::Type Side::give(int buff, Buff state) {
  if (buff == kShield) shield = std::max<std::int64_t>(shield, std::llround(blow() * state.strength));
  const auto [held, isNew] = buffs.try_emplace(buff, state);
  // Time and strength are merged separately: 3 rounds at 1 and 1 round at 2 become 3 rounds at 2.
  held->second = {std::max(held->second.left, state.left), std::max(held->second.strength, state.strength)};
  return isNew ? BuffOp::Add : BuffOp::Replace;
}

void Side::drop(int buff) {
  buffs.erase(buff);
  if (buff == kShield) shield = 0;
}

std::vector<int> Side::listBuffs(bool areGood) const {
  constexpr int kResonances = 100;  // from here on
  std::vector<int> found;
  for (const auto& [buff, state] : buffs) {
    if (buff < kResonances && (BuffConfig.b_type(buff) == 1) == areGood) found.push_back(buff);
  }
  return found;
}

double Side::blow() const {
  return static_cast<double>(lineup.power) * kBlowOfPower * (lineup.talismans.empty() ? 1 : kOfCompanions);
}

double Side::shareOf(const Lineup::Fighter& fighter) const {
  double all = 0;
  for (const Lineup::Fighter& each : lineup.fighters) {
    all += static_cast<double>(BaseAttendantConfig.aptitude(each.companion));
  }
  const auto own = static_cast<double>(BaseAttendantConfig.aptitude(fighter.companion));
  // Aptitudes of 10, 10 and 40 give shares of 0.5, 0.5 and 2, which add up to the number of
  // fighters.
  return all > 0 ? own * static_cast<double>(lineup.fighters.size()) / all : 1;
}

int Side::initiative() const {
  return static_cast<int>(std::lround(lineup.initiative * (1 + total(&BuffRule::initiative))));
}

Side::Turn Side::nextTurn() {
  const std::size_t count = lineup.fighters.size();
  const Lineup::Fighter& fighter = lineup.fighters[turns_ % count];
  // Two fighters use their first skills in turns 0 and 1, their second ones in 2 and 3. No list
  // may be empty, as the remainders divide by its size.
  const int skill = fighter.skills[turns_ / count % fighter.skills.size()];
  ++turns_;
  return {fighter, skill};
}

bool Side::isFirstTime() const {
  const std::size_t count = lineup.fighters.size();
  // nextTurn() has already counted the present turn.
  const std::size_t before = turns_ - 1;
  return before / count < lineup.fighters[before % count].skills.size();
}

}  // namespace server
