/*
 * Plays the daily dungeons from the player's side: taps and requests go out, play() gives the test
 * server time to answer, and the checks then read the client's data, the widgets or the server's
 * own player. The fixture makes the player strong enough to win and fetches the dungeon data once,
 * so the tests can start from a known list. Victories are mostly won through win(), which skips
 * the screen, and choose() then turns the screen to the dungeon under test. Several tests change
 * the server's answers beforehand to see what the client keeps when it is refused or sent less.
 */
#include "config/DailyDungeonConfig.h"
#include "config/DungeonConfig.h"
#include "config/ShopConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Text.h"
#include "framework/Display.h"
#include "plateform/battle/models/BattleCom.h"
#include "server/Battles.h"
#include "server/Companions.h"
#include "server/GameServer.h"
#include "server/Lineups.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/dailyDungeon/DailyDungeonCom.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/dungeon/StageGate.h"
#include "ui/tool/ToolDB.h"

namespace {

using engine::Widget;
using namespace E_ROLE_ATTR_TYPE;

constexpr const char* kScreen = "Liudao";
constexpr int kDungeon = 1001;
constexpr int kChallenge = 22022;

/// A strong player before the daily dungeons.
class DailyDungeonComTest : public PlayTest, public OnScreen {
 protected:
  // The grants come before the two requests, so the data the client fetches already counts
  // progress 900 and the high power that win() relies on.
  DailyDungeonComTest() {
    Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
    skipTales();
    set(PLAYER, E_ROLE_ATTR::DUP_PROCESS, 900);
    set(PLAYER, E_BASE_ATTR::POWER, 1e7);
    set(ASSETS, E_CURRENCY_ATTR::GOLD, 10000);
    Game->dungeonCom->reqGetDungeonData();
    com_.c2sGetDailyDungeonData();
    play(5);  // until it is known what is open
  }

  void set(int type, int id, double amount) {
    // grant() adds, so only the difference to the wanted amount is granted. It may be negative:
    // going from progress 900 to 100 grants -800.
    const auto now = static_cast<double>(server_.player().has(type, id));
    server_.player().grant({{type, id, amount - now}});
  }
  void open() {
    Game->dungeonCom->openDungeonView();
    play(1);
    tap("CCDupView", "panel/panTopBtn/panBtn6/btnLiuDao");
    play(0.3);
    // A failed ASSERT leaves open() at once, so choose() never looks for tabs in a screen that
    // isn't there.
    ASSERT_TRUE(isOpen(kScreen));
    choose();
  }
  /// Others may come first, by the day.
  void choose() {
    // The tab is recognised by its tag, which holds the dungeon's id, because its place in the row
    // isn't fixed.
    for (Widget* tab : engine::family<Widget>(find<Widget>(kScreen, "panTabs/align"), "item")) {
      if (tab->getTag() == kDungeon) tap(*tab);
    }
    play();
  }
  // Challenges directly, past the lineup screen, and leaves the battle again, so that the next
  // step starts outside it.
  void win(int difficulty) {
    com_.c2sChallenge(kDungeon, difficulty, false);
    play();
    Game->battleCom->exitBat();
    play(0.3);
  }
  // Returns a copy, so it has to be called again after an answer to see new numbers.
  DailyDupInfo getDup() const { return com_.getDB().getDup(kDungeon); }
  static std::string getTextOf(const char* path) { return find<engine::Text>(kScreen, path).getString(); }
  /// The screen shows this difficulty.
  static bool isOnShow(int difficulty) {
    // The difficulty is told by the amount of its first reward, compared with the text in the
    // first cell of the list. Difficulties count from 1, so 2 reads stages[1]. This works only
    // between difficulties whose first amounts differ.
    const auto& stages = DailyDungeonConfig.dup_id_list(kDungeon);
    const Triple& first = DungeonConfig.award(stages[static_cast<std::size_t>(difficulty) - 1]).front();
    const auto& cell = *find<engine::ListView>(kScreen, "panFoot/lvReward").getItem(0);
    const auto amount = std::to_string(static_cast<int>(first.amount));
    return engine::get<engine::Text>(const_cast<Widget&>(cell), "txtNum").getString() == amount;
  }
  // Both points are offsets from the middle of the display: from {60, 0} to {-60, 0} is a wipe of
  // 120 to the left.
  static void wipe(engine::Vec2 from, engine::Vec2 to) {
    const engine::Vec2 middle{display().size.width / 2, display().size.height / 2};
    engine::touches().began(0, middle + from);
    engine::touches().moved({{0, middle + to}});
    engine::touches().ended(0, middle + to);
  }

  // Bound before the constructor's body runs, which already sends a request through it; Game must
  // therefore exist once the base classes are built.
  DailyDungeonCom& com_ = *Game->ddCom;
};

TEST_F(DailyDungeonComTest, AVictoryLeadsToTheNextDifficulty) {
  open();
  ASSERT_TRUE(isOnShow(1));
  const int left = getDup().left_time;
  tap(kScreen, "panFoot/btnChallenge");
  play(0.3);
  ASSERT_TRUE(isOpen("NewDeployUI"));
  Game->uiManager->closeView("NewDeployUI");
  win(1);
  // Choosing the tab again after the battle brings up difficulty 2, while getCurSelectId() still
  // names 1.
  choose();
  EXPECT_EQ(getDup().thru_num, 1);
  EXPECT_EQ(getDup().left_time, left - 1);
  EXPECT_TRUE(isOnShow(2));
  EXPECT_EQ(getTextOf("panFoot/panTimes/txt2"), std::to_string(left - 1));
  EXPECT_FALSE(com_.getDB().checkInNew(kDungeon));
  EXPECT_EQ(DailyDungeonCom::getCurSelectId(kDungeon), 1) << "the one that was fought";
}

TEST_F(DailyDungeonComTest, DifficultiesOpenOneAfterAnother) {
  win(1);
  // An empty reason means open. Only difficulty 1 has been won, so 2 is open and 3 waits for 2.
  // With progress down to 100, even 2 is closed, and the reason names dungeon 120.
  const struct {
    int progress;
    int difficulty;
    std::string reason;
  } cases[] = {
      {900, 1, ""},
      {900, 2, ""},
      {900, 3, "通过上一个难度开启"},
      {100, 2, "通过" + DungeonConfig.name(120) + "后开启"},
      {900, 11, stringCfgCom.content("common_not_open")},
  };
  for (const auto& [progress, difficulty, reason] : cases) {
    set(PLAYER, E_ROLE_ATTR::DUP_PROCESS, progress);
    Game->dungeonCom->reqGetDungeonData();
    play();
    EXPECT_EQ(com_.getGate(kDungeon, difficulty).reason, reason) << difficulty;
  }
}

TEST_F(DailyDungeonComTest, WipingTurnsTheFan) {
  win(1);
  open();
  // The cases build on one another: the fan goes 1, 1, 1, 2, 3, 3 and back over 2 to 1, where it
  // stops. Reordering them changes what is expected.
  const struct {
    engine::Vec2 from;
    engine::Vec2 to;
    int shown;
  } cases[] = {
      {{0, 0}, {-99, 0}, 1},    {{200, 0}, {-260, 0}, 1},  // too short, and out of reach
      {{60, 0}, {-60, 0}, 2},   {{60, 0}, {-60, 0}, 3},    // a closed one can be looked at,
      {{60, 0}, {-60, 0}, 3},                              // but not what lies behind it
      {{-60, 0}, {60, 100}, 2}, {{-60, 0}, {60, 0}, 1},   {{-60, 0}, {60, 0}, 1},
  };
  wipe({-60, 0}, {60, 0});
  play(0.5);
  for (const auto& [from, to, shown] : cases) {
    wipe(from, to);
    play(1);
    EXPECT_TRUE(isOnShow(shown)) << from.x << " to " << to.x;
  }
}

TEST_F(DailyDungeonComTest, WhoSuitsTheTraitOfMonstersIsWorthMore) {
  constexpr int kTrait = 2001;
  constexpr int kLineup = 200101;
  server::Player& player = server_.player();
  const auto& recommended = DailyDungeonConfig.eff_att(kTrait);
  // The order matters: the suited team fights battle 1 and the other battle 2, which is how the
  // report is found below. A power of 1000 counts as 1100 for the first and 900 for the second.
  for (const auto& [suits, percent] : {std::pair(true, 110), {false, 90}}) {
    std::vector<int> team;
    for (const auto& [tid, companion] : player.of<server::Companions>().owned) {
      if ((std::ranges::count(recommended, tid) > 0) == suits && team.size() < 5) team.push_back(tid);
    }
    ASSERT_FALSE(team.empty());
    player.of<server::Lineups>().own[kLineup] = {.companions = team};
    com_.c2sChallenge(kTrait, 1, false);
    play();
    const engine::Value report = server_->battles.find(suits ? 1 : 2);
    EXPECT_EQ(report["a_bat_info"]["max_hp"].toInt(),
              server::hpOf(lineupOf(player, kLineup).power * percent / 100));
    Game->battleCom->exitBat();
    play(0.3);
  }
}

TEST_F(DailyDungeonComTest, FurtherChallengesAreBought) {
  open();
  while (getDup().left_time > 0) win(1);
  choose();
  tap(kScreen, "panFoot/btnChallenge");
  play();
  ASSERT_TRUE(isOpen("ModalDialog"));
  const auto gold = server_.player().has(ASSETS, E_CURRENCY_ATTR::GOLD);
  const Widget& confirm = find<Widget>("ModalDialog", "panel/btn2");
  // No time passes between the two taps, so the second comes before any answer. Still only one
  // purchase may be requested and paid for.
  tap(confirm);
  tap(confirm);
  play();
  EXPECT_EQ(getDup().left_time, 1);
  EXPECT_EQ(getDup().buy_time, 1);
  EXPECT_EQ(server_.requests(22023).size(), 1);
  const auto price = static_cast<std::int64_t>(ShopConfig.discount_price(996).front().amount);
  EXPECT_EQ(server_.player().has(ASSETS, E_CURRENCY_ATTR::GOLD), gold - price);
}

TEST_F(DailyDungeonComTest, PassedStagesAreSwept) {
  constexpr int kTicket = 10032;
  const DungeonCom& dungeons = *Game->dungeonCom;
  const int stage = DailyDungeonCom::getStage(kDungeon, 1);
  EXPECT_FALSE(dungeons.bCanWipeOut(stage));
  win(1);
  EXPECT_TRUE(dungeons.bCanWipeOut(stage));
  EXPECT_FALSE(dungeons.bCanWipeOut(DailyDungeonCom::getStage(kDungeon, 2)));
  // The sweep goes through the daily dungeons' component, but the remaining times are read from
  // DungeonCom, so both have to agree on the stage's id.
  const int left = dungeons.getCmRemainTimes(stage);
  set(TOOL, kTicket, 1);
  play();
  com_.c2sWipeOut(kDungeon, 1);
  play();
  EXPECT_EQ(dungeons.getCmRemainTimes(stage), left - 1);
  EXPECT_EQ(Game->toolDB->getToolNum(kTicket), 0);
}

TEST_F(DailyDungeonComTest, ARefusalTeachesNothing) {
  const std::size_t before = com_.getDB().getDupLst().size();
  ASSERT_GT(before, 0);
  // The list was filled in the constructor; a refused request must neither empty it nor open the
  // screen.
  server_->behaviours[22020].error = 1;
  com_.openLiudao();
  play(0.3);
  EXPECT_EQ(com_.getDB().getDupLst().size(), before);
  EXPECT_FALSE(isOpen(kScreen));

  server_->behaviours[kChallenge].error = 1;
  com_.c2sChallenge(kDungeon, 1, false);
  play();
  EXPECT_EQ(getDup().thru_num, 0);
}

TEST_F(DailyDungeonComTest, ANewDayLeadsAwayFromWhatItCloses) {
  open();
  const auto entry = [](int id) { return engine::Value::record({{"id", id}, {"left_time", 7}}); };
  // The new list holds only 1003, with 7 times left, so the chosen dungeon is gone. The 7 on the
  // screen shows that it has moved on to 1003.
  server_.player().push(22020,
                        engine::Value::record({{"daily_dup_info", engine::Value::list({entry(1003)})}}));
  play();
  EXPECT_EQ(getTextOf("panFoot/panTimes/txt2"), "7");
  tap(kScreen, "panFoot/btnChallenge");
  play(0.3);
  EXPECT_TRUE(isOpen("NewDeployUI"));
}

/// The server may close all dungeons of a family.
TEST_F(DailyDungeonComTest, NothingIsSoldForClosedDungeons) {
  // This answer reports success but brings no list, so the screen opens, and none of its buttons
  // may lead to a purchase or a lineup.
  server_->commands[22020] = [](server::Player&, const engine::Value&) {
    return engine::Value::record({{"code", 0}});
  };
  open();
  for (const char* button : {"panFoot/btnChallenge", "panFoot/btnWipe", "panFoot/panTimes", "btnNext"}) {
    tap(kScreen, button);
  }
  play(0.3);
  EXPECT_FALSE(isOpen("ModalDialog"));
  EXPECT_FALSE(isOpen("NewDeployUI"));
}

}  // namespace
