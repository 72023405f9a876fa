/*
 * Queues the paths of the pictures and skeletons that the map's tables and a few fixed lists name,
 * then loads them in small portions. `start` fills both queues and sets a repeating timer. Each
 * tick `readSome` takes paths from the back, pictures before skeletons, and puts the results into
 * the kept vectors, which hold them as long as this object lives. Once both queues are empty the
 * timer stops and the callback runs.
 */
#include "ui/slg/SlgMapPreload.h"

#include "config/EffMgrConfig.h"
#include "config/SlgBuildLvConfig.h"
#include "config/SlgFuncBuildingConfig.h"
#include "config/SlgMapElementConfig.h"
#include "config/WorldFairyLandConfig.h"
#include "config/WorldMineConfig.h"
#include "config/WorldMonsterConfig.h"
#include "engine/Engine.h"
#include "engine/anim/Skeletons.h"
#include "engine/core/Clock.h"
#include "engine/core/Format.h"
#include "types/SlgType.h"

// An effect without a row or a file name is passed over, so `listAll` may hand in names from the
// tables unchecked.
void SlgMapPreload::addSkeleton(const std::string& effect) {
  const EffMgrConfigRow* const row = EffMgrConfig.find(effect);
  if (row && !row->file_name.empty()) skeletons_.push_back(row->file_name);
}

void SlgMapPreload::listAll() {
  addPicture("gameres/slg/surfacebg.png");
  for (int area = 1; area <= SpeicialAreaId; ++area) {
    addPicture(engine::formatText("gameres/slg/surface%d.png", area));
  }
  // Unlike the loop above, this one leaves out area 1 and `SpeicialAreaId` itself.
  for (int area = 2; area < SpeicialAreaId; ++area) {
    for (const char* owner : {"castle", "mine"}) {
      addPicture(engine::formatText("gameres/slg/map/slg_%s_area%d.png", owner, area));
    }
  }
  for (const char* flying : {"bubble", "flame", "leaf", "mist", "petal"}) {
    addPicture(engine::formatText("gameres/particles/%s.png", flying));
  }
  for (const SlgMapElementConfigRow& element : SlgMapElementConfig.getRows()) {
    addPicture(SlgMapElementConfig.pathName(element.id));
    addSkeleton(element.spineName);
  }
  for (const SlgFuncBuildingConfigRow& building : SlgFuncBuildingConfig.getRows()) {
    addPicture(building.imgName);
  }
  for (const WorldMineConfigRow& mine : WorldMineConfig.getRows()) {
    addPicture(WorldMineConfig.imgName(mine.id));
  }
  for (const SlgBuildLvConfigRow& building : SlgBuildLvConfig.getRows()) {
    if (!building.map_imgName.empty()) addPicture(SlgBuildLvConfig.map_imgName(building.id));
  }
  for (const WorldFairyLandConfigRow& cave : WorldFairyLandConfig.getRows()) {
    addPicture(WorldFairyLandConfig.icon(cave.id));
  }
  for (const WorldMonsterConfigRow& monster : WorldMonsterConfig.getRows()) {
    addSkeleton(monster.spine_name);
  }
  for (const char* effect : {"gridfire", "slgSolider", "slgCar", "slghuzhao", "slgCollectEffect", "slgmondie",
                             "preciousmine", "slg_mon_hallo", "worldareaeffect"}) {
    addSkeleton(effect);
  }
}

void SlgMapPreload::start(const engine::Callback& done) {
  done_ = done;
  listAll();
  tick_ = engine::realTimeScheduler().every(0, {this, [this](double) { readSome(); }});
}

void SlgMapPreload::readSome() {
  // The clock is looked at only before a load, so one large file can still run past this limit.
  constexpr double kAFrame = 0.008;
  const double end = engine::deviceClock().steady() + kAFrame;
  while (engine::deviceClock().steady() < end) {
    if (!pictures_.empty()) {
      keptPictures_.push_back(engine::pictures().load(pictures_.back()));
      pictures_.pop_back();
    } else if (!skeletons_.empty()) {
      keptSkeletons_.push_back(engine::skeletons().load(skeletons_.back()));
      skeletons_.pop_back();
    } else {
      // Without the stop, the next tick would find both queues empty again and call back a second
      // time.
      tick_.stop();
      return done_();
    }
  }
}
