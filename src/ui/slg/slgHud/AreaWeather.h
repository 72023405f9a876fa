#pragma once

#include "engine/scene/Scheduler.h"

class Spine;
namespace engine {
class Widget;
}

/// What flies over the areas of the world map. Who comes into another one sees its name, and a gust before
/// its weather settles.
class AreaWeather : public engine::Object {
 public:
  explicit AreaWeather(engine::Widget& panel) : panel_(panel) {}

  /// From area 0 when the map has just opened.
  void changeArea(int before, int now);

 private:
  void announce(int area);
  void blow(int area);
  void settle(int area);
  static void fill(engine::Widget& sky, const char* kind, int area);

  engine::Widget& panel_;
  double lastGust_ = 0;  // server time
  engine::Timer gust_;
};
