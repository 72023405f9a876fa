#pragma once

#include <functional>

#include "support/OnScreen.h"
#include "support/PlayTest.h"

/// Somebody who plays by taps alone, from the home view on.
class TapTest : public PlayTest, public OnScreen {
 protected:
  TapTest();

  // --- who he is ---
  /// He knows all tales, so that none comes between, and what is open to somebody like him.
  void settleIn();
  /// The last stage of the main dungeon that he has beaten.
  void standAfter(int stage);
  void setPower(double power);
  /// So much of something, a pair of type and id as in triples.
  void setAmount(int type, int id, double amount);

  // --- what he does ---
  /// Waits as long as a player would.
  void until(const std::function<bool()>& isThere, const char* what);
  void untilOpen(const char* screen);
  void clickOn(const char* screen, const char* path);
  void leave(const char* screen, const char* path);
  /// What he has just got, and what has opened or risen meanwhile.
  void closeNews();
  /// Agrees, if he is asked.
  void confirm();
  static constexpr const char* kQuestion = "ModalDialog";
  /// Everything goes wrong with a request before it goes well: it is refused first, then lost, then cut off,
  /// and in the end he taps twice: then it is done by so many requests.
  void ask(int command, const std::function<void()>& tapOnce, const std::function<bool()>& isDone,
           std::size_t requests = 1);

  // --- battles ---
  void startBattle(const char* button = kBattleButton);
  /// Up to its result.
  void watchBattle();
  /// The whole of it, from his lineup until he is back where he came from.
  void fightOut(const char* button = kBattleButton);
  static constexpr const char* kLineup = "NewDeployUI";
  static constexpr const char* kBattleButton = "panMain/panNormal/btnBattle";
  static constexpr const char* kResult = "BattleResultUI";
};
