/*
 * Shows a visitor as a dialog and carries the player's choice to the server. The constructor turns
 * the config row into a scene; `choose` sends the answer through `InteractionCom`, and `onAnswer`
 * lets the visitor speak and shows what he gave. For `SWEEP_FLOOR` the reward goes by way of
 * `InteractionDB` instead, and `destroy` shows it.
 */
#include "GameClass.h"
#include "config/InteractionEventConfig.h"
#include "ui/common/EventDialog.h"
#include "ui/common/ScreenEntry.h"
#include "ui/interaction/InteractionCom.h"
#include "ui/interaction/InteractionDB.h"

using engine::Value;

namespace {

enum E_INTERACTION_EVENT_TYPE { SWEEP_FLOOR = 1, COST = 2, EXAM = 99 };

/// A visitor, who wants to sweep the yard, to sell something or to be asked a question.
class InteractionEventUI : public EventDialog {
 public:
  explicit InteractionEventUI(const InteractionEventConfigRow& event)
      : EventDialog("InteractionEventUI", Game->interactionCom, "ui/interaction/interactionEventUI.csb"),
        event_(event) {
    const bool isExam = event.type == EXAM;
    EventScene scene{
        .ground = event.bg,
        .actors = {{.name = event.npc_name, .picture = InteractionEventConfig.npc_path(event.id)}},
        .title = event.name,
        .desc = event.desc,
        .words = event.dialogue};
    if (isExam) {
      scene.answers = {event.dialogue1, event.dialogue2};
    } else {
      scene.offer = EventScene::Offer{};
      if (event.type == COST && !event.cost.empty()) scene.offer->price = event.cost.front();
    }
    showScene(scene);
  }

  void destroy(const engine::Callback& afterClose = {}) override {
    EventDialog::destroy(afterClose);
    // Does nothing unless `onAnswer` has laid a reward down, for without one there is no tip.
    Game->interactionDB->showCurRewardTips();
  }

 private:
  /// A new day brings another visitor, whom this answer isn't for.
  void choose(Choice choice) override {
    if (Game->interactionDB->getCurEventId() != event_.id) return destroy();
    const auto send = [this, choice] {
      Game->interactionCom->reqToSelectChoice(
          choice, {this, [this, choice](const Value& reply) { onAnswer(choice, gainsOf(reply["award"])); }});
    };
    // Only the right answer to a `COST` event has a price, so only this one passes the check
    // first; a refusal is sent at once.
    if (event_.type == COST && choice == Right) {
      Game->checkEnoughAndTips(event_.cost, {this, send});
    } else {
      send();
    }
  }

  void onAnswer(Choice choice, const std::vector<Triple>& award) {
    endChoice();
    say(choice == Left ? event_.dialogue1 : event_.dialogue2);
    if (choice == Right) Game->notify("INTERACTION_EVENT", event_.type);
    if (choice == Right && event_.type == SWEEP_FLOOR) {
      // Must come before `destroy`, which reads it. Only the first award is kept.
      if (!award.empty()) Game->interactionDB->setCurReward(award.front());
      return destroy();
    }
    showGains(award);
  }

  const InteractionEventConfigRow& event_;
};

}  // namespace

static const ScreenEntry interactionEventUIEntry("ui.interaction.InteractionEventUI", "InteractionEventUI",
                                                 [] { Game->interactionCom->openInteractionEventUI(2001); });

void InteractionCom::openInteractionEventUI(int event) {
  // 0 stands for the visitor who waits; an event without a row opens nothing.
  const auto* const row =
      InteractionEventConfig.find(event == 0 ? Game->interactionDB->getCurEventId() : event);
  if (row) std::make_shared<InteractionEventUI>(*row)->addToScene();
}
