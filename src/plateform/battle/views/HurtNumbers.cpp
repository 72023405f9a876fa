/*
 * Shows the amounts of damage, healing and absorbed hurt as widgets that rise over one side of the
 * battle and then remove themselves. Each call first picks a place, then `take` gets a hidden
 * widget from a stock or copies a new one, and `popUp`, `flyIn` or a plain rise moves it.
 * `height_` and `last_` remember where the latest number stands, so the next one is stacked above
 * it. A hurt, unlike a heal, also goes through `react`, which moves the figures and may start the
 * finish.
 */
#include "plateform/battle/views/HurtNumbers.h"

#include <algorithm>
#include <cmath>

#include "GameClass.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/models/TurnReplay.h"
#include "plateform/battle/views/BattleActor.h"
#include "plateform/battle/views/BattleCircle.h"
#include "plateform/battle/views/BattleFigures.h"
#include "plateform/battle/views/BattleView.h"
#include "plateform/battle/views/FinishFlash.h"

namespace action = engine::action;
using engine::ActionPtr;
using engine::Vec2;
using engine::Widget;

namespace {

constexpr const char* kWords = "gameres/fonts/word/";

/// A little to the right and back.
ActionPtr quiver() {
  // Two steps of 0.05 seconds, so it lasts 0.1 seconds and ends at the x where it began.
  constexpr double kStep = 0.05;
  return action::sequence({action::moveBy(kStep, {10, 0}), action::moveBy(kStep, {-10, 0})});
}

// Call it only after `take` has set the text: the picture is placed at half the width of "txt",
// which depends on the digits.
void showWord(Widget& kind, const char* name, const std::string& picture) {
  auto& word = engine::get<engine::ImageView>(kind, name);
  word.loadTexture(kWords + picture);
  word.setPositionX(engine::get<engine::Text>(kind, "txt").getContentWidth() / 2);
}

}  // namespace

// The template and `numbersArea` are read through the side at once, so these must be in place
// before this object is built.
HurtNumbers::HurtNumbers(BattleSide& side) : side_(side) {
  constexpr int kReady = 50;
  for (int i = 0; i < kReady; ++i) {
    ready_.push_back(makeNumber());
    ready_.back()->setVisible(false);
  }
}

std::shared_ptr<Widget> HurtNumbers::makeNumber() const {
  const auto number =
      engine::copyOf(engine::get<Widget>(side_.view.getRoot(), "Panel_forclip/templates/temp_hp_txt"));
  // Hides the panels of all kinds, so that `take` has to show only the one it needs.
  number->setChildrenVisible(false);
  side_.numbersArea.addChild(number);
  return number;
}

Widget& HurtNumbers::take(const char* kind, const std::string& text, Vec2 place) {
  std::shared_ptr<Widget> number;
  if (ready_.empty()) {
    number = makeNumber();
  } else {
    // The stock gives up its pointer for good. From here the parent keeps the widget alive, and
    // `removeSelf` at the end of its movement lets it go; it never returns to `ready_`.
    number = std::move(ready_.back());
    ready_.pop_back();
  }
  number->setVisible(true);
  number->setPosition(place);
  number->setZOrder(++order_);
  // Held weakly, so it becomes empty once that number is gone, and `keepClear` then uses the
  // wished place again.
  last_ = number.get();
  height_ = place.y;
  auto& shown = engine::get<Widget>(*number, kind);
  shown.setVisible(true);
  engine::get<engine::Text>(shown, "txt").setString(text);
  return *number;
}

// --- what they tell ---

void HurtNumbers::hpEffect(const BattleDamage& damage, std::optional<Vec2> place) {
  // The place must be settled before `take`, which overwrites `last_` and `height_`.
  const Vec2 at = place ? keepClear(*place) : getRandomPos();
  if (damage.damage_type != DamageType::ADD_HP) return showHurt(damage, at);
  Widget& number = take("Panel_add", engine::formatText("+%d", damage.damage), at);
  if (side_.isMe()) {
    flyIn(number, {.seconds = 0.25, .startScale = 0.1F, .scale = 1.2F, .shrink = 0.3});
  } else {
    popUp(number);
  }
}

void HurtNumbers::showHurt(const BattleDamage& damage, Vec2 place) {
  const char* kind = damage.isCritical() ? "Panel_crit" : "Panel_hurt";
  Widget& number = take(kind, engine::formatText("-%d", damage.damage), place);
  if (damage.retraint == 1) showWord(engine::get<Widget>(number, kind), "img_retraint", "font_zd2.png");
  if (damage.retraint == 2) showWord(engine::get<Widget>(number, kind), "img_retraint", "font_zd1.png");
  constexpr float kAboveCrit = 32;
  const int result = damage.damage_res;
  // The panels for block and dodge are siblings of the amount's panel and start hidden, so the
  // result alone decides whether they show.
  auto& block = engine::get<Widget>(number, "Panel_block");
  block.setVisible(result == DamageResult::BLOCK || result == DamageResult::CRIT_BLOCK);
  if (damage.isCritical()) block.setPositionY(block.getPositionY() + kAboveCrit);
  engine::get<Widget>(number, "Panel_dodge").setVisible(result == DamageResult::DODGE);
  // The next number keeps clear of the words above this one.
  constexpr float kWord = 55;
  // A critical hit that is blocked adds both words: placed at 120, it leaves `height_` at 230, and
  // the next number goes to 290 if the area is that high.
  if (damage.isCritical()) height_ += kWord;
  if (block.isVisible() || result == DamageResult::DODGE) height_ += kWord;
  if (side_.isMe()) {
    number.setColor({255, 0, 0});
    flyIn(number, {.seconds = 0.3, .startScale = 0.5F, .scale = 1.2F, .shrink = 0.1});
  } else {
    popUp(number);
  }
  react();
}

void HurtNumbers::react() const {
  const BattleCom& battle = *Game->battleCom;
  BattleFigures& figures = side_.view.getFigures();
  if (!side_.isMe()) {
    figures.getEnemyCircle().enemyHurt();
  } else {
    flashEdges();
    if (BattleActor* leader = figures.getShowPlayer(SideEnum::ME)) leader->onHurt();
  }
  // The hit points are read at this moment, with each hurt number. Being at zero isn't enough: the
  // replay must also be decided before the finish starts.
  const bool isBeaten = Game->battleCom->getBattleDB().getCurHP(side_.side) <= 0;
  if (isBeaten && battle.getReplay() && battle.getReplay()->isDecided()) side_.view.getFinish().preFinish();
}

void HurtNumbers::flashEdges() const {
  constexpr double kAppear = 0.2;
  constexpr double kLeave = 0.15;
  for (const char* edge : {"pan_red/img_l", "pan_red/img_r"}) {
    auto& red = engine::get<Widget>(side_.view.getRoot(), edge);
    // A second hit within the 0.35 seconds starts the flash anew, where otherwise two fades would
    // work on the same opacity.
    red.stopAllActions();
    red.runSeq({action::fadeIn(kAppear), action::fadeOut(kLeave)});
  }
}

void HurtNumbers::showAbsorbed(std::int64_t amount, int kind) {
  constexpr float kRise = 200;
  // Takes a place and counts for the stacking like other numbers, but doesn't call `react`, as an
  // absorbed amount hurts nobody.
  Widget& number = take("Panel_absorb", std::to_string(amount), getRandomPos());
  showWord(engine::get<Widget>(number, "Panel_absorb"), "img",
           kind == BatDmgHurtType::PHYSIC ? "font_pxs_wl.png" : "font_pxs_fs.png");
  number.runSeq({action::moveBy(1, {0, kRise}), action::removeSelf()});
}

// --- how they move ---

void HurtNumbers::popUp(Widget& number) {
  constexpr double kAppear = 0.2;
  constexpr double kStay = 0.35;
  constexpr double kLeave = 0.3;
  // Starts unseen and a fifth too large, and is at full opacity and normal size after 0.2 seconds.
  // With the quiver, the stay and the leaving it lives for 0.95 seconds.
  number.setOpacity(0);
  number.setScale(1.2F);
  number.runSeq({action::together({action::fadeIn(kAppear), action::scaleTo(kAppear, 1)}), quiver(),
                 action::delay(kStay),
                 action::together({action::fadeOut(kLeave), action::moveBy(kLeave, {0, 30})}),
                 action::removeSelf()});
}

void HurtNumbers::flyIn(Widget& number, const Flight& flight) {
  constexpr float kBelow = 200;
  constexpr float kSpeed = 400;
  constexpr double kStay = 0.35;
  constexpr double kTint = 0.1;
  // The goal must be read before the number is put below the area, as the flight ends there.
  const Vec2 place = number.getPosition();
  // The time grows with the way, so numbers with the same `seconds` rise equally fast: with 0.3
  // seconds, a place at 200 is 400 units away and takes 0.3 seconds, one at 0 takes 0.15.
  const double rise = (place.y + kBelow) / kSpeed * flight.seconds;
  const auto settle = [&] {
    return action::together({action::tintTo(kTint, {}), action::scaleTo(flight.shrink, 1)});
  };
  number.setPositionY(-kBelow);
  number.setScale(flight.startScale);
  number.runSeq({action::together({action::moveTo(rise, place), action::scaleTo(flight.seconds, flight.scale),
                                   action::tintTo(flight.seconds, {200, 200, 200})}),
                 settle(), quiver(), action::delay(kStay), settle(), action::removeSelf()});
}

// --- where ---

float HurtNumbers::getNextHeight() const {
  constexpr float kStep = 60;
  // In an area 200 high the places are 60, 120, 180, and then 0, as 240 would lie above it.
  const float next = height_ + kStep;
  return next > side_.numbersArea.getContentHeight() ? 0 : next;
}

Vec2 HurtNumbers::keepClear(Vec2 place) const { return {place.x, last_ ? getNextHeight() : place.y}; }

// Moves `height_` on even if no number is taken afterwards, so two calls in a row give different
// heights unless the area is lower than one step.
Vec2 HurtNumbers::getRandomPos() {
  constexpr float kEdge = 100;
  height_ = getNextHeight();
  // In an area narrower than 200 the right end would fall below the left one; then both are 100
  // and x is fixed.
  const double right = std::max(kEdge, side_.numbersArea.getContentWidth() - kEdge);
  return {static_cast<float>(engine::randomSource().real(kEdge, right)), height_};
}

// Leaves `height_` alone and keeps no distance from the edges, unlike `getRandomPos`.
Vec2 HurtNumbers::getRandomPosInRect() const {
  const engine::Size area = side_.numbersArea.getContentSize();
  return {static_cast<float>(engine::randomSource().real(0, area.width)),
          static_cast<float>(engine::randomSource().real(0, area.height))};
}
