#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "config/EliteDupConfig.h"
#include "config/MonsterConfig.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/LoadingBar.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "types/DeployType.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantRed.h"
#include "ui/common/MonsterFigure.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetEffects.h"
#include "ui/common/WidgetList.h"
#include "ui/deploy/DeployCom.h"
#include "ui/devilTown/DevilTownCom.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/shop/ShopCom.h"
#include "ui/talisman/TalismanCom.h"
#include "util/common_util/Links.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::Widget;

namespace {

/// A run through a hall: the stage that comes next, and what both sides can still bear.
class DevilDetail : public UIer {
 public:
  DevilDetail();
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  void showRun();
  void showMonster(int stage);
  void showHp();
  void endIfLost();
  void fight();
  void giveUp();

  DevilTownCom& com_ = *Game->dvTownCom;
  int shownStage_ = 0;
  std::shared_ptr<Widget> _panMonster;
  std::shared_ptr<Widget> _panCheck;
  std::shared_ptr<engine::CheckBox> _check;
  std::shared_ptr<engine::LoadingBar> _lbMyHp;
  std::shared_ptr<engine::LoadingBar> _lbMonHp;
  std::shared_ptr<Widget> _panRed;
};

DevilDetail::DevilDetail() : UIer("DevilDetail", Game->dvTownCom) {
  loadFullCsb("ui/devilTown/detail.csb");
  const auto study = [this] {
    Game->dungeonCom->openStrategyView(DungeonCom::DevilTown, com_.getDB().getDupData().dup_id);
  };
  bindWidgetList(
      *_root, {
                  {"panMonster", _panMonster},
                  {"panMonster/panName/lbMonHp", _lbMonHp},
                  {"btnStrategy", {this, study}},
                  {"panel_function/btnHero", {this, [] { Game->attendantCom->openAttendantDetailOnMain(); }}},
                  {"panel_function/btnHero/panRed", _panRed},
                  {"panel_function/btnTail", {this, [] { Game->talismanCom->openTalismanDetailUI(); }}},
                  {"panel_function/btnShop", {this, [] { Game->shopCom->openShopUI(E_SHOP_TYPE::RANDOM); }}},
                  {"panel_function/btnRule",
                   {this, [] { common_util::openComContentUI(stringCfgCom.content("devil_town_rule")); }}},
                  {"panel/lbMyHp", _lbMyHp},
                  {"panel/panel_check", _panCheck},
                  {"panel/panel_check/check", _check},
                  {"panel/btnStart", {this, [this] { fight(); }}},
                  {"panel/btnGiveUp", {this, [this] { giveUp(); }}},
                  {"panel/btnPause", {this, [this] { destroy(); }}},
              });
  _check->setSelected(com_.isPassFight());
  _check->setSelectFunction(
      {this, [](engine::CheckBox&, bool isTicked) { DevilTownCom::setPassFight(isTicked); }});
  redrawOn({
      {{GlobalEvent::on_devil_town_data_update}, [this] { showRun(); }},
      {{GlobalEvent::NOTIFY_HUD}, [this] { _panRed->setVisible(checkRedNotify()); }},
  });
}

/// Who leaves the run for now leaves the town.
void DevilDetail::destroy(const engine::Callback& afterClose) {
  DevilTownCom& com = com_;
  UIer::destroy(afterClose);
  com.closeView();
}

void DevilDetail::showRun() {
  const DevilTownData& run = com_.getDB().getDupData();
  if (run.dup_id == 0) return UIer::destroy();
  const auto& stages = EliteDupConfig.dup_id_list(run.eli_dup_id);
  const int place = DevilTownDB::getPlace(run.eli_dup_id, run.dup_id);
  write(*_root, {{"panTitle/txtTitle", EliteDupConfig.name(run.eli_dup_id)},
                 {"panTitle/panPgs/txt", engine::formatText("%d/%d", place, stages.size())}});
  _panCheck->setVisible(com_.isPassDup(run.dup_id));
  showMonster(run.dup_id);
  showHp();
  endIfLost();
}

void DevilDetail::showMonster(int stage) {
  constexpr float kScale = 0.6F;
  if (std::exchange(shownStage_, stage) == stage) return;
  const std::int64_t monster = DungeonConfig.monster_id(stage);
  write(*_panMonster, {{"panName/txtName", MonsterConfig.name(monster)},
                       {"panName/txtRcmPower_", stringCfgCom.content("dvtown_rcm_power")},
                       {"panName/txtRcmPower", engine::Value(DungeonConfig.commend_power(stage)).print()}});
  showMonsterFigure(get<Widget>(*_panMonster, "img"), monster, kScale);
}

void DevilDetail::showHp() {
  const DevilTownData& run = com_.getDB().getDupData();
  write(*_root, {{"panel/txtMyHp",
                  common_util::getShortString(run.hp_left) + "/" + common_util::getShortString(run.hp_max)}});
  const auto show = [](engine::LoadingBar& bar, std::int64_t left, std::int64_t most) {
    handleProgress(bar, static_cast<double>(left), static_cast<double>(most));
  };
  show(*_lbMyHp, run.hp_left, run.hp_max);
  show(*_lbMonHp, run.mon_hp_left, run.mon_hp_max);
}

/// After the battle that has taken the last HP.
void DevilDetail::endIfLost() {
  DevilTownDB& db = com_.getDB();
  if (!db.getStateEnd() || db.getDupData().hp_left > 0) return;
  db.setStateEnd(false);
  com_.endRun(stringCfgCom.content("dvtown_no_hp_tips"));
}

void DevilDetail::fight() {
  const DevilTownData& run = com_.getDB().getDupData();
  if (run.hp_left <= 0) return com_.endRun(stringCfgCom.content("dvtown_no_hp_tips"));
  Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::DEVIL_TOWN, .dup_id = run.dup_id});
}

void DevilDetail::giveUp() {
  if (com_.getEliDupId() == DevilTownCom::kTrainingHall) {
    return Game->tipMsg(stringCfgCom.content("dvtown_cannot_giveup_tips"));
  }
  const auto leave = [] { Game->dvTownCom->endRun(stringCfgCom.content("dvtown_giveup_txt")); };
  Game->tinyCom->showModalDialog({.content = stringCfgCom.content("dvtown_giveup_confirm"),
                                  .callback1 = {this, [] {}},
                                  .callback2 = {this, leave}});
}

}  // namespace

static const ScreenEntry screenEntry("ui.devilTown.DevilDetail", "DevilDetail", [] {
  DevilTownCom& com = *Game->dvTownCom;
  if (com.getDupId() != 0) return com.openDevilDetailView();
  com.c2sSelectBarrier(1, {&com, [&com](const engine::Value&) { com.openDevilDetailView(); }});
});

void DevilTownCom::openDevilDetailView() {
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::DEVIL_TOWN)) return;
  std::make_shared<DevilDetail>()->addToScene();
}
