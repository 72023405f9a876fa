/*
 * Runs the main window of the contest: a row of caves, the three conquerors of the chosen one, its
 * state, and buttons to the boards, levy, shop and map. cave_ holds the choice and the facts are
 * read from slgCom at each drawing, so choosing a cave means setting cave_ and calling showAll.
 * Server messages redraw the parts they concern, while the time and the dots of the fight run on
 * two separate ticks. openContestMainUi requests the caves first and builds the window in the
 * callback.
 */
#include <algorithm>
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/RoleResConfig.h"
#include "config/SystemParamConfig.h"
#include "config/WorldFairyLandConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Places.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "ui/common/Actor.h"
#include "ui/common/Clicks.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slg/TargetFigure.h"
#include "ui/slg/slgContest/CaveFacts.h"

using engine::get;
using engine::Text;
using engine::Widget;

namespace {

/// The hub of the contest: who has taken a cave, what it gives, and the ways to everything else about it.
class CCSlgContestMain : public UIer {
 public:
  explicit CCSlgContestMain(int cave);

 private:
  void onSecondEvent() override { showTime(); }
  void showAll();
  void showCaves();
  void showConquerors();
  void showConqueror(Widget& slot, int place);
  void showInfo();
  void showTime();
  void showFight();
  void showMarks();

  /// As the server has last told of it.
  const ContestCave& getCave() const { return Game->slgCom->getCave(cave_); }
  bool isOpen() const { return Game->slgCom->checkCaveInTimeOpen(cave_); }
  void praise(int place);
  void goThere();
  void openShop();

  int cave_;
  // Grows with each tick; showFight takes it modulo 4.
  int dots_ = 0;  // behind the news of the fight
  engine::Timer tick_;
};

CCSlgContestMain::CCSlgContestMain(int cave) : UIer("CCSlgContestMain", Game->slgCom), cave_(cave) {
  loadFullCsb("ui/slg/slgContest/CCSlgContestMain.csb");
  const auto openBoard = [](int board) { Game->slgCom->openCaveRankUi(board); };
  // The callbacks read cave_ when clicked, not when bound, so the buttons follow the chosen cave
  // without being bound again.
  bindWidgetList(
      *root_,
      {
          {"panMain/panInfo/btnGo", {this, [this] { goThere(); }}},
          {"panMain/panButtons/btnPos", {this, [this] { goThere(); }}},
          {"panMain/panButtons/btnTips", {this, [this] { Game->slgCom->openCaveTips(cave_); }}},
          {"panMain/panButtons/btnPersonRank",
           {this, [=, this] { openBoard(personalBoardOf(cave_, getCave().def_league_id)); }}},
          {"panMain/panButtons/btnLeagueRank",
           {this, [=, this] { openBoard(boardOf(cave_, CaveBoard::Leagues)); }}},
          {"panMain/panButtons/btnLevy", {this, [this] { Game->slgCom->openCaveZhengShouUi(cave_); }}},
          {"panMain/panButtons/btnShop", {this, [this] { openShop(); }}},
      });
  // News of the caves can alter the whole window, praise just the conquerors, and levy messages
  // just the red marks.
  redrawOn({
      {{Cmd::contest_caves, GlobalEvent::SLG_CAVE_STATE_CHANGE}, [this] { showAll(); }},
      {{Cmd::praise_conqueror}, [this] { showConquerors(); }},
      {{Cmd::my_caves, Cmd::cave_levy}, [this] { showMarks(); }},
  });
  scheduleUpdate();
  // Four steps of 0.33 seconds make one round of the dots about 1.3 seconds long.
  constexpr double kTick = 0.33;
  tick_ = schedule({this, [this](double) { showFight(); }}, kTick);
}

// The marks belong here too, because the one on the levy button depends on the chosen cave. The
// ground's picture also goes by its number: cave 2 loads bg_12.png.
void CCSlgContestMain::showAll() {
  showCaves();
  get<engine::ImageView>(*root_, "panMain/panScene/imgGround")
      .loadTexture(engine::formatText("gameres/bg/bg_1%d.png", cave_));
  showConquerors();
  showInfo();
  showMarks();
}

void CCSlgContestMain::showCaves() {
  const auto show = [this](Widget& cell, const WorldFairyLandConfigRow& row) {
    const int id = static_cast<int>(row.id);
    const int state = Game->slgCom->getCaveOpenState(id);
    write(cell, {{"labName", row.sName}});
    get<engine::ImageView>(cell, "imgIcon").loadTexture(getCavePicture(id));
    get<Widget>(cell, "imgSelect").setVisible(id == cave_);
    get<Widget>(cell, "imgPre").setVisible(state == SLG_CAVE_OPEN_STATE::Preview);
    showEffect(get<Widget>(cell, "panAttack"), "slgattack", state == SLG_CAVE_OPEN_STATE::Open,
               {.scale = 0.4F});
    // The id is copied into the callback, which is called long after this drawing has ended.
    const auto choose = [this, id] {
      cave_ = id;
      showAll();
    };
    bindClickFunc(cell, {this, choose});
  };
  fillPlaces(*root_, "panMain/panCaves/cave", WorldFairyLandConfig.getRows(), show);
}

// --- who has taken it ---

void CCSlgContestMain::showConquerors() {
  // Goes through the three places rather than the list of conquerors, so a place nobody holds is
  // drawn as waiting.
  for (int place = 1; place <= 3; ++place) {
    showConqueror(get<Widget>(*root_, "panMain/panScene/slot" + std::to_string(place)), place);
  }
}

void CCSlgContestMain::showConqueror(Widget& slot, int place) {
  constexpr int kMan = 6001;
  constexpr int kWoman = 6002;
  constexpr float kScale = 0.42F;  // three of them stand side by side
  constexpr engine::Color kInk{0x2B, 0x23, 0x20};
  const std::vector<CaveConqueror>& all = getCave().conquerors;
  // Matched by the conqueror's id, not by position in the list: with ids 1 and 3 present, the
  // second place stays empty and the third is still right. The result may be read only when
  // isTaken holds.
  const auto found = std::ranges::find(all, place, &CaveConqueror::id);
  const bool isTaken = found != all.end();
  Widget& figure = get<Widget>(slot, "panRole");
  // The figure is made anew at each drawing; without this the old ones would pile up under it, or
  // stay when the place falls empty.
  figure.removeAllChildren();
  get<Widget>(slot, "txtEmpty").setVisible(!isTaken);
  showEffect(get<Widget>(slot, "panTitle"), "slgtitle" + std::to_string(place), isTaken, {.scale = 0.7F});
  Widget& like = get<Widget>(slot, "panPlate/btnLike");
  // liked decides whether the button still works, whereas liked_num is the total shown beside it.
  changeEnabled(like, isTaken && found->liked <= 0);
  write(slot, {{"panPlate/labName", isTaken ? found->player_name : stringCfgCom.content("slg_cave_wait")},
               {"panPlate/labLiked", std::to_string(isTaken ? found->liked_num : 0)}});
  changeColor(get<Text>(slot, "panPlate/labName"), isTaken ? PlayerDB::getDHNameColor(found->dh) : kInk,
              ColorMode::C2);
  if (!isTaken) return;
  // Sex 1 takes the man's figure and any other value the woman's; half the panel's width puts it
  // in the middle.
  figure.addChild(Actor::create(std::to_string(RoleResConfig.spine_path(found->sex == 1 ? kMan : kWoman)),
                                {.ani = "idle", .scale = kScale, .x = figure.getContentWidth() / 2}));
  bindClickFunc(like, {this, [this, place] { praise(place); }});
}

// The limit is compared with the player's own count: with a limit of 5, the fifth praise is still
// sent and the sixth brings the tip. Nothing is redrawn here; that waits for the praise_conqueror
// message.
void CCSlgContestMain::praise(int place) {
  const std::int64_t most = SystemParamConfig.value(163).toInt();
  if (Game->slgCom->getCaveMyInfo().liked >= most) {
    return Game->tipMsg(stringCfgCom.contentfmt("slg_cave_like_limit", most));
  }
  Game->slgCom->reqPrise(cave_, place);
}

// --- how it stands ---

void CCSlgContestMain::showInfo() {
  const ContestCave& cave = getCave();
  const int state = Game->slgCom->getCaveOpenState(cave_);
  const bool isOurs = isOwnLeague(cave.league_id);
  // The panel has three forms. While the cave is open it shows the fight and a button to go there;
  // in preview, the league that holds it gets the button for setting its defence and neither
  // panel; in other cases the output shows and the button is hidden.
  const bool canDefend = state == SLG_CAVE_OPEN_STATE::Preview && isOurs;
  Widget& info = get<Widget>(*root_, "panMain/panInfo");
  write(info, {{"labName", WorldFairyLandConfig.sName(cave_)},
               {"labLv", stringCfgCom.contentfmt("common_lv3", cave.fl_level)},
               {"labAdd", describeCaveBonus(cave_, cave.fl_level)},
               {"labLeague", describeLeague(cave.league_id, cave.league_name)}});
  get<Widget>(info, "panFight").setVisible(isOpen());
  get<Widget>(info, "panOutput").setVisible(!isOpen() && !canDefend);
  Widget& go = get<Widget>(info, "btnGo");
  go.setVisible(isOpen() || canDefend);
  setTitleString(go, stringCfgCom.content(isOpen() ? "task_goto" : "slg_cave_setdef"));
  showCaveOutput(get<Widget>(info, "panOutput"), cave_, cave.fl_level);
  // The title follows the same test as openShop, so the word on the button matches what it opens.
  setTitleString(get<Widget>(*root_, "panMain/panButtons/btnShop"),
                 stringCfgCom.content(isOpen() ? "slg_cave_supply" : "slg_cave_shop"));
  // Written at once, or the time of the cave chosen before would stand until the next second.
  showTime();
  // Starts the row again, so the text first appears without dots.
  dots_ = 0;
  showFight();
}

void CCSlgContestMain::showTime() {
  write(*root_, {{"panMain/panInfo/labTime", describeCaveTime(cave_, getCave().state)}});
}

// Counts 0, 1, 2, 3 dots and then none again; the counter is raised after its value is used.
void CCSlgContestMain::showFight() {
  const std::string dots(static_cast<std::size_t>(dots_++ % 4), '.');
  write(*root_, {{"panMain/panInfo/panFight/labFight", stringCfgCom.content("slg_cave_desc2") + dots}});
}

// The cells are counted from 1 in the order they stand, so that order must match the caves' ids:
// the first cell shows the levy of cave 1.
void CCSlgContestMain::showMarks() {
  int id = 0;
  for (Widget* cell : engine::family<Widget>(*root_, "panMain/panCaves/cave")) {
    get<Widget>(*cell, "imgRed").setVisible(Game->slgCom->getCaveLevyRedNum(++id) > 0);
  }
  get<Widget>(*root_, "panMain/panButtons/btnLevy/imgRed")
      .setVisible(Game->slgCom->getCaveLevyRedNum(cave_) > 0);
}

// --- ways on ---

void CCSlgContestMain::goThere() {
  // Both coordinates are needed; a cave with fewer gets no jump. The views are closed by the
  // callback handed to the jump, not before it.
  const auto& pos = WorldFairyLandConfig.pos(cave_);
  if (pos.size() < 2) return;
  Game->slgMapCom->jumpToSlgMapPos(static_cast<int>(pos[0]), static_cast<int>(pos[1]),
                                   {Game->slgMapCom, [] { Game->uiManager->closeAllView(); }});
}

// While the cave is closed the button leads to its shop. While it is open it leads to the supply,
// and that requires a league.
void CCSlgContestMain::openShop() {
  if (!isOpen()) return Game->slgCom->openCaveShop(cave_);
  if (checkInLeague()) Game->slgCom->openCaveSupply(cave_);
}

}  // namespace

static const ScreenEntry ccSlgContestMainEntry("ui.slg.slgContest.CCSlgContestMain", "CCSlgContestMain",
                                               [] { Game->slgCom->openContestMainUi(1); });

/// Without a cave it begins with one that is fought over.
void SlgBaseCom::openContestMainUi(int cave) {
  // The check for a standing window lies inside the callback, since one may have been opened while
  // the request was under way.
  request(Cmd::contest_caves, {0}, opening([this, cave] {
            if (isOpenOrCovered("CCSlgContestMain")) return;
            // The list must hold something before its first entry is read. Called with 0, the
            // window begins with cave 3 if the open list starts with 3, and with cave 1 if the
            // contest is off; a cave above 0 overrides both.
            const bool isOn = getCaveActState() != SLG_CAVE_OPEN_STATE::NotOpen && !getCaveOpenList().empty();
            const int first = isOn ? *getCaveOpenList().begin() : 1;
            std::make_shared<CCSlgContestMain>(cave > 0 ? cave : first)->addToScene();
          }));
}
