/*
 * Holds actions until their conditions are true and runs the first one found due from the frame
 * update.
 */
#include "data/LogicCom.h"

#include "GameClass.h"

static const GameModule logicComModule("data.LogicCom", &GameClass::logicCom);

LogicCom::LogicCom() { scheduleUpdate(); }

void LogicCom::addCmd(engine::Handler<bool()> condition, engine::Callback action) {
  cmdLst_.add(std::make_shared<Command>(Command{std::move(condition), std::move(action)}));
}

void LogicCom::update(double) {
  cmdLst_.removeIf([](const auto& command) { return !command->condition; });  // whoever waited has gone
  std::shared_ptr<Command> due;
  cmdLst_.forEach([&](const auto& command) {
    if (!due && command->condition()) due = command;
  });
  if (!due) return;
  // Taken off the list before it runs, so the action may itself add or clear commands; `due` keeps
  // it alive meanwhile.
  cmdLst_.removeIf([&](const auto& command) { return command == due; });
  due->action();
}
