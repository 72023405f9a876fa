/*
 * Runs the banquet's hall: the player sits down, walks or pays for events, and sees guests, heat,
 * chat and rounds. Commands arrive in two ways: redraws show the state of `leaguePartyDB` again,
 * while `notify` plays what happens just once, namely events and the end. The player's place
 * exists twice, as `own_` at once and in the store once the server has spoken, and
 * `standWhereServerSays` brings them together when no move is pending. `end` closes the hall after
 * the banquet and shows the result; `destroy` tells the server when he leaves earlier.
 */
#include "GameClass.h"
#include "config/BanquetEventConfig.h"
#include "data/LoginCom.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "ui/chat/ChatMsgData.h"
#include "ui/common/Actor.h"
#include "ui/common/BaseMap.h"
#include "ui/common/BubbleComp.h"
#include "ui/common/ChatTicker.h"
#include "ui/common/Crowd.h"
#include "ui/common/Lanes.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIManager.h"
#include "ui/common/Walk.h"
#include "ui/common/WidgetList.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/leagueParty/LeaguePartyCom.h"
#include "ui/league/leagueParty/PartyBoard.h"
#include "ui/league/leagueParty/PartyHall.h"
#include "ui/role/PlayerDB.h"
#include "util/common_util/Links.h"

using engine::get;
using engine::Vec2;
using engine::Widget;

namespace {

/// What guests can pay for. The dance takes place in the hall, the others before the player's eyes.
enum Event { Toast = 2, Fireworks = 3, Dance = 4 };

/// The hall of the banquet. The player goes where he has tapped at once; when the server doesn't agree, he is
/// back where it has him.
class LeaguePartyUI : public BaseMap {
 public:
  LeaguePartyUI();

 private:
  void onEnter() override;
  void onSecondEvent() override { board_.showTime(); }
  void notify(const engine::Value& command, const engine::Value& data) override;
  void destroy(const engine::Callback& afterClose) override;

  // --- guests ---
  void addSelf();
  void showGuests();
  Vec2 positionOf(const PartyPlace& place) const;
  /// A tap on a desk or on the floor.
  void takeDesk(int desk);
  void goTo(Vec2 point);
  void moveSelf(const PartyPlace& place);
  void standWhereServerSays();
  void returnToServer();

  // --- what happens ---
  void pay(Event event);
  void showEvent(const PartyEvent& event);
  void playEffects(int event, std::size_t next);
  void showChat();

  // --- the end ---
  void close();
  void closeIfOver();
  void end();

  // The order of these fields matters, as they are initialised in it: `hall_`, `board_` and the
  // others are built from `layout_`, and `crowd_` also needs the ground of `hall_`.
  Widget& layout_;
  PartyHall hall_;
  PartyBoard board_;
  Crowd crowd_;
  Lanes records_;
  ChatTicker chat_;
  // Remembers the last desk shown for each guest, by which `showGuests` tells getting up from
  // walking.
  std::map<std::int64_t, int> desks_;  // of the others, as they show
  PartyPlace own_;                     // where the player is, or goes
  int moves_ = 0;                      // that the server hasn't answered yet
  bool isKnown_ = false;               // to the server
  bool isOver_ = false;                // the server has ended the banquet
};

LeaguePartyUI::LeaguePartyUI()
    : BaseMap("LeaguePartyUI", Game->leaguePartyCom),
      layout_(loadFullCsb("ui/league/leaguePartyUI.csb")),
      hall_(layout_, {this, [this](int desk) { takeDesk(desk); }},
            {this, [this](Vec2 point) { goTo(point); }}),
      board_(layout_),
      crowd_(get<Widget>(layout_, "guest"), hall_.getGround(), {.hold = [this] { return holdMap(); }}),
      records_(get<Widget>(layout_, "panRecords"), 48),
      chat_(get<Widget>(layout_, "panChat"), ChatTicker::League) {
  std::shared_ptr<engine::ScrollView> view;
  const auto showRules = [] { common_util::openComContentUI(stringCfgCom.content("league_party_tips")); };
  bindWidgetList(layout_,
                 {
                     {"scvHall", view},
                     {"btnClose", {this, [this] { close(); }}},
                     {"panSides/btnRank", {this, [] { Game->leaguePartyCom->openLeaguePartyRankUI(); }}},
                     {"panSides/btnRules", {this, showRules}},
                     {"panSides/btnEvent2", {this, [this] { pay(Toast); }}},
                     {"panSides/btnEvent3", {this, [this] { pay(Fireworks); }}},
                     {"panSides/btnEvent4", {this, [this] { pay(Dance); }}},
                 });
  setScollView(view);
  // The player's figure has to exist before the first redraw, because `showGuests` ends by setting
  // it right.
  addSelf();
  redrawOn({
      {{Cmd::league_party_move, Cmd::league_party}, [this] { showGuests(); }},
      {{Cmd::league_party_move, Cmd::league_party, Cmd::update_player_attr},
       [this] { board_.showRewards(); }},
      {{Cmd::league_party_move, Cmd::league_party, Cmd::league_party_rounds},
       [this] { board_.showRounds(); }},
      {{Cmd::league_party, Cmd::league_party_box, Cmd::update_player_attr}, [this] { board_.showHeat(); }},
      {{Cmd::chat}, [this] { showChat(); }},
      {{Cmd::login_completed}, [this] { returnToServer(); }},
      {{Cmd::league_quit, Cmd::my_league, Cmd::my_league_items},
       [this] {
         // For members these commands are no reason to close: `closeIfOver` alone would also end
         // the hall when the store doesn't call the banquet open.
         if (!Game->playerDB->isInLeague()) closeIfOver();
       }},
  });
  scheduleUpdate();
}

/// Also after a battle, during which the banquet may have ended.
void LeaguePartyUI::onEnter() {
  BaseMap::onEnter();
  board_.showTime();
  // `onEnd` has stored the result even if the hall was covered, so it is found here on coming
  // back.
  if (Game->leaguePartyDB->hasResult()) return end();
  focusOnRole();
  // The time has run out but no result is there, so the hall doesn't decide by itself: it asks for
  // the league's data and judges only afterwards.
  const bool isTimeUp = Game->leaguePartyDB->getPartyTime() <= TimeUtil->getCurTimeStamp();
  if (!isTimeUp || !Game->playerDB->isInLeague()) return;
  Game->leaguePartyCom->reqToGetPartyData();
  Game->leagueCom->reqToUpdateLeagueData({E_LEAGUE_UPDATE_ID::PARTY},
                                         engine::Callback(this, [this] { closeIfOver(); }));
}

void LeaguePartyUI::notify(const engine::Value& command, const engine::Value& data) {
  BaseMap::notify(command, data);
  if (command == Cmd::league_party_event) {
    // Only events that have just come are played. Those in the log of the full data don't pass
    // through here, so entering doesn't replay them.
    for (const PartyEvent& event : partyEventsOf(data["event"])) showEvent(event);
  }
  if (command == Cmd::league_party_end) end();
}

// --- guests ---

void LeaguePartyUI::addSelf() {
  own_ = Game->leaguePartyDB->getMyPosData();
  Widget& figure = crowd_.add({.id = Game->playerDB->getPlayerUid().toInt(), .place = positionOf(own_)});
  figure.setZOrder(PartyHall::getRoleLevel(own_.desk_id));
  setRole(figure.shared_from_this());
}

void LeaguePartyUI::showGuests() {
  std::vector<CrowdMember> guests;
  for (const auto& [id, guest] : Game->leaguePartyDB->getMemberList()) {
    // The store keeps guests who have left, without a place; they are missing from the list that
    // `crowd_` gets.
    if (guest.place.isGone()) continue;
    // A guest seen for the first time counts as having had desk 0. From desk 5 to the floor
    // `before` is 5, so he jumps; from floor to floor both are 0, and he doesn't.
    const int before = std::exchange(desks_[id], guest.place.desk_id);
    guests.push_back(
        {.id = id,
         .look = {.uid = id, .dh = guest.dh, .name = guest.name, .sex = guest.gender, .title = guest.title},
         .place = positionOf(guest.place),
         .jumps = before != 0 || guest.place.desk_id != 0});
  }
  crowd_.update(guests);
  // The levels are set after the update, as new guests have no figure to be found before it.
  for (const CrowdMember& guest : guests)
    crowd_.find(guest.id)->setZOrder(PartyHall::getRoleLevel(desks_[guest.id]));
  standWhereServerSays();
}

Vec2 LeaguePartyUI::positionOf(const PartyPlace& place) const {
  // At a desk the hall decides the position, and the one in `place` isn't used.
  return place.desk_id != 0 ? hall_.getDeskPlace(place.desk_id) : place.position;
}

void LeaguePartyUI::takeDesk(int desk) {
  if (own_.desk_id == desk) return;
  if (Game->leaguePartyDB->checkOccupy(desk)) {
    Game->tipMsg(stringCfgCom.content("league_party_occupy_tips"));
  } else {
    // Only the desk is set and the position stays zero, the form in which `standWhereServerSays`
    // compares it with the store's place.
    moveSelf({desk});
  }
}

/// Who leaves his desk while it still pays is asked first.
void LeaguePartyUI::goTo(Vec2 point) {
  // A tap while he still walks is ignored.
  if (isWalking(*getRole())) return;
  // The server gets and returns whole numbers. With 120.7 left in `own_` the store would answer
  // 120, the two would differ, and the figure would be put back after each walk.
  const PartyPlace place{0, {std::floor(point.x), std::floor(point.y)}};
  Question question{.send = [this, place] { moveSelf(place); }};
  if (own_.desk_id != 0 && Game->leaguePartyDB->isEarning())
    question.text = [] { return stringCfgCom.content("league_party_levae_desk_tips"); };
  Game->leaguePartyCom->ask(this, question);
}

void LeaguePartyUI::moveSelf(const PartyPlace& place) {
  if (place == own_) return;
  // Has to be worked out before `own_` changes, as it needs the old place. He walks only from
  // floor to floor; to or from a desk he is set down directly.
  const bool walks = own_.desk_id == 0 && place.desk_id == 0;
  auto& player = *getRole()->getPart<PlayerComp>();
  own_ = place;
  getRole()->setZOrder(PartyHall::getRoleLevel(place.desk_id));
  if (walks) {
    player.move();
    moveRole({place.position}, {&player, [&player] { player.idle(); }}, {}, {.spine = player.getSpine()});
  } else {
    stopMoveRole();
    player.idle();
    getRole()->setPosition(positionOf(place));
  }
  // Counted before the request goes out, and counted down once per request, since `reqPartyMove`
  // lets answer and timeout call `settled` only once between them. After two quick moves the first
  // answer leaves 1 and corrects nothing; the second leaves 0, and the places are compared.
  ++moves_;
  const auto settle = [this] {
    --moves_;
    standWhereServerSays();
  };
  Game->leaguePartyCom->reqPartyMove(place, {this, settle});
}

void LeaguePartyUI::standWhereServerSays() {
  const PartyPlace place = Game->leaguePartyDB->getMyPosData();
  // While a move is pending the store may still hold the place before it, and following that would
  // pull the player back.
  if (moves_ > 0 || place == own_) return;
  own_ = place;
  // A walk under way is stopped first, or it would go on from the corrected place.
  stopMoveRole();
  getRole()->getPart<PlayerComp>()->idle();
  getRole()->setPosition(positionOf(place));
  getRole()->setZOrder(PartyHall::getRoleLevel(place.desk_id));
}

/// A new login has taken the player out of the hall, perhaps during a battle.
void LeaguePartyUI::returnToServer() {
  // The first call only notes that the server knows him; each later one reports him again.
  if (!std::exchange(isKnown_, true)) return;  // he has just come in
  // Sends `own_` and not the store's place, so a move that the server hasn't confirmed isn't lost.
  Game->leaguePartyCom->reqPartyMove(own_);
  Game->leaguePartyCom->reqToGetPartyData();
}

// --- what happens ---

void LeaguePartyUI::pay(Event event) {
  const auto canWarm = [] {
    // Once the total heat reaches what the most demanding box needs, no event can be paid for any
    // more; the player gets a message instead.
    const bool isHottest = Game->leaguePartyDB->getTotalHeat() >= LeaguePartyDB::getBoxHeatLimit();
    if (isHottest) Game->tipMsg(stringCfgCom.content("league_tips_2"));
    return !isHottest;
  };
  // The event's number serves for the text and the price in `BanquetEventConfig` as well as for
  // the request, so the values of `Event` have to match its rows.
  Game->leaguePartyCom->ask(this, {.check = canWarm,
                                   .text = [event] { return BanquetEventConfig.tips(event); },
                                   .cost = [event] { return BanquetEventConfig.cost(event); },
                                   .send = [event] { Game->leaguePartyCom->reqPartyAction(event); },
                                   .command = Cmd::league_party_event});
}

void LeaguePartyUI::showEvent(const PartyEvent& event) {
  playEffects(event.id, 0);
  records_.send(get<Widget>(layout_, "record"),
                parseContentToTable({.content = BanquetEventConfig.content(event.id),
                                     .richtext_type = E_CONTENT_TYPE::RECORD_FOR_PARTY,
                                     .param = event.param}));
}

/// One after another.
void LeaguePartyUI::playEffects(int event, std::size_t next) {
  const std::vector<std::string>& effects = BanquetEventConfig.spine_ani(event);
  // Ends the chain, and also covers an event without effects. With two effects the calls come with
  // 0, 1 and 2, and the last one plays nothing.
  if (next >= effects.size()) return;
  engine::Node& place = event == Dance ? hall_.getStage() : get<Widget>(layout_, "panScreenEffects");
  playEffect(place, effects[next], {}, {this, [this, event, next] { playEffects(event, next + 1); }});
}

/// Who has just spoken says it in the hall as well.
void LeaguePartyUI::showChat() {
  constexpr double kSpeech = 5;
  if (!chat_.initChat()) return;
  const ChatMsgData& message = *chat_.getNewest();
  Widget* const speaker = crowd_.find(message.uid);
  // Redraws can come long after the message, so only one at most 5 seconds old is spoken. Who has
  // no figure in the hall is passed over.
  if (!speaker || TimeUtil->getCurTimeStamp() - message.time > kSpeech) return;
  get<Widget>(*speaker, "bubble")
      .attach<BubbleComp>()
      .speak(richMessageOf(message, E_CONTENT_TYPE::CONTENT_FOR_PARTY, {E_CONTENT_TYPE::CONTENT_FOR_PARTY}),
             kSpeech);
}

// --- the end ---

void LeaguePartyUI::close() {
  Question question{.send = [this] { onClose(); }};
  // The warning appears only while rounds are still paid; after that there is nothing to lose by
  // leaving.
  if (Game->leaguePartyDB->isEarning()) question.text = [] { return stringCfgCom.content("league_tips_3"); };
  Game->leaguePartyCom->ask(this, question);
}

/// Whichever way the hall closes, the others see the player go.
void LeaguePartyUI::destroy(const engine::Callback& afterClose) {
  // Decided before the base class closes the screen. No leave is sent when the server has ended
  // the banquet, when he is out of the league or when he isn't logged in.
  const bool isThere = !isDirty() && !isOver_ && Game->playerDB->isInLeague() && Game->loginCom->isLogined();
  BaseMap::destroy(afterClose);
  if (isThere) Game->leaguePartyCom->reqPartyMove(PartyPlace());
}

void LeaguePartyUI::closeIfOver() {
  if (!Game->playerDB->isInLeague() || !Game->leaguePartyDB->getPartyOpen()) end();
}

/// With what lies above, such as a box that can't be opened any more; after a battle that is back a moment
/// later.
void LeaguePartyUI::end() {
  // The push, coming back from a battle and `closeIfOver` can all lead here, but only the first
  // call counts. Setting `isOver_` at once also keeps `destroy` from reporting that he leaves.
  if (std::exchange(isOver_, true)) return;
  const auto leave = [this] {
    // The views above go first, then the hall, and the result opens last so that it isn't closed
    // along with them. Taking it out of the store shows it once; without awards nothing opens.
    Game->uiManager->closeTopViewUntilViewShow(getClassName());
    destroy({});
    const std::optional<PartyResult> result = Game->leaguePartyDB->takeResult();
    if (result && !result->award.empty()) Game->leaguePartyCom->openLeaguePartyResultUI(*result);
  };
  doSthDelay({this, leave}, 0);
}

const ScreenEntry leaguePartyUIEntry("ui.league.leagueParty.LeaguePartyUI", "LeaguePartyUI",
                                     [] { Game->leaguePartyCom->openLeaguePartyUI(); });

}  // namespace

void LeaguePartyCom::showHall() {
  // A result left over would make `onEnter` end the new hall as soon as it opens.
  Game->leaguePartyDB->takeResult();  // of an earlier banquet
  std::make_shared<LeaguePartyUI>()->addToScene(UIZorder::UILayer);
}
