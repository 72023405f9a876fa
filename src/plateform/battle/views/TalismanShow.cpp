/*
 * Builds the figures of talismans and places them in the battle. initPlayerTalisman puts the main
 * one of each side into its fury gauge but leaves that picture hidden. initBatTalItemForShow then
 * lines up each team's talismans over its cards and lets them fly to their places, and the main
 * one's last steps reveal the hidden picture. So the gauge has to be set up before that flight
 * ends. createTalSpine makes the figure for both, and for the talisman banner too.
 */
#include "plateform/battle/views/TalismanShow.h"

#include <algorithm>

#include "GameClass.h"
#include "config/BaseTalismanConfig.h"
#include "engine/scene/Action.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "plateform/battle/models/BattleCom.h"
#include "plateform/battle/views/BattleActor.h"
#include "plateform/battle/views/BattleView.h"
#include "ui/common/Clicks.h"
#include "util/common_util/Nodes.h"

namespace action = engine::action;
using engine::Vec2;
using engine::Widget;

namespace {

constexpr float kScale = 0.5F;
constexpr float kInGauge = 0.65F;

std::shared_ptr<BattleActor> addSpine(engine::Node& parent, const std::string& path,
                                      const std::string& animation, int z) {
  const auto spine = std::make_shared<BattleActor>(path, Actor::Params{.ani = animation, .scale = kScale});
  parent.addChild(spine, z);
  spine->alignCenter();
  return spine;
}

/// Behind a talisman, in the colour of its quality.
std::shared_ptr<BattleActor> addLight(Widget& parent, int quality) {
  constexpr int kOrange = 5;
  const auto light =
      std::make_shared<BattleActor>("battle/modeleff/tal_bglight/skeleton",
                                    Actor::Params{.ani = quality >= kOrange ? "chen" : "animation"});
  // Qualities 1, 2 and 4 recolour the light. Quality 3 keeps the colours as drawn, and from 5 on
  // another animation plays instead.
  if (quality == 1) light->look().changeWhite();
  if (quality == 2) light->look().changeSpineColor(-113);
  if (quality == 4) light->look().changeSpineColor(91);
  parent.addChild(light);
  light->alignCenter();
  return light;
}

}  // namespace

std::shared_ptr<BattleActor> TalismanShow::createTalSpine(const BattleTalisman& talisman,
                                                          engine::Node& parent) {
  constexpr int kAwakened = 3;  // the step from which more of it shows
  const auto* row = BaseTalismanConfig.find(talisman.tal_tid);
  const auto spine =
      addSpine(parent, row ? BaseTalismanConfig.spine_ani(talisman.tal_tid) : "", "animation", 0);
  const std::string more = row ? BaseTalismanConfig.ex_spine_ani(talisman.tal_tid) : "";
  constexpr Vec2 kDown{0, -55};  // from its middle to its foot
  // Must follow addSpine, which centres the figure and would undo an earlier shift.
  spine->moveVec2(kDown);
  if (talisman.step < kAwakened || more.empty()) return spine;
  // The extra layers are children of the main spine, so they move along when it floats. One lies
  // in front of it, and one behind only if the row's `bottom` is 1.
  addSpine(*spine, more, "animation", 1)->setName("tal_front");
  if (row->bottom == 1) addSpine(*spine, more, "animation1", -1)->setName("tal_back");
  return spine;
}

void TalismanShow::initPlayerTalisman() {
  constexpr double kSeconds = 2;
  constexpr Vec2 kRise{0, 15};
  for (const SideEnum::Type which : AllSidesTab) {
    const BattleSide& side = view_.getSide(which);
    side.fury.setVisible(!side.getTeam().talismans.empty());
    auto& place = engine::get<Widget>(side.fury, "imgfabao");
    place.setVisible(false);
    // The flying item shrinks to this same scale in present, so the change from one to the other
    // shows no jump in size.
    place.setScale(kInGauge);
    const BattleTalisman* const talisman = side.getTeam().getMainTalisman();
    // Without a main talisman the gauge gets neither a figure nor a tap.
    if (!talisman) continue;
    createTalSpine(*talisman, place)
        ->runAction(action::repeatForever(
            action::sequence({action::moveBy(kSeconds, kRise), action::moveBy(kSeconds, kRise * -1)})));
    // The skill's id is copied into the handler, which therefore doesn't need the talisman's data
    // when the tap comes.
    bindClickFunc(side.fury, {this, [which, skill = talisman->skill_id] {
                                Game->battleCom->openDescUI(BattleDescType::TAILISMAN, skill, which);
                              }});
  }
}

// --- they present themselves ---

void TalismanShow::initBatTalItemForShow() {
  for (const SideEnum::Type side : AllSidesTab) presentAll(view_.getSide(side));
}

void TalismanShow::presentAll(const BattleSide& side) {
  constexpr std::size_t kAll = 3;
  std::vector<BattleTalisman> talismans = side.getTeam().talismans;
  // The last of three moves to the front: A, B, C becomes C, A, B. It is done on a copy, so the
  // team keeps its own order.
  if (talismans.size() == kAll) std::ranges::rotate(talismans, talismans.end() - 1);
  // A single small one takes the second place.
  int slot = std::ranges::count(talismans, false, &BattleTalisman::isMain) == 1 ? 2 : 1;
  int index = 0;
  for (const BattleTalisman& talisman : talismans) {
    present(side, talisman, index++, static_cast<int>(talismans.size()), slot);
    // `index` counts all talismans and `slot` only the small ones. For a main one followed by two
    // small ones, the indices are 0, 1, 2 and the small ones get slots 1 and 2.
    if (!talisman.isMain) ++slot;
  }
}

void TalismanShow::present(const BattleSide& side, const BattleTalisman& talisman, int index, int count,
                           int slot) {
  constexpr float kWidth = 112;
  constexpr double kUntilFirst = 2.5;
  constexpr double kFly = 0.5;
  constexpr int kTop = 10000;  // before the cards
  const auto item =
      engine::copyOf(engine::get<Widget>(view_.getRoot(), "Panel_forclip/templates/temp_talitem"));
  const auto* row = BaseTalismanConfig.find(talisman.tal_tid);
  const auto light = addLight(engine::get<Widget>(*item, "paneff"), row ? static_cast<int>(row->quality) : 1);
  createTalSpine(talisman, engine::get<Widget>(*item, "pan_tal"));

  // Centres the row on the cards. With three talismans and a width of 600, `left` is 300 - 112 =
  // 188, and they stand at 188, 300 and 412; a single one stands at 300.
  const float left = side.heads.getContentWidth() / 2 - kWidth * static_cast<float>(count - 1) / 2;
  item->setPosition({left + kWidth * static_cast<float>(index), BattleSide::getY(side.at.talismanRow)});
  item->setScale(0);
  side.heads.addChild(item, kTop);

  const std::string small = "pan_tal_fu" + std::to_string(slot);
  Widget& goal = talisman.isMain ? engine::get<Widget>(side.fury, "imgfabao")
                                 : engine::get<Widget>(side.buffList, small);
  // The item is a child of `heads`, so its goal has to be given in that node's coordinates.
  const Vec2 place = side.heads.convertToNode(common_util::worldMiddleOf(goal));
  const auto fadeLight = [light] { light->runAction(action::fadeOut(0.3)); };
  // They appear almost together but leave in turn: the first begins to rise after 2.5 + 0.3 + 0.6
  // = 3.4 seconds, and each next one 0.16 later.
  std::vector<engine::ActionPtr> steps{
      action::delay(kUntilFirst + 0.01 * index),
      action::scaleTo(0.3, 1),
      action::delay(0.6 + 0.15 * index),
      action::call({light.get(), fadeLight}),
      action::moveBy(0.4, {0, 20}, action::easeOut(0.4F)),
      action::together({action::scaleTo(kFly, talisman.isMain ? kInGauge : 0.38F),
                        action::moveTo(kFly, place, action::easeOut(0.5F))}),
  };
  if (talisman.isMain) {
    // The gauge's picture appears before the item is removed, so there is no gap between them.
    // Small ones have no such picture to reveal and fade out.
    steps.push_back(action::call({this, [&goal] { goal.setVisible(true); }}));
  } else {
    steps.push_back(action::fadeOut(0.8));
  }
  steps.push_back(action::removeSelf());
  item->runSeq(std::move(steps));
}
