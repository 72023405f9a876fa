#pragma once

#include <deque>
#include <string>
#include <vector>

#include "engine/core/Handler.h"

class MsgTip;

struct TipMessage {
  std::string content;
  double dur = 0.6;  // seconds before it fades; below 0 it stays
  float scale = 1;
  engine::Callback callback = {};  // the tip has gone
};

/// Tips that stand on each other above the middle of the screen, the oldest on top. There is room for three;
/// the others wait.
class TipStack : public engine::Object {
 public:
  void push(TipMessage message);
  void clear() { waiting_.clear(); }

  /// The tips call these when they enter and leave the scene.
  void add(MsgTip& tip);
  void remove(const MsgTip& tip);

 private:
  void showNext();
  void place();

  std::deque<TipMessage> waiting_;
  std::vector<MsgTip*> shown_;
};
