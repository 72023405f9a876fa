#pragma once

#include <optional>
#include <string>
#include <vector>

#include "engine/core/Value.h"
#include "types/Triple.h"
#include "ui/common/UIer.h"

namespace engine {
class ImageView;
}

/// Somebody in a scene: a figure, or where he has none a picture.
struct EventActor {
  std::string name = {};
  std::string spine = {};  // the path of a skeleton, such as `BaseAttendantConfig.spine_ani(2103)`
  std::string picture = {};
};

/// Who wants something of the player, and how he can answer.
struct EventScene {
  engine::Value ground;  // a column `bg`: a battleground and the point of it in the lower left corner
  std::vector<EventActor> actors = {};  // one, or three side by side
  std::string title = {};
  std::string desc = {};
  std::string words = {};

  /// Up to three; the empty ones aren't shown.
  std::vector<std::string> answers = {};
  /// Two buttons in their place: to decline, and to accept for a price.
  struct Offer {
    std::string no = {};  // other titles than "no" and "yes"
    std::string yes = {};
    std::optional<Triple> price = {};
  };
  std::optional<Offer> offer = {};
};

/// Shows the part of a battleground that a column `bg` names.
void showGround(engine::ImageView& image, const engine::Value& ground);

/// A window with somebody who speaks, ways to answer him, and what comes of it. Screens derive from it;
/// `ui/common/eventDialog.xml` is their look.
class EventDialog : public UIer {
 protected:
  /// The answer by its number, or one of the offer's buttons.
  enum Choice { Left = 1, Right = 2, Third = 3 };
  EventDialog(const std::string& className, BaseCom* owner,
              const std::string& layout = "ui/common/eventDialog.csb");

  void showScene(const EventScene& scene);
  /// Other words in the bubble; without any it goes.
  void say(const std::string& words);
  /// Other people, such as the one who had the right answer.
  void showActors(const std::vector<EventActor>& actors);
  void describe(const std::string& desc);
  /// There is nothing to choose any more. Until then a tap beside the window doesn't close it.
  void endChoice();
  bool isChoosing() const { return isChoosing_; }
  void showGains(const std::vector<Triple>& gains);
  /// What an answer brings. Whoever comes by a card steps forward.
  void showGains(const engine::Value& records);
  virtual void choose(Choice choice) = 0;

 private:
  void makeRoomForThird();
  void onTouchEnded(const engine::Touch& touch) override;
  bool isChoosing_ = false;
};
