/*
 * Chooses things from a bag by group or one at a time and checks the chosen ids. The grid asks for
 * the things through a callback instead of keeping them, so changes to bag_ show in the next
 * answer. Choosing runs from start to stop, and showBox brings a cell's box in line with the state
 * at that moment.
 */
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Text.h"
#include "support/UiTest.h"
#include "ui/common/PickGrid.h"

namespace {

using engine::CheckBox;
using engine::get;
using engine::Widget;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

/// A bag with five things of two groups, of which the last is in use.
class PickGridTest : public UiTest {
 protected:
  void begin(const std::set<int>& groups) {
    const auto list = [this] { return bag_; };
    picks_ = &PickGrid::decorate(
        get<Widget>(*page_, "panDecomposeSel"),
        {.things = {this, list}, .groups = groups, .onChange = {this, [this] { ++changes_; }}});
  }
  CheckBox& showBox(const Pickable& thing) {
    picks_->showBox(*cell_, thing);
    return get<CheckBox>(*cell_, "cbSelected");
  }
  /// As a tap does it.
  void toggle(CheckBox& box) {
    // The page and the copied cell are outside the scene until now, and a tap can't reach them
    // there.
    game_.enterScene().addChild(page_);
    page_->addChild(cell_);
    tap(box);
  }

  // Ids 1, 2 and 5 are of group 1, ids 3 and 4 of group 2; the false marks 5 as not free.
  std::vector<Pickable> bag_{{1, 1}, {2, 1}, {3, 2}, {4, 2}, {5, 1, false}};
  std::shared_ptr<Widget> page_ = engine::layouts().load("ui/equip/EquipToolUI.csb");
  std::shared_ptr<Widget> cell_ = engine::copyOf(get<Widget>(*page_, "panMain/panItem/panShow"));
  PickGrid* picks_ = nullptr;
  int changes_ = 0;
};

TEST_F(PickGridTest, GroupsTickAllThatIsFree) {
  begin({1});
  // Before start nothing can be chosen, so even a free thing shows no box.
  EXPECT_FALSE(showBox(bag_[0]).isVisible());
  picks_->start();
  EXPECT_THAT(picks_->getChosen(), ElementsAre(1, 2));
  EXPECT_TRUE(showBox(bag_[0]).isSelected());
  EXPECT_FALSE(showBox(bag_[4]).isVisible());
  // The label counts the whole group, including thing 5, which can't be ticked.
  EXPECT_EQ(get<engine::Text>(*page_, "panDecomposeSel/sel1/tx").getString(), "x3");

  toggle(get<CheckBox>(*page_, "panDecomposeSel/sel2/cb"));
  // The tap on the group's box is reported once although it adds two things, and start itself
  // isn't reported.
  EXPECT_EQ(changes_, 1);
  EXPECT_THAT(picks_->getChosen(), ElementsAre(1, 2, 3, 4));
  bag_.erase(bag_.begin());
  EXPECT_THAT(picks_->getChosen(), ElementsAre(2, 3, 4)) << "one has gone";
  picks_->stop();
  EXPECT_THAT(picks_->getChosen(), IsEmpty());
  picks_->start();
  // Thing 2 is what remains of group 1. The tick on group 2 was made by hand and doesn't outlast
  // stop.
  EXPECT_THAT(picks_->getChosen(), ElementsAre(2)) << "the usual groups again";
}

TEST_F(PickGridTest, NoMoreThanTheLimitCanBeChosen) {
  begin({1, 2});
  // Ids given to start take the place of the usual groups, so 3 alone is chosen although both
  // groups were set in begin.
  picks_->start(std::set<std::int64_t>{3}, 2);
  EXPECT_THAT(picks_->getChosen(), ElementsAre(3));
  toggle(showBox(bag_[0]));
  EXPECT_TRUE(picks_->isFull());
  // Two are chosen, 3 and 1, which meets the limit. Boxes have to be shown again to take on the
  // new state.
  EXPECT_FALSE(showBox(bag_[1]).isEnabled());
  EXPECT_TRUE(showBox(bag_[2]).isEnabled()) << "what is chosen can be given back";
}

}  // namespace
