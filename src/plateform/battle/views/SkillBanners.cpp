/*
 * Plays two banners for each side of a battle: one that pops up a skill's name, and one that
 * carries a talisman between the fury gauge and the middle of the screen. The show methods fill in
 * the labels, stop what still runs and start new actions. onHideFabaoSkillName has to follow
 * onShowFabaoSkillName, since it lightens the screen and brings back the gauge's own picture.
 * Effects hang under the banners as named children, and a repeated show finds and replaces them by
 * those names. The widgets belong to the sides, so the only lasting state is in them.
 */
#include "plateform/battle/views/SkillBanners.h"

#include "GameClass.h"
#include "config/BaseAttendantConfig.h"
#include "config/BaseTalismanConfig.h"
#include "config/SkillConfig.h"
#include "data/StringCfgCom.h"
#include "engine/anim/Skeleton.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Display.h"
#include "plateform/battle/views/BattleActor.h"
#include "plateform/battle/views/BattleFigures.h"
#include "plateform/battle/views/BattleView.h"
#include "plateform/battle/views/TalismanShow.h"
#include "ui/common/WidgetLooks.h"
#include "util/common_util/Nodes.h"

namespace action = engine::action;
using engine::get;
using engine::Text;
using engine::Vec2;
using engine::Widget;

namespace {

constexpr const char* kGlow = "speak_light";
constexpr const char* kGlowPath = "battle/skill/speak_light/skeleton";
constexpr const char* kTalisman = "spine_talisman";

std::string nameOf(int skill) {
  const auto* row = SkillConfig.find(skill);
  return row ? row->name : "";
}

// A name without a child is skipped, so the first show can call this as well as later ones.
void removeOld(Widget& banner, std::initializer_list<const char*> names) {
  for (const char* name : names) {
    if (engine::Node* old = banner.getChildByName(name)) old->removeSelf();
  }
}

}  // namespace

SkillBanners::SkillBanners(BattleView& view)
    : view_(view), mask_(get<Widget>(view.getRoot(), "Panel_forclip/Panel_middle/Panel_clip/pan_mask")) {}

// --- a companion's skill ---

void SkillBanners::onShowSkillName(SideEnum::Type which, int who, int skill) {
  const std::string name = nameOf(skill);
  if (name.empty()) return;
  const BattleSide& side = view_.getSide(which);
  auto& label = get<Text>(side.skillBanner, "txt_skillname");
  const auto* companion = BaseAttendantConfig.find(who);
  // The companion's name is left out when it has no row in the table, or when the side is the
  // enemy's and its team is an NPC's.
  const bool isNamed = companion && (side.isMe() || !side.getTeam().isNPC());
  label.setString(isNamed ? companion->name + "·" + name : name);
  // Only the enemy's banner is moved to a figure; the player's own stays where it already is.
  if (!side.isMe()) side.skillBanner.setPosition(getEnemyPlace(side.skillBanner));
  playSkillNameAct(label, side.skillBanner);
}

Vec2 SkillBanners::getEnemyPlace(const Widget& banner) const {
  constexpr Vec2 kAside{-100, 0};
  const BattleActor* role = view_.getFigures().getMainRoleSpine(SideEnum::ENEMY);
  engine::Skeleton* skeleton = role ? role->getSkeleton() : nullptr;
  // The bone's position is in the skeleton's space and the centre in the display's, so both are
  // brought to world coordinates before the banner's parent converts them. The shift to the left
  // is added afterwards and so counts in the parent's units.
  const Vec2 world =
      skeleton ? skeleton->convertToWorld(skeleton->getBonePosition("half_body")) : display().center();
  return banner.getParent()->convertToNode(world) + kAside;
}

void SkillBanners::playSkillNameAct(Text& label, Widget& banner) {
  constexpr double kGrow = 0.4;
  constexpr const char* kSweep = "speak_light_run";
  // A skill shown while the last one is still up would otherwise pile up lights. The sweep removes
  // itself at its end, but the glow stays until the next show takes it away here.
  removeOld(banner, {kGlow, kSweep});
  // An earlier growth that still runs would work against the scale set to 0 below.
  banner.stopAllActions();
  banner.setVisible(true);
  banner.setScale(0);
  banner.runAction(action::scaleTo(kGrow, 1));
  addGlow(label, banner);

  const float width = label.getContentWidth();
  const auto sweep = std::make_shared<BattleActor>(kGlowPath, Actor::Params{.ani = "animation1"});
  sweep->setName(kSweep);
  sweep->setPosition({label.getPositionX() - width / 2, label.getPositionY()});
  banner.addChild(sweep);
  // The light starts half a width left of the label's position and travels 1/4 + 3/4 + 1/4 of the
  // width. For a label 200 wide it goes from -100 to +150 in 0.96 seconds, quick at both ends and
  // slower across the text.
  sweep->runSeq({action::moveBy(0.15, {width / 4, 0}), action::moveBy(0.66, {width * 3 / 4, 0}),
                 action::moveBy(0.15, {width / 4, 0}), action::removeSelf()});
}

void SkillBanners::addGlow(const Text& label, Widget& banner) {
  const auto glow = std::make_shared<BattleActor>(kGlowPath, Actor::Params{.ani = "animation"});
  glow->setName(kGlow);
  glow->setPosition(label.getPosition());
  banner.addChild(glow, -1);
  const float width = glow->getBoundSize().width;
  // Only the width is stretched: a label of 300 over a glow of 150 gives 2. The check keeps a glow
  // without bounds from causing a division by zero.
  if (width > 0) glow->setScale(label.getContentWidth() / width, 1);
}

// Just hides the banners. The dark screen and the gauge's hidden picture are undone by
// onHideFabaoSkillName alone.
void SkillBanners::onHideSkillName(SideEnum::Type side) {
  view_.getSide(side).skillBanner.setVisible(false);
  view_.getSide(side).talismanBanner.setVisible(false);
}

// --- a talisman ---

void SkillBanners::setScreenDark(bool dark) {
  // Both sides and the menu change together, whichever side attacks.
  mask_.setVisible(dark);
  for (const SideEnum::Type side : AllSidesTab) {
    const BattleSide& widgets = view_.getSide(side);
    for (Widget* panel : {&widgets.panel, &widgets.panelR, &widgets.headArea}) setWidgetIsDark(*panel, dark);
  }
  setWidgetIsDark(get<Widget>(view_.getRoot(), "Panel_forclip/Panel_menu"), dark);
}

Vec2 SkillBanners::getGauge(const BattleSide& side) {
  // Going through world coordinates, the gauge and the banner needn't share a parent.
  const Vec2 world = common_util::worldMiddleOf(get<Widget>(side.fury, "imgfabao"));
  return side.talismanBanner.getParent()->convertToNode(world);
}

void SkillBanners::onShowFabaoSkillName(const BattleAttack& attack) {
  constexpr double kFlight = 0.5;
  constexpr float kSize = 2.5F;
  constexpr float kDim = 0.5F;
  const BattleSide& side = view_.getSide(attack.attend_part);
  Widget& banner = side.talismanBanner;
  auto& img = get<Widget>(banner, "img");
  auto& label = get<Text>(banner, "txt_skillname");
  setScreenDark(true);
  if (!attack.dam_list.empty()) view_.getFigures().setLeaderLight(attack.attend_part, kDim);

  // This general text remains when the side has no main talisman or the talisman has no row.
  std::string name = stringCfgCom.content("bat_talisman");
  if (const BattleTalisman* talisman = side.getTeam().getMainTalisman()) {
    if (const auto* row = BaseTalismanConfig.find(talisman->tal_tid)) name = row->name;
    // The figure is built at the first show and kept under its name, so later shows reuse it.
    if (!img.getChildByName(kTalisman)) {
      if (const auto figure = TalismanShow::createTalSpine(*talisman, img)) figure->setName(kTalisman);
    }
  }
  if (auto* figure = dynamic_cast<BattleActor*>(img.getChildByName(kTalisman))) {
    figure->setGrayNum(1);
    figure->doActOpacity(0.1, 255);
  }
  label.setString(nameOf(attack.skill_id));
  label.setVisible(false);
  get<Text>(label, "txt_fbname").setString(name);
  label.refreshLayout();  // the name stands below the middle of the skill's

  // The talisman would be seen twice while its banner is out. The landing in onHideFabaoSkillName
  // shows this picture again.
  get<Widget>(side.fury, "imgfabao").setVisible(false);
  banner.stopAllActions();
  banner.setVisible(true);
  // The flight begins wherever the banner stands, so it must be put at the gauge before moveTo
  // starts.
  banner.setPosition(getGauge(side));
  const Vec2 target = display().center() + Vec2{0, side.at.talismanBanner};
  banner.runSeq({action::moveTo(kFlight, banner.getParent()->convertToNode(target)),
                 action::call({&banner, [&label, &banner] { playFabaoSkillNameAct(label, banner); }})});
  // Ends the endless bobbing that playFabaoSkillNameAct may have left on the picture.
  img.stopAllActions();
  img.setScale(1);
  img.runAction(action::scaleTo(kFlight, kSize));
}

// Runs when the banner has arrived. The name grows for 0.4 seconds, stays for 1 and swells away in
// 0.15, so it is gone after 1.55. Visibility and opacity are set anew because the show hid the
// label and an earlier run faded it out.
void SkillBanners::playFabaoSkillNameAct(Text& label, Widget& banner) {
  constexpr const char* kEmblem = "speak_light_run";
  constexpr const char* kGround = "fb_speak_bg";
  constexpr float kBob = 20;
  constexpr double kBobTime = 0.8;
  constexpr float kGroundSize = 0.4F;
  removeOld(banner, {kGlow, kEmblem, kGround});
  label.stopAllActions();
  label.setVisible(true);
  label.setOpacity(255);
  label.setScale(0);
  label.runSeq({action::scaleTo(0.4, 1), action::delay(1),
                action::together({action::scaleTo(0.15, 1.5F), action::fadeOut(0.15)})});
  // Goes up and down by 20 without end, until the next show or hide stops the picture's actions.
  get<Widget>(banner, "img")
      .runAction(action::repeatForever(
          action::sequence({action::moveBy(kBobTime, {0, kBob}), action::moveBy(kBobTime, {0, -kBob})})));

  const auto ground = BattleActor::playEffect(banner, "battle/skill/talSkillBg/skeleton",
                                              {banner.getContentWidth() / 2, 60}, "animation", -1);
  ground->setName(kGround);
  ground->setScale(kGroundSize);
  const auto emblem = BattleActor::playEffect(banner, "gameres/talisman/skilleffect/talisman_man/skeleton",
                                              {label.getPositionX(), label.getPositionY()}, "animation1", -1);
  emblem->setName(kEmblem);
  emblem->look().changeSpineColor(-150);
}

void SkillBanners::onHideFabaoSkillName(SideEnum::Type which) {
  constexpr double kFlight = 0.8;
  constexpr Vec2 kFrom{200, 150};
  const BattleSide& side = view_.getSide(which);
  Widget& banner = side.talismanBanner;
  auto& img = get<Widget>(banner, "img");
  setScreenDark(false);
  side.skillBanner.setVisible(false);
  get<Widget>(banner, "txt_skillname").setVisible(false);
  img.stopAllActions();
  // The bobbing may have been stopped at any height, so the picture is put back in the middle.
  img.setPositionY(banner.getContentHeight() / 2);
  img.setScale(1.5F);
  img.runAction(action::scaleTo(kFlight, 1));
  if (auto* figure = dynamic_cast<BattleActor*>(img.getChildByName(kTalisman)))
    figure->doActOpacity(kFlight, 255);

  const Vec2 gauge = getGauge(side);
  // This also drops the landing call of a show still in flight, so the name can't pop up after the
  // hide.
  banner.stopAllActions();
  // The way back doesn't start where the banner stood, but beside the gauge. With the gauge at
  // (100, 300) it starts at (300, 450) for the player and at (300, 150) for the enemy.
  banner.setPosition(gauge + Vec2{kFrom.x, side.isMe() ? kFrom.y : -kFrom.y});
  const auto land = [&side, &banner] {
    get<Widget>(side.fury, "imgfabao").setVisible(true);
    banner.setVisible(false);
  };
  banner.runSeq({action::moveTo(kFlight, gauge, action::easeOut(0.8F)), action::call({&banner, land})});
}
