/*
 * Looks up servers by positions from 1, so 0 and size() + 1 give null.
 */
#include "data/ServerListConfig.h"

#include "BuildSettings.h"

ServerList ServerListConfig;

const GameServer* ServerList::find(int position) const {
  return position >= 1 && position <= size() ? &servers_[static_cast<std::size_t>(position) - 1] : nullptr;
}

bool ServerList::isShown(int position) const {
  const GameServer* const server = find(position);
  return server && (server->show || !Build.RELEASE_VERSION);
}

int ServerList::newest() const {
  // With three servers and the last one hidden, this gives 2.
  int position = size();
  while (position > 0 && !isShown(position)) --position;
  return position;
}
