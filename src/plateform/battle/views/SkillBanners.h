#pragma once

#include <memory>
#include <string>

#include "engine/core/Geometry.h"
#include "plateform/battle/models/BattleReport.h"

class Actor;
class BattleSide;
class BattleView;
namespace engine {
class Text;
class Widget;
}  // namespace engine

/// The banners that name what is being played: a companion and its skill, or a talisman.
class SkillBanners : public engine::Object {
 public:
  explicit SkillBanners(BattleView& view);

  void onShowSkillName(SideEnum::Type side, int companion, int skill);
  void onHideSkillName(SideEnum::Type side);
  /// The talisman flies from its gauge to the middle, and all else darkens.
  void onShowFabaoSkillName(const BattleAttack& attack);
  void onHideFabaoSkillName(SideEnum::Type side);

 private:
  void setScreenDark(bool dark);
  /// Left of the enemy in the middle, or of the middle when nobody stands there.
  engine::Vec2 getEnemyPlace(const engine::Widget& banner) const;
  static void playSkillNameAct(engine::Text& label, engine::Widget& banner);
  static void playFabaoSkillNameAct(engine::Text& label, engine::Widget& banner);
  /// A light behind the label, as wide as it is.
  static void addGlow(const engine::Text& label, engine::Widget& banner);
  /// Where the side's talisman floats, as its banner's parent sees it.
  static engine::Vec2 getGauge(const BattleSide& side);

  BattleView& view_;
  engine::Widget& mask_;
};
