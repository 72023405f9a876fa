#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Geometry.h"
#include "types/Triple.h"
#include "ui/common/UIer.h"

/// Somebody who wants something of the player, and how he can answer.
struct EventScene {
  std::string ground;  // the picture behind, which begins so far to the lower left
  engine::Vec2 groundOffset;
  std::string visitor;  // his picture
  std::string visitorName;
  std::string title;
  std::string desc;
  std::string words;
  std::vector<std::string> answers = {};  // two; without them there are two buttons
  std::optional<Triple> price = {};       // of the right button
};

/// A window with a visitor, his words in a bubble, and two ways to answer him: buttons, or answers to a
/// question. `ui/common/eventDialog.xml` is its look.
class EventDialog : public UIer {
 protected:
  enum Choice { Left = 1, Right = 2 };
  EventDialog(const std::string& className, BaseCom* owner, const std::string& layout);

  void showScene(const EventScene& scene);
  void say(const std::string& words);
  /// There is nothing more to choose.
  void endChoice();
  void showGains(const std::vector<Triple>& gains);
  virtual void choose(Choice choice) = 0;

 private:
  void onTouchEnded(const engine::Touch& touch) override;
  bool isChoosing_ = true;
};
