#include <algorithm>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/LeagueCpQuestionConfig.h"
#include "data/StringCfgCom.h"
#include "data/TapRequest.h"
#include "data/Whereabouts.h"
#include "engine/core/Format.h"
#include "ui/common/EventDialog.h"
#include "ui/common/ScreenEntry.h"
#include "ui/league/LeagueCom.h"
#include "ui/league/LeagueDB.h"

using engine::Value;

namespace {

/// The first digit of an event's id.
enum EventType { Help = 1, Question = 2, Riddle = 3, Offer = 4 };
constexpr int kPerType = 100'000;

EventActor actorOf(std::int64_t companion) {
  if (companion == 0) return {};
  return {.name = BaseAttendantConfig.name(companion), .spine = BaseAttendantConfig.spine_ani(companion)};
}

/// Something that happens while two members sit together, and saves them time when the player deals with it
/// well. The other one has a word to say about that once the window has closed.
class LeagueRestEventUI : public EventDialog {
 public:
  explicit LeagueRestEventUI(const LeagueCpQuestionConfigRow& event)
      : EventDialog("LeagueRestEventUI", Game->leagueCom, "ui/league/leagueRestEventUI.csb"),
        event_(event),
        type_(static_cast<int>(event.id / kPerType)) {
    EventScene scene{
        .ground = event.bg, .actors = {actorOf(event.npc1)}, .title = event.name, .desc = event.desc};
    if (type_ == Riddle) {
      scene.actors = {actorOf(event.npc1), actorOf(event.npc2), actorOf(event.npc3)};
      scene.desc = event.dialogue;
    } else if (type_ == Question) {
      scene.words = event.dialogue;
    }
    if (type_ == Question || type_ == Riddle)
      scene.answers = {event.dialogue1, event.dialogue2, event.dialogue3};
    if (type_ == Offer)
      scene.offer = EventScene::Offer{.price = event.cost.empty() ? Triple{} : event.cost.front()};
    showScene(scene);
  }

  void showResult(const Value& reply) {
    outcome_ = reply["res"].toInt<int>();
    endChoice();
    say("");
    if (type_ == Riddle) {
      const std::int64_t people[] = {event_.npc1, event_.npc2, event_.npc3};
      showActors({actorOf(people[std::clamp<std::int64_t>(event_.corret, 1, 3) - 1])});
    }
    const bool isGood = type_ == Help || outcome_ == 0;
    describe(Game->leagueDB->isMyInLeagueCp()
                 ? engine::formatText(isGood ? event_.result_tips1 : event_.result_tips2,
                                      reply["reduce_time"].toInt())
                 : stringCfgCom.content("leagua_cp_tips8"));
    showGains(reply["award"]);
  }

  void destroy(const engine::Callback& afterClose = {}) override {
    const bool isOver = !isDirty() && outcome_;
    EventDialog::destroy(afterClose);
    if (isOver) Game->notify(1127054, Value::record({{"res", *outcome_}, {"eventId", event_.id}}));
  }

 private:
  /// The left offer costs nothing.
  void choose(Choice choice) override {
    const int answer = type_ == Offer ? choice - Left : static_cast<int>(choice);
    const auto show = [this](const Value& reply) {
      if (!isRefused(reply)) showResult(reply);
    };
    const auto send = [this, answer, show] { Game->leagueCom->reqLeagueCpEventOper(answer, {this, show}); };
    if (type_ == Offer && choice == Right) {
      Game->checkEnoughAndTips(event_.cost, {this, send});
    } else {
      send();
    }
  }

  const LeagueCpQuestionConfigRow& event_;
  int type_;
  std::optional<int> outcome_;  // 0 is good
};

/// What needs no answer shows its outcome at once.
void open(int id, const Value& reply = {}) {
  const auto* const event = LeagueCpQuestionConfig.find(id);
  if (!event) return;
  const auto screen = std::make_shared<LeagueRestEventUI>(*event);
  if (!reply.isNothing()) screen->showResult(reply);
  screen->addToScene();
}

const ScreenEntry leagueRestEventUIEntry("ui.league.LeagueRestEventUI", "LeagueRestEventUI",
                                         [] { open(300106); });

}  // namespace

void LeagueCom::clickCpEvent() {
  const int id = Game->leagueDB->getNewCpEventId();
  if (id / kPerType != Help) return open(id);
  const auto show = [id, from = TapRequest::askedFrom()](const Value& reply) {
    if (from->isStillThere()) open(id, reply);
  };
  reqLeagueCpEventOper(static_cast<int>(LeagueCpQuestionConfig.corret(id)), accepted(show));
}
