/*
 * Finds a player's next cast from the number left, since the table lists them in order.
 */
#include "rules/Cornucopia.h"

#include "config/CornucopiaConfig.h"

std::int64_t cornucopia::countCasts(std::int64_t activity) {
  return std::ssize(CornucopiaConfig.con_list(activity));
}

std::optional<cornucopia::Cast> cornucopia::nextCast(std::int64_t activity, std::int64_t left) {
  const auto& casts = CornucopiaConfig.con_list(activity);
  // Of five casts with two left, index 3 is next.
  const std::int64_t next = std::ssize(casts) - left;
  if (left <= 0 || next < 0) return {};
  const auto& [vip, cost] = casts[static_cast<std::size_t>(next)];
  return Cast{vip, cost};
}
