#pragma once

#include <memory>

#include "engine/scene/Scheduler.h"
#include "engine/widgets/TextField.h"

namespace engine {
class Action;
}

/// Keeps a text field in sight while the player types: the scene rises with it above the phone's keyboard. A
/// tap beside the field, and the phone's own way of closing the keyboard, end the typing.
class TextInput : public engine::Object {
 public:
  /// That of the field, which gets one at first.
  static TextInput& of(engine::TextField& field);
  explicit TextInput(engine::Node& field);

  void onEvent(engine::TextField::EditFunction function) { edited_ = std::move(function); }

 private:
  void onEdit(engine::TextField::Event event);
  void attach();
  void detach();
  void follow(double dt);
  void riseAbove(float keyboard);
  void slide(float y, double seconds);

  engine::TextField& field_;
  engine::TextField::EditFunction edited_;
  engine::Weak<engine::Node> scene_;  // the one that the field lies in
  engine::Weak<engine::Node> mask_;
  std::shared_ptr<engine::Action> slide_;
  engine::Timer follow_;
  double typedFor_ = 0;
  float keyboard_ = 0;  // the greatest height seen, in pixels
};

/// Makes a field as wide as its text needs, and at least as wide as given.
void adjustTf(engine::TextField& field, engine::Size size);
