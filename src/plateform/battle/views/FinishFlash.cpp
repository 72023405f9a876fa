/*
 * Plays the end of a fight on one node: the battle slows down, the flash runs its fades, the loser
 * falls in the middle of them, and the original speed returns just before the node removes itself.
 */
#include "plateform/battle/views/FinishFlash.h"

#include "GameClass.h"
#include "engine/anim/Skeleton.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Widget.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/views/BattleActor.h"
#include "plateform/battle/views/BattleFigures.h"
#include "plateform/battle/views/BattleMenu.h"
#include "plateform/battle/views/BattleView.h"
#include "ui/common/uiext.h"

namespace action = engine::action;

void FinishFlash::preFinish() {
  // Multiplied by the slow speed, so that a beat lasts 0.034 real seconds. The loser falls after
  // 40 beats, about 1.4 seconds, and the whole takes 63, about 2.1.
  constexpr double kBeat = 0.034 * BattleSpeed::SpeedSlow;
  constexpr float kSlowFall = 0.2F;
  constexpr int kTop = 999;
  // The flag is set even when the game is already finished, so later calls do nothing either way.
  if (std::exchange(hasBegun_, true) || Game->battleCom->getIsGameFinish()) return;
  view_.getMenu().setSpeed(BattleSpeed::SpeedSlow);
  const SideEnum::Type loser =
      Game->battleCom->getBattleDB().getReport().isWon ? SideEnum::ENEMY : SideEnum::ME;
  BattleActor* const leader = view_.getFigures().getShowPlayer(loser);
  if (loser == SideEnum::ME && leader && leader->getSkeleton())
    leader->getSkeleton()->setTimeScale(kSlowFall);

  const auto flash = createCsbNode("ui/battle/battle_finish.csb", view_.getContentSize());
  Game->getNowScenceObj()->addChild(flash, kTop);
  const auto fade = [](int beats, int opacity) { return action::fadeTo(beats * kBeat, opacity); };
  flash->runSeq({fade(5, 0), fade(4, 127), fade(3, 0), fade(3, 255), fade(2, 127), fade(23, 63),
                 action::call({this, [this, loser] { view_.getFigures().onDie(loser); }}), fade(23, 0),
                 action::call({this, [this] { view_.getMenu().setSpeed(BattleSpeed::SpeedOri); }}),
                 action::removeSelf()});
}
