/*
 * Feeds the activity database with the server's messages and checks what it makes of them: the
 * order of the items, their states, what is open and how many rewards wait. 21050 brings the whole
 * list and replaces the one before, while 21051 changes single items. The database is the game's
 * own, so each test fills in what it needs before it asks.
 */
#include "GameClass.h"
#include "lib/TimeEx.h"
#include "support/PlayTest.h"
#include "ui/activity/ActivityCom.h"
#include "ui/activity/ActivityDB.h"

namespace {

using engine::Value;
using testing::ElementsAre;

class ActivityDBTest : public PlayTest {
 protected:
  // By default an item has no progress and an end time of 0.
  static Value item(int activity, int content, int state, int progress = 0, double end = 0) {
    return Value::record({{"id", activity},
                          {"content_id", content},
                          {"state", state},
                          {"progress", progress},
                          {"expire_time", end}});
  }
  void list(Value::List items) { db().onProtocol(21050, Value::record({{"info", std::move(items)}})); }
  static ActivityDB& db() { return Game->actCom->getDB(); }
  static std::vector<int> contentsOf(int activity) {
    std::vector<int> contents;
    for (const ActContent& each : db().getActData(activity)) contents.push_back(each.content_id);
    return contents;
  }
};

TEST_F(ActivityDBTest, WhatCanBeTakenComesFirstAndWhatHasBeenLast) {
  list({item(201, 20101, ActState::Finish), item(201, 20105, ActState::Got), item(201, 20104, ActState::Got),
        item(201, 20108, ActState::CanSubmit)});
  // Items with the same state are ordered by their content id, so 20104 comes before 20105
  // although it was sent later.
  EXPECT_THAT(contentsOf(201), ElementsAre(20108, 20104, 20105, 20101));
  // Only 20105 is sent. It moves to the front, and the other three stay as they were.
  db().onProtocol(21051, Value::record({{"info", Value::list({item(201, 20105, ActState::CanSubmit)})}}));
  EXPECT_THAT(contentsOf(201), ElementsAre(20105, 20108, 20104, 20101));
  EXPECT_EQ(db().getUnGotNum(201), 2);
}

TEST_F(ActivityDBTest, GiftsAreSoldOutByTheirLimit) {
  constexpr int kGift = 20301;  // three of it
  const struct {
    int state, progress, shown;
  } cases[] = {{ActState::Got, 2, ActState::Got},
               {ActState::Got, 3, ActState::Finish},
               {ActState::Finish, 2, ActState::Got},
               {ActState::CanSubmit, 3, ActState::CanSubmit}};
  for (const auto& [state, progress, shown] : cases) {
    list({item(203, kGift, state, progress)});
    EXPECT_EQ(db().getActContent(kGift)->state, shown) << state << " " << progress;
  }
}

TEST_F(ActivityDBTest, AnActivityIsOpenWhileOneOfItsItemsIsAlive) {
  const double now = TimeUtil->getCurTimeStamp();
  // The first item has run out a second ago, the second has a minute left and keeps the activity
  // open.
  list({item(202, 20201, ActState::Got, 0, now - 1), item(202, 20202, ActState::Got, 0, now + 60)});
  EXPECT_TRUE(db().isOpen(202));
  EXPECT_FALSE(db().isContentOpen(20201));
  list({item(202, 20201, ActState::Got, 0, now - 1)});
  EXPECT_FALSE(db().isOpen(202));
  // Nothing was sent for this one, so it isn't open.
  EXPECT_FALSE(db().isOpen(203));
}

TEST_F(ActivityDBTest, RewardsOfTheFundWaitOnlyForThoseWhoHaveIt) {
  db().setActChecked(E_ACT_ID::FUND);
  list({item(9003, 9003001, ActState::CanSubmit), item(9003, 9003201, ActState::CanSubmit)});
  // Both rewards can be taken, but one of them counts only after the fund has been bought.
  EXPECT_EQ(db().getUnGotNum(E_ACT_ID::FUND), 1);
  db().onProtocol(21055, Value::record({{"bought", 1}, {"total", 12}}));
  EXPECT_EQ(db().getUnGotNum(E_ACT_ID::FUND), 2);
}

TEST_F(ActivityDBTest, LoginDaysAreReadFromTheLastSignOn) {
  // The last digit is the first day. That day is signed (4), days 2 and 3 of the three logins can
  // be taken (3), and the rest are still to come (2).
  db().onProtocol(21050, Value::record({{"sign", "0000001"}, {"login", 3}}));
  std::vector<int> states;
  for (const ActContent& day : db().get7DayLst()) states.push_back(day.state);
  EXPECT_THAT(states, ElementsAre(4, 3, 3, 2, 2, 2, 2));
  // The first day that can still be taken leads the list.
  EXPECT_EQ(db().getActData(E_ACT_ID::LOGIN_DAYS).front().day, 2);
}

TEST_F(ActivityDBTest, AnInvestmentWaitsWhileADayIsLeft) {
  const struct {
    int day;
    Value::List taken;
    bool waits;
  } cases[] = {{0, {}, false}, {3, {1, 3}, true}, {3, {1, 2, 3}, false}, {9, {1, 2, 3, 4, 5, 6, 7}, false}};
  for (const auto& [day, taken, waits] : cases) {
    db().onProtocol(21056, Value::record({{"day", day}, {"got_awards", taken}, {"round", 99}}));
    EXPECT_EQ(db().getInvestmentActData().isWaiting(), waits) << day;
    // A round of 99 is brought down to 4.
    EXPECT_EQ(db().getInvestmentActData().round, 4);
  }
}

}  // namespace
