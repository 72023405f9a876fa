/*
 * Fills three blocks from one story row, slides them into place together and ends the step after
 * three seconds or by a tap. `slideIn` notes where each block belongs, and `onTap` uses these
 * notes to put them there at once while they still move; a tap after that ends the step. The row
 * is read only in the constructor, so the view keeps no hold on it.
 */
#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/StoryConfig.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/guide/story/StoryStage.h"
#include "ui/guide/story/StoryStep.h"
#include "util/common_util/Text.h"

using engine::Vec2;
using engine::Widget;

namespace {

/// Introduces a companion: name, description and figure slide in from three sides.
class RoleShow : public StoryStep {
 public:
  explicit RoleShow(const StoryConfigRow& step);

 protected:
  void onTouchEnded(const engine::Touch&) override { endStep(); }

 private:
  // The place is kept apart because a sliding widget's own position is no longer the one where it
  // should rest.
  struct Block {
    std::shared_ptr<Widget> widget;
    Vec2 place;
  };
  void showName(int companion);
  void slideIn(std::shared_ptr<Widget> widget, Vec2 from);
  void onTap();

  std::shared_ptr<Widget> name_;
  std::shared_ptr<Widget> desc_;
  std::shared_ptr<Widget> img_;
  std::shared_ptr<Widget> tmplt_;
  std::vector<Block> blocks_;
};

RoleShow::RoleShow(const StoryConfigRow& step) : StoryStep("RoleShow") {
  constexpr double kShown = 3;
  constexpr float kAway = 400;
  loadFullCsb("ui/story/RoleShow.csb");
  setViewType(ViewType::partScr);
  bindWidgetList(*root_, {
                             {"panel", {this, [this] { onTap(); }}},
                             {"panel/stage/name", name_},
                             {"panel/stage/desc", desc_},
                             {"panel/stage/img", img_},
                             {"panel/stage/tmplt", tmplt_},
                         });
  // The first role wins; the second counts only if the first is 0. Name and figure both come from
  // this one number.
  const auto companion = static_cast<int>(step.role_1_res != 0 ? step.role_1_res : step.role_2_res);
  showName(companion);
  write(*desc_, {{"txtContent", step.content}});
  addStageFigure(*img_, companion);
  slideIn(name_, {-kAway, 0});
  slideIn(desc_, {0, -kAway});
  slideIn(img_, {kAway, 0});
  doSthDelay({this, [this] { endStep(); }}, kShown);
}

/// Each character with its syllable, from top to bottom.
void RoleShow::showName(int companion) {
  constexpr float kGap = 10;
  const auto characters = common_util::stringSplitToTable(BaseAttendantConfig.name(companion));
  const auto syllables = common_util::split_string(BaseAttendantConfig.pinyin(companion), " ");
  float y = name_->getContentHeight();
  // Stops at the shorter list: three characters with two syllables give two entries. The anchor is
  // at the bottom left, so `y` drops by the entry's height before placing and by the gap after it:
  // with a block 300 high and entries of 60, they stand at 240 and 170.
  for (std::size_t i = 0; i < std::min(characters.size(), syllables.size()); ++i) {
    const auto entry = engine::copyOf(*tmplt_);
    write(*entry, {{"txt1", characters[i]}, {"txt2", syllables[i]}});
    y -= entry->getContentHeight();
    entry->setAnchorPoint({0, 0});
    entry->setPosition({0, y});
    y -= kGap;
    name_->addChild(entry);
  }
}

void RoleShow::slideIn(std::shared_ptr<Widget> widget, Vec2 from) {
  constexpr double kSlide = 0.5;
  // Read before the shift, as it is the goal of the movement: a name block at x = 120 starts at
  // -280 and returns to 120.
  const Vec2 place = widget->getPosition();
  widget->setPosition(place + from);
  widget->runAction(engine::action::moveTo(kSlide, place));
  blocks_.push_back({std::move(widget), place});
}

/// The first tap only hurries them.
void RoleShow::onTap() {
  // The name speaks for all three blocks, since they start together and take the same half second.
  // Once stopped it no longer acts, so the next tap ends the step.
  if (!name_->isActing()) return endStep();
  for (const Block& block : blocks_) {
    block.widget->stopAllActions();
    block.widget->setPosition(block.place);
  }
}

}  // namespace

static const ScreenEntry roleShowEntry("ui.guide.story.RoleShow", "RoleShow",
                                       [] { Game->storyCom->openRoleShow(*StoryConfig.find(100217)); });

void StoryExecutor::openRoleShow(const StoryConfigRow& step) {
  std::make_shared<RoleShow>(step)->addToScene(UIZorder::PopWin);
}
