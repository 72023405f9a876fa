/*
 * Runs the league's walkable ground: the members' figures, the houses that open other screens, and
 * the pairs who sit together. Messages redraw figures, tips and seats through redrawOn, while
 * onFrame and onSecondEvent handle what depends on time or place, such as the gate, a lost
 * partner, waiting invitations and events. A pairing goes from tryInvitation through accept to the
 * server, whose answer with a seat leads to takeSeat, go and sitDown. isGoingToSeat_ protects that
 * walk, and isLeaving_ makes sure that the screen is left just once.
 */
#include <algorithm>

#include "GameClass.h"
#include "config/LeagueCpQuestionConfig.h"
#include "config/SystemParamConfig.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/LocalDB.h"
#include "data/LoginCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Random.h"
#include "engine/widgets/ImageView.h"
#include "framework/Display.h"
#include "lib/ActionEx.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "rules/Pairing.h"
#include "ui/common/Actor.h"
#include "ui/common/BubbleComp.h"
#include "ui/common/ComTipUI.h"
#include "ui/common/Crowd.h"
#include "ui/common/MovableView.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/guide/GuideMgr.h"
#include "ui/league/CpBoard.h"
#include "ui/league/CpPose.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"
#include "ui/mainhall/HallCom.h"
#include "ui/role/PlayerDB.h"
#include "util/RichMessage.h"

using engine::get;
using engine::Value;
using engine::Vec2;
using engine::Widget;

namespace {

// The values also travel to the server as the direction of a place, and come back in the places of
// other members.
enum Facing { Left = 1, Right = 2 };

/// Two who sit together are so far apart; they keep clear of the road's ends and of its lower edge.
constexpr float kBetweenSeats = 180;
constexpr float kFromEnds = 310;
constexpr float kFromBelow = 100;

/// The league's own ground. Its members see each other there, walk about, enter its houses, and sit together
/// in pairs.
class LeagueEnterUi : public MovableView {
 public:
  LeagueEnterUi();
  /// Who sits with somebody is asked first.
  void transDestroy();

 private:
  void onEnter() override;
  void onSecondEvent() override;
  void notify(const Value& command, const Value& data) override;
  void destroy(const engine::Callback& afterClose) override;

  // --- the player ---
  bool isOnRoad(const engine::Touch&) const override { return !isLeaving_; }
  void onRoadTapped(Vec2 point) override;
  void go(Vec2 point, const engine::Callback& arrived);
  void reportPlace() const;
  Vec2 getOwnPlace() const { return own_->getPosition(); }

  // --- all members ---
  void onFrame();
  void dress(Widget& figure);
  void showMembers();
  void showState(Widget& figure, std::int64_t player);
  void showTips();

  // --- two who sit together ---
  Widget* getPartner() const { return crowd_.find(Game->leagueDB->getCpPlayerId()); }
  void showSelf();
  void takeSeat();
  void sitDown(const HallPlace& seat);
  void watchPartner();
  void askForEvent();
  void showEventMark();
  void hideEventMark(Widget& partner);
  void tryInvitation();
  void accept(std::int64_t inviter);
  void showCpEnd();
  void onEventOver(const Value& outcome);
  void flyExp() const;

  // --- leaving ---
  void leave();
  void checkLeague();

  // Members are initialised in the order of declaration, and each of these needs earlier ones:
  // road_ needs layout_, crowd_ needs both, and own_ is a figure inside crowd_. Keep that order.
  Widget& layout_;
  Widget& road_;
  Crowd crowd_;
  CpBoard board_;
  BubbleComp& bubble_;
  Widget* own_;
  // Taken once when the screen opens, so places are reported to this same league for the whole
  // stay.
  std::int64_t league_;
  int facing_ = Right;
  bool isPlaced_ = false;
  // Set by takeSeat and cleared only by sitDown. Meanwhile taps and the gate are ignored.
  bool isGoingToSeat_ = false;
  // Never goes back to false; a new visit makes a new screen.
  bool isLeaving_ = false;
  double lastWatch_ = 0;  // of the partner
  double lastEventStep_ = 0;
  std::string silenceKey_;  // of the invitations
};

// The player's own figure is put at the start place at once, before the server has sent any
// members, because the road and the role below need it.
LeagueEnterUi::LeagueEnterUi()
    : MovableView("LeagueEnterUi", Game->leagueCom),
      layout_(loadFullCsb("ui/league/leagueEnterUi.csb")),
      road_(get<Widget>(layout_, "panLayers/panGround/panRoad")),
      crowd_(get<Widget>(layout_, "member"), road_,
             {.velocity = static_cast<float>(SystemParamConfig.value(53).toReal()),
              .dress = {this, [this](Widget& figure) { dress(figure); }}}),
      board_(get<Widget>(road_, "panPair"), get<Widget>(layout_, "panBoxShow"), {this, [this] { flyExp(); }}),
      bubble_(get<Widget>(road_, "bubble").attach<BubbleComp>(260.0F)),
      own_(&crowd_.add({.id = Game->playerDB->getPlayerUid().toInt(),
                        .place = get<Widget>(road_, "panStart").getPosition()})),
      league_(Game->playerDB->getLeagueID()) {
  const struct {
    const char* house;
    const char* figure;
    void (*open)();
  } houses[] = {
      {"house1", "league_hall", [] { Game->leagueCom->openLegaueMainUI(); }},
      {"house2", "league_roll", [] { Game->leagueCom->openLeagueInfoUI(); }},
      {"house3", "league_tower", [] { Game->leagueCom->openLeagueSkillUI(); }},
      {"house4", "league_house", [] { Game->tipMsg(stringCfgCom.content("common_not_open")); }},
  };
  Widget& ground = get<Widget>(layout_, "panLayers/panGround");
  // Each house gets an animated figure, which also serves as its button, and a tip that floats
  // above it. showTips decides whether the tips of the first three are seen.
  for (const auto& [name, look, open] : houses) {
    Widget& house = get<Widget>(ground, name);
    const auto figure = Actor::create(look, {.ani = "animation"});
    get<Widget>(house, "panHouse").addChild(figure);
    setBtnSpineClickHandle(house, *figure, {this, open});
    Game->actionEx->floatingUpAndDown(get<Widget>(house, "panTip"),
                                      {.range = 5, .time = 1.5, .fade_time = 0});
  }
  setPanelBg(get<Widget>(layout_, "panLayers").shared_from_this());
  setRoad(road_.shared_from_this());
  setRole(own_->shared_from_this());
  // league_pair stands in two entries: it changes the player's own pose and also whether the
  // others can be invited.
  redrawOn({
      {{Cmd::scene_players, Cmd::league_pair}, [this] { showMembers(); }},
      {{Cmd::league_pair}, [this] { showSelf(); }},
      {{Cmd::my_pos}, [this] { takeSeat(); }},
      {{Cmd::league_pair_event}, [this] { showEventMark(); }},
      {{Cmd::league, Cmd::league_donate, Cmd::my_league, Cmd::league_items, Cmd::my_league_items,
        Cmd::league_skills},
       [this] { showTips(); }},
      {{Cmd::league_quit, Cmd::my_league, Cmd::my_league_items}, [this] { checkLeague(); }},
  });
  scheduleUpdate();
  scheduleUpdate({this, [this](double) { onFrame(); }});
}

/// Also after a battle: then the player is where he was, and may still sit with somebody. A new login
/// meanwhile has taken him out of the scene.
void LeagueEnterUi::onEnter() {
  reportPlace();
  // True from the second entry on, so a return to this screen keeps the pair and the position.
  if (!std::exchange(isPlaced_, true)) {
    // A seat, an inviter or an ending left from an earlier stay would otherwise be acted on by
    // takeSeat, tryInvitation or showCpEnd.
    Game->hallCom->getDB().cachMyPosData({});
    Game->leagueDB->takeCpInviter();  // what belongs to an earlier stay
    Game->leagueDB->takeCpEnd();
    setOffset(kFromEnds);
    // Runs once the pair's state has been asked for: a pair that still exists from before is
    // ended, as the player starts here on his own.
    const auto beginAlone = [] {
      if (Game->leagueDB->isMyInLeagueCp()) Game->leagueCom->stopLeagueCp();
    };
    Game->leagueCom->reqLeagueCpInfo(engine::Callback(this, beginAlone));
  }
  MovableView::onEnter();
}

void LeagueEnterUi::onFrame() {
  own_->setVisible(!Game->guideMgr->isStorying());
  // Figures lower on the road are nearer and must cover those behind. On a road 400 high, y 100
  // gives 300 and is drawn over y 300, which gives 100.
  for (const auto& [id, figure] : crowd_.getFigures())
    figure->setZOrder(static_cast<int>(road_.getContentHeight() - figure->getPositionY()));
  const Widget& gate = get<Widget>(road_, "panGate");
  // The way to a seat may lead through the gate, and that must not count as leaving. Once he
  // leaves, the partner and the invitations no longer matter in this frame.
  if (!isGoingToSeat_ && gate.contains(road_.convertToWorld(getOwnPlace()))) return leave();
  watchPartner();
  tryInvitation();
}

void LeagueEnterUi::onSecondEvent() {
  board_.update();
  if (Game->leagueDB->isMyInLeagueCp()) askForEvent();
  // The result stays stored while another screen is open, and is tried again a second later.
  if (!Game->uiManager->isHasPopUi()) showCpEnd();
}

void LeagueEnterUi::notify(const Value& command, const Value& data) {
  MovableView::notify(command, data);
  if (command == 1127054) onEventOver(data);
  if (command == Value("get_dh_exp_award")) flyExp();
}

// --- the player ---

void LeagueEnterUi::onRoadTapped(Vec2 point) {
  // A tap now would start another walk, and the flag is cleared only when the walk to the seat
  // arrives.
  if (isGoingToSeat_) return;
  const engine::Callback arrived{this, [this] { reportPlace(); }};
  if (Game->leagueDB->isMyInLeagueCp()) {
    arrived();  // where he sits
  } else {
    go(point, arrived);
  }
  reportPlace();  // he has turned, perhaps on his way to somewhere else
}

void LeagueEnterUi::go(Vec2 point, const engine::Callback& arrived) {
  // A tap straight above or below the player counts as right.
  const bool isLeft = point.x < getOwnPlace().x;
  facing_ = isLeft ? Left : Right;
  auto& player = *own_->getPart<PlayerComp>();
  own_->getPart<CpPose>()->turn(isLeft);
  player.move();
  // The figure comes to rest before the caller's step runs, since that step may make it sit down.
  const auto arrive = [&player, arrived] {
    player.idle();
    arrived();
  };
  walkTo(point, {this, arrive});
}

void LeagueEnterUi::reportPlace() const {
  Game->hallCom->c2sMove({getOwnPlace(), facing_}, league_, GAME_SCENE_TYPE::League);
}

// --- all members ---

void LeagueEnterUi::dress(Widget& figure) {
  figure.attach<CpPose>().stand();
  // A new figure starts without buttons; showState, showSelf and showEventMark bring out those
  // that apply.
  for (const char* button : {"btnInvite", "btnStop", "btnEvent"})
    get<Widget>(figure, button).setVisible(false);
}

void LeagueEnterUi::showMembers() {
  const std::vector<HallPlayer>* players = Game->hallCom->getDB().getPlayerList(league_);
  std::vector<CrowdMember> members;
  // Without a list for this league the loop runs over an empty one.
  for (const HallPlayer& player : players ? *players : std::vector<HallPlayer>()) {
    members.push_back({.id = player.id,
                       .look = {.uid = player.id,
                                .dh = player.dh,
                                .name = player.nick,
                                .sex = player.sex,
                                .title = player.title},
                       .place = player.place.position});
  }
  crowd_.update(members, {this, [this](Widget& figure, std::int64_t id) { showState(figure, id); }});
}

void LeagueEnterUi::showState(Widget& figure, std::int64_t id) {
  const std::vector<HallPlayer>* players = Game->hallCom->getDB().getPlayerList(league_);
  if (!players) return;
  const auto player = std::ranges::find(*players, id, &HallPlayer::id);
  // A figure whose player is no longer in the list keeps its looks.
  if (player == players->end()) return;
  // State 0 means that he sits with nobody.
  const bool isAlone = player->state == 0;
  CpPose& pose = *figure.getPart<CpPose>();
  isAlone ? pose.stand() : pose.sit(player->sex);
  pose.turn(player->place.direction == Left);
  Widget& invite = get<Widget>(figure, "btnInvite");
  // Both sides have to be free: the member shown here and the player himself.
  invite.setVisible(isAlone && !Game->leagueDB->isMyInLeagueCp());
  bindClickFunc(invite, {this, [id] { Game->leagueCom->inviteToLeagueCp(id); }});
  // A mark belongs to a partner, so it goes as soon as the member is alone again.
  if (isAlone) hideEventMark(figure);
}

// These are three of the reasons that LeagueDB::getRedNum counts, each shown at the house where it
// can be dealt with.
void LeagueEnterUi::showTips() {
  const LeagueDB& league = *Game->leagueDB;
  Widget& ground = get<Widget>(layout_, "panLayers/panGround");
  get<Widget>(ground, "house1/panTip").setVisible(league.isCanDonate());
  get<Widget>(ground, "house2/panTip").setVisible(league.checkHasApplyPlayer());
  get<Widget>(ground, "house3/panTip").setVisible(league.isShowLeagueSkillRed());
}

// --- two who sit together ---

void LeagueEnterUi::showSelf() {
  const bool isPaired = Game->leagueDB->isMyInLeagueCp();
  Widget& stop = get<Widget>(*own_, "btnStop");
  stop.setVisible(isPaired);
  bindClickFunc(stop, {this, [] { Game->leagueCom->askToStopLeagueCp(); }});
  // Returns before the board is hidden, because a pair still needs it.
  if (isPaired) return own_->getPart<CpPose>()->sit(Game->playerDB->getGender());
  own_->getPart<CpPose>()->stand();
  board_.hide();
  // sitDown had moved the view to the middle between the two; now it goes back to the player.
  centerOn(getOwnPlace().x);
}

/// Where the server wants the player to sit.
void LeagueEnterUi::takeSeat() {
  HallDB& places = Game->hallCom->getDB();
  const std::optional<HallPlace> seat = places.getLastCachMypos();
  if (!seat) return;
  // The seat is used up before the walk begins, so a repeated message or redraw doesn't send him
  // there twice.
  places.cachMyPosData({});
  isGoingToSeat_ = true;
  own_->getPart<CpPose>()->stand();
  // The seat is captured by value, since the stored one has just been cleared.
  go(seat->position, {this, [this, seat = *seat] { sitDown(seat); }});
}

void LeagueEnterUi::sitDown(const HallPlace& seat) {
  constexpr float kAboveHeads = 215;  // and above the mark of an event
  isGoingToSeat_ = false;
  facing_ = seat.direction;
  if (Game->leagueDB->isMyInLeagueCp()) {
    const float side = seat.direction == Right ? 1 : -1;
    // The partner sits on the side the player faces. A seat at x 500 facing right puts the middle
    // at 590 and the partner at 680.
    const Vec2 middle = seat.position + Vec2{side * kBetweenSeats / 2, 0};
    centerOn(middle.x);
    // The pair may have ended during the walk, or the partner may have no figure here; then no
    // board appears.
    if (getPartner()) board_.showAt(middle + Vec2{0, kAboveHeads});
  }
  showSelf();
  // go has turned him in the direction of his walk, which needn't be the direction of the seat.
  own_->getPart<CpPose>()->turn(seat.direction == Left);
}

/// Without him there is nobody to sit with.
void LeagueEnterUi::watchPartner() {
  constexpr double kPause = 2;
  const double now = TimeUtil->getCurTimeStamp();
  // Called on every frame, but more than two seconds must pass between two looks.
  if (!Game->leagueDB->isMyInLeagueCp() || now - lastWatch_ <= kPause) return;
  lastWatch_ = now;
  if (!getPartner()) Game->leagueCom->stopLeagueCp();
}

void LeagueEnterUi::askForEvent() {
  constexpr double kPause = 2;
  const LeagueDB& league = *Game->leagueDB;
  const double now = TimeUtil->getCurTimeStamp();
  if (now - lastEventStep_ <= kPause) return;
  lastEventStep_ = now;
  // A new event is requested only if none is waiting and the last one is long enough ago.
  // Otherwise the mark is refreshed, which also helps when the partner's figure has appeared after
  // the event.
  if (league.getNewCpEventId() == 0 && now - league.getCpLastEventTime() > getPairEventPause())
    return Game->leagueCom->reLeagueCpEventtri();
  showEventMark();
}

void LeagueEnterUi::showEventMark() {
  const int event = Game->leagueDB->getNewCpEventId();
  Widget* const partner = getPartner();
  if (!partner || event == 0) return;
  Widget& mark = get<Widget>(*partner, "btnEvent");
  get<engine::ImageView>(mark, "img").loadTexture(LeagueCpQuestionConfig.icon(event));
  bindClickFunc(mark, {this, [] { Game->leagueCom->clickCpEvent(); }});
  // Picture and click are renewed each time, but a mark already in view must not be given a second
  // floating movement.
  if (mark.isVisible()) return;
  mark.setVisible(true);
  Game->actionEx->floatingUpAndDown(mark, {.range = 5, .time = 0.6, .fade_time = 0});
}

void LeagueEnterUi::hideEventMark(Widget& partner) { get<Widget>(partner, "btnEvent").setVisible(false); }

/// It waits until no other screen is open. Silence counts as a refusal.
void LeagueEnterUi::tryInvitation() {
  // Everything is tested before the inviter is taken, because taking removes him and the
  // invitation would be lost behind an open screen.
  if (Game->leagueDB->getCpInviter() == 0 || isLeaving_ || Game->uiManager->isHasPopUi()) return;
  const std::int64_t inviter = Game->leagueDB->takeCpInviter();
  const Widget* const figure = crowd_.find(inviter);
  // An inviter who has left the ground meanwhile is dropped without a question.
  if (!figure) return;
  const std::string& name = figure->getPart<PlayerComp>()->getPlayerName();
  // Does nothing on purpose: no answer is sent to the server.
  const engine::Callback refuse{this, [] {}};
  silenceKey_ =
      Game->leagueCom->tryShowModalDialog({.content = stringCfgCom.contentfmt("leagua_cp_tips1", name),
                                           .callback1 = refuse,
                                           .callback2 = {this, [this, inviter] { accept(inviter); }},
                                           .checkTxt = stringCfgCom.content("leagua_cp_tips7"),
                                           .bRecordall = true},
                                          "cp", refuse);
}

/// The two look at each other, the other one from the side of the road's middle.
void LeagueEnterUi::accept(std::int64_t inviter) {
  // The dialog may be answered when the player is already on his way out.
  if (isLeaving_) return;
  const engine::Size road = road_.getContentSize();
  const auto chance = [](float from, float to) {
    return static_cast<float>(engine::randomSource().whole(std::int64_t(from), std::int64_t(to)));
  };
  // The road has to be wider than twice kFromEnds, 620, or the range for x is empty.
  const Vec2 place{chance(kFromEnds, road.width - kFromEnds), chance(kFromBelow, road.height)};
  // The partner is placed towards the middle, which keeps him on the road. On a road 2000 wide, x
  // 1400 puts him at 1220 with the player facing left, while x 600 puts him at 780 with the player
  // facing right.
  const bool isRight = place.x >= road.width / 2;
  const Vec2 other = place + Vec2{isRight ? -kBetweenSeats : kBetweenSeats, 0};
  Game->leagueCom->acceptLeagueCp(inviter, {place, isRight ? Left : Right}, {other, isRight ? Right : Left});
}

void LeagueEnterUi::showCpEnd() {
  // Taking it clears it, so each ending is shown once.
  const std::optional<LeagueCpEnd> end = Game->leagueDB->takeCpEnd();
  if (!end) return;
  const std::string time = TimeEx::getChTime(end->used_time);
  if (end->have_award) {
    const std::string text = stringCfgCom.contentfmt("leagua_cp_tips2", time, end->event_times,
                                                     TimeEx::getChTime(end->reduced_time));
    Game->tinyCom->openGetGoodsView(getPairAward(kPairAwards, Game->leagueDB->getCurLeagueLv()),
                                    UIZorder::Dialog, text);
  } else {
    Game->tinyCom->openGetGoodsView({}, UIZorder::Dialog, {},
                                    stringCfgCom.contentfmt("leagua_cp_tips9", time));
  }
}

/// What the other one says to how the player has dealt with an event.
void LeagueEnterUi::onEventOver(const Value& outcome) {
  constexpr double kSpeech = 5;
  constexpr float kAboveHead = 150;
  Widget* const partner = getPartner();
  if (!partner) return;
  // Done before the lookup, so the mark goes even if the event has no row and nothing is said.
  hideEventMark(*partner);
  const auto* event = LeagueCpQuestionConfig.find(outcome["eventId"].toInt());
  if (!event) return;
  get<Widget>(road_, "bubble").setPosition(partner->getPosition() + Vec2{0, kAboveHead});
  // A result of 0 is the right answer.
  bubble_.speak(RichMessage{.content = outcome["res"].toInt() == 0 ? event->right_tips : event->wrong_tips,
                            .richtext_type = E_CONTENT_TYPE::TRAVEL_EVENT_DIALOG},
                kSpeech);
}

/// Experience flies from the player to his rank in the HUD.
void LeagueEnterUi::flyExp() const {
  // Converted to world coordinates, because the receiver doesn't know the road, which scrolls. The
  // offset lifts the start from the figure's feet.
  const Vec2 start = road_.convertToWorld(getOwnPlace() + Vec2{50, 100});
  Game->notify("cp_get_dh_exp_award", Value::record({{"x", start.x}, {"y", start.y}}));
}

// --- leaving ---

void LeagueEnterUi::transDestroy() {
  if (isLeaving_) return;
  const auto stopAndLeave = [this] {
    Game->leagueCom->stopLeagueCp();
    leave();
  };
  const LeagueDB& league = *Game->leagueDB;
  if (!league.isMyInLeagueCp()) return leave();
  // Past the full length of a pairing there is nothing to lose, so it ends without a question.
  // Before that the player has to confirm.
  if (league.getCurCpPassTime() > getPairLength()) return stopAndLeave();
  askFirst(stringCfgCom.content("leagua_cp_tips5"), {this, stopAndLeave});
}

void LeagueEnterUi::leave() {
  // The gate, the loss of the league and the player's own wish can all lead here, the gate on
  // frame after frame. Only the first call starts the transition.
  if (std::exchange(isLeaving_, true)) return;
  Game->tinyCom->transition({this, [this] { MovableView::onClose(); }});
}

void LeagueEnterUi::checkLeague() {
  // Several messages trigger this check, so it must do nothing for a member, or while the screen
  // is already being left.
  if (Game->playerDB->isInLeague() || isLeaving_) return;
  if (Game->leagueDB->isMyInLeagueCp()) Game->leagueCom->stopLeagueCp();
  leave();
  showConfirmTip({.sTip = stringCfgCom.content("league_tips_18")});
}

void LeagueEnterUi::destroy(const engine::Callback& afterClose) {
  // Asked before the base class takes the screen down.
  const bool isThere = !isDirty() && Game->playerDB->isInLeague() && Game->loginCom->isLogined();
  MovableView::destroy(afterClose);
  // What the player chose in the invitation dialog lasts only for this stay.
  if (!silenceKey_.empty()) Game->localDB->setStringForKey(silenceKey_, "false");
  // An empty place with direction 0, neither Left nor Right, replaces his last one. It is sent
  // only while he is logged in and still belongs to a league.
  if (isThere) Game->hallCom->c2sMove({{}, 0}, league_, GAME_SCENE_TYPE::League);
}

const ScreenEntry leagueEnterUiEntry("ui.league.LeagueEnterUi", "LeagueEnterUi",
                                     [] { Game->leagueCom->openLeagueEnterUI(); });

}  // namespace

void LeagueCom::openLeagueEnterUI() {
  // The data is requested first, so it can arrive while the home view and the transition run. The
  // other views are closed only inside the transition, just before the ground is added.
  reqLeagueData();
  const auto enter = [] {
    Game->uiManager->closeAllView();
    std::make_shared<LeagueEnterUi>()->addToScene(UIZorder::interLayer);
  };
  const auto open = [this, enter] { Game->tinyCom->transition({this, enter}); };
  Game->gameSystemCom->openHomeViewWithcloseSlgMapIfExist({this, open});
}

void LeagueCom::leaveLeagueEnterUI() {
  Game->uiManager->closeAllView();
  // Goes through transDestroy, so a player who sits with somebody is still asked. Nothing happens
  // if the ground isn't open.
  if (auto* const ground = Game->uiManager->getLayer<LeagueEnterUi>("LeagueEnterUi")) ground->transDestroy();
}
