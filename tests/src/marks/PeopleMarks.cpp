/*
 * The walks read letters, answer friends, draw in the tavern and serve the league until none of it
 * waits. Much of it depends on other people, so the walks also act on the server: they end a
 * friendship, send an invitation in a leader's name or move the clock ahead. Lists are mostly
 * worked off from their first row, with the number of rounds taken from a store beforehand. Views
 * that open on the way are closed down to the screen that the walk goes on with.
 */
#include <algorithm>

#include "BuildSettings.h"
#include "config/LuckPoolConfig.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/ScrollView.h"
#include "server/Journeys.h"
#include "server/Leagues.h"
#include "support/MarkWalk.h"
#include "types/AttrType.h"
#include "types/SystemFuncType.h"
#include "ui/chat/FriendCom.h"
#include "ui/chat/FriendDB.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/mail/MailDB.h"
#include "ui/wards/TavernDB.h"
#include "util/component/CellWindow.h"

// Marks of letters, friends, the league and the tavern.
namespace {

const MarkWalk mail(E_SYSTEM_TYPE::MAIL, [](MarkTest& he) {
  he.enter();
  he.clickOn("MailBox", "panMain/panFoot/btnTake");
  he.closeNews();
  // Taking all attachments at once doesn't mean that each letter has been read, so the tabs are
  // gone through one by one.
  for (const int tab : {E_MAIL_TYPE::USERMAIL, E_MAIL_TYPE::SYSMAIL, E_MAIL_TYPE::SLGREPORT}) {
    he.choose("MailBox", "panMain/panTabs", tab);
    // The number is read once for each tab. With 3 unread letters it taps the first row three
    // times, which works as long as a read letter gives way to an unread one.
    for (int unread = Game->mailDB->getRedNumByType(tab); unread > 0; --unread) {
      he.tap(he.row("MailBox", "panMain/scvMails", 0, "row"));
      he.play(0.5);
      Game->uiManager->closeTopViewUntilViewShow("MailBox");
      he.play();
    }
  }
});

constexpr const char* kFriends = "FriendUI";

/// Somebody whom he has travelled with, as the server remembers it.
void travelWith(MarkTest& he, server::Player& other) {
  using engine::Value;
  // A global switch, so it is set before anything about the journey reaches the client.
  Build.TRAVEL_DB_CLOSED = false;
  he.player().of<server::Journeys>().log.push_back(
      Value::record({{"time", he.server().now()}, {"otherinfo", other.describe()}, {"state", 0}}));
  // Sent only when the entry is in the log, so that the client finds it there if it asks.
  he.player().push(24010, {});
  he.play(0.5);
}

const MarkWalk friends(E_SYSTEM_TYPE::FRIEND, [](MarkTest& he) {
  // A large bouquet comes before all else.
  he.clickOn("HudView", "panBottom/pan9/btn9");
  EXPECT_TRUE(MarkTest::isOpen("FlowersUI"));
  Game->uiManager->closeAllView();
  he.play();
  // Having looked at the flowers once is enough for their sign on the HUD to go.
  EXPECT_FALSE(MarkTest::find<engine::Widget>("HudView", "panBottom/pan9/btn9/panFlowerSpine").isVisible());

  he.enter();
  const auto letters = CellWindow::of(MarkTest::find<engine::ScrollView>(kFriends, "panMain/panManage/lv"));
  // Goes over the rows as they stood at the start and opens only those with a badge. The count in
  // the store is checked afterwards, as it also knows of messages that no row shows.
  for (engine::Widget* const row : letters->getItems()) {
    if (!engine::get<engine::Widget>(*row, "line/badge").isVisible()) continue;
    he.tap(engine::get<engine::Widget>(*row, "line"));
    he.play(0.5);
    Game->uiManager->closeTopViewUntilViewShow(kFriends);
    he.play(0.5);
  }
  EXPECT_EQ(Game->friendDB->getAllFriendMsgUnreadNum(), 0);

  // Who has blessed him may be his friend no more.
  server::Player& other = *he.server().neighbours.front();
  // Changed on the server alone, so the blessing that he already has must still be his to take.
  other.ties[he.player().id].isFriend = false;
  he.choose(kFriends, "panMain/panTabs", FriendCom::BLESS);
  he.clickOn(kFriends, "panMain/panBless/btnAll");
  he.closeNews();
  EXPECT_FALSE(Game->friendDB->isCanGetBless());

  constexpr int kWishes = 2;
  he.choose(kFriends, "panMain/panTabs", FriendCom::INTERACTION);
  he.choose(kFriends, "panMain/panInteraction/panSides", kWishes);
  he.clickOn(kFriends, "panMain/panInteraction/panChip/btnWish");
  he.tap(he.row("WishUI", "panMain/lv", 0, "panShow/btnUse"));
  he.play(0.5);
  // After his wish there is nothing for him to do until friends have given something, so no mark
  // may show in between.
  EXPECT_EQ(he.waiting(), 0);
  // Their gifts take time. Only when three have come does he collect them, so that none arrives
  // later and raises the mark again.
  he.until([] { return Game->friendDB->getMyChipData().got_num == 3; }, "friends with shards");
  he.tap(he.row(kFriends, "panMain/panInteraction/panChip/lv", 0, "line/btnGet"));
  he.play(0.5);
  he.closeNews();
  Game->uiManager->closeAllView();

  // The journey is added after the other marks are gone, so the record is the one thing left to
  // find.
  travelWith(he, other);
  he.enter();
  he.choose(kFriends, "panMain/panTabs", FriendCom::RECORD);
  he.tap(he.row(kFriends, "panMain/panRecord/lv", 0, "line/btnGet"));
  he.play(0.5);
});

constexpr const char* kTavern = "TavernUI";

/// Draws, and looks at what has come.
void draw(MarkTest& he, int pool, const char* button) {
  auto& list = MarkTest::find<engine::ListView>(kTavern, "panPage/panMain/lv");
  const auto& pools = list.getItems();
  // The entries carry their pool as a tag. It has to be in the list, since the result is used
  // without a check; its index is then what the list scrolls to.
  const auto entry = std::ranges::find(pools, pool, [](const auto& each) { return each->getTag(); });
  list.scrollToItem(static_cast<std::size_t>(entry - pools.begin()), 0);
  he.play();
  he.tap(engine::get<engine::Widget>(**entry, button));
  he.play(0.5);
  he.clickOn(kTavern, "panDivtSpine");
  // Asked again and again by until(). If something covers the tavern, it is closed, but the answer
  // is still no, so the tavern has to be showing at the start of a later call.
  const auto isBack = [] {
    const bool isSeen = Game->uiManager->isShow(kTavern);
    if (!isSeen) Game->uiManager->closeTopViewUntilViewShow(kTavern);
    return isSeen;
  };
  he.until(isBack, kTavern);
}

const MarkWalk tavern(E_SYSTEM_TYPE::WARDS, [](MarkTest& he) {
  constexpr int kPlain = 1;
  constexpr int kGolden = 2;
  constexpr int kOfGuests = 3;
  const auto enter = [&he] {
    he.enter();
    he.clickOn(kTavern, "panPage/panMain/panTabs/btnTongLing");
  };
  // Sets both kinds of tickets for the golden pool, whose ids come from its row in the table, and
  // lets the client hear of it.
  const auto setTickets = [&he](int one, int five) {
    he.setAmount(E_ROLE_ATTR_TYPE::TOOL, static_cast<int>(LuckPoolConfig.find(kGolden)->single_item_id), one);
    he.setAmount(E_ROLE_ATTR_TYPE::TOOL, static_cast<int>(LuckPoolConfig.find(kGolden)->multi_item_id), five);
    he.play();
  };
  he.setAmount(E_ROLE_ATTR_TYPE::PLAYER, E_BASE_ATTR::DH_ID, 1200);  // opens the golden one
  // Without tickets, one draw from each of the two pools has to be enough to clear the marks.
  setTickets(0, 0);
  enter();
  draw(he, kPlain, "panShow/btnBuyOne");
  draw(he, kGolden, "panShow/btnBuyOne");
  EXPECT_EQ(he.waiting(), 0);
  Game->uiManager->closeAllView();

  // One ticket of each kind now waits, and each of the two buttons uses up its own.
  setTickets(1, 1);
  enter();
  draw(he, kGolden, "panShow/btnBuyOne");
  draw(he, kGolden, "panShow/btnBuyTen");
  EXPECT_EQ(he.waiting(), 0);

  // An activity opens another pool on the fifth day.
  he.server().clockAhead += 4 * 86400;
  // Four days, or 345,600 seconds, have passed at once. The client gets some time to notice, and
  // then the two older pools can be drawn from again along with the new one.
  he.play(10);
  EXPECT_TRUE(TavernDB::isOpen(kOfGuests));
  enter();
  for (const int pool : {kPlain, kGolden, kOfGuests}) draw(he, pool, "panShow/btnBuyOne");
});

constexpr const char* kLeague = "LeagueMainUI";

void backToLeague(MarkTest& he) {
  Game->uiManager->closeTopViewUntilViewShow(kLeague);
  he.play(0.5);
}

const MarkWalk league(E_SYSTEM_TYPE::LEAGUE, [](MarkTest& he) {
  server::Leagues& leagues = he.server().leagues;
  // Kept from the start, because once he has left, the league can no longer be found through him,
  // and its leader is still needed.
  server::League& own = *leagues.leagueOf(he.player());
  he.setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 500'000);

  he.enter();
  // The ways used below stand behind this tab.
  he.choose(kLeague, "panFoot/panTabs", LeagueCom::Buttons);
  he.clickOn(kLeague, "panFoot/panWays/btnInfo");
  he.clickOn("LeagueInfoUI", "panMain/panMembers/btnApply");
  he.clickOn("LeagueApplyListUI", "panMain/panFoot/btnAccept");
  backToLeague(he);
  he.clickOn(kLeague, "panFoot/panWays/btnDonate");
  he.clickOn("LeagueDonateUI", "panMain/option1/btnDonate");
  backToLeague(he);
  // What he has got for it is enough for two levels.
  he.clickOn(kLeague, "panFoot/panWays/btnSkill");
  for (int level = 1; level <= 2; ++level) he.clickOn("LeagueSkillUI", "panMain/skill1/btnRaise");
  backToLeague(he);
  he.clickOn(kLeague, "panFoot/panWays/btnParty");
  he.untilOpen("LeaguePartyUI");
  he.clickOn("LeaguePartyUI", "btnClose");
  he.confirm();
  he.play(1);
  EXPECT_FALSE(MarkTest::find<engine::Widget>(kLeague, "panFoot/panWays/btnParty/panRed").isVisible());
  he.clickOn(kLeague, "panFoot/panWays/btnGift");
  // The number is read before the first gift is opened, and each round opens the one in the first
  // row.
  for (std::size_t gifts = Game->leagueDB->getGiftList().size(); gifts > 0; --gifts) {
    he.tap(he.row("CCLeagueAwardBox", "panMain/scvGifts", 0, "row/btnOpen"));
    he.play(0.5);
    he.closeNews();
  }
  backToLeague(he);
  // All that a member can do is done. What waits after this can only come from the invitation.
  EXPECT_EQ(he.waiting(), 0);

  // He leaves first and is invited afterwards, so the invitation reaches him as somebody without a
  // league. That is also why entering now leads to another screen than before.
  leagues.leave(he.player());
  he.server().perform(*leagues.leaderOf(own), 27002,
                      engine::Value::record({{"players", engine::Value::list({he.player().id})}}));
  he.play(1);
  he.enter();
  he.clickOn("LeagueUI", "panWays/btnInvite");
  // Turning the invitation down removes the mark as well; he doesn't have to join.
  he.tap(he.row("LeagueListUI", "panMain/scvLeagues", 0, "row/btnReject"));
  he.play(0.5);
});

}  // namespace
