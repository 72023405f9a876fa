#pragma once

#include <string>

#include "engine/core/Object.h"
#include "engine/scene/Scheduler.h"

class BubbleComp;
namespace engine {
class Node;
}

/// Lets somebody say something every few seconds, as long as the screen is open: one of the texts KEY1 to
/// KEY5. It is a part of his speech bubble.
class Chatter : public engine::Object {
 public:
  Chatter(engine::Node& bubble, std::string key, double pause = 5);
  /// From the next time on, other texts.
  void talkAbout(const std::string& key) { key_ = key; }
  /// Says this at once. Without a text one by chance.
  void speak(const std::string& text = {});

 private:
  engine::Node& node_;
  BubbleComp& bubble_;
  std::string key_;
  double pause_;
  engine::Timer next_;
};
