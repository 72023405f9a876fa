#pragma once

#include <optional>
#include <string>

#include "engine/core/Handler.h"
#include "engine/core/Value.h"

namespace engine {

/// The bridge to the phone's own code. On the desktop there is none, and every call fails.
class Phone {
 public:
  virtual ~Phone() = default;
  /// "android", "ios" or "windows", which stands for every desktop.
  virtual std::string getPlatform() const { return "windows"; }
  /// Calls a function of the phone's code and answers its result, which may be empty. Nothing when the call
  /// failed.
  virtual std::optional<Value> call(const std::string& /*type*/, const std::string& /*function*/,
                                    const Value::List& /*arguments*/) {
    return std::nullopt;
  }
  /// Calls from the phone's code arrive here on the main thread: the name and one text.
  void onCall(Handler<void(const std::string& name, const std::string& text)> handler) {
    called_ = std::move(handler);
  }

 protected:
  Handler<void(const std::string&, const std::string&)> called_;
};

}  // namespace engine
