#pragma once

#include <asio/io_context.hpp>

#include "engine/core/Object.h"
#include "server/GameServer.h"
#include "server/MakerService.h"

/// The local servers, within this program: they answer from frame to frame. The client's settings lead to
/// them.
class LocalServices : public engine::Object {
 public:
  LocalServices();
  server::GameServer& game() { return game_; }

 private:
  asio::io_context context_;
  server::GameServer game_;
  server::MakerService maker_;
};
