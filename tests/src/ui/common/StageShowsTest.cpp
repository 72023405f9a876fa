/*
 * Puts layouts into a scene of its own and plays the short shows that run on them: lines crossing
 * the battle screen, a box that gives out rewards and a speaking bubble. Each test loads a layout
 * with show(), starts the show, moves time forward with play() and looks at the widgets at chosen
 * moments. All of them end by checking that the show has cleared itself away.
 */
#include <set>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "support/PlayTest.h"
#include "types/Tools.h"
#include "ui/common/BoxShow.h"
#include "ui/common/BubbleComp.h"
#include "ui/common/Lanes.h"
#include "util/RichMessage.h"

namespace {

using engine::get;
using engine::Widget;

/// What scenes show in passing.
class StageShowsTest : public PlayTest {
 protected:
  // Members are built before the constructor's body runs, so scene_ already exists here.
  StageShowsTest() { engine::director().replaceScene(scene_); }
  std::shared_ptr<Widget> show(const std::string& layout) {
    auto panel = engine::layouts().load(layout);
    scene_->addChild(panel);
    return panel;
  }

  std::shared_ptr<engine::Scene> scene_ = std::make_shared<engine::Scene>();
};

TEST_F(StageShowsTest, LinesThatCrossTogetherTakeLanesOfTheirOwn) {
  const auto battle = show("ui/battle/battle_main.csb");
  Widget& panel = get<Widget>(*battle, "Panel_forclip/Panel_middle/Panel_comment");
  Lanes lanes(panel, 60);
  for (int i = 0; i < 3; ++i)
    lanes.send(get<Widget>(*battle, "Panel_forclip/templates/temp_comment"),
               {{.content = "山门今日开宴，诸位同饮"}});
  // The lines are sent with no time in between and would overlap in a shared lane; three different
  // heights mean three lanes.
  std::set<float> places;
  for (const auto& line : panel.getChildren()) places.insert(line->getPositionY());
  EXPECT_EQ(places.size(), 3);
  play(21);
  EXPECT_TRUE(panel.getChildren().empty());
}

TEST_F(StageShowsTest, ABoxOpensAndItsRewardsFlyOut) {
  const auto stage = show("ui/common/boxShow.csb");
  const Widget& rewards = get<Widget>(*stage, "panRewards");
  int closed = 0;
  int taken = 0;
  playBoxShow(*stage, {.rewards = {tools(10001, 2), tools(10002, 1)},
                       .from = engine::Vec2{20, 20},
                       .onClosed = {this, [&closed] { ++closed; }},
                       .onTaken = {this, [&taken] { ++taken; }}});
  play(0.4);
  EXPECT_TRUE(rewards.getChildren().empty()) << "the box is on its way";
  play(0.2 + 1.2 + 0.6);
  ASSERT_EQ(rewards.getChildren().size(), 2);
  // The rewards divide the width evenly: two of them leave three gaps, so the second stands at two
  // thirds.
  EXPECT_NEAR(rewards.getChildren()[1]->getPositionX(), 2 * rewards.getContentWidth() / 3, 1);
  // The rewards have only been laid out; onTaken waits until they have flown off.
  EXPECT_EQ(taken, 0);
  play(3);
  EXPECT_TRUE(rewards.getChildren().empty());
  EXPECT_EQ(taken, 1);
  EXPECT_EQ(closed, 1);
}

TEST_F(StageShowsTest, ABubbleSpeaksInColoursToo) {
  const auto panel = show("ui/common/bubble.csb");
  auto& bubble = panel->attach<BubbleComp>(200.0F);
  const auto& text = get<engine::Text>(*panel, "board/txt");
  bubble.speak(RichMessage{.content = "且慢[012]", .richtext_type = E_CONTENT_TYPE::TRAVEL_EVENT_DIALOG});
  EXPECT_NE(text.getChildByName("__richPiece"), nullptr) << "the emoji";
  EXPECT_LT(text.getContentWidth(), 200);
  bubble.speak("走吧");
  // The pieces of the former message must go when plain words follow, or the emoji would stay
  // among them.
  EXPECT_EQ(text.getChildByName("__richPiece"), nullptr);
  EXPECT_EQ(text.getString(), "走吧");
  play(4);
  EXPECT_FALSE(panel->isVisible());
}

}  // namespace
