/*
 * Shows the event that the player has met, takes his choice and tells him what came of it.
 * `openTravelEventUI` finds the event in the tables, and the constructor draws it; a choice then
 * runs through `choose`, `send` and `onAnswer`. `destroy` settles what is left: it declines an
 * open offer and counts the event against the companion's stay. `isAnswered_` links these steps,
 * as it tells `destroy` whether a choice is already on its way.
 */
#include <memory>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/TravelConfig.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/core/Log.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Texts.h"
#include "types/DeployType.h"
#include "ui/common/Actor.h"
#include "ui/common/EventDialog.h"
#include "ui/common/ScreenEntry.h"
#include "ui/deploy/DeployCom.h"
#include "ui/travel/TravelCom.h"
#include "ui/travel/TravelDB.h"
#include "ui/travel/TravelMeeting.h"
#include "ui/wards/WardsCom.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

/// What has happened where the player stands on the travel board.
class TravelEventUI : public EventDialog {
 public:
  TravelEventUI(const TravelMeeting& meeting, TravelEvent event);

 private:
  EventScene makeScene() const;
  void showPlace();
  void choose(Choice choice) override;
  void send(Choice choice);
  void onAnswer(Choice choice, const Value& reply);
  void destroy(const engine::Callback& afterClose) override;

  bool isQuestion() const { return event_.type == E_TRAVEL_EVENT_TYPE::EXAM; }

  // What has happened on this visit, while `event_` holds what the tables say of it.
  TravelMeeting meeting_;
  TravelEvent event_;
  // Set as soon as a choice is sent or a fight has ended, and taken back when the server refuses.
  bool isAnswered_ = false;
};

TravelEventUI::TravelEventUI(const TravelMeeting& meeting, TravelEvent event)
    : EventDialog("TravelEventUI", Game->travelCom, "ui/travel/travelEventUI.csb"),
      meeting_(meeting),
      event_(std::move(event)) {
  showScene(makeScene());
  showPlace();
  showGains(meeting_.award);
  for (const auto& [companion, isKnown] : meeting_.recruits) {
    Game->wardsCom->openRecruitSucceedUI(companion, {.is_show_chip = isKnown});
  }

  const auto leave = [this](const Value&) {
    // Without this, `destroy` would take the event for an open offer and decline it after the
    // fight.
    isAnswered_ = true;  // by a fight
    // Put off, so that the dialog and its listener aren't taken down while the event is still
    // being delivered to them.
    doSthDelay({this, [this] { destroy({}); }}, 0);
  };
  engine::events().listen("close_travelEventUI", {this, leave}, *this);
}

EventScene TravelEventUI::makeScene() const {
  const bool hasNpc = meeting_.npc != 0;
  const std::string npc = hasNpc ? BaseAttendantConfig.name(meeting_.npc) : event_.npc_name;
  // The description serves as a format only when there is a companion whose name can be filled in.
  EventScene scene{.ground = event_.bg,
                   .title = event_.name,
                   .desc = hasNpc ? engine::formatText(event_.desc, npc) : event_.desc,
                   .words = event_.dialogue};
  // A negative `npc_path` asks for the companion of this meeting: with -1 and companion 2102 the
  // model is `battle/model/2102/skeleton`. A positive one is used as it is, and 0 leaves the scene
  // without a figure.
  const std::int64_t figure = event_.npc_path < 0 ? meeting_.npc : event_.npc_path;
  if (figure != 0) {
    scene.actors = {{.name = npc, .spine = engine::formatText("battle/model/%d/skeleton", figure)}};
  }
  using namespace E_TRAVEL_EVENT_TYPE;
  if (isQuestion()) scene.answers = {event_.dialogue1, event_.dialogue2};
  if (event_.type == GAIN_BOX || event_.type == BUY_STUFF) {
    scene.offer = {.yes = stringCfgCom.content("travel_tips_2")};
    // Just the first cost is shown as the price, though `choose` checks the whole list.
    if (!event_.cost.empty()) scene.offer->price = event_.cost.front();
  }
  if (event_.type == BATTLE) scene.offer = {.yes = stringCfgCom.content("travel_tips_1")};
  return scene;
}

/// Petals fall on those whom the die has led to a place with a name. Who wanted to come there sees it
/// glitter.
void TravelEventUI::showPlace() {
  TravelDB& board = *Game->travelDB;
  const std::string air = board.getAppoint() ? "liz" : "taohua";
  // Reset before the early return below; otherwise the mark would outlive a place that shows
  // nothing and colour the next walk by die.
  board.setAppoint(false);
  const TravelConfigRow* const place = board.getGridData(board.getCurGrid());
  if (!place || place->is_appoint != 0) return;
  Widget& panel = get<Widget>(*root_, "panMain/panPlace");
  panel.setVisible(true);
  write(panel, {{"panName/txt", place->name}});
  get<Widget>(panel, air)
      .addChild(std::make_shared<Actor>("particles/" + air + ".plist",
                                        ActorParams{.animType = ActorType::particle}));
}

void TravelEventUI::choose(Choice choice) {
  // Nothing is sent here for a fight. The choice goes out through `TravelCom::reqToFight`, and the
  // dialog stays until it hears the closing event.
  if (event_.type == E_TRAVEL_EVENT_TYPE::BATTLE && choice == Right) {
    return Game->deployCom->openDeployUI(
        {.battle_type = E_BATTLE_TYPE::TRAVEL, .dup_id = event_.scene, .monster_id = event_.monster});
  }
  // Answering a question and declining cost nothing, so they skip the check of the price.
  if (isQuestion() || choice == Left) return send(choice);
  Game->checkEnoughAndTips(event_.cost, {this, [this, choice] { send(choice); }});
}

void TravelEventUI::send(Choice choice) {
  // Set before the reply is there, so that closing the dialog meanwhile doesn't send a refusal on
  // top of the choice.
  isAnswered_ = true;
  Game->travelCom->reqToSelectChoice(choice,
                                     {this, [this, choice](const Value& reply) { onAnswer(choice, reply); }});
}

/// Refused, it says nothing about the answer: the event waits on the board.
void TravelEventUI::onAnswer(Choice choice, const Value& reply) {
  if (isRefused(reply)) {
    // The event is open again: an offer can still be declined on closing, and a question doesn't
    // use up one of the companion's events.
    isAnswered_ = false;
    return endChoice();
  }
  // 0 means success, and a reply without `ret` counts as failure.
  const bool isRight = reply["ret"].toInt(1) == 0;
  if (isQuestion()) {
    say(stringCfgCom.content(isRight ? "travel_tips_3" : "travel_tips_4"));
  } else {
    say(isRight ? event_.dialogue2 : event_.dialogue1);
  }
  endChoice();
  showGains(gainsOf(reply["award"]));
  // A declined offer leaves nothing to look at. After a question the dialog stays, so that he can
  // read whether he was right.
  if (!isQuestion() && choice == Left) destroy({});
}

/// Who turns away declines; a question just waits for him.
void TravelEventUI::destroy(const engine::Callback& afterClose) {
  // A second call must not get past this, or the companion would lose two events for one.
  if (isDirty()) return;
  TravelDB& board = *Game->travelDB;
  if (isChoosing() && !isQuestion() && !isAnswered_) Game->travelCom->reqToSelectChoice(Left);
  const bool isFree =
      meeting_.type == E_TRAVEL_EVENT_TYPE::DOUBLE || meeting_.type == E_TRAVEL_EVENT_TYPE::SINGLE;
  // A question left unanswered comes up again, so it isn't counted yet.
  const bool isOver = !isQuestion() || isAnswered_;
  // With 1 event left, the count falls to 0 and the companion leaves. Events of type `DOUBLE` and
  // `SINGLE` don't count.
  if (board.getInvitedPlayerData().player_id != 0 && isOver && !isFree) {
    board.subInvitedTravelTimes();
    if (board.getInvitedTravelTimes() <= 0) board.clearInvitedPlayerData();
  }
  board.setTraveling(false);
  EventDialog::destroy(afterClose);
  // Comes last because `isTraveling` looks at both the flag and the open dialog; listeners that
  // ask it should find the journey over.
  Game->notify("ON_TRAVEL_BOX_CAN_GET");
}

}  // namespace

/// A question, since the server knows of no offer that could be declined.
static const ScreenEntry travelEventUIEntry("ui.travel.TravelEventUI", "TravelEventUI", [] {
  Game->travelCom->openTravelEventUI({.type = E_TRAVEL_EVENT_TYPE::EXAM, .event = 1101, .npc = 2102});
});

void TravelCom::openTravelEventUI(const TravelMeeting& meeting) {
  TravelEvent event = TravelDB::getEventData(meeting.event, meeting.type);
  // An id of 0 means that neither table has the event; it is logged and no dialog opens.
  if (event.id == 0) {
    engine::printError("There is no travel event %d of type %d", meeting.event, meeting.type);
    return;
  }
  std::make_shared<TravelEventUI>(meeting, std::move(event))->addToScene();
}
