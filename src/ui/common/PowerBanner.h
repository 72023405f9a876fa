#pragma once

#include <cstdint>

#include "engine/core/Handler.h"
#include "engine/core/Object.h"

namespace engine {
class Node;
class Text;
class Widget;
}  // namespace engine

/// Brings the panel of `ui/msgTips/powerBanner.xml` to life: the new power and by how much it has changed
/// flash up, stay for a while and fade.
class PowerBanner : public engine::Object {
 public:
  /// How long it fades at the end, and what happens then.
  PowerBanner(engine::Widget& panel, double fade, engine::Callback onEnd = {});

  /// While it plays, new numbers take the place of the old ones and stay for the whole time.
  void play(std::int64_t before, std::int64_t now);
  bool isPlaying() const { return isPlaying_; }

 private:
  void showNumbers(std::int64_t now, std::int64_t difference);
  void showLight();

  engine::Widget& panel_;
  engine::Text& txt_;
  engine::Text& txtAdd_;
  engine::Text& txtSub_;
  engine::Weak<engine::Node> light_;
  double fade_;
  engine::Callback onEnd_;
  bool isPlaying_ = false;
};
