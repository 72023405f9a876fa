/*
 * Grades a power against the one asked for and gives each grade its colour.
 */
#include "ui/common/PowerGrade.h"

PowerGrade gradePower(std::int64_t own, std::int64_t asked) {
  constexpr std::int64_t kClose = 80;
  if (own >= asked) return PowerGrade::enough;
  // Multiplying avoids fractions: with 1000 asked, 800 is just close and 799 is weak.
  return own * 100 >= asked * kClose ? PowerGrade::close : PowerGrade::weak;
}

engine::Color colorOf(PowerGrade grade) {
  constexpr engine::Color kGreen{0x2F, 0x6A, 0x4C};
  constexpr engine::Color kAmber{0x9E, 0x4E, 0x10};
  constexpr engine::Color kRed{0xB5, 0x40, 0x2C};
  return grade == PowerGrade::enough ? kGreen : grade == PowerGrade::close ? kAmber : kRed;
}
