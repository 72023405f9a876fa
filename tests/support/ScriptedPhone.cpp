#include "support/ScriptedPhone.h"

std::optional<engine::Value> ScriptedPhone::call(const std::string& type, const std::string& function,
                                                 const engine::Value::List& arguments) {
  calls.push_back({type, function, arguments});
  const auto answer = answers.find(function);
  if (answer == answers.end()) return std::nullopt;
  return answer->second;
}
