#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "engine/core/Handler.h"
#include "engine/core/Value.h"

namespace engine {

class WebView;

/// A function of the phone's own code, with what it takes and gives.
struct PhoneFunction {
  enum Kind { Nothing, Whole, Real, Text, Record, Anything };

  std::string owner;  // an Android class, or the one that all functions of iOS belong to
  std::string name;
  std::vector<Kind> takes = {};
  Kind gives = Nothing;
};

/// The bridge to the phone's own code. On the desktop there is none, and every call fails.
class Phone {
 public:
  virtual ~Phone() = default;
  /// "android", "ios" or "windows", which stands for every desktop.
  virtual std::string getPlatform() const { return "windows"; }
  /// Answers the function's result, which may be empty. Nothing when the call failed.
  virtual std::optional<Value> call(const PhoneFunction& /*function*/, const Value::List& /*arguments*/) {
    return std::nullopt;
  }
  /// Makes a new version of the app's native code from the present one and a patch. `mode` is the patch's
  /// form.
  virtual bool applyPatch(int /*mode*/, const std::string& /*present*/, const std::string& /*made*/,
                          const std::string& /*patch*/) {
    return false;
  }
  /// Null where there is none.
  virtual std::shared_ptr<WebView> makeWebView() { return nullptr; }
  /// Calls from the phone's code arrive here on the main thread: the name and one text.
  void onCall(Handler<void(const std::string& name, const std::string& text)> handler) {
    called_ = std::move(handler);
  }

 protected:
  Handler<void(const std::string&, const std::string&)> called_;
};

}  // namespace engine
