/*
 * Plays the fishing scene on a panel: the boat, the companion on it, the float, the catch and the
 * thread between them. Each public step picks the animations, and most also set a thread state
 * through setThread(). Every frame follow() adds to the time spent in that state, keeps the figure
 * on the boat and has showThread() place float, catch and thread anew. Where the thread ends
 * depends on the state and its time alone, apart from the tip of the rod, so nothing has to be
 * undone between steps.
 */
#include "ui/theme/Pomeli.h"

#include <algorithm>
#include <string>

#include "config/FishingAwardConfig.h"
#include "engine/anim/Skeleton.h"
#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "ui/common/Actor.h"
#include "ui/theme/FishingLine.h"

using engine::get;
using engine::Vec2;
using engine::Widget;

namespace {

// Of a cast, in seconds: the rod whips, then the float flies.
constexpr double kWhip = 0.48;
// Together with kWhip this makes 0.93 seconds from the start of a cast until the float lies.
constexpr double kFlight = 0.45;

/// Where something is that is thrown in an arc, after a share of its way.
Vec2 fly(Vec2 from, Vec2 to, double share) {
  // The height of the arc at its middle. The factor 4 makes 4 * p * (1 - p) reach 1 there: a share
  // of 0.5 adds 90, a share of 0.25 adds 67.5, and both ends add nothing. A share beyond 1 is
  // clamped, so the thing stays at its goal.
  constexpr float kArc = 90;
  const auto passed = static_cast<float>(std::clamp(share, 0.0, 1.0));
  return from + (to - from) * passed + Vec2{0, 4 * passed * (1 - passed) * kArc};
}

}  // namespace

// The place of the float is read before anything moves it, for showThread() shifts "panFloat"
// later and water_ must keep the original spot. idle1() comes last because it runs follow(), which
// uses the actors and the line.
Pomeli::Pomeli(Widget& panel) : panel_(panel), water_(get<Widget>(panel, "panFloat").getPosition()) {
  const auto add = [&panel](const char* place, const char* effect, const Actor::Params& params) {
    auto actor = Actor::create(effect, params);
    get<Widget>(panel, place).addChild(actor);
    return actor;
  };
  constexpr float kCompanion = 0.38F;
  boat_ = add("panBoat", "fishing_boat", {.ani = "animation"});
  figure_ = add("panPomeli", "fishing_pomeli", {.ani = "rest", .scale = kCompanion});
  add("panSide", "fishing_side", {.ani = "animation"});
  float_ = add("panFloat", "fishing_float", {.ani = "idle"});
  fish_ = add("panCatch", "fishing_fish", {.ani = "animation"});
  line_ = std::make_shared<FishingLine>();
  panel.addChild(line_, get<Widget>(panel, "panFloat").getZOrder());
  panel.scheduleUpdate({this, [this](double dt) { follow(dt); }});
  idle1();
}

void Pomeli::setBait(int bait) { float_->changeTexture(std::to_string(bait)); }

void Pomeli::idle1() {
  figure_->changeAnimation("rest", true);
  setThread(Thread::none);
}

void Pomeli::castingAndIdle() {
  figure_->playSeq({"throw", "angle"}, {}, true);
  setThread(Thread::flying);
}

void Pomeli::fishingIdle() {
  figure_->changeAnimation("bite", true);
  float_->changeAnimation("bite", true);
  setThread(Thread::tight);
}

// The thread keeps its state here, so it stays tight if fishingIdle() went before.
void Pomeli::putUpAndIdle() {
  figure_->playSeq({"pull", "bite"}, {}, true);
  float_->playSeq({"fall", "bite"}, {}, true);
}

// Type 1 is shown by the fish actor with its own texture, anything else by a still picture; one of
// the two is hidden each time.
void Pomeli::getAndPutUp(int fish) {
  const bool isFish = FishingAwardConfig.type(fish) == 1;
  fish_->setVisible(isFish);
  fish_->changeTexture(std::to_string(fish));
  auto& find = get<engine::ImageView>(panel_, "panCatch/imgFind");
  find.setVisible(!isFish);
  if (!isFish) find.loadTexture(engine::formatText("gameres/theme/find-%d.png", fish));
  figure_->playSeq({"land", "show"}, {}, true);
  float_->changeAnimation("gone");
  setThread(Thread::lifted);
}

void Pomeli::breakLine() {
  figure_->playSeq({"slip", "sigh"}, {}, true);
  float_->changeAnimation("gone");
  setThread(Thread::torn);
}

void Pomeli::setThread(Thread thread) {
  thread_ = thread;
  since_ = 0;
  // Puts everything in its place at once instead of in the next frame.
  follow(0);
}

Vec2 Pomeli::placeOnPanel(Actor& actor, const char* bone) const {
  engine::Skeleton* const skeleton = actor.getSkeleton();
  return skeleton ? panel_.convertToNode(skeleton->convertToWorld(skeleton->getBonePosition(bone))) : Vec2();
}

void Pomeli::follow(double dt) {
  since_ += dt;
  // The float lands here without a call from outside. The time runs on, which does no harm, as
  // getEnd() reads it for flying and lifted threads alone.
  if (thread_ == Thread::flying && since_ > kWhip + kFlight) {
    thread_ = Thread::lying;
    float_->playSeq({"fall", "idle"}, {}, true);
  }
  Widget& place = get<Widget>(panel_, "panPomeli");
  // Moves her by the gap between the two bones. If the boat's is at (100, 50) and hers at (97,
  // 52), she moves by (3, -2). This has to come before showThread(), which starts from the tip of
  // her rod.
  place.setPosition(place.getPosition() + placeOnPanel(*boat_, "pomeliPos") -
                    placeOnPanel(*figure_, "pomeliPos"));
  showThread();
}

/// From her rod to the float, or to what she has caught.
void Pomeli::showThread() {
  constexpr float kFloat = 38;  // its height
  constexpr float kSlack = 26;
  const Vec2 tip = placeOnPanel(*figure_, "line");
  const Vec2 end = getEnd(tip);
  const bool isLifted = thread_ == Thread::lifted;
  Widget& floating = get<Widget>(panel_, "panFloat");
  // Must come before span(), which measures the float's bone where the float now is. A lifted
  // thread leaves the float on the water and carries the catch.
  floating.setPosition(isLifted ? water_ : end);
  floating.setVisible(thread_ != Thread::none);
  Widget& caught = get<Widget>(panel_, "panCatch");
  caught.setPosition(end);
  caught.setVisible(isLifted);
  line_->setVisible(thread_ != Thread::none && thread_ != Thread::torn);
  line_->span(tip, isLifted ? end : placeOnPanel(*float_, "float") + Vec2{0, kFloat},
              thread_ == Thread::lying ? kSlack : 0);
}

Vec2 Pomeli::getEnd(Vec2 tip) const {
  constexpr double kLift = 0.45;
  constexpr float kShort = 40;  // what is left of the thread when something hangs on it
  const Vec2 hanging = tip - Vec2{0, kShort};
  if (thread_ == Thread::lifted) return fly(water_, hanging, since_ / kLift);
  if (thread_ != Thread::flying) return water_;
  // During the whip the float hangs 80 below the tip, then it flies from the tip to the water. At
  // 0.705 seconds it is (0.705 - 0.48) / 0.45 = 0.5 of the way.
  return since_ < kWhip ? hanging - Vec2{0, kShort} : fly(tip, water_, (since_ - kWhip) / kFlight);
}
