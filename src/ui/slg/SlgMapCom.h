#pragma once

#include "types/SlgType.h"
#include "ui/slg/SlgMapCache.h"

class CCslgMapUI;
struct SlgTilesInView;

/// How the map goes to a tile.
struct MapJump {
  bool atOnce = false;    // without asking the player
  bool noFinger = false;  // that points to it
};

/// The way onto the world map and back, behind clouds, and which part of the map shows. The map opens, closes
/// and jumps by these functions alone.
class SlgMapCom : public SlgMapCache {
 public:
  void clear() override;

  /// Opens the map, or closes it.
  void switchSlgMap();
  /// With the player's castle in the middle, or another tile, to which a finger points unless `noFinger`.
  /// While the map is on its way a second call only changes the tile; calls `loaded` once the map shows all.
  void openSlgMap(int tile = 0, const engine::Callback& loaded = {}, bool noFinger = false);
  /// Closes the map when it is open or on its way, and says so once the home view shows again.
  void closeSlgMap(const engine::Handler<void(bool wasOpen)>& closed = {});
  /// Shows the tile of a key.
  void jumpToSlgMapPosByKey(int key, const engine::Callback& done = {}, MapJump how = {});
  void jumpToSlgMapPos(int x, int y, const engine::Callback& done = {}, bool noFinger = false) {
    jumpToSlgMapPosByKey(convetGridToKey(x, y), done, {.atOnce = true, .noFinger = noFinger});
  }
  /// Whether the map shows, and the server tells what happens there.
  bool isInSlgMap() const { return isShown_ && !getListenGrid().empty(); }

  /// The controls over the map, for the HUD.
  void openHudSlgView(engine::Node& place);
  /// The tile at a point of the screen; 0 while the map isn't open, and outside the world.
  int findGrid(engine::Vec2 point) const;

  /// What the mini map shows beside the rest; kept as long as the client runs.
  struct TinyMapChoices {
    bool showsLeague = false;
    bool showsAreas = false;
  } tinyMap;

  // --- what the map tells ---
  void setMapShowComplte();
  void setCenterGridPos(SlgGrid grid) { centre_ = grid; }
  SlgGrid getCenterGridPos() const { return centre_; }
  /// Caves that are fought for have music of their own.
  void checkPlayBgmMusic(const SlgTilesInView& seen);
  /// Plays what was chosen last.
  void startBgMusic() const;

 private:
  CCslgMapUI* getMap() const;
  /// One that the clouds will bring once they have closed.
  CCslgMapUI* getComing() const;
  void leaveMap();
  void afterSlgMapClose();
  void playBgMusic(const char* music);

  engine::Weak<CCslgMapUI> coming_;
  bool isClosing_ = false;  // once the clouds have covered it
  bool isShown_ = false;
  SlgGrid centre_{1, 1};
  const char* music_ = SLG_BGM_TYPE::SLG_NORMAL;
};
