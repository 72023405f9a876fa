/*
 * Keeps one building's panel in step with its work. show() fetches the work into work_ and derives
 * from it what is seen: the job row, the button that ends the job for free, or the button that
 * collects. collect() and the speed-up click act on work_ as the last show() left it, so show()
 * has to run again when the building's state changes.
 */
#include "ui/mainhall/WorkPanel.h"

#include "GameClass.h"
#include "data/AttrCom.h"
#include "data/StringCfgCom.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "types/AttrType.h"
#include "ui/common/Clicks.h"
#include "ui/common/GuideTarget.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/WidgetEffects.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/mainhall/CCHomeView.h"
#include "ui/mainhall/CCJuLingTaiCom.h"
#include "ui/mainhall/HallCom.h"
#include "ui/mainhall/JobRow.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::Widget;

WorkPanel::WorkPanel(engine::Node& panel, int place) : panel_(static_cast<Widget&>(panel)), place_(place) {
  // Guides know them by the place's number and theirs: 301 ends the castle's job.
  int guide = place * 100;
  for (const char* name : {"btnSpeedUp", "btnCollect"}) {
    auto& button = get<Widget>(panel_, name);
    button.setExData(guideKey, ++guide);
    swing(get<Widget>(button, "panIcon"));
  }
  // Reads work_ at the click, so the one binding made here also serves jobs that a later show()
  // brings.
  const auto hurry = [this] { Game->ccBuildingCom->hurryUpgrade(work_.kind, work_.running); };
  bindClickFunc(get<Widget>(panel_, "btnSpeedUp"), {this, hurry});
}

void WorkPanel::show(bool isOpen) {
  work_ = isOpen ? getBuildingWork(place_) : BuildingWork{};
  const UpgradeQueue& queue = Game->ccBuildingCom->getQueue(work_.kind);
  // A job that can be completed for free rules out collecting, so the two buttons never show
  // together.
  const bool isFree = queue.isFreeToComplete(work_.running);
  const bool isOver = isFree && queue.getTime(work_.running).left <= 0;
  const bool canCollect = !isFree && (work_.collect != 0 || work_.news);
  // A running job wins over a waiting one, as the row has room for a single job.
  const int job = work_.running != 0 ? work_.running : work_.waiting;
  panel_.setVisible(job != 0 || canCollect);
  if (!panel_.isVisible()) return;

  get<Widget>(panel_, "board").setVisible(work_.waiting != 0);
  auto& row = get<Widget>(panel_, "job");
  showJob(row, work_.kind, job);
  if (isOver) row.setVisible(false);

  auto& free = get<Widget>(panel_, "btnSpeedUp");
  free.setVisible(isFree);
  write(free, {{"panIcon/labFree",
                stringCfgCom.content(isOver ? "slg_building_upgrade_finish" : "slg_building_free")}});

  auto& collect = get<Widget>(panel_, "btnCollect");
  collect.setVisible(canCollect);
  if (!canCollect) return;
  auto& icon = get<engine::ImageView>(collect, "panIcon/img2");
  // With nothing to collect, only news can have brought the button up, so it carries a text
  // instead of an amount.
  if (work_.collect == 0) {
    icon.loadTexture("gameres/icons/scroll.png");
    return write(collect, {{"panNum/labNum", stringCfgCom.content(work_.news)}});
  }
  const int resource = Game->ccBuildingCom->getOutputResource(work_.collect);
  icon.loadTexture(Game->attrCom->getIcon({E_ROLE_ATTR_TYPE::RESOURCE, resource, 1}));
  const std::int64_t stored = Game->ccBuildingCom->getBuildingTypeOutput(getBuildingType(work_.collect));
  write(collect, {{"panNum/labNum", common_util::getShortString(stored)}});
}

void WorkPanel::collect() {
  if (HomeView* const home = Game->hallCom->getHomeView()) home->clearClickParams();
  if (work_.collect == 0) return Game->ccJuLingTaiCom->openJuLingTaiView();
  // When the check fails, a message is all that happens: neither the effect nor the request
  // follows.
  if (!Game->ccBuildingCom->checkBuildingResCanBeCollect(work_.collect)) {
    return Game->tipMsg(stringCfgCom.content("slg_building_res_full"));
  }
  playEffect(panel_, "collect_click");
  Game->ccBuildingCom->reqCollect(work_.collect, true);
}
