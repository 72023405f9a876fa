#pragma once

#include "ui/slg/slgLayout/SlgBaseLayout.h"
#include "ui/slg/slgLayout/SlgHelpLines.h"

namespace engine {
class Widget;
}
class WorldMonster;
struct SlgTilesInView;

/// What the server has put on the world map: castles, mines with those who gather there, monsters, caves, and
/// the place of a treasure. The records are those of `SlgMapCache`; here each has a view while it is in view.
class SlgActorLayout : public SlgBaseLayout {
 public:
  /// `items` holds the models of the views.
  SlgActorLayout(engine::Node& node, engine::Widget& items, const SlgTilesInView& inView);

  void onProLoadComplete() override;
  void onMapEnter() override;
  void onMapExit() override { retAllGridMapObj(); }
  void updateAppendGridView(int tile) override;
  void updateDelGridView(int tile) override;
  std::optional<SlgMapHit> onClickGrid(int tile) override;
  void notify(const engine::Value& command, const engine::Value& data) override;

 private:
  void followServer(int command, const engine::Value& data);
  void followEvent(const std::string& event, const engine::Value& data);

  /// Everything that the cache has on a tile, by the one that names large objects.
  void showAll(int tile);
  void showMine(int tile);
  void showMonster(int tile);
  void showCollect(int tile);
  void showCastle(int tile);
  void showCave(int tile);
  void showTreasure();
  void showHelpLine(const engine::Value& line, bool isShown);
  /// In the view that is there already, or in a new one.
  template <class View, class Info>
  void show(const Info* info);

  /// The first one there; null for none. A monster that dies only counts where it says so.
  template <class View>
  View* findView(int tile, bool alsoDying = false);
  template <class View>
  void removeView(int tile);
  void removeView(int tile, const engine::Node& view);
  /// The gatherer's name stands on the mine's plate.
  void nameGatherer(int tile);
  bool isInView(int tile) const;
  void onFightOver(const WorldMonster& monster);

  const SlgTilesInView& inView_;
  int treasure_ = 0;  // the tile of its view
  SlgHelpLines helpLines_;
};
