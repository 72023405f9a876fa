/*
 * Changes the particles and skeletons over the world map when the area changes. A change runs
 * through the title, a gust of five seconds and then the lasting weather, each in its own panel;
 * the first area goes straight to the last step. One timer leads from the gust to the weather, and
 * the time of the last gust decides whether there is another.
 */
#include "ui/slg/slgHud/AreaWeather.h"

#include "config/WorldAreaConfig.h"
#include "engine/anim/Particles.h"
#include "engine/core/Format.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "framework/Texts.h"
#include "lib/TimeEx.h"
#include "types/SlgType.h"
#include "ui/common/PlayEffect.h"

namespace action = engine::action;
using engine::get;
using engine::Widget;

namespace {

constexpr const char* kGust = "panChange";
constexpr const char* kRest = "panNormal";
constexpr const char* kSkeleton = "worldareaeffect";

/// Areas whose weather has a skeleton beside the particles.
bool hasSkeleton(int area) { return area == 3 || area == 6; }

}  // namespace

void AreaWeather::changeArea(int before, int now) {
  if (now > SpeicialAreaId) return;
  if (before == 0) return settle(now);
  // A settle still pending from the last gust would otherwise bring the weather of the area just
  // left.
  gust_.stop();
  announce(now);
  // SpeicialAreaId itself gets a title, but no gust or weather of its own.
  if (now != SpeicialAreaId) blow(now);
}

void AreaWeather::announce(int area) {
  const WorldAreaConfigRow* const row = WorldAreaConfig.find(area);
  if (!row) return;
  Widget& title = get<Widget>(panel_, "panAreaTitle");
  write(title, {{"txtAreaTitleName", row->sName}});
  title.stopAllActions();
  title.setVisible(true);
  title.setOpacity(0);
  title.runSeq({action::fadeIn(0.3), action::delay(1.5), action::fadeOut(0.3), action::hide()});
}

void AreaWeather::blow(int area) {
  constexpr double kPause = 6;  // who walks along a border isn't blown about all the time
  constexpr double kGustLength = 5;
  const double now = TimeUtil->getCurTimeStamp();
  get<Widget>(panel_, kGust).removeAllChildren();
  // With the last gust at 100, a change at 104 settles at once and one at 106 blows again.
  if (now - lastGust_ < kPause) return settle(area);
  lastGust_ = now;
  get<Widget>(panel_, kRest).removeAllChildren();
  Widget& sky = get<Widget>(panel_, kGust);
  fill(sky, "change", area);
  if (hasSkeleton(area)) playEffect(sky, kSkeleton, {.ani = engine::formatText("change%d", area)});
  gust_ = panel_.doSthDelay({this, [this, area] { settle(area); }}, kGustLength);
}

void AreaWeather::settle(int area) {
  if (area >= SpeicialAreaId) return;
  Widget& sky = get<Widget>(panel_, kRest);
  sky.removeAllChildren();
  fill(sky, "normal", area);
  if (hasSkeleton(area)) showEffect(sky, kSkeleton, true, {.ani = engine::formatText("normal%d", area)});
}

void AreaWeather::fill(Widget& sky, const char* kind, int area) {
  // Area 3 and the kind "change" give particles/slg/area3/change/liz.plist and its three
  // neighbours.
  for (const char* file : {"liz", "yun1", "yun2", "yun3"}) {
    const auto particles = std::make_shared<engine::Particles>(
        engine::formatText("particles/slg/area%d/%s/%s.plist", area, kind, file));
    particles->setPosition({sky.getContentWidth() / 2, 0});
    sky.addChild(particles);
  }
}
