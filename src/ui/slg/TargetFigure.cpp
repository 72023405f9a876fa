/*
 * Fills a figure widget with the name, level, bar and picture of something on the world map. The
 * entry points for units, teams and the player's own castle lead to one helper for each kind,
 * which looks up its table row and writes the parts. Most parts are optional: a layout without a
 * certain label or panel just goes without it, so differing layouts can share this code. Pictures
 * go to "ImgIcon" and skeletons to "panSpine", and the size of the latter limits both.
 */
#include "ui/slg/TargetFigure.h"

#include <algorithm>
#include <optional>

#include "GameClass.h"
#include "config/GameSystemConfig.h"
#include "config/SlgBuildLvConfig.h"
#include "config/WorldFairyLandConfig.h"
#include "config/WorldMineConfig.h"
#include "config/WorldMonsterConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "types/HallBuildingType.h"
#include "types/SlgType.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Spine.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgTeam.h"
#include "ui/slg/WorldUnit.h"

using engine::find;
using engine::ImageView;
using engine::Text;
using engine::Widget;

namespace {

// Cave 43 thus has row 43 % 10 = 3 and level 43 / 10 = 4.
constexpr int kCaves = 10;  // a cave's id is its level times this, and its row

/// Of the castle at a level, in the table of buildings.
int castleRow(int level) { return E_BUILDING_TYPE::DONGFU * 100 + level; }

void showName(Widget& figure, const std::string& name, std::optional<int> rank = {}) {
  constexpr engine::Color kInk{0x2B, 0x23, 0x20};
  auto* label = find<Text>(figure, "labName");
  if (!label) return;
  label->setString(name);
  // The colour is set even without a rank, as the same figure may have shown a ranked player
  // before.
  changeColor(*label, rank ? PlayerDB::getDHNameColor(*rank) : kInk, ColorMode::C2);
}

void showLevel(Widget& figure, std::int64_t level) {
  if (auto* label = find<Text>(figure, "labLv"))
    label->setString(stringCfgCom.contentfmt("common_lv3", level));
}

void showBar(Widget& figure, std::int64_t part, std::int64_t whole) {
  auto* panel = find<Widget>(figure, "panLoading");
  if (!panel) return;
  panel->setVisible(true);
  // 30 of 120 gives 25 percent. A whole of 0 gives an empty bar instead of a division by zero, and
  // the clamp below catches parts under 0 or above the whole.
  const float percent = whole > 0 ? 100 * static_cast<float>(part) / static_cast<float>(whole) : 0;
  engine::get<engine::LoadingBar>(*panel, "loadingbar").setPercent(std::clamp(percent, 0.0F, 100.0F));
}

// Name and level keep their old text here, so a unit whose row isn't found leaves them standing.
void clearFigure(Widget& figure) {
  if (auto* place = find<Widget>(figure, "panSpine")) place->removeAllChildren();
  if (auto* bar = find<Widget>(figure, "panLoading")) bar->setVisible(false);
  if (auto* image = find<ImageView>(figure, "ImgIcon")) image->setVisible(false);
}

/// How large something may show: skeletons and pictures share the room of "panSpine".
float scaleFor(Widget& figure, engine::Size size, float usual = 1) {
  const auto* place = find<Widget>(figure, "panSpine");
  // Without a panel or a drawn size there is nothing to fit into, and a zero would divide.
  if (!place || size.width <= 0 || size.height <= 0) return usual;
  // The smallest factor wins, so both sides fit: a picture of 400 x 100 in a room of 200 x 100
  // gets 0.5. Small ones aren't enlarged beyond `usual`.
  return std::min({usual, place->getContentWidth() / size.width, place->getContentHeight() / size.height});
}

void showImage(Widget& figure, const std::string& picture, float scale = 1) {
  auto* image = find<ImageView>(figure, "ImgIcon");
  if (!image) return;
  image->setVisible(true);
  image->loadTexture(picture);
  // The size is read after loading, as the scale must suit the new picture and not the last one.
  image->setScale(scaleFor(figure, image->getContentSize(), scale));
}

void showMine(Widget& figure, const WorldUnit& unit) {
  const auto* row = WorldMineConfig.find(unit.id);
  if (!row) return;
  // A held mine shows its holder's name in the colour of his rank, a free one the table's text.
  // Level and picture come from the table either way.
  if (unit.player_id > 0) {
    showName(figure, unit.name, unit.dh);
  } else {
    showName(figure, row->desc);
  }
  showLevel(figure, row->lv);
  showImage(figure, WorldMineConfig.imgName(unit.id));
}

void showMonster(Widget& figure, const WorldUnit& unit) {
  const auto* row = WorldMonsterConfig.find(unit.id);
  if (!row) return;
  showName(figure, row->name);
  // Monsters of other types show a fixed text in place of their level.
  if (row->type == SLG_MON_TYPE::Nomarl) {
    showLevel(figure, row->lv);
  } else if (auto* label = find<Text>(figure, "labLv")) {
    label->setString(stringCfgCom.content("slg_team_tips3"));
  }
  initMonsterFigure(figure, unit.id);
}

void showCastle(Widget& figure, const WorldUnit& unit) {
  // A castle's unit id is its level, so this checks that the level has a row.
  if (!SlgBuildLvConfig.find(castleRow(unit.id))) return;
  showName(figure, unit.name, unit.dh);
  showLevel(figure, unit.id);
  // Here `reduce_prosperity` is what has been lost: 250 of 1000 leaves the bar at 75 percent.
  showBar(figure, unit.totle_prosperity - unit.reduce_prosperity, unit.totle_prosperity);
  initCastleFigure(figure, unit.id, checkCastleIsRuins(unit.reduce_prosperity, unit.totle_prosperity));
}

void showCave(Widget& figure, const WorldUnit& unit) {
  constexpr float kScale = 1.3F;
  const auto* row = WorldFairyLandConfig.find(unit.id % kCaves);
  if (!row) return;
  showName(figure, row->sName, unit.dh);
  showLevel(figure, unit.lv);
  // For a cave the same field is the filled part itself, so 250 of 1000 shows 25 percent.
  showBar(figure, unit.reduce_prosperity, unit.totle_prosperity);
  showImage(figure, getCavePicture(unit.id % kCaves), kScale);
}

}  // namespace

void updateWidgetByUnitInfo(Widget& figure, const WorldUnit& unit) {
  // Clearing comes first, so a unit of another type leaves no picture or bar of the one before.
  clearFigure(figure);
  switch (unit.opp_type) {
    case SLG_UNIT_TYPE::Mine:
      return showMine(figure, unit);
    case SLG_UNIT_TYPE::Monster:
      return showMonster(figure, unit);
    case SLG_UNIT_TYPE::Castle:
      return showCastle(figure, unit);
    case SLG_UNIT_TYPE::Cave:
      return showCave(figure, unit);
    default:
      return;
  }
}

void updateWidgetByTeamInfo(Widget& figure, const SlgTeam& team) {
  // The figure isn't even cleared for an idle team and keeps what it showed.
  if (team.state == SLG_TEAM_STATE::Idle) return;
  if (team.state == SLG_TEAM_STATE::Gatter && team.collect_state) {
    WorldUnit mine = team.collect_state->opp_info;
    // `showMine` tells a held mine by this id, so the copy gets the player's own and shows the
    // unit's name instead of the table's. The team's data stay as they are.
    mine.player_id = Game->playerDB->getPlayerUid().toInt();
    updateWidgetByUnitInfo(figure, mine);
  } else if (team.line_state) {
    updateWidgetByUnitInfo(figure, team.line_state->opp_info);
  }
}

// No bar is shown for the own castle: `clearFigure` hides it and nothing turns it on again.
void updateWidgetByMyDongfuData(Widget& figure) {
  clearFigure(figure);
  const CCBuildingCom& city = *Game->ccBuildingCom;
  const int level = city.getBuildingLv(city.getFirstBuildingId(E_BUILDING_TYPE::DONGFU));
  showName(figure, Game->playerDB->getPlayerName(), Game->playerDB->getCurDHId());
  showLevel(figure, level);
  initCastleFigure(figure, level, city.isBuildingRuins());
}

std::pair<std::string, std::int64_t> getFigureInfoByUnitInfo(const WorldUnit& unit, bool useTable) {
  switch (unit.opp_type) {
    case SLG_UNIT_TYPE::Mine:
      // A held mine gives its holder's name and level 0, unless the caller asks for the table.
      if (!useTable && unit.player_id > 0) return {unit.name, 0};
      if (const auto* row = WorldMineConfig.find(unit.id)) return {row->desc, row->lv};
      return {};
    case SLG_UNIT_TYPE::Monster:
      if (const auto* row = WorldMonsterConfig.find(unit.id)) return {row->name, row->lv};
      return {};
    case SLG_UNIT_TYPE::Castle:
      return {unit.name, unit.id};
    case SLG_UNIT_TYPE::Cave:
      // The level is worked out from the id here, while `showCave` takes it from `lv`.
      if (const auto* row = WorldFairyLandConfig.find(unit.id % kCaves))
        return {row->sName, unit.id / kCaves};
      return {};
    default:
      return {};
  }
}

bool isRareMonster(const WorldUnit& unit) {
  // The type is tested first because ids of other kinds of units don't belong to the monster
  // table.
  return unit.opp_type == SLG_UNIT_TYPE::Monster && WorldMonsterConfig.type(unit.id) == SLG_MON_TYPE::Locate;
}

// --- the picture alone ---

void initMonsterFigure(Widget& figure, int monster) {
  if (const auto* row = WorldMonsterConfig.find(monster)) showFigure(figure, row->spine_name);
}

void showFigure(Widget& figure, const std::string& skeleton) {
  auto* place = find<Widget>(figure, "panSpine");
  if (!place) return;
  // The old skeleton goes before the new one is made, so a failed creation leaves the place empty.
  place->removeAllChildren();
  const auto spine = Spine::create(skeleton, {.x = place->getContentWidth() / 2, .y = 0});
  if (!spine) return;
  place->addChild(spine);
  const engine::Rect drawn = spine->getBoundSize();
  // The bounds are taken before scaling, since the factor is worked out from the natural size.
  spine->setScale(scaleFor(figure, {drawn.width, drawn.height}));
  // They are measured again because scaling has changed them. If the drawing then reaches down to
  // -12, it moves up by 12 and stands on the panel's lower edge.
  spine->setPositionY(-spine->getBoundSize().y);  // whatever lies below its foot
}

void showPicture(Widget& figure, const std::string& picture) { showImage(figure, picture); }

std::string getCavePicture(int cave) {
  constexpr int kSystems = 2007;  // each cave is one
  // Cave 3 takes its icon from row 2010.
  return GameSystemConfig.icon(kSystems + cave);
}

void initCastleFigure(Widget& figure, int level, bool isRuined) {
  const auto* row = SlgBuildLvConfig.find(castleRow(level));
  if (!row) return;
  // A ruin changes only the picture; the level's effect below is shown for it as well.
  showImage(figure, isRuined ? SLG_CASTLE_RUINS_NAME : SlgBuildLvConfig.map_imgName(castleRow(level)));
  auto* place = find<Widget>(figure, "panSpine");
  if (place && !row->map_spine.empty()) showEffect(*place, row->map_spine, true);
}

void initCaveAttackSpine(Widget& place) { showEffect(place, "slgattack", true); }
