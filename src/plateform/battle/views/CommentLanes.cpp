#include "plateform/battle/views/CommentLanes.h"

#include <algorithm>

#include "GameClass.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/views/BattleView.h"
#include "util/RichTextUtil.h"

namespace action = engine::action;
using engine::Widget;

namespace {

constexpr int kLanes = 3;

}  // namespace

CommentLanes::CommentLanes(BattleView& view)
    : view_(view),
      lanes_(engine::get<Widget>(view.getRoot(), "Panel_forclip/Panel_comment")),
      free_(kLanes) {}

// --- asking for them ---

void CommentLanes::startBarrage(double delay) {
  --free_;
  const engine::Callback next{this, [this] {
                                free_ = std::max(free_ - 1, 0);
                                askForNext();
                              }};
  lanes_.runSeq({action::delay(delay), action::call({this, [this] { askForNext(); }}), action::delay(1),
                 action::call(next), action::delay(1), action::call(next)});
}

void CommentLanes::askForNext() { Game->battleCom->queryNextCommentDetail(); }

void CommentLanes::resumeComment() {
  lanes_.setVisible(true);
  lanes_.setPaused(false);
  if (free_ == kLanes) startBarrage(untilFirst_ + 1);
}

void CommentLanes::pauseComment() {
  lanes_.setVisible(false);
  lanes_.setPaused(true);
}

void CommentLanes::removeAllComment() {
  lanes_.stopAllActions();
  lanes_.removeAllChildren();
}

// --- showing them ---

void CommentLanes::addComment(const std::vector<RichElement>& comment, bool isSystem) {
  constexpr double kCrossing = 10;  // real seconds, and half of them until the next one
  constexpr float kLaneHeight = 60;
  constexpr float kBeside = 50;
  constexpr float kMargin = 24;
  constexpr float kIcon = 36;  // of what the stage says
  if (isSystem) shown_ = 0;
  const double speed = std::max(BattleRules::getCurrentSpeed(), 1.0);
  const int lane = shown_++ % kLanes;

  const auto line =
      engine::copyOf(engine::get<Widget>(view_.getRoot(), "Panel_forclip/templates/temp_comment"));
  auto& words = engine::get<engine::Text>(*line, "txt");
  RichTextUtil::show(words, comment);
  const float before = isSystem ? kMargin + kIcon : kMargin;
  engine::get<Widget>(*line, "img").setVisible(isSystem);
  words.setPositionX(before);
  line->setContentWidth(before + words.getContentWidth() + kMargin);
  const engine::Size room = lanes_.getContentSize();
  line->setPosition({room.width + kBeside, room.height - kLaneHeight * static_cast<float>(lane + 1)});
  lanes_.addChild(line);
  const float way = room.width + kBeside + 1.2F * line->getContentWidth();
  line->runSeq({action::moveBy(kCrossing * speed, {-way, 0}), action::removeSelf()});

  const auto follow = [this] {
    free_ = std::min(free_ + 1, kLanes);
    if (!Game->battleCom->getComments().getIsOpenBarrage()) return;
    free_ = std::max(free_ - 1, 0);
    askForNext();
  };
  lanes_.doSthDelay({this, follow}, kCrossing / 2 * speed);
}
