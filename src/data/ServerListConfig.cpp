#include "data/ServerListConfig.h"

ServerList ServerListConfig;

const GameServer* ServerList::find(int position) const {
  return position >= 1 && position <= size() ? &servers_[static_cast<std::size_t>(position) - 1] : nullptr;
}
