#pragma once

#include <vector>

#include "types/Triple.h"

namespace server {

class Player;

/// Keeps what a player owns one by one, each with a record of its own, such as talismans: what `Player::grant`
/// gives him of the type comes here instead of becoming an amount. One line beside the feature adds it:
///
///     const Keeper keeper(E_ROLE_ATTR_TYPE::TALISMAN, takeIn);
class Keeper {
 public:
  /// Takes in what he has gained, and tells his client of it. Answers the gain as rewards show it: a talisman
  /// with its star, for example. The source is an `E_SOURCE`.
  using TakeIn = std::vector<Triple> (*)(Player& player, const Triple& gain, int source);
  Keeper(int type, TakeIn takeIn);

  /// Null for types that are amounts, or that nobody keeps yet.
  static TakeIn find(int type);
};

}  // namespace server
