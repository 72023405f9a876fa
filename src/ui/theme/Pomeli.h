#pragma once

#include <memory>

#include "engine/core/Geometry.h"
#include "engine/core/Object.h"

namespace engine {
class Widget;
}

class Actor;
class FishingLine;

/// The companion of the road, who fishes from a boat that rocks.
class Pomeli : public engine::Object {
 public:
  /// On a panel with places for all that belongs to it: "panBoat", "panPomeli", "panSide", "panFloat" where
  /// the float lies, and "panCatch".
  explicit Pomeli(engine::Widget& panel);

  /// Her float shows which one it is.
  void setBait(int bait);
  /// Waits for the player.
  void idle1();
  void castingAndIdle();
  /// Something has bitten.
  void fishingIdle();
  void putUpAndIdle();
  /// Lifts what she has caught, a key of `FishingAwardConfig`.
  void getAndPutUp(int fish);
  void breakLine();

 private:
  enum class Thread { none, flying, lying, tight, lifted, torn };
  /// She rides on the boat, and the thread hangs on her rod.
  void follow(double dt);
  void setThread(Thread thread);
  void showThread();
  engine::Vec2 getEnd(engine::Vec2 tip) const;
  engine::Vec2 placeOnPanel(Actor& actor, const char* bone) const;

  engine::Widget& panel_;
  std::shared_ptr<Actor> boat_;
  std::shared_ptr<Actor> figure_;
  std::shared_ptr<Actor> float_;
  std::shared_ptr<Actor> fish_;
  std::shared_ptr<FishingLine> line_;
  engine::Vec2 water_;  // where the float lies
  Thread thread_ = Thread::none;
  double since_ = 0;  // seconds
};
