#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/system/Phone.h"

/// A phone for tests: records what is called and answers as told. It starts as the desktop, which has no
/// functions.
class ScriptedPhone : public engine::Phone {
 public:
  struct Call {
    std::string type;
    std::string function;
    engine::Value::List arguments;
    bool operator==(const Call&) const = default;
  };

  std::string platform = "windows";
  /// What each function answers; calls to others fail.
  std::map<std::string, engine::Value> answers;
  std::vector<Call> calls;

  std::string getPlatform() const override { return platform; }
  std::optional<engine::Value> call(const std::string& type, const std::string& function,
                                    const engine::Value::List& arguments) override;
  /// Calls the client as the phone's code does.
  void callClient(const std::string& name, const std::string& text) const { called_(name, text); }
};
