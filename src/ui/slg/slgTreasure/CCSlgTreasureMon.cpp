/*
 * Shows the guardian of a treasure with the player's chances against him and the price for which
 * he lets go. `choose` leads to the battle setup, to paying or to giving up, and the first two
 * leave the dialog open. It closes by itself when a `treasure_find` message shows that the
 * treasure at hand is no longer this one. The player can also close it through `destroy`, which
 * asks him first.
 */
#include <string>
#include <vector>

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "config/MonsterConfig.h"
#include "config/QuestionsConfig.h"
#include "config/SystemParamConfig.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/protocol/Commands.h"
#include "types/DeployType.h"
#include "types/SlgType.h"
#include "ui/common/EventDialog.h"
#include "ui/common/ItemCell.h"
#include "ui/common/PowerGrade.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetEffects.h"
#include "ui/deploy/DeployCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/slg/SlgBaseCom.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::Value;
using engine::Widget;

namespace {

// The constructor uses this row unchecked, so `openTreasureMon` makes sure that it exists.
constexpr int kWords = 1;  // of all guardians, a row of `QuestionsConfig`

/// Who guards a treasure. He can be fought, paid or left alone, and stays until one of these is done.
class CCSlgTreasureMon : public EventDialog {
 public:
  explicit CCSlgTreasureMon(int stage);
  /// To go is to give the treasure up.
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  void showOdds();
  void choose(Choice choice) override;
  void pay();
  // Another stage in the event data counts as gone too. Without `wasFound_`, a guardian who is
  // only looked at would count as gone from the start and close at the first message.
  bool isGone() const { return wasFound_ && Game->slgCom->getTreasureEventData().question_id != stage_; }

  const int stage_;
  const bool wasFound_;  // and isn't only looked at
};

CCSlgTreasureMon::CCSlgTreasureMon(int stage)
    : EventDialog("CCSlgTreasureMon", Game->slgCom, "ui/slg/slgTreasure/CCSlgTreasureMon.csb"),
      stage_(stage),
      wasFound_(Game->slgCom->getTreasureEventData().question_id == stage) {
  const auto& words = *QuestionsConfig.find(kWords);
  // The stage leads to the monster, which gives name and figure; the words are the same for all.
  const std::int64_t monster = DungeonConfig.monster_id(stage);
  showScene({.ground = words.bg,
             .actors = {{.name = MonsterConfig.name(monster), .spine = MonsterConfig.spine_ani(monster)}},
             .title = words.name,
             .desc = words.desc,
             .words = words.dialogue,
             .answers = {words.dialogue1, words.dialogue2, words.dialogue3}});
  showOdds();
  // Also after a battle, in which he may have been beaten.
  redrawOn({{{Cmd::treasure_find}, [this] {
               // Goes straight to the base class: the own `destroy` would ask the player and then
               // give up a treasure that is already settled.
               if (isGone()) EventDialog::destroy();
             }}});
}

void CCSlgTreasureMon::showOdds() {
  // One grade picks both the words and their colour, so the two can't disagree.
  const PowerGrade grade =
      gradePower(Game->playerDB->getRoleFightPower(), DungeonConfig.commend_power(stage_));
  const char* odds = grade == PowerGrade::enough  ? "slg_treasure_tips10"
                     : grade == PowerGrade::close ? "slg_treasure_tips11"
                                                  : "slg_treasure_tips12";
  auto& label = get<engine::Text>(*root_, "panMain/labPower");
  label.setString(stringCfgCom.contentfmt(odds, DungeonConfig.commend_power(stage_)));
  setTextColor(label, colorOf(grade));
  // The same parameter as in `pay`; both must change together, or the price shown isn't the one
  // asked for.
  const std::vector<Triple> price = triplesOf(SystemParamConfig.value(176));
  Widget& cost = get<Widget>(*root_, "panMain/panPrice");
  cost.setVisible(!price.empty());
  // Has to come before `front`, which needs at least one entry.
  if (price.empty()) return;
  initTinyIconAndTips(get<engine::ImageView>(cost, "imgIcon"), price.front());
  write(cost, {{"labNum", common_util::unitConvert(price.front().amount)}});
}

// Neither fighting nor paying closes the dialog here; that is left to the handler of
// `treasure_find`. Any other choice goes through `destroy` and so asks first.
void CCSlgTreasureMon::choose(Choice choice) {
  if (choice == Left) {
    Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::SLG_TREASURE, .dup_id = stage_});
  } else if (choice == Right) {
    pay();
  } else {
    destroy();
  }
}

void CCSlgTreasureMon::pay() {
  // The request is sent only from the callback handed to the check, never directly.
  Game->checkEnoughAndTips(triplesOf(SystemParamConfig.value(176)),
                           {this, [] { Game->slgCom->reqTreasureMapEvent(Right); }});
}

void CCSlgTreasureMon::destroy(const engine::Callback& afterClose) {
  const auto giveUp = [this, afterClose] {
    Game->slgCom->reqTreasureMapOp(E_TREASURE_OPT::GIVE_UP);
    // The base version closes for good; calling the own one would ask again without end.
    EventDialog::destroy(afterClose);
  };
  Game->slgCom->ask(this,
                    {.text = [] { return stringCfgCom.content("slg_treasure_tips13"); }, .send = giveUp});
}

}  // namespace

static const ScreenEntry ccSlgTreasureMonEntry("ui.slg.slgTreasure.CCSlgTreasureMon", "CCSlgTreasureMon",
                                               [] { Game->slgCom->openTreasureMon(18001); });

// Checks the stage and the common words first, as the constructor relies on both. If either is
// missing, nothing opens.
void SlgBaseCom::openTreasureMon(int stage) {
  if (isOpenOrCovered("CCSlgTreasureMon")) return;
  if (DungeonConfig.find(stage) && QuestionsConfig.find(kWords)) {
    std::make_shared<CCSlgTreasureMon>(stage)->addToScene();
  }
}
