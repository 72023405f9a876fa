#pragma once

#include <memory>
#include <optional>
#include <string>

#include "engine/core/Handler.h"
#include "engine/core/Value.h"

namespace engine {
class Node;
}

class Actor;

/// Who a figure shows. What isn't given is the player's own.
struct PlayerLook {
  engine::Value uid = {};
  std::optional<int> dh = {};  // the rank, which colours the name
  std::optional<std::string> name = {};
  std::optional<int> sex = {};  // 1 male, 2 female; 0 shows nobody
  std::optional<int> title = {};
};

/// A player's figure with name and title, on a panel with "panAnim", "txtName" and "title", such as
/// `ui/common/player.xml`. The player's own one follows his record.
class PlayerComp : public engine::Object {
 public:
  PlayerComp(engine::Node& panel, const PlayerLook& look);

  /// Shows somebody else from now on.
  void initPlayer(const PlayerLook& look);
  void idle() { play("idle"); }
  void move() { play("afloat"); }
  Actor* getSpine() const { return spine_.get(); }

  void setDh(int dh);
  void setTitle(int title);
  void setPlayerName(const std::string& name);
  const std::string& getPlayerName() const { return *look_.name; }
  const engine::Value& getPlayeruid() const { return look_.uid; }
  /// A value that the owner keeps here.
  void setPlayerState(engine::Value state) { state_ = std::move(state); }
  const engine::Value& getPlayerState() const { return state_; }

 private:
  void play(const std::string& animation);
  void showFigure();
  void showName();
  void showTitle();
  void updateRole();
  void updateSex();

  engine::Node& panel_;
  PlayerLook look_;
  std::shared_ptr<Actor> spine_;
  std::string figure_;
  engine::Value state_;
};
