#include "plateform/battle/views/BattleView.h"

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/views/BattleBars.h"
#include "plateform/battle/views/BattleCamera.h"
#include "plateform/battle/views/BattleEffc.h"
#include "plateform/battle/views/BattleFigures.h"
#include "plateform/battle/views/BattleMenu.h"
#include "plateform/battle/views/Buff.h"
#include "plateform/battle/views/CommentLanes.h"
#include "plateform/battle/views/FinishFlash.h"
#include "plateform/battle/views/HeadCards.h"
#include "plateform/battle/views/Skill.h"
#include "plateform/battle/views/SkillBanners.h"
#include "plateform/battle/views/TalismanShow.h"
#include "ui/common/ScreenEntry.h"
#include "ui/common/WidgetList.h"
#include "util/common_util/Sound.h"

using engine::Value;

static const ScreenEntry screenEntry("plateform.battle.views.BattleView", "BattleView",
                                     [] { Game->battleCom->reqSampleBattle(); });

BattleView::BattleView() : UIer("BattleView") {
  loadFullCsb("ui/battle/battle_main.csb");
  bindWidgetList(*_root, {
                             {"Panel_forclip/Panel_middle/Panel_clip/Panel_bg", _Panel_bg},
                             {"Panel_batBegin", _Panel_batBegin},
                             {"Panel_ForActs/Panel_ForSkill", _Panel_ForSkill},
                         });
  showStage();
  Game->battleCom->setBattleView(this);
  for (const SideEnum::Type side : AllSidesTab) {
    sides_[side == SideEnum::ENEMY ? 1 : 0] = std::make_unique<BattleSide>(*this, side);
  }
  camera_ = std::make_unique<BattleCamera>(*this);
  bars_ = std::make_unique<BattleEffc>(*this);
  figures_ = std::make_unique<BattleFigures>(*this);
  talismans_ = std::make_unique<TalismanShow>(*this);
  menu_ = std::make_unique<BattleMenu>(*this);
  comments_ = std::make_unique<CommentLanes>(*this);
  finish_ = std::make_unique<FinishFlash>(*this);
  banners_ = std::make_unique<SkillBanners>(*this);
  skill_ = std::make_unique<Skill>(*this);
  buff_ = std::make_unique<Buff>(*this);
}

BattleView::~BattleView() = default;

/// The stage's name and background, also for battles that take place nowhere.
void BattleView::showStage() {
  const auto* scene = DungeonConfig.find(Game->battleCom->getBattleDB().getReport().scene_id);
  if (!scene) scene = DungeonConfig.find(BatSceneID::DFT);
  if (!scene) return;
  engine::get<engine::Text>(*_Panel_batBegin, "Panel_center/Panel_txt/txt_battleName").setString(scene->desc);
  std::dynamic_pointer_cast<engine::ImageView>(_Panel_bg)->loadTexture("battle/bg/" +
                                                                       scene->map_res[0].print() + ".png");
}

void BattleView::onEnter() {
  UIer::onEnter();
  common_util::playSoundByConfig("BATTLE");
  const auto listen = [this](const char* event, const std::function<void(BattleSide&, const Value&)>& react) {
    const auto onEvent = [this, react](const Value& data) {
      react(getSide(static_cast<SideEnum::Type>(data["side"].toInt<int>())), data);
    };
    engine::events().listen(event, {this, onEvent}, *this);
  };
  listen(BattleEvent::BATTLE_HP_EVENT, [](BattleSide& side, const Value&) { side.getBars().refreshHP(); });
  listen(BattleEvent::BATTLE_CRIT_EVENT, [this](BattleSide&, const Value&) { camera_->shake(); });
  listen(BattleEvent::BATTLE_HP_BAR_PERCENT_CHANGE_EVENT, [](BattleSide& side, const Value& data) {
    side.getBars().onHPBarPercentChange(data["percent"].toReal());
  });
}

void BattleView::onExit() {
  stopActing();
  UIer::onExit();
}

// --- the opening ---

void BattleView::runSceneAppear() {
  talismans_->initPlayerTalisman();
  camera_->appear();
  const double enemies = getSide(SideEnum::ENEMY).getCards().playHeadCenterAction(0);
  getSide(SideEnum::ME).getCards().playHeadCenterAction(enemies);
}

void BattleView::runBatBeginAct(const engine::Callback& begun) {
  constexpr double kLong = 1.3;
  _Panel_batBegin->setVisible(true);
  wait(kLong, {this, [this, begun] {
                 _Panel_batBegin->setVisible(false);
                 begun();
               }});
}

void BattleView::trueBattlePlay() {
  figures_->initMiddleRole();
  menu_->initSpeed();
}

void BattleView::onFinishShowPlayer() {
  figures_->stepAside();
  getSide(SideEnum::ENEMY).getCards().allBackHead({});
  getSide(SideEnum::ME).getCards().allBackHead({this, [] { Game->battleCom->onAfterAllBackHead(); }});
}

// --- the end ---

void BattleView::stopActing() {
  skill_->stopAllSkillAct();
  _Panel_ForSkill->stopAllActions();
  stopAllActions();
}

void BattleView::onFinish() {
  menu_->setSpeed(BattleSpeed::SpeedOri);
  comments_->removeAllComment();
}

// --- for the controller ---

void BattleView::setPanelMenuVisible(bool visible) { menu_->setPanelMenuVisible(visible); }

void BattleView::addComment(const std::vector<RichElement>& comment, bool isSystem) {
  comments_->addComment(comment, isSystem);
}

void BattleView::onBarrage(bool open) {
  menu_->onBarrage(open);
  if (open) {
    comments_->resumeComment();
  } else {
    comments_->pauseComment();
  }
}

// --- what the turns ask for ---

void BattleView::refreshRoundShow(int round) {
  engine::get<engine::Text>(*_root, "Panel_forclip/Panel_top_r/Panel_round/txt_cur")
      .setString(std::to_string(round));
}

void BattleView::cardFlyOut(const BattleAttack& attack, const engine::Callback& arrived) {
  getSide(attack.attend_part).getCards().cardFlyOut(attack, arrived);
}
void BattleView::cardBack(SideEnum::Type side) { getSide(side).getCards().cardBack(); }
void BattleView::cardBackTopNode(SideEnum::Type side) { getSide(side).getCards().cardBackTopNode(); }
void BattleView::changeMiddleRole(SideEnum::Type side) { figures_->changeMiddleRole(side); }

void BattleView::doSkill(const BattleAttack& attack, const engine::Callback& finished) {
  skill_->doSkill(attack, finished);
}
void BattleView::playBuffs(const std::vector<BuffStep>& steps) { buff_->play(steps); }

void BattleView::showHurt(const TimelineAct& act, const BattleDamage& damage) {
  figures_->showHurt(act, damage);
}
void BattleView::refreshFury(SideEnum::Type side) { getSide(side).getBars().refreshFury(); }
void BattleView::playSkipBattleGuide() { menu_->playSkipBattleGuide(); }

void BattleView::wait(double seconds, const engine::Callback& then) {
  _Panel_ForSkill->doSthDelay(then, seconds);
}
