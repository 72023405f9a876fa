/*
 * Plays the ranked ladder through taps on its screens and through direct calls to the test server,
 * then compares the client's bowDB with what the server holds. The fixture's helpers build on each
 * other: open() brings up the ladder, tapStep() leads from one of its steps to the lineup, and
 * fight() goes from the lineup through the battle back to the ladder. Tests that need a sure
 * winner set the power first. Time passes by play() on the client and by clockAhead on the server.
 */
#include <map>
#include <string>

#include "config/BowSsDailyAwardsConfig.h"
#include "config/DungeonConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Commands.h"
#include "server/Arenas.h"
#include "server/Battles.h"
#include "server/Boards.h"
#include "server/Letters.h"
#include "server/World.h"
#include "server/fight/Lineup.h"
#include "support/OtherClient.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/Tools.h"
#include "ui/bow/BowCom.h"
#include "ui/bow/BowDB.h"
#include "ui/chat/ChatCom.h"
#include "ui/rank/RankCom.h"
#include "ui/rank/RankDB.h"
#include "ui/role/PlayerDB.h"
#include "util/component/CellWindow.h"

namespace {

using engine::ListView;
using engine::Text;
using engine::Value;
using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;

constexpr const char* kStairs = "BowSsUI";
constexpr const char* kRecords = "BowRecordUI";
constexpr const char* kSweep = "BowssWipeOutUI";

class RankArenaTest : public TapTest {
 protected:
  RankArenaTest() {
    standAfter(150);
    settleIn();
  }
  // Has to run before place(), neighbourPlace() and tapStep() are of use, for they read the ladder
  // that the client has been sent. The two seconds at the end give it time to arrive.
  void open() {
    Game->bowCom->openBowListUI();
    untilOpen("BowListUI");
    clickOn("BowListUI", "panMain/card1");
    untilOpen(kStairs);
    play(2);
  }
  static int place() { return Game->bowDB->getBowSsMyRank(); }
  // Turns a rank into a position in the list, as ranks have gaps: among ranks 5, 8 and 12, rank 8
  // is at 1. A rank that isn't listed yields the size of the list, which the callers' at()
  // refuses.
  static std::size_t indexOf(int rank) {
    const auto& list = Game->bowDB->getBowSsList();
    return static_cast<std::size_t>(std::ranges::find(list, rank, &BowSsData::rank) - list.begin());
  }
  /// The step right above the player's, or below it.
  static int neighbourPlace(int step) {
    // The cast turns -1 into the largest size_t, and the unsigned sum wraps round to the index
    // before: 3 becomes 2. From index 0 it stays huge, so at() throws instead of reading outside
    // the list.
    return Game->bowDB->getBowSsList().at(indexOf(place()) + static_cast<std::size_t>(step)).rank;
  }
  // Relies on the list view keeping its items in the order of getBowSsList(). It scrolls first
  // because a tap needs the item on the screen.
  void tapStep(int rank) {
    auto& list = find<ListView>(kStairs, "lv");
    list.scrollToItem(indexOf(rank), 0);
    play(0.5);
    tap(engine::get<Widget>(*list.getItems().at(indexOf(rank)), "btn"));
    play(0.5);
  }
  // Expects the lineup to be open already. It returns only when the ladder is back and has had two
  // seconds to refresh, so that place() can be read right after it.
  void fight(const char* button) {
    clickOn(kLineup, button);
    confirm();
    watchBattle();
    clickOn(kResult, "Panel_ui/btn_close");
    untilOpen(kStairs);
    play(2);
  }
  // Read from the server's player, not from the client's copy.
  std::int64_t attempts() { return server_.player().has(RECOVER, E_ROLE_RECOVER_ATTR::BOS_SS_TIMES); }
};

TEST_F(RankArenaTest, PlacesAreWonByTapsAndLostAgain) {
  setPower(1e8);
  open();
  const int before = place();
  const int above = neighbourPlace(-1);
  // A smaller number is a better place.
  ASSERT_LT(above, before);
  tapStep(above);
  untilOpen(kLineup);
  fight("panMain/panNormal/btnBattle");
  EXPECT_EQ(place(), above);
  EXPECT_EQ(Game->bowDB->getBowSsList().at(indexOf(above)).player_id, server_.player().id);

  // Somebody takes it back while he looks at something else.
  setPower(1);
  // One attack need not be enough to raise the red mark, so there are up to nine, half a second
  // apart. The assertion after the loop tells a mark that came from a loop that ran out.
  for (int i = 0; i < 9 && !Game->bowDB->getBowSsRecordRed(); ++i) {
    server::attackInRankArena(*server_.operator->(), server_.player());
    play(0.5);
  }
  ASSERT_TRUE(Game->bowDB->getBowSsRecordRed());
  clickOn(kStairs, "panFoot/btnRecords");
  untilOpen(kRecords);
  // Opening the records is what takes the mark away.
  EXPECT_FALSE(Game->bowDB->getBowSsRecordRed());
  const auto records = CellWindow::of(find<engine::ScrollView>(kRecords, "panMain/lv"))->getItems();
  ASSERT_GE(records.size(), 2U);
  tap(engine::get<Widget>(*records.front(), "panButtons/btnShare"));
  play(0.3);
  clickOn(kRecords, "panMain/txtTitle");
  EXPECT_FALSE(engine::get<Widget>(*records.front(), "panShare").isVisible()) << "he has changed his mind";
  tap(engine::get<Widget>(*records.front(), "panButtons/btnShare"));
  play(0.3);
  tap(engine::get<Widget>(*records.front(), "panShare/btnWorld"));
  play(1);
  // The share button was tapped twice, but it merely opens the choice of channels. The request
  // goes out with the channel.
  EXPECT_EQ(server_.requests(12002).size(), 1U);
  tap(engine::get<Widget>(*records.front(), "panButtons/btnPlay"));
  untilOpen("BattleView");
}

/// While he was away.
TEST_F(RankArenaTest, WhoComesBackLearnsWhoHasBeatenHim) {
  auto client = server_.join("mei");
  play(1);
  // Dropping the client ends the session, which the assertion below makes sure of. With a live
  // session the test would prove nothing about an absence.
  client.reset();
  play(1);
  server::Player& mei = server_->getPlayer("mei");
  ASSERT_FALSE(mei.session);
  const int place = server::arenaPlaceOf(mei);
  // Zero stands for having no place, and then there would be nothing to challenge.
  ASSERT_NE(place, 0);
  const Value request = Value::record({{"rank", place}, {"player_id", mei.id}});
  setAmount(RECOVER, E_ROLE_RECOVER_ATTR::BOS_SS_TIMES, 1);
  ASSERT_EQ(server_->perform(server_.player(), Cmd::arena_fight, request)["code"], 0);
  client = server_.join("mei");
  play(1);
  // She sends no request for the list here, so it has to come with her return.
  EXPECT_EQ(client->records[Cmd::arena_battles]["battle_rec_list"].size(), 1U);
}

/// Both play. One takes the other's place, who takes it back and tells everybody.
TEST_F(RankArenaTest, TwoPlayersFightForAPlace) {
  constexpr int kChallenge = 26024;
  constexpr int kWatch = 17000;
  constexpr int kNews = 12000;
  const auto mei = server_.join("mei");
  open();
  const server::Player& rival = server_->getPlayer("mei");
  const int own = place();
  server_->getPlayer("mei").grant({{PLAYER, E_BASE_ATTR::POWER, 1e8}});
  mei->send(kChallenge, {own, server_.player().id});
  play(1);
  ASSERT_EQ(mei->records[kChallenge]["code"], Value(0));
  EXPECT_TRUE(Game->bowDB->getBowSsRecordRed());
  EXPECT_GT(place(), own);
  ASSERT_EQ(Game->bowDB->getBowSsList().at(indexOf(own)).player_id, rival.id) << "he sees her there";

  // A hundred times the 1e8 that she was granted, so that he wins the place back.
  setPower(1e10);
  tapStep(own);
  fight("panMain/panNormal/btnBattle");
  EXPECT_EQ(place(), own);
  // Her own attack and his answer to it make two.
  const Value fights = mei->records[26005]["battle_rec_list"];
  ASSERT_EQ(fights.size(), 2U) << "she hears of it";

  clickOn(kStairs, "panFoot/btnRecords");
  untilOpen(kRecords);
  const auto records = CellWindow::of(find<engine::ScrollView>(kRecords, "panMain/lv"))->getItems();
  tap(engine::get<Widget>(*records.front(), "panButtons/btnShare"));
  play(0.3);
  tap(engine::get<Widget>(*records.front(), "panShare/btnWorld"));
  play(1);
  // First message, its first parameter, that parameter's first value: the id of the battle, which
  // she can send back to watch it.
  const Value link = mei->records[kNews]["content"][0]["param"][0]["value"][0];
  EXPECT_EQ(link, fights[0]["battle_data"]["id"]);
  mei->send(kWatch, {link});
  play(1);
  EXPECT_GT(mei->records[kWatch]["battle"][0]["round_info"].size(), 0U) << "she watches it once more";
}

TEST_F(RankArenaTest, ThoseBelowAreSwept) {
  setPower(1e8);
  setAmount(TOOL, kSweepTicket, 20);
  // One tap on the button for many spends five attempts, and 7 - 5 = 2 is what the wait below
  // looks for. Two are too few for the second tap, which therefore asks first.
  setAmount(RECOVER, E_ROLE_RECOVER_ATTR::BOS_SS_TIMES, 7);
  open();
  const int below = neighbourPlace(1);
  tapStep(below);
  untilOpen(kLineup);
  clickOn(kLineup, "panMain/panBowssAtk/btnBowssWipe");
  untilOpen(kSweep);
  clickOn(kSweep, "panMain/panFoot/panBtn/btnMany");
  until([this] { return attempts() == 2; }, "five sweeps");
  play(5);
  EXPECT_GT(Game->playerDB->getBowSsLeftTimesRecoverTime(), server_->now()) << "when the next one comes";
  clickOn(kSweep, "panMain/panFoot/panBtn/btnMany");
  EXPECT_TRUE(isOpen(kQuestion)) << "fewer than five are left";
}

TEST_F(RankArenaTest, PlacesEarnEachDayAndEachWeek) {
  setAmount(ASSETS, E_CURRENCY_ATTR::BOW_SS_SCORE, 100);
  std::map<std::string, int> letters;
  // Seven steps of a day cross exactly one change of the week, whatever weekday the clock starts
  // on. Hence seven daily letters but one weekly letter.
  for (int day = 0; day < 7; ++day) {
    server_->clockAhead += 86400;
    // Moving the clock alone hands out nothing here; the agenda has to work off what has fallen
    // due before the board and the letters are looked at.
    server_->world.agenda.catchUp();
    const Value place = server_->perform(server_.player(), Cmd::my_rank, Value::record({{"type", 19}}));
    const bool hasPoints = server_.player().has(ASSETS, E_CURRENCY_ATTR::BOW_SS_SCORE) > 0;
    EXPECT_EQ(place["rank"].toInt() > 0, hasPoints) << "the board begins anew with the week";
    const auto rivals = server::standingsOf(*server_.operator->(), E_RANK_TYPE::BOW_SS_WEEKLY);
    EXPECT_GE(rivals.size(), server_->neighbours.size()) << "nobody wins it by being alone";
  }
  for (const server::Letter& letter : server_.player().of<server::Letters>().all) {
    if (!letter.gifts.empty()) ++letters[letter.title];
  }
  // A title that never came is counted as 0 by the map's operator[], so a missing letter fails the
  // comparison.
  EXPECT_EQ(letters["天梯每日俸银"], 7);
  EXPECT_EQ(letters["天梯每周榜赏"], 1);
  EXPECT_EQ(letters["段位赛赛季榜赏"], 1);
  EXPECT_EQ(server_.player().has(ASSETS, E_CURRENCY_ATTR::BOW_SS_SCORE), 0) << "points are earned anew";
}

/// Computers hold the places between them.
TEST_F(RankArenaTest, TheBoardTellsThePlacesThatPlayersHold) {
  Game->rankCom->reqRankList(E_RANK_TYPE::BOW_SS_DAILY, 1, 100);
  play(0.5);
  const RankBoardData& board = *Game->rankDB->getRankInfoByType(E_RANK_TYPE::BOW_SS_DAILY);
  EXPECT_EQ(board.my_rank_data.rank, server::arenaPlaceOf(server_.player()));
  EXPECT_EQ(Game->rankDB->getMyRank(E_RANK_TYPE::BOW_SS_DAILY), board.my_rank_data.rank);
  for (const RankEntryData& entry : board.data) EXPECT_EQ(entry.value_2, entry.rank) << entry.name;
  ASSERT_FALSE(board.data.empty());
  // Entries ranked 4, 9 and 15 would give 15 > 3. Without gaps the last rank would equal the
  // number of entries.
  EXPECT_GT(board.data.back().rank, std::ssize(board.data));

  // Somebody without a place wins one. The board changes with the day.
  server::Player& newcomer = server_->getPlayer("mei");
  server::Player& holder = *server_->neighbours.front();
  newcomer.grant({{PLAYER, E_BASE_ATTR::POWER, 1e12}, {RECOVER, E_ROLE_RECOVER_ATTR::BOS_SS_TIMES, 1}});
  const Value request = Value::record({{"rank", server::arenaPlaceOf(holder)}, {"player_id", holder.id}});
  ASSERT_EQ(server_->perform(newcomer, Cmd::arena_fight, request)["code"], 0);
  // The first pass looks at the board on the day of the fight, which still names the old holder.
  // The second looks a day later.
  for (const bool isNextDay : {false, true}) {
    if (isNextDay) server_->clockAhead += 86400;
    std::map<int, const server::Player*> holders;
    for (const server::Standing& each : server::standingsOf(*server_.operator->(), E_RANK_TYPE::BOW_SS_DAILY))
      EXPECT_TRUE(holders.emplace(each.place, each.player).second) << each.place;
    // A place that is missing from the standings yields a null pointer here, which matches neither
    // player.
    EXPECT_EQ(holders[request["rank"].toInt<int>()], isNextDay ? &newcomer : &holder);
  }
}

TEST_F(RankArenaTest, PracticeWithAPlayerChangesNothing) {
  setPower(1e8);
  const std::int64_t before = attempts();
  Game->chatCom->openChatInfoUI(server_->neighbours.front()->id);
  untilOpen("chatInfoUI");
  clickOn("chatInfoUI", "panMain/panButtons/btnFright");
  untilOpen(kLineup);
  // The same button starts a ladder battle, but fight() can't be used: it waits for the ladder,
  // which was never opened.
  clickOn(kLineup, "panMain/panNormal/btnBattle");
  confirm();
  watchBattle();
  EXPECT_EQ(attempts(), before);
  EXPECT_TRUE(Game->bowDB->getBowRecord(Arena::ranks).empty());
}

/// Who is as strong as the computer that holds a place wins about half of the time.
TEST_F(RankArenaTest, EqualsAreInBalance) {
  constexpr int kFights = 20;
  int fights = 0;
  int victories = 0;
  for (const BowSsDailyAwardsConfigRow& row : BowSsDailyAwardsConfig.getRows()) {
    const server::Lineup computer =
        server::computerOf(static_cast<int>(row.def_dungeon), DungeonConfig.commend_power(row.def_dungeon));
    server::Lineup own = server::lineupOf(server_.player());
    // Equal power leaves the lineups themselves as the difference between the two sides.
    own.power = computer.power;
    for (int i = 0; i < kFights; ++i, ++fights) {
      victories += server_->battles.compute({.challenger = own, .defender = computer})["result"] == 1 ? 1 : 0;
    }
  }
  // Multiplied before it is divided, as 35 / 100 alone would be 0 in whole numbers. With 200
  // fights, 71 to 129 victories pass.
  EXPECT_GT(victories, fights * 35 / 100);
  EXPECT_LT(victories, fights * 65 / 100);
}

/// Whoever has moved meanwhile isn't fought by mistake.
TEST_F(RankArenaTest, APlaceThatHasChangedHandsIsShownAnew) {
  setPower(1e8);
  open();
  tapStep(neighbourPlace(-1));
  untilOpen(kLineup);
  server_->behaviours[26024] = {.error = 125};
  // Counted after the ladder has been opened, so that a further request must come from the refused
  // challenge.
  const std::size_t asked = server_.requests(26020).size();
  clickOn(kLineup, "panMain/panNormal/btnBattle");
  confirm();
  play(2);
  EXPECT_FALSE(isOpen("BattleView"));
  EXPECT_GT(server_.requests(26020).size(), asked);
}

}  // namespace
