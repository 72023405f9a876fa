/*
 * Sends what a place has earned by letter: the place becomes its only parameter, replacing any set
 * before, and neighbours are passed over.
 */
#include "server/RankPay.h"

#include <string>
#include <utility>

#include "server/GameServer.h"
#include "server/Records.h"
#include "types/ContentType.h"

namespace server {

void pay(GameServer& server, Player& winner, std::int64_t place, Letter letter) {
  if (server.isNeighbour(winner)) return;
  letter.params = {param(E_CONTENT_TYPE::STRING, {std::to_string(place)})};
  deliver(winner, std::move(letter), server.now());
}

}  // namespace server
