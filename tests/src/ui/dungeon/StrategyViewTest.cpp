/*
 * Opens the strategy screen for one hard stage and works through its two boards, the recorded
 * battles and the comments. Taps go through the widgets, while results are read from the screen,
 * the open views and the forum store. Both tests depend on short stretches of play, because views
 * open and answers arrive only as game time passes.
 */
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "plateform/battle/models/BattleCom.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/CommType.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/forum/ForumCom.h"
#include "util/component/CellWindow.h"

namespace {

using engine::get;
using engine::Value;
using engine::Widget;

constexpr const char* kScreen = "StrategyView";
constexpr int kStage = 200003;

class StrategyViewTest : public PlayTest, public OnScreen {
 protected:
  StrategyViewTest() {
    Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
    play();
    Game->dungeonCom->openStrategyView(DungeonCom::HardDup, kStage);
    play(0.3);
  }

  // The list shows its rows through a CellWindow, so they are asked of that and not of the scroll
  // view's children.
  static std::vector<Widget*> rows(const char* list) {
    return CellWindow::of(find<engine::ScrollView>(kScreen, list))->getItems();
  }
  static std::vector<Widget*> comments() { return rows("panMain/panComments/panBoard/scv"); }
  static engine::TextField& field() {
    return find<engine::TextField>(kScreen, "panMain/panComments/panBoard/panInput/tf");
  }
  void showComments() {
    // The comments are behind the last tab, so a tab added after it would break this helper.
    tap(*get<Widget>(find<Widget>(kScreen, "panMain"), "panTabs").getChildren().back()->shared_from_this());
    play(0.3);
  }
  // Children come as plain nodes; the cast throws if one is not a widget. Declaring this overload
  // hides those of OnScreen, hence the using line after it.
  void tap(engine::Node& node) { OnScreen::tap(dynamic_cast<Widget&>(node)); }
  using OnScreen::tap;
};

TEST_F(StrategyViewTest, BattlesOfOthersCanBeStudiedAndWatched) {
  const auto records = rows("panMain/panRecords/scv");
  ASSERT_FALSE(records.empty());
  tap(get<Widget>(*records.front(), "btnLineup"));
  play();
  ASSERT_TRUE(isOpen("StrategyPreview"));
  Game->dungeonCom->closeView("StrategyPreview");
  tap(get<Widget>(*records.front(), "btnReplay"));
  play(0.3);
  EXPECT_FALSE(isOpen(kScreen));
  // Watching a replay closes the screen, and leaving the battle must bring it back.
  Game->battleCom->exitBat();
  play(0.3);
  EXPECT_TRUE(isOpen(kScreen));
}

TEST_F(StrategyViewTest, WordsStayUntilTheyAreAccepted) {
  showComments();
  const std::size_t before = Game->forumCom->getDB().getCommentLst().size();
  const auto send = [this] {
    tap(kScreen, "panMain/panComments/panBoard/panInput/btnSend");
    play(0.3);
  };
  // A draft has to survive both somebody else's comment arriving and a refusal of its own; only an
  // accepted one empties the field.
  field().setString("先打后排。[003]");
  server_.player().push(
      12103, Value::record({{"del_id", 0}, {"content", Value::record({{"id", 999}, {"content", "抢先"}})}}));
  play(0.3);
  EXPECT_EQ(field().getString(), "先打后排。[003]");
  server_->behaviours = {{12102, {.error = 1}}};
  send();
  EXPECT_EQ(field().getString(), "先打后排。[003]");
  server_->behaviours.clear();
  send();
  EXPECT_EQ(field().getString(), "");
  // Two more than at the start: the one pushed by the server and the one accepted on the second
  // attempt. The refused one adds nothing.
  EXPECT_EQ(Game->forumCom->getDB().getCommentLst().size(), before + 2);
}

}  // namespace
