/*
 * Checks what BattleRules allows in a battle, skipping and higher speeds above all, and in which
 * order BattleComments hands out its comments. Both read the current report from a BattleDB, so no
 * screen is needed. fight sets the report first and then announces the battle, because the rules
 * are worked out from the stage in it. Permissions and stored speeds outlast single calls, and the
 * tests follow them from one battle to the next.
 */
#include "engine/scene/Director.h"
#include "plateform/battle/models/BattleComments.h"
#include "plateform/battle/models/BattleDB.h"
#include "plateform/battle/models/BattleRules.h"
#include "support/PlayTest.h"
#include "support/SampleBattle.h"
#include "ui/dungeon/DungeonCom.h"

namespace {

using engine::Value;

constexpr int kMainLine = 1;
constexpr int kElite = 100001;
constexpr int kHard = 200001;
constexpr int kDaily = 301001;
constexpr int kGhost = 400001;
constexpr int kTower = 420001;
constexpr int kNowhere = 999999;

class BattleRulesTest : public PlayTest {
 protected:
  /// The player is at the beginning of his way.
  BattleRulesTest() { Game->dungeonCom->clear(); }

  void fight(int scene, bool isQuick = false) {
    // The flag is the wrong way round for a reader: 0 means quick and 1 means not.
    battle_.setReport(sampleBattle({{"scene_id", scene}, {"use_quick_item", isQuick ? 0 : 1}}));
    rules_.onNewBattle();
  }
  BattleDB battle_;
  // Has to stay below battle_, since members are built in the order of their declaration and the
  // rules are given that object.
  BattleRules rules_{battle_};
};

TEST_F(BattleRulesTest, TheStageSaysHowMuchHasToBeWatched) {
  // The wait is independent of canSkip: kMainLine and kTower both refuse a skip, yet one has a
  // wait of 99 and the other of 0.
  struct Case {
    int scene;
    bool canSkip;
    double wait;
    bool canSkipWhenQuick;
    bool isFastWhenQuick;
  };
  for (const auto& [scene, canSkip, wait, canSkipWhenQuick, isFastWhenQuick] : std::vector<Case>{
           {kMainLine, false, 99, false, false},
           {kElite, false, 99, false, true},
           {kHard, false, 99, true, false},
           {kDaily, false, 0, true, false},
           {kGhost, false, 0, false, true},
           {kTower, false, 0, false, false},
           {kNowhere, true, 0, true, false},
       }) {
    SCOPED_TRACE(scene);
    fight(scene);
    EXPECT_EQ(rules_.checkCanTiaoguo(), canSkip);
    EXPECT_EQ(rules_.getSkipCoolDownTime(), wait);
    EXPECT_FALSE(rules_.getIsFastBat());
    // The same stage as a quick battle, where skipping and fast play are decided separately: kHard
    // may be skipped, kElite is only played fast.
    fight(scene, true);
    EXPECT_EQ(rules_.checkCanTiaoguo(), canSkipWhenQuick);
    EXPECT_EQ(rules_.getIsFastBat(), isFastWhenQuick);
  }
}

TEST_F(BattleRulesTest, AStoryLetsItsBattleBeSkipped) {
  // Given before the battle starts, so it has to survive onNewBattle. It also lasts through
  // onFinish for a replay, and the next battle ends it.
  rules_.outerAlwaysSkipBat(true);
  fight(kMainLine);
  EXPECT_TRUE(rules_.checkCanTiaoguo());
  rules_.onFinish();
  EXPECT_TRUE(rules_.checkCanTiaoguo());  // shown again
  fight(kMainLine);
  EXPECT_FALSE(rules_.checkCanTiaoguo());
}

TEST_F(BattleRulesTest, OldBattlesPlayAtAnySpeedThatIsntRemembered) {
  fight(kMainLine);
  EXPECT_FALSE(rules_.checkCanSpeedUp(BattleSpeed::SpeedThree));
  EXPECT_EQ(rules_.getStoredSpeed(), 0);
  rules_.storeSpeed(BattleSpeed::SpeedUp);
  EXPECT_EQ(rules_.getStoredSpeed(), BattleSpeed::SpeedUp);
  rules_.onStoredBattle();
  EXPECT_TRUE(rules_.checkCanSpeedUp(BattleSpeed::SpeedThree));
  // Triple speed leaves the stored SpeedUp alone, whereas SpeedOri below does replace it, even in
  // an old battle.
  rules_.storeSpeed(BattleSpeed::SpeedThree);
  EXPECT_EQ(rules_.getStoredSpeed(), BattleSpeed::SpeedUp);
  rules_.storeSpeed(BattleSpeed::SpeedOri);
  EXPECT_EQ(rules_.getStoredSpeed(), BattleSpeed::SpeedOri);
}

TEST_F(BattleRulesTest, TheRefusalOfTripleSpeedShowsEveryOtherTime) {
  fight(kMainLine);
  // The flag turns over with each refusal that asks for the tip, starting with a shown one.
  for (const bool isShown : {true, false, true}) {
    EXPECT_FALSE(rules_.checkCanSpeedUp(BattleSpeed::SpeedThree, true));
    EXPECT_EQ(rules_.getSpeedThreeTipShowed(), isShown);
  }
}

TEST_F(BattleRulesTest, SpeedsAreComparedAsHundredths) {
  for (const double speed : {BattleSpeed::SpeedSlow, BattleSpeed::SpeedOri, BattleSpeed::SpeedUp}) {
    engine::director().setTimeScale(speed);
    // An exact comparison, so getCurrentSpeed has to return the constant itself and not a scale
    // that is merely close to it.
    EXPECT_EQ(BattleRules::getCurrentSpeed(), speed);
  }
}

TEST_F(BattleRulesTest, TheStageSpeaksBeforeThePlayers) {
  BattleComments comments(battle_);
  std::vector<std::string> shown;
  // Joins the first two pieces of a comment, the name and the text, and puts "! " before those of
  // the system.
  const BattleComments::Show show{
      this, [&shown](const std::vector<RichElement>& comment, bool isSystem) {
        shown.push_back((isSystem ? "! " : "") + comment[0].content + comment[1].content);
      }};
  const Value detail = Value::list({Value::record({{"nick", "阿狸"}, {"dh", 1100}, {"content", "好看"}})});
  fight(kMainLine);
  comments.restart();
  comments.onRecvCommentShorts(Value::list({Value::record({{"id", 7}}), Value::record({{"id", 8}})}));
  // Nobody has asked for a comment's text yet, so this answer is dropped; the size of 1 below
  // counts only the stage's own words.
  comments.onRecvCommentDetail(detail, show);  // too early
  // A result of 0 means that there is nothing to request: here the stage's comment was shown
  // directly. Any other result is the id whose text has to be fetched, and onRecvCommentDetail
  // then shows it.
  EXPECT_EQ(comments.takeNext(show), 0);
  ASSERT_EQ(shown.size(), 1);
  EXPECT_TRUE(shown[0].starts_with("! 系统: "));
  EXPECT_EQ(comments.takeNext(show), 7);
  comments.onRecvCommentDetail(detail, show);
  EXPECT_EQ(shown.back(), "阿狸: 好看");
  EXPECT_EQ(comments.takeNext(show), 8);
  EXPECT_EQ(comments.takeNext(show), 0);

  fight(kNowhere);  // which has nothing to say
  comments.restart();
  // restart begins with the first id again, so the list received earlier is kept. With no words
  // from the stage, 7 comes at once.
  EXPECT_EQ(comments.takeNext(show), 7);
}

}  // namespace
