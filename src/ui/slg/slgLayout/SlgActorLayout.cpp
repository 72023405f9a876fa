/*
 * Keeps the views of objects on the world map in step with the map's records and the tiles in
 * view. Scrolling, server commands and client events mostly name just a tile; the record is then
 * fetched from `slgMapCom`, and a view is updated or taken from the pool. Removed views go back to
 * that pool. Monsters in a fight and treasures being dug up may stay longer, and their callbacks
 * clear them away afterwards. Large objects are kept under one anchor tile, which the tile
 * handlers look up first.
 */
#include "ui/slg/slgLayout/SlgActorLayout.h"

#include <algorithm>

#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/slg/CSlgMapMgr.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slg/slgActor/WorldCastel.h"
#include "ui/slg/slgActor/WorldCave.h"
#include "ui/slg/slgActor/WorldCollect.h"
#include "ui/slg/slgActor/WorldMine.h"
#include "ui/slg/slgActor/WorldMonster.h"
#include "ui/slg/slgActor/WorldTreasure.h"

using engine::get;
using engine::Value;
using engine::Widget;
namespace Kind = SLG_MAP_POOL_OBJ_TYPE;

namespace {

// Ties each view class to its pool kind, both when the factory is registered and when `show` takes
// a view. A class without a specialization would fall back to the `Sprite` pool.
template <class View>
constexpr Kind::Type kKindOf = Kind::Sprite;
template <>
constexpr Kind::Type kKindOf<WorldMine> = Kind::Mine;
template <>
constexpr Kind::Type kKindOf<WorldCastel> = Kind::Castle;
template <>
constexpr Kind::Type kKindOf<WorldMonster> = Kind::Monster;
template <>
constexpr Kind::Type kKindOf<WorldCave> = Kind::Cave;
template <>
constexpr Kind::Type kKindOf<WorldCollect> = Kind::Collect;
template <>
constexpr Kind::Type kKindOf<WorldTreasure> = Kind::Treasure;

// Only monsters can be dying. The overloads let `findView` ask the same question of each view
// class.
bool isDying(const BaseActor&) { return false; }
bool isDying(const WorldMonster& monster) { return monster.isWaitToDie(); }

}  // namespace

SlgActorLayout::SlgActorLayout(engine::Node& node, Widget& items, const SlgTilesInView& inView)
    : SlgBaseLayout(SLG_MAP_BASE_ORDER::Actor, node), inView_(inView), helpLines_(node) {
  // Registers a factory per view class. It holds the model widget by reference, so `items` has to
  // live as long as the pool may create views.
  const auto offer = [&]<class View>(const char* item) {
    pool().setMapObjPoolFunc(kKindOf<View>, [this, &model = get<Widget>(items, item)](const std::string&) {
      return std::make_shared<View>(model, pool());
    });
  };
  offer.operator()<WorldMine>("itemMine");
  offer.operator()<WorldCastel>("itemCastle");
  offer.operator()<WorldMonster>("itemMonster");
  offer.operator()<WorldCave>("itemCave");
  offer.operator()<WorldCollect>("itemCollect");
  offer.operator()<WorldTreasure>("itemTreasure");
}

// Four kinds get 10 objects ahead of use; caves and treasures are left to be made on demand.
void SlgActorLayout::onProLoadComplete() {
  constexpr int kMany = 10;
  for (const Kind::Type kind : {Kind::Mine, Kind::Castle, Kind::Monster, Kind::Collect})
    pool().initPoolObjCount(kind, kMany);
  helpLines_.reset(Game->slgMapCom->getAllHelpPosData());
}

/// After a battle the objects come with the server's answer, but not the player's treasure.
void SlgActorLayout::onMapEnter() {
  showTreasure();
  helpLines_.reset(Game->slgMapCom->getAllHelpPosData());
}

// --- tiles ---

void SlgActorLayout::updateAppendGridView(int tile) {
  // The tile may be just one part of a large object. Its view is kept under the anchor, so that is
  // the tile to show; 0 means no such object covers it.
  const int anchor = Game->slgMapCom->checkActorBlock(tile);
  showAll(anchor != 0 ? anchor : tile);
}

void SlgActorLayout::updateDelGridView(int tile) {
  const int anchor = Game->slgMapCom->checkActorBlock(tile);
  if (anchor != 0) tile = anchor;
  if (isInView(tile)) return;  // a large object with other tiles
  const Objects* const objects = getGridObjList(tile);
  if (!objects) return;
  // Goes over a copy, because `removeView` erases from the real list and would invalidate the
  // loop.
  for (const engine::NodePtr& object : Objects(*objects)) {
    const auto* const monster = dynamic_cast<const WorldMonster*>(object.get());
    // A monster in the middle of an attack stays although its tile has left the view.
    // `onFightOver` removes it later.
    if (!monster || !monster->isInAck()) removeView(tile, *object);
  }
}

// A large object counts as visible as soon as one of its covered tiles is, even when its anchor is
// outside.
bool SlgActorLayout::isInView(int tile) const {
  const std::vector<int>& covered = Game->slgMapCom->getActorBlockList(tile);
  return inView_.contains(tile) ||
         std::ranges::any_of(covered, [this](int each) { return inView_.contains(each); });
}

// The first object on the tile that offers a click handler gets the click. The hit carries the
// anchor tile, not the one touched; without a taker the result is empty.
std::optional<SlgMapHit> SlgActorLayout::onClickGrid(int tile) {
  const int anchor = Game->slgMapCom->checkActorBlock(tile);
  if (anchor != 0) tile = anchor;
  const Objects* const objects = getGridObjList(tile);
  if (!objects) return {};
  for (const engine::NodePtr& object : *objects) {
    auto& view = static_cast<BaseActor&>(*object);
    if (const engine::Callback open = view.getClick()) return SlgMapHit{tile, view.getObjSize(), open};
  }
  return {};
}

// --- views ---

template <class View>
View* SlgActorLayout::findView(int tile, bool alsoDying) {
  // Dying views are passed over unless asked for, so a new monster can get its own view while the
  // old one on the same tile is still finishing.
  const Objects* const objects = getGridObjList(tile);
  if (!objects) return nullptr;
  for (const engine::NodePtr& object : *objects) {
    auto* const view = dynamic_cast<View*>(object.get());
    if (view && (alsoDying || !isDying(*view))) return view;
  }
  return nullptr;
}

template <class View, class Info>
void SlgActorLayout::show(const Info* info) {
  // No record, a record the view class declines, or a tile out of view all end here, so callers
  // may pass the map's result on without testing it.
  if (!info || !View::canShow(*info) || !isInView(info->pos)) return;
  // A view already standing there is updated in place, which prevents duplicates when the same
  // record is announced twice.
  if (View* const view = findView<View>(info->pos)) return view->updateInfo(*info);
  const auto view = pool().getMapObjFromPool<View>(kKindOf<View>);
  view->setPosition(converMapGridKeyToLayout(info->pos));
  addObjToLayout(info->pos, view);
  view->updateInfo(*info);
}

template <class View>
void SlgActorLayout::removeView(int tile) {
  if (const View* const view = findView<View>(tile)) removeView(tile, *view);
}

// Searches for this very object and not for its type, so with a dying and a new monster on one
// tile the right one goes. An object no longer in the list is ignored.
void SlgActorLayout::removeView(int tile, const engine::Node& view) {
  Objects* const objects = getGridObjList(tile);
  if (!objects) return;
  const auto found = std::ranges::find(*objects, &view, &engine::NodePtr::get);
  if (found == objects->end()) return;
  // This owning pointer keeps the object alive between leaving the list and reaching the pool.
  const engine::NodePtr taken = *found;
  objects->erase(found);
  pool().retMapObjToPool(taken);
}

// Mines come before collectors because `showCollect` also refreshes the name on the mine's view,
// which has to exist by then.
void SlgActorLayout::showAll(int tile) {
  showMine(tile);
  showMonster(tile);
  showCollect(tile);
  showCastle(tile);
  showCave(tile);
  if (tile == Game->slgCom->getTreasurePos()) showTreasure();
}

// Unlike the other kinds, a mine that already has a view isn't updated here; only its gatherer's
// name changes, through `nameGatherer`.
void SlgActorLayout::showMine(int tile) {
  if (!findView<WorldMine>(tile)) show<WorldMine>(Game->slgMapCom->getWorldMineData(tile));
}

void SlgActorLayout::showMonster(int tile) {
  show<WorldMonster>(Game->slgMapCom->getWorldMonsterData(tile));
  // Looked up again, since `show` may have made a view, updated one or done nothing. The callback
  // brings the end of a fight back to `onFightOver`.
  if (auto* const monster = findView<WorldMonster>(tile)) {
    monster->setAttackCallBack({this, [this](const WorldMonster& view) { onFightOver(view); }});
  }
}

void SlgActorLayout::showCollect(int tile) {
  nameGatherer(tile);
  show<WorldCollect>(Game->slgMapCom->getWorldColoectData(tile));
}

void SlgActorLayout::showCastle(int tile) { show<WorldCastel>(Game->slgMapCom->getWorldCastleData(tile)); }

void SlgActorLayout::showCave(int tile) { show<WorldCave>(Game->slgMapCom->getWorldCaveData(tile)); }

void SlgActorLayout::nameGatherer(int tile) {
  if (auto* const mine = findView<WorldMine>(tile)) mine->updateCollectName();
}

void SlgActorLayout::showTreasure() {
  const int tile = Game->slgCom->getTreasurePos();
  if (tile == 0 || !isInView(tile) || findView<WorldTreasure>(tile)) return;
  // Remembered because later dig and find events don't name the tile, and the position in `slgCom`
  // may have moved on by then.
  treasure_ = tile;
  const auto view = pool().getMapObjFromPool<WorldTreasure>(Kind::Treasure);
  view->setPosition(converMapGridKeyToLayout(tile));
  // What has become of the treasure meanwhile shows once the dig is over.
  view->setDigCallBack({this, [this, tile] {
                          // The old view has to go first: `showTreasure` does nothing when it
                          // still finds one on the tile.
                          removeView<WorldTreasure>(tile);
                          showTreasure();
                        }});
  addObjToLayout(tile, view);
  view->updateInfo();
}

void SlgActorLayout::onFightOver(const WorldMonster& monster) {
  // Read before the view goes back to the pool, where it may be reused.
  const int tile = monster.getGridPos();
  // A monster that survived and is still in view keeps its view. Otherwise it is removed, and
  // `showMonster` draws whatever record the map now has, or nothing if the tile is out of view.
  if (!monster.isWaitToDie() && isInView(tile)) return;
  removeView(tile, monster);
  showMonster(tile);
}

// --- what happens ---

void SlgActorLayout::notify(const Value& command, const Value& data) {
  // Server commands arrive as numbers and client events as text, which is enough to tell them
  // apart.
  if (command.isNumber()) {
    followServer(command.toInt<int>(), data);
  } else {
    followEvent(command.toText(), data);
  }
}

void SlgActorLayout::followServer(int command, const Value& data) {
  using Show = void (SlgActorLayout::*)(int);
  // Takes only the position from each record. The contents are read from `slgMapCom`, so that has
  // to have stored the message before this layout handles it.
  const auto showEach = [&](const char* list, Show showOne) {
    for (const Value& record : data[list].items()) (this->*showOne)(record["pos"].toInt<int>());
  };
  const auto forEachTile = [&](const char* list, auto function) {
    for (const Value& tile : data[list].items()) function(tile.toInt<int>());
  };
  switch (command) {
    case Cmd::world_blocks:
      showEach("mine_info", &SlgActorLayout::showMine);
      showEach("monster_info", &SlgActorLayout::showMonster);
      showEach("collect_info", &SlgActorLayout::showCollect);
      showEach("castle_info", &SlgActorLayout::showCastle);
      showEach("fairy_land_info", &SlgActorLayout::showCave);
      break;
    case Cmd::world_monsters:
      // Deletions run before the new records, so a monster that replaces another on the same tile
      // gets a fresh view instead of being removed right after it appears.
      forEachTile("del_monster", [this](int tile) { removeView<WorldMonster>(tile); });
      // These views aren't removed here; they are only told of it through `updateAckAction`.
      forEachTile("bat_del_monster", [this](int tile) {
        if (auto* const monster = findView<WorldMonster>(tile)) monster->updateAckAction(true);
      });
      showEach("monster_info", &SlgActorLayout::showMonster);
      break;
    case Cmd::world_collects:
      // With the collector gone the mine on the tile, if there is one, has its gatherer's name
      // refreshed.
      forEachTile("del_collect", [this](int tile) {
        removeView<WorldCollect>(tile);
        nameGatherer(tile);
      });
      showEach("collect_info", &SlgActorLayout::showCollect);
      break;
    case Cmd::world_castles:
      forEachTile("del_castle", [this](int tile) { removeView<WorldCastel>(tile); });
      showEach("castle_info", &SlgActorLayout::showCastle);
      break;
    case Cmd::world_caves:
      showEach("fairy_land_info", &SlgActorLayout::showCave);
      break;
    case Cmd::world_mines:
      forEachTile("del_mine", [this](int tile) { removeView<WorldMine>(tile); });
      showEach("mine_info", &SlgActorLayout::showMine);
      break;
    case Cmd::help_lines:
      helpLines_.reset(Game->slgMapCom->getAllHelpPosData());
      break;
    case Cmd::help_line_changes:
      for (const Value& line : data["add_info"].items()) showHelpLine(line, true);
      for (const Value& line : data["del_info"].items()) showHelpLine(line, false);
      break;
    case Cmd::teams:  // who defends it
      showCastle(Game->slgCom->getSelfPos());
      break;
    case Cmd::treasure_hunt:
      showTreasure();
      break;
    case Cmd::treasure_find:
      // Only operation 4 triggers an event on the spot, and only while the remembered treasure
      // still has a view.
      if (auto* const spot = findView<WorldTreasure>(treasure_); spot && data["op"].toInt() == 4) {
        spot->onEventTrigger(data["event_id"].toInt<int>());
      }
      break;
    default:
      break;
  }
}

// Both castles are redrawn whether the line appears or disappears, since either change concerns
// the two ends.
void SlgActorLayout::showHelpLine(const Value& line, bool isShown) {
  const int start = line["start_pos"].toInt<int>();
  const int end = line["end_pos"].toInt<int>();
  showCastle(start);
  showCastle(end);
  if (isShown) {
    helpLines_.show(start, end);
  } else {
    helpLines_.hide(start, end);
  }
}

void SlgActorLayout::followEvent(const std::string& event, const Value& data) {
  using namespace GlobalEvent;
  if (event == SLG_UPDATE_CASTLE) showCastle(data.toInt<int>());
  if (event == SLG_UPDATA_ALL_CASTLE) {
    // The records are grouped by block and then by tile. Going through all of them is fine, as
    // `show` drops those out of view.
    for (const auto& [block, castles] : Game->slgMapCom->getAllWorldCastleData()) {
      for (const auto& [tile, castle] : castles) showCastle(tile);
    }
  }
  if (event == SLG_CAVE_STATE_CHANGE) {
    for (const auto& [block, caves] : Game->slgMapCom->getAllCaveData()) {
      for (const auto& [tile, cave] : caves) showCave(tile);
    }
  }
  if (event == SLG_DEL_ALL_LEAGUE_HELP) helpLines_.hideAll();
  if (event == SLG_CAVE_HP_CHANGE) {
    if (auto* const cave = findView<WorldCave>(data["pos"].toInt<int>()))
      cave->onCaveHpChange(data["oldValue"].toInt(), data["change"].toInt());
  }
  if (event == SLG_ATK_GRID_DIR) {
    // Dying monsters are included here, because the direction of an attack may arrive when the
    // monster is already waiting to die. A `dir` of 0 is passed on as true.
    if (auto* const monster = findView<WorldMonster>(data["grid"].toInt<int>(), true)) {
      monster->updateDir(data["dir"].toInt() == 0);
      monster->updateAckAction(false);
    }
  }
  if (event == DEL_MAP_TREASURE_OBJ) {
    const int tile = data.toInt<int>();
    // A treasure being dug up stays for now; its dig callback removes it at the end.
    if (const auto* const spot = findView<WorldTreasure>(tile); spot && !spot->isDigingTreasure())
      removeView<WorldTreasure>(tile);
  }
  if (event == ON_DIG_SLGTREASURE) {
    if (auto* const spot = findView<WorldTreasure>(treasure_)) spot->beginDigTreasureAction();
  }
}
