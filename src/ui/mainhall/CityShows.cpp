/*
 * Turns events of the city into shows on the buildings of the home view: cheers after an upgrade,
 * a speech for new soldiers, a shield over the castle. The constructor subscribes to four global
 * events, and each handler asks home_ for the building at that moment and does without it when
 * there is none. Cut-scenes come in through play, which finds its function in kChanges. The shield
 * has no field of its own: it's found again by its node name below the castle.
 */
#include "ui/mainhall/CityShows.h"

#include <functional>
#include <map>

#include "GameClass.h"
#include "config/HomeViewConfig.h"
#include "config/SlgTechLvConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Value.h"
#include "engine/widgets/Widget.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "ui/common/Spine.h"
#include "ui/mainhall/BuildingFigure.h"
#include "ui/mainhall/BuildingWork.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/CCHomeView.h"
#include "ui/mainhall/Tree.h"
#include "ui/zone/ZoneCom.h"

using engine::Value;

namespace {

constexpr const char* kShield = "anm_huzhao";

// A building can be without a figure or a tree; in these three functions the change then passes
// without a show.
void flash(CCBuilding& building) {
  if (building.getFigure()) building.getFigure()->flash();
}
void growUp(CCBuilding& building) {
  if (building.getTree()) building.getTree()->growUp();
}
void dropLeaves(CCBuilding& building) {
  if (building.getTree()) building.getTree()->playFallenLeaves();
}

struct Change {
  int building;
  void (*play)(CCBuilding& building);
};
const std::map<std::string, Change, std::less<>> kChanges{
    {"treeGrowUp", {E_BUILDING::GUSHU, growUp}},
    {"leafAppear", {E_BUILDING::GUSHU, dropLeaves}},
    {"repairDone", {E_BUILDING::JIJIE, flash}},
    {"repairFail", {E_BUILDING::JIJIE, flash}},
};

}  // namespace

// The cast isn't checked, so the node handed in must really be a HomeView.
CityShows::CityShows(engine::Node& home) : home_(static_cast<HomeView&>(home)) {
  const auto listen = [this](const char* event, std::function<void(const Value&)> function) {
    engine::events().listen(event, {this, std::move(function)}, home_);
  };
  listen(GlobalEvent::ON_BUILDING_UPGRADE,
         [this](const Value& raised) { onRise(E_UPGRADE_KIND::BUILDING, raised["id"].toInt<int>()); });
  listen(GlobalEvent::ON_TECH_UPGRADE,
         [this](const Value& raised) { onRise(E_UPGRADE_KIND::TECH, raised["id"].toInt<int>()); });
  listen(GlobalEvent::ON_MAKE_SOLDIER, [this](const Value&) { onSoldiers(); });
  listen(GlobalEvent::ON_ADD_SAFE_TIME, [this](const Value&) { onShield(); });
}

void CityShows::play(const std::string& change) {
  const auto known = kChanges.find(change);
  CCBuilding* const building = known == kChanges.end() ? nullptr : home_.getBuilding(known->second.building);
  if (building) known->second.play(*building);
}

// All places are gone through without stopping at the first hit, so each place that lists the
// building in sub_buildings celebrates.
void CityShows::onRise(int kind, int id) {
  for (const HomeViewConfigRow& row : HomeViewConfig.getRows()) {
    const int place = static_cast<int>(row.id);
    // 0 stands for a place without a technology tree. Places with a tree react only to
    // technologies of that tree, the others only to their buildings.
    const int tree = getTreeOfBuilding(place);
    const bool isThere =
        kind == E_UPGRADE_KIND::TECH
            ? tree != 0 && SlgTechLvConfig.type(Game->ccBuildingCom->getTechData(id).getLvid()) == tree
            : tree == 0 && std::ranges::count(row.sub_buildings, id) > 0;
    if (CCBuilding* const building = isThere ? home_.getBuilding(place) : nullptr) building->celebrate();
  }
}

void CityShows::onSoldiers() {
  constexpr double kSeconds = 7;
  CCBuilding* const desk = home_.getBuilding(E_BUILDING::TARNPOMELI);
  if (!desk) return;
  desk->speak(stringCfgCom.contentfmt("slg_tpm_make_soldier", Game->zoneCom->getDB().getNickToMe()));
  // Taps are ignored for the 7 seconds given here.
  desk->ignoreTaps(kSeconds);
  if (desk->getFigure()) desk->getFigure()->playShow("tpm_huahua");
}

void CityShows::onShield() {
  constexpr double kSeconds = 2.5;
  constexpr double kUntilCast = 1.5;
  if (CCBuilding* const desk = home_.getBuilding(E_BUILDING::TARNPOMELI)) {
    desk->ignoreTaps(kSeconds);
    if (desk->getFigure()) desk->getFigure()->playShow("tpm_huzhao");
  }
  const auto cast = [this] {
    // Has to come first, as it puts up the shield that is looked up below. It adds none when no
    // safe time is left, hence the check before playing.
    showShield();
    CCBuilding* const castle = home_.getBuilding(E_BUILDING::DONGFU);
    auto* const shield = castle ? engine::find<Spine>(castle->getContener(), kShield) : nullptr;
    if (shield) shield->playSeq({"shifa", "animation"}, {}, true);
    Game->tipMsg(stringCfgCom.content("slg_add_huzhao_time"));
  };
  // The castle is looked up inside the delayed function, so the pointer isn't kept over the 1.5
  // seconds.
  home_.doSthDelay({this, cast}, kUntilCast);
}

void CityShows::showShield() {
  constexpr int kAboveFigure = 5;
  CCBuilding* const castle = home_.getBuilding(E_BUILDING::DONGFU);
  if (!castle) return;
  engine::Node* const shown = castle->getContener().getChildByName(kShield);
  const bool isShielded = Game->ccBuildingCom->getSafeLeftTime() > 0;
  // When the node and the remaining time agree there is nothing to do, which makes repeated calls
  // harmless. Beyond this line a node that is there has run out, and a missing one is due.
  if (isShielded == (shown != nullptr)) return;
  if (shown) return shown->removeSelf();
  const auto shield = Spine::create("slghuzhao");
  if (!shield) return;
  // Later calls find the shield only by this name; without it they would add another one on top.
  shield->setName(kShield);
  castle->getContener().addChild(shield, kAboveFigure);
  // Needs the parent, so it comes after addChild.
  shield->fixParentCenterPos();
}
