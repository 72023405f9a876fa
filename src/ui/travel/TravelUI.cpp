/*
 * Runs the board on which the player and an invited friend walk from place to place. A roll or a
 * chosen place first holds the walk, then asks the server; the reply is parsed into a meeting, the
 * figures walk, the current grid is stored, the event opens, and only then is the walk released.
 * Refused and lost requests release it as well. The traveling flag in TravelDB is shared with the
 * foot and blocks rolls, box taps and closing meanwhile, so each path that calls holdWalk has to
 * end in letGo.
 */
#include <memory>

#include "GameClass.h"
#include "config/TravelConfig.h"
#include "data/GameCom.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "types/HudType.h"
#include "types/ShopType.h"
#include "ui/common/Actor.h"
#include "ui/common/BaseMap.h"
#include "ui/common/Clicks.h"
#include "ui/common/PlayerComp.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/Spine.h"
#include "ui/common/UIManager.h"
#include "ui/common/Walk.h"
#include "ui/common/WidgetList.h"
#include "ui/hud/HudCom.h"
#include "ui/shop/ShopPurse.h"
#include "ui/travel/TravelCom.h"
#include "ui/travel/TravelDB.h"
#include "ui/travel/TravelFoot.h"
#include "ui/travel/TravelFriend.h"
#include "ui/travel/TravelMeeting.h"
#include "util/Hold.h"
#include "util/common_util/Sound.h"

namespace action = engine::action;
using engine::get;
using engine::Value;
using engine::Vec2;
using engine::Widget;

namespace {

/// The travel board: a ring of places, round which the player walks by the die, or straight to one of them.
class TravelUI : public BaseMap {
 public:
  TravelUI();

 private:
  void onEnter() override;
  void onExit() override;
  void destroy(const engine::Callback& afterClose) override;
  void notify(const Value& command, const Value& data) override;
  void onSecondEvent() override { foot_->showVitality(); }
  void close();

  // --- places ---
  Widget* findPlace(int grid) const;
  Vec2 getPosition(int grid) const;
  void showMarks();
  void placeFigures();
  void order();

  // --- the way ---
  void roll();
  void walkTo(int grid);
  void onLost();
  void stay(const TravelMeeting& meeting);
  void onRolled(const Value& reply);
  void throwDie(int steps, const engine::Callback& done);
  void walkRound(int start, int target, const TravelMeeting& meeting);
  void onAppointed(const Value& reply);
  void walkStraight(int target, const TravelMeeting& meeting);
  void setOff(const std::vector<Vec2>& way, const std::vector<Vec2>& friendsWay,
              const engine::Callback& onArrived, const engine::Handler<void(std::size_t)>& onStep = {});
  void meet(const TravelMeeting& meeting);
  void holdWalk();
  void endWalk();
  void letGo();

  TravelDB& board_ = *Game->travelDB;
  std::shared_ptr<Widget> panCity_;
  std::shared_ptr<Widget> panRole_;
  std::shared_ptr<Widget> panFriendRole_;
  std::shared_ptr<Widget> btnDie_;
  std::shared_ptr<Spine> die_;
  PlayerComp* player_ = nullptr;
  TravelFriend* friend_ = nullptr;
  TravelFoot* foot_ = nullptr;
  // Held from just before a request is sent until letGo. While it is set, server updates do not
  // move the figures.
  Hold walk_;
  // Covers the time between the tap and the sending of the roll, when the traveling flag is not
  // set yet.
  bool isDieTapped_ = false;
};

TravelUI::TravelUI() : BaseMap("TravelUI", Game->travelCom) {
  loadFullCsb("ui/travel/travelUI.csb");
  std::shared_ptr<engine::ScrollView> view;
  bindWidgetList(*root_, {
                             {"panMain/scv", view},
                             {"panMain/scv/imgMap/panCity", panCity_},
                             {"panMain/scv/imgMap/panRole", panRole_},
                             {"panMain/scv/imgMap/panFriendRole", panFriendRole_},
                             {"panMain/panBottom/panDice/imgDice", btnDie_},
                             {"panMain/panBottom/panDice/imgDice", {this, [this] { roll(); }}},
                             {"panMain/btnClose", {this, [this] { close(); }}},
                         });
  bindShopPurse(get<Widget>(*root_, "panMain/panLeaf"), E_SHOP_TYPE::FISH_TRAVEL);
  setScollView(view);
  setRole(panRole_);
  player_ = &get<Widget>(*panRole_, "player").attach<PlayerComp>(PlayerLook{});
  player_->idle();
  friend_ = &panFriendRole_->attach<TravelFriend>();
  foot_ = &get<Widget>(*root_, "panMain/panBottom").attach<TravelFoot>();
  die_ = Spine::create("travel1", {.ani = "", .file_name = "uieffect/travel1/skeleton"});
  die_->setVisible(false);
  get<Widget>(*root_, "panMain/panDie").addChild(die_);

  constexpr engine::Rect kReach{-100, -100, 350, 350};
  for (int grid = 1; grid <= TravelDB::getTotalGridNum(); ++grid) {
    Widget* const place = findPlace(grid);
    // Null stands for a missing config row as well as a missing widget, so row below can be used
    // without a test of its own.
    if (!place) continue;
    place->setReach(kReach);
    const auto* const row = board_.getGridData(grid);
    // Places with is_appoint set get the larger reach, but no name and no tap.
    if (row->is_appoint != 0) continue;
    write(*place, {{"panName/txtName", row->name}});
    const auto tellMore = [this, grid] {
      // Asked at the time of the tap, since these handlers stay bound during a walk.
      if (board_.isTraveling()) return;
      Game->travelCom->openTravelDescUI(grid, {this, [this, grid] { walkTo(grid); }});
    };
    bindClickFunc(*place, {this, tellMore});
  }
  // The figures are placed before the view turns to the player, or it would focus on where the
  // layout had put him.
  placeFigures();
  focusOnRole();
  scheduleUpdate();
  Game->hudCom->pushdHudShowType(E_HUD_VIEW_TYPE::Travel);
  redrawOn({
      {{Cmd::travel},
       [this] {
         // Between the request and the first step nobody is walking yet, so the isWalking tests in
         // placeFigures would not hold the figures back. Without this check an update could put
         // them on a new place while the die is still being thrown.
         if (!walk_) placeFigures();
       }},
      {{Cmd::travel, Cmd::travel_box, Cmd::travel_boxes, Cmd::update_player_attr, Cmd::update_tool},
       [this] { foot_->show(); }},
      {{"on_close_travelInviteUI", Cmd::friend_list, Cmd::friend_news, Cmd::interact_record},
       [this] { foot_->showDots(); }},
      {{GlobalEvent::ON_CHOOSE_TRAVEL_FRIEND},
       [this] {
         friend_->show();
         placeFigures();
       }},
  });
  engine::events().listen(GlobalEvent::ON_CLEAR_TRAVEL_FRIEND,
                          {this, [this](const Value&) { friend_->sayFarewell(); }}, *this);
}

void TravelUI::onEnter() {
  BaseMap::onEnter();
  common_util::playSoundByConfig("LOGO");
}

void TravelUI::onExit() {
  common_util::playSoundByConfig("MAIN_CITY");
  BaseMap::onExit();
}

/// Until then the HUD keeps clear of the board, also after a battle.
void TravelUI::destroy(const engine::Callback& afterClose) {
  // Takes back the HUD type that the constructor pushed. isDirty() is asked before the base class
  // does its own part of the closing.
  if (!isDirty()) Game->hudCom->popdHudShowType();
  BaseMap::destroy(afterClose);
}

void TravelUI::notify(const Value& command, const Value& data) {
  BaseMap::notify(command, data);
  if (command == Value("ON_TRAVEL_BOX_CAN_GET")) foot_->openWaitingBox();
}

void TravelUI::close() {
  // A tap during a walk is ignored, not remembered; the player has to tap again once letGo has
  // run.
  if (!board_.isTraveling()) onClose();
}

// --- places ---

Widget* TravelUI::findPlace(int grid) const {
  const auto* const row = board_.getGridData(grid);
  return row ? engine::find<Widget>(*panCity_, row->pan_name) : nullptr;
}

// The mark's position is local to its place, so it goes through world coordinates into those of
// panCity_. Without a place or a mark the result is the origin.
Vec2 TravelUI::getPosition(int grid) const {
  Widget* const place = findPlace(grid);
  auto* const mark = place ? engine::find<Widget>(*place, "nodeGrid") : nullptr;
  return mark ? panCity_->convertToNode(place->convertToWorld(mark->getPosition())) : Vec2();
}

/// The places round the player light up, fainter with each step.
void TravelUI::showMarks() {
  constexpr int kReach = 3;
  constexpr double kFade = 0.2;
  const int here = board_.getCurGrid();
  // Opacity falls from 255 at the player's place to 170, 85 and 0 at one, two and three steps. The
  // outermost step looks needless but puts out what the walk leaves behind: when the player goes
  // from 10 to 11, place 8 changes from two steps away to three and fades from 85 to 0.
  for (int step = -kReach; step <= kReach; ++step) {
    Widget* const place = findPlace(TravelDB::getGridAfter(here, step));
    if (!place) continue;
    const int opacity = 255 - 255 * std::abs(step) / kReach;
    get<Widget>(*place, "nodeGrid").runAction(action::fadeTo(kFade, opacity));
  }
}

/// Those who walk get there by themselves.
void TravelUI::placeFigures() {
  const int here = board_.getCurGrid();
  if (!isWalking(*panRole_)) panRole_->setPosition(getPosition(here));
  if (!isWalking(*panFriendRole_)) {
    // The friend stands one place behind the player; getGridAfter with -1 finds it on the ring.
    panFriendRole_->setPosition(getPosition(TravelDB::getGridAfter(here, -1)));
  }
  showMarks();
  order();
}

/// Who stands lower is in front.
void TravelUI::order() {
  // At equal height the player is in front.
  const bool isInFront = panRole_->getPositionY() <= panFriendRole_->getPositionY();
  panRole_->setZOrder(isInFront ? 2 : 1);
  panFriendRole_->setZOrder(isInFront ? 1 : 2);
}

// --- the way ---

void TravelUI::roll() {
  constexpr double kRest = 4;
  // Two guards: the first covers a walk in progress, the second a repeated tap while the cost is
  // still being checked. The second ends after 4 seconds whatever the outcome.
  if (board_.isTraveling() || isDieTapped_) return;
  isDieTapped_ = true;
  doSthDelay({this, [this] { isDieTapped_ = false; }}, kRest);
  // Runs only once the cost has been found sufficient, so a roll that cannot be paid never holds
  // the walk.
  const auto send = [this] {
    holdWalk();
    Game->travelCom->reqToDice({this, [this](const Value& reply) { onRolled(reply); }},
                               {this, [this] { onLost(); }});
  };
  Game->checkEnoughAndTips({TravelDB::getDiceCostByLevel(board_.getTravelLevel())}, {this, send});
}

void TravelUI::walkTo(int grid) {
  holdWalk();
  Game->travelCom->reqToTravel(grid, {this, [this](const Value& reply) { onAppointed(reply); }},
                               {this, [this] { onLost(); }});
}

/// Nobody knows whether the server has moved the player, and whether the friend still comes along: to name
/// him would invite him again.
void TravelUI::onLost() {
  letGo();
  // Cleared before the new request, so that it cannot name the friend any more.
  board_.clearInvitedPlayerData();
  Game->travelCom->reqTravelData();
}

/// Another event may wait for its answer.
void TravelUI::stay(const TravelMeeting& meeting) {
  // A refusal can carry an event too. The figures stay where they are, but the event opens and the
  // walk is released as after an arrival.
  meet(meeting);
  endWalk();
}

void TravelUI::onRolled(const Value& reply) {
  const TravelMeeting meeting = parseTravelMeeting(reply);
  if (isRefused(reply)) return stay(meeting);
  // At least 1, because total is the divisor below and the upper bound of the clamp, which must
  // not lie under the lower one.
  const int total = std::max(TravelDB::getTotalGridNum(), 1);
  const int target = std::clamp(reply["grid"].toInt<int>(), 1, total);
  const int start = board_.getCurGrid();
  // Adding total before the remainder keeps the count from going negative across the end of the
  // ring: from 28 to 2 on a ring of 30 it is (2 - 28 + 30) % 30 = 4. The same place gives 0.
  const int steps = (target - start + total) % total;
  constexpr double kLook = 0.5;  // the player may have looked around
  focusOnRole(kLook);
  throwDie(steps, {this, [this, start, target, meeting] { walkRound(start, target, meeting); }});
}

void TravelUI::throwDie(int steps, const engine::Callback& done) {
  constexpr int kFaces = 6;
  // The animation names count from the second face on: 1 step plays "animation", 2 plays
  // "animation1" and 6 plays "animation5". Counts that no face shows, 0 or more than 6, fall back
  // to the first.
  const bool isFirst = steps <= 1 || steps > kFaces;
  const auto land = [this, done] {
    die_->setVisible(false);
    done();
  };
  die_->setVisible(true);
  die_->playAnimationOnce(isFirst ? "animation" : "animation" + std::to_string(steps - 1), false,
                          {this, land});
  common_util::playSoundByConfig("tavel_throw");
}

void TravelUI::walkRound(int start, int target, const TravelMeeting& meeting) {
  // Collects the positions from start up to and including end, one for each place. The loop stops
  // only on reaching end, so end has to be a place of the ring; the clamp in onRolled sees to that
  // for the target.
  const auto wayTo = [this, start](int end) {
    std::vector<Vec2> way{getPosition(start)};
    for (int grid = start; grid != end;) {
      grid = TravelDB::getGridAfter(grid, 1);
      way.push_back(getPosition(grid));
    }
    return way;
  };
  const auto step = [this, start](std::size_t steps) {
    // The stored place moves along with the figure, so the marks and the drawing order follow each
    // step.
    board_.setCurGrid(TravelDB::getGridAfter(start, static_cast<int>(steps)));
    showMarks();
    order();
  };
  const auto arrive = [this, target, meeting] {
    // Stored once more on arrival, so the board ends on the server's target whatever the steps
    // have reported.
    board_.setCurGrid(target);
    placeFigures();
    meet(meeting);
    endWalk();
  };
  const int behind = TravelDB::getGridAfter(target, -1);
  // From 28 to 2 on a ring of 30 the player passes 28, 29, 30, 1, 2 and the friend stops at 1. If
  // the target is the start, the place behind it lies almost a full round ahead, so the friend
  // gets an empty way and stays.
  setOff(wayTo(target), target == start ? std::vector<Vec2>() : wayTo(behind), {this, arrive}, {this, step});
}

void TravelUI::onAppointed(const Value& reply) {
  const TravelMeeting meeting = parseTravelMeeting(reply);
  if (isRefused(reply)) return stay(meeting);
  constexpr double kLook = 1;
  const int target = std::clamp(reply["grid"].toInt<int>(), 1, std::max(TravelDB::getTotalGridNum(), 1));
  focusOnRole(kLook, {this, [this, target, meeting] { walkStraight(target, meeting); }});
}

void TravelUI::walkStraight(int target, const TravelMeeting& meeting) {
  const auto arrive = [this, target, meeting] {
    // A straight walk can go further than showMarks reaches, so the old marks would stay lit. All
    // are put out before placeFigures lights those round the target.
    for (int grid = 1; grid <= TravelDB::getTotalGridNum(); ++grid) {
      if (Widget* const place = findPlace(grid)) get<Widget>(*place, "nodeGrid").setOpacity(0);
    }
    board_.setCurGrid(target);
    placeFigures();
    meet(meeting);
    endWalk();
  };
  // No step handler here: the stored place changes only on arrival.
  setOff({getPosition(target)}, {getPosition(TravelDB::getGridAfter(target, -1))}, {this, arrive});
}

void TravelUI::setOff(const std::vector<Vec2>& way, const std::vector<Vec2>& friendsWay,
                      const engine::Callback& onArrived, const engine::Handler<void(std::size_t)>& onStep) {
  // Only the player's arrival carries the journey on. The friend's merely ends his own walking
  // pose, so nothing waits for him.
  const auto rest = [this, onArrived] {
    player_->idle();
    onArrived();
  };
  player_->move();
  moveRole(way, {this, rest}, onStep, {.spine = player_->getSpine()});
  if (!friend_->isHere() || friendsWay.empty()) return;
  friend_->getFigure().move();
  moveRole(friendsWay, {this, [this] { friend_->getFigure().idle(); }}, {},
           {.role = panFriendRole_.get(), .spine = friend_->getFigure().getSpine(), .follow = false});
}

void TravelUI::meet(const TravelMeeting& meeting) {
  constexpr double kPause = 0.27;
  if (meeting.event == 0) return;
  // Bound to TravelCom and not to this screen; the meeting is copied, as it is needed after the
  // pause.
  doSthDelay({Game->travelCom, [meeting] { Game->travelCom->openTravelEventUI(meeting); }}, kPause);
}

void TravelUI::holdWalk() {
  // Releasing the hold clears the traveling flag. The flag is set after the assignment, so it ends
  // up true even if replacing an earlier hold clears it.
  walk_ = Hold{{Game->travelDB, [] { Game->travelDB->setTraveling(false); }}};
  board_.setTraveling(true);
  changeEnabled(*btnDie_, false);
}

/// Once the event that the walk has led to has opened.
void TravelUI::endWalk() {
  // Slightly longer than the 0.27 seconds in meet(), so the event opens before the die and the
  // close button work again.
  constexpr double kPause = 0.3;
  doSthDelay({this, [this] { letGo(); }}, kPause);
}

void TravelUI::letGo() {
  walk_.release();
  changeEnabled(*btnDie_, true);
}

}  // namespace

static const ScreenEntry travelUIEntry("ui.travel.TravelUI", "TravelUI", [] {
  // This entry does not pass through the level screen, which otherwise stores the level, so it
  // sets level 1 itself.
  Game->travelDB->setTravelLevel(1);
  Game->travelCom->openBoard();
});

void TravelCom::openBoard() {
  const auto open = [] {
    // A board that is still open goes first: its destroy pops its HUD type before the new
    // constructor pushes another. The other way round, the pop would come after the new board's
    // push.
    if (auto* const former = Game->uiManager->getLayer("TravelUI")) former->destroy();
    std::make_shared<TravelUI>()->addToScene();
  };
  Game->tinyCom->transition({this, open});
}
