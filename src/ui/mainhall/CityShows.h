#pragma once

#include <string>

#include "engine/core/Object.h"

namespace engine {
class Node;
class Value;
}  // namespace engine
class HomeView;

/// What happens in the home view when something has happened in the city. It is a part of the home view.
class CityShows : public engine::Object {
 public:
  explicit CityShows(engine::Node& home);

  /// What cut-scenes do to the city: "treeGrowUp", "leafAppear", "repairDone" or "repairFail".
  void play(const std::string& change);
  /// The shield lies over the castle as long as it lasts.
  void showShield();

 private:
  void onRise(int kind, int id);
  void onSoldiers();
  void onShield();

  HomeView& home_;
};
