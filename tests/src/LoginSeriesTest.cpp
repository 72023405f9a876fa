/*
 * Checks that a client left running over midnight shows the same words as one that logs in just
 * after it. For each screen in the list the test uses up the day's chances, opens the screen,
 * moves the server's clock past midnight and reads the words, then logs in again, reopens and
 * compares, with the HUD as well. The clock only moves forward, so each case plays a day after the
 * one before.
 */
#include <algorithm>
#include <cmath>
#include <functional>
#include <regex>
#include <string>
#include <vector>

#include "LoginSeries.h"
#include "engine/widgets/Text.h"
#include "lib/protocol/Commands.h"
#include "server/World.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "types/SlgType.h"
#include "types/Tools.h"
#include "ui/bow/BowCom.h"
#include "ui/devilTown/DevilTownCom.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/role/PlayerCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/WorldRecords.h"

namespace {

using engine::Value;
using namespace E_ROLE_ATTR_TYPE;

class LoginSeriesTest : public TapTest {
 protected:
  LoginSeriesTest() { settleIn(); }

  /// All words that show, but for what counts down and what others say.
  static std::vector<std::string> read(const char* screen, const char* path = "") {
    // Each clock time becomes one question mark, so "in 01:59:58" and "in 01:59:53" both read "in
    // ?" and the seconds between two readings make no difference.
    static const std::regex clock(R"(\d+:\d\d(:\d\d)?)");
    std::vector<std::string> words;
    visitShown(find<engine::Widget>(screen, path), [&words](engine::Node& node) {
      const auto* const text = dynamic_cast<engine::Text*>(&node);
      if (text && !text->getString().empty() && !text->getString().starts_with("【")) {
        words.push_back(std::regex_replace(text->getString(), clock, "?"));
      }
    });
    return words;
  }

  Value perform(int command, const Value::Record& request = {}) {
    return server_->perform(server_.player(), command, request);
  }
  /// What he has done today, and his client knows it.
  void spendDay() {
    const std::pair<int, int> deeds[] = {{Cmd::pray, 1},        {Cmd::dup_quick, 1},  {Cmd::ladder_award, 0},
                                         {Cmd::devil_sweep, 1}, {Cmd::devil_turn, 0}, {Cmd::devil_sweep, 2},
                                         {Cmd::devil_turn, 0}};
    setAmount(ASSETS, E_CURRENCY_ATTR::SILVER, 1e6);
    setAmount(ASSETS, E_CURRENCY_ATTR::GOLD, 1000);
    setAmount(TOOL, kSweepTicket, 100);
    for (const auto& [command, id] : deeds) EXPECT_EQ(perform(command, {{"id", id}})["code"], 0) << command;
    server_.player().grant({{ASSETS, E_CURRENCY_ATTR::BOW_SS_SCORE, 100}});
    // Written straight into the server's state with no request from the client, so the login has
    // to stay last.
    server_.player().of<server::Hunts>().spirit.on(server_->today()) = 30;
    logInAnew();
  }
  void passMidnight() {
    // The day turns at midnight in UTC+8, hence the eight hours. At 20:00 there the remainder is
    // 72000 seconds, so the clock goes 14401 ahead, one second into the new day.
    const double now = server_->now() + 8 * 3600;
    server_->clockAhead += 86400 - std::fmod(now, 86400) + 1;
    play(25);
  }
  static void expectSame(const std::vector<std::string>& kept, const std::vector<std::string>& fresh) {
    // Stops at the first difference or at the end of the shorter list, so the lists are equal only
    // when both ends are reached. For {a, b} against {a} it reports b in place of nothing; the
    // checks for the end keep either iterator from being read there.
    const auto [one, other] = std::ranges::mismatch(kept, fresh);
    EXPECT_TRUE(one == kept.end() && other == fresh.end())
        << (one == kept.end() ? "nothing" : *one) << " in place of "
        << (other == fresh.end() ? "nothing" : *other);
  }
  void logInAnew() {
    Game->resetData();
    Game->closeNetWork();
    play(3);
    Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
    play(5);
  }
};

/// Whoever stays over midnight sees the same as one who logs in just after, at home and in what is open.
TEST_F(LoginSeriesTest, ANewDayBringsWhatALoginWould) {
  // An empty open marks a screen that is there without a call and is never closed; an empty part
  // reads the whole screen.
  struct Case {
    const char* screen;
    std::function<void()> open;
    const char* part = "";
  };
  const Case cases[] = {
      {"HomeView", {}},
      {"FightTips", [] { Game->dungeonCom->openQuickFightView(); }},
      {"DvtView", [] { Game->dvTownCom->openDevilTownView(); }},
      {"BowUI", [] { Game->bowCom->openBowUI(); }},
      {"BowUI", [] { Game->bowCom->openBowUI(3); }},
      {"BowSsUI", [] { Game->bowCom->openBowSsUI(); }, "panFoot"},
      {"BowSsWeekRankUI", [] { Game->bowCom->openBowSsWeekRankUI(); }},
      {"CCSlgCaveInfo", [] { Game->slgCom->openSlgCaveInfo({.pos = convetGridToKey(9, 9), .npc_id = 1}); }},
      {"CCSlgMonsterInfo",
       [] { Game->slgCom->openSlgMonsterInfo({.pos = convetGridToKey(9, 9), .npc_id = 10101}); },
       "panMain/panSpriteDrop"},
      {"prayUI", [] { Game->playerCom->openPrayUI(); }},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(one.screen);
    spendDay();
    const auto open = [&] {
      if (one.open) one.open();
      play(1);
      EXPECT_TRUE(isOpen(one.screen));
    };
    open();
    passMidnight();
    // Both lists are copies, taken before the screen closes and the login resets the client's
    // data.
    const std::vector<std::string> kept = read(one.screen, one.part);
    const std::vector<std::string> hud = read("HudView");
    if (one.open) Game->uiManager->closeView(one.screen);
    logInAnew();
    open();
    expectSame(kept, read(one.screen, one.part));
    expectSame(hud, read("HudView"));
    if (one.open) Game->uiManager->closeView(one.screen);
  }
}

}  // namespace
