/*
 * Carries the battle screen from a dimmed stage to its end. Construction binds the layout, builds
 * the two sides and then the parts, and hides the panels; after that the opening methods are
 * called from outside, each starting timed steps that end in a callback. Delays go through `wait`,
 * whose timers hang on one panel so that `stopActing` can drop them together. HP changes and
 * critical hits arrive as events and are routed by their "side" field, while the turns call the
 * `BattleShow` methods directly.
 */
#include "plateform/battle/views/BattleView.h"

#include "GameClass.h"
#include "config/DungeonConfig.h"
#include "engine/Engine.h"
#include "engine/core/Format.h"
#include "engine/core/Random.h"
#include "engine/draw/Picture.h"
#include "engine/scene/Action.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "lib/SubPkgHandler.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/models/SkillEditorCom.h"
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
#include "ui/common/ScreenFit.h"
#include "ui/common/WidgetList.h"
#include "ui/common/WidgetLooks.h"
#include "ui/role/DhRank.h"
#include "util/common_util/Sound.h"

namespace action = engine::action;
using engine::Value;

static const ScreenEntry battleViewEntry("plateform.battle.views.BattleView", "BattleView",
                                         [] { Game->battleCom->queryTestBattle(); });

// The order matters: widgets are bound before `showStage` uses them, and the sides exist before
// the parts, since each part receives this view and may ask for a side at once, as `Buff` does in
// its constructor. `prepareOpening` comes last because it works on the sides' cards.
BattleView::BattleView() : UIer("BattleView") {
  loadFullCsb("ui/battle/battle_main.csb");
  bindWidgetList(*root_, {
                             {"Panel_forclip/Panel_middle/Panel_clip/Panel_bg", panel_bg_},
                             {"Panel_forclip/Panel_bottom_player/imgLedge", imgLedge_},
                             {"Panel_batBegin", panel_batBegin_},
                             {"Panel_ForActs/Panel_ForSkill", panel_ForSkill_},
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
  prepareOpening();
}

BattleView::~BattleView() = default;

/// The stage's name and background, also for battles that take place nowhere.
void BattleView::showStage() {
  const auto* scene = DungeonConfig.find(Game->battleCom->getBattleDB().getReport().scene_id);
  // An unknown scene falls back to the default one; if that has no row either, the layout keeps
  // the name and pictures it was loaded with.
  if (!scene) scene = DungeonConfig.find(BatSceneID::DFT);
  if (!scene) return;
  engine::get<engine::Text>(*panel_batBegin_, "Panel_center/Panel_txt/txt_battleName").setString(scene->desc);
  const std::string ground = "battle/bg/" + scene->map_res[0].print();
  panel_bg_->loadTexture(ground + ".png");
  imgLedge_->loadTexture(ground + "-ledge.png");
  // The ledge shows only on screens with height to spare; at 0 it stays hidden.
  imgLedge_->setVisible(getAdaptSpaceSize().height > 0);
}

void BattleView::onEnter() {
  UIer::onEnter();
  common_util::playSoundByConfig("BATTLE");
  // Wraps a reaction so that it gets the side the event speaks of. `react` is captured by value
  // because the listener is called long after this local helper is gone. `getSide` maps whatever
  // isn't ENEMY to the player's side, NONE included.
  const auto listen = [this](const char* event, const std::function<void(BattleSide&, const Value&)>& react) {
    const auto onEvent = [this, react](const Value& data) {
      react(getSide(data["side"].toEnum(SideEnum::ME, SideEnum::ENEMY, SideEnum::NONE)), data);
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
  // Pending delays are dropped before the base class leaves, so their callbacks don't reach a
  // screen that is no longer shown.
  stopActing();
  UIer::onExit();
}

// --- the opening ---

/// All that comes in later is out of sight.
void BattleView::prepareOpening() {
  constexpr double kUntilTalismans = 0.5;
  constexpr int kDim = 130;
  BattleComments& comments = Game->battleCom->getComments();
  comments.refreshIsOpenBarrage();
  Game->battleCom->setIsOpenBarrage(comments.getIsOpenBarrage(), false);
  setPanelsVisible(false);
  // The ground stays dim behind the cards until `onFinishShowPlayer` fades it in.
  for (const auto& ground : {panel_bg_, imgLedge_}) ground->setOpacity(kDim);
  for (const auto& side : sides_) {
    showName(*side);
    side->getCards().putHeadCenter();
  }
  wait(kUntilTalismans, {this, [this] { talismans_->initBatTalItemForShow(); }});
  Game->subPkgHandler->JustDoRepeatCreateOrDown(1);
}

void BattleView::showName(const BattleSide& side) {
  const BattleTeam& team = side.getTeam();
  // The leader's portrait is shown only for a team without talismans.
  engine::get<engine::Widget>(side.panel, "Panel_head").setVisible(team.talismans.empty());
  fitIconSize(engine::get<engine::ImageView>(side.panel, "Panel_head/head"),
              engine::formatText("gameres/icon/monster/%d.png", team.lead));
  auto& name = engine::get<engine::Text>(side.panel, "Panel_name/txt");
  name.setString(team.attend_name);
  // Without a positive `dh` the name keeps the colour of the layout.
  if (team.dh > 0) changeColor(name, DhRank::getDHNameColor(team.dh), ColorMode::C2);
}

void BattleView::setPanelsVisible(bool visible) {
  for (const auto& side : sides_) {
    side->panel.setVisible(visible);
    side->panelR.setVisible(visible);
  }
}

void BattleView::runSceneAppear() {
  constexpr double kUntilCards = 0.4;
  talismans_->initPlayerTalisman();
  camera_->appear();
  wait(kUntilCards, {this, [this] {
                       // The enemy's cards must be started first: the value their call returns is
                       // the argument for the player's.
                       const double enemies = getSide(SideEnum::ENEMY).getCards().playHeadCenterAction(0);
                       getSide(SideEnum::ME).getCards().playHeadCenterAction(enemies);
                     }});
}

// The banner waits 0.5 s, grows for 0.3 s and beats five times for 0.1 s, so `endBanner` runs
// after about 1.3 s and `begun` 0.5 s later, at 1.8 s. Frame updates start here too, which means
// that the menu's update and the picture purge don't run before this call.
void BattleView::runBatBeginAct(const engine::Callback& begun) {
  constexpr double kUntilBanner = 0.5;
  constexpr int kBeats = 5;
  constexpr double kBeat = 0.1;
  scheduleUpdate({this, [this](double dt) { updateFunc(dt); }});
  auto& banner = engine::get<engine::Widget>(*panel_batBegin_, "Panel_center");
  banner.setScale(0);
  // Scale and opacity are zeroed before the panel turns visible, or the banner would flash up at
  // full size.
  banner.setOpacity(0);
  std::vector<engine::ActionPtr> steps{
      action::delay(kUntilBanner),
      action::call({this, [this] { panel_batBegin_->setVisible(true); }}),
      action::together({action::fadeIn(0.2), action::scaleTo(0.3, 1.12F)}),
  };
  for (int i = 0; i < kBeats; ++i) {
    // The sizes, between 0.8 and 1, are drawn now while the list is built, not when each beat
    // plays.
    steps.push_back(action::scaleTo(kBeat, static_cast<float>(engine::randomSource().real(0.8, 1))));
  }
  steps.push_back(action::call({this, [this, begun] { endBanner(begun); }}));
  banner.runSeq(std::move(steps));
}

void BattleView::endBanner(const engine::Callback& begun) {
  playActShowUI();
  panel_batBegin_->runAction(action::fadeOut(0.5));
  wait(0.2, {this, [] { common_util::playSoundByConfig("battle_begin"); }});
  // Matches the length of the fade, so the panel is hidden just as it has become transparent.
  // `begun` is copied into the lambda because the reference may not outlive this call. The side
  // panels, due after 1.1 s, are still to come when it runs.
  wait(0.5, {this, [this, begun] {
               panel_batBegin_->setVisible(false);
               begun();
             }});
}

void BattleView::playActShowUI() {
  constexpr double kUntilPanels = 1.1;
  const auto showPanels = [this] {
    setPanelsVisible(true);
    comments_->onPanelsShown();
    getSide(SideEnum::ENEMY).getBars().runHPBarZeroToFull({});
    // Only the player's bar carries a callback, so the menu is asked for once and not once per
    // side.
    getSide(SideEnum::ME).getBars().runHPBarZeroToFull({this, [this] { menu_->showPanelMenu(); }});
  };
  wait(kUntilPanels, {this, showPanels});
}

void BattleView::trueBattlePlay() {
  figures_->initMiddleRole();
  menu_->initSpeed();
}

void BattleView::onFinishShowPlayer() {
  constexpr double kLight = 0.33;
  figures_->stepAside();
  for (const auto& ground : {panel_bg_, imgLedge_}) ground->runAction(action::fadeIn(kLight));
  getSide(SideEnum::ENEMY).getCards().allBackHead({});
  // The enemy's cards get an empty callback; the controller goes on when the player's are back,
  // and is told a single time.
  getSide(SideEnum::ME).getCards().allBackHead({this, [] { Game->battleCom->onAfterAllBackHead(); }});
}

void BattleView::updateFunc(double dt) {
  constexpr double kUntilPurge = 3;
  menu_->update(dt);
  sincePurge_ += dt;
  // Purges on the first frame that takes the sum past 3 s: 2.99 + 0.02 = 3.01 does, exactly 3
  // doesn't. The sum then restarts at 0 and the surplus is dropped, which is fine for a rough
  // interval.
  if (sincePurge_ <= kUntilPurge) return;
  sincePurge_ = 0;
  engine::pictures().removeUnused();  // skeletons are shown again and again
}

// --- the end ---

void BattleView::stopActing() {
  skill_->stopAllSkillAct();
  // Drops the delays set by `wait` together with their callbacks, so a step of the opening or of a
  // turn that was still due won't start.
  panel_ForSkill_->stopAllActions();
  stopAllActions();
}

void BattleView::onFinish() {
  // Takes back the speed that `trueBattlePlay` put into effect through `initSpeed`.
  menu_->setSpeed(BattleSpeed::SpeedOri);
  comments_->removeAllComment();
}

// --- for the controller ---

void BattleView::setPanelMenuVisible(bool visible) { menu_->setPanelMenuVisible(visible); }

void BattleView::addComment(const std::vector<RichElement>& comment, bool isSystem) {
  comments_->addComment(comment, isSystem);
}

// Switching the comments off only pauses them, so they can go on when switched on again; they are
// removed in `onFinish`.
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
  engine::get<engine::Text>(*root_, "Panel_forclip/Panel_top_r/Panel_round/txt_cur")
      .setString(std::to_string(round));
}

void BattleView::cardFlyOut(const BattleAttack& attack, const engine::Callback& arrived) {
  getSide(attack.attend_part).getCards().cardFlyOut(attack, arrived);
}
void BattleView::cardBack(SideEnum::Type side) { getSide(side).getCards().cardBack(); }
void BattleView::cardBackTopNode(SideEnum::Type side) { getSide(side).getCards().cardBackTopNode(); }
void BattleView::changeMiddleRole(SideEnum::Type side) { figures_->changeMiddleRole(side); }

// With a skill editor present, the end of the skill is reported to the editor, which is handed
// `finished` to pass on. Without one, `finished` goes straight to the skill. Either way the skill
// is played by the same part.
void BattleView::doSkill(const BattleAttack& attack, const engine::Callback& finished) {
  SkillEditorCom* const editor = Game->battleCom->getSkillEditor();
  if (!editor) return skill_->doSkill(attack, finished);
  skill_->doSkill(attack, {editor, [editor, finished] { editor->onSkillFinish(finished); }});
}
void BattleView::playBuffs(const std::vector<BuffStep>& steps) { buff_->play(steps); }

void BattleView::showHurt(const TimelineAct& act, const BattleDamage& damage) {
  figures_->showHurt(act, damage);
}
void BattleView::refreshFury(SideEnum::Type side) { getSide(side).getBars().refreshFury(); }
void BattleView::playSkipBattleGuide() { menu_->playSkipBattleGuide(); }

// Use this for whatever must end with the battle: a timer on another widget would survive the
// `stopAllActions` that `stopActing` calls on this panel.
void BattleView::wait(double seconds, const engine::Callback& then) {
  panel_ForSkill_->doSthDelay(then, seconds);
}
