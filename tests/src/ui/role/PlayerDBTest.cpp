/*
 * Checks what the client knows of its own player after messages from the server: base data, money,
 * rank, recovery, red marks and worn pieces. A test changes the server's player with grant, spend
 * or push, or sends a request through playerCom, and play() delivers the result to the client's
 * databases. Events are collected by listen(), which has to be called before the change it is to
 * catch. Reward windows and the news of a new rank are held back while the scene is a battle, so
 * some tests switch the scene by hand.
 */
#include <limits>

#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "ui/common/UIManager.h"
#include "ui/role/CurrencyDB.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"

namespace {

using engine::Value;
using namespace E_ROLE_ATTR_TYPE;
using ::testing::ElementsAre;
using ::testing::IsEmpty;

class PlayerDBTest : public PlayTest {
 protected:
  PlayerDB& player_ = *Game->playerDB;
};

TEST_F(PlayerDBTest, TheRecordSaysWhoThePlayerIs) {
  EXPECT_TRUE(Game->playerCom->hasGotBaseData());
  EXPECT_TRUE(player_.isPlayerSelf(std::to_string(server_.player().id)));
  EXPECT_EQ(player_.getGender(), 1);
  EXPECT_EQ(player_.getRoleLevel(), 1100);
  EXPECT_EQ(player_.getMana(), 100);

  // Resetting must empty the record and also the sign that base data has come, or the next player
  // would start with the last one's values.
  Game->resetData();
  EXPECT_TRUE(player_.getPlayerUid().isNothing());
  EXPECT_EQ(player_.getMana(), 0);
  EXPECT_FALSE(Game->playerCom->hasGotBaseData());
}

TEST_F(PlayerDBTest, ANewcomerCreatesHisRole) {
  becomeNewcomer();
  EXPECT_EQ(player_.getGender(), 0);
  Game->playerCom->c2sCreateRole(2, "青衣");
  play();
  EXPECT_EQ(player_.getGender(), 2);
  EXPECT_EQ(player_.getPlayerName(), "青衣");
}

// Sends the greatest and the least 64-bit numbers through three messages. They don't fit an int,
// and adding or subtracting them leaves the range of int64, so they must be bounded before any
// sum.
TEST_F(PlayerDBTest, NumbersBeyondReasonDoNoHarm) {
  const Value most = std::numeric_limits<std::int64_t>::max();
  const Value least = std::numeric_limits<std::int64_t>::min();
  const auto attr = [](const Value& type, const Value& subtype, const Value& value) {
    return Value::record(
        {{"type", type}, {"subtype", subtype}, {"value", value}, {"source", E_SOURCE::TASK}});
  };
  // Two stacks of the same tool, 10001, each claim the greatest number, so a plain sum over the
  // stacks would overflow.
  const auto stack = [&most](int id) {
    return Value::record({{"id", id}, {"tid", 10001}, {"num", most}, {"time_can_use", most}});
  };
  const Value gain = Value::record({{"type", most}, {"tid", most}, {"num", most}});
  // The first entry has a type and subtype that don't exist. The next two take one currency from
  // the least to the greatest value, a difference that int64 can't hold.
  const Value attrs = Value::list({attr(most, most, most), attr(ASSETS, 1, least), attr(ASSETS, 1, most)});
  server_.player().push(11001, Value::record({{"attr_list", attrs}}));
  server_.player().push(11111, Value::record({{"source", most}, {"gain_list", Value::list({gain})}}));
  server_.player().push(13004,
                        Value::record({{"update_items", Value::list({stack(1), stack(2)})}, {"source", 1}}));
  play();
  // Both stacks together come to 2^54, far below the 2^63 - 1 that each of them claims.
  EXPECT_EQ(Game->toolDB->getToolNum(10001), 1LL << 54);
  EXPECT_NE(TimeEx::FormatTime1(Game->toolDB->getToolDataById(1)->time_can_use), "");
  // An attribute of an unknown type gets an empty name instead of failing.
  EXPECT_EQ(Game->attrCom->getName({std::numeric_limits<int>::max(), 1}), "");
}

TEST_F(PlayerDBTest, AnnouncesRisesThatHaveASource) {
  const auto changes = listen(GlobalEvent::ON_GET_PLAYER_DATA);
  const auto rises = listen(GlobalEvent::ON_ROLE_ATTR_ADD);
  // Granted without a source: the data changes and says so, but no rise is announced.
  server_.player().grant({{PLAYER, E_BASE_ATTR::DH_EXP, 400}});
  play();
  EXPECT_EQ(changes->size(), 1);
  EXPECT_THAT(*rises, IsEmpty());

  // Experience is granted before power, yet the rise in power is told first, as the order 900, 30
  // below shows. Of the two losses that follow, the 30 of experience goes untold.
  server_.player().grant({{PLAYER, E_BASE_ATTR::DH_EXP, 30}, {PLAYER, E_BASE_ATTR::POWER, 900}},
                         E_SOURCE::TASK);
  server_.player().spend({{PLAYER, E_BASE_ATTR::POWER, 100}, {PLAYER, E_BASE_ATTR::DH_EXP, 30}},
                         E_SOURCE::FIGHT_CHANGE);
  play();
  std::vector<std::int64_t> differences;
  for (const Value& rise : *rises) differences.push_back(rise["val"].toInt());
  EXPECT_THAT(differences, ElementsAre(900, 30, -100));  // only a loss of power is told
}

TEST_F(PlayerDBTest, MoneyChangesAreAnnouncedOnceAFrame) {
  const auto changes = listen(GlobalEvent::ON_CURRENCY_CHANGE);
  const auto gains = listen(GlobalEvent::ON_CURRENCY_ADD);
  // Two currencies change in one message. That gives a single change event, which names the first
  // of them, gold, but a gain for each.
  server_.player().grant({{ASSETS, E_CURRENCY_ATTR::GOLD, 10}, {ASSETS, E_CURRENCY_ATTR::SILVER, 500}},
                         E_SOURCE::SHOP_BUY);
  play();
  ASSERT_EQ(changes->size(), 1);
  EXPECT_EQ(changes->front()["sub_type"], Value(E_CURRENCY_ATTR::GOLD));
  EXPECT_EQ(gains->size(), 2);
  // 500 is the silver alone; the 10 gold aren't in it.
  EXPECT_EQ(Game->currencyDB->getCurrencyQueue(), 500);
  // Without a source the silver still rises to 1000, but the queue stays at 500.
  server_.player().grant({{ASSETS, E_CURRENCY_ATTR::SILVER, 500}});
  play();
  EXPECT_EQ(Game->currencyDB->getSilver(), 1000);
  EXPECT_EQ(Game->currencyDB->getCurrencyQueue(), 500);
  Game->resetData();
  EXPECT_EQ(Game->currencyDB->getSilver(), 0);
}

TEST_F(PlayerDBTest, RewardsShowInTheirWindowAfterTheBattle) {
  game_.enterScene();
  const auto isShown = [this] {
    play();
    return Game->uiManager->isOpen("GetGoodsView");
  };
  // Bought goods open no window even outside a battle; the source decides that.
  server_.player().grant({{ASSETS, E_CURRENCY_ATTR::SILVER, 500}}, E_SOURCE::SHOP_BUY);
  EXPECT_FALSE(isShown());
  // The grant from a task comes during the battle, so its window has to wait and open once the
  // scene has changed back. If it were dropped instead, the last check would fail.
  Game->setScenceIdx(SCENCE_ID::BATTLE);
  server_.player().grant({{ASSETS, E_CURRENCY_ATTR::SILVER, 500}}, E_SOURCE::TASK);
  EXPECT_FALSE(isShown());
  Game->setScenceIdx(SCENCE_ID::PLATEFORM);
  EXPECT_TRUE(isShown());
}

TEST_F(PlayerDBTest, RewardsThatComeTogetherShowOneAfterAnother) {
  game_.enterScene();
  for (int i = 0; i < 2; ++i) {
    server_.player().grant({{ASSETS, E_CURRENCY_ATTR::SILVER, 500}}, E_SOURCE::TASK);
  }
  int windows = 0;
  // Each play() gives the next reward a chance to open its window, and the loop ends when none
  // comes. Two rewards merged into one window would count as 1.
  for (play(); Game->uiManager->isOpen("GetGoodsView"); play()) {
    ++windows;
    Game->uiManager->closeView("GetGoodsView");
  }
  EXPECT_EQ(windows, 2);
}

// The record itself changes during the battle: rank and worship list are new at once. The event
// alone is kept back until the scene is no longer a battle.
TEST_F(PlayerDBTest, ARiseInRankWaitsForTheEndOfABattle) {
  const auto ranks = listen(GlobalEvent::ON_ROLE_DH_UPGRADE);
  // 800 is enough to rise from rank 1100 to 1200.
  server_.player().grant({{PLAYER, E_BASE_ATTR::DH_EXP, 800}});
  play();
  EXPECT_EQ(player_.getCurDhExpProgress().done, 800);
  Game->setScenceIdx(SCENCE_ID::BATTLE);
  Game->playerCom->reqToDHUpgrade();
  play();
  EXPECT_EQ(player_.getCurDHId(), 1200);
  EXPECT_THAT(player_.getWorshipList(), ElementsAre(1100, 1200));
  EXPECT_THAT(*ranks, IsEmpty());
  Game->setScenceIdx(SCENCE_ID::PLATEFORM);
  play();
  EXPECT_THAT(*ranks, ElementsAre(Value(1200)));
}

TEST_F(PlayerDBTest, WhatRecoversSaysWhen) {
  // 0 means that nothing is recovering, because mana is full.
  EXPECT_EQ(player_.getManaRecoverTime(), 0);
  server_.player().spend({{RECOVER, E_ROLE_RECOVER_ATTR::MANA, 1}});
  play(1.5);
  EXPECT_EQ(player_.getMana(), 99);
  // getManaRecoverTime gives a moment, not a duration, so the present time is taken off to learn
  // how long to wait.
  const double wait = player_.getManaRecoverTime() - TimeUtil->getCurTimeStamp();
  EXPECT_GT(wait, 0);
  // Two seconds more than the wait leave time for the news to arrive.
  game_.engine.play(wait + 2, 1);
  EXPECT_EQ(player_.getMana(), 100);
  EXPECT_EQ(player_.getManaRecoverTime(), 0);
}

TEST_F(PlayerDBTest, KnowsRanksAndTheirEnds) {
  // Rank 0, that of somebody who has none yet, borrows the name of the first rank, 1100.
  EXPECT_EQ(player_.getDHName(0), player_.getDHName(1100));
  // The thousands give the big level and the hundreds the slot: 2300 is level 2, slot 3.
  EXPECT_EQ(DhRank::splitCurDhId(2300).bigLevel, 2);
  EXPECT_EQ(DhRank::splitCurDhId(2300).slot, 3);
  const int last = DhRank::getMaxDHId();
  EXPECT_TRUE(DhRank::isDHMax(last));
  // Nothing follows the last rank, so its list of conditions is empty and its limit is 0. Callers
  // have to expect both.
  EXPECT_THAT(DhRank::getNextDhCondition(last), IsEmpty());
  EXPECT_EQ(DhRank::getDHExpLimit(last), 0);
}

// A year has 360 days here, so 359 is still written in days and 720 is 2 years. 380 / 360 is
// 1.0555 and is cut to 1.05, not rounded to 1.06. 36010 / 360 is 100.027 and loses its fraction.
// 725 is 2 years and 5 days.
TEST_F(PlayerDBTest, WritesDaysOfCultivation) {
  const auto year = [](const char* text) { return stringCfgCom.contentfmt("common_year", text); };
  EXPECT_EQ(DhRank::getDHDay(359), stringCfgCom.contentfmt("common_day", 359));
  EXPECT_EQ(DhRank::getDHDay(720), year("2"));
  EXPECT_EQ(DhRank::getDHDay(380), year("1.05"));
  EXPECT_EQ(DhRank::getDHDay(36010), year("100"));
  EXPECT_EQ(DhRank::getDHYearAndDay(725), stringCfgCom.contentfmt("common_day_and_year", 2, 5));
}

TEST_F(PlayerDBTest, MarksCountAsSetUntilTheServerSaysOtherwise) {
  // Not every mark starts as set: the one for praying does, XUNXING_RESET doesn't.
  EXPECT_TRUE(player_.isNotify(E_PLAYER_RED_TYPE::PRAY));
  EXPECT_FALSE(player_.isNotify(E_PLAYER_RED_TYPE::XUNXING_RESET));
  server_.player().grant({{ASSETS, E_CURRENCY_ATTR::SILVER, 10000}});
  Game->playerCom->reqToPray(1);
  play();
  EXPECT_FALSE(player_.isNotify(E_PLAYER_RED_TYPE::PRAY));
  EXPECT_EQ(player_.getDHExp(), 61);
  // The server's own list of marks must agree with what the prayer has already cleared.
  Game->playerCom->reqToGetRedValue();
  play();
  EXPECT_FALSE(player_.isNotify(E_PLAYER_RED_TYPE::PRAY));
  EXPECT_TRUE(player_.isNotify(E_PLAYER_RED_TYPE::DH_REWARDS));
}

TEST_F(PlayerDBTest, WearsWhatItOwns) {
  EXPECT_EQ(player_.getCurAvatarId(), 1);
  EXPECT_EQ(player_.getCurPendantId(), 0);
  EXPECT_EQ(player_.getCurFigureId(), 6001);
  Game->playerCom->reqExteriorChange(E_ROLE_SHAPE_TYPE::AVATAR, 11);
  // The server refuses a piece that he doesn't own, so 11 stays on.
  Game->playerCom->reqExteriorChange(E_ROLE_SHAPE_TYPE::AVATAR, 12);  // isn't his
  play();
  EXPECT_EQ(player_.getCurAvatarId(), 11);

  const auto changes = listen(GlobalEvent::ON_SHAPE_CHANGE);
  // Sends one piece with an operation: 0 adds it and 2 takes it away. The given type may disagree
  // with the id, which the cases below make use of.
  const auto push = [this](int type, int operation, int id) {
    const Value piece = Value::record({{"id", id}, {"deadline", 0}, {"state", 0}});
    server_.player().push(
        11103, Value::record({{"type", type}, {"op", operation}, {"value", Value::list({piece})}}));
    play();
  };
  push(E_ROLE_SHAPE_TYPE::TITLE, 0, 12);  // the piece itself says of which kind it is
  EXPECT_TRUE(player_.isHaveThisAvatar(12));
  push(5, 2, 12);  // nobody knows such a kind
  EXPECT_TRUE(player_.isHaveThisAvatar(12));
  push(E_ROLE_SHAPE_TYPE::AVATAR, 2, 12);
  EXPECT_FALSE(player_.isHaveThisAvatar(12));
  // One change for each of the three messages pushed since listen().
  EXPECT_EQ(changes->size(), 3);
  push(E_ROLE_SHAPE_TYPE::AVATAR, 0, 11);  // for a time, though it is his
  // Taking back the piece that was lent must leave him the one he had before.
  push(E_ROLE_SHAPE_TYPE::AVATAR, 2, 11);
  EXPECT_TRUE(player_.isHaveThisAvatar(11));

  // The sign of a new skin stays until it is cleared explicitly; owning the skin isn't affected by
  // that.
  push(E_ROLE_SHAPE_TYPE::POMELI, 0, 4002);
  EXPECT_TRUE(player_.isSwinSkinAct());
  EXPECT_TRUE(player_.hasNewPomeliSkin());
  player_.clearNewSkinTips();
  EXPECT_FALSE(player_.hasNewPomeliSkin());
}

}  // namespace
