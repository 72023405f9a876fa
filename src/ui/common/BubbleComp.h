#pragma once

#include <string>

#include "engine/core/Handler.h"
#include "engine/scene/Scheduler.h"

namespace engine {
class Widget;
}

/// A speech bubble whose board grows around its words. `ui/common/bubble.xml` is its look.
class BubbleComp : public engine::Object {
 public:
  /// The greatest width of the text, and what the board adds to its width and height.
  explicit BubbleComp(engine::Node& bubble, float width = 150, float bord = 40);

  void setText(const std::string& text);
  /// Shows the words for some seconds; without any it does nothing.
  void speak(const std::string& text, double seconds = 3);

 private:
  engine::Node& bubble_;
  float width_;
  float bord_;
  engine::Timer hide_;
};
