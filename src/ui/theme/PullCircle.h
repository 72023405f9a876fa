#pragma once

#include "engine/core/Handler.h"

namespace engine {
class Widget;
}

/// A circle that grows around the float. The nearer it is to its border when the player pulls, the better;
/// once it has passed it, the line breaks.
class PullCircle : public engine::Object {
 public:
  /// On a panel with the border and the "panCircle", which shows one of "img1" to "img3" by how near it is.
  PullCircle(engine::Widget& panel, engine::Callback onPassed);

  void begin();
  /// It stays as it is until the line has held. Answers with its size, in percent of the border's.
  int stop();
  /// The line has held.
  void fade();
  void hide();

 private:
  void watch();
  void showBand(float size);

  engine::Widget& panel_;
  engine::Widget& circle_;
  engine::Callback onPassed_;
  bool isGrowing_ = false;
};
