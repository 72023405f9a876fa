#pragma once

#include <array>
#include <optional>
#include <vector>

#include "engine/core/Handler.h"

namespace engine {
class Node;
}

/// Animates the colours of what a node draws: `k` multiplies them, from black 0 to normal 1; `f` lightens up
/// to white 1 or darkens down to black −1; `b` is added.
class ColorComp : public engine::Object {
 public:
  enum Attr { k, f, b };
  struct Key {
    double t = 0;  // seconds from the start
    float k = 1;
    float f = 0;
    float b = 0;
  };

  /// Gives the node these colours; it has one `ColorComp` at a time.
  static ColorComp& decorate(engine::Node& node);
  explicit ColorComp(engine::Node& node);

  void setAttr(Attr attr, float value);
  /// Only the end of a change of `f` is told.
  void setAttrTo(Attr attr, double seconds, float target, engine::Callback onEnd = {});
  void setAttrFromTo(Attr attr, double seconds, float from, float to, engine::Callback onEnd = {});
  /// Goes through the keys, which stand in the order of time. What `onEnd` starts is dropped: it has to wait
  /// for the next frame.
  void play(std::vector<Key> keys, engine::Callback onEnd = {});
  /// Called in every frame.
  void onUpdate(engine::Handler<void(double)> function) { update_ = std::move(function); }
  /// What a play shows at a moment that its keys cover.
  std::optional<Key> getValue(double time) const;

 private:
  struct Change {
    float from;
    float to;
    double seconds;
    double passed = 0;
    engine::Callback onEnd;
  };
  void update(double dt);
  void updatePlay(double dt);
  void show(const Key& key);
  void updateValue();

  engine::Node& node_;
  std::array<float, 3> values_{1, 0, 0};  // by Attr
  std::array<std::optional<Change>, 3> changes_;
  std::vector<Key> lst_;
  double elapse_ = 0;
  engine::Callback playCb_;
  engine::Handler<void(double)> update_;
};
