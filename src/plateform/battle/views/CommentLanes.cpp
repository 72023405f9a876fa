/*
 * Asks for comments one at a time and sends them over the lanes. The number of free lanes steers
 * this: asking takes one, and half a crossing after a comment was sent it is given back, then
 * taken again at once if the barrage is still open.
 */
#include "plateform/battle/views/CommentLanes.h"

#include <algorithm>

#include "GameClass.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/views/BattleView.h"

namespace action = engine::action;
using engine::Widget;

namespace {

constexpr int kLanes = 3;
constexpr float kLaneHeight = 60;

}  // namespace

CommentLanes::CommentLanes(BattleView& view)
    : view_(view),
      panel_(engine::get<Widget>(view.getRoot(), "Panel_forclip/Panel_middle/Panel_comment")),
      lanes_(panel_, kLaneHeight),
      free_(kLanes) {}

// --- asking for them ---

void CommentLanes::startBarrage(double delay) {
  // Taken now and not after the delay, so a second resumeComment() during the wait finds a lane in
  // use and starts no second barrage.
  --free_;
  const engine::Callback next{this, [this] {
                                free_ = std::max(free_ - 1, 0);
                                askForNext();
                              }};
  panel_.runSeq({action::delay(delay), action::call({this, [this] { askForNext(); }}), action::delay(1),
                 action::call(next), action::delay(1), action::call(next)});
}

void CommentLanes::askForNext() { Game->battleCom->queryNextCommentDetail(); }

void CommentLanes::resumeComment() {
  panel_.setVisible(true);
  panel_.setPaused(false);
  // Before the panels stand the first question waits 3 + 1 seconds, afterwards only 1.
  if (free_ == kLanes) startBarrage(untilFirst_ + 1);
}

void CommentLanes::pauseComment() {
  panel_.setVisible(false);
  panel_.setPaused(true);
}

void CommentLanes::removeAllComment() {
  panel_.stopAllActions();
  panel_.removeAllChildren();
}

// --- showing them ---

void CommentLanes::addComment(const std::vector<RichElement>& comment, bool isSystem) {
  constexpr double kCrossing = 10;  // real seconds, and half of them until the next one
  constexpr float kBeside = 50;
  // A notice takes lane 0, and the comments after it lanes 1, 2 and 0 again.
  if (isSystem) shown_ = 0;
  // Durations are stretched by the battle's speed: at double speed a crossing of 20 seconds passes
  // in 10 real ones.
  const double speed = std::max(BattleRules::getCurrentSpeed(), 1.0);
  const char* const model = isSystem ? "temp_notice" : "temp_comment";
  lanes_.send(engine::get<Widget>(view_.getRoot(), std::string("Panel_forclip/templates/") + model), comment,
              {.seconds = kCrossing * speed, .before = kBeside, .after = kBeside, .lane = shown_++ % kLanes});

  const auto follow = [this] {
    free_ = std::min(free_ + 1, kLanes);
    if (!Game->battleCom->getComments().getIsOpenBarrage()) return;
    free_ = std::max(free_ - 1, 0);
    askForNext();
  };
  panel_.doSthDelay({this, follow}, kCrossing / 2 * speed);
}
