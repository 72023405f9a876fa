/*
 * Checks how a player borrows companions from the members of his league for a fight, and what the
 * client's lineup screen knows of them. Offers are read from the server's reply to 27100 and
 * turned into the records that a challenge carries; these are then applied to a lineup, which
 * changes only if they are accepted.
 */
#include "config/DungeonConfig.h"
#include "server/Assists.h"
#include "server/fight/Lineup.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "ui/deploy/DeployCom.h"
#include "ui/league/LeagueDB.h"

namespace {

using engine::Value;

/// A player whose league is that of some neighbours.
class AssistsTest : public PlayTest {
 protected:
  Value ask(int command, const Value& request = {}) {
    return server_->perform(server_.player(), command, request);
  }
  /// The one that the nth member lends, as challenges name it.
  Value assist(std::size_t member, int position = 1) {
    const Value all = ask(27100);
    const Value& lender = all["league_atts"][member];
    return Value::record(
        {{"att_id", lender["att"][0]["id"]}, {"player_id", lender["player_id"]}, {"pos", position}});
  }
  int call(server::Lineup& lineup, const Value::List& assists) {
    return callAssists(*server_.operator->(), server_.player(), assists, lineup);
  }
  std::int64_t silver() { return server_.player().has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER); }
};

TEST_F(AssistsTest, MembersOfALeagueFightForEachOther) {
  server::Lineup lineup{.power = 1000, .fighters = {{.companion = 1}, {.companion = 2}}};
  server_.player().grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 1e6}});
  const std::int64_t before = silver();
  // Position 2 counts from one, so the borrowed companion goes to index 1, between the two of the
  // player's own.
  const Value chosen = assist(0, 2);
  EXPECT_EQ(call(lineup, {chosen}), 0);
  ASSERT_EQ(lineup.fighters.size(), 3);
  EXPECT_EQ(lineup.fighters[1].companion, chosen["att_id"].toInt());
  EXPECT_GT(lineup.power, 1000);
  EXPECT_LT(silver(), before);
  EXPECT_EQ(ask(27100)["league_atts"][0]["used"], 1);

  // Refused calls must leave the lineup as it was, hence still one fighter after both.
  server::Lineup next{.fighters = {{.companion = 1}}};
  EXPECT_NE(call(next, {chosen}), 0) << "once a day";
  EXPECT_NE(call(next, {assist(1), assist(2)}), 0) << "one at a time";
  EXPECT_EQ(next.fighters.size(), 1);

  Value another = assist(1);
  // The member lends a companion, but not the one with id 1, and that has a code of its own.
  EXPECT_EQ(call(next, {another.set("att_id", 1)}), 27100001) << "who lends him has chosen another one";
}

TEST_F(AssistsTest, TheLineupScreenKnowsThem) {
  Game->deployCom->openDeployUI({.dup_id = 1});
  play();
  const std::vector<LeagueHelpData> offered = Game->leagueDB->getSortHelpData();
  ASSERT_GT(offered.size(), 1);
  // The first entry of the list stands for no companion at all; offers begin at index 1.
  EXPECT_FALSE(offered.front().companion);
  EXPECT_FALSE(offered[1].playerName.empty());
  EXPECT_GT(offered[1].companion->level, 1);

  // What the player himself lends is chosen with 27101 and shows up in the next 27100.
  ask(27101, Value::record({{"id", 2101}}));
  EXPECT_EQ(ask(27100)["my_att"][0]["id"], 2101);
}

}  // namespace
