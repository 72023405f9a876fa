/*
 * Fills a panel with animated actors and keeps the changing ones up to date: the companion's skin,
 * the heap of awards and the box. The constructor places the actors, and the owner then calls
 * talkIn, showSkin and showAward when something may have changed. The last two remember what they
 * showed and return early if it is the same, so they can be called often. A tap on the box plays
 * its animation and, after a delay, opens the settle view.
 */
#include "ui/dungeon/Travellers.h"

#include <algorithm>

#include "GameClass.h"
#include "config/EffMgrConfig.h"
#include "config/RoleResConfig.h"
#include "data/TapRequest.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "ui/common/Actor.h"
#include "ui/common/WidgetList.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/role/PlayerDB.h"

using engine::get;
using engine::Widget;

namespace {

/// It plays what its table row says.
std::shared_ptr<Actor> addEffect(Widget& place, const char* effect) {
  auto actor = Actor::create(effect, {.ani = EffMgrConfig.anim_name(effect)});
  place.addChild(actor);
  return actor;
}

}  // namespace

Travellers::Travellers(engine::Node& panel) : panel_(panel) {
  constexpr int kMale = 1;
  const auto show = [&panel](const char* place, const char* effect) {
    return addEffect(get<Widget>(panel, place), effect);
  };
  bindWidgetList(panel, {
                            {"panZoneGrp/panZone", panZone_},
                            {"panAwardSpine", panAwardSpine_},
                            {"panGetAward", {this, [this] { openBox(); }}},
                        });
  show("panRoleGrp/panRole", Game->playerDB->getGender() == kMale ? "dungeon5" : "dungeon4");
  show("panRoleGrp/panpaopao/panBoard", "dungeon11");
  show("panZoneGrp/panpaopao/panBoard", "dungeon11");
  show("panGhost", "dungeon6");
  show("panmain", "dungeon7");
  // The box and the heap are kept because their animations change later; the other actors are only
  // handed to their places.
  box_ = show("panBoxSpine", "com_award_box");
  heap_ = show("panAwardSpine", "dungeon_award");
}

void Travellers::talkIn(int stage) {
  constexpr int kFirst = 4;
  constexpr int kLast = 6;
  // Both bubbles appear together in stages 4, 5 and 6 and are hidden in all others.
  for (const char* bubble : {"panRoleGrp/panpaopao", "panZoneGrp/panpaopao"}) {
    get<Widget>(panel_, bubble).setVisible(stage >= kFirst && stage <= kLast);
  }
}

void Travellers::showSkin() {
  constexpr int kSecondSkin = 4002;
  constexpr float kWhole = 10000;
  const int skin = Game->playerDB->getActPomeliSkinId().value_or(0);
  // skin_ starts at 0, which means no skin, so a player without one leaves the place untouched on
  // the first call.
  if (skin == skin_) return;
  skin_ = skin;
  panZone_->removeAllChildren();
  if (skin == 0) return;
  // The table gives the scale in ten-thousandths: 8000 becomes 0.8.
  addEffect(*panZone_, skin == kSecondSkin ? "zoneSkin2" : "zoneSkin1")
      ->setScale(static_cast<float>(RoleResConfig.scale(skin)) / kWhole);
}

void Travellers::showAward() {
  constexpr double kStep = 720;  // seconds
  constexpr double kFull = 5;
  // One level for each full 720 seconds, cut off at 5: 1500 / 720 is about 2.08 and gives level 2,
  // and from 3600 seconds on it stays 5. Below 720 the level is 0 and the heap is hidden. As
  // level_ starts at -1, the first call always sets the visibility.
  const int level =
      static_cast<int>(std::clamp(Game->dungeonCom->getDB().getElapsedTime() / kStep, 0.0, kFull));
  if (level == level_) return;
  level_ = level;
  panAwardSpine_->setVisible(level > 0);
  if (level > 0) heap_->changeAnimation(engine::formatText("0%d", level), true);
}

void Travellers::openBox() {
  constexpr double kUntilOpen = 0.9;
  // Taps during the delay are dropped; otherwise each would start the wait anew. The check relies
  // on the timer being stored in opening_ below.
  if (opening_.isRunning()) return;
  box_->changeAnimation("animation1", true, "animation");
  // The box still waits for what its tap has begun.
  const auto take = [this] {
    TapRequest::click(get<Widget>(panel_, "panGetAward"), {this, [] { Game->dungeonCom->openSettleView(); }});
  };
  opening_ = panel_.doSthDelay({this, take}, kUntilOpen);
}
