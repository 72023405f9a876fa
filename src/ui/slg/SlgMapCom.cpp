/*
 * Takes the player onto the world map and back, through three states: a map on its way behind the
 * clouds (coming_), one in the scene, and one that is being left (isClosing_). openSlgMap asks for
 * the records before the map enters, the map reports through setMapShowComplte once it shows, and
 * leaveMap cleans up and opens the home view. isShown_ is reset when a map opens or closes and
 * raised by that report.
 */
#include "ui/slg/SlgMapCom.h"

#include <algorithm>
#include <utility>

#include "GameClass.h"
#include "config/WorldFairyLandConfig.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "data/SystemKind.h"
#include "types/CommType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/common/UIManager.h"
#include "ui/mainhall/HallCom.h"
#include "ui/slg/CCslgMapUI.h"
#include "ui/slg/SlgBaseCom.h"
#include "util/common_util/Sound.h"

static const GameModule slgMapComModule("ui.slg.SlgMapCom", &GameClass::slgMapCom);
static const SystemEntry slgMapComSystem(E_SYSTEM_TYPE::SLG_MAP,
                                         {.open = [](int) { Game->slgMapCom->openSlgMap(); },
                                          .closesOthers = true});

// --- the way there and back ---

CCslgMapUI* SlgMapCom::getMap() const { return getView<CCslgMapUI>("CCslgMapUI"); }

CCslgMapUI* SlgMapCom::getComing() const {
  // A map counts as coming until it runs in the scene; one that was destroyed while the clouds
  // closed no longer does.
  return coming_ && !coming_->isDirty() && !coming_->isRunning() ? coming_.get() : nullptr;
}

void SlgMapCom::switchSlgMap() {
  if (getMap() && !isClosing_) {
    closeSlgMap();
  } else {
    openSlgMap();
  }
}

void SlgMapCom::openSlgMap(int tile, const engine::Callback& loaded, bool noFinger) {
  if (Game->getScenceIdx() != SCENCE_ID::PLATEFORM) return;
  // Links in the chat lead here as well, and the way back opens with the map.
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::SLG_MAP)) return;
  // No second map is made while one is coming: that one gets the new tile and the further
  // callback. Tile 0 leaves its target as it is.
  if (CCslgMapUI* const coming = getComing()) {
    if (tile != 0) coming->jumpToMapGridByKey(tile, false, noFinger);
    return coming->whenLoaded(loaded);
  }
  if (getMap() && !isClosing_) return;
  // A castle that isn't on the map yet is placed first; then the map opens by itself. Who is led to a tile
  // gets his castle meanwhile.
  if (Game->slgCom->reqInitWorlCastle() && tile == 0) return;

  isShown_ = false;
  preReqMapInfo();
  Game->slgCom->reqMyMapInfo();  // companions may have grown since, and their teams with them
  // Only the clouds keep the map until they have closed: should they go, it goes with them.
  const auto map = std::make_shared<CCslgMapUI>(CCslgMapUI::Options{tile, noFinger});
  map->whenLoaded(loaded);
  coming_ = map.get();
  const auto enter = [map] {
    if (!map->isDirty()) map->addToScene();
  };
  // The second handler turns true with setMapShowComplte, or when the map has gone before it could
  // report.
  Game->tinyCom->transSceneWithCloud({this, enter}, {this, [this] { return isShown_ || !getMap(); }});
}

void SlgMapCom::closeSlgMap(const engine::Handler<void(bool)>& closed) {
  CCslgMapUI* const coming = getComing();
  if (Game->getScenceIdx() != SCENCE_ID::PLATEFORM || (!coming && !getMap())) return closed(false);
  if (coming) coming->destroy();
  Game->uiManager->closeView("CCSlgLogNotify");
  // From here to leaveMap the map is still in the scene but no longer counts as open, so
  // switchSlgMap opens rather than closes.
  isClosing_ = true;
  const auto leave = [this, closed] {
    leaveMap();
    closed(true);
  };
  Game->tinyCom->transSceneWithCloud({this, leave});
}

void SlgMapCom::leaveMap() {
  isClosing_ = false;
  if (CCslgMapUI* const map = getMap()) map->destroy();
  afterSlgMapClose();
  Game->hallCom->tryOpenHomeView();
}

void SlgMapCom::afterSlgMapClose() {
  isShown_ = false;
  centre_ = {1, 1};
  Game->tinyCom->clearMem();
  playBgMusic(SLG_BGM_TYPE::SLG_NORMAL);
  // Tested before clearData(), which empties that very set. With no block listened to there is
  // nothing to stop, and no request is sent.
  if (getListenGrid().empty()) return;
  clearData();
  reqMapInfo({});
}

void SlgMapCom::clear() {
  if (coming_) coming_->destroy();
  if (CCslgMapUI* const map = getMap()) map->destroy();
  SlgMapCache::clear();
  isClosing_ = false;
  isShown_ = false;
  centre_ = {1, 1};
  // Set directly, so that nothing starts to play.
  music_ = SLG_BGM_TYPE::SLG_NORMAL;
}

// --- to a tile ---

void SlgMapCom::jumpToSlgMapPosByKey(int key, const engine::Callback& done, MapJump how) {
  const SlgGrid grid = convertKeyToGrid(key);
  if (!isSlgGrid(grid.x, grid.y)) return;
  Game->uiManager->closeView("ChatUI");
  // The state of the map is read when this runs, not when it is made: the player may take his time
  // over the question, and the map may have closed by then.
  const auto jump = [=, this] {
    CCslgMapUI* const map = getMap();
    if (!map || isClosing_) return openSlgMap(key, done, how.noFinger);
    map->jumpToMapGridByKey(key, false, how.noFinger);
    done();
  };
  if (how.atOnce) return jump();
  const auto question = [grid] { return stringCfgCom.contentfmt("slg_movecastle_tips5", grid.x, grid.y); };
  ask(this, {.text = question, .send = jump});
}

int SlgMapCom::findGrid(engine::Vec2 point) const {
  const CCslgMapUI* const map = getMap();
  return map ? map->worldPosToMapGrid(point) : 0;
}

void SlgMapCom::setMapShowComplte() {
  if (isShown_) return;
  isShown_ = true;
  Game->notify(GlobalEvent::SLG_MAP_LOAD_COMPLETE);
}

// --- music ---

void SlgMapCom::checkPlayBgmMusic(const SlgTilesInView& seen) {
  const auto isFoughtFor = [&seen](const WorldFairyLandConfigRow& cave) {
    return cave.pos.size() == 2 &&
           seen.contains(static_cast<int>(cave.pos[0]), static_cast<int>(cave.pos[1])) &&
           Game->slgCom->checkCaveInTimeOpen(static_cast<int>(cave.id));
  };
  const bool isContest = std::ranges::any_of(WorldFairyLandConfig.getRows(), isFoughtFor);
  playBgMusic(isContest ? SLG_BGM_TYPE::SLG_CAVE : SLG_BGM_TYPE::SLG_NORMAL);
}

void SlgMapCom::playBgMusic(const char* music) {
  // Compares addresses, not texts, so callers pass the SLG_BGM_TYPE constants. The same choice
  // again doesn't restart the music, so it may be made as often as the view changes.
  if (std::exchange(music_, music) != music) startBgMusic();
}

void SlgMapCom::startBgMusic() const { common_util::playSoundByConfig(music_); }
