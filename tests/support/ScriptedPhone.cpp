/*
 * Stands in for the phone: each call is recorded, checked against the function's declared kinds
 * and answered from the table the test has filled.
 */
#include "support/ScriptedPhone.h"

#include <gtest/gtest.h>

#include "engine/Engine.h"
#include "engine/system/Files.h"

using engine::PhoneFunction;
using engine::Value;

namespace {

// Whole takes only whole numbers, whereas Real takes whatever counts as a number.
bool fits(const Value& value, PhoneFunction::Kind kind) {
  switch (kind) {
    case PhoneFunction::Nothing:
      return value.isNothing();
    case PhoneFunction::Whole:
      return value.kind() == Value::Kind::Whole;
    case PhoneFunction::Real:
      return value.isNumber();
    case PhoneFunction::Text:
      return value.isText();
    case PhoneFunction::Record:
      return value.isRecord();
    case PhoneFunction::Anything:
      return true;
  }
  return false;
}

}  // namespace

std::optional<Value> ScriptedPhone::call(const PhoneFunction& function, const Value::List& arguments) {
  // Recorded before the checks, so calls without an answer are listed too.
  calls.push_back({function.owner, function.name, arguments});
  // With both ends given, std::equal also compares lengths, so a missing or extra argument fails.
  EXPECT_TRUE(
      std::equal(arguments.begin(), arguments.end(), function.takes.begin(), function.takes.end(), fits))
      << function.name << " takes other arguments";
  // Looked up by name alone: functions of the same name in different owners share one answer.
  const auto answer = answers.find(function.name);
  if (answer == answers.end()) return std::nullopt;
  EXPECT_TRUE(fits(answer->second, function.gives)) << function.name << " has another kind of answer";
  return answer->second;
}

bool ScriptedPhone::applyPatch(int /*mode*/, const std::string& /*present*/, const std::string& made,
                               const std::string& /*patch*/) {
  // Without patched contents nothing is written.
  return patched && engine::files().write(made, *patched);
}

std::shared_ptr<engine::WebView> ScriptedPhone::makeWebView() {
  return platform == "windows" ? nullptr : std::make_shared<ScriptedWebView>();
}
