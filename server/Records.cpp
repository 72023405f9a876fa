/*
 * Builds small records that messages share: lists of gains, and text parameters, where nameOf
 * fills param with id, name and rank.
 */
#include "server/Records.h"

#include "server/Player.h"
#include "types/ContentType.h"

using engine::Value;

namespace server {

Value listGains(const std::vector<Triple>& gains) {
  Value::List list;
  for (const Triple& gain : gains) {
    // The amount loses its fraction, so 2.7 is told as 2.
    list.push_back(Value::record(
        {{"type", gain.type}, {"tid", gain.id}, {"num", static_cast<std::int64_t>(gain.amount)}}));
  }
  return list;
}

Value param(int type, Value::List values) {
  return Value::record({{"type", type}, {"value", std::move(values)}});
}

Value nameOf(const Player& player) {
  return param(E_CONTENT_TYPE::PLAYER_NAME, {player.id, player.name, player.describe()["dh"]});
}

}  // namespace server
