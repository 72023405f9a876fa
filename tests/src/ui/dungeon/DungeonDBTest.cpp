/*
 * Feeds a DungeonDB of its own with hand-made server records, so that no fight has to be played,
 * and checks what it derives from them. setData brings the whole state of the main road,
 * appendBeatId a single victory, and setHardDupList the hard stages. From these come the next
 * stage, the prices and what is open.
 */
#include "config/DungeonConfig.h"
#include "support/PlayTest.h"
#include "types/GlobalEvent.h"
#include "ui/dungeon/DungeonDB.h"
#include "ui/role/PlayerDB.h"

namespace {

using engine::Value;

class DungeonDBTest : public PlayTest {
 protected:
  static Value record(int beaten, int quickFights = 0) {
    return Value::record({{"beat_id", beaten}, {"q_times", quickFights}});
  }
  static Value hardStage(int number, bool isPassed) {
    return Value::record(
        {{"id", DungeonDB::kNoHardDup + number}, {"beat_time", 2}, {"thru", isPassed ? 1 : 0}});
  }

  DungeonDB db_;
};

TEST_F(DungeonDBTest, TheRoadLeadsFromStageToStage) {
  EXPECT_EQ(db_.getBeatId(), 1);
  EXPECT_EQ(db_.getCurSectionId(), 0);
  // The ids run from the last stage to the first, so front() is the end of the road.
  const int last = static_cast<int>(DungeonConfig.getNormalIds().front());
  const struct {
    int beaten;
    int quick;
    int next;
    // With 99 beaten, quick fights stay at 99 while the road goes on to 100. With nothing beaten
    // all three are 1, and at the end none goes past the last stage.
    int shown;
  } cases[] = {{0, 1, 1, 1}, {99, 99, 100, 100}, {last, last, last, last}};
  for (const auto& [beaten, quick, next, shown] : cases) {
    SCOPED_TRACE(beaten);
    db_.setData(record(beaten));
    EXPECT_EQ(db_.getCurSectionId(), quick);
    EXPECT_EQ(db_.getSectionId(), next);
    EXPECT_EQ(db_.getShowId(), shown);
  }
}

TEST_F(DungeonDBTest, EachNewVictoryIsToldOnce) {
  const auto told = listen(GlobalEvent::ON_DUP_PASS);
  // Ignored and not told, because no record has been set. Afterwards only a rise counts: 5 is told
  // once, 3 is passed over, and of the records 5, 6, 6 just the first 6 is news.
  db_.appendBeatId(5);  // nothing is known yet
  db_.setData(record(4));
  db_.appendBeatId(5);
  db_.appendBeatId(5);
  db_.appendBeatId(3);  // fought once more
  EXPECT_EQ(db_.getBeatId(), 5);
  for (const int beaten : {5, 6, 6}) db_.setData(record(beaten));  // the server may know it first
  EXPECT_EQ(*told, (std::vector<Value>{5, 6}));
}

TEST_F(DungeonDBTest, QuickFightsBecomeDearer) {
  const int allowed = db_.getQuickTimes();
  const struct {
    int made;
    // The first is free, the second costs 1, and the price stops rising at 5.
    int price;
  } cases[] = {{0, 0}, {1, 1}, {9, 5}, {30, 5}};
  for (const auto& [made, price] : cases) {
    db_.setData(record(20, made));
    EXPECT_EQ(db_.getQuickFightCost().front().amount, price) << made;
    EXPECT_EQ(db_.getQFTimes(), allowed - made);
  }
  EXPECT_FALSE(db_.getQuickFightRed()) << "none is left";
}

TEST_F(DungeonDBTest, TheListOfHardStagesIsFilledUp) {
  db_.setHardDupList(Value::list({hardStage(1, true), hardStage(2, false)}));
  // Two known stages are filled up to six, and the seven below to eight, so there are further
  // stages to show.
  ASSERT_EQ(db_.getHardDupList().size(), 6);
  EXPECT_EQ(db_.getHardDupList().back().id, DungeonDB::kNoHardDup + 6);
  EXPECT_EQ(db_.getMaxPassHardDup(), DungeonDB::kNoHardDup + 1);
  // Sets the attempts used back to 0; hardStage had given it 2.
  db_.refreshHardDupTimes(DungeonDB::kNoHardDup + 2);
  EXPECT_EQ(db_.getHardDupTimes(DungeonDB::kNoHardDup + 2), 0);

  Value::List seven;
  for (int i = 1; i <= 7; ++i) seven.push_back(hardStage(i, true));
  db_.setHardDupList(seven);
  EXPECT_EQ(db_.getHardDupList().size(), 8);
}

TEST_F(DungeonDBTest, HardStagesOpenOneAfterAnother) {
  const int first = DungeonDB::kNoHardDup + 1;
  const auto limit = static_cast<int>(DungeonConfig.dup_limit(first));
  db_.setData(record(limit - 1));
  EXPECT_FALSE(db_.checkHardDupOpen(first));
  db_.setData(record(limit));
  EXPECT_TRUE(db_.checkHardDupOpen(first));
  // Progress on the main road isn't enough for the second hard stage: the first must be passed as
  // well.
  db_.setData(record(800));
  EXPECT_FALSE(db_.checkHardDupOpen(first + 1));
  db_.setHardDupList(Value::list({hardStage(1, true)}));
  EXPECT_TRUE(db_.checkHardDupOpen(first + 1));
}

TEST_F(DungeonDBTest, EveryPlayerOpensHisChaptersHimself) {
  db_.setOpenChapId(3);
  EXPECT_EQ(db_.getOpenChapId(), 3);
  db_.clear();
  EXPECT_EQ(db_.getOpenChapId(), 3) << "it is kept on this device";
  db_.clear();
  // The chapter belongs to the player. Once he is cleared too, the value falls back to 1.
  Game->playerDB->clear();
  EXPECT_EQ(db_.getOpenChapId(), 1);
}

}  // namespace
