/*
 * Runs the treasure compass: a tap opens the lid, the needle spins and points to the treasure, the
 * server is asked to count the use, and then the compass cools until it can be used again. Its
 * state is held in isOpening_ and isCooling_. While the first is set, the timed steps from open
 * through spin to rest own the lid and the needle, and update changes nothing. The hunt itself,
 * its uses and the time of the last one are kept in slgCom.
 */
#include "ui/slg/slgHud/TreasureGuide.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <string>

#include "GameClass.h"
#include "config/SystemParamConfig.h"
#include "data/Question.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/core/Value.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Display.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "lib/protocol/Commands.h"
#include "types/GlobalEvent.h"
#include "types/SlgType.h"
#include "ui/common/Clicks.h"
#include "ui/common/Spine.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "util/common_util/Nodes.h"

namespace action = engine::action;
using engine::get;
using engine::Vec2;
using engine::Widget;

namespace {

int usesAllowed() { return SystemParamConfig.value(180).toInt<int>(); }

/// Seconds until the compass can be used again; 0 once it can.
int coolsFor() {
  const double used = Game->slgCom->getLastUseTreasureGuideTime();
  // Used at 1000 with a setting of 60, it has 29.5 seconds left at 1030.5, told as 30. Rounding up
  // keeps it from reading 0 while a fraction remains.
  const double left = used + SystemParamConfig.value(181).toReal() - TimeUtil->getCurTimeStamp();
  return engine::Value(std::max(std::ceil(left), 0.0)).toInt<int>();
}

void tellVisible() { Game->notify(GlobalEvent::CHANGE_TREASURE_GUIDE_VISIBLE); }

}  // namespace

TreasureGuide::TreasureGuide(Widget& panel) : panel_(panel), needle_(get<Widget>(panel, "imgPointer")) {
  lid_ = Spine::create("treasure_guide", {.ani = ""});
  if (lid_) {
    Widget& place = get<Widget>(panel, "panSpine");
    place.addChild(lid_);
    lid_->fixParentCenterPos();
  }
  bindClickFunc(panel, {this, [this] { use(); }});
  bindClickFunc(get<Widget>(panel, "btnMin"), {this, [this] { minimise(); }});
  bindClickFunc(get<Widget>(panel, "btnClose"), {this, [this] { giveUp(); }});
}

// --- where the treasure lies ---

Vec2 TreasureGuide::findWay() const {
  // Measured from the tile under the needle and not from the screen's centre, so that the
  // direction is right for where the needle is drawn.
  const int below = Game->slgMapCom->findGrid(common_util::worldMiddleOf(needle_));
  return converMapGridKeyToLayout(Game->slgCom->getTreasurePos()) - converMapGridKeyToLayout(below);
}

bool TreasureGuide::isInView() const {
  const Vec2 way = findWay();
  const engine::Size screen = display().size;
  // The margins ask for the treasure to lie a little inside the edges: on a screen 720 wide, 339
  // to the side counts and 340 doesn't.
  return std::abs(way.x) < screen.width / 2 - 20 && std::abs(way.y) < screen.height / 2 - 80;
}

std::string TreasureGuide::describeDistance(int secondsLeft) const {
  static constexpr int kBands[] = {300, 200, 100, 50, 20};
  const SlgGrid treasure = convertKeyToGrid(Game->slgCom->getTreasurePos());
  const SlgGrid below = convertKeyToGrid(Game->slgMapCom->findGrid(common_util::worldMiddleOf(needle_)));
  const int distance = std::max(std::abs(treasure.x - below.x), std::abs(treasure.y - below.y));
  // The first band reached picks the text: a distance of 120 tiles reaches 100, the third, and
  // gives slg_treasure_distance3. Below 20 none is reached and the number is 6.
  const auto band = std::ranges::find_if(kBands, [distance](int least) { return distance >= least; });
  const auto number = band - std::begin(kBands) + 1;
  return stringCfgCom.contentfmt(engine::formatText("slg_treasure_distance%d", number), secondsLeft);
}

// --- what shows ---

void TreasureGuide::show() {
  const SlgTreasures::Hunt& hunt = Game->slgCom->getTreasureData();
  constexpr int kHasDug = 1;
  if (hunt.state == kHasDug) return;
  panel_.setVisible(Game->slgCom->isInfindTreasure());
  if (!panel_.isVisible()) return;
  Game->slgCom->setShowTreasureGuid(true);
  get<Widget>(panel_, "panLow").setVisible(hunt.type == TREASURE_MAP_ITEM_TYPE::LOW);
  get<Widget>(panel_, "panHigh").setVisible(hunt.type == TREASURE_MAP_ITEM_TYPE::HIGH);
  if (isOpening_) return tellVisible();  // it goes on
  isCooling_ = coolsFor() > 0;
  if (lid_) lid_->setVisible(!isCooling_);
  if (!isCooling_) play("idle", true);
  update();
  tellVisible();
}

void TreasureGuide::update() {
  if (!panel_.isVisible() || isOpening_) return;
  const SlgBaseCom& world = *Game->slgCom;
  if (!world.isInfindTreasure()) return panel_.setVisible(false);
  const int left = coolsFor();
  // Compares with the state of the last update, so the lid closes once, when the cooling ends. It
  // has to come before isCooling_ is set anew.
  if (isCooling_ && left == 0) play("close", false);
  isCooling_ = left > 0;
  needle_.setVisible(isCooling_);
  const int uses = std::max(usesAllowed() - world.getTreasureData().tips_times, 0);
  const std::string tip = isInView()   ? stringCfgCom.content("slg_treasure_tips7")
                          : isCooling_ ? describeDistance(left)
                                       : stringCfgCom.contentfmt("slg_treasure_uses", uses, usesAllowed());
  write(panel_, {{"panTips/labGuideTips", tip}});
}

void TreasureGuide::play(const char* step, bool isLoop) {
  if (!lid_) return;
  // The animations carry the kind as a prefix, such as 2open for a HIGH map and 1open otherwise.
  const int kind = Game->slgCom->getTreasureData().type == TREASURE_MAP_ITEM_TYPE::HIGH ? 2 : 1;
  const auto named = [kind](const char* name) { return engine::formatText("%d%s", kind, name); };
  lid_->setVisible(true);
  lid_->changeAnimation(named(step), isLoop, step == std::string_view("close") ? named("idle") : "");
}

void TreasureGuide::minimise() {
  // Without this, each full screen opened would announce a change that didn't happen.
  if (!panel_.isVisible()) return;
  panel_.setVisible(false);
  Game->slgCom->setShowTreasureGuid(false);
  tellVisible();
}

// --- what the player does ---

void TreasureGuide::use() {
  const SlgBaseCom& world = *Game->slgCom;
  if (!world.isInfindTreasure()) return;
  // With the treasure in view no hint is needed: the pending step is stopped, the compass put away
  // and the dig announced.
  if (isInView()) {
    isOpening_ = false;
    opening_.stop();
    minimise();
    return Game->notify(GlobalEvent::ON_DIG_SLGTREASURE);
  }
  // A hidden compass is only brought out by this call; it takes another to open it.
  if (!panel_.isVisible()) return show();
  if (isOpening_) return;
  if (world.getTreasureData().tips_times >= usesAllowed()) {
    return Game->tipMsg(stringCfgCom.content("slg_treasure_tips6"));
  }
  open();
}

void TreasureGuide::open() {
  constexpr double kOpening = 1;
  isOpening_ = true;
  needle_.setVisible(false);
  play("open", false);
  opening_.stop();
  opening_ = panel_.doSthDelay({this, [this] { spin(); }}, kOpening);
}

/// The needle turns seven times before it finds its way.
void TreasureGuide::spin() {
  // The hunt may have ended during the second the lid took to open.
  if (!Game->slgCom->isInfindTreasure()) {
    isOpening_ = false;
    return;
  }
  const Vec2 way = findWay();
  const float angle = std::atan2(way.x, way.y) * 180 / std::numbers::pi_v<float>;  // it is drawn pointing up
  constexpr float kTurn = 360;
  const auto found = [this] {
    constexpr double kPatience = 5;
    // Should no reply come within five seconds, rest ends the opening anyway. An earlier reply
    // goes through rest too, which stops this timer.
    opening_ = panel_.doSthDelay({this, [this] { rest(); }}, kPatience);
    const auto cool = [this](const engine::Value& reply) {
      // A refused use isn't stamped, so it starts no cooling.
      if (!isRefused(reply)) Game->slgCom->setLastUseTreasureGuideTime(TimeUtil->getCurTimeStamp());
      rest();
    };
    Game->slgCom->reqTreasureMapOp(E_TREASURE_OPT::HINT, {this, cool});
  };
  needle_.setVisible(true);
  needle_.setRotation(0);
  // The first second ends at 2520 degrees. The angle lies between -180 and 180, so the last
  // stretch ends between 2700 and 3060 and still goes forward; a way of (10, 0) stops at 2970, a
  // quarter turn from up.
  needle_.runSeq({action::rotateTo(1, 7 * kTurn),
                  action::rotateTo(0.5, 8 * kTurn + angle, action::easeOut(1.8F)),
                  action::call({this, found})});
}

/// It cools, unless the server has refused the use or stayed silent.
void TreasureGuide::rest() {
  opening_.stop();
  isOpening_ = false;
  isCooling_ = coolsFor() > 0;
  if (!isCooling_) play("close", false);
  update();
}

void TreasureGuide::giveUp() {
  const auto leave = [this] {
    minimise();
    Game->slgCom->reqTreasureMapOp(E_TREASURE_OPT::GIVE_UP);
  };
  Game->slgCom->ask(this, {.text = [] { return stringCfgCom.content("slg_treasure_tips2"); },
                           .send = leave,
                           .command = Cmd::treasure_hunt});
}
