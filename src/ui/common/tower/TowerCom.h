#pragma once

#include "data/BaseCom.h"

class TowerDB;
struct Tower;

/// The controller of a tower. Each tower has one, which says what it differs in.
class TowerCom : public BaseCom {
 public:
  const Tower& getTower() const { return tower_; }
  virtual TowerDB& getDB() const = 0;

  void reqState(const engine::Callback& done = {});
  /// Floors that have been passed give their rewards again. The callback also hears of a refusal.
  void reqSweep(int floor, Done done = {});
  /// The battle comes as a push. The helpers are companions lent by the player's league.
  void reqBattle(int floor, const engine::Value::List& helpers);

  /// Offers another sweep of today.
  void buyTimes();

  void openTower();
  void openSweeps(int floor);

 protected:
  explicit TowerCom(const Tower& tower);

 private:
  const Tower& tower_;
};
