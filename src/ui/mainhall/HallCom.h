#pragma once

#include <string>

#include "data/BaseCom.h"
#include "types/CommType.h"
#include "ui/mainhall/HallDB.h"

class HomeView;

/// The home view, and the player's walks in scenes that players share.
class HallCom : public BaseCom {
 public:
  HallCom();
  void clear() override;

  // --- the home view ---
  /// Builds one ahead of time, which brings its pictures into memory.
  void preload();
  /// A new one takes the place of the one that is open.
  void openHomeView(bool withTransition = false);
  void tryOpenHomeView();
  /// Null while it isn't open.
  HomeView* getHomeView() const;
  /// Brings a place of the home view, an `E_BUILDING`, to the middle of the screen, and shows or hides it.
  void moveToBuilding(int building, bool visible = true);

  // --- for stories ---
  /// Scrolls the open home view so far to the right.
  void setOffset(float offset);
  /// What happens to the city in a cut-scene: "treeGrowUp", "leafAppear", "repairDone" or "repairFail".
  void playChange(const std::string& change);

  // --- shared scenes ---
  /// The player has walked to a place of a scene, or has left it.
  void c2sMove(const HallPlace& place, std::int64_t scene = 1, int type = GAME_SCENE_TYPE::Normal,
               Done done = {});
  HallDB& getDB() { return players_; }

 private:
  void leaveLeague();

  HallDB players_;
  int sceneType_ = GAME_SCENE_TYPE::Normal;  // of the last walk
};
