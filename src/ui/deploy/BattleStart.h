#pragma once

#include <vector>

#include "engine/core/Handler.h"
#include "types/DeployType.h"
#include "types/Triple.h"

class DelegateDeploy;
namespace engine {
class Widget;
}

/// How the player leaves the lineup screen: into the battle that it was opened for, or with a lineup that
/// only waits for others.
class BattleStart : public engine::Object {
 public:
  /// `close` closes the screen.
  BattleStart(DelegateDeploy& lineup, const DeployParams& params, engine::Callback close)
      : lineup_(lineup), params_(params), close_(std::move(close)) {}

  /// The battle follows once the server has the lineup, so that it is fought with this one. `canSkip` tells
  /// whether the player is offered to skip it.
  void fight(bool skips, bool canSkip);
  /// Stores the lineup and closes at once.
  void save();
  /// Looks for another opponent on the ladder, for a price.
  void changeOpponent();
  static void showChangePrice(engine::Widget& button);
  /// Beats the opponent of the rank arena again and again, without a look.
  void sweep();

  /// What a companion of the league costs.
  static std::vector<Triple> getHelpCost();
  static int getHelpPrice();
  static const std::vector<Triple>& getSkipCost();

 private:
  void confirm(const std::function<void()>& go);
  void send(bool skips);

  DelegateDeploy& lineup_;
  const DeployParams params_;
  const engine::Callback close_;
};
