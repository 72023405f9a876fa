/*
 * Draws the buttons, marks and counters over the world map, and passes what happens there to the
 * helpers for coordinates, castle, weather and treasure compass. Drawing hangs largely on events:
 * the constructor ties groups of them to the function that redraws their part, while notify
 * handles those that carry data or start something. What has to keep up with time, such as the
 * chests and the compass, is refreshed by onSecondEvent. The view keeps little itself and reads
 * the present state from the game's components when it draws.
 */
#include <algorithm>
#include <string>
#include <utility>

#include "GameClass.h"
#include "config/DhConfig.h"
#include "config/TreasureMapEventConfig.h"
#include "config/WorldFairyLandConfig.h"
#include "engine/Engine.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/common/Clicks.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/SlideTray.h"
#include "ui/common/Spine.h"
#include "ui/common/SystemButton.h"
#include "ui/common/UIer.h"
#include "ui/dailyDungeon/DailyDungeonCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slg/slgHud/AreaWeather.h"
#include "ui/slg/slgHud/CastlePointer.h"
#include "ui/slg/slgHud/SlgCoordinates.h"
#include "ui/slg/slgHud/TreasureGuide.h"
#include "ui/task/TaskCom.h"
#include "ui/task/TaskDB.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// What lies over the world map: the way to any tile and to the features around the map, the treasures, and
/// the weather. It comes and goes with the map.
class CCHudSlgView : public UIer {
 public:
  CCHudSlgView();

 protected:
  void onEnter() override;
  void onSecondEvent() override;
  void notify(const Value& command, const Value& data) override;

 private:
  void bindButtons();
  void showChests();
  void showContest();
  void showTreasureBox();
  void openTreasureBox();

  // Has to stay ahead of the helpers below: they are built from nodes looked up in it, and members
  // are initialised in the order they are declared.
  Widget& view_;
  SlgCoordinates coordinates_;
  CastlePointer castle_;
  AreaWeather weather_;
  TreasureGuide guide_;
  // Empty if Spine::create gives none, so its uses are guarded.
  std::shared_ptr<Spine> box_;
  // True from the tap until the opening animation has ended; meanwhile showTreasureBox leaves the
  // box alone.
  bool isBoxOpening_ = false;
};

/// Those that aren't simply the entry of a system.
struct Shortcut {
  // The node's name below panIconTop, as buttonOf expects it.
  const char* place;
  void (*open)();
  bool (*isWaiting)();
};
const Shortcut kShortcuts[] = {
    {"panTinyMap", [] { Game->slgCom->openTinyMapUI(); },
     [] { return Game->taskDB->getSlgWorldAreaRedFlag(); }},
    {"panAward", [] { Game->taskCom->openTaskView(4); },
     [] { return Game->taskDB->getSlgAwardBoxRedFlag(); }},
    {"panLiLian", [] { Game->ddCom->openEntry(); }, [] { return DailyDungeonCom::getRedTotal() > 0; }},
    {"panCave", [] { Game->slgCom->openContestMainUi(0); }, [] { return Game->slgCom->getCaveRedNum() > 0; }},
};

Widget& buttonOf(Widget& view, const std::string& place) {
  return get<Widget>(view, "panIconTop/" + place + "/btn");
}

/// How long until the first chest opens, or how much is still to be gathered for the next one.
std::string describeChests(std::int64_t value, std::int64_t need) {
  const auto& chests = Game->taskDB->getSlgAwardBoxList();
  const auto opening =
      std::ranges::find_if(chests, [](const auto& chest) { return chest.second.isOpening(); });
  const bool isFull = static_cast<int>(chests.size()) >= Game->taskDB->getSlgAwardBoxMaxCnt();
  // The time shows only when there is no room for another chest and one is opening. A full list
  // with none opening, or one with room left, shows the gathered amount against the need.
  if (isFull && opening != chests.end()) return TimeEx::Get24FormatStr(opening->second.getLeftTime());
  return common_util::unitConvert(value) + "/" + common_util::unitConvert(need);
}

}  // namespace

// The castle's pointer gets the compass panel as its cover, so it keeps off the lower edge while
// the compass shows.
CCHudSlgView::CCHudSlgView()
    : UIer("CCHudSlgView", Game->slgMapCom),
      view_(loadFullCsb("ui/hud/CCHudSlgView.csb")),
      coordinates_(get<Widget>(view_, "panNav")),
      castle_(get<Widget>(view_, "panZuoBiaoFrame"), get<Widget>(view_, "panMapTreasure")),
      weather_(get<Widget>(view_, "panEffect")),
      guide_(get<Widget>(view_, "panMapTreasure")) {
  bindButtons();
  box_ = Spine::create("com_award_box", {.ani = "animation8"});
  if (box_) {
    get<Widget>(view_, "panTreasureBox/panSpine").addChild(box_);
    box_->fixParentCenterPos();
  }
  using namespace GlobalEvent;
  // The marks are redrawn together whichever of their events came, since each isWaiting reads the
  // state anew.
  const auto showMarks = [this] {
    for (const Shortcut& way : kShortcuts) {
      get<Widget>(buttonOf(view_, way.place), "panRed").setVisible(way.isWaiting());
    }
  };
  redrawOn({
      {{SLG_MAP_GRID_CHANGE, Cmd::castle_moved},
       [this] {
         coordinates_.show(Game->slgMapCom->getCenterGridPos());
         castle_.update();
       }},
      {{SLG_WORLD_AREA_TASK_RED_CHANGE, ON_TOOL_UPDATE, on_daily_dungeon_update, on_devil_town_data_update,
        SLG_WORLD_SPEC_NUM_UPDATE, ON_SYSTEM_OPEN, SLG_CAVE_STATE_CHANGE, NOTIFY_HUD, Cmd::my_caves,
        Cmd::cave_levy},
       showMarks},
      {{SLG_CAVE_STATE_CHANGE}, [this] { showContest(); }},
      {{Cmd::world_box}, [this] { showTreasureBox(); }},
  });
  // Whoever opens another screen has finished with the compass for now.
  const auto onOpen = [this](const Value& screen) {
    const std::string name = screen["name"].toText();
    const bool isFull = screen["viewType"] == static_cast<int>(ViewType::fullScr);
    // HudView and TipsView are exempt, so the compass stays out when they open.
    if (isFull && name != "HudView" && name != "TipsView") guide_.minimise();
  };
  engine::events().listen(VIEW_OPEN_EVENT, {this, onOpen}, *this);
}

void CCHudSlgView::bindButtons() {
  for (const Shortcut& way : kShortcuts) {
    bindClickFunc(buttonOf(view_, way.place), {this, [open = way.open] { open(); }});
  }
  bindSystem(buttonOf(view_, "panLeague"), E_SYSTEM_TYPE::LEAGUE);
  bindSystem(buttonOf(view_, "panShop"), E_SYSTEM_TYPE::SHOP);
  bindClickFunc(get<Widget>(view_, "panNav/btnFavorites"),
                {this, [] { Game->slgCom->openSlgFavoriteListUI(); }});
  bindClickFunc(get<Widget>(view_, "panNav/btnSearch"), {this, [] { Game->slgCom->openSlgSearchUI(); }});
  bindClickFunc(get<Widget>(view_, "panTreasureBox"), {this, [this] { openTreasureBox(); }});

  Widget& icons = get<Widget>(view_, "panIconTop");
  // One width to the right of where the icons stand: from x 500 with a width of 200 they slide to
  // 700.
  const float away = icons.getPositionX() + icons.getContentWidth();
  slideWith(get<engine::CheckBox>(view_, "btnCb"), icons, icons.getPositionX(), away);
}

void CCHudSlgView::onEnter() {
  UIer::onEnter();
  scheduleUpdate();
  // The box is drawn when Cmd::world_box comes, so entering the map asks for its state.
  Game->slgCom->reqTreasureBoxInfo();
  // The flag is kept in slgCom and not in this view, so a compass that was out when the map closed
  // comes back with it.
  if (Game->slgCom->isShowTreasureGuide()) guide_.show();
}

void CCHudSlgView::onSecondEvent() {
  // The time left for a chest and the cooling of the compass run down without an event, so they
  // are redrawn here.
  showChests();
  guide_.update();
  castle_.update();
}

void CCHudSlgView::notify(const Value& command, const Value& data) {
  UIer::notify(command, data);
  using namespace GlobalEvent;
  if (command == Value(SLG_WORLD_AREA_CHANGE)) {
    weather_.changeArea(data["oldAreaId"].toInt<int>(), data["newAreaId"].toInt<int>());
  } else if (command == Value(OPEN_TREASURE_GUIDE)) {
    guide_.show();
  } else if (command == Value(BEGIN_DIG_SLGTREASURE)) {
    // The same path as a tap on the compass: it digs, brings the compass out or opens it, as use
    // decides.
    guide_.use();
  } else if (command == Value(Cmd::new_world_box)) {
    Game->slgCom->reqTreasureBoxInfo();
  } else if (command == Value(Cmd::treasure_find) && data["op"] == 4 &&
             TreasureMapEventConfig.type(data["event_id"].toInt<int>()) == TREASURE_EVENT_TYPE::DROP_BOX) {
    playEffect(get<Widget>(view_, "panEffect"), "treasurelight");
  }
}

void CCHudSlgView::showChests() {
  Widget& chest = get<Widget>(view_, "panIconTop/panAward");
  get<Widget>(chest, "btn/panRed").setVisible(Game->taskDB->getSlgAwardBoxRedFlag());
  const std::int64_t need = DhConfig.need_culti(Game->playerDB->getCurDHId());
  const std::int64_t value = Game->taskDB->getSlgAwardBoxValue();
  // A need of 0 would divide by zero, so the bar stays empty then; 150 gathered of 600 fills it to
  // 25.
  get<engine::LoadingBar>(chest, "lbAward")
      .setPercent(need > 0 ? 100 * static_cast<float>(value) / static_cast<float>(need) : 0);
  write(chest, {{"txtAward", describeChests(value, need)}});
}

void CCHudSlgView::showContest() {
  // One cave in any state but NotOpen is enough to light the entry.
  const bool isOn = std::ranges::any_of(WorldFairyLandConfig.getIds(), [](std::int64_t cave) {
    return Game->slgCom->getCaveOpenState(static_cast<int>(cave)) != SLG_CAVE_OPEN_STATE::NotOpen;
  });
  showEffect(get<Widget>(view_, "panIconTop/panCave/panSpine"), "dh_exp_head", isOn);
}

// --- the treasure box ---

void CCHudSlgView::showTreasureBox() {
  // Another animation now could cut off the opening one, and with it the request that is sent at
  // its end.
  if (isBoxOpening_) return;
  const bool isWaiting = Game->slgCom->getTreasureBoxData().canGain;
  get<Widget>(view_, "panTreasureBox").setVisible(isWaiting);
  if (isWaiting && box_) box_->keepPlaying("animation7");
}

void CCHudSlgView::openTreasureBox() {
  // Sets the flag and reads its old value in one step, so further taps during the animation are
  // dropped and the gain is requested once.
  if (std::exchange(isBoxOpening_, true) || !box_) return;
  const auto take = [this] {
    // Cleared before the request, so that a redraw brought by the answer isn't held back.
    isBoxOpening_ = false;
    Game->slgCom->reqGainTreasureBox();
  };
  box_->playSeq({"animation1"}, {this, take});
}

static const ScreenEntry ccHudSlgViewEntry("ui.slg.slgHud.CCHudSlgView", "CCHudSlgView",
                                           [] { Game->slgMapCom->openHudSlgView(*Game->getNowScenceObj()); });

void SlgMapCom::openHudSlgView(engine::Node& place) { std::make_shared<CCHudSlgView>()->addToPage(place); }
