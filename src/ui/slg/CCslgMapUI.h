#pragma once

#include <memory>
#include <vector>

#include "ui/common/UIer.h"
#include "ui/slg/CSlgMapMgr.h"
#include "ui/slg/MoveCastleMenu.h"
#include "ui/slg/SlgMapCamera.h"
#include "ui/slg/SlgMapMark.h"
#include "ui/slg/SlgMapPreload.h"
#include "ui/slg/SlgMapTouch.h"

class SlgBaseLayout;
struct SlgMapHit;

/// The world map. It follows the player's fingers, tells its layers which tiles come into view and leave it,
/// and keeps the server's news in step. What lies on it is the layers' business (`slgLayout/`).
class CCslgMapUI : public UIer {
 public:
  /// What it opens with: the player's castle in the middle, or another tile, marked.
  struct Options {
    int gridPos = 0;
    bool bNotZhiyin = false;  // without a finger that points there
  };
  explicit CCslgMapUI(const Options& options);
  ~CCslgMapUI() override;
  void addToScene(int z = UIZorder::interLayer) { UIer::addToScene(z); }

  /// Calls once everything is there that it shows.
  void whenLoaded(const engine::Callback& done);
  /// Brings a tile to the middle and marks what stands there.
  void jumpToMapGridByKey(int key, bool noFrame = false, bool noFinger = false);
  /// The key of the tile at a point of the screen; 0 outside the world.
  int worldPosToMapGrid(engine::Vec2 point) const;

 protected:
  void onEnter() override;
  void onExit() override;
  void notify(const engine::Value& command, const engine::Value& data) override;
  /// A mouse can't pinch.
  bool onWheel(engine::Vec2 position, engine::Vec2 steps) override;

 private:
  void makeLayers();
  void preload();
  void onProLoadComplete();

  // --- what is in view ---
  void update(double dt);
  void onSlgMapViewChange(const CSlgMapMgr::Report& report);
  void onCenterGridChange(SlgGrid centre);
  /// Not too often; of several wishes the last one counts.
  void checkCanReqViewChange(const std::vector<int>& blocks);
  void reqCurViewChange();

  // --- what the player does ---
  SlgMapTouch::Acts followFingers();
  /// What lies at this point of the screen stays there.
  void zoom(float change, engine::Vec2 middle);
  /// What stands on a tile. A layer has claimed it when a tap would open something.
  SlgMapHit findTarget(int tile) const;
  SlgMapHit findTapped(engine::Vec2 point, int tile) const;
  void onClickPanCotent(engine::Vec2 point);

  engine::Widget& view_;     // fills the screen
  engine::Widget& content_;  // the whole world
  SlgMapCamera camera_;
  SlgMapTouch touch_;
  SlgMapMark mark_;
  MoveCastleMenu moveMenu_;
  CSlgMapMgr manager_;
  SlgMapPreload preload_;
  std::shared_ptr<engine::Widget> items_;  // the models of what stands on the map
  std::vector<std::unique_ptr<SlgBaseLayout>> layers_;

  bool isSettling_ = false;  // the zoom goes back to what is comfortable
  bool isPreloaded_ = false;
  bool isLoaded_ = false;
  std::vector<engine::Callback> whenLoaded_;

  SlgGrid centre_;
  int area_ = 0;  // of the tile in the centre
  std::vector<int> wantedBlocks_;
  std::vector<int> blocks_;  // that the server tells of
  double lastRequest_ = 0;
  engine::Timer request_;
};
