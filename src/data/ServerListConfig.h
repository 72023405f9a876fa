#pragma once

#include <string>
#include <vector>

#include "engine/core/Value.h"

/// One game server.
struct GameServer {
  engine::Value id;
  std::string host_name;
  int port = 0;
  std::string desc;  // the name that players see
  int status = 0;    // a `SvrState`
  bool show = true;  // false: release builds don't offer it
  std::string message_url;
};

/// The game servers in the order of the maker's list, counted from 1. Each good reply replaces all of them.
class ServerList {
 public:
  void replace(std::vector<GameServer> servers) { servers_ = std::move(servers); }
  int size() const { return static_cast<int>(servers_.size()); }
  /// Null when there is no such position.
  const GameServer* find(int position) const;
  /// Whether this build offers the server at the position.
  bool isShown(int position) const;
  /// The position of the last server that is offered, 0 for none.
  int newest() const;

 private:
  std::vector<GameServer> servers_;
};

extern ServerList ServerListConfig;
