#pragma once

#include <memory>
#include <string>

#include "engine/core/Handler.h"

namespace engine {
class Node;
}

class Actor;
class BubbleComp;

/// A role of a story on a panel of the layout: a figure in "panAnim" that speaks in "bubble".
class RoleComp : public engine::Object {
 public:
  struct Args {
    std::string path;  // of the skeleton
    std::string action = "idle";
    float scale = 1;
  };
  RoleComp(engine::Node& panel, const Args& args);

  /// Repeats the animation; the first time that it ends is called back.
  void playAnim(const std::string& name, const engine::Callback& onEnd = {});
  void speak(const std::string& text);

 private:
  std::shared_ptr<Actor> actor_;
  BubbleComp& bubble_;
};
