#pragma once

#include <map>
#include <optional>
#include <vector>

#include "ui/common/UIer.h"
#include "ui/mainhall/CCBuilding.h"
#include "ui/mainhall/Landscape.h"

/// The home city in its landscape, which the player drags from side to side. Touches that no button takes
/// come here, also those on buildings.
class HomeView : public UIer {
 public:
  HomeView();
  void addToScene(int z = UIZorder::interLayer) { UIer::addToScene(z); }

  /// By an `E_BUILDING`; null when the landscape doesn't have it.
  CCBuilding* getBuilding(int type);
  /// Brings it to the middle of the screen, as far as the landscape reaches, and shows or hides it. With a
  /// parameter other than -1 a finger says where to tap, and the screen behind it is given the number.
  void moveToBuilding(int type, bool visible = true, std::optional<int> clickParam = {});
  /// The player has tapped somewhere: no finger is left.
  void clearClickParams();
  void moveToWidget(const engine::Node& widget) { landscape_.moveToWidget(widget); }
  /// Scrolls so far to the right of the landscape's left end.
  void setOffset(float offset) { landscape_.moveTo(-offset); }

 protected:
  void onEnter() override;
  void onSecondEvent() override;

 private:
  void showBuildings();
  void letProtagonistSpeak();
  void showArea();
  void letPeopleWalk();
  void hideForStories();
  void afterEntering();

  bool press(const engine::Touch& touch);
  void move(const engine::Touch& touch);
  void release();
  CCBuilding* findBuilding(engine::Vec2 touch);

  Landscape landscape_;
  std::map<int, CCBuilding> buildings_;  // by type
  std::vector<engine::Widget*> paths_;   // on which people walk
  engine::Weak<CCBuilding> clickedBuilding_;
  std::shared_ptr<engine::Widget> clickEffect_;
  engine::Timer settled_;
  bool isStorying_ = false;
};
