/*
 * Runs the world map screen as a loop between camera, tile manager, layers and server. Fingers and
 * wheel move the camera; update then hands the rectangle it sees to the manager, whose report of
 * tiles goes to the layers and whose blocks go to the server, at a limited rate. Nothing is
 * reported until the preload is over and the screen is running, whichever comes last. A tap goes
 * the other way: from a point to a tile, through the layers until one claims it, and otherwise to
 * the menu that moves the castle.
 */
#include "ui/slg/CCslgMapUI.h"

#include <algorithm>
#include <utility>

#include "BuildSettings.h"
#include "GameClass.h"
#include "config/SlgWorldMapConfig.h"
#include "config/WorldMap.h"
#include "data/TapRequest.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/system/Files.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "types/GlobalEvent.h"
#include "types/HudType.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/uiext.h"
#include "ui/hud/HudCom.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slg/slgLayout/SlgActorLayout.h"
#include "ui/slg/slgLayout/SlgBgLayout.h"
#include "ui/slg/slgLayout/SlgElemLayout.h"
#include "ui/slg/slgLayout/SlgFuncLayout.h"
#include "ui/slg/slgLayout/SlgSpliteLayout.h"
#include "ui/slg/slgLayout/SlgWorldLineLayout.h"
#include "ui/slgMapEdite/GenSlgBigMap.h"

using engine::get;
using engine::Value;
using engine::Vec2;
using engine::Widget;

namespace {

/// For those who draw the map: what the templates say now.
void showTemplates() {
  // If the file can't be read, the configuration that is already loaded stays as it is.
  const auto templates = engine::files().read(SlgMapTemplte::kFile);
  if (templates) SlgWorldMapConfig.load(writeClientMap(composeSlgBigMap(readMapTempltes(*templates))));
}

}  // namespace

// The order of the members matters here: the content is looked up in the view, and the camera
// needs both. The layers must exist before the preload starts, as its end walks through them, and
// before the jump, which asks them what stands on the tile.
CCslgMapUI::CCslgMapUI(const Options& options)
    : UIer("CCslgMapUI", Game->slgMapCom),
      view_(get<Widget>(loadFullCsb("ui/slg/CCSlgMap.csb"), "panMapObject")),
      content_(get<Widget>(view_, "panContent")),
      camera_(view_, content_),
      touch_(followFingers()),
      mark_(get<Widget>(content_, "panActor/ImgClick"), get<Widget>(content_, "panClick")),
      moveMenu_(get<Widget>(content_, "panGirdMenu"), get<Widget>(*root_, "panRoom")),
      items_(createCsbNode("ui/slg/CCSlgMapObj.csb")) {
  if (DebugCfg.SLG_DEBUG_MODOl) showTemplates();
  makeLayers();
  view_.setTouchListener(touch_.listener());
  preload();
  scheduleUpdate({this, [this](double dt) { update(dt); }});
  // Key 0 is no tile and stands for "none given": the view then goes to the player's own castle,
  // without a frame or finger.
  if (options.gridPos != 0) {
    jumpToMapGridByKey(options.gridPos, false, options.bNotZhiyin);
  } else {
    jumpToMapGridByKey(Game->slgCom->getSelfPos(), true);
  }
}

// Defined here because the header only declares SlgBaseLayout, and destroying the unique pointers
// needs the whole type.
CCslgMapUI::~CCslgMapUI() = default;

/// Taps ask them in this order.
void CCslgMapUI::makeLayers() {
  // The position in the list decides who gets a tile that two layers could claim: findTarget stops
  // at the first hit. A new layer must be put in with that in mind.
  Widget& actors = get<Widget>(content_, "panActor");
  layers_.push_back(std::make_unique<SlgElemLayout>(actors));
  layers_.push_back(std::make_unique<SlgFuncLayout>(actors, get<Widget>(*items_, "panFuncItem")));
  layers_.push_back(std::make_unique<SlgBgLayout>(get<Widget>(content_, "panBg")));
  layers_.push_back(std::make_unique<SlgActorLayout>(actors, *items_, manager_.getTiles()));
  layers_.push_back(std::make_unique<SlgWorldLineLayout>(actors));
  layers_.push_back(std::make_unique<SlgSpliteLayout>(get<Widget>(content_, "panSplite")));
}

// --- loading ---

void CCslgMapUI::preload() {
  // The files may be there while the screen isn't running. Then only the flag is set, and onEnter
  // catches up on the rest.
  const auto done = [this] {
    isPreloaded_ = true;
    if (isRunning()) onProLoadComplete();
  };
  preload_.start({this, done});
}

// Runs once, from the preload or from onEnter. The flag is set first, so a callback that calls
// whenLoaded in its turn is served at once instead of being added to a list that nobody goes
// through again.
void CCslgMapUI::onProLoadComplete() {
  isLoaded_ = true;
  Game->uiManager->closeView("HomeView");
  Game->uiManager->closeView("LeagueEnterUi");
  for (const auto& layer : layers_) layer->onProLoadComplete();
  constexpr double kEventPause = 0.2;
  const auto goOn = [] {
    const auto [event, subject] = Game->slgCom->getTreasureEventData();
    Game->slgCom->onTreasureEventTrigger(event, subject);
  };
  doSthDelay({this, goOn}, kEventPause);
  // The list is taken out before the loop, so the callbacks can't change what is being walked
  // through.
  for (const engine::Callback& done : std::exchange(whenLoaded_, {})) done();
}

void CCslgMapUI::whenLoaded(const engine::Callback& done) {
  if (isLoaded_) {
    done();
  } else {
    whenLoaded_.push_back(done);
  }
}

// --- the scene: a battle takes the map out of it for a while ---

void CCslgMapUI::onEnter() {
  UIer::onEnter();
  Game->hudCom->changeHudShowType(E_HUD_VIEW_TYPE::SlgView);
  Game->slgMapCom->startBgMusic();
  Game->slgCom->reqWorldSpecNum();
  for (const auto& layer : layers_) layer->onMapEnter();
  // The preload ended while the screen wasn't running, so its completion is made up for here.
  if (isPreloaded_ && !isLoaded_) onProLoadComplete();
  // On the way out the server was asked for no blocks at all. Emptying blocks_ makes the wanted
  // ones differ from it again; otherwise reqCurViewChange would take them for already asked for
  // and send nothing.
  if (!wantedBlocks_.empty()) {
    blocks_.clear();
    reqCurViewChange();
  }
  // Coming back, the view hasn't moved, so update would see no change and tell nobody. On the
  // first entry the centre is still the default and is left out.
  if (centre_ != SlgGrid()) onCenterGridChange(centre_);
}

// The timer stops first, so that no delayed request asks for blocks again after the empty list has
// gone out.
void CCslgMapUI::onExit() {
  request_.stop();
  for (const auto& layer : layers_) layer->onMapExit();
  Game->slgMapCom->clearData();
  Game->slgMapCom->reqMapInfo({});
  UIer::onExit();
}

void CCslgMapUI::notify(const Value& command, const Value& data) {
  UIer::notify(command, data);
  for (const auto& layer : layers_) layer->notify(command, data);
  if (command == Value(GlobalEvent::SLG_CAVE_STATE_CHANGE)) {
    Game->slgMapCom->checkPlayBgmMusic(manager_.getTiles());
  }
}

// --- what is in view ---

void CCslgMapUI::update(double dt) {
  // The zoom settles even while loading. The manager isn't asked until then, so its first report
  // brings all tiles in view as entered, to layers that are ready.
  if (isSettling_) isSettling_ = camera_.restorMapScale(dt);
  if (!isLoaded_) return;
  if (const auto report = manager_.look(camera_.getSeen())) onSlgMapViewChange(*report);
  // This has to follow look, which works out the centre, also when it reports no change of tiles.
  if (manager_.getCentre() != centre_) onCenterGridChange(manager_.getCentre());
}

void CCslgMapUI::onSlgMapViewChange(const CSlgMapMgr::Report& report) {
  // Each layer lets go of the tiles that have left before it takes on the new ones.
  for (const auto& layer : layers_) {
    for (const int tile : report.left) layer->updateDelGridView(tile);
    for (const int tile : report.entered) layer->updateAppendGridView(tile);
  }
  Game->slgMapCom->checkPlayBgmMusic(manager_.getTiles());
  checkCanReqViewChange(report.blocks);
  Game->slgMapCom->setMapShowComplte();
}

// Tells of the new tile every time, but of the area only when that changes as well. area_ is
// replaced before the notice goes out, so a listener that leads back here doesn't set it off
// twice.
void CCslgMapUI::onCenterGridChange(SlgGrid centre) {
  centre_ = centre;
  Game->slgMapCom->setCenterGridPos(centre);
  Game->notify(GlobalEvent::SLG_MAP_GRID_CHANGE, Value::record({{"x", centre.x}, {"y", centre.y}}));
  const int area = calcGridAreaId(centre.x, centre.y);
  if (area == area_) return;
  const int before = std::exchange(area_, area);
  Game->notify(GlobalEvent::SLG_WORLD_AREA_CHANGE,
               Value::record({{"oldAreaId", before}, {"newAreaId", area}}));
}

// Keeps 0.12 seconds between requests. With the last one at 10.00 and a change at 10.05, wait is
// 0.07 and the timer is set to 0.08. Another change before it fires stops it and sets a new one,
// which then sends the newest blocks. Stopping it also drops a repeat after a refusal, which this
// call replaces.
void CCslgMapUI::checkCanReqViewChange(const std::vector<int>& blocks) {
  constexpr double kPause = 0.12;
  wantedBlocks_ = blocks;
  const double wait = lastRequest_ + kPause - engine::deviceClock().steady();
  request_.stop();
  if (wait > 0) {
    request_ = doSthDelay({this, [this] { reqCurViewChange(); }}, wait + 0.01);
  } else {
    reqCurViewChange();
  }
}

// blocks_ is set before the answer comes, so the same wish isn't sent twice meanwhile. A refusal
// empties it, so that the repeat a second later finds a difference and sends whatever is wanted by
// then.
void CCslgMapUI::reqCurViewChange() {
  if (wantedBlocks_ == blocks_) return;
  blocks_ = wantedBlocks_;
  lastRequest_ = engine::deviceClock().steady();
  Game->slgMapCom->onListenGridChange(blocks_);
  const auto onReply = [this](const Value& reply) {
    constexpr double kAgain = 1;
    if (!isRefused(reply)) return;
    blocks_.clear();
    request_ = doSthDelay({this, [this] { reqCurViewChange(); }}, kAgain);
  };
  Game->slgMapCom->reqMapInfo(blocks_, {this, onReply});
}

// --- what the player does ---

SlgMapTouch::Acts CCslgMapUI::followFingers() {
  // This runs while the members are still being built, before mark_ and moveMenu_ exist. The
  // functions therefore only keep `this` and must not be called before the constructor has set the
  // touch listener.
  return {.press = [this](Vec2 point) { moveMenu_.press(point); },
          .drag = [this](Vec2 way) { camera_.drag(way); },
          .pinch = [this](float change, Vec2 middle) { zoom(change, middle); },
          .tap = [this](Vec2 point) { onClickPanCotent(point); },
          .release = [this] { isSettling_ = true; }};
}

void CCslgMapUI::zoom(float change, Vec2 middle) {
  // Otherwise update would pull the scale back while the fingers are still changing it.
  isSettling_ = false;
  const engine::Size screen = getContentSize();
  // The camera takes the fixed point as a share of the screen: on 1280 by 720, the point (640,
  // 180) becomes (0.5, 0.25).
  camera_.setMapScale(camera_.getMapScale() + change, {middle.x / screen.width, middle.y / screen.height});
}

// One step changes the scale by 0.1. No release follows a wheel, so the settling is started here.
bool CCslgMapUI::onWheel(Vec2 position, Vec2 steps) {
  constexpr float kStep = 0.1F;
  zoom(steps.y * kStep, position);
  isSettling_ = true;
  return true;
}

int CCslgMapUI::worldPosToMapGrid(Vec2 point) const { return converLayoutToGrid(camera_.toLayout(point)); }

// A tile with an entry in SlgSpecialGridSize is answered with that size before the layers are
// asked. If no layer claims the tile, the hit holds just the tile and nothing to open.
SlgMapHit CCslgMapUI::findTarget(int tile) const {
  if (const std::int64_t size = SlgSpecialGridSize[tile]) return {tile, static_cast<int>(size)};
  for (const auto& layer : layers_) {
    if (const auto hit = layer->onClickGrid(tile)) return *hit;
  }
  return {tile};
}

/// Figures stand taller than their tiles: a tap on a face means who stands below.
SlgMapHit CCslgMapUI::findTapped(Vec2 point, int tile) const {
  // Measured in the map's layout, after the conversion from the screen, so it fits the figures at
  // every zoom. The tapped tile goes first; the one 45 lower counts only if it has something to
  // open.
  constexpr float kFace = 45;
  const SlgMapHit hit = findTarget(tile);
  if (hit.open || SlgSpecialGridSize[tile]) return hit;
  const SlgMapHit below = findTarget(converLayoutToGrid(camera_.toLayout(point) - Vec2(0, kFace)));
  return below.open ? below : hit;
}

void CCslgMapUI::onClickPanCotent(Vec2 point) {
  const int tile = worldPosToMapGrid(point);
  // Outside the world there is nothing to mark or open.
  if (tile == 0) return;
  const SlgMapHit target = findTapped(point, tile);
  mark_.flash(target.tile, target.size);
  if (target.open) {
    // The finger, which a tap has hidden, stands for what he has tapped.
    TapRequest::click(get<Widget>(content_, "panClick"), target.open);
  } else if (SlgWorldMapConfig.getBlock(tile) == 0) {
    // Reached only when neither the tile nor the one below it opens anything, and the
    // configuration has no block on it.
    moveMenu_.open(tile);
  }
}

/// Of a cave its middle tile: it is known by its lowest one, high above which its name would leave the view.
void CCslgMapUI::jumpToMapGridByKey(int key, bool noFrame, bool noFinger) {
  // For an ordinary tile the size is 0. The view goes to the middle, while the marks below are
  // still looked up by the key itself.
  const int middle = transGridKeyCenter(key, static_cast<int>(SlgSpecialGridSize[key]));
  camera_.jumpToMapPos(converMapGridKeyToLayout(middle));
  // Without a frame there is no finger either, whatever noFinger says.
  if (noFrame) return;
  const SlgMapHit target = findTarget(key);
  mark_.pulse(target.tile, target.size);
  if (!noFinger) mark_.pointAt(target.tile, target.size);
}

// Opened by its name, the screen gets the default options and so starts at the player's castle.
static const ScreenEntry cCslgMapUIEntry("ui.slg.CCslgMapUI", "CCslgMapUI", [] {
  std::make_shared<CCslgMapUI>(CCslgMapUI::Options{})->addToScene();
});
