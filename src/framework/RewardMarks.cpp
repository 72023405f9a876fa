/*
 * Puts tappable marks on a loading bar and chooses the answer to a tap by how far the bar is
 * filled. The part is attached to the bar and keeps the two functions and the template. The marks
 * become children of the bar, and only weak pointers to them stay here.
 */
#include "framework/RewardMarks.h"

#include "engine/widgets/LoadingBar.h"
#include "framework/LayoutBinding.h"
#include "ui/common/Clicks.h"

RewardMarks& RewardMarks::decorate(engine::LoadingBar& bar, std::shared_ptr<engine::Widget> tmplt,
                                   MarkFunction reached, MarkFunction notReached) {
  return bar.attach<RewardMarks>(std::move(tmplt), std::move(reached), std::move(notReached));
}

RewardMarks::RewardMarks(engine::Node& bar, std::shared_ptr<engine::Widget> tmplt, MarkFunction reached,
                         MarkFunction notReached)
    : bar_(dynamic_cast<engine::LoadingBar&>(bar)),
      template_(std::move(tmplt)),
      reached_(std::move(reached)),
      notReached_(std::move(notReached)) {}

engine::Widget* RewardMarks::addRewardItem(float ratio, std::shared_ptr<engine::Widget> mark) {
  if (!mark && template_) mark = cloneAndBind(*template_);
  if (!mark) return nullptr;
  engine::Widget* added = mark.get();
  bar_.addChild(mark);
  // The ratio runs from 0 to 1: on a bar 400 wide, 0.25 puts the mark at 100.
  added->setPosition({bar_.getContentWidth() * ratio, bar_.getContentHeight()});
  bindClickFunc(*added, {this, [this, added, ratio] { onRewardClicked(*added, ratio); }});
  marks_.emplace_back(added);
  return added;
}

// Compared at the time of the tap, so a mark changes its answer as the bar fills. The percent is
// brought to the scale of the ratio: 50 percent reaches a mark at 0.5.
void RewardMarks::onRewardClicked(engine::Widget& mark, float ratio) const {
  (bar_.getPercent() / 100 >= ratio ? reached_ : notReached_)(mark);
}

void RewardMarks::removeAllRewards() {
  for (const auto& mark : marks_) {
    // A mark may have gone before by other ways, which leaves its weak pointer empty.
    if (mark) mark->removeSelf();
  }
  marks_.clear();
}
