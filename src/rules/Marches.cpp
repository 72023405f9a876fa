/*
 * Reckons marches and gathering from their start and end times, so that any moment can be asked
 * for without stored progress. calcMarchProgress reduces a march to the total and the rest that
 * calcTimeProgress needs. Gathering goes by its flat hourly speed, except that getAmount follows
 * the rising rate of precious mines until the end time, when getTotal takes over.
 */
#include "rules/Marches.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>

#include "config/SystemParamConfig.h"
#include "config/WorldMineConfig.h"
#include "types/SlgType.h"

namespace {

constexpr double kMinute = 60;
constexpr double kHour = 3600;
constexpr double kMostGathered = 1e15;  // whatever the server says

/// The j-th minute yields j times what the first one does, up to the highest rate, which then stays.
double calcPreciousAmount(const WorldMineConfigRow& mine, double seconds) {
  const double firstRate = mine.base_speed[2].toReal() / kHour;
  const auto highest = static_cast<double>(std::max<std::int64_t>(SystemParamConfig.value(133).toInt(), 1));
  const double minutes = std::min(std::floor(seconds / kMinute), highest);
  const double rate = std::min(minutes + 1, highest);
  // Full minutes add up as 1 + 2 + 3 and so on, and the rest runs at the next rate. With a limit
  // of 10, 150 seconds give 180 + 90 = 270 times the first rate.
  return ((1 + minutes) / 2 * minutes * kMinute + (seconds - minutes * kMinute) * rate) * firstRate;
}

}  // namespace

double calcMarchTime(int from, int to, double factor) {
  const SlgGrid start = convertKeyToGrid(from);
  const SlgGrid end = convertKeyToGrid(to);
  // A diagonal step counts as one, so the longer axis decides.
  const int distance = std::max(std::abs(start.x - end.x), std::abs(start.y - end.y));
  const double speed = std::max(SystemParamConfig.value(107).toReal(), 1.0) / 10000;
  // The least time is applied last, so no factor can bring a march below it.
  return std::ceil(std::max(SystemParamConfig.value(108).toReal(), distance / speed * factor));
}

double calcMarchShare(double start, double end, double now) {
  return end <= start ? 1 : std::clamp((now - start) / (end - start), 0.0, 1.0);
}

TimeProgress calcTimeProgress(double total, double left) {
  // A total of 0 counts as fully passed below, which keeps it out of the division.
  const double passed = std::clamp(total - left, 0.0, std::max(total, 0.0));
  return {.nTime = std::max(left + 1, 1.0),
          .nPassTime = passed,
          .fPassPerCent = passed >= total ? 100 : passed / total * 100};
}

TimeProgress calcMarchProgress(double start, double end, double now) {
  return calcTimeProgress(end - start, std::floor(end - now));
}

double calcPreciousSpeed(int mine, double seconds) {
  const auto* row = WorldMineConfig.find(mine);
  return row && seconds > 0 ? calcPreciousAmount(*row, seconds) / seconds * kHour : 0;
}

std::int64_t Gathering::getTotal() const {
  // Clamped before the cast, since a double too large for the integer has no defined result.
  const double gathered = std::ceil((end_time - start_time) * speed / kHour);
  return owns + static_cast<std::int64_t>(std::clamp(gathered, -kMostGathered, kMostGathered));
}

std::int64_t Gathering::getAmount(double now) const {
  if (now >= end_time) return std::max<std::int64_t>(getTotal(), 0);
  const auto* row = WorldMineConfig.find(mine);
  if (!row) return 0;
  const double seconds = now - start_time;
  double gathered = seconds * speed / kHour;
  if (row->mine_type == SLG_MINE_TYPE::Precious) {
    gathered = calcPreciousAmount(*row, seconds);
  }
  const double held = std::floor(static_cast<double>(owns) + gathered);
  return static_cast<std::int64_t>(std::clamp(held, 0.0, kMostGathered));
}
