/*
 * Tests what the battle screen shows and how its buttons answer. open holds the battle before its
 * first round, so the tests can feed bars, states and numbers by hand without a hit of the battle
 * itself getting in between. The animations are then played for exact times, and the widgets are
 * read in the middle of them and at their end.
 */
#include <set>

#include "engine/scene/Director.h"
#include "engine/text/Label.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Text.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/views/BattleActor.h"
#include "plateform/battle/views/BattleBars.h"
#include "plateform/battle/views/BattleEffc.h"
#include "plateform/battle/views/BattleFigures.h"
#include "plateform/battle/views/BattleView.h"
#include "plateform/battle/views/HurtNumbers.h"
#include "server/Player.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "support/SampleBattle.h"
#include "types/CommType.h"
#include "ui/dungeon/DungeonCom.h"

namespace {

using engine::Value;

constexpr int kOldBattle = 17000;
constexpr int kNewBattle = 17001;
constexpr int kComment = 12105;
constexpr int kFirstStage = 1;
constexpr const char* kSpeed = "Panel_forclip/Panel_menu/btn_01";
constexpr const char* kSkip = "Panel_forclip/Panel_menu/btn_02";
constexpr const char* kComments = "Panel_forclip/Panel_menu/btn_03";

/// A battle that is held before its first round, with all its buttons.
class BattleViewTest : public PlayTest, public OnScreen {
 protected:
  /// The player is at the beginning of his way.
  BattleViewTest() {
    Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
    play(2);
    Game->dungeonCom->clear();
  }

  void open(int command) {
    // The hold must be set before the report arrives, or the first round would begin while the
    // screen opens.
    Game->battleCom->outerPauseBat(true);
    const Value report = sampleBattle({{"scene_id", kFirstStage}});
    server_.player().push(command, Value::record({{"code", 0}, {"battle", Value::list({report})}}));
    for (int i = 0; i < 200 && !isOpen("BattleView"); ++i) play(0.1);
    play(6);
    // Shown by hand, since the held battle doesn't get any further on its own.
    view().setPanelMenuVisible(true);
  }
  void tapOn(const char* button) {
    tap("BattleView", button);
    play();
  }
  static BattleView& view() { return *Game->battleCom->getBattleView(); }
  // Puts the label next to the real time scale, cut to three characters: 1.2 is written as
  // "1.200000" and gives "x1 1.2". That way a label which changes without the speed is noticed.
  static std::string getSpeed() {
    const auto& label = find<engine::Text>("BattleView", "Panel_forclip/Panel_menu/btn_01/icon/txt");
    return label.getString() + " " + std::to_string(engine::director().getTimeScale()).substr(0, 3);
  }
};

TEST_F(BattleViewTest, TapsChangeTheSpeedAsFarAsThePlayerMay) {
  open(kOldBattle);
  // An old battle opens at double speed, and the taps go round from there: x2, x3, x1 and x2
  // again.
  for (const char* speed : {"x2 2.0", "x3 3.0", "x1 1.2", "x2 2.0"}) {
    EXPECT_EQ(getSpeed(), speed);
    tapOn(kSpeed);
  }
  // The new battle opens at x1 whatever the old one was left at, and a tap is refused at the
  // beginning of the player's way.
  open(kNewBattle);
  EXPECT_EQ(getSpeed(), "x1 1.2");
  tapOn(kSpeed);
  EXPECT_EQ(getSpeed(), "x1 1.2");
}

TEST_F(BattleViewTest, ATapSkipsOnlyWhatMayBeSkipped) {
  open(kNewBattle);
  tapOn(kSkip);
  EXPECT_FALSE(isOpen("BattleResultUI"));
  // The first stage can be skipped after 99 seconds, so the same tap that failed above now works.
  play(99);
  tapOn(kSkip);
  EXPECT_TRUE(isOpen("BattleResultUI"));
}

TEST_F(BattleViewTest, CommentsAskForEachOtherUntilTheyAreSwitchedOff) {
  open(kOldBattle);
  play(3);
  auto& lanes = find<engine::Widget>("BattleView", "Panel_forclip/Panel_middle/Panel_comment");
  EXPECT_GE(lanes.getChildren().size(), 3);
  EXPECT_GE(server_.requests(kComment).size(), 2);
  tapOn(kComments);
  EXPECT_FALSE(lanes.isVisible());
  // Counted after switching off, so that any request during the next 8 seconds would show.
  const std::size_t asked = server_.requests(kComment).size();
  play(8);
  EXPECT_EQ(server_.requests(kComment).size(), asked);
  tapOn(kComments);
  EXPECT_TRUE(lanes.isVisible());
  play(8);
  EXPECT_GT(server_.requests(kComment).size(), asked);

  tapOn(kSkip);
  ASSERT_TRUE(isOpen("BattleResultUI"));
  // An answer that was still on its way when the battle ended; it may not put anything on the
  // lanes.
  const Value late = Value::record({{"id", 1}, {"nick", "道友"}, {"dh", 1}, {"content", "来晚了"}});
  server_.player().push(kComment, Value::record({{"code", 0}, {"content", Value::list({late})}}));
  play(0.5);
  EXPECT_TRUE(lanes.getChildren().empty()) << "the battle is over";
}

TEST_F(BattleViewTest, ALossStaysVisibleForAMoment) {
  constexpr double kFrame = 0.05;
  open(kNewBattle);
  const BattleBars& bars = view().getSide(SideEnum::ME).getBars();
  const auto playFrames = [this](int frames) {
    // Small steps let the animations move on frame by frame, as they do on a screen.
    for (int i = 0; i < frames; ++i) play(kFrame);
  };
  view().getBatEffcNode().playHPBackEffc(SideEnum::ME, 100, 40);
  // 9 frames are 0.45 seconds and the front bar is still falling; the tenth makes 0.5 and it
  // arrives at 40. The bar behind has hardly moved by then and gets there within 17 more.
  playFrames(9);
  EXPECT_GT(bars.getHP().getPercent(), 40);
  playFrames(1);
  EXPECT_EQ(bars.getHP().getPercent(), 40);
  EXPECT_GT(bars.getHPBack().getPercent(), 90);
  playFrames(17);
  EXPECT_EQ(bars.getHPBack().getPercent(), 40);
  view().getBatEffcNode().playHPBackEffc(SideEnum::ME, 40, 70);
  // A gain works the other way round: the bar behind jumps to 70 at once and the front one needs
  // its ten frames to follow.
  EXPECT_EQ(bars.getHPBack().getPercent(), 70);
  EXPECT_EQ(bars.getHP().getPercent(), 40);
  playFrames(10);
  EXPECT_EQ(bars.getHP().getPercent(), 70);
}

/// So they hide nobody's panel, and go along when he steps aside.
TEST_F(BattleViewTest, AStateShowsWhereTheLeadersStand) {
  constexpr int kBarrier = 13;
  open(kNewBattle);
  for (const SideEnum::Type side : AllSidesTab) {
    view().playBuffs({{.buff_tid = kBarrier, .buff_part = side, .op = BuffOp::Add}});
    const BattleActor& leader = *view().getFigures().getShowPlayer(side);
    const engine::Node* const effect = leader.getChildByName("b2010");
    ASSERT_TRUE(effect);
    const engine::Size size = leader.getContentSize();
    // Centred within the leader and attached as his child, so it moves whenever he does.
    EXPECT_EQ(effect->getPosition(), engine::Vec2(size.width / 2, size.height / 2));
    view().playBuffs({{.buff_tid = kBarrier, .buff_part = side, .op = BuffOp::Remove}});
    EXPECT_FALSE(leader.getChildByName("b2010"));
  }
}

/// The hits of one skill land at the same place, one soon after the other.
TEST_F(BattleViewTest, NumbersStandAboveEachOther) {
  open(kNewBattle);
  const BattleSide& enemy = view().getSide(SideEnum::ENEMY);
  const BattleDamage hit{.damage_part = SideEnum::ENEMY, .damage = 7};
  for (int i = 0; i < 2; ++i) {
    // Both hits name the same point, so any distance between them comes from the numbers' own
    // layout.
    enemy.getNumbers().hpEffect(hit, engine::Vec2{100, 50});
    play();
  }
  std::vector<float> heights;
  for (const auto& number : enemy.numbersArea.getChildren()) {
    // Hidden children don't count, as only two numbers may be seen.
    if (number->isVisible()) heights.push_back(number->getPositionY());
  }
  ASSERT_EQ(heights.size(), 2);
  EXPECT_GE(std::abs(heights[0] - heights[1]), 50);
}

TEST_F(BattleViewTest, NumbersKeepClearOfTheWordsAboveOthers) {
  constexpr float kHalfALine = 25;
  open(kNewBattle);
  const BattleSide& enemy = view().getSide(SideEnum::ENEMY);
  for (const auto result :
       {DamageResult::CRIT, DamageResult::BLOCK, DamageResult::CRIT_BLOCK, DamageResult::DODGE}) {
    SCOPED_TRACE(result);
    for (int i = 0; i < 2; ++i) {
      enemy.getNumbers().hpEffect({.damage_part = SideEnum::ENEMY, .damage = 7, .damage_res = result},
                                  engine::Vec2{100, 0});
    }
    play(0.4);
    // The set sorts the heights and keeps equal ones once, so labels that cover each other exactly
    // make it too small for the check below.
    std::set<float> heights;
    enemy.numbersArea.traverseChildren([&](engine::Node& node) {
      if (node.isShow() && dynamic_cast<engine::Label*>(&node)) {
        // The middle of the label: its lower edge on the screen plus half its height.
        heights.insert(node.convertToWorld({}).y + node.getContentHeight() / 2);
      }
      return true;
    });
    ASSERT_GE(heights.size(), 4);
    // Compares neighbours from bottom to top: 100, 125 and 160 would pass, 100 and 120 would not.
    for (auto next = std::next(heights.begin()); next != heights.end(); ++next) {
      EXPECT_GE(*next - *std::prev(next), kHalfALine);
    }
    // Lets these numbers disappear before the next kind of hit is measured.
    play(2);
  }
}

}  // namespace
