/*
 * Shows the run under way in a hall, and leads from it into the next battle or to its end. The
 * data of the run stays in the DevilTownDB of DevilTownCom; the screen itself remembers only which
 * stage it drew last. Each on_devil_town_data_update goes to showRun(), which closes the screen if
 * there is no run and otherwise redraws it, then lets endIfLost() settle a lost one. The
 * preparation of a battle is left to the deploy screen.
 */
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
  // 0 is no stage, as showRun() turns back before drawing at dup_id 0, so the first monster is
  // always drawn.
  int shownStage_ = 0;
  std::shared_ptr<Widget> panMonster_;
  std::shared_ptr<Widget> panCheck_;
  std::shared_ptr<engine::CheckBox> check_;
  std::shared_ptr<engine::LoadingBar> lbMyHp_;
  std::shared_ptr<engine::LoadingBar> lbMonHp_;
  std::shared_ptr<Widget> panRed_;
};

DevilDetail::DevilDetail() : UIer("DevilDetail", Game->dvTownCom) {
  loadFullCsb("ui/devilTown/detail.csb");
  // The stage is read when the button is pressed, so it is the current one and not that of the
  // time of building.
  const auto study = [this] {
    Game->dungeonCom->openStrategyView(DungeonCom::DevilTown, com_.getDB().getDupData().dup_id);
  };
  bindWidgetList(
      *root_, {
                  {"panMonster", panMonster_},
                  {"panMonster/panName/lbMonHp", lbMonHp_},
                  {"btnStrategy", {this, study}},
                  {"panel_function/btnHero", {this, [] { Game->attendantCom->openAttendantDetailOnMain(); }}},
                  {"panel_function/btnHero/panRed", panRed_},
                  {"panel_function/btnTail", {this, [] { Game->talismanCom->openTalismanDetailUI(); }}},
                  {"panel_function/btnShop", {this, [] { Game->shopCom->openShopUI(E_SHOP_TYPE::RANDOM); }}},
                  {"panel_function/btnRule",
                   {this, [] { common_util::openComContentUI(stringCfgCom.content("devil_town_rule")); }}},
                  {"panel/lbMyHp", lbMyHp_},
                  {"panel/panel_check", panCheck_},
                  {"panel/panel_check/check", check_},
                  {"panel/btnStart", {this, [this] { fight(); }}},
                  {"panel/btnGiveUp", {this, [this] { giveUp(); }}},
                  {"panel/btnPause", {this, [this] { destroy(); }}},
              });
  // Set before the handler is attached, so that it cannot write to the stored choice. In a hall
  // not yet cleared isPassFight() is false whatever is stored, and writing that back would lose a
  // stored "true".
  check_->setSelected(com_.isPassFight());
  check_->setSelectFunction(
      {this, [](engine::CheckBox&, bool isTicked) { DevilTownCom::setPassFight(isTicked); }});
  redrawOn({
      {{GlobalEvent::on_devil_town_data_update}, [this] { showRun(); }},
      {{GlobalEvent::NOTIFY_HUD}, [this] { panRed_->setVisible(checkRedNotify()); }},
  });
}

/// Who leaves the run for now leaves the town.
void DevilDetail::destroy(const engine::Callback& afterClose) {
  // The reference is taken out of the member first, because the screen may be gone after
  // UIer::destroy(), while the DevilTownCom belongs to Game.
  DevilTownCom& com = com_;
  UIer::destroy(afterClose);
  com.closeView();
}

void DevilDetail::showRun() {
  const DevilTownData& run = com_.getDB().getDupData();
  // The run is over, so only this screen closes. Naming UIer skips the override above and with it
  // closeView() of the DevilTownCom.
  if (run.dup_id == 0) return UIer::destroy();
  const auto& stages = EliteDupConfig.dup_id_list(run.eli_dup_id);
  const int place = DevilTownDB::getPlace(run.eli_dup_id, run.dup_id);
  write(*root_, {{"panTitle/txtTitle", EliteDupConfig.name(run.eli_dup_id)},
                 {"panTitle/panPgs/txt", engine::formatText("%d/%d", place, stages.size())}});
  // The box is offered only in a cleared hall, the same condition under which isPassFight() lets
  // the tick count.
  panCheck_->setVisible(com_.isPassDup(run.dup_id));
  showMonster(run.dup_id);
  showHp();
  // Comes last, so that the bars already show the lost HP when the run is settled.
  endIfLost();
}

void DevilDetail::showMonster(int stage) {
  constexpr float kScale = 0.6F;
  // Stores the new stage and compares the old one in one go, so updates that change only HP do not
  // rebuild the figure. From 0 to stage 7 the exchange returns 0 and the monster is drawn; at the
  // next update it returns 7 and the method ends.
  if (std::exchange(shownStage_, stage) == stage) return;
  const std::int64_t monster = DungeonConfig.monster_id(stage);
  write(*panMonster_, {{"panName/txtName", MonsterConfig.name(monster)},
                       {"panName/txtRcmPower_", stringCfgCom.content("dvtown_rcm_power")},
                       {"panName/txtRcmPower", engine::Value(DungeonConfig.commend_power(stage)).print()}});
  showMonsterFigure(get<Widget>(*panMonster_, "img"), monster, kScale);
}

void DevilDetail::showHp() {
  const DevilTownData& run = com_.getDB().getDupData();
  write(*root_, {{"panel/txtMyHp",
                  common_util::getShortString(run.hp_left) + "/" + common_util::getShortString(run.hp_max)}});
  const auto show = [](engine::LoadingBar& bar, std::int64_t left, std::int64_t most) {
    handleProgress(bar, static_cast<double>(left), static_cast<double>(most));
  };
  show(*lbMyHp_, run.hp_left, run.hp_max);
  show(*lbMonHp_, run.mon_hp_left, run.mon_hp_max);
}

/// After the battle that has taken the last HP.
void DevilDetail::endIfLost() {
  DevilTownDB& db = com_.getDB();
  // Both are needed: the flag that the push of devil_end has set, and HP that is really used up.
  // With HP left the flag stays as it is.
  if (!db.getStateEnd() || db.getDupData().hp_left > 0) return;
  // Cleared before the request goes out; otherwise any update arriving meanwhile would come
  // through here and end the run a second time.
  db.setStateEnd(false);
  com_.endRun(stringCfgCom.content("dvtown_no_hp_tips"));
}

void DevilDetail::fight() {
  const DevilTownData& run = com_.getDB().getDupData();
  // Catches a run without HP for which the end flag is not set, and which endIfLost() has
  // therefore passed over. It is settled with the same words instead of going into a battle.
  if (run.hp_left <= 0) return com_.endRun(stringCfgCom.content("dvtown_no_hp_tips"));
  Game->deployCom->openDeployUI({.battle_type = E_BATTLE_TYPE::DEVIL_TOWN, .dup_id = run.dup_id});
}

void DevilDetail::giveUp() {
  // The training hall cannot be given up; the player gets a message and no request is sent.
  if (com_.getEliDupId() == DevilTownCom::kTrainingHall) {
    return Game->tipMsg(stringCfgCom.content("dvtown_cannot_giveup_tips"));
  }
  // Goes through Game and captures nothing, so it does not depend on this screen's members. It is
  // bound to callback2, while callback1 leaves the run alone.
  const auto leave = [] { Game->dvTownCom->endRun(stringCfgCom.content("dvtown_giveup_txt")); };
  Game->tinyCom->showModalDialog({.content = stringCfgCom.content("dvtown_giveup_confirm"),
                                  .callback1 = {this, [] {}},
                                  .callback2 = {this, leave}});
}

}  // namespace

static const ScreenEntry devilDetailEntry("ui.devilTown.DevilDetail", "DevilDetail", [] {
  DevilTownCom& com = *Game->dvTownCom;
  // With a run under way its screen opens at once. Otherwise there would be nothing to show, so
  // hall 1 is entered first and the screen waits for the answer.
  if (com.getDupId() != 0) return com.openDevilDetailView();
  com.c2sSelectBarrier(1, {&com, [&com](const engine::Value&) { com.openDevilDetailView(); }});
});

void DevilTownCom::openDevilDetailView() {
  // Checked before the screen is built, so nothing is created for a player to whom the town is
  // still closed.
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::DEVIL_TOWN)) return;
  std::make_shared<DevilDetail>()->addToScene();
}
