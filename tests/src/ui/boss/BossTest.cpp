/*
 * Plays the world boss from the player's side: waking him, entering his scene, losing, reviving
 * and winning, while others come and go. Taps go through the views, and the outcome is read from
 * the client's BossDB and from the server's records. He has to be awake, or about to wake, before
 * his scene opens; enter() sees to that, and fight() goes on from the scene to the battle's
 * result, which the test closes itself. Longer times are passed by moving the server's clock ahead
 * and then calling play().
 */
#include <algorithm>
#include <cmath>
#include <string>

#include "RichParams.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Text.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "server/EventRecords.h"
#include "server/Letters.h"
#include "support/OtherClient.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/BossType.h"
#include "types/ContentType.h"
#include "types/TimeActivityType.h"
#include "ui/boss/BossCom.h"
#include "ui/boss/BossDB.h"
#include "ui/chat/ChatDB.h"
#include "ui/chat/ChatMsgData.h"
#include "ui/timeActivity/TimeActivityDB.h"

namespace {

using engine::Value;
using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;
using namespace E_BOSS_ROLE_STATE;

constexpr const char* kScene = "BossUI";
constexpr const char* kEnd = "BossResultUI";

/// A player while the world boss is awake.
class BossTest : public TapTest {
 protected:
  BossTest() {
    setAmount(ASSETS, E_CURRENCY_ATTR::GOLD, 10000);
    settleIn();
  }

  void wakeBoss() {
    // He stays awake for 600 seconds; WhoOnlyLooksOnSeesTheEndAsWell moves the clock by as much to
    // reach the end.
    server_->perform(server_.player(), 16000, Value::record({{"text", "boss 600"}}));
    play();
  }
  void enter() {
    wakeBoss();
    Game->bossCom->openBossUI();
    untilOpen(kScene);
    // Time for the walk in from the door, so that a test begins with the player at his place.
    play(2);
  }
  void fight() {
    clickOn(kScene, "panFoot/panBattle/btnBattle");
    untilOpen(kLineup);
    startBattle();
    watchBattle();
  }
  static bool isShown(const char* path) { return find<Widget>(kScene, path).isVisible(); }

  const BossDB& db_ = *Game->bossDB;
};

TEST_F(BossTest, TheWorldTellsThatHeIsAwakeAndLeadsThere) {
  wakeBoss();
  const auto& news = Game->chatDB->getSystemMsg();
  ASSERT_FALSE(news.empty());
  ASSERT_EQ(news.back().param.size(), 1U);
  const std::vector<RichElement> link = parseParam(news.back().param.front(), E_CONTENT_TYPE::STRING);
  // Does what a tap on the link in the message would do.
  link.front().callBack();
  untilOpen(kScene);
}

TEST_F(BossTest, EverybodyFightsTogether) {
  Game->bossCom->openBossUI();
  play(1);
  EXPECT_FALSE(isOpen(kScene)) << "he sleeps";
  enter();
  EXPECT_EQ(db_.getMemberList().size(), 12) << "eleven others";
  const std::size_t walks = server_.requests(Cmd::boss_move).size();
  tap(kScene, "scvMap/panMap/panMove");
  // The second tap at the same spot must not send a second walk, as the count below shows.
  tap(kScene, "scvMap/panMap/panMove");
  play(3);
  EXPECT_EQ(server_.requests(Cmd::boss_move).size(), walks + 1);

  ask(
      Cmd::boss_inspire,
      [this] {
        clickOn(kScene, "panFoot/panBattle/btnInspire");
        confirm();
      },
      [this] { return db_.getBossBuffTimes() >= 1; }, 2);

  // The battle is asked for, but the ranking is opened right after. The lineup must not come up
  // over it, even seconds later.
  tap(kScene, "panFoot/panBattle/btnBattle");
  clickOn(kScene, "panWays/btnRank");
  play(4);
  EXPECT_FALSE(isOpen(kLineup)) << "he looks at something else";
  leave("Ranking", "panMain/btnClose");

  const std::int64_t hp = db_.getBossHp();
  fight();
  clickOn(kResult, "Panel_ui/btn_close");
  play(2);
  EXPECT_LT(db_.getBossHp(), hp);
  EXPECT_EQ(db_.getMyState(), DEAD);
  EXPECT_TRUE(isShown("panFoot/panRevive"));

  const auto revive = [this] {
    clickOn(kScene, "panFoot/panRevive/btnRevive");
    confirm();
    play(1);
  };
  // A refused revival leaves him dead and opens no lineup. The accepted one further down makes him
  // idle and leads to the lineup without another tap.
  server_->behaviours[Cmd::boss_revive].error = 1;
  revive();
  EXPECT_EQ(db_.getMyState(), DEAD);
  EXPECT_FALSE(isOpen(kLineup)) << "refused";
  server_->behaviours.clear();
  revive();
  EXPECT_EQ(db_.getMyState(), IDLE);
  untilOpen(kLineup);  // and on it goes
  clickOn(kLineup, "panMain/btnClose");

  clickOn(kScene, "panWays/btnRank");
  untilOpen("Ranking");
  leave("Ranking", "panMain/btnClose");
  leave(kScene, "btnClose");
  EXPECT_EQ(server_.requests(Cmd::boss_move).back().command, Cmd::boss_move);
  play(1);
  server::Player& other = server_->getPlayer("other");
  // Asked as another player, since the point is that the others no longer get him in their list.
  const Value present = server_->perform(other, 29122, {});
  for (const Value& member : present["minfo"].items()) EXPECT_NE(member["id"], server_.player().id);
}

/// Somebody else who plays comes in, walks, speaks, fights, and leaves: each step shows at once.
TEST_F(BossTest, TwoPlayersSeeEachOther) {
  enter();
  const auto mei = server_.join("mei");
  play(0.5);
  const std::int64_t id = server_->getPlayer("mei").id;
  // She is looked up anew each time, because a message may change the list and an iterator from
  // before might no longer hold.
  const auto find = [&] { return std::ranges::find(db_.getMemberList(), id, &BossMember::player_id); };
  const auto go = [&](int x, int y) {
    mei->send(Cmd::boss_move, {2, Value::list({x, y})});
    play(1);
  };
  go(200, 300);
  ASSERT_NE(find(), db_.getMemberList().end());
  EXPECT_EQ(find()->place, (engine::Vec2{200, 300}));

  const std::int64_t hp = db_.getBossHp();
  mei->send(Cmd::boss_battle, {0});
  play(0.3);
  EXPECT_LT(db_.getBossHp(), hp);
  // The damage counts at once, but she is shown fighting for a few seconds before she is shown
  // dead.
  EXPECT_EQ(BossDB::getShownState(*find()), BATTLE);
  play(6);
  EXPECT_EQ(BossDB::getShownState(*find()), DEAD);

  clickOn(kScene, "panFoot/panBattle/btnBattle");
  fightOut();
  EXPECT_LT(mei->records[29123]["hp"].toInt(), hp) << "she sees what he has done";
  // The place 0, 0 means leaving. She stays in the list and is marked by hasLeft().
  go(0, 0);
  EXPECT_TRUE(find()->hasLeft());
}

/// The end comes while the player watches his own last blow.
TEST_F(BossTest, WhoBeatsHimSeesTheResultAfterwards) {
  enter();
  // Strong enough to beat him in a single fight.
  setPower(1e12);
  fight();
  // He is beaten already, but the end has to wait until the player has closed the result of his
  // own battle.
  EXPECT_FALSE(isOpen(kEnd));
  clickOn(kResult, "Panel_ui/btn_close");
  untilOpen(kEnd);
  EXPECT_FALSE(isOpen(kScene));
  EXPECT_TRUE(find<Widget>(kEnd, "panMain/txtSuccess").isVisible());
  EXPECT_EQ(find<engine::Text>(kEnd, "panMain/txtKiller").getString(), server_.player().name);
  leave(kEnd, "panMain/btnClose");
  // The end also empties the list of those present, as another player sees it.
  EXPECT_EQ(server_->perform(server_->getPlayer("other"), 29122, {})["minfo"].size(), 0) << "all have left";
  Game->bossCom->openBossUI();
  play(1);
  EXPECT_FALSE(isOpen(kScene)) << "until tomorrow";
}

TEST_F(BossTest, PlacesEarnLettersAndTheBoardsBeginAnew) {
  const auto count = [this] {
    return std::ranges::count(server_.player().of<server::Letters>().all, "上古魔神个人排行",
                              &server::Letter::title);
  };
  const auto& records = server_.player().of<server::EventRecords>();
  enter();
  setPower(1e12);
  fight();
  EXPECT_EQ(count(), 0);
  EXPECT_EQ(records.bossFights, 1);
  // The letter for the place comes once the next day has begun; right after the fight there is
  // none.
  server_->clockAhead += 86400;
  play(6);
  EXPECT_EQ(count(), 1);
  // The boards are looked at after he has woken a second time, which is when the damage of the
  // last fight has to be gone.
  wakeBoss();
  EXPECT_EQ(records.bossDamage, 0);
}

/// He strolls in from the door while the player already knows what he wants.
TEST_F(BossTest, ATapOnTheWayInLeadsToTheFight) {
  wakeBoss();
  Game->bossCom->openBossUI();
  untilOpen(kScene);
  // Both taps come before the walk is over. They have to be remembered as one wish and lead to the
  // lineup on arrival.
  tap(kScene, "panFoot/panBattle/btnBattle");
  tap(kScene, "panFoot/panBattle/btnBattle");
  untilOpen(kLineup);
}

TEST_F(BossTest, WhoOnlyLooksOnSeesTheEndAsWell) {
  enter();
  server_->clockAhead += 600;
  untilOpen(kEnd);
  EXPECT_FALSE(isOpen(kScene));
  EXPECT_TRUE(find<Widget>(kEnd, "panMain/txtFailure").isVisible());
  // He has dealt no blow, so there is no place to show and the text says none.
  EXPECT_EQ(find<engine::Text>(kEnd, "panMain/txtRank").getString(), "无");
}

/// Ten minutes before he wakes up there is a place to wait for him.
TEST_F(BossTest, WhoWaitsForHimSeesHimWakeUp) {
  constexpr double kDay = 86400;
  constexpr double kNoon = 4 * 3600;  // in universal time
  const double now = server_->now();
  // Takes away the time of day and goes to five minutes before noon on the next day. At 10:00
  // universal time, 36000 seconds, this adds 14400 - 300 - 36000 + 86400 = 64500 and arrives at
  // 03:55. The extra day keeps the clock from going backwards at any hour.
  server_->clockAhead += kNoon - 300 - std::fmod(now, kDay) + kDay;
  play(2);
  Game->bossCom->openBossUI();
  untilOpen(kScene);
  play(1);
  EXPECT_TRUE(isShown("panFoot/txtStart"));
  // Before he wakes there are no hit points to show, so the text stays empty.
  EXPECT_EQ(find<engine::Text>(kScene, "panHp/txtHp").getString(), "");
  // One second more than the five minutes that were left.
  server_->clockAhead += 301;
  play(3);
  EXPECT_TRUE(isShown("panFoot/panBattle"));
  EXPECT_GT(db_.getBossTotalHp(), 0);
}

TEST_F(BossTest, HeIsFoughtByItselfFromARankOn) {
  enter();
  const auto tick = [this] {
    clickOn(kScene, "panWays/btnSetting");
    clickOn("BossSettingUI", "panMain/panBattle/check");
  };
  tick();
  // The player's rank is too low, so the box stays unticked and the ways to raise it are offered.
  EXPECT_FALSE(find<engine::CheckBox>("BossSettingUI", "panMain/panBattle/check").isSelected());
  EXPECT_TRUE(isOpen("GainWayUI"));
  Game->uiManager->closeView("GainWayUI");
  clickOn("BossSettingUI", "panMain/btnClose");
  // Set directly, as the box can't be ticked at this rank. The battle then has to begin without a
  // tap, and only once.
  Game->bossDB->settings.autoBattle = true;
  until([] { return isOpen("BattleView"); }, "the battle");
  EXPECT_EQ(server_.requests(Cmd::boss_battle).size(), 1);
}

TEST_F(BossTest, ALoserIsSeenFightingAtFirst) {
  // Feeds the client a list with one other member, so that his states can follow each other
  // without a real fight.
  const auto tell = [](int state, int x = 300) {
    const Value entry = Value::record({{"id", 77}, {"pos", Value::list({x, 400})}, {"state", state}});
    Game->bossDB->onProtocol(29122, Value::record({{"minfo", Value::list({entry})}}));
  };
  const auto state = [this] { return BossDB::getShownState(db_.getMemberList().back()); };
  tell(IDLE);
  // Going from idle to dead means that he has just fought and lost, so he is shown fighting for a
  // while. Being told idle again ends that at once; otherwise he is shown dead when the time is
  // over.
  tell(DEAD);
  EXPECT_EQ(state(), BATTLE);
  tell(IDLE);
  EXPECT_EQ(state(), IDLE) << "revived meanwhile";
  tell(DEAD);
  play(6);
  EXPECT_EQ(state(), DEAD);
  EXPECT_FALSE(BossDB::checkIsInMyLeague(0)) << "nobody is in no league";
}

TEST_F(BossTest, TheHoursComeFromTheServer) {
  TimeActivityDB& db = *Game->timeActivityDB;
  const auto entry = [](double time) { return Value::record({{"id", 1000}, {"time", time}}); };
  const auto isOpen = [&db] { return db.checkActOpenByType(E_TIME_ACT_TYPE::BOSS); };
  const double soon = TimeUtil->getCurTimeStamp() + 50;
  // An activity that is announced but hasn't begun counts as open, and the text counts down to its
  // time: 50 seconds ahead gives 00:50.
  db.onProtocol(29004, Value::record({{"pre_open", Value::list({entry(soon)})}}));
  EXPECT_TRUE(isOpen()) << "he may be awaited";
  ASSERT_EQ(db.getCurShowActivityId(), 1000);
  EXPECT_EQ(db.getActTrackerContent(1000), "上古魔神即将开启(00:50)");
  const Value pair = Value::list({1000, 90});
  // The same message opens and closes the activity. The closing wins, but the time 90 from the
  // opening is still kept.
  db.onProtocol(29004, Value::record({{"open", Value::list({pair})}, {"close", Value::list({1000})}}));
  EXPECT_FALSE(isOpen());
  EXPECT_EQ(db.getActDataByType(E_TIME_ACT_TYPE::BOSS)->time, 90);
  EXPECT_EQ(db.getActTrackerContent(1000), "");
  // A message without lists clears what was known before instead of leaving it as it was.
  db.onProtocol(29004, {});
  EXPECT_FALSE(isOpen());
  EXPECT_FALSE(db.getCurShowActivityId());
  EXPECT_FALSE(db.getActDataByType(E_TIME_ACT_TYPE::BOSS));
}

}  // namespace
