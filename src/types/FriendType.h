#pragma once

/// What another player is to this one.
namespace E_FRIEND_STATE {
enum Type {
  FRIEND = 0,                // has added this player, who hasn't added him
  MY_FRIEND = 1,             // the other way round
  FRIEND_TO_EACH_OTHER = 2,  // both
  BLOCK = 3,                 // this player wants nothing of him
  OTHER = 4,
};
}  // namespace E_FRIEND_STATE

namespace E_ONLINE_STATE {
enum Type {
  ONLINE = 0,
  NOT_ONLINE = 1,
  SEVEN_DAY_NOT_ONLINE = 2,
};
}  // namespace E_ONLINE_STATE

/// What players have done with each other.
namespace E_INTERACT_TYPE {
enum Type {
  TRAVEL = 1,
  FLOWER = 2,
  FISH = 3,  // a visit to the other's home
  CHIP = 4,  // shards of companions
};
}  // namespace E_INTERACT_TYPE
