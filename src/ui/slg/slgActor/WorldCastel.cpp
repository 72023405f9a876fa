/*
 * Shows a player's castle on the world map and lets troops be sent to defend it. updateInfo()
 * stores the record and redraws everything from it: figure or ruins, shield, name plate, and
 * either the defending troop or the button to add one. Taps read the stored record later, so they
 * act on the latest update. Whether help can be sent is decided by canHelp(), both for showing the
 * button and again when it is tapped.
 */
#include "ui/slg/slgActor/WorldCastel.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/SlgBuildLvConfig.h"
#include "config/SystemParamConfig.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "types/HallBuildingType.h"
#include "types/SlgType.h"
#include "ui/common/Clicks.h"
#include "ui/common/Spine.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slg/slgActor/Owner.h"

using engine::get;
using engine::Widget;

WorldCastel::WorldCastel(const Widget& model, SlgMapObjPool& pool) : BaseActor(model, pool) {
  // Looked up in top(), since the base class has already taken that part out of the item. Both
  // widgets must be there.
  for (const char* name : {"btnAddtroop", "panShowTroop"})
    bindClickFunc(get<Widget>(top(), name), {this, [this] { onAddTroop(); }});
}

void WorldCastel::updateInfo(const CastleInfo& castle) {
  // Stored first, because the show functions below read it rather than the argument.
  castle_ = castle;
  // League 0 leaves only own or not: fellows of the league get the plate and colour of strangers
  // here.
  const bool isOwn = ownerOf(castle_.player_id, 0) == Owner::Self;
  constexpr engine::Color kOthers{0xF3, 0xDC, 0x9C};
  showFigure();
  showShield();
  setLevel(castle_.lv);
  setNameBg(isOwn ? "gameres/slg/map/board_dk201.png" : "gameres/slg/map/other_dt02.png");
  setName(isOwn ? stringCfgCom.content("slg_my_castle") : castle_.name,
          isOwn ? colorOf(Owner::Self) : kOthers);
  const auto whole = static_cast<float>(castle_.totle_prosperity);
  const auto left = static_cast<float>(castle_.totle_prosperity - castle_.reduce_prosperity);
  // A total of 1000 with 250 lost gives 75; a total of 0 gives an empty bar instead of a division
  // by 0.
  setProgress(whole > 0 ? left * 100 / whole : 0);
  showTroop();
  // Comes after setName(), as it measures the name.
  adjustNamePosX();
}

engine::Callback WorldCastel::getClick() const {
  return {this, [this] { Game->slgCom->openSlgPlayerCastleInfo(castle_); }};
}

void WorldCastel::showFigure() {
  constexpr int kLevels = 100;  // of a building, in the keys of the table
  constexpr float kRuinsPlate = 98;
  // Level 7 is found at the building's number × 100 + 7, and level 0 uses the row of level 1. A
  // level of 100 would run into the keys of the next building.
  const int row = E_BUILDING_TYPE::DONGFU * kLevels + std::max(castle_.lv, 1);
  // Without a row, picture, plate height, skeleton and area mark all stay as they were.
  if (!SlgBuildLvConfig.find(row)) return;
  const bool isRuins = checkCastleIsRuins(castle_.reduce_prosperity, castle_.totle_prosperity);
  setActorSprite(isRuins ? SLG_CASTLE_RUINS_NAME : SlgBuildLvConfig.map_imgName(row));
  setNamePos(isRuins ? kRuinsPlate : static_cast<float>(SlgBuildLvConfig.map_name_pos(row)));
  setActorSpine(SlgBuildLvConfig.map_spine(row));
  setWorldAreaSprite(areaMarkOf("slg_castle_area", castle_.pos));
}

void WorldCastel::showShield() {
  constexpr float kScale = 0.55F;
  constexpr float kHeight = 74;
  // Made when first needed, then only shown or hidden. It doesn't come from the pool, so it stays
  // with the actor through onReturn().
  if (castle_.safe_state != 0 && !shield_) {
    shield_ = Spine::create("slghuzhao", {.x = item().getContentWidth() / 2, .y = kHeight, .scale = kScale});
    if (shield_) item().addChild(shield_, 30);
  }
  if (shield_) shield_->setVisible(castle_.safe_state != 0);
}

void WorldCastel::showTroop() {
  const Owner owner = ownerOf(castle_.player_id, castle_.league_id);
  // A row of `BaseAttendantConfig`; 0 if there is no defending team to show.
  const int leader = Game->slgCom->checkDefTeamOpen() ? Game->slgCom->getMyDefTeamAttInfo() : 0;
  // In a fellow's castle the troop shows only if it is the one where the player's help stands.
  const bool isThere = owner == Owner::Self ||
                       (owner == Owner::League && Game->slgMapCom->getSelfPlayerHelpPos() == castle_.pos);
  const bool canSend = owner == Owner::Self ? Game->slgCom->checkDefTeamOpen() : canHelp();
  auto& troop = get<Widget>(top(), "panShowTroop");
  troop.setVisible(isThere && leader != 0);
  // Never both: the button gives way to the troop.
  get<Widget>(top(), "btnAddtroop").setVisible(canSend && !troop.isVisible());
  if (troop.isVisible()) get<engine::ImageView>(troop, "icon").loadTexture(BaseAttendantConfig.icon(leader));
}

bool WorldCastel::canHelp() const {
  constexpr int kMostHelpers = 186;
  return ownerOf(castle_.player_id, castle_.league_id) == Owner::League && Game->slgCom->checkDefTeamOpen() &&
         Game->slgCom->getMyDefTeamAttInfo() != 0 &&
         Game->slgMapCom->getHelpersCount(castle_.pos) < SystemParamConfig.value(kMostHelpers).toInt() &&
         Game->slgMapCom->getSelfPlayerHelpPos() == 0 && Game->slgCom->checkInHelpDistance(castle_.pos);
}

void WorldCastel::onAddTroop() {
  if (ownerOf(castle_.player_id, 0) == Owner::Self) {
    Game->slgCom->openSlgTeamSelectView(SLG_TEAM_DEPLOY_TYPE::Def);
  } else if (canHelp()) {
    // Asked anew, since the number of helpers or the distance may have changed since the button
    // was shown. Where help already stands this fails, so a tap on the troop there does nothing.
    Game->slgCom->openLeagueHelpUI(castle_.player_id, castle_.pos);
  }
}

float WorldCastel::calcNameContentWidth() const {
  constexpr float kLeast = 130;
  // A short name that needs 92 still gets a plate of 130; one that needs 150 keeps 150.
  return std::max(BaseActor::calcNameContentWidth(), kLeast);
}
