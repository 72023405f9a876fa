/*
 * Draws a march as a strip and a troop node that moves along it; the soldiers are children of that
 * node, so one move carries them all. updateInfo works out start and way first, as the strip, the
 * soldiers' places and the walk derive from them. updateAckAction stops the walk, spreads the
 * soldiers round the target and sets a timer, after which endFight reports through the callback.
 * Soldiers are borrowed from the pool and go back to it in clearActors.
 */
#include "ui/slg/slgActor/WorldLine.h"

#include <algorithm>
#include <cmath>
#include <numbers>

#include "GameClass.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/draw/FlowingSprite.h"
#include "engine/scene/Action.h"
#include "lib/TimeEx.h"
#include "rules/Marches.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "ui/common/Spine.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slg/SlgMapObjPool.h"
#include "ui/slg/slgActor/Owner.h"

using engine::Vec2;
namespace action = engine::action;

namespace {

constexpr int kStrips = calcMapObjZorder(SLG_MAP_BASE_ORDER::Actor);  // below all that stands there
constexpr int kTroops = kStrips + 5000000;                            // and above it
constexpr float kSoldierGap = 40;                                     // from soldier to soldier

/// Three places on each side of a target's middle, and which of them lies before which.
struct Spot {
  // Counted from the target's middle, for a soldier to its left; spotOf mirrors x for the other
  // side.
  Vec2 place;
  int z;
};
constexpr Spot kSpots[] = {{{-80, 8}, 2}, {{-66, 34}, 1}, {{-62, -20}, 3}};

/// Those on the side from which the troop comes are taken first.
Spot spotOf(std::size_t soldier, bool comesFromLeft) {
  Spot spot = kSpots[soldier % std::size(kSpots)];
  // Soldiers 0 to 2 stand on the side they come from, 3 to 5 on the other: soldier 0 gets x -80
  // when coming from the left, 80 from the right.
  const bool isLeft = comesFromLeft == (soldier < std::size(kSpots));
  if (!isLeft) spot.place.x = -spot.place.x;
  return spot;
}

std::size_t countSoldiers(std::int64_t troop) { return troop < 300 ? 1 : troop < 1000 ? 2 : 3; }

Vec2 middleOf(int tile) {
  return converMapGridKeyToLayout(tile) + Vec2{0, static_cast<float>(TANS_SLG_GRID_HEI)};
}

/// Clockwise from the right, from 0 to below 360, as the soldiers' animations ask for it.
double angleOf(Vec2 way) {
  // atan2 counts anticlockwise, hence the minus: a way straight up, (0, 100), gives -90 and so
  // 270, straight down gives 90.
  const double degrees = -std::atan2(way.y, way.x) * 180 / std::numbers::pi;
  return degrees < 0 ? degrees + 360 : degrees;
}

}  // namespace

WorldLine::WorldLine(engine::Node& layer, SlgMapObjPool& pool)
    : pool_(pool),
      strip_(std::make_shared<engine::FlowingSprite>()),
      troop_(std::make_shared<engine::Node>()) {
  constexpr Vec2 kFlow{0.6F, 0};  // towards the target
  strip_->setFlow(kFlow);
  layer.addChild(strip_, kStrips);
  layer.addChild(troop_, kTroops);
}

WorldLine::~WorldLine() {
  clearActors();
  strip_->removeSelf();
  troop_->removeSelf();
}

void WorldLine::clearActors() {
  fight_.stop();
  for (const auto& soldier : actors_) pool_.retMapObjToPool(soldier);
  actors_.clear();
}

void WorldLine::updateInfo(const LineInfo& line, bool fromStart) {
  line_ = line;
  start_ = middleOf(line.start_pos);
  way_ = middleOf(line.end_pos) - start_;
  updateLine();
  const double now = TimeUtil->getCurTimeStamp();
  placeSoldiers(now - line.start_time);
  // The leader stops before the target.
  constexpr float kRoom = 45;
  const float length = way_.length();
  // On a way of 100 the leader goes 55; on one of 45 or less he stays at the start, which also
  // keeps a length of 0 out of the division.
  const Vec2 head = length > kRoom ? way_ * ((length - kRoom) / length) : Vec2();
  troop_->stopAllActions();
  const double share = fromStart ? 0 : calcMarchShare(line.start_time, line.end_time, now);
  troop_->setPosition(start_ + head * static_cast<float>(share));
  // Rounded up, 12.3 seconds left become a walk of 13. With fromStart the whole way has to fit
  // into the time left, so the troop walks faster than its march.
  if (const double left = std::ceil(line.end_time - now); left > 0)
    troop_->runAction(action::moveTo(left, start_ + head));
}

void WorldLine::updateLine() {
  strip_->setPicture(engine::pictures().load(engine::formatText("gameres/slg/line_%d.png", line_.line_type)));
  strip_->setZOrder(kStrips - line_.line_type);  // the same pictures after each other are drawn at once
  // The middle of the left edge is the pivot, so the rotation swings the strip about its start.
  strip_->setAnchorPoint({0, 0.5F});
  strip_->setContentWidth(way_.length());
  strip_->setPosition(start_);
  strip_->setRotation(static_cast<float>(angleOf(way_)));
}

/// One behind the other; those of a young march set out one after another.
void WorldLine::placeSoldiers(double passed) {
  clearActors();
  const double angle = angleOf(way_);
  const std::size_t count = countSoldiers(line_.soldier_num);
  const std::string run = getActionNameByType(SLG_SOLDIER_ATCION::Run, line_.soldier_lv, angle);
  for (std::size_t i = 0; i < count; ++i) addActor("slgSolider", run, kSoldierGap * static_cast<float>(i));
  if (line_.state == SLG_WORLD_LINE_STATE::FightBack) {
    addActor("slgCar", angle > 180 ? "che2" : "che1",
             kSoldierGap * static_cast<float>(count) + kSoldierGap / 2);
  }
  constexpr double kYoung = 4;
  if (passed > kYoung) return;
  // The leader shows at once and actor i after i seconds. A march first drawn more than 4 seconds
  // after its start shows complete.
  for (std::size_t i = 1; i < actors_.size(); ++i) {
    const std::shared_ptr<Spine>& soldier = actors_[i];
    soldier->setVisible(false);
    soldier->runSeq({action::delay(static_cast<double>(i)),
                     action::call({soldier.get(), [node = soldier.get()] { node->setVisible(true); }})});
  }
}

void WorldLine::addActor(const char* name, const std::string& animation, float behind) {
  const auto actor = pool_.getMapObjFromPool<Spine>(SLG_MAP_POOL_OBJ_TYPE::Spine, name);
  if (!actor) return;
  const float length = way_.length();
  const bool goesUp = way_.y > 0;
  const auto place = static_cast<int>(actors_.size());
  // A pooled figure may come back hidden, or with a delayed action of its last march still to run.
  actor->stopAllActions();
  actor->setVisible(true);
  actor->setSkin(dressOf(static_cast<Owner>(line_.line_type)));
  actor->setFlippedX(way_.x <= 0);
  actor->changeAnimation(animation, true);
  // For a way of (300, 400) and 40 behind this is (-24, -32), relative to the troop node.
  actor->setPosition(length > 0 ? way_ * (-behind / length) : Vec2());
  troop_->addChild(actor, goesUp ? place : -place);  // who is nearer lies above
  actors_.push_back(actor);
}

void WorldLine::updateAckAction(engine::Callback over) {
  over_ = std::move(over);
  // A second call during a fight only replaces the callback; the fight isn't started anew.
  if (std::exchange(isFighting_, true)) return;
  constexpr double kRun = 0.3;
  constexpr double kFight = 3;
  troop_->stopAllActions();
  const bool comesFromLeft = way_.x > 0;
  // The soldiers move within the troop node, so the target is expressed relative to where that has
  // stopped.
  const Vec2 target = start_ + way_ - troop_->getPosition();
  // Soldiers come first in actors_, so their count leaves out what they bring home behind them;
  // the minimum keeps the index valid when the pool gave fewer.
  const std::size_t count = std::min(actors_.size(), countSoldiers(line_.soldier_num));
  for (std::size_t i = 0; i < count; ++i) {
    Spine* const soldier = actors_[i].get();
    const Spot spot = spotOf(i, comesFromLeft);
    soldier->stopAllActions();
    soldier->setVisible(true);
    soldier->runSeq({action::moveTo(kRun, target + spot.place),
                     action::call({this, [this, soldier, spot] {
                                     soldier->setZOrder(spot.z);
                                     soldier->setFlippedX(spot.place.x > 0);
                                     soldier->changeAnimation(
                                         getActionNameByType(SLG_SOLDIER_ATCION::Atk, line_.soldier_lv),
                                         true);
                                   }})});
  }
  Game->notify(GlobalEvent::SLG_ATK_GRID_DIR,
               engine::Value::record({{"dir", comesFromLeft ? 0 : 1}, {"grid", line_.end_pos}}));
  fight_ = engine::scheduler().after(kFight, {this, [this] { endFight(); }}, troop_.get());
}

/// The victors take breath before they leave.
void WorldLine::endFight() {
  constexpr double kRest = 1.2;
  const bool hasWon = !Game->slgMapCom->getAttackPosData(line_.end_pos);
  const auto end = [this] {
    // The flag is cleared before the call, so the callback may start another fight. The copy keeps
    // the callback whole if it destroys this march, and no member is touched afterwards.
    isFighting_ = false;
    const engine::Callback over = over_;  // which may end this march
    over();
  };
  if (!hasWon) return end();
  const std::string idle = getActionNameByType(SLG_SOLDIER_ATCION::Idle, line_.soldier_lv);
  for (std::size_t i = 0; i < std::min(actors_.size(), countSoldiers(line_.soldier_num)); ++i)
    actors_[i]->changeAnimation(idle, true);
  fight_ = engine::scheduler().after(kRest, {this, end}, troop_.get());
}
