#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/core/Object.h"

namespace engine {
class Node;
}
class Actor;

/// Who flies, and how much he can still bear.
struct FlyerLook {
  int sex = 0;
  std::string name;
  int dh = 0;  // the rank, which colours the name
  std::int64_t hp_left = 0;
  std::int64_t hp_max = 0;
};

/// Lets somebody say it once in his bubble, which fades in and out and shows for so many seconds between.
void sayOnce(engine::Node& bubble, const std::string& words, double seconds, double fade);

/// Somebody who flies on his gourd, a part of a `ui/lingshan/flyer.xml`.
class Flyer : public engine::Object {
 public:
  explicit Flyer(engine::Node& panel);

  void show(const FlyerLook& look);
  void showHp(bool isShown);
  void turn(bool isLeft);

 private:
  engine::Node& panel_;
  int sex_ = 0;
};
