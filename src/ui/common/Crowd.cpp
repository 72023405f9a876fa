/*
 * Keeps one figure per member id on a ground and brings the figures in line with each new list of
 * members. `update` first removes those who are no longer named, then adds, places or walks the
 * rest; the player's own id is skipped in both steps. Figures that are removed go to `free_`,
 * where `add` looks before it copies the model again.
 */
#include "ui/common/Crowd.h"

#include <algorithm>

#include "GameClass.h"
#include "engine/widgets/Lookup.h"
#include "ui/common/Actor.h"
#include "ui/common/Walk.h"
#include "ui/role/PlayerDB.h"

using engine::Vec2;
using engine::Widget;

Crowd::Crowd(const Widget& model, engine::Node& ground, Ways ways)
    : model_(engine::copyOf(model)), ground_(ground), ways_(std::move(ways)) {}

Widget& Crowd::add(const CrowdMember& member) {
  std::shared_ptr<Widget> figure;
  if (free_.empty()) {
    figure = engine::copyOf(*model_);
    figure->attach<PlayerComp>(member.look);
  } else {
    figure = std::move(free_.back());
    free_.pop_back();
    // A figure used again still has its `PlayerComp`, so that gets the new look instead of a
    // second one being attached.
    figure->getPart<PlayerComp>()->initPlayer(member.look);
  }
  figure->setPosition(member.place);
  ground_.addChild(figure);
  figures_[member.id] = figure;
  ways_.dress(*figure);
  return *figure;
}

void Crowd::update(const std::vector<CrowdMember>& members,
                   const engine::Handler<void(Widget&, std::int64_t)>& settled) {
  // The ids are collected first because `remove` takes entries out of the map that this loop walks
  // through.
  std::vector<std::int64_t> gone;
  for (const auto& [id, figure] : figures_) {
    const bool isThere = std::ranges::find(members, id, &CrowdMember::id) != members.end();
    if (!isThere && !Game->playerDB->isPlayerSelf(id)) gone.push_back(id);
  }
  for (const std::int64_t id : gone) remove(id);

  for (const CrowdMember& member : members) {
    if (Game->playerDB->isPlayerSelf(member.id)) continue;
    Widget* const present = find(member.id);
    Widget& figure = present ? *present : add(member);
    const engine::Callback arrived{&figure, [settled, &figure, id = member.id] { settled(figure, id); }};
    if (member.jumps || figure.getPosition() == member.place) {
      // An earlier walk may still be going on, even when the figure is just passing the right
      // place; left alone, it would carry him on.
      stopWalk(figure);
      figure.getPart<PlayerComp>()->idle();
      figure.setPosition(member.place);
      arrived();
    } else {
      walkTo(figure, member.place, arrived);
    }
  }
}

void Crowd::walkTo(Widget& figure, Vec2 place, const engine::Callback& arrived) {
  auto& player = *figure.getPart<PlayerComp>();
  const auto arrive = [&player, arrived] {
    player.idle();
    arrived();
  };
  player.move();
  walk(figure, {.points = {place},
                .velocity = ways_.velocity,
                .spine = player.getSpine(),
                .arrived = {&player, arrive},
                .hold = ways_.hold ? ways_.hold() : Hold()});
}

Widget* Crowd::find(std::int64_t id) const {
  const auto found = figures_.find(id);
  return found == figures_.end() ? nullptr : found->second.get();
}

void Crowd::remove(std::int64_t id) {
  // The id must be in the map, as an empty node has nothing mapped. The node also keeps the figure
  // alive while it leaves its parent.
  const auto left = figures_.extract(id);
  Widget& figure = *left.mapped();
  stopWalk(figure);
  figure.getPart<PlayerComp>()->idle();
  figure.removeSelf();
  free_.push_back(left.mapped());
}
