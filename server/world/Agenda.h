#pragma once

#include <map>

#include "engine/core/Handler.h"

namespace server {

class GameServer;

/// What falls due on the world map. However far the clock has moved meanwhile, all of it is carried out in
/// its order, each at its own time.
class Agenda : public engine::Object {
 public:
  explicit Agenda(GameServer& server) : server_(server) {}

  /// Can't be taken back: what happens must look whether it still should.
  void at(double time, engine::Callback event);
  /// Carries out what is due by now.
  void catchUp();
  /// The time of what is being carried out, or else the world's.
  double now() const;

 private:
  GameServer& server_;
  std::multimap<double, engine::Callback> events_;
  double eventTime_ = 0;  // 0 while nothing is being carried out
};

}  // namespace server
