/*
 * Draws the balloon at the companion's mouth, with outlines for the safe and the bursting size.
 * BalloonDB supplies the sizes, and this class only animates towards them. show puts the current
 * state up at once, while grow and burst play what has just happened. A scheduled update moves the
 * balloon and its outlines along with the mouth.
 */
#include "ui/theme/BubbleStage.h"

#include "engine/anim/Skeleton.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/common/Actor.h"
#include "ui/theme/BalloonDB.h"

using engine::get;
using engine::Widget;

BubbleStage::BubbleStage(Widget& panel, const BalloonDB& balloons) : panel_(panel), balloons_(balloons) {
  constexpr float kCompanion = 0.42F;
  companion_ = Actor::create("102", {.ani = "idle", .scale = kCompanion});
  get<Widget>(panel, "panPomeli").addChild(companion_);
  balloon_ = Actor::create("balloon", {.ani = "idle"});
  get<Widget>(panel, "panBubble").addChild(balloon_);
  panel.scheduleUpdate({this, [this](double) { follow(); }});
  // Comes last because show uses both actors made above.
  show();
}

void BubbleStage::show() {
  Widget& place = get<Widget>(panel_, "panBubble");
  // A growth that is still running would go on changing the scale after it is set below.
  place.stopAllActions();
  place.setScale(balloons_.getScale());
  place.setVisible(balloons_.hasStarted() && !balloons_.getBalloon().isBlast);
  balloon_->changeTexture(std::to_string(balloons_.getBalloon().kind));
  balloon_->changeAnimation("idle", true);
  companion_->changeAnimation("idle", true);
  follow();
}

void BubbleStage::grow() {
  using namespace engine::action;
  constexpr double kBreath = 0.6;
  constexpr double kPuff = 0.5;
  Widget& place = get<Widget>(panel_, "panBubble");
  // BalloonDB must already hold the new fullness, or there is nothing to grow to. The start is the
  // size on the screen, so a growth that is cut short continues from where it was: from 0.4 to 0.6
  // the first puff ends at 0.5. The whole takes 0.6 + 0.5 + 0.6 + 0.5 = 2.2 seconds.
  const float size = balloons_.getScale();
  const float half = (place.getScaleX() + size) / 2;
  place.stopAllActions();
  place.runAction(sequence({delay(kBreath), scaleTo(kPuff, half), delay(kBreath), scaleTo(kPuff, size)}));
  companion_->playSeq({"attack2", "attack2", "idle"}, {}, true);
  balloon_->playSeq({"blow", "blow", "idle"}, {}, true);
}

void BubbleStage::burst() {
  companion_->playSeq({"hurt", "idle"}, {}, true);
  // Unlike the companion, the balloon isn't sent back to idle. The next show hides it if it is
  // marked as burst.
  balloon_->changeAnimation("burst");
}

/// The balloon stays at her mouth.
void BubbleStage::follow() {
  engine::Skeleton* const figure = companion_->getSkeleton();
  // Without a skeleton there is no mouth to follow, and the outlines aren't refreshed either.
  if (!figure) return;
  constexpr float kLips = 20;  // her face stays free
  // The bone's position is in the skeleton's own space, so it goes through world space into that
  // of the panel, where both places are set.
  const engine::Vec2 mouth = panel_.convertToNode(figure->convertToWorld(figure->getBonePosition("zuiba")));
  for (const char* place : {"panBubble", "panWarn"}) {
    get<Widget>(panel_, place).setPosition({mouth.x + kLips, mouth.y});
  }
  showLines();
}

/// The green one until it is passed, then the red one.
void BubbleStage::showLines() {
  Widget& lines = get<Widget>(panel_, "panWarn");
  lines.setVisible(balloons_.hasStarted());
  // Returns before the scales are asked for, since without a balloon there is no kind to look up.
  if (!balloons_.hasStarted()) return;
  // Compares the size on the screen, not the fullness, so the outlines change during a growth, at
  // the moment the drawn balloon passes the safe one. An equal size still counts as safe.
  const bool isSafe = get<Widget>(panel_, "panBubble").getScaleX() <= balloons_.getSafeScale();
  Widget& safe = get<Widget>(lines, "img1");
  Widget& last = get<Widget>(lines, "img2");
  safe.setScale(balloons_.getSafeScale());
  last.setScale(balloons_.getBlastScale());
  safe.setVisible(isSafe);
  last.setVisible(!isSafe);
}
