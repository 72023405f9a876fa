/*
 * Plays one story through two clients on one server: the guest applies to the host's league and is
 * taken in, both go to the banquet and then sit down as a pair, and the host promotes the guest
 * until the guest can dismiss him. Each phase hands both() one function for the host and one for
 * the guest. Within a phase the clients don't call each other but wait on their own game state
 * with until() and untilOpen(). Each phase starts from what the one before has left behind, so
 * their order matters.
 */
#include <algorithm>

#include "engine/widgets/ScrollView.h"
#include "server/Leagues.h"
#include "support/TwoClients.h"
#include "types/AttrType.h"
#include "ui/common/PlayerComp.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/league/leagueParty/LeaguePartyDB.h"
#include "ui/role/PlayerDB.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Widget;

constexpr const char* kApplicants = "LeagueApplyListUI";
constexpr const char* kBanquet = "LeaguePartyUI";

/// Two players with a client each, the first of them alone in his league.
class LeagueTogetherTest : public TwoClientsTest {
 protected:
  static constexpr const char* kList = "LeagueListUI";
  static constexpr const char* kCard = "LeagueMemberDetailUI";
  static constexpr const char* kHall = "LeagueMainUI";
  static constexpr const char* kGround = "LeagueEnterUi";

  LeagueTogetherTest() {
    if (!isGuest()) prepare();
    play(1);
  }

  // Brings the league to the start of the story, and runs for the host alone. The host stays in
  // the league, as it is looked up through him, and becomes its leader.
  void prepare() {
    server::Player& guest = server_->getPlayer("bai");
    server::League& league = *server_->leagues.leagueOf(server_.player());
    for (server::Player* member : server_->leagues.membersOf(league)) {
      if (member != &server_.player()) server_->leagues.leave(*member);
    }
    server_->leagues.leave(guest);
    server_->neighbours.clear();
    server_.player().of<server::Membership>().job = E_LEAGUE_JOB::LEADER;
    league.isOpen = false;
    // joinTogether() waits for an applicant and then accepts the first row. An old entry here
    // would end that wait too early and let in somebody else.
    league.applicants.clear();
    // The lines above write to the server's data directly, so the change is announced once all of
    // it is done.
    server_->leagues.tell(league, {E_LEAGUE_UPDATE_ID::MEMBER, E_LEAGUE_UPDATE_ID::APPLY});
  }

  static bool isMember() { return Game->playerDB->isInLeague(); }
  static int getJob() { return Game->leagueDB->getMyData().my_job_id; }
  // Taps what lies at the path inside the list's first row. The list must have a row by then, as
  // front() is taken unchecked.
  void tapFirst(const char* screen, const char* view, const char* path) {
    tap(engine::get<Widget>(*CellWindow::of(find<engine::ScrollView>(screen, view))->getItems().front(),
                            path));
    play(0.5);
  }
  /// The card of the other one.
  void openCard() {
    const auto& members = Game->leagueDB->getLeagueData().member_list;
    const auto other = std::ranges::find_if(members, [](const LeagueMemberData& member) {
      return !Game->playerDB->isPlayerSelf(member.player_id);
    });
    ASSERT_NE(other, members.end());
    Game->leagueCom->openLeagueMemberDetailUI(*other);
    play(0.5);
  }
  void agree() { clickOn("ModalDialog", "panel/btn2"); }

  /// The host takes him in.
  void joinTogether() {
    both(
        [this] {
          // The guest applies at his own pace, so the host waits here before he opens the list.
          until([] { return Game->leagueDB->checkHasApplyPlayer(); }, "an applicant");
          Game->leagueCom->openLeagueApplyListUI();
          play(0.5);
          tapFirst(kApplicants, "panMain/scvPlayers", "row/btnAccept");
          leave(kApplicants, "panMain/btnClose");
        },
        [this] {
          Game->leagueCom->openLeagueListUI();
          untilOpen(kList);
          tapFirst(kList, "panMain/scvLeagues", "row/btnApply");
          until(isMember, "the answer");
          untilOpen(kHall);
        });
  }

  // Finds the figure on the road whose name differs from the player's own, passing over children
  // without a PlayerComp. It gives null while there is no such figure, so callers wait for a
  // result before they use it.
  static Widget* findOther() {
    for (const auto& child : find<Widget>(kGround, "panLayers/panGround/panRoad").getChildren()) {
      const auto* player = child->getPart<PlayerComp>();
      if (player && player->getPlayerName() != Game->playerDB->getPlayerName())
        return static_cast<Widget*>(child.get());
    }
    return nullptr;
  }
};

// One story, as two clients take some time to start.
TEST_F(LeagueTogetherTest, TwoPlayersShareALeague) {
  joinTogether();

  // Both want the same desk, and ask each other for company, at the same time.
  const auto enterBanquet = [this] {
    Game->uiManager->closeAllView();
    Game->leagueCom->openLeague(LeagueCom::Buttons);
    untilOpen(kHall);
    clickOn(kHall, "panFoot/panWays/btnParty");
    untilOpen(kBanquet);
    // The count of two below includes the other client, which comes in on its own; this gives it
    // time.
    play(1);
    EXPECT_GT(Game->leaguePartyDB->getMyPosData().desk_id, 0) << "each has a desk";
    EXPECT_EQ(Game->leaguePartyDB->getMemberCount(), 2);
    Game->uiManager->closeAllView();
  };
  both(enterBanquet, enterBanquet);
  const auto sitTogether = [this] {
    Game->leagueCom->openLeagueEnterUI();
    untilOpen(kGround);
    until([] { return findOther() != nullptr; }, "the other one");
    tap(engine::get<Widget>(*findOther(), "btnInvite"));
    play(1);
    agree();
    const Widget& board = find<Widget>(kGround, "panLayers/panGround/panRoad/panPair");
    until([&board] { return board.isVisible(); }, "two seats");
  };
  both(sitTogether, sitTogether);

  // The host hands over, and is shown the door in the middle of it.
  both(
      [this] {
        // These are the host's own jobs after each promotion of the guest: after the first he is
        // still LEADER, after the second the leadership has passed on and he is MANAGER.
        for (const int job : {E_LEAGUE_JOB::LEADER, E_LEAGUE_JOB::MANAGER}) {
          openCard();
          clickOn(kCard, "panMain/panButtons/btnPromote");
          agree();
          play(1);
          EXPECT_EQ(getJob(), job);
        }
        // The host doesn't close the ground himself. It goes when the guest dismisses him.
        until([] { return !isOpen(kGround); }, "the way out");
        EXPECT_FALSE(isMember());
      },
      [this] {
        // This comes true with the host's second promotion, so the dismissal can't overtake the
        // loop on the other side.
        until([] { return getJob() == E_LEAGUE_JOB::LEADER; }, "the leadership");
        openCard();
        clickOn(kCard, "panMain/panButtons/btnFire");
        agree();
        until([] { return !Game->leagueDB->isMyInLeagueCp() && !findOther(); }, "to be alone");
        EXPECT_EQ(Game->leagueDB->getLeagueData().member_num(), 1);
      });
}

}  // namespace
