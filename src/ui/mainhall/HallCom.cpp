/*
 * Opens and steers the home view, and passes on the player's walks in shared scenes. Pushes from
 * the server fill players_, which others read through getDB. The home view isn't kept in a field
 * but looked up by name each time, so calls that steer it do nothing while it's closed. c2sMove
 * remembers the scene type, and leaveLeague uses it after a login.
 */
#include "ui/mainhall/HallCom.h"

#include <cmath>

#include "GameClass.h"
#include "data/GameCom.h"
#include "lib/protocol/Commands.h"
#include "ui/common/UIManager.h"
#include "ui/mainhall/CCHomeView.h"
#include "ui/mainhall/CityShows.h"

static const GameModule hallComModule("ui.mainhall.HallCom", &GameClass::hallCom);

HallCom::HallCom() {
  pushes({
      {Cmd::login_completed, {[this] { leaveLeague(); }}},
      {Cmd::my_pos, {[this](const Reply& push) { players_.readMyPlace(push.data); }}},
      {Cmd::scene_players, {[this](const Reply& push) { players_.readPlayers(push.data); }}},
  });
}

void HallCom::clear() {
  closeView();
  players_ = {};
  // With this a later login no longer takes the player for somebody on a league's ground.
  sceneType_ = GAME_SCENE_TYPE::Normal;
}

// --- the home view ---

void HallCom::preload() {
  preloadView("ui.mainhall.CCHomeView", [] { return std::make_shared<HomeView>(); });
}

void HallCom::openHomeView(bool withTransition) {
  const auto open = [this] {
    // The old view goes first, so that there aren't two under the name "HomeView".
    closeView();
    std::make_shared<HomeView>()->addToScene();
  };
  if (withTransition) {
    Game->tinyCom->transition({this, open});
  } else {
    open();
  }
}

void HallCom::tryOpenHomeView() {
  if (!getHomeView()) openHomeView();
}

HomeView* HallCom::getHomeView() const { return getView<HomeView>("HomeView"); }

void HallCom::moveToBuilding(int building, bool visible) {
  if (HomeView* const home = getHomeView()) home->moveToBuilding(building, visible);
}

void HallCom::setOffset(float offset) {
  if (HomeView* const home = getHomeView()) home->setOffset(offset);
}

void HallCom::playChange(const std::string& change) {
  if (const HomeView* const home = getHomeView()) home->getPart<CityShows>()->play(change);
}

// --- shared scenes ---

void HallCom::c2sMove(const HallPlace& place, std::int64_t scene, int type, Done done) {
  // Halves are rounded up, for negative numbers too: 2.5 becomes 3 and -2.5 becomes -2.
  const auto whole = [](float number) { return static_cast<std::int64_t>(std::floor(number + 0.5F)); };
  // Set before the request goes out, whatever its answer will be.
  sceneType_ = type;
  request(
      Cmd::move,
      {3, whole(place.position.x), whole(place.position.y), place.direction, HallDB::numberOf(scene, type)},
      std::move(done));
}

/// A new login has put the player back into his city.
void HallCom::leaveLeague() {
  UIer* const ground = Game->uiManager->getLayer("LeagueEnterUi");
  // Both must hold: the last walk was on a league's ground, and its layer is there. Otherwise the
  // login changes no view.
  if (sceneType_ != GAME_SCENE_TYPE::League || !ground) return;
  // The layer may vanish before the transition calls this, so it's held weakly and checked again.
  const auto leave = [this, ground = engine::Weak<UIer>(ground)] {
    if (ground) ground->destroy();
    tryOpenHomeView();
  };
  Game->tinyCom->transition({this, leave});
}
