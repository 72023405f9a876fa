/*
 * Plays the life of a league through its screens: founding, applying, inviting, promoting,
 * donating, gifts, settings and losing it. The tester's player begins as a member with gold, and
 * leagues and neighbours act on the server. Tests tap on the client and then compare LeagueDB and
 * PlayerDB with the server's own league. Steps handed to ask() look at the present state before
 * they tap, so that repeating them does no harm. After leaveLeague() the player has no league, and
 * league() may not be called until he has joined one.
 */
#include <algorithm>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "framework/RadioDecorator.h"
#include "server/Leagues.h"
#include "server/World.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/SlgType.h"
#include "ui/chat/ChatCom.h"
#include "ui/deploy/DelegateDeploy.h"
#include "ui/deploy/DeployCom.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/role/PlayerDB.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Value;
using engine::Widget;
using server::Membership;

constexpr const char* kHall = "LeagueMainUI";
constexpr const char* kInfo = "LeagueInfoUI";
constexpr const char* kCard = "LeagueMemberDetailUI";
constexpr const char* kList = "LeagueListUI";
constexpr const char* kSkills = "LeagueSkillUI";
constexpr const char* kGifts = "CCLeagueAwardBox";

/// An elder of a league, and the neighbours around him.
class LeagueTest : public TapTest {
 protected:
  LeagueTest() {
    skipTales();
    setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 5000);
    play(0.5);
  }

  // The league is looked up anew on each call, since tests change it. It is dereferenced
  // unchecked, so the player must be in one.
  server::League& league() { return *server_->leagues.leagueOf(server_.player()); }
  void leaveLeague() {
    // The departure happens on the server only; the second played here lets the client hear of it
    // and close what it has to.
    server_->leagues.leave(server_.player());
    play(1);
  }
  static void agree() { tap("ModalDialog", "panel/btn2"); }

  /// A tap into the cell of a list, as its records stand.
  void tapIn(const char* screen, const char* view, std::size_t place, const char* path) {
    const auto cells = CellWindow::of(OnScreen::find<engine::ScrollView>(screen, view))->getItems();
    // A failed assertion leaves only this function, not the test that called it; the message then
    // names the path that couldn't be tapped.
    ASSERT_LT(place, cells.size()) << path;
    tap(engine::get<Widget>(*cells[place], path));
    play(0.5);
  }
  void openCard(std::int64_t player) {
    // The row is found by the place in the default order of LeagueDB, so the screen must list its
    // members in the same order. For an unknown player the place equals the number of members,
    // which tapIn() reports.
    const auto members = Game->leagueDB->getSortMemberList();
    const auto found = std::ranges::find(members, player, &LeagueMemberData::player_id);
    tapIn(kInfo, "panMain/panMembers/scvMembers", static_cast<std::size_t>(found - members.begin()), "row");
  }
  int jobOf(server::Player& player) { return player.of<Membership>().job; }
};

TEST_F(LeagueTest, OpenScreensShowNothingMoreOfALeagueThatHeHasLost) {
  constexpr const char* kChat = "ChatUI";
  constexpr const char* kCompanions = "panMain/lv_attendant";
  Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::NORMAL_DUP, .dup_id = 1});
  // The filter leaves the companions that come by way of the league, so the count has to fall to 0
  // with the membership, although the screen stays open beneath the chat.
  untilOpen(kLineup);
  RadioDecorator::decorate(find<Widget>(kLineup, "panMain/panAttendantFilter"))
      .setRadioSelected(E_DEPLOY_ATT_FILTER::ASSIST);
  play(0.5);
  const auto countLent = [] {
    return CellWindow::of(OnScreen::find<engine::ScrollView>(kLineup, kCompanions))->getItems().size();
  };
  EXPECT_GT(countLent(), 1U);
  Game->chatCom->openChatUI(E_CHAT_CHANNEL::CN_LEAGUE);
  untilOpen(kChat);
  EXPECT_FALSE(OnScreen::find<Widget>(kChat, "panMain/panTips").isVisible());

  leaveLeague();
  // The chat stays open and has to change by itself: its tip appears as soon as there is no league
  // to talk to.
  EXPECT_TRUE(OnScreen::find<Widget>(kChat, "panMain/panTips").isVisible());
  Game->uiManager->closeView(kChat);
  play(0.5);
  EXPECT_EQ(countLent(), 0U);
}

TEST_F(LeagueTest, FoundedByTapsItFillsAndIsHandedOver) {
  leaveLeague();
  Game->leagueCom->openLeague();
  untilOpen("LeagueUI");
  clickOn("LeagueUI", "btnCreate");
  auto& name = OnScreen::find<engine::TextField>("LeagueCreateUI", "panMain/tfInput");
  // Both names are turned down on the client: a tip appears for each, and no 27001 has gone out to
  // the server.
  for (const char* const bad : {"", "松林a"}) {
    name.setString(bad);
    clickOn("LeagueCreateUI", "panMain/btnConfirm");
    EXPECT_NE(OnScreen::find<engine::Text>("LeagueCreateUI", "panMain/labTips").getString(), "") << bad;
  }
  EXPECT_TRUE(server_.requests(27001).empty());
  name.setString("松林堂");
  const auto found = [this] {
    if (isOpen("LeagueCreateUI")) clickOn("LeagueCreateUI", "panMain/btnConfirm");
  };
  ask(27001, found, [] { return isOpen(kHall); });
  EXPECT_EQ(Game->leagueDB->getMyData().my_job_id, E_LEAGUE_JOB::LEADER);
  // Founding has cost 200 of the 5000 that the constructor gave him.
  EXPECT_EQ(server_.player().has(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD), 4800);

  // Neighbours apply.
  league().isOpen = false;
  // A league that isn't open keeps its applicants on the list. Two of them have to wait there, so
  // that accepting them makes three members together with the founder.
  until([] { return Game->leagueDB->getLeagueData().apply_list.size() >= 2; }, "applicants");
  Game->leagueCom->openLeagueInfoUI();
  untilOpen(kInfo);
  clickOn(kInfo, "panMain/panMembers/btnApply");
  clickOn("LeagueApplyListUI", "panMain/panFoot/btnAccept");
  until([] { return Game->leagueDB->getLeagueData().member_num() >= 3; }, "new members");
  leave("LeagueApplyListUI", "panMain/btnClose");

  // One of them rises, and at last leads them all.
  const auto members = server_->leagues.membersOf(league());
  // The founder may stand first in the list or not; if he does, the second member is taken, so the
  // heir is never himself.
  server::Player& heir = *members[members[0] == &server_.player() ? 1 : 0];
  const auto promote = [&] {
    // This guard matters: the same button raises a follower to manager, but hands the lead to a
    // manager. A repeated tap would go one step too far.
    if (jobOf(heir) != E_LEAGUE_JOB::FOLLOWER) return;
    if (!isOpen(kCard)) openCard(heir.id);
    clickOn(kCard, "panMain/panButtons/btnPromote");
    if (isOpen("ModalDialog")) agree();
  };
  ask(27005, promote, [&] { return jobOf(heir) == E_LEAGUE_JOB::MANAGER; });
  play(1);
  openCard(heir.id);
  // The heir is a manager now, so this promotion makes him leader, and the founder becomes a
  // manager in exchange.
  clickOn(kCard, "panMain/panButtons/btnPromote");
  agree();
  play(1);
  EXPECT_EQ(jobOf(heir), E_LEAGUE_JOB::LEADER);
  EXPECT_EQ(Game->leagueDB->getMyData().my_job_id, E_LEAGUE_JOB::MANAGER);

  // On his own card the button means leaving. It comes after the handover, because a leader may
  // not go while others remain.
  openCard(server_.player().id);
  clickOn(kCard, "panMain/panButtons/btnFire");
  agree();
  play(1);
  EXPECT_FALSE(Game->playerDB->isInLeague());
  EXPECT_FALSE(isOpen(kInfo));
  EXPECT_FALSE(isOpen(kHall));
}

TEST_F(LeagueTest, WhoAppliesCanTakeItBackAndIsAccepted) {
  leaveLeague();
  Game->leagueCom->openLeagueListUI();
  untilOpen(kList);
  const auto& leagues = Game->leagueDB->getLeagueList();
  // The place is worked out once and used throughout, so it relies on the list keeping its order
  // while he applies and withdraws.
  const auto closed = std::ranges::find(leagues, 1, &LeagueListData::league_id);  // asks its leader first
  const auto place = static_cast<std::size_t>(closed - leagues.begin());
  const auto isApplied = [place] { return Game->leagueDB->getLeagueList()[place].isApply; };
  const auto apply = [&] {
    // A league already applied to shows btnUndo instead, so a second tap on btnApply is avoided.
    if (!isApplied()) tapIn(kList, "panMain/scvLeagues", place, "row/btnApply");
  };
  ask(27007, apply, isApplied);
  tapIn(kList, "panMain/scvLeagues", place, "row/btnUndo");
  EXPECT_FALSE(isApplied());
  apply();
  until([] { return Game->playerDB->isInLeague(); }, "an answer");
  untilOpen(kHall);
  EXPECT_FALSE(isOpen(kList));
}

TEST_F(LeagueTest, WhoIsTakenInElsewhereComesToTheHall) {
  leaveLeague();
  Game->leagueCom->openLeague();
  untilOpen("LeagueUI");
  clickOn("LeagueUI", "btnCreate");
  // The server takes him in while he is still about to found a league of his own. Both screens of
  // that plan have to give way to the hall.
  server_->leagues.join(server_.player(), *server_->leagues.find(1));
  untilOpen(kHall);
  EXPECT_FALSE(isOpen("LeagueUI"));
  EXPECT_FALSE(isOpen("LeagueCreateUI"));
}

TEST_F(LeagueTest, FriendsAreInvitedAndLeaguesFoundByName) {
  const std::size_t before = server_->leagues.membersOf(league()).size();
  Game->leagueCom->openLeagueInfoUI();
  untilOpen(kInfo);
  clickOn(kInfo, "panMain/panMembers/btnInvite");
  untilOpen("ContactUI");
  tapIn("ContactUI", "panMain/scvPlayers", 0, "line");
  clickOn("ContactUI", "panMain/panFoot/btnOk");
  // The invited friend answers in his own time, so the growth of the league on the server is
  // awaited.
  until([&] { return server_->leagues.membersOf(league()).size() > before; }, "an answer");

  leaveLeague();
  // The list opens on the invitations, but the search has to reach beyond them: exactly one row
  // may be marked as found.
  Game->leagueCom->openLeagueListUI(LeagueCom::Invitations);
  untilOpen(kList);
  clickOn(kList, "panMain/btnSearch");
  OnScreen::find<engine::TextField>("LeagueSearchUI", "panMain/tfInput").setString("听松阁");
  clickOn("LeagueSearchUI", "panMain/btnConfirm");
  const auto cells =
      CellWindow::of(OnScreen::find<engine::ScrollView>(kList, "panMain/scvLeagues"))->getItems();
  EXPECT_EQ(std::ranges::count_if(
                cells, [](Widget* cell) { return engine::get<Widget>(*cell, "row/panFound").isVisible(); }),
            1)
      << "also from among the invitations";
}

TEST_F(LeagueTest, InvitationsAreAnsweredOneByOne) {
  leaveLeague();
  for (const int id : {1, 2, 3}) {
    server::League& each = *server_->leagues.find(id);
    // Each invitation is sent by the leader of the league concerned, as a request of his own.
    server_->perform(*server_->leagues.leaderOf(each), 27002,
                     Value::record({{"players", Value::list({server_.player().id})}}));
  }
  play(0.5);
  Game->leagueCom->openLeague();
  untilOpen("LeagueUI");
  clickOn("LeagueUI", "panWays/btnInvite");
  untilOpen(kList);
  ASSERT_EQ(Game->leagueDB->getLeagueInviteList().size(), 3);
  // The third league is remembered before anything is rejected. Once the second row is gone, the
  // third moves up to place 1, which is why the same place is tapped again for accepting.
  const std::int64_t last = Game->leagueDB->getLeagueInviteList()[2].league_id;
  tapIn(kList, "panMain/scvLeagues", 1, "row/btnReject");
  ASSERT_EQ(Game->leagueDB->getLeagueInviteList().size(), 2);
  tapIn(kList, "panMain/scvLeagues", 1, "row/btnAccept");
  untilOpen(kHall);
  EXPECT_EQ(Game->playerDB->getLeagueID(), last);
}

TEST_F(LeagueTest, ADonationBuysSkillsAndThesePower) {
  setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 500'000);
  Game->leagueCom->openLeague(LeagueCom::Buttons);
  untilOpen(kHall);
  clickOn(kHall, "panFoot/panWays/btnDonate");
  const std::size_t before = server_.requests(27017).size();
  const auto& donate = OnScreen::find<Widget>("LeagueDonateUI", "panMain/option1/btnDonate");
  const auto give = [this, &donate] {
    tap(donate);
    play(0.3);
  };
  ask(27009, give, [] { return !Game->leagueDB->isCanDonate(); });
  EXPECT_FALSE(donate.isVisible());
  // The donation changes the league's data, so the client must have asked for them again of its
  // own accord.
  EXPECT_GT(server_.requests(27017).size(), before);
  EXPECT_EQ(Game->leagueDB->getMyData().cur_contribution, 100);
  clickOn("LeagueDonateUI", "panMain/btnClose");
  // News about the members arrive after the donation and may not make it possible a second time.
  server_->leagues.tell(league(), {E_LEAGUE_UPDATE_ID::MEMBER});
  play(0.5);
  EXPECT_FALSE(Game->leagueDB->isCanDonate()) << "once a day";

  clickOn(kHall, "panFoot/panWays/btnSkill");
  untilOpen(kSkills);
  const std::int64_t power = Game->playerDB->getRoleFightPower();
  // The value holds more than the level, which is the remainder by 10000; a skill raised once
  // gives 1.
  const auto level = [] { return Game->leagueDB->getLeagueSkillList().at(E_L_SKILL_TYPE::ATK) % 10000; };
  ask(
      27029, [&] { tap(kSkills, "panMain/skill1/btnRaise"); }, [&] { return level() == 1; });
  EXPECT_GT(Game->playerDB->getRoleFightPower(), power);
  // The donation brought 100, and the first raise has taken 50 of it.
  EXPECT_EQ(Game->leagueDB->getMyData().cur_contribution, 50);
}

TEST_F(LeagueTest, NewGiftsWaitForWhoHasLeftNoLeagueOfLate) {
  constexpr int kMost = 100;
  server::Player& player = server_.player();
  server::League& home = league();
  server::Player& friendly = *server_->leagues.leaderOf(home);
  // The gifts are asked from the server, so what the client would hide or drop plays no part here.
  const auto gifts = [&] { return server_->perform(player, 27120, {})["gift_list"].size(); };
  const auto give = [&](double count) { friendly.grant({{E_ROLE_ATTR_TYPE::LEAGUE_GIFT, 1, count}}); };
  const std::size_t before = gifts();
  server_->leagues.leave(player);
  // Returning to the same league doesn't help: the departure still counts, and the gift that
  // follows passes him by.
  server_->leagues.join(player, home);
  give(1);
  EXPECT_EQ(gifts(), before) << "as he has been warned";
  // This is one second more than a day, after which new gifts reach him again. 120 are given, but
  // the list is cut at 100.
  server_->clockAhead += 86401;
  give(kMost + 20);
  EXPECT_EQ(gifts(), kMost);
}

TEST_F(LeagueTest, GiftsAreOpenedOneByOneOrAllAtOnce) {
  setAmount(E_ROLE_ATTR_TYPE::PLAYER, E_ROLE_ATTR::VIP_EXP, 1e6);
  play(3);
  Game->uiManager->closeAllView();  // those that celebrate it
  Game->leagueCom->openLeague(LeagueCom::Buttons);
  untilOpen(kHall);
  clickOn(kHall, "panFoot/panWays/btnGift");
  const auto count = [] { return Game->leagueDB->getGiftList().size(); };
  ASSERT_EQ(count(), 3);
  // The last entry of the list is the oldest, and so is the last row on the screen. openIt relies
  // on both having the same order.
  const std::int64_t oldest = Game->leagueDB->getGiftList().rbegin()->first;
  const auto isOpened = [oldest] { return !Game->leagueDB->getGiftList().contains(oldest); };
  const auto openIt = [&] {
    const std::size_t place = count() - 1;  // the newest come first
    // Once the oldest is gone, the last row would belong to another gift, so a repeated step may
    // not tap it.
    if (!isOpened()) tapIn(kGifts, "panMain/scvGifts", place, "row/btnOpen");
  };
  ask(27122, openIt, isOpened);
  leave("GetGoodsView", "panel/btn");
  // This button opens the two that remain in one go.
  clickOn(kGifts, "panMain/btnConfirm");
  until([&count] { return count() == 0; }, "the last one");
  leave("GetGoodsView", "panel/btn");
  clickOn(kGifts, "panMain/btnRecord");
  auto& log = OnScreen::find<engine::ScrollView>("CCLeagueAwardRecord", "panMain/scvGifts");
  for (Widget* gift : CellWindow::of(log)->getItems())
    EXPECT_NE(engine::get<engine::Text>(*gift, "row/txtAward").getString(), "") << "none is empty";
}

TEST_F(LeagueTest, AnItemMovesTheCastleToTheLeader) {
  server::Castles& castles = server_->world.castles;
  server::Player& leader = *server_->leagues.leaderOf(league());
  // Both need a castle on the map before one can be moved towards the other.
  castles.settle(leader);
  castles.settle(server_.player());
  setAmount(E_ROLE_ATTR_TYPE::TOOL, LEAGUE_MOVE_CASTLE_ID, 1);
  play(1);
  Game->leagueCom->openMoveCastle();
  play(1);
  agree();
  play(1);
  EXPECT_EQ(server_.player().has(E_ROLE_ATTR_TYPE::TOOL, LEAGUE_MOVE_CASTLE_ID), 0);
  // Positions are kept as keys and have to be turned into grid coordinates before they can be
  // compared. At most 12 fields may lie between the castles on either axis, and the item must be
  // used up.
  const SlgGrid own = convertKeyToGrid(server::Castles::posOf(server_.player()));
  const SlgGrid there = convertKeyToGrid(server::Castles::posOf(leader));
  EXPECT_LE(std::abs(own.x - there.x), 12);
  EXPECT_LE(std::abs(own.y - there.y), 12);
}

TEST_F(LeagueTest, RefusedConditionsAreChosenNoMore) {
  Game->leagueCom->openLeagueSettingUI();
  untilOpen("LeagueSettingUI");
  const bool isOpenBefore = league().isOpen;
  // The choice of a rank is refused, so the screen has to forget it. The next request goes through
  // and would otherwise carry that rank to the server along with the switched cbAuto.
  server_->behaviours[27004] = {.error = 1};
  tapIn("LeagueSettingUI", "panMain/scvRanks", 3, "cb");
  server_->behaviours.clear();
  clickOn("LeagueSettingUI", "panMain/cbAuto");
  EXPECT_EQ(league().isOpen, !isOpenBefore);
  EXPECT_EQ(league().lowestRank, 0) << "the refused one doesn't go along";
}

TEST_F(LeagueTest, NewsLeaveTheNoticeAloneThatIsBeingWritten) {
  Game->leagueCom->openLeague(LeagueCom::Notice);
  untilOpen(kHall);
  EXPECT_NE(OnScreen::find<engine::Text>(kHall, "panFoot/panNotice/panText/txtNotice").getString(), "");
  clickOn(kHall, "panFoot/panNotice/btnChange");
  auto& field = OnScreen::find<engine::TextField>(kHall, "panFoot/panNotice/panText/tfNotice");
  field.setString("今日喝茶");
  // Experience makes the server send news of the league while the field is open. Refreshing the
  // screen may not overwrite what has been typed.
  server_->leagues.addExp(league(), 10);
  play(1);
  EXPECT_EQ(field.getString(), "今日喝茶");
  const auto save = [this, &field] {
    // The field disappears once the notice is saved, and with it the reason to tap again.
    if (field.isVisible()) clickOn(kHall, "panFoot/panNotice/btnSave");
  };
  ask(27006, save, [&field] { return !field.isVisible(); });
  EXPECT_EQ(league().notice, "今日喝茶");
  EXPECT_EQ(OnScreen::find<engine::Text>(kHall, "panFoot/panNotice/panText/txtNotice").getString(),
            "今日喝茶");
}

TEST_F(LeagueTest, WithTheLeagueItsScreensGo) {
  LeagueCom& com = *Game->leagueCom;
  const std::pair<const char*, std::function<void()>> kScreens[] = {
      {kHall, [&com] { com.openLegaueMainUI(); }},
      {kInfo, [&com] { com.openLeagueInfoUI(); }},
      {"LeagueApplyListUI", [&com] { com.openLeagueApplyListUI(); }},
      {"LeagueSettingUI", [&com] { com.openLeagueSettingUI(); }},
      {kCard, [&com] { com.openLeagueMemberDetailUI({.player_id = 5, .job_id = E_LEAGUE_JOB::FOLLOWER}); }},
      {"LeagueDonateUI", [&com] { com.openLeagueDonateUI(); }},
      {kSkills, [&com] { com.openLeagueSkillUI(); }},
      {kGifts, [&com] { com.openLeagueGiftUI(); }},
      {"CCLeagueAwardRecord", [&com] { com.openLeagueGiftLogUI(); }},
  };
  // Nine screens are gone through twice, first openly and then beneath another scene. In the
  // second case the league is lost while the screen is covered, and it must be closed soon after
  // the scene above has gone.
  for (const bool isInBattle : {false, true}) {
    for (const auto& [screen, open] : kScreens) {
      SCOPED_TRACE(std::string(screen) + (isInBattle ? " below a battle" : ""));
      open();
      untilOpen(screen);
      if (isInBattle) engine::director().pushScene(std::make_shared<engine::Scene>());
      leaveLeague();
      if (isInBattle) engine::director().popScene();
      play(0.5);
      EXPECT_FALSE(isOpen(screen));
      // The next round needs a league again. He comes back as a manager of league 1, whatever
      // league he began in, and the assertion stops the test if that fails.
      server_->leagues.join(server_.player(), *server_->leagues.find(1), E_LEAGUE_JOB::MANAGER);
      play(1);
      ASSERT_TRUE(Game->playerDB->isInLeague());
    }
  }
}

}  // namespace
