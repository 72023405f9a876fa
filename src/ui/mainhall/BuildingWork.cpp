/*
 * Sums up what goes on at a place. A place with a technology tree is answered from that tree's job
 * alone; elsewhere the sub-buildings are searched in the order of the config, and the first match
 * of each kind is kept.
 */
#include "ui/mainhall/BuildingWork.h"

#include "GameClass.h"
#include "config/HomeViewConfig.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/CCJuLingTaiCom.h"

namespace {

// The job's id goes into just one of the two fields, so the other stays 0 and a reader can tell a
// waiting job from a running one.
BuildingWork getResearch(int tree) {
  const UpgradeJob job = Game->ccBuildingCom->getTechJob(tree);
  BuildingWork work{.kind = E_UPGRADE_KIND::TECH};
  (job.isWaiting() ? work.waiting : work.running) = job.id;
  return work;
}

/// What the training ground wants of the player.
const char* getNewsOfTraining() {
  // Only one message is given: full comes before over, and a free place counts only if somebody
  // can come to take it.
  const CCJuLingTaiCom& training = *Game->ccJuLingTaiCom;
  if (training.getTrainFullExpAttNum() > 0) return "slg_jlt_full";
  if (training.getTrainOverAttNum() > 0) return "slg_jlt_over";
  return training.getNeedTrainNum() > 0 && training.canSomebodyCome() ? "slg_jlt_free" : nullptr;
}

}  // namespace

int getTreeOfBuilding(int place) {
  if (place == E_BUILDING::PEN) return 1;
  return place == E_BUILDING::BOOK ? 2 : 0;
}

BuildingWork getBuildingWork(int place) {
  if (const int tree = getTreeOfBuilding(place)) return getResearch(tree);
  const CCBuildingCom& city = *Game->ccBuildingCom;
  const UpgradeQueue& queue = city.getQueue(E_UPGRADE_KIND::BUILDING);
  BuildingWork work;
  for (const std::int64_t each : HomeViewConfig.sub_buildings(place)) {
    const int building = static_cast<int>(each);
    // A 0 means that none has been found yet, so later buildings don't replace the first.
    if (work.collect == 0 && city.isBuildingCanCollect(building)) work.collect = building;
    const int state = queue.getState(building);
    if (state == E_BUILDING_STATE::PROCESSING && work.running == 0) work.running = building;
    if (state == E_BUILDING_STATE::WAITING && work.waiting == 0) work.waiting = building;
  }
  // A running job hides a waiting one: if building 3 rises while 5 waits, the result is running 3
  // and waiting 0.
  if (work.running != 0) work.waiting = 0;
  if (place == E_BUILDING::JULINGTAI) work.news = getNewsOfTraining();
  return work;
}
