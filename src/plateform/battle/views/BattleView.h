#pragma once

#include <array>
#include <memory>
#include <vector>

#include "engine/widgets/ImageView.h"
#include "plateform/battle/models/BattleShow.h"
#include "plateform/battle/views/BattleSide.h"
#include "ui/common/UIer.h"
#include "util/RichMessage.h"

class BattleCamera;
class BattleEffc;
class BattleFigures;
class BattleMenu;
class Buff;
class CommentLanes;
class FinishFlash;
class Skill;
class SkillBanners;
class TalismanShow;

/// The screen of a battle. It puts its parts together, leads through the opening, and hands what the turns
/// ask for to the part that shows it.
class BattleView : public UIer, public BattleShow {
 public:
  BattleView();
  ~BattleView() override;

  // --- the opening, in this order ---
  /// The camera comes closer, and the cards slide into the middle.
  void runSceneAppear();
  /// The banner with the stage's name; `begun` is called when it has gone.
  void runBatBeginAct(const engine::Callback& begun);
  /// The first enemy steps into the middle, and the player's speed counts.
  void trueBattlePlay();
  /// The leaders step aside, and the cards go to their places.
  void onFinishShowPlayer();

  // --- the end ---
  /// Whatever moves stays where it is.
  void stopActing();
  /// The result is about to show.
  void onFinish();

  // --- for the controller ---
  void setPanelMenuVisible(bool visible);
  void addComment(const std::vector<RichElement>& comment, bool isSystem);
  void onBarrage(bool open);

  // --- what the turns ask for ---
  void refreshRoundShow(int round) override;
  void cardFlyOut(const BattleAttack& attack, const engine::Callback& arrived) override;
  void cardBack(SideEnum::Type side) override;
  void cardBackTopNode(SideEnum::Type side) override;
  void changeMiddleRole(SideEnum::Type side) override;
  void doSkill(const BattleAttack& attack, const engine::Callback& finished) override;
  void playBuffs(const std::vector<BuffStep>& steps) override;
  void showHurt(const TimelineAct& act, const BattleDamage& damage) override;
  void refreshFury(SideEnum::Type side) override;
  void playSkipBattleGuide() override;
  void wait(double seconds, const engine::Callback& then) override;

  // --- its parts ---
  BattleSide& getSide(SideEnum::Type side) const { return *sides_[side == SideEnum::ENEMY ? 1 : 0]; }
  BattleCamera& getCamera() const { return *camera_; }
  BattleEffc& getBatEffcNode() const { return *bars_; }
  BattleFigures& getFigures() const { return *figures_; }
  TalismanShow& getTalismans() const { return *talismans_; }
  BattleMenu& getMenu() const { return *menu_; }
  CommentLanes& getComments() const { return *comments_; }
  FinishFlash& getFinish() const { return *finish_; }
  SkillBanners& getBanners() const { return *banners_; }
  Skill& getSkill() const { return *skill_; }
  Buff& getBuff() const { return *buff_; }
  engine::ImageView& getBG() const { return *panel_bg_; }

 protected:
  void onEnter() override;
  void onExit() override;

 private:
  void showStage();
  void showName(const BattleSide& side);
  void prepareOpening();
  void endBanner(const engine::Callback& begun);
  /// The panels of both sides come in with their bars filling, and then the menu.
  void playActShowUI();
  void setPanelsVisible(bool visible);
  void updateFunc(double dt);

  std::shared_ptr<engine::ImageView> panel_bg_;
  std::shared_ptr<engine::ImageView> imgLedge_;  // under the player's leader
  std::shared_ptr<engine::Widget> panel_batBegin_;
  std::shared_ptr<engine::Widget> panel_ForSkill_;  // for delays, which end with the battle
  std::array<std::unique_ptr<BattleSide>, 2> sides_;
  std::unique_ptr<BattleCamera> camera_;
  std::unique_ptr<BattleEffc> bars_;
  std::unique_ptr<BattleFigures> figures_;
  std::unique_ptr<TalismanShow> talismans_;
  std::unique_ptr<BattleMenu> menu_;
  std::unique_ptr<CommentLanes> comments_;
  std::unique_ptr<FinishFlash> finish_;
  std::unique_ptr<SkillBanners> banners_;
  std::unique_ptr<Skill> skill_;
  std::unique_ptr<Buff> buff_;
  double sincePurge_ = 0;  // since what nobody shows has been forgotten
};
