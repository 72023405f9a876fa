/*
 * Follows titles, frames and figures as they are won, worn, lost and lent. The server hands them
 * out as its clock passes midnight, and the tests compare its players with what the client has
 * been told.
 */
#include <algorithm>
#include <map>
#include <string>

#include "server/Boards.h"
#include "server/HomeCity.h"
#include "server/Letters.h"
#include "server/Looks.h"
#include "server/World.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"

namespace {

using namespace E_ROLE_SHAPE_TYPE;

class TitlesTest : public PlayTest {
 protected:
  // catchUp() does at once what has fallen due on the server by the new time, and the short play
  // lets the client hear of it before a test looks.
  void pass(int days) {
    server_->clockAhead += days * 86400.0;
    server_->world.agenda.catchUp();
    play(1);
  }
  void wear(int kind, int look) {
    Game->playerCom->reqExteriorChange(kind, look);
    play();
  }
  bool hasLetter(const std::string& title) {
    const auto& letters = server_.player().of<server::Letters>().all;
    return std::ranges::find(letters, title, &server::Letter::title) != letters.end();
  }

  // The client's own store, so checks through it also show that the news has reached the client.
  const PlayerDB& own_ = *Game->playerDB;
};

TEST_F(TitlesTest, TheStrongestBearsHisTitleFromMidnightToMidnight) {
  constexpr int kStrongest = 3005;
  constexpr int kBoard = 2;
  server::Player& player = server_.player();
  const auto changePower = [&player](double amount) {
    player.grant({{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER, amount}});
  };
  // He leads the board before the player overtakes him. As a reference, it shows him losing the
  // title and getting it back.
  server::Player& before = *server::standingsOf(*server_.operator->(), kBoard).front().player;
  EXPECT_EQ(before.worn[TITLE], kStrongest);
  changePower(1e9);
  pass(1);
  EXPECT_TRUE(own_.isHaveThisTitle(kStrongest));
  EXPECT_TRUE(hasLetter("称号获得"));
  EXPECT_FALSE(server::hasLook(before, kStrongest));
  wear(TITLE, kStrongest);
  EXPECT_EQ(own_.getCurTitleId(), kStrongest);

  // Takes away just what was granted, so the old order is back at the next midnight. The client
  // then falls back to title 3000.
  changePower(-1e9);
  pass(1);
  EXPECT_FALSE(own_.isHaveThisTitle(kStrongest));
  EXPECT_EQ(own_.getCurTitleId(), 3000);
  EXPECT_TRUE(hasLetter("称号回收"));
  EXPECT_EQ(before.worn[TITLE], kStrongest);
}

/// Those without a client don't choose.
TEST_F(TitlesTest, NeighboursWearTheBestOfWhatTheyHold) {
  constexpr int kStrongest = 3005;
  constexpr int kHighest = 3002;
  server::Player& neighbour = *server::standingsOf(*server_.operator->(), 2).front().player;
  std::map<int, int> pendants;
  // Noted beforehand to show that only titles are chosen for neighbours, while their pendants stay
  // as they were.
  for (server::Player* const each : server_->neighbours) pendants[each->id] = each->worn[PENDANT];
  for (const int level : {1, 60}) {  // he wins another title when he has this one
    server::foundCity(neighbour, level, server_->now());
    pass(4);
  }
  EXPECT_TRUE(server::hasLook(neighbour, kHighest));
  EXPECT_EQ(neighbour.worn[TITLE], kStrongest);
  for (server::Player* const each : server_->neighbours) EXPECT_EQ(each->worn[PENDANT], pendants[each->id]);
}

TEST_F(TitlesTest, WhatIsLentForAWeekGoesBack) {
  constexpr int kFrame = 2003;
  constexpr int kFigure = 7002;
  wear(PENDANT, kFrame);
  wear(FIGURE, kFigure);
  ASSERT_EQ(own_.getCurPendantId(), kFrame);
  server_.player().grant({{E_ROLE_ATTR_TYPE::OTHER_2, 3, kFigure}});  // now for good
  // Eight days are one more than the week. The frame was only lent and goes, the figure granted
  // once more stays on.
  pass(8);
  EXPECT_FALSE(own_.isHaveThisPendant(kFrame));
  EXPECT_EQ(own_.getCurPendantId(), 0);
  EXPECT_EQ(own_.getCurFigureId(), kFigure);
}

}  // namespace
