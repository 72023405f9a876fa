/*
 * Builds a card for each stage of a dungeon and lays the cards out around the chosen difficulty,
 * from which position, size, drawing order and figures are derived. show() rebuilds the fan and
 * places it at once, while slideTo() changes the difficulty and lets the cards travel. Figures are
 * added before the move and cleared after it, so a card keeps its monster on the way.
 */
#include "ui/dailyDungeon/DifficultyFan.h"

#include <algorithm>

#include "GameClass.h"
#include "config/DailyDungeonConfig.h"
#include "config/DungeonConfig.h"
#include "config/MonsterConfig.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Texts.h"
#include "ui/common/MonsterFigure.h"
#include "ui/dailyDungeon/DailyDungeonCom.h"
#include "ui/dungeon/StageGate.h"

namespace action = engine::action;
using engine::get;
using engine::Widget;

void DifficultyFan::show(int dungeon, int difficulty) {
  dungeon_ = dungeon;
  difficulty_ = difficulty;
  // A timer left from the last slide would still call showMonsters() on the new cards, and
  // slideTo() would refuse until it had run out.
  slide_.stop();
  place_.removeAllChildren();
  cards_.clear();
  for (const std::int64_t stage : DailyDungeonConfig.dup_id_list(dungeon)) {
    const auto card = engine::copyOf(model_);
    write(*card, {{"panName/txtName", MonsterConfig.name(DungeonConfig.monster_id(stage))}});
    place_.addChild(card);
    cards_.push_back(card);
  }
  showLocks();
  showMonsters(difficulty - 1, difficulty + 1);
  place(0);
}

void DifficultyFan::showLocks() {
  for (std::size_t i = 0; i < cards_.size(); ++i) {
    const StageGate gate = Game->ddCom->getGate(dungeon_, static_cast<int>(i) + 1);
    get<Widget>(*cards_[i], "lock").setVisible(!gate.isOpen());
    write(*cards_[i], {{"lock/txt", gate.reason}});
  }
}

bool DifficultyFan::slideTo(int difficulty, double seconds) {
  if (slide_.isRunning() || !has(difficulty)) return false;
  const int before = std::exchange(difficulty_, difficulty);
  // During the move the old and the new neighbours have figures: from 3 to 4 these are cards 2 to
  // 5, and `arrive` then narrows them to 3 to 5.
  showMonsters(std::min(before, difficulty) - 1, std::max(before, difficulty) + 1);
  place(seconds);
  const auto arrive = [this] { showMonsters(difficulty_ - 1, difficulty_ + 1); };
  slide_ = place_.doSthDelay({this, arrive}, seconds);
  return true;
}

// With difficulty 3 in front, card 5 lies at x = 150 + 2 * 220 = 590 and y = 2 * 150 = 300, and
// card 2 at x = -70 and y = 150, both at scale 0.65.
void DifficultyFan::place(double seconds) {
  constexpr engine::Vec2 kStep{220, 150};
  constexpr float kFront = 150;
  constexpr float kBehind = 0.65F;
  for (int i = 1; has(i); ++i) {
    Widget& card = *cards_[static_cast<std::size_t>(i) - 1];
    const int distance = std::abs(i - difficulty_);
    const engine::Vec2 target{kFront + kStep.x * static_cast<float>(i - difficulty_),
                              kStep.y * static_cast<float>(distance)};
    const float scale = distance == 0 ? 1 : kBehind;
    card.setZOrder(-distance);
    if (seconds > 0) {
      card.runAction(action::together({action::moveTo(seconds, target), action::scaleTo(seconds, scale)}));
    } else {
      card.setPosition(target);
      card.setScale(scale);
    }
  }
}

/// Only these cards have a figure, so that few are animated at a time.
void DifficultyFan::showMonsters(int from, int to) {
  constexpr float kScale = 0.5F;
  for (int i = 1; has(i); ++i) {
    auto& stand = get<Widget>(*cards_[static_cast<std::size_t>(i) - 1], "panAnim");
    const bool isShown = i >= from && i <= to;
    // Skips a card that is already as wanted, with a figure when shown or empty when not, so a
    // figure that stays isn't built anew.
    if (isShown != stand.getChildren().empty()) continue;
    stand.removeAllChildren();
    if (!isShown) continue;
    const std::int64_t monster = DungeonConfig.monster_id(DailyDungeonCom::getStage(dungeon_, i));
    showMonsterFigure(stand, monster, kScale);
  }
}
