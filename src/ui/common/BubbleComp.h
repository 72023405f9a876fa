#pragma once

#include <string>

#include "engine/core/Handler.h"
#include "engine/scene/Scheduler.h"

namespace engine {
class Text;
}

struct RichMessage;

/// A speech bubble whose board grows around its words. `ui/common/bubble.xml` is its look.
class BubbleComp : public engine::Object {
 public:
  /// The greatest width of the text, and what the board adds to its width and height.
  explicit BubbleComp(engine::Node& bubble, float width = 150, float bord = 40);

  void setText(const std::string& text);
  /// With colours, emojis and links.
  void setText(const RichMessage& message);
  /// Shows the words for some seconds; without any it does nothing.
  void speak(const std::string& text, double seconds = 3);
  void speak(const RichMessage& message, double seconds = 3);

 private:
  engine::Text& getText() const;
  void fitBoard();
  void showFor(double seconds);

  engine::Node& bubble_;
  float width_;
  float bord_;
  engine::Timer hide_;
};
