/*
 * Shows one floor of a tower and lets the player fight, sweep or look up help. The screen keeps
 * its own floor_ beside the server's state in the TowerDB; when a state push puts the database
 * ahead, catchUp() plays the climb and moves floor_ on. At the end stands TowerCom::openTower(),
 * which asks for the state before it builds the screen.
 */
#include "GameClass.h"
#include "config/BattleRestrainConfig.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/common/Rewards.h"
#include "ui/common/SystemButton.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/common/tower/Tower.h"
#include "ui/common/tower/TowerCom.h"
#include "ui/common/tower/TowerDB.h"
#include "ui/common/tower/TowerScene.h"
#include "ui/deploy/DeployCom.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/rank/RankCom.h"
#include "ui/talisman/TalismanCom.h"
#include "util/common_util/Links.h"

using engine::get;
using engine::Widget;

namespace {

/// The floor to fight. When it has been passed, the player climbs to the next one.
class TowerUI : public UIer {
 public:
  explicit TowerUI(TowerCom& com);
  void destroy(const engine::Callback& afterClose = {}) override;

 private:
  void bindWays();
  void catchUp();
  void showFloor();
  void showMonster();

  void challenge();
  void sweep();
  void openHalo();

  TowerCom& com_;
  // These initialisers depend on the order of declaration: com_ has to come before tower_ and db_,
  // and db_ before floor_.
  const Tower& tower_ = com_.getTower();
  const TowerDB& db_ = com_.getDB();
  int floor_ = db_.getCurDupId();  // the one that shows
  std::shared_ptr<Widget> panMain_;
  std::shared_ptr<Widget> panDetail_;
  std::shared_ptr<engine::ListView> lvReward_;
  std::shared_ptr<Widget> item_;
  std::shared_ptr<Widget> btnGo_;
  std::shared_ptr<Widget> btnSweep_;
  std::unique_ptr<TowerScene> scene_;
};

TowerUI::TowerUI(TowerCom& com) : UIer(com.getTower().screen, &com), com_(com) {
  loadFullCsb(tower_.layout);
  const auto explain = [this] { common_util::openComContentUI(stringCfgCom.content(tower_.rules)); };
  bindWidgetList(*root_, {
                             {"panMain", panMain_},
                             {"panMain/panDetail", panDetail_},
                             {"panMain/panDetail/lvReward", lvReward_},
                             {"panMain/panDetail/item", item_},
                             {"panMain/panDetail/panBtn/btnGo", btnGo_, {this, [this] { challenge(); }}},
                             {"panMain/panDetail/panBtn/btnSweep", btnSweep_, {this, [this] { sweep(); }}},
                             {"panMain/panDetail/panTimes/btnAdd", {this, [this] { com_.buyTimes(); }}},
                             {"panMain/btnRule", {this, explain}},
                         });
  bindWays();
  // The scene must exist before showMonster() and catchUp() run, since both use it unchecked.
  scene_ = std::make_unique<TowerScene>(*panMain_);
  showMonster();
  redrawOn({{{tower_.state}, [this] { catchUp(); }}});
}

/// Each tower has some of them.
void TowerUI::bindWays() {
  const struct {
    const char* name;
    E_SYSTEM_TYPE::Type system;
    std::function<void()> open = {};
  } ways[] = {
      {"panAttendant", E_SYSTEM_TYPE::ATTENDANT, [] { Game->attendantCom->openAttendantDetailOnMain(); }},
      {"panTalisman", E_SYSTEM_TYPE::TALISMAN, [] { Game->talismanCom->openTalismanDetailUI(); }},
      {"panRank", E_SYSTEM_TYPE::RANK, [] { Game->rankCom->openRankUI(E_RANK_TYPE::MONSTER_DUP); }},
      {"panTool", E_SYSTEM_TYPE::TOOL},
      {"panShop", E_SYSTEM_TYPE::RANDOM_SHOP_TAL},
  };
  for (const auto& [name, system, open] : ways) {
    // A layout may lack any of these buttons, and its entry is then skipped. The last two entries
    // have no function of their own, so bindSystem gets an empty callback for them.
    auto* const button = engine::find<Widget>(*root_, name);
    if (button) bindSystem(*button, system, open ? engine::Callback{this, open} : engine::Callback());
  }
  // floor_ is read at the click, so the strategy belongs to the floor that shows then, also after
  // a climb.
  const auto study = [this] {
    Game->dungeonCom->openStrategyView(tower_.strategyKind, db_.getFloor(floor_).stage);
  };
  bindClickFunc(get<Widget>(*root_, "panStrateg"), {this, study});
}

void TowerUI::destroy(const engine::Callback& afterClose) {
  UIer::destroy(afterClose);
  Game->dispatchCustomEvent(tower_.onClosed);
}

/// Also after a battle, of which this screen has heard nothing.
void TowerUI::catchUp() {
  // A push that comes during a climb is not lost: the database already has it, and onArrived calls
  // this method again.
  if (scene_->isClimbing()) return;
  showFloor();
  // After a win on floor 5 the database says 6, and the climb starts. On the top floor
  // getCurDupId() stays where it is, so a win there only redraws. If several floors were passed
  // meanwhile, say up to 8, one climb leads straight from 5 to 9.
  if (db_.getCurDupId() <= floor_) return;
  const auto onFallen = [this] {
    // Has to change first, because both calls below read floor_.
    floor_ = db_.getCurDupId();
    showMonster();
    showFloor();
  };
  const auto onArrived = [this] {
    panDetail_->setVisible(true);
    catchUp();
  };
  // The details stay hidden until the arrival, although onFallen already fills them for the next
  // floor.
  panDetail_->setVisible(false);
  scene_->climb({this, onFallen}, {this, onArrived});
}

void TowerUI::showFloor() {
  const TowerFloor& floor = db_.getFloor(floor_);
  // A floor that has been passed stays on show only at the top of the tower. It then offers the
  // sweep rewards and no fight.
  const bool isPassed = db_.isPassed(floor_);
  write(*panMain_,
        {{"panTitle/txt", floor.name},
         {"panDetail/txtAward", stringCfgCom.content(isPassed ? "tower_top" : "tower_first_award")},
         {"panDetail/panTimes/txt", engine::formatText("%d/%d", db_.getSweepTimes(), Tower::kSweeps)}});
  showRewards(*lvReward_, *item_, isPassed ? floor.sweepAward : floor.firstAward);
  btnGo_->setVisible(!isPassed);
  // Depends on any floor passed, not on the one that shows, because sweep() takes the last floor
  // passed. On floor 1 with nothing passed there is no button.
  btnSweep_->setVisible(db_.getPassDupID() > 0);
}

void TowerUI::showMonster() {
  const TowerMonster monster = db_.getCurMonsterData(floor_);
  scene_->showMonster(monster.spine_ani);
  write(*panMain_, {{"panFigures/panMonster/panName/txt", monster.name}});
  // The halo is optional in the layout. Where it exists, it is hidden for a monster whose
  // restrain_id has no row, so that nothing of the previous monster's halo remains in view.
  auto* const halo = engine::find<Widget>(*panMain_, "panFigures/panMonster/imgHalo");
  if (!halo) return;
  const auto* row = BattleRestrainConfig.find(monster.restrain_id);
  halo->setVisible(row != nullptr);
  if (!row) return;
  get<engine::ImageView>(*halo, "img").loadTexture(engine::formatText("battle/bufficon/%d.png", row->icon));
  write(*halo, {{"txt", row->type_title}});
  bindClickFunc(*halo, {this, [this] { openHalo(); }});
}

void TowerUI::challenge() {
  // The stage and the floor are different numbers: dup_id takes the stage from the table of
  // floors, monster_dup_id the floor itself.
  Game->deployCom->openDeployUI(
      {.battle_type = tower_.battleKind, .dup_id = db_.getFloor(floor_).stage, .monster_dup_id = floor_});
}

void TowerUI::sweep() {
  // Without sweeps left the button leads to buying, and the sweep screen does not open.
  if (db_.getSweepTimes() <= 0) return com_.buyTimes();
  com_.openSweeps(db_.getPassDupID());
}

/// The keys of resonances in the tower are 100 + race × 10 + count.
void TowerUI::openHalo() {
  constexpr int kTower = 100;
  constexpr int kLeast = 3;
  // A key of 134 gives race (134 - 100) / 10 = 3 and count 134 % 10 = 4. The count needs no
  // subtraction, as the other parts are multiples of ten. With race 0, as in 104, the count in the
  // key is passed over and kLeast is used.
  const int resonance = db_.getCurMonsterData(floor_).restrain_id;
  const int race = (resonance - kTower) / 10;
  Game->deployCom->openHaloUI(race, race == 0 ? kLeast : resonance % 10, {.battle_type = tower_.battleKind});
}

}  // namespace

// The steps run from the bottom up: first the check that the system is open, then the request,
// then the screen. The request comes before the screen because TowerUI reads its floor_ from the
// database while it is constructed. The new pointer is not kept here, so the screen lives on only
// if addToScene() has it held elsewhere.
void TowerCom::openTower() {
  const auto open = [this] { std::make_shared<TowerUI>(*this)->addToScene(); };
  const auto ask = [this, open] { request(tower_.state, {0}, opening(open)); };
  Game->gameSystemCom->checkSystemOpenAndTips(tower_.system, {this, ask});
}
