/*
 * Checks the ranking boards from both ends: the client's RankDB and the lines of RankUI on one
 * side, the standings that the server works out on the other. Some tests open a board, give the
 * answer time with play() and compare the lines with the data. Others look at the server's rules
 * alone, such as when a board is renewed and who stands first among equals.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "config/ActivitySevenConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/RadioDecorator.h"
#include "server/Boards.h"
#include "server/EventRecords.h"
#include "server/World.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "ui/rank/RankCom.h"
#include "ui/rank/RankDB.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Text;
using engine::Value;
using engine::Widget;

constexpr const char* kBoards = "RankUI";
constexpr int kPower = 2;

class RankTest : public TapTest {
 protected:
  RankTest() {
    skipTales();
    standAfter(150);
    play(1);
  }
  void open(int board) {
    Game->rankCom->openRankUI(board);
    untilOpen(kBoards);
    play(1);
  }
  static std::vector<Widget*> lines() {
    return CellWindow::of(find<engine::ScrollView>(kBoards, "panMain/lv"))->getItems();
  }
  static std::string textOf(Widget& line, const char* path) {
    return engine::get<Text>(line, path).getString();
  }
  void choose(int board) {
    // The tabs are selected by the board's rank type and not by their place.
    auto& tabs = RadioDecorator::decorate(find<Widget>(kBoards, "panMain/lvTabs"));
    tabs.setRadioSelected(board);
  }
};

TEST_F(RankTest, EveryBoardShowsItsBest) {
  using namespace E_RANK_TYPE;
  // Exactly one entry is asked for, so neither a missing board nor a doubled one passes.
  for (const int board : {DEVIL_TOWN, BOW_SS_DAILY, BOW_SS_WEEKLY, GHOST_DUP}) {
    EXPECT_EQ(std::ranges::count(Game->rankDB->getRankList(), board, &RankBoardData::rank_type), 1)
        << board << " is where a screen leads to";
  }
  open(kPower);
  const server::Player& first = *server::standingsOf(*server_.operator->(), kPower).front().player;
  EXPECT_EQ(textOf(*lines().at(0), "txtName"), first.name);
  for (const RankBoardData* board : Game->rankDB->getRankList()) {
    SCOPED_TRACE(board->rank_type);
    choose(board->rank_type);
    play(1);
    EXPECT_FALSE(lines().empty());
    EXPECT_FALSE(textOf(find<Widget>(kBoards, "panMain/panOwn"), "txtRank").empty());
  }
  choose(kPower);
  play(1);
  tap(*lines().at(0));
  untilOpen("chatInfoUI");
}

TEST_F(RankTest, PagesFollowAndLateAnswersStayWithTheirBoard) {
  open(kPower);
  const RankBoardData* board = Game->rankDB->getRankInfoByType(kPower);
  EXPECT_EQ(board->data.size(), 20U);
  const auto window = CellWindow::of(find<engine::ScrollView>(kBoards, "panMain/lv"));
  // The first answer holds 20 lines, indices 0 to 19, so index 20 is just past them; a tap on the
  // last line fetches the rest.
  window->jumpToItem(20, 1);
  play(0.2);
  tap(*lines().back());
  play(1);
  // Looked up again, so that the check does not rest on the pointer taken before the page came.
  board = Game->rankDB->getRankInfoByType(kPower);
  EXPECT_EQ(std::ssize(board->data), board->total_len);

  // Only the first board's request is to be late: it goes out during the 0.2 seconds, then the
  // behaviours are cleared and DH is chosen. The late answer falls within the 3 seconds and must
  // not replace the lines of DH.
  server_->behaviours[23000] = {.delay = 1.5};
  choose(E_RANK_TYPE::AttendantCount);
  play(0.2);
  server_->behaviours.clear();
  choose(E_RANK_TYPE::DH);
  play(3);
  const std::string first = Game->rankDB->getRankInfoByType(E_RANK_TYPE::DH)->data.front().name;
  EXPECT_EQ(textOf(*lines().at(0), "txtName"), first);
}

/// What the boards' texts say: some are renewed at 0 h.
TEST_F(RankTest, SomeBoardsChangeWithTheDay) {
  server::Player& player = server_.player();
  const auto rank = [&](int board) { return server::rankOf(*server_.operator->(), board, player); };
  const int before = rank(kPower);
  setPower(1e12);
  player.grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::ACHIEVE, 1e9}});
  // The power board keeps its places for the day, while the achievement board follows at once.
  EXPECT_EQ(rank(kPower), before);
  EXPECT_EQ(rank(E_RANK_TYPE::ACH), 1);
  server_->clockAhead += 86400;
  server_->world.agenda.catchUp();
  // Losing the power after midnight must not matter, although nobody has asked for the new
  // standings until now.
  setPower(1);
  EXPECT_EQ(rank(kPower), 1) << "as it was at midnight, whoever looks first";
}

/// Its places bring prizes.
TEST_F(RankTest, EachOfTheFirstDaysHasItsBoard) {
  for (const ActivitySevenConfigRow& day : ActivitySevenConfig.getRows()) {
    if (day.rank_id == 0) continue;
    EXPECT_FALSE(server::standingsOf(*server_.operator->(), static_cast<int>(day.rank_id)).empty())
        << day.name;
  }
}

/// Not the one whose account does.
TEST_F(RankTest, AmongEqualsTheStrongerStandsFirst) {
  constexpr int kLingShan = 17;
  double power = 1e6;
  for (const char* account : {"a", "b"}) {
    server::Player& player = server_->getPlayer(account);
    player.of<server::EventRecords>().lingshanRound = 15;
    // The power grows with the loop: "a" is granted 1e7 and "b" 1e8.
    player.grant({{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER, power *= 10}});
  }
  const auto standings = server::standingsOf(*server_.operator->(), kLingShan);
  EXPECT_EQ(standings.at(0).player, &server_->getPlayer("b"));
  EXPECT_EQ(standings.at(1).player, &server_->getPlayer("a"));
  EXPECT_EQ(standings.at(0).score, standings.at(1).score);
}

}  // namespace
