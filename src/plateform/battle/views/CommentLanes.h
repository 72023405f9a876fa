#pragma once

#include <vector>

#include "engine/core/Handler.h"
#include "ui/common/Lanes.h"
#include "util/RichMessage.h"

class BattleView;
namespace engine {
class Widget;
}

/// Comments that pass over the battle in three lanes. Each asks for the next one.
class CommentLanes : public engine::Object {
 public:
  explicit CommentLanes(BattleView& view);

  /// The panels stand: nothing more to wait for.
  void onPanelsShown() { untilFirst_ = 0; }
  void addComment(const std::vector<RichElement>& comment, bool isSystem);
  void pauseComment();
  void resumeComment();
  void removeAllComment();

 private:
  void startBarrage(double delay);
  void askForNext();

  BattleView& view_;
  engine::Widget& panel_;  // what comes later belongs to it, and rests while it is paused
  Lanes lanes_;
  int free_;
  int shown_ = 0;  // since the stage spoke
  double untilFirst_ = 3;
};
