/*
 * Puts a question with three answers to the player, sends his choice to the server and shows
 * whether it was right and what he gains. A click runs through `choose`, `send` and `showResult`;
 * closing the dialog runs through `destroy`, which sends a wrong answer if none has been chosen.
 * Two flags steer this: `isAnswered_` allows leaving without being asked, `isSent_` makes a
 * repeated click inquire first.
 */
#include <algorithm>
#include <array>
#include <utility>

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/QuestionsConfig.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/core/Log.h"
#include "types/SlgType.h"
#include "ui/common/EventDialog.h"
#include "ui/common/ScreenEntry.h"
#include "ui/slg/SlgBaseCom.h"

using engine::Value;

namespace {

/// A question that the player has dug up. He can't leave without an answer: to go is a wrong one.
class CCSlgTreasureEvent : public EventDialog {
 public:
  // The row is kept by reference, so it must outlive the dialog.
  CCSlgTreasureEvent(int kind, const QuestionsConfigRow& question)
      : EventDialog("CCSlgTreasureEvent", Game->slgCom, "ui/slg/slgTreasure/CCSlgTreasureEvent.csb"),
        isGroup_(kind == TREASURE_EVENT_TYPE::CHOICE_QUES3),
        question_(question) {
    EventScene scene{.ground = question.bg,
                     .actors = {actorOf(question.npc1)},
                     .title = question.name,
                     .desc = isGroup_ ? "" : question.desc,
                     .words = question.dialogue,
                     .answers = {question.dialogue1, question.dialogue2, question.dialogue3}};
    // The three-person kind replaces the single actor set above, and its description has been left
    // blank.
    if (isGroup_) scene.actors = {actorOf(question.npc1), actorOf(question.npc2), actorOf(question.npc3)};
    showScene(scene);
  }

  // Runs twice when the player gives up: the first call only asks, and `giveUp` then sets
  // `isAnswered_` and calls again, which closes. Without the flag the second call would ask once
  // more. `afterClose` is copied, as the answer comes after this call has ended.
  void destroy(const engine::Callback& afterClose = {}) override {
    if (isAnswered_) return EventDialog::destroy(afterClose);
    const auto giveUp = [this, afterClose] {
      // Toasts tell what comes of it, as nobody waits for the answer here any more.
      Game->slgCom->reqTreasureMapEvent(getWrongAnswer(), {this, [](const Value&) {}});
      isAnswered_ = true;
      destroy(afterClose);
    };
    Game->slgCom->ask(this,
                      {.text = [] { return stringCfgCom.content("slg_treasure_tips15"); }, .send = giveUp});
  }

 private:
  static EventActor actorOf(std::int64_t companion) {
    if (companion == 0) return {};
    return {.name = BaseAttendantConfig.name(companion), .spine = BaseAttendantConfig.spine_ani(companion)};
  }
  // Gives the answer before the right one, going round: 1 becomes 3, 2 becomes 1 and 3 becomes 2.
  int getWrongAnswer() const { return static_cast<int>((question_.corret + 1) % 3 + 1); }

  /// Who answers again has lost his first answer on the way, or what came of it.
  void choose(Choice choice) override {
    // Set before any reply, so that a lost connection can't hold him here.
    isAnswered_ = true;
    // `exchange` returns the old value: the first click sends at once, a later one first asks the
    // server with event 0 whether the question is still open.
    if (!std::exchange(isSent_, true)) return send(choice);
    const auto goOn = [this, choice](const Value& found) {
      if (!isChoosing() || isRefused(found)) return;
      // An `event_id` of 0 means that nothing is left to answer. `destroy` then closes without a
      // question, as `isAnswered_` is already true.
      found["event_id"].toInt() == 0 ? destroy() : send(choice);
    };
    Game->slgCom->reqTreasureMapEvent(0, {this, goOn});
  }

  void send(Choice choice) {
    const auto show = [this, choice](const Value& reply) {
      // A refusal clears the flag, so the next click sends directly instead of inquiring.
      isSent_ = !isRefused(reply);
      if (isSent_) showResult(choice == question_.corret, reply["awards"]);
    };
    Game->slgCom->reqTreasureMapEvent(choice, {this, show});
  }

  /// Of three, the one who was right stays.
  void showResult(bool isRight, const Value& awards) {
    endChoice();
    say({});
    if (isGroup_) {
      const std::array people{question_.npc1, question_.npc2, question_.npc3};
      // `corret` counts from 1 and the array from 0, so 3 picks the last person. A value outside 1
      // to 3 is clamped and can't reach beyond the array.
      showActors(
          {actorOf(people[static_cast<std::size_t>(std::clamp<std::int64_t>(question_.corret, 1, 3) - 1)])});
    }
    describe(isRight ? question_.result_tips1 : question_.result_tips2);
    showGains(awards);
  }

  const bool isGroup_;
  const QuestionsConfigRow& question_;
  bool isAnswered_ = false;  // then he may leave
  bool isSent_ = false;
};

}  // namespace

static const ScreenEntry ccSlgTreasureEventEntry("ui.slg.slgTreasure.CCSlgTreasureEvent",
                                                 "CCSlgTreasureEvent", [] {
                                                   Game->slgCom->openTreasureEventUI(
                                                       TREASURE_EVENT_TYPE::CHOICE_QUES3, 300101);
                                                 });

// Does nothing while the dialog is open or covered, so a repeated call can't stack a second one.
// An unknown question is only logged.
void SlgBaseCom::openTreasureEventUI(int kind, int question) {
  if (isOpenOrCovered("CCSlgTreasureEvent")) return;
  if (const auto* const row = QuestionsConfig.find(question)) {
    std::make_shared<CCSlgTreasureEvent>(kind, *row)->addToScene();
  } else {
    engine::printError("there is no question %d", question);
  }
}
