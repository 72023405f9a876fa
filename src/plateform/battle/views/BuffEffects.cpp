#include "plateform/battle/views/BuffEffects.h"

#include <map>
#include <vector>

#include "engine/anim/Skeleton.h"
#include "engine/widgets/Widget.h"
#include "framework/Display.h"
#include "plateform/battle/views/BattleActor.h"
#include "plateform/battle/views/BattleFigures.h"
#include "plateform/battle/views/BattleView.h"

using engine::Vec2;

namespace {

enum class Place {
  Panel,   // on the panel of the side
  Leader,  // around its leader
  Head,    // over his head, and it moves with it
};

struct Visual {
  Place place = Place::Leader;
  std::vector<Vec2> particles = {};  // where they are on side A and on side B
  int particleCount = 0;
  const char* skeleton = nullptr;  // another one than its own
  float hue = 0;                   // turned by so many degrees
};

const std::map<std::string, Visual, std::less<>> visuals{
    {"b2001", {}},
    {"b2002", {.place = Place::Panel}},
    {"b2004", {.place = Place::Panel}},
    {"b2005", {.place = Place::Panel, .particles = {{500, 600}, {500, 220}}, .particleCount = 1}},
    {"b2006", {.place = Place::Panel, .particles = {{300, 100}, {300, -180}}, .particleCount = 2}},
    {"b2007", {.place = Place::Head}},
    {"b2008", {.place = Place::Panel, .particles = {{350, 250}, {400, -50}}, .particleCount = 1}},
    {"b2009", {}},
    {"b2010", {}},
    {"b2011", {}},
    {"b2012", {}},
    {"b2013", {}},
    {"b2014", {}},
    {"b2015", {}},
    {"b2016", {}},
    {"b2017", {}},
    {"b2018", {.place = Place::Head}},
    {"b2019", {.place = Place::Head}},
    {"b2020", {.place = Place::Head}},
    {"b2021", {.place = Place::Head}},
    {"b2022", {}},
    {"b2023", {}},
    {"b2024", {.place = Place::Head}},
    {"b2025", {.place = Place::Head}},
    {"b2026",
     {.place = Place::Panel,
      .particles = {{500, 600}, {500, 220}},
      .particleCount = 1,
      .skeleton = "b2005",
      .hue = 103}},
    {"b2029", {.place = Place::Panel}},
};

void addParticles(BattleActor& effect, const std::string& name, const Visual& visual, bool isMe) {
  for (int i = 1; i <= visual.particleCount; ++i) {
    const std::string file = std::to_string(i) + (isMe ? "_down" : "_up") + ".plist";
    const auto particles = std::make_shared<Actor>("battle/skill/" + name + "/partic/" + file,
                                                   Actor::Params{.animType = ActorType::particle});
    particles->setPosition(visual.particles[isMe ? 0 : 1]);
    effect.addChild(particles, 1);
  }
}

}  // namespace

BuffEffects::BuffEffects(BattleSide& side) : side_(side) {
  constexpr double kOften = 0.1;
  follow_ = side.panel.schedule({this, [this](double) { followHead(); }}, kOften);
}

BattleActor* BuffEffects::getLeader() const { return side_.view.getFigures().getShowPlayer(side_.side); }

Vec2 BuffEffects::getHeadPlace() const {
  BattleActor& leader = *getLeader();
  engine::Skeleton* skeleton = leader.getSkeleton();
  return skeleton ? leader.convertToNode(skeleton->convertToWorld(skeleton->getBonePosition("head")))
                  : Vec2{};
}

engine::Node* BuffEffects::findEffect(const std::string& visual) const {
  for (engine::Node* parent :
       {static_cast<engine::Node*>(getLeader()), static_cast<engine::Node*>(&side_.panel),
        static_cast<engine::Node*>(&side_.front)}) {
    engine::Node* effect = parent ? parent->getChildByName(visual) : nullptr;
    if (effect) return effect;
  }
  return nullptr;
}

void BuffEffects::add(const std::string& name) {
  constexpr float kEnemyLeader = 618;
  constexpr float kBoss = BATTLE::ENEMY_SCALE * 1.6F;
  constexpr int kOverFigure = 1000;
  const auto found = visuals.find(name);
  if (found == visuals.end() || findEffect(name)) return;
  const Visual& visual = found->second;
  BattleActor* leader = getLeader();
  const bool isMe = side_.isMe();
  const bool isOnLeader = visual.place == Place::Head || (visual.place == Place::Leader && !isMe);
  if (isOnLeader && !leader) return;

  const char* animation = visual.place == Place::Head ? "animation-head" : isMe ? "animation" : "animation1";
  const std::string path =
      "battle/skill/" + std::string(visual.skeleton ? visual.skeleton : name) + "/skeleton";
  const auto effect = std::make_shared<BattleActor>(path, Actor::Params{.ani = animation});
  effect->setName(name);
  if (visual.hue != 0) effect->look().changeSpineColor(visual.hue);
  if (visual.place == Place::Head) {
    leader->addChild(effect, kOverFigure);
    effect->setPosition(getHeadPlace());
  } else if (isOnLeader) {
    const float scale = side_.isBoss() ? kBoss : 1;
    leader->addChild(effect);
    effect->setScale(scale);
    effect->setPosition(
        {leader->getContentWidth() / 2, leader->getContentHeight() / 2 + kEnemyLeader * scale});
  } else {
    engine::Node& parent = visual.place == Place::Leader ? side_.front : side_.panel;
    parent.addChild(effect);
    const float x = parent.convertToNode({display().cx(), 0}).x;
    effect->setPosition({x, isMe ? parent.convertToNode({0, 0}).y : parent.getContentHeight()});
  }
  addParticles(*effect, name, visual, isMe);
}

void BuffEffects::remove(const std::string& visual) {
  if (!visuals.contains(visual)) return;
  if (engine::Node* effect = findEffect(visual)) effect->removeSelf();
}

void BuffEffects::fadeOut() {
  for (const auto& [name, visual] : visuals) {
    auto* effect = dynamic_cast<BattleActor*>(findEffect(name));
    if (effect) effect->doActOpacity(BatActorVar::DisappearTime, 0);
  }
}

void BuffEffects::followHead() {
  BattleActor* leader = getLeader();
  if (!leader) return;
  for (const auto& [name, visual] : visuals) {
    if (visual.place != Place::Head) continue;
    if (engine::Node* effect = leader->getChildByName(name)) effect->setPosition(getHeadPlace());
  }
}
