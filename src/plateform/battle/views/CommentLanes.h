#pragma once

#include <vector>

#include "engine/core/Handler.h"
#include "util/RichMessage.h"

class BattleView;

/// Comments that pass over the battle in three lanes. Each asks for the next one.
class CommentLanes : public engine::Object {
 public:
  explicit CommentLanes(BattleView& view) : view_(view) {}

  void addComment(const std::vector<RichElement>& comment, bool isSystem);
  void pauseComment();
  void resumeComment();
  void removeAllComment();

 private:
  BattleView& view_;
};
