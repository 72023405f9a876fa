/*
 * Lets two clients, a host and a guest, play in one world and meet first as foes, then as allies.
 * Each runs the same fixture, but only the host prepares the server's state. In both, the first
 * function is the host's part and the second the guest's; within them the two keep step by waiting
 * for what the other's actions cause, such as the alarm or a report. The three scenes build on one
 * another, so their order matters.
 */
#include "data/StringCfgCom.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "rules/CastleMove.h"
#include "server/HomeCity.h"
#include "server/Leagues.h"
#include "server/World.h"
#include "support/MapTest.h"
#include "support/TwoClients.h"
#include "types/AttrType.h"
#include "ui/mail/MailCom.h"

namespace {

using engine::Widget;
using server::Castles;

bool isAttacked() { return Game->slgCom->isBeAttack(); }
bool isSafe() { return !isAttacked(); }

/// Two players of different leagues, whose castles stand side by side. The guest's is defended.
class WorldTogetherTest : public MapTest<TwoClientsTest> {
 protected:
  static constexpr const char* kCastle = "CCSlgPlayerInfo";
  static constexpr const char* kSpyReport = "CCSlgSpyReport";
  static constexpr const char* kWarReport = "CCSlgWarReport";

  WorldTogetherTest() {
    if (!isGuest()) prepare();
    openMap();
    Game->slgCom->reqMyMapInfo();
    const auto wait = [this] { play(1); };
    both(wait, wait);
    // Each gives its own castle's position and gets the other's, after a second in which the map
    // info can arrive.
    neighbour_ = exchange(Game->slgCom->getSelfPos());
  }

  void prepare() {
    server::Player& host = server_.player();
    for (server::Player* player : {&host, &guest()}) {
      arm(*player);
      arm(*player, server::kDefenceTeam);
      // A shield would keep the first attack out.
      player->of<server::HomeCity>().shieldEnd = 0;
      player->grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 10'000'000},
                     {E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 100'000},
                     {E_ROLE_ATTR_TYPE::TOOL, kCastleMoveItem, 5}});
    }
    host.grant({{E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::POWER, 9'000'000}});
    server::Leagues& leagues = server_->leagues;
    leagues.leave(guest());
    // A host in league 1 sends the guest to 2, any other host sends him to 1, so the two never
    // start as allies.
    leagues.join(guest(), *leagues.find(host.league == 1 ? 2 : 1));
    const int place = server_->world.ground.findFree(convertKeyToGrid(Castles::posOf(host)), 3);
    EXPECT_EQ(server_->world.castles.move(guest(), place), 0);
  }
  server::Player& guest() { return server_->getPlayer("bai"); }

  void attack() {
    tapTile(neighbour_, kCastle);
    // Questions may come before the team picker; the loop agrees to each until the picker opens.
    clickOn(kCastle, "panMain/panAnther/btnAck");
    while (!isOpen(kPicker)) clickOn(kQuestion, "panel/btn2");  // his stores are full, or he has a shield
    pickTeam();
    until([] { return stateOf(kTeam) == SLG_TEAM_STATE::Atk; }, "the march");
  }
  static bool isHome() { return stateOf(kTeam) == SLG_TEAM_STATE::Idle; }
  /// Reads the next report, and gives its first line.
  std::string readNews(std::size_t before) {
    // The caller must count before anything can bring the report, or a quick one would be included
    // and the wait go on.
    until([before] { return reports().size() > before; }, "the report");
    Game->mailCom->openMail(reports().front());
    untilOpen(kWarReport);
    return find<engine::Text>(kWarReport, "panMain/lvContent/panSummary/labResult").getString();
  }

  int neighbour_ = 0;  // where the other one's castle stands
};

// One story, as two clients take some time to start.
TEST_F(WorldTogetherTest, NeighboursFightAndHelpEachOther) {
  // The host comes while the guest watches an old battle. Both read of it.
  both(
      [this] {
        tapTile(neighbour_, kCastle);
        clickOn(kCastle, "panMain/panAnther/btnCheck");
        confirm();
        untilOpen(kSpyReport);
        EXPECT_TRUE(find<Widget>(kSpyReport, "panMain/lvContent/panDef").isVisible());
        // Counted after the spying, so that nothing it may have brought passes for the war report.
        const std::size_t before = reports().size();
        attack();
        EXPECT_EQ(readNews(before), stringCfgCom.content("slg_war_report_tips10"));
        until(isHome, "the team");
      },
      [this] {
        const std::size_t before = reports().size();
        // One less than the count lets the wait end at once and opens the old battle's report:
        // with one report it asks for more than 0. At least one must be there.
        readNews(before - 1);
        clickOn(kWarReport, "panMain/lvContent/panSummary/btnReplay");
        until(isAttacked, "the alarm");
        watchBattle();
        EXPECT_TRUE(isOpen("CCSlgBeAttack"));
        clickOn(kResult, "Panel_ui/btn_close");
        EXPECT_EQ(readNews(before), stringCfgCom.content("slg_war_report_tips13"));
        EXPECT_TRUE(isSafe());
      });

  // A shield keeps the next one out, until the guest strikes back. He thinks better of it, and then too late.
  both(
      [this] {
        const std::size_t before = reports().size();
        attack();
        readNews(before);
        // The shield went up while the march was under way, so the report tells of no battle.
        EXPECT_TRUE(find<Widget>(kWarReport, "panMain/lvContent/panUnfought").isVisible());
        until(isAttacked, "the alarm");
        until(isSafe, "his second thoughts");
      },
      [this] {
        until(isAttacked, "the alarm");
        tapTile(Game->slgCom->getSelfPos(), kCastle);
        clickOn(kCastle, "panMain/panSelf/btnOpenShield");
        clickOn("CCBuildingPingZhang", "panMain/btnMake");
        // The shield does not end the alarm by itself at once; the march already under way has to
        // be over first.
        until(isSafe, "the end of it");
        play(10);
        attack();
        const auto callBack = [this] {
          Game->slgCom->openSlgTeamMainView(SlgBaseCom::STATUS);
          play(0.5);
          const auto& teams = find<engine::ScrollView>("CCSlgTeamStatusUI", "scvStatus");
          tap(engine::get<Widget>(*CellWindow::of(teams)->getItems()[0], "panCard/panButtons/btnBack"));
          play(0.3);
        };
        callBack();
        confirm();
        EXPECT_EQ(stateOf(kTeam), SLG_TEAM_STATE::Back);
      });

  // Whoever helps is warned of those who were already on their way. It ends when the two part.
  both(
      [this] {
        server_->leagues.leave(guest());
        server_->leagues.join(guest(), *server_->leagues.leagueOf(server_.player()));
        const std::size_t before = reports().size();
        // The raid needs the guest without a shield, and the help needs him in the host's league,
        // so both are settled before either starts.
        guest().of<server::HomeCity>().shieldEnd = 0;
        ASSERT_TRUE(server_->world.roaming.raid(guest()));
        tapTile(neighbour_, kCastle);
        clickOn(kCastle, "panMain/panAnther/btnHelp");
        confirm();
        until(isAttacked, "his own alarm");
        play(1);
        // Puts the server's clock an hour ahead, so that the raid falls due without a long wait.
        // This comes after the host's own alarm, when his help already counts.
        server_->clockAhead += 3600;
        readNews(before);
        server_->leagues.leave(guest());
        until([] { return Game->slgCom->getMyHelpInfo().player_id == 0; }, "the end of his help");
        tapTile(neighbour_, kCastle);
        // Out of the league the guest is a foe again, and his castle offers the attack.
        EXPECT_TRUE(find<Widget>(kCastle, "panMain/panAnther/btnAck").isVisible());
      },
      [this] {
        const std::size_t before = reports().size();
        const auto isHelped = [] { return !Game->slgCom->getHelpMeInfos().empty(); };
        until(isAttacked, "the alarm");
        until(isHelped, "help");
        readNews(before);
        until([isHelped] { return !isHelped(); }, "the end of it");
      });
}

}  // namespace
