#pragma once

#include <optional>
#include <string>

#include "engine/core/Geometry.h"
#include "engine/core/Object.h"
#include "engine/scene/Scheduler.h"

namespace engine {
class Widget;
}
struct HomeViewConfigRow;
class BubbleComp;
class BuildingFigure;
class Chatter;
class Tree;
class WorkPanel;

/// A place of the home view, an `E_BUILDING`. It brings the widget to life that the landscape has for it:
/// what stands there, its name and level, the jobs, and what calls the player there. Each of the widget's
/// children may be missing.
class CCBuilding : public engine::Object {
 public:
  CCBuilding(engine::Widget& widget, const HomeViewConfigRow& config);

  int getType() const;
  const HomeViewConfigRow& getConfig() const { return config_; }
  engine::Widget& getContener() const { return widget_; }
  /// Its system is.
  bool isOpen() const;
  /// Of the highest of its buildings, or of the player's league.
  int getLevel() const;
  /// Null where nothing stands.
  BuildingFigure* getFigure() const { return figure_; }
  /// Null but for the old tree.
  Tree* getTree() const { return tree_; }

  void changeVisible(bool visible);
  bool isVisible() const;

  /// Draws everything from the stores.
  void refresh();
  /// A new level has been reached.
  void celebrate();
  /// Whoever lives there says this; by chance one of his texts when it is empty.
  void speak(const std::string& text = {});

  // --- taps, which the home view sees first ---
  /// Whether its name stands there, which may be beside the widget.
  bool isNamedAt(engine::Vec2 touch) const;
  /// A jump has led the player here: a finger shows where to tap, and the screen that the tap opens is given
  /// the number.
  void setClickParam(std::optional<int> parameter);
  void onClicked();
  void ignoreTaps(double seconds);

 private:
  void showNames();
  void showProgress();
  void showNews();
  void hideSigns();
  bool asksToCollect() const;
  void showFinger();
  void placeEffect(engine::Node& effect) const;

  engine::Widget& widget_;
  const HomeViewConfigRow& config_;
  std::optional<int> extClickParam_;
  engine::Timer ignoring_;
  // Parts of widgets below.
  BuildingFigure* figure_ = nullptr;
  Tree* tree_ = nullptr;
  WorkPanel* works_ = nullptr;
  BubbleComp* news_ = nullptr;
  Chatter* chatter_ = nullptr;
};
