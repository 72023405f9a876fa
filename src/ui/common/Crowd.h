#pragma once

#include <cstdint>
#include <functional>
#include <map>
#include <memory>
#include <vector>

#include "engine/core/Geometry.h"
#include "engine/widgets/Widget.h"
#include "ui/common/PlayerComp.h"
#include "util/Hold.h"

/// Somebody in a scene that players share.
struct CrowdMember {
  std::int64_t id = 0;
  PlayerLook look;  // whose `uid` is the id
  engine::Vec2 place;
  bool jumps = false;  // he is there at once, without a walk
};

/// How the figures of a scene come into being and walk.
struct CrowdWays {
  float velocity = 300;
  /// Each new figure, and each that stands for somebody else from now on.
  engine::Handler<void(engine::Widget& figure)> dress = {};
  /// What lasts as long as somebody walks, such as `BaseMap::holdMap`.
  std::function<Hold()> hold = {};
};

/// The players in a scene that they share, with a figure for each. Figures are copies of a model that a
/// `PlayerComp` can use, such as `ui/common/player.xml`. The player's own one stands among them, but only the
/// screen moves it.
class Crowd : public engine::Object {
 public:
  using Ways = CrowdWays;
  Crowd(const engine::Widget& model, engine::Node& ground, Ways ways = {});

  /// A figure for somebody who has none, at his place.
  engine::Widget& add(const CrowdMember& member);
  /// These are there now. Those who were there walk to their places, the others stand there; who isn't named
  /// has left. `settled` hears of each once he is in his place.
  void update(const std::vector<CrowdMember>& members,
              const engine::Handler<void(engine::Widget& figure, std::int64_t id)>& settled = {});

  /// Null when he isn't there.
  engine::Widget* find(std::int64_t id) const;
  const std::map<std::int64_t, std::shared_ptr<engine::Widget>>& getFigures() const { return figures_; }

 private:
  void remove(std::int64_t id);
  void walkTo(engine::Widget& figure, engine::Vec2 place, const engine::Callback& arrived);

  std::shared_ptr<engine::Widget> model_;
  engine::Node& ground_;
  Ways ways_;
  std::map<std::int64_t, std::shared_ptr<engine::Widget>> figures_;
  std::vector<std::shared_ptr<engine::Widget>> free_;  // of those who have left
};
