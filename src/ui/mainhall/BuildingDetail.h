#pragma once

#include <memory>
#include <string>

#include "engine/core/Object.h"

namespace engine {
class ScrollView;
class Widget;
}  // namespace engine
class UIer;

/// What a building's next level needs and costs, and the two buttons that lead there. It lies in the page of
/// its building.
class BuildingDetail : public engine::Object {
 public:
  BuildingDetail(UIer& page, engine::Widget& panel);

  void show(int building);
  /// What counts down.
  void showTime();

 private:
  void showInfo();
  void showNeeds();
  void showButtons();
  void finishAtOnce();

  UIer& page_;
  engine::Widget& panel_;
  std::shared_ptr<engine::ScrollView> listView_;
  std::shared_ptr<engine::Widget> stateItem_;
  std::shared_ptr<engine::Widget> btnLvUpNow_;
  std::shared_ptr<engine::Widget> btnLvUp_;
  int building_ = 0;
};
