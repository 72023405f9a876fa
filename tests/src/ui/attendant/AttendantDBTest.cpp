/*
 * Hands server messages straight to the companion store, with no server behind it, and checks the
 * roster, the records and what is left after clearing. Message 18000 brings companions, 18008
 * skins, 18010 a pellet and 18022 spirit. The later tests call the rules for parsing, growth,
 * experience and spirit directly. The shipped tables must be loaded first, because missing fields
 * are filled from them.
 */
#include "rules/CompanionGrowth.h"
#include "support/ShippedTables.h"
#include "support/UiTest.h"
#include "types/AttrType.h"
#include "ui/attendant/AttendantDB.h"
#include "ui/attendant/AttendantRecord.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using ::testing::IsEmpty;
using ::testing::Pair;

constexpr int kLuohou = 2101;
constexpr int kAzi = 2102;
constexpr int kXinang = 2103;

Value withAttack(int tid, int attack) {
  const Value attr = Value::record({{"subtype", E_FIGHT_ATTR::ATK}, {"value", attack}});
  return Value::record({{"id", tid}, {"level", 5}, {"star", 1}, {"base_attr", Value::list({attr})}});
}

class AttendantDBTest : public UiTest {
 protected:
  AttendantDBTest() { loadShippedTables(); }

  // With id 0 the list replaces the whole roster, so an empty one clears it. With a companion's id
  // just that one is updated.
  void receive(int id, const Value::List& companions) {
    db_.onProtocol(18000, Value::record({{"id", id}, {"atts", companions}}));
  }
  std::vector<int> roster() const {
    std::vector<int> ids;
    for (const AttendantPtr& companion : db_.getAttendantsList()) ids.push_back(companion->id);
    return ids;
  }

  AttendantDB& db_ = *Game->attendantDB;
};

TEST_F(AttendantDBTest, TheStrongestComesFirst) {
  receive(0, {withAttack(kLuohou, 10), withAttack(kAzi, 30), withAttack(kXinang, 10)});
  // Equal attack leaves a fixed order: 2103 stands before 2101 although it was received later.
  EXPECT_THAT(roster(), ElementsAre(kAzi, kXinang, kLuohou));

  receive(kLuohou, {withAttack(kLuohou, 40)});
  EXPECT_THAT(roster(), ElementsAre(kLuohou, kAzi, kXinang)) << "the others stay";

  receive(0, {});
  EXPECT_THAT(roster(), IsEmpty());
}

TEST_F(AttendantDBTest, OpenScreensKeepTheRecordThatTheyHold) {
  receive(0, {withAttack(kLuohou, 10)});
  const AttendantPtr before = db_.getAttendantDataByTid(kLuohou);
  db_.onProtocol(18022, Value::record({{"id", kLuohou}, {"spirit", 7}, {"last_recover", 100}}));
  // The update puts a new record in place of the old one. A screen holding the old pointer can
  // thus compare before and after; the lookup and the sorted list must both give the new one.
  EXPECT_EQ(before->spirit, 0);
  EXPECT_EQ(db_.getAttendantDataByTid(kLuohou)->spirit, 7);
  EXPECT_EQ(db_.getAttendantsList().front()->spirit, 7);
}

TEST_F(AttendantDBTest, APelletChangesOnlyTheCompanionThatHasIt) {
  receive(0, {withAttack(kLuohou, 10)});
  const auto answer = [](int tid) {
    return Value::record({{"attendant_id", tid}, {"pellet_id", 1}, {"qlv", 5}, {"percent", 80}});
  };
  db_.onProtocol(18010, answer(kLuohou));
  // An answer about a companion that isn't owned must be dropped and not create a half-filled
  // record.
  db_.onProtocol(18010, answer(kAzi));
  const AttendantPtr companion = db_.getAttendantDataByTid(kLuohou);
  EXPECT_THAT(companion->pellet, ElementsAre(Pair(1, Pellet{1, 5, 80})));
  EXPECT_EQ(companion->pellTotalScore, 50);
  EXPECT_EQ(companion->pellet_attr.size(), 4) << "none that the server names are all 0";
  EXPECT_FALSE(db_.isHaveAttendant(kAzi));
}

TEST_F(AttendantDBTest, NothingRemainsForTheNextAccount) {
  receive(0, {withAttack(kLuohou, 10)});
  db_.onProtocol(18008, Value::record({{"skin_list", Value::list({21031})}}));
  db_.setBatchUpgrade(true);
  EXPECT_TRUE(db_.isOwnThisSkin(kXinang, 21031));
  db_.clear();
  EXPECT_FALSE(db_.isHaveAttendant(kLuohou));
  EXPECT_FALSE(db_.isOwnThisSkin(kXinang, 21031));
  // Holds even with an empty store: the skin whose id is the companion's own needs no entry in the
  // list.
  EXPECT_TRUE(db_.isOwnThisSkin(kXinang, kXinang)) << "the one that it comes with";
  EXPECT_FALSE(db_.getBatchUpgrade());
}

TEST_F(AttendantDBTest, WhatTheServerLeavesOutStandsInTheTables) {
  // Here the key is `tid`, elsewhere `id`; both are understood. A missing level becomes 1, and
  // skin 0 becomes the companion's own id.
  const AttendantPtr companion = parseAttendantData(Value::record({{"tid", kLuohou}, {"skin_id", 0}}));
  EXPECT_EQ(companion->level, 1);
  EXPECT_EQ(companion->skin_id, kLuohou);
  EXPECT_EQ(companion->max_soldier_num, 100);
  EXPECT_THAT(companion->base_attr, ElementsAre(Pair(E_FIGHT_ATTR::HP, 160), Pair(E_FIGHT_ATTR::ATK, 46),
                                                Pair(E_FIGHT_ATTR::DEF, 57), Pair(E_FIGHT_ATTR::MDF, 24)));
  EXPECT_EQ(companion->apti_attr.at(E_FIGHT_ATTR::ATK), 46);
  EXPECT_GT(companion->power, 0);
  // An id that the tables don't know still gives a record, never null, so callers can dereference
  // the result.
  EXPECT_EQ(parseAttendantData(Value::record({{"tid", 999999}, {"level", 3}}))->id, 999999)
      << "no such companion";
}

// Depends on floating point and on the order of the operations: simplified to exactly 58, the
// value would be rounded to 58 and differ from the server's 59.
TEST_F(AttendantDBTest, GrowthIsRoundedUpAsTheServerDoes) {
  // 58 / 90 * 90 is a hair more than 58.
  EXPECT_EQ(getAttendantInitDataByTid(kAzi)->apti_attr.at(E_FIGHT_ATTR::ATK), 59);
}

TEST_F(AttendantDBTest, OnlyExperienceWithinTheLevelCounts) {
  EXPECT_EQ(getCurExp(1, 100), 100);
  // Level 1 takes 170, so 30 of the 200 remain for level 2.
  EXPECT_EQ(getCurExp(2, 200), 30);
}

TEST_F(AttendantDBTest, SpiritComesBackAPointAtATime) {
  const auto spiritAfter = [](int spirit, double seconds) {
    return spiritOf({.spirit = spirit, .spirit_last_recover = 1'000'000}, 1'000'000 + seconds);
  };
  // 770 seconds hold two whole spans of 360, which makes 3 + 2 = 5. The 50 seconds left over count
  // towards the next point, due in 310.
  EXPECT_EQ(spiritAfter(3, 2 * 360 + 50).points, 5);
  EXPECT_NEAR(spiritAfter(3, 2 * 360 + 50).left, 310, 0.01);
  // Far more than 97 points' worth of time, but recovery stops at 100.
  EXPECT_EQ(spiritAfter(3, 1e6).points, 100);
  EXPECT_EQ(spiritAfter(120, 0).points, 120) << "more than it recovers to";
  EXPECT_EQ(spiritAfter(120, 0).left, 0);
}

}  // namespace
