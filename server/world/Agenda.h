#pragma once

#include <map>
#include <optional>

#include "engine/core/Handler.h"

namespace server {

class GameServer;

/// What falls due in this world. However far its clock has moved meanwhile, all of it is carried out in its
/// order, each at its own time.
class Agenda : public engine::Object {
 public:
  explicit Agenda(GameServer& server) : server_(server) {}

  /// From now on it looks after itself. Until then the world stands still at the time when it was left, so
  /// that everything is planned from there.
  void begin();
  void standStill(double time) { time_ = time; }

  /// Can't be taken back: what happens must look whether it still should.
  void at(double time, engine::Callback event);
  /// For what is done again and again: how often it would have been since then isn't made up for.
  void after(double pause, engine::Callback event);
  /// Carries out what is due by now.
  void catchUp();
  /// The time of what is being carried out, or else the clock's.
  double now() const;

 private:
  void look();

  GameServer& server_;
  std::multimap<double, engine::Callback> events_;
  std::optional<double> time_;  // while something is being carried out
  bool isCatchingUp_ = false;
};

}  // namespace server
