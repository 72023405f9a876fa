/*
 * Shows a troop at work on a mine: two soldiers borrowed from the pool and a bar that a timer
 * refreshes. What the bar tells depends on mine and owner: a precious mine counts time towards an
 * award whoever gathers, the player's own troop shows its percentage elsewhere, and others show
 * question marks. onReturn stops the timer and gives the soldiers back before the base class does
 * its part.
 */
#include "ui/slg/slgActor/WorldCollect.h"

#include <algorithm>

#include "GameClass.h"
#include "config/WorldMineConfig.h"
#include "engine/core/Format.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "lib/TimeEx.h"
#include "types/SlgType.h"
#include "ui/common/PlayEffect.h"
#include "ui/common/Spine.h"
#include "ui/slg/SlgBaseCom.h"
#include "ui/slg/SlgMapCom.h"
#include "ui/slg/SlgMapObjPool.h"
#include "ui/slg/slgActor/Owner.h"

using engine::get;
using engine::Widget;

WorldCollect::WorldCollect(const Widget& item, SlgMapObjPool& pool) : BaseActor(item, pool) {
  showEffect(get<Widget>(this->item(), "panEffect"), "slgCollectEffect", true);
}

void WorldCollect::updateInfo(const CollectInfo& troop) {
  troop_ = troop;
  showSoldiers();
  updateProgress();
  constexpr double kInterval = 0.45;
  clock_.stop();
  clock_ = schedule({this, [this](double) { updateProgress(); }}, kInterval);
}

void WorldCollect::onReturn() {
  clock_.stop();
  for (auto& soldier : soldiers_) {
    // The slot is emptied as well, so that showSoldiers borrows anew instead of using a soldier
    // the pool may have given to another.
    if (soldier) pool().retMapObjToPool(std::exchange(soldier, nullptr));
  }
  BaseActor::onReturn();
}

/// They face each other across the tile.
void WorldCollect::showSoldiers() {
  constexpr float kHeight = 22;
  constexpr float kInset = 22;
  const float places[] = {kInset, item().getContentWidth() - kInset};
  for (std::size_t i = 0; i < soldiers_.size(); ++i) {
    std::shared_ptr<Spine>& soldier = soldiers_[i];
    if (!soldier) {
      soldier = pool().getMapObjFromPool<Spine>(SLG_MAP_POOL_OBJ_TYPE::Spine, "slgSolider");
      if (!soldier) return;
      item().addChild(soldier);
      soldier->setPosition({places[i], kHeight});
      soldier->setFlippedX(i > 0);
    }
    // Set again on each update, as a kept soldier may now serve another owner or level.
    soldier->setSkin(dressOf(ownerOf(troop_.player_id, troop_.league_id)));
    soldier->keepPlaying(getActionNameByType(SLG_SOLDIER_ATCION::Collect, troop_.soldier_lv));
  }
}

void WorldCollect::updateProgress() {
  const MineInfo* const mine = Game->slgMapCom->getWorldMineData(troop_.pos);
  const WorldMineConfigRow* const row = mine ? WorldMineConfig.find(mine->npc_id) : nullptr;
  // Without a record of the mine or a row for it, the plate keeps what it showed last.
  if (!row) return;
  const bool isPrecious = row->mine_type == SLG_MINE_TYPE::Precious;
  get<Widget>(top(), "panName/panAward").setVisible(isPrecious);
  if (isPrecious) {
    showPreciousProgress(row->id);
  } else if (ownerOf(troop_.player_id, 0) == Owner::Self) {
    showOwnProgress();
  } else {
    showProgress(100, "???");
  }
}

void WorldCollect::showOwnProgress() {
  const int team = Game->slgCom->checkPosIsMyCollect(troop_.pos);
  if (team == 0) return showProgress(0, "");
  const SlgTeam& record = Game->slgCom->getTeamInfo(team);
  if (record.state != SLG_TEAM_STATE::Gatter) return;
  const double percent = record.progress.fPassPerCent;
  showProgress(static_cast<float>(percent), engine::formatText("%0.2f%%", percent));
}

void WorldCollect::showPreciousProgress(std::int64_t mine) {
  constexpr double kMinute = 60;
  const double passed = TimeUtil->getCurTimeStamp() - troop_.start_time;
  double next = 0;
  for (const engine::Value& step : WorldMineConfig.find(mine)->time_awards.items()) {
    next = step[0].toReal() * kMinute;
    // Steps are in minutes and have to ascend. With steps 10 and 30 and 900 seconds passed, 600 is
    // behind and 1800 ahead, so the bar stands at 50; it counts from the start, not from the step
    // before. After the last step it stays full while the time runs on.
    if (next >= passed) break;
  }
  const double share = next > 0 ? std::clamp(passed / next, 0.0, 1.0) : 0;
  showProgress(static_cast<float>(share * 100), TimeEx::timeFormatStr(std::max(passed, 0.0)));
}

void WorldCollect::showProgress(float percent, const std::string& text) {
  setProgress(percent);
  get<engine::Text>(top(), "panName/txtProgress").setString(text);
}
