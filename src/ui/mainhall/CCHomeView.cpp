/*
 * Runs the home city: it ties widgets of the landscape to the rows of HomeViewConfig, redraws the
 * buildings on game events and turns touches into taps or drags. A touch goes through press, move
 * and release, which share clickedBuilding_: press sets it, a drag clears it and release clicks
 * what is left. Buildings and paths are looked up once, in the constructor, and the other methods
 * rely on those collections staying unchanged. On each update the people of the city are hidden or
 * shown, depending on whether a story runs.
 */
#include "ui/mainhall/CCHomeView.h"

#include <array>
#include <utility>

#include "GameClass.h"
#include "config/HomeViewConfig.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/TapRequest.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "lib/protocol/Commands.h"
#include "plateform/battle/models/BattleCom.h"
#include "types/GlobalEvent.h"
#include "types/HallBuildingType.h"
#include "types/HudType.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/Spine.h"
#include "ui/common/UIManager.h"
#include "ui/devilTown/DevilTownCom.h"
#include "ui/guide/GuideMgr.h"
#include "ui/hud/HudCom.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/CityShows.h"
#include "ui/mainhall/HallCom.h"
#include "ui/mainhall/Tree.h"
#include "ui/mainhall/Wandering.h"
#include "ui/slg/SlgBaseCom.h"
#include "util/SpineUtil.h"
#include "util/common_util/Sound.h"

namespace {

/// Where people of the stories live.
constexpr std::array kStoryBuildings = {E_BUILDING::TARNPOMELI, E_BUILDING::PEN, E_BUILDING::BOOK};

}  // namespace

HomeView::HomeView() : UIer("HomeView", Game->hallCom), landscape_(loadFullCsb("ui/mainhall/HomeView.csb")) {
  for (const HomeViewConfigRow& row : HomeViewConfig.getRows()) {
    engine::Widget* const widget = landscape_.find(row.widget);
    // A row whose widget isn't in the layout makes no building, so callers of getBuilding must
    // expect null.
    if (widget) buildings_.try_emplace(static_cast<int>(row.id), *widget, row);
  }
  clickEffect_ = std::make_shared<engine::Widget>();
  // The glow is a child of the view and not of the landscape, so press has to convert its
  // position.
  addChild(clickEffect_, 100);
  landscape_.moveToMiddle();
  attach<CityShows>();
  letPeopleWalk();

  using namespace GlobalEvent;
  const auto show = [this] { showBuildings(); };
  redrawOn({
      {{on_system_state_update, ON_BUILDING_UPDATE, ON_BUILDING_OUTPUT_CHANGE, ON_BUILDING_COLLECT}, show},
      {{ON_BUILDING_UPGRADE_OPT, ON_BUILDING_QUEUE_UPDATE, ON_TECH_UPGRADE_OPT, ON_TECH_QUEUE_UPDATE}, show},
      {{Cmd::prosperity, Cmd::convergers, Cmd::companion_exp},
       show},  // prosperity, the training ground and who trains there
      {{ON_GET_PLAYER_DATA, NOTIFY_HUD, WARDS_LEFT_TIME_UPDATE, ON_TOOL_UPDATE}, show},
      {{ON_LEAGUE_CHANGE, ON_LEAGUE_LEVEL_UP, ON_LEAGUE_GIFT_UPDATE}, show},
      {{Cmd::league, Cmd::league_quit, Cmd::league_donate, Cmd::my_league, Cmd::league_items,
        Cmd::my_league_items, Cmd::league_skills, Cmd::league_gift_changes},
       show},  // the league
      {{on_system_state_update, ON_BUILDING_UPGRADE_OPT}, [this] { letProtagonistSpeak(); }},
      {{SLG_WORLD_AREA_CHANGE}, [this] { showArea(); }},
  });
  // The city can be dragged by its buttons as well.
  const auto pressButton = [this](const engine::Touch&) {
    // A touch that begins on a button must not click a building remembered from an earlier touch.
    clickedBuilding_ = nullptr;
    return true;
  };
  setTouchListener({.began = {this, [this](const engine::Touch& touch) { return press(touch); }},
                    .moved = {this, [this](const engine::Touch& touch) { move(touch); }},
                    .ended = {this, [this](const engine::Touch&) { release(); }},
                    .cancelled = {this, [this](const engine::Touch&) { clickEffect_->setVisible(false); }},
                    .beganInside = {this, pressButton}});
  scheduleUpdate({this, [this](double) { hideForStories(); }});
}

/// Paths lie on any layer.
void HomeView::letPeopleWalk() {
  static constexpr std::array kPeople = {"zoneSkin2", "dungeon7"};  // the companion and the deer
  for (std::size_t i = 0; i < kPeople.size(); ++i) {
    // The names count from 1: zoneSkin2 walks on walk1 and dungeon7 on walk2. A path that the
    // layout lacks is passed over.
    engine::Widget* const path = landscape_.find(engine::formatText("walk%d", i + 1));
    if (!path) continue;
    letWalk(*path, kPeople[i]);
    paths_.push_back(path);
  }
  for (engine::Widget* const cloud : engine::family<engine::Widget>(*root_, "staticPan1/anmCloud/cloud")) {
    letDrift(*cloud);
  }
}

CCBuilding* HomeView::getBuilding(int type) {
  const auto found = buildings_.find(type);
  return found == buildings_.end() ? nullptr : &found->second;
}

void HomeView::onEnter() {
  UIer::onEnter();
  UIer::scheduleUpdate();
  if (CCBuilding* const tree = getBuilding(E_BUILDING::GUSHU); tree && tree->getTree())
    tree->getTree()->enter();
  Game->hudCom->changeHudShowType(E_HUD_VIEW_TYPE::MainView);
  common_util::playSoundByConfig("MAIN_CITY");
  Game->battleCom->setBattleView(nullptr);
  constexpr double kSettled = 0.5;
  // Stopping the old timer first keeps a second entrance within half a second from running
  // afterEntering twice.
  settled_.stop();
  settled_ = doSthDelay({this, [this] { afterEntering(); }}, kSettled);
  Game->tinyCom->send11070();
  Game->dispatchCustomEvent(GlobalEvent::ON_ENTER_HOME_VIEW);
}

/// The player may come from a battle.
void HomeView::afterEntering() {
  spine_util::clearBatCache();
  Game->tinyCom->dispEventAfterBat();
  Game->tinyCom->clearMem();
  Game->dvTownCom->openExtraAwardView();
  if (!Game->guideMgr->isStorying()) Game->slgCom->openCaveConqueryShowUi();
}

// --- what shows ---

void HomeView::showBuildings() {
  for (auto& [type, building] : buildings_) building.refresh();
  getPart<CityShows>()->showShield();
}

void HomeView::onSecondEvent() { showBuildings(); }

void HomeView::letProtagonistSpeak() {
  if (CCBuilding* const desk = getBuilding(E_BUILDING::TARNPOMELI)) desk->speak();
}

/// People of the city appear in stories.
void HomeView::hideForStories() {
  const bool isStorying = Game->guideMgr->isStorying();
  // The exchange stores the new state and yields the old one, so the full redraw happens only when
  // a story starts or ends. It goes before the loops below, so that hiding has the last word.
  if (std::exchange(isStorying_, isStorying) != isStorying) showBuildings();
  for (const int type : kStoryBuildings) {
    if (CCBuilding* const building = getBuilding(type)) building->changeVisible(!isStorying);
  }
  for (engine::Widget* const path : paths_) path->setVisible(!isStorying);
}

/// Each area of the world has its own air.
void HomeView::showArea() {
  // Area 3 gives the animation b03. The old effect is removed before the new one is shown, or each
  // change of area would lay another on top.
  const std::string look = engine::formatText("b0%d", Game->slgCom->getSelfAreaId());
  for (const auto& [place, effect] : {std::pair{"middleFuncPanel/anmLingQiPanel", "lingqi_1"},
                                      std::pair{"staticPan2/anmLizi4", "slg_erea_cloud"}}) {
    auto& panel = engine::get<engine::Widget>(*root_, place);
    panel.removeAllChildren();
    showEffect(panel, effect, true, {.ani = look});
  }
}

// --- ways ---

void HomeView::moveToBuilding(int type, bool visible, std::optional<int> clickParam) {
  CCBuilding* const building = getBuilding(type);
  if (!building) return;
  clearClickParams();
  // An empty parameter also differs from -1 and is passed on, which sets no finger, just as
  // clearClickParams does; only -1 skips the call.
  if (clickParam != -1) building->setClickParam(clickParam);
  building->changeVisible(visible);
  landscape_.moveToWidget(building->getContener());
}

void HomeView::clearClickParams() {
  for (auto& [type, building] : buildings_) building.setClickParam({});
}

// --- touches ---

/// The one whose name lies below the finger, or else the one in front of all that do.
CCBuilding* HomeView::findBuilding(engine::Vec2 touch) {
  CCBuilding* found = nullptr;
  for (auto& [type, building] : buildings_) {
    // A hit on a name ends the search at once, even if a building found earlier lies in front.
    // Hidden buildings are never found, neither by name nor by area.
    if (building.isVisible() && building.isNamedAt(touch)) return &building;
    if (!building.isVisible() || !building.getContener().contains(touch)) continue;
    const auto layerOf = [this](const CCBuilding& each) {
      return landscape_.getLayerIndex(each.getContener());
    };
    // A lower layer index lies further in front: of buildings on layers 2 and 0, the one on 0
    // wins. On the same layer the first found stays, which is the lower type, as the map is
    // sorted.
    if (!found || layerOf(building) < layerOf(*found)) found = &building;
  }
  return found;
}

bool HomeView::press(const engine::Touch& touch) {
  clickedBuilding_ = findBuilding(touch.position);
  // The touch is accepted on empty ground too, so that the city can be dragged from there.
  if (!clickedBuilding_) return true;
  common_util::playSoundByConfig("all>click");
  const HomeViewConfigRow& row = clickedBuilding_->getConfig();
  const engine::Widget& widget = clickedBuilding_->getContener();
  // The glow sits at the widget's centre, shifted by pos2. The point goes through world
  // coordinates because widget and glow have different parents. scale2 is in percent, so 150 gives
  // 1.5.
  const engine::Vec2 place{widget.getContentWidth() / 2 + static_cast<float>(row.pos2[0]),
                           widget.getContentHeight() / 2 + static_cast<float>(row.pos2[1])};
  clickEffect_->setPosition(convertToNode(widget.convertToWorld(place)));
  clickEffect_->setScale(static_cast<float>(row.scale2) / 100);
  showEffect(*clickEffect_, "building_light", true);
  return true;
}

void HomeView::move(const engine::Touch& touch) {
  constexpr float kTap = 10;  // fingers never keep quite still
  // Measured from where the touch began, so a slow drag adds up. 6 across and 8 down make exactly
  // 10 and are still a tap; beyond that the tap is lost, even if the finger comes back.
  if ((touch.position - touch.start).length() > kTap) {
    clickedBuilding_ = nullptr;
    clickEffect_->setVisible(false);
    // The view claims the touch, so that a drag begun on a button goes on moving the city.
    engine::touches().takeOver(touch.id, *this);
  }
  // Only the sideways step since the last move counts, and it is applied below the limit for taps
  // as well.
  landscape_.drag(touch.position.x - touch.previous.x);
}

void HomeView::release() {
  clickEffect_->setVisible(false);
  // The field is emptied before the click, so whatever the click sets off finds no building
  // pressed. The plain pointer stays valid as long as the view lives, because buildings_ never
  // loses an entry.
  CCBuilding* const building = clickedBuilding_.get();
  clickedBuilding_ = nullptr;
  if (building && !TapRequest::isBusy(building->getContener())) {
    TapRequest::click(building->getContener(), {this, [building] { building->onClicked(); }});
  }
  // A touch that ends here takes the finger away even if it was a drag or hit nothing.
  clearClickParams();
}

void CCBuildingCom::jumpToBuilding(int place, int argument) {
  const auto enter = [place, argument] {
    if (HomeView* const home = Game->hallCom->getHomeView()) home->moveToBuilding(place, true, argument);
  };
  // The move waits in a callback because the home view may first have to be opened; `enter` looks
  // it up only then and does nothing if there is none.
  Game->uiManager->closeAllView();
  Game->gameSystemCom->openHomeViewWithcloseSlgMapIfExist({this, enter});
}

static const ScreenEntry ccHomeViewEntry("ui.mainhall.CCHomeView", "HomeView",
                                         [] { Game->hallCom->openHomeView(); });
