/*
 * Hangs skeleton animations on the figure that a side shows, each a child node named after its
 * visual. The table of visuals decides which names have an effect and how it is built. The nodes
 * themselves are the only record of what shows, so adding, removing and fading look them up by
 * name on the figure shown at that moment. A timer on the side's panel keeps the effects over the
 * head in step with the head bone.
 */
#include "plateform/battle/views/BuffEffects.h"

#include <map>

#include "engine/anim/Skeleton.h"
#include "engine/widgets/Widget.h"
#include "framework/Display.h"
#include "plateform/battle/views/BattleActor.h"
#include "plateform/battle/views/BattleFigures.h"
#include "plateform/battle/views/BattleView.h"

using engine::Vec2;

namespace {

struct Visual {
  bool isOverHead = false;  // and it moves with the head; all others lie round the figure
  int particleCount = 0;
  const char* skeleton = nullptr;  // another one than its own
  float hue = 0;                   // turned by so many degrees
};

// A name that isn't here shows nothing. A borrowed skeleton changes only the skeleton's path:
// b2026 loads that of b2005 and turns its hue by 103, but its particles come from its own folder.
const std::map<std::string, Visual, std::less<>> visuals{
    {"b2001", {}},
    {"b2002", {}},
    {"b2004", {}},
    {"b2005", {.particleCount = 1}},
    {"b2006", {.particleCount = 2}},
    {"b2007", {.isOverHead = true}},
    {"b2008", {.particleCount = 1}},
    {"b2009", {}},
    {"b2010", {}},
    {"b2011", {}},
    {"b2012", {}},
    {"b2013", {}},
    {"b2014", {}},
    {"b2015", {}},
    {"b2016", {}},
    {"b2017", {}},
    {"b2018", {.isOverHead = true}},
    {"b2019", {.isOverHead = true}},
    {"b2020", {.isOverHead = true}},
    {"b2021", {.isOverHead = true}},
    {"b2022", {}},
    {"b2023", {}},
    {"b2024", {.isOverHead = true}},
    {"b2025", {.isOverHead = true}},
    {"b2026", {.particleCount = 1, .skeleton = "b2005", .hue = 103}},
    {"b2029", {}},
};

// The files count from 1, and the side picks the ending: two particles for the player's side are
// 1_down.plist and 2_down.plist, for the enemy's 1_up.plist and 2_up.plist.
void addParticles(BattleActor& effect, const std::string& name, int count, bool isMe) {
  for (int i = 1; i <= count; ++i) {
    const std::string file = std::to_string(i) + (isMe ? "_down" : "_up") + ".plist";
    effect.surround(std::make_shared<BattleActor>("battle/skill/" + name + "/partic/" + file,
                                                  Actor::Params{.animType = ActorType::particle}),
                    1);
  }
}

}  // namespace

BuffEffects::BuffEffects(BattleSide& side) : side_(side) {
  constexpr double kOften = 0.1;
  follow_ = side.panel.schedule({this, [this](double) { followHead(); }}, kOften);
}

BattleActor* BuffEffects::getLeader() const { return side_.view.getFigures().getShowPlayer(side_.side); }

// Needs a leader: callers check for one first, as it is dereferenced here without a test. A leader
// without a skeleton gives the origin.
Vec2 BuffEffects::getHeadPlace() const {
  constexpr Vec2 kBeside{160, -130};  // the panel of his side lies over the enemies' leader
  BattleActor& leader = *getLeader();
  engine::Skeleton* skeleton = leader.getSkeleton();
  if (!skeleton) return {};
  // The bone's place goes through world space into that of the leader, because the effects are
  // placed as his children.
  const Vec2 head = leader.convertToNode(skeleton->convertToWorld(skeleton->getBonePosition("head")));
  return side_.isMe() || side_.isBoss() ? head : head + kBeside;
}

engine::Node* BuffEffects::findEffect(const std::string& visual) const {
  BattleActor* leader = getLeader();
  return leader ? leader->getChildByName(visual) : nullptr;
}

void BuffEffects::add(const std::string& name) {
  constexpr int kBeforeFigure = 1000;
  const auto found = visuals.find(name);
  BattleActor* leader = getLeader();
  if (found == visuals.end() || !leader || findEffect(name)) return;
  const Visual& visual = found->second;
  const bool isMe = side_.isMe();
  const char* animation = visual.isOverHead ? "animation-head" : isMe ? "animation" : "animation1";
  const std::string path =
      "battle/skill/" + std::string(visual.skeleton ? visual.skeleton : name) + "/skeleton";
  const auto effect = std::make_shared<BattleActor>(path, Actor::Params{.ani = animation});
  effect->setName(name);
  if (visual.hue != 0) effect->look().changeSpineColor(visual.hue);
  leader->surround(effect, kBeforeFigure);
  if (visual.isOverHead) effect->setPosition(getHeadPlace());
  addParticles(*effect, name, visual.particleCount, isMe);
}

// Counts no buffs: the first call takes the node away, so a caller must hold it back while another
// buff still has the same visual.
void BuffEffects::remove(const std::string& visual) {
  if (!visuals.contains(visual)) return;
  if (engine::Node* effect = findEffect(visual)) effect->removeSelf();
}

void BuffEffects::fadeOut() {
  for (const auto& [name, visual] : visuals) {
    // The cast gives null both for a visual that doesn't show and for a node of another type, so
    // one test covers the two.
    auto* effect = dynamic_cast<BattleActor*>(findEffect(name));
    if (effect) effect->doActOpacity(BatActorVar::DisappearTime, 0);
  }
}

void BuffEffects::followHead() {
  BattleActor* leader = getLeader();
  if (!leader) return;
  for (const auto& [name, visual] : visuals) {
    if (!visual.isOverHead) continue;
    if (engine::Node* effect = leader->getChildByName(name)) effect->setPosition(getHeadPlace());
  }
}
