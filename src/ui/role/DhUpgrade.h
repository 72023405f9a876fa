#pragma once

#include "engine/core/Object.h"
#include "util/Hold.h"

namespace engine {
class Node;
class Widget;
}  // namespace engine
class DhBoard;

/// Lets the player rise in rank, with its show on the board: pearls fly, the server is asked, the new rank is
/// presented, and what it has brought is told. Refused or unanswered, all is as before; a late answer is
/// presented all the same.
class DhUpgrade : public engine::Object {
 public:
  /// The show ends with the screen.
  DhUpgrade(engine::Node& screen, DhBoard& board, engine::Widget& button)
      : screen_(screen), board_(board), button_(button) {}

  /// The player has tapped on the button.
  void start();
  /// Presents the new rank once it has come. Until then, and when he isn't rising, it answers false.
  bool takeResult();
  /// The presentation has closed.
  void tellGains(int before);
  /// Toasts show again.
  void releaseMessages() { messages_.release(); }

 private:
  void begin(int rank);
  void giveUp();
  void unlock();
  void present(int before);

  engine::Node& screen_;
  DhBoard& board_;
  engine::Widget& button_;
  Hold messages_;
  bool isBusy_ = false;
  int risesFrom_ = 0;
  bool isPresenting_ = false;
};
