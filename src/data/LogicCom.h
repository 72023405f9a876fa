#pragma once

#include <functional>
#include <memory>

#include "data/BaseCom.h"
#include "engine/core/SafeList.h"

/// Commands that wait for a state, such as showing a reward once the battle scene is closed. At most one runs
/// a frame.
class LogicCom : public BaseCom {
 public:
  LogicCom();
  void clear() override { cmdLst_.clear(); }

  /// Runs `action` once `condition` holds. Conditions are asked in every frame, so they must change nothing.
  void addCmd(engine::Handler<bool()> condition, engine::Callback action);

 protected:
  void update(double dt) override;

 private:
  struct Command {
    engine::Handler<bool()> condition;
    engine::Callback action;
  };
  engine::SafeList<std::shared_ptr<Command>> cmdLst_;
};
