/*
 * Sends copies of a model widget across a panel from right to left, each at the height of one
 * lane. No list of lines is kept: the lines of a lane are the children of the panel whose y equals
 * its placeOf, so counting and choosing lanes reads back the positions that send has set. A line
 * removes itself at the end of its way.
 */
#include "ui/common/Lanes.h"

#include <algorithm>

#include "engine/core/Random.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "util/RichTextUtil.h"

namespace action = engine::action;

void Lanes::send(const engine::Widget& model, const std::vector<RichElement>& words, const Crossing& way) {
  const auto line = engine::copyOf(model);
  auto& text = engine::get<engine::Text>(*line, "txt");
  RichTextUtil::show(text, words);
  constexpr float kMargin = 24;
  line->setContentWidth(text.getPositionX() + text.getContentWidth() + kMargin);
  const int lane = way.lane ? *way.lane : chooseLane();
  line->setPosition({panel_.getContentWidth() + way.before, placeOf(lane)});
  panel_.addChild(line);
  const float end = -line->getContentWidth() - way.after;
  // With a speed, the time follows from the way: a panel of 600, a line of 200, before 0 and after
  // 640 make 600 + 840 = 1440 points, so 12 seconds at 120. Without one, wider lines go faster, as
  // they cover more in the same time.
  const double seconds = way.speed > 0 ? (line->getPositionX() - end) / way.speed : way.seconds;
  line->runSeq({action::moveTo(seconds, {end, placeOf(lane)}), action::removeSelf()});
}

std::optional<int> Lanes::findQuietLane() const {
  const auto linesIn = [this](int lane) {
    return std::ranges::count(panel_.getChildren(), placeOf(lane),
                              [](const engine::NodePtr& line) { return line->getPositionY(); });
  };
  int quietest = 0;
  for (int lane = 1; lane < countLanes(); ++lane) {
    if (linesIn(lane) < linesIn(quietest)) quietest = lane;
  }
  // Ties go to the upper lane. If the quietest is still busy, no other is tried.
  return isFree(quietest) ? std::optional(quietest) : std::nullopt;
}

int Lanes::countLanes() const { return std::max(static_cast<int>(panel_.getContentHeight() / height_), 1); }

int Lanes::chooseLane() const {
  std::vector<int> free;
  const int count = countLanes();
  for (int lane = 0; lane < count; ++lane) {
    if (isFree(lane)) free.push_back(lane);
  }
  // With every lane busy, a line may run into the one before it.
  if (free.empty()) return static_cast<int>(engine::randomSource().whole(0, count - 1));
  return free[static_cast<std::size_t>(engine::randomSource().whole(0, static_cast<int>(free.size()) - 1))];
}

bool Lanes::isFree(int lane) const {
  return std::ranges::none_of(panel_.getChildren(), [this, lane](const engine::NodePtr& line) {
    return line->getPositionY() == placeOf(lane) &&
           line->getPositionX() + line->getContentWidth() > panel_.getContentWidth();
  });
}

// The middle of the lane, from the top: a height of 100 with lanes of 30 gives 85, 55 and 25.
// Lines are found by exact equality with this, so the panel must keep its height while they cross.
float Lanes::placeOf(int lane) const {
  return panel_.getContentHeight() - height_ * (static_cast<float>(lane) + 0.5F);
}
