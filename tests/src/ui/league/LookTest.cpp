/*
 * Plays two scenes of the league and saves screenshots on the way, for somebody to look at. One
 * scene follows the player on the ground from a walk through finding a companion to the box, the
 * event and the final rewards; the other starts three feasts at the party and opens a box. Nothing
 * is compared with an expected picture: a run is held up only by its waits, taps and lookups.
 */
#include "engine/Engine.h"
#include "engine/widgets/ScrollView.h"
#include "rules/Pairing.h"
#include "server/Hall.h"
#include "server/World.h"
#include "support/TapTest.h"
#include "types/AttrType.h"
#include "ui/common/Crowd.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/league/leagueParty/LeaguePartyCom.h"
#include "ui/role/PlayerDB.h"
#include "engine/system/Screen.h"
namespace {
using engine::Value; using engine::Vec2; using engine::Widget;
class LookTest : public TapTest {
 protected:
  // The tiny frame draws the current state before it is saved, while hardly any game time passes.
  void shot(const std::string& name) { game_.engine.frame(0.001); engine::screen().saveScreenshot("/tmp/ground/look/" + name + ".png"); }
  // The picture comes before the step, so "walk" with 4 steps of 0.3 shows about 0, 0.3, 0.6 and
  // 0.9 seconds, and the game stands at 1.2 afterwards.
  void series(const std::string& name, int n, double step) { for (int i = 0; i < n; ++i) { shot(name + std::to_string(i)); game_.engine.play(step); } }
};
constexpr const char* kGround = "LeagueEnterUi";
constexpr const char* kRoad = "panLayers/panGround/panRoad";
TEST_F(LookTest, Ground) {
  skipTales();
  Game->leagueCom->openLeagueEnterUI();
  untilOpen(kGround);
  play(3);
  Widget& road = find<Widget>(kGround, kRoad);
  auto own = [&] { for (auto& c : road.getChildren()) if (auto* p = c->getPart<PlayerComp>(); p && p->getPlayerName() == Game->playerDB->getPlayerName()) return static_cast<Widget*>(c.get()); return (Widget*)nullptr; };
  engine::touches().began(0, road.convertToWorld({520, 60})); engine::touches().ended(0, road.convertToWorld({520, 60}));
  series("walk", 4, 0.3);
  play(2);
  // Invites one figure per round, for at most 40 rounds of 2.5 seconds, and stops as soon as the
  // player has a companion. The break further down leaves just the search among the figures.
  for (int t = 0; t < 40 && !Game->leagueDB->isMyInLeagueCp(); ++t) {
    for (auto& c : road.getChildren()) {
      if (!c->getPart<PlayerComp>() || c.get() == own()) continue;
      auto& b = engine::get<Widget>(*c, "btnInvite");
      const Vec2 w = b.convertToWorld({20, 20});
      // Figures walk about, so a button counts only while it lies well inside the picture: one at
      // x 600 is passed over, even if it is shown.
      if (b.isShow() && w.x > 20 && w.x < 560 && w.y > 300 && w.y < 840) { tap(b); break; }
    }
    play(2.5);
  }
  shot("pair0");
  play(5);
  shot("pair1");
  server_->clockAhead += 0;
  // Stops shortly before the first pair time, so that the series, which runs for 12 * 0.35 = 4.2
  // seconds, catches the moment itself.
  until([] { return Game->leagueDB->getCurCpPassTime() > getPairTime(1) - 0.5; }, "box");
  series("box", 12, 0.35);
  until([] { return Game->leagueDB->getNewCpEventId() != 0; }, "event");
  play(3);
  shot("event0");
  for (auto& c : road.getChildren()) if (c->getPart<PlayerComp>()) { auto& b = engine::get<Widget>(*c, "btnEvent"); if (b.isShow()) { tap(b); break; } }
  play(1.5);
  shot("event1");
  // Which of the two buttons is there depends on the event. The window is looked for anew each
  // time, as the first tap may have changed it.
  for (const char* way : {"panMain/btnRight", "panMain/panAnswers/pan_1"})
    if (isOpen("LeagueRestEventUI") && find<Widget>("LeagueRestEventUI", way).isShow()) { tap("LeagueRestEventUI", way); play(1.5); }
  shot("event2");
  tap("LeagueRestEventUI", "panMain/btnClose");
  play(0.7);
  shot("event3");
  play(100); play(100);
  until([] { return isOpen("GetGoodsView"); }, "end");
  play(1);
  shot("end");
}
TEST_F(LookTest, Party) {
  skipTales();
  setAmount(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::GOLD, 1000);
  Game->leagueCom->reqToUpdateLeagueData({E_LEAGUE_UPDATE_ID::PARTY});
  play(0.5);
  Game->leaguePartyCom->openLeaguePartyUI();
  untilOpen("LeaguePartyUI");
  play(40);
  shot("party0");
  int k = 0;
  for (const char* b : {"panSides/btnEvent2", "panSides/btnEvent3", "panSides/btnEvent4"}) {
    tap("LeaguePartyUI", b); play(0.5);
    // k is still 0 only for the first feast, so the question is pictured once. The feasts' own
    // pictures run from feast0_0 to feast2_7.
    if (!k) shot("ask");
    clickOn("ModalDialog", "panel/btn2");
    series("feast" + std::to_string(k++) + "_", 8, 0.6);
    play(3);
  }
  clickOn("LeaguePartyUI", "panBottom/barHeat/box1");
  shot("partybox");
  clickOn("OpenBoxView", "panel/btnGet"); play(1);
  shot("partybox2");
}
}
