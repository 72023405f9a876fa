/*
 * Draws the world in small and lets a tap move the big map. Tiles become points of the picture
 * through findInRings, and a tap becomes a tile through findByRings, both measured from the middle
 * of the picture in shares of its radius. Most markers are copies of models in the layout; those
 * of caves and castles lead to their tiles, and so does a tap on the bare map, after which the
 * screen closes. The castles come from the server, so they are requested before the screen is
 * built.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/WorldAreaConfig.h"
#include "config/WorldFairyLandConfig.h"
#include "engine/core/Format.h"
#include "engine/core/Utf8.h"
#include "engine/scene/Action.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "ui/common/Clicks.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/league/LeagueDB.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slg/TargetFigure.h"
#include "ui/slg/TinyMapRings.h"
#include "ui/task/TaskCom.h"
#include "ui/task/TaskDB.h"

namespace action = engine::action;
using engine::CheckBox;
using engine::get;
using engine::Vec2;
using engine::Widget;

namespace {

/// How far the world reaches from the middle of its picture.
constexpr Vec2 kRadius{273.2F, 448};

/// The whole world: its areas, the caves, the castles of the player and his league, and where he looks. A tap
/// leads there.
class CCSlgTinyMapUI : public UIer {
 public:
  explicit CCSlgTinyMapUI(const engine::Value& castles);

 private:
  Vec2 placeOf(SlgGrid tile) const;
  /// A copy of a model of the layout.
  Widget& add(const char* model, SlgGrid tile);
  void leadsTo(Widget& marker, SlgGrid tile);
  void goTo(SlgGrid tile, bool noFinger);
  void onTap(const engine::Touch& touch);
  void showAreas();
  void showCaves();
  void showFights();
  void showCastles(const engine::Value& castles);
  void bindSwitches();

  // Bound in the constructor's initializer list, so the layout has to be loaded right there.
  Widget& map_;
  // Filled once by showCaves, for showFights to go through at each change. The widgets belong to
  // the map and not to this list.
  std::vector<std::pair<int, Widget*>> caves_;  // by their ids
};

CCSlgTinyMapUI::CCSlgTinyMapUI(const engine::Value& castles)
    : UIer("CCSlgTinyMapUI", Game->slgCom),
      map_(get<Widget>(loadFullCsb("ui/slg/CCSlgTinyMapUI.csb"), "panMap")) {
  showAreas();
  showCaves();
  showCastles(castles);
  get<Widget>(map_, "imgViewPot").setPosition(placeOf(Game->slgMapCom->getCenterGridPos()));
  bindSwitches();
  // Each touch is accepted at its start; whether it was a tap is decided at its end, in onTap.
  map_.setTouchListener({.began = {this, [](const engine::Touch&) { return true; }},
                         .ended = {this, [this](const engine::Touch& touch) { onTap(touch); }}});
  bindClickFunc(get<Widget>(*root_, "btnClose"), {this, [this] { onClose(); }});
  bindClickFunc(get<Widget>(*root_, "panAreaTask/btn"),
                {this, [] { Game->taskCom->openWorldAreaTaskUI(0); }});
  const auto showMark = [this] {
    get<Widget>(*root_, "panAreaTask/panRed").setVisible(Game->taskDB->getSlgWorldAreaRedFlag());
  };
  redrawOn({
      {{GlobalEvent::SLG_WORLD_AREA_TASK_RED_CHANGE}, showMark},
      {{Cmd::cave_contest}, [this] { showFights(); }},
  });
}

// --- markers ---

Vec2 CCSlgTinyMapUI::placeOf(SlgGrid tile) const {
  // On a map 600 wide and 1000 high, a place of 0.5 and -0.5 gives x = 300 + 136.6 = 436.6 and y =
  // 500 - 224 = 276.
  const Vec2 place = findInRings(tile);
  return {map_.getContentWidth() / 2 + place.x * kRadius.x,
          map_.getContentHeight() / 2 + place.y * kRadius.y};
}

Widget& CCSlgTinyMapUI::add(const char* model, SlgGrid tile) {
  const Widget& original = get<Widget>(map_, model);
  const auto copy = engine::copyOf(original);
  // The copy joins the model's group, so the switches reach it: league markers hide with panLe,
  // and area names fade with tinymap_pre.
  original.getParent()->addChild(copy);
  copy->setPosition(placeOf(tile));
  return *copy;
}

void CCSlgTinyMapUI::leadsTo(Widget& marker, SlgGrid tile) {
  bindClickFunc(marker, {this, [this, tile] { goTo(tile, false); }});
}

/// Each name stands in the lower half of its ring.
void CCSlgTinyMapUI::showAreas() {
  for (const WorldAreaConfigRow& area : WorldAreaConfig.getRows()) {
    if (area.end_pos.size() < 2) continue;
    const auto* const inner = WorldAreaConfig.find(area.id + 1);
    // A ring reaches from its own end_pos to that of the next id, and the last one to
    // SlgMapGridCntHalf. With 100 and 200 the name goes to tile 150, 150.
    const std::int64_t next = inner && inner->end_pos.size() == 2 ? inner->end_pos[0] : SlgMapGridCntHalf;
    const int middle = static_cast<int>((area.end_pos[0] + next) / 2);
    write(add("tinymap_pre/item", {middle, middle}), {{"txtName", area.desc}});
  }
}

void CCSlgTinyMapUI::showCaves() {
  constexpr float kDrawnAt = 0.4F;  // the table's scale at which these pictures show in their own size
  for (const WorldFairyLandConfigRow& cave : WorldFairyLandConfig.getRows()) {
    if (cave.pos.size() < 2) continue;
    const SlgGrid tile{static_cast<int>(cave.pos[0]), static_cast<int>(cave.pos[1])};
    Widget& marker = add("panBuilding/pan_wanfa", tile);
    auto& picture = get<engine::ImageView>(marker, "ImgIcon");
    picture.loadTexture(engine::formatText("gameres/slg/tiny/cave%d.png", cave.id));
    // A scaling of 0.4 leaves the picture as it is, and 0.6 makes it 1.5 times as large.
    picture.setScale(static_cast<float>(cave.scaling[0].toReal()) / kDrawnAt);
    write(marker, {{"panName/txtName", cave.sName}});
    initCaveAttackSpine(get<Widget>(marker, "panName/panSpine"));
    leadsTo(marker, tile);
    caves_.emplace_back(static_cast<int>(cave.id), &marker);
  }
  // Comes after the loop, because it goes through caves_, which the loop fills.
  showFights();
}

void CCSlgTinyMapUI::showFights() {
  for (const auto& [cave, marker] : caves_) {
    get<Widget>(*marker, "panName/panSpine")
        .setVisible(Game->slgCom->getCaveOpenState(cave) == SLG_CAVE_OPEN_STATE::Open);
  }
}

void CCSlgTinyMapUI::showCastles(const engine::Value& castles) {
  const std::vector<LeagueMemberData> members = Game->leagueDB->getSortMemberList();
  for (const engine::Value& castle : castles.items()) {
    const std::int64_t player = castle["id"].toInt();
    const SlgGrid tile = convertKeyToGrid(castle["pos"].toInt<int>());
    // A castle whose key gives no tile of the world is left out, as is one whose owner is neither
    // the player nor in his league.
    if (!isSlgGrid(tile.x, tile.y)) continue;
    if (Game->playerDB->isPlayerSelf(player)) {
      // The player's marker is already in the layout, so it is moved and shown instead of copied.
      // Testing for him first keeps him from getting a league marker too.
      Widget& own = get<Widget>(map_, "pan_wo");
      own.setVisible(true);
      own.setPosition(placeOf(tile));
      leadsTo(own, tile);
    } else if (const auto member = std::ranges::find(members, player, &LeagueMemberData::player_id);
               member != members.end()) {
      Widget& marker = add("panLe/pan_shanmen", tile);
      // Cuts by characters and not by bytes, so a first letter of several bytes stays whole.
      write(marker, {{"txtName", engine::utf8sub(member->name, 1, 1)}});
      leadsTo(marker, tile);
    }
  }
}

// --- what the player does ---

void CCSlgTinyMapUI::bindSwitches() {
  // A reference to what SlgMapCom keeps, so the switches stand as they were left when the map is
  // opened again.
  SlgMapCom::TinyMapChoices& choices = Game->slgMapCom->tinyMap;
  Widget& league = get<Widget>(map_, "panLe");
  auto& showsLeague = get<CheckBox>(*root_, "panSwitch/cb");
  showsLeague.setSelected(choices.showsLeague);
  league.setVisible(choices.showsLeague);
  // The captured references lead to the widget and to the kept choices, not to locals, so they
  // hold after this method returns.
  showsLeague.setSelectFunction({this, [&](CheckBox&, bool isOn) {
                                   choices.showsLeague = isOn;
                                   league.setVisible(isOn);
                                 }});

  // Who hasn't chosen sees for a moment what there would be.
  Widget& areas = get<Widget>(map_, "tinymap_pre");
  auto& showsAreas = get<CheckBox>(*root_, "panSwitch/cb_1");
  showsAreas.setSelected(choices.showsAreas);
  // Both ways below begin with a fade from nothing; unchosen areas are gone again after 0.8 + 0.8
  // = 1.6 seconds.
  areas.setOpacity(0);
  if (choices.showsAreas) {
    areas.runAction(action::fadeIn(0.6));
  } else {
    areas.runSeq({action::fadeIn(0.8), action::fadeOut(0.8)});
  }
  showsAreas.setSelectFunction({this, [&](CheckBox&, bool isOn) {
                                  choices.showsAreas = isOn;
                                  // The first fade may still be running and would overwrite the
                                  // opacity set next.
                                  areas.stopAllActions();
                                  areas.setOpacity(isOn ? 255 : 0);
                                }});
}

void CCSlgTinyMapUI::onTap(const engine::Touch& touch) {
  constexpr float kTap = 10;
  // A finger that moved 6 across and 8 up has gone exactly 10 and still taps; 7 and 8 make about
  // 10.6, which counts as a drag.
  if ((touch.position - touch.start).length() > kTap) return;
  const Vec2 point = map_.convertToNode(touch.position);
  // Undoes placeOf: on a map 600 wide, x = 436.6 gives 136.6 / 273.2 = 0.5.
  goTo(findByRings({(point.x - map_.getContentWidth() / 2) / kRadius.x,
                    (point.y - map_.getContentHeight() / 2) / kRadius.y}),
       true);
}

void CCSlgTinyMapUI::goTo(SlgGrid tile, bool noFinger) {
  Game->slgMapCom->jumpToSlgMapPos(tile.x, tile.y, {}, noFinger);
  // Comes last, so that nothing of the screen is used after it.
  destroy();
}

}  // namespace

static const ScreenEntry ccSlgTinyMapUIEntry("ui.slg.CCSlgTinyMapUI", "CCSlgTinyMapUI",
                                             [] { Game->slgCom->openTinyMapUI(); });

void SlgBaseCom::openTinyMapUI() {
  // The reply's list goes straight into the constructor, which draws the castles once.
  request(Cmd::castle_list, {0}, opening([](const engine::Value& reply) {
            std::make_shared<CCSlgTinyMapUI>(reply["info"])->addToScene();
          }));
}
