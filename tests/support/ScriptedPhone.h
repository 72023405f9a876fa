#pragma once

#include <map>
#include <string>
#include <vector>

#include "engine/system/Phone.h"
#include "engine/system/WebView.h"

/// A phone for tests: records what is called and answers as told. What doesn't fit the function's declaration
/// fails the test. It starts as the desktop, which has no functions.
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
  /// What patches make; without it they fail.
  std::optional<std::string> patched;

  std::string getPlatform() const override { return platform; }
  std::optional<engine::Value> call(const engine::PhoneFunction& function,
                                    const engine::Value::List& arguments) override;
  bool applyPatch(int mode, const std::string& present, const std::string& made,
                  const std::string& patch) override;
  std::shared_ptr<engine::WebView> makeWebView() override;
  /// Calls the client as the phone's code does.
  void callClient(const std::string& name, const std::string& text) const { called_(name, text); }
};

/// Remembers what it shows.
class ScriptedWebView : public engine::WebView {
 public:
  std::string address;
  std::string page;

  void loadUrl(const std::string& url) override { address = url; }
  void loadHtml(const std::string& html) override { page = html; }
};
