#pragma once

#include "engine/widgets/ScrollView.h"
#include "framework/Display.h"
#include "server/Companions.h"
#include "server/Lineups.h"
#include "support/TapTest.h"
#include "types/SlgType.h"
#include "ui/mail/MailDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "util/component/CellWindow.h"

/// Somebody who taps his way on the world map. `Taps` is a `TapTest`, or one with two clients.
template <class Taps>
class MapTest : public Taps {
 protected:
  static constexpr int kTeam = 1;

  /// His best companions march as his first team, or stay at home.
  static void arm(server::Player& player, int team = kTeam) {
    player.of<server::Lineups>().troops[team] = server::findLineup(player);
    for (auto& [tid, companion] : player.of<server::Companions>().owned) companion.soldier_num = 1000;
  }
  static int stateOf(int team) { return Game->slgCom->getTeamInfo(team).state; }

  void openMap() {
    Game->slgMapCom->openSlgMap();
    this->until([] { return Game->slgMapCom->isInSlgMap() && !OnScreen::isOpen("CCTranSceneView"); },
                "the map");
  }
  /// Brings it to the middle of the screen and taps on it.
  void tapTile(int tile, const char* panel) {
    Game->uiManager->closeAllView();
    Game->slgMapCom->jumpToSlgMapPosByKey(tile, {}, {.atOnce = true, .noFinger = true});
    this->play(1.5);
    const engine::Vec2 middle{display().cx(), display().cy()};
    engine::touches().began(0, middle);
    this->play(0.1);
    engine::touches().ended(0, middle);
    this->play(0.5);
    if (panel) this->untilOpen(panel);
  }
  /// The first team in the picker.
  void pickTeam() {
    this->untilOpen(kPicker);
    const auto& teams = OnScreen::find<engine::ScrollView>("CCSlgTeamEditUI", "scvTeams");
    this->until([&teams] { return !CellWindow::of(teams)->getItems().empty(); }, "a team");
    OnScreen::tap(
        engine::get<engine::Widget>(*CellWindow::of(teams)->getItems()[0], "panRow/panButtons/btnBattle"));
    this->play(0.5);
    this->confirm();  // it may lack soldiers
  }
  static constexpr const char* kPicker = "CCSlgTeamSelectUI";

  /// What he has to read, the last one first.
  static std::vector<MailRecord> reports() { return Game->mailDB->getMailListByType(E_MAIL_TYPE::SLGREPORT); }
};
