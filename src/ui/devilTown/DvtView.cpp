/*
 * Shows one hall of the devil town at a time and lets the player browse, wipe out or challenge it.
 * The hall number held by the view decides what is drawn: browsing changes it, and a full redraw
 * takes the rest from the database and the config tables. A challenge passes several checks and a
 * question before it goes to the server, and the detail view opens when the reply isn't a refusal.
 * The screen itself is made only after the dungeon data has been requested, and a run that is
 * under way puts its detail view on top at once.
 */
#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "config/EliteDupConfig.h"
#include "data/GameCom.h"
#include "data/GameSystemCom.h"
#include "data/StringCfgCom.h"
#include "data/TapRequest.h"
#include "data/Whereabouts.h"
#include "engine/core/Format.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "framework/Texts.h"
#include "types/GlobalEvent.h"
#include "types/SystemFuncType.h"
#include "ui/common/MonsterFigure.h"
#include "ui/common/Rewards.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/Spine.h"
#include "ui/common/UIer.h"
#include "ui/common/WidgetList.h"
#include "ui/devilTown/DevilTownCom.h"
#include "ui/rank/RankCom.h"
#include "ui/shop/ShopCom.h"
#include "ui/shop/ShopPurse.h"
#include "ui/tool/ToolCom.h"
#include "util/common_util/Links.h"
#include "util/common_util/Numbers.h"

using engine::get;
using engine::ImageView;
using engine::Widget;

namespace {

// The button to the next hall is hidden here even when more halls are open.
constexpr int kLastHall = 10;

/// The halls of the devil town, one at a time behind its gate.
class DvtView : public UIer {
 public:
  DvtView();

 private:
  void showTimes();
  void showHall();
  void moveDoor(bool isOpen);
  void showBoss(std::int64_t stage);
  void showNeighbours();

  void browse(int hall);
  void challenge();
  void enter();

  DevilTownCom& com_ = *Game->dvTownCom;
  // Starts at the remembered hall. Browsing changes only this field; what is remembered changes
  // here only when `showHall` has to swap the hall.
  int hall_ = DevilTownCom::getLastEliDupId();
  // The monster whose figure is up, kept so that a redraw doesn't build the same figure again.
  int shownBoss_ = 0;
  // What the door was last told. As it starts open, a first hall that is reached plays no
  // animation, while one that isn't shuts the door.
  bool isDoorOpen_ = true;
  std::shared_ptr<Spine> door_;
  std::shared_ptr<ImageView> bg_;
  std::shared_ptr<ImageView> tipAward_;
  std::shared_ptr<Widget> panMonster_;
  std::shared_ptr<Widget> panLimit_;
  std::shared_ptr<Widget> panBtn_;
  std::shared_ptr<Widget> btnWipe_;
  std::shared_ptr<Widget> btnPre_;
  std::shared_ptr<Widget> btnNext_;
  std::shared_ptr<engine::ListView> lvAward_;
  std::shared_ptr<Widget> item_;
};

DvtView::DvtView() : UIer("DvtView", Game->dvTownCom) {
  loadFullCsb("ui/devilTown/dvtView2.csb");
  bindWidgetList(
      *root_,
      {
          {"bg", bg_},
          {"btnRule", {this, [] { common_util::openComContentUI(stringCfgCom.content("devil_town_rule")); }}},
          {"btnRank", {this, [] { Game->rankCom->openRankUI(E_RANK_TYPE::DEVIL_TOWN); }}},
          {"btnShop", {this, [] { Game->shopCom->openShopUI(E_SHOP_TYPE::RANDOM); }}},
          {"panGate/panHall/panMonster", panMonster_},
          {"panGate/panLimit", panLimit_},
          {"btnPre", btnPre_, {this, [this] { browse(hall_ - 1); }}},
          {"btnNext", btnNext_, {this, [this] { browse(hall_ + 1); }}},
          {"panFoot/tipAward", tipAward_},
          {"panFoot/lvAward", lvAward_},
          {"panFoot/item", item_},
          {"panFoot/panMana/btnAdd", {this, [] { Game->toolCom->openGainWayUI(DevilTownCom::kChallenge); }}},
          {"panFoot/panBtn", panBtn_},
          {"panFoot/panBtn/btnWipe", btnWipe_, {this, [this] { com_.openWipeOutView(hall_); }}},
          {"panFoot/panBtn/btnChallenge", {this, [this] { challenge(); }}},
      });
  bindShopPurse(get<Widget>(*root_, "panFire"), E_SHOP_TYPE::DEVILTOWN);
  door_ = Spine::create("hall_gate", {.isLoop = false});
  get<Widget>(*root_, "panGate/panHall/panDoor").addChild(door_);
  get<Widget>(*root_, "panGate/panHall/panLight").addChild(Spine::create("hall_light"));
  using namespace GlobalEvent;
  redrawOn({
      {{on_devil_town_data_update}, [this] { showTimes(); }},
      {{ON_ROLE_ATTR_ADD, ON_GET_PLAYER_DATA, on_devil_town_data_update}, [this] { showHall(); }},
  });
}

void DvtView::showTimes() {
  constexpr int kMost = 6;
  write(*root_, {{"panFoot/panMana/txtMana",
                  engine::formatText("%d/%d", com_.getDB().getDupData().left_time, kMost)}});
}

/// Newcomers have the training hall, and nobody else.
void DvtView::showHall() {
  const DevilTownDB& db = com_.getDB();
  const bool isTraining = hall_ == DevilTownCom::kTrainingHall;
  // When the two disagree, the hall is swapped: a newcomer on hall 3 is sent to the training hall,
  // and a player who has entered or cleared a hall but still stands in the training hall is sent
  // to hall 1. This comes first because what follows reads `hall_`.
  if (db.isBrandNew() != isTraining) {
    hall_ = isTraining ? 1 : DevilTownCom::kTrainingHall;
    DevilTownCom::setLastEliDupId(hall_);
  }
  // `hall_` must be a key of the table and its stage list must not be empty, for both are used
  // without a check.
  const EliteDupConfigRow& hall = *EliteDupConfig.find(hall_);
  // The last stage stands for the hall: it gives the boss, the background and, once the hall is
  // cleared, the award.
  const std::int64_t last = hall.dup_id_list.back();
  const bool isReached = DevilTownCom::isReached(hall_);
  const bool isPassed = db.isPass(hall_);
  write(*root_, {{"panGate/txtTitle", hall.name},
                 {"panGate/panLimit/txtLimit",
                  stringCfgCom.contentfmt("dvtown_limit", DungeonConfig.name(hall.dup_limit))}});
  panLimit_->setVisible(!isReached);
  moveDoor(isReached);
  showBoss(last);
  bg_->loadTexture("battle/bg/" + DungeonConfig.map_res(last)[0].print() + ".png");
  tipAward_->loadTexture(isPassed ? "gameres/fonts/word/font_yw14.png" : "gameres/fonts/word/font_yw15.png");
  // Until the hall is cleared the list shows its extra award, afterwards the ordinary award of the
  // last stage. The title picture above it is chosen by the same test.
  showRewards(*lvAward_, *item_, isPassed ? DungeonConfig.award(last) : hall.ex_award);
  btnWipe_->setVisible(isPassed);
  // Has to follow the change of visibility, so that the row is laid out with or without the wipe
  // button.
  panBtn_->refreshLayout();
  showNeighbours();
}

void DvtView::moveDoor(bool isOpen) {
  // Stores the new state and compares it with the old one in one step. Going from one open hall to
  // another therefore plays nothing.
  if (std::exchange(isDoorOpen_, isOpen) != isOpen) {
    door_->changeAnimation(isOpen ? "kaimenshuo" : "guanmenshuo");
  }
}

void DvtView::showBoss(std::int64_t stage) {
  constexpr float kScale = 0.6F;
  const auto boss = static_cast<int>(DungeonConfig.monster_id(stage));
  if (std::exchange(shownBoss_, boss) == boss) return;
  showMonsterFigure(*panMonster_, boss, kScale);
}

// Takes the open halls to be numbered from 1 up to their count. With 3 open, hall 1 shows only the
// next button, hall 2 shows both and hall 3 only the previous one. The training hall stands
// outside the numbering and shows neither.
void DvtView::showNeighbours() {
  const bool isNumbered = hall_ != DevilTownCom::kTrainingHall;
  const auto count = static_cast<int>(DevilTownCom::getOpenedDupLst().size());
  const auto show = [](Widget& button, bool isShown, int hall) {
    button.setVisible(isShown);
    // The picture is looked up only for a visible button, since the neighbour may not exist:
    // beside hall 1 it would be hall 0.
    if (isShown) get<ImageView>(button, "img").loadTexture(EliteDupConfig.name_res(hall));
  };
  show(*btnPre_, isNumbered && hall_ > 1, hall_ - 1);
  show(*btnNext_, isNumbered && hall_ < count && hall_ != kLastHall, hall_ + 1);
}

// --- what the player can do there ---

void DvtView::browse(int hall) {
  hall_ = hall;
  showHall();
}

/// A run that is under way goes on: the server's word on how it began may have been lost.
void DvtView::challenge() {
  const DevilTownDB& db = com_.getDB();
  const DevilTownData& data = db.getDupData();
  // Tested before anything about the hall on show, so a run in hall 2 is resumed even while the
  // player looks at hall 5.
  if (data.eli_dup_id != 0) return com_.openDevilDetailView();
  if (!DevilTownCom::isReached(hall_)) {
    return Game->tipMsg(
        stringCfgCom.contentfmt("dvtown_closed", DungeonConfig.name(EliteDupConfig.dup_limit(hall_))));
  }
  // A first entry isn't held back by the challenges left. With 0 left, a hall that has been
  // entered before leads to the ways to gain more, while a new one goes on to the question.
  const bool isEntered = db.isEntered(hall_);
  if (isEntered && data.left_time <= 0) {
    Game->toolCom->openGainWayUI(DevilTownCom::kChallenge);
    return;
  }
  const std::string hp = common_util::getShortString(data.hp_max);
  // The question for a repeated entry also names the 1 challenge; that for a first entry names
  // only the HP. Declining does nothing, and accepting leads to `enter`.
  Game->tinyCom->showModalDialog({.content = isEntered
                                                 ? stringCfgCom.contentfmt("dvtown_challenge_confirm", hp, 1)
                                                 : stringCfgCom.contentfmt("dup_first_enter_tips", hp),
                                  .callback1 = {this, [] {}},
                                  .callback2 = {this, [this] { enter(); }}});
}

void DvtView::enter() {
  // The player may have gone elsewhere before the reply arrives, so the detail view opens only if
  // the place he tapped from is still there.
  const auto begin = [this](const engine::Value& reply) {
    if (!isRefused(reply) && TapRequest::askedFrom()->isStillThere()) com_.openDevilDetailView();
  };
  com_.c2sSelectBarrier(hall_, {this, begin});
}

}  // namespace

static const ScreenEntry dvtViewEntry("ui.devilTown.DvtView", "DvtView",
                                      [] { Game->dvTownCom->openDevilTownView(); });

void DevilTownCom::openDevilTownView() {
  // A closed system ends here with its tip, before a request is sent.
  if (!Game->gameSystemCom->checkSystemOpenAndTips(E_SYSTEM_TYPE::DEVIL_TOWN)) return;
  const auto open = [this] {
    // The hall view is added first, so that the detail view of a running challenge is opened after
    // it.
    std::make_shared<DvtView>()->addToScene();
    if (db_.getDupData().eli_dup_id != 0) openDevilDetailView();
  };
  c2sGetDupData(opening(open));
}
