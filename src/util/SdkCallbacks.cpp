/*
 * Takes calls that arrive from the phone's code by name and text and leads each to its handler.
 * `listenToPhone` registers `onCall`, which reads the text as JSON, logs the name with the
 * record's field names and looks the name up in a table. The handlers check the fields they need,
 * then pass the answer to `loginCom`, raise a game event or leave the game.
 */
#include "util/SdkCallbacks.h"

#include <map>
#include <string>

#include "GameClass.h"
#include "data/LoginCom.h"
#include "engine/Engine.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "types/GlobalEvent.h"
#include "util/PhoneCall.h"
#include "util/PlatformUtil.h"
#include "util/SdkUtil.h"

using engine::Value;

namespace {

/// The text that came, and the record that it holds, if it holds one.
struct Answer {
  // Kept beside the record because `onLogin` passes the text on as it came.
  std::string text;
  Value record;
};

bool isNamed(const Answer& answer, const char* field) {
  if (answer.record.has(field)) return true;
  engine::printLog("SDK", "an answer without \"%s\" is ignored", field);
  return false;
}

void onLogin(const Answer& answer) {
  if (!isPhone() || !answer.record.isRecord() || !isNamed(answer, "plat")) return;
  Game->loginCom->onOpenSDKLogin(platform_util::getOpAgent(answer.record["plat"].print()), answer.text,
                                 {Game, [](const std::string&) { sdk_util::checkBindPhone(); }});
}

void onRealName(const Answer& answer) {
  if (isPhone() && answer.record.isRecord()) Game->loginCom->onSDKRealNameCallback(answer.record);
}

void onPhoneBind(const Answer& answer) {
  if (isPhone() && answer.record.isRecord()) Game->loginCom->onSDKPhoneBindCallback(answer.record);
}

// One call that brings two kinds of answer, told apart by `handleType`: "sdkPhoneBindCallback"
// ends in `onPhoneBind`, just as a direct "SDKPhoneBindCallback" does. Other types do nothing.
void onCommonHandle(const Answer& answer) {
  if (!answer.record.isRecord() || !isNamed(answer, "plat") || !isNamed(answer, "handleType")) return;
  const Value& type = answer.record["handleType"];
  if (type == Value("sdkRealNameCallback")) onRealName(answer);
  if (type == Value("sdkPhoneBindCallback")) onPhoneBind(answer);
}

// A `retcode` of 1 passes the volume on as an event, 2 is only logged, and other codes are
// dropped.
void onVoice(const Answer& answer) {
  enum Kind { Volume = 1, Result = 2 };
  const Value kind = answer.record["retcode"].toNumber();
  if (kind == Value(Volume)) {
    Game->dispatchCustomEvent(GlobalEvent::ON_CHAT_VOICE_RECORD_VOLUME_CHANGE,
                              Value::record({{"volume", answer.record["volume"].toNumber()}}));
  } else if (kind == Value(Result)) {
    engine::printLog("SDK", "the recorder has ended with %s", answer.record["result"]);
  }
}

void onCall(const std::string& name, const std::string& text) {
  static const std::map<std::string, void (*)(const Answer&)> functions = {
      {"SDKInitCallback", [](const Answer&) {}},
      {"SDKCommonCallback", [](const Answer&) {}},
      {"SDKPayCallback", [](const Answer&) { Game->notify(GlobalEvent::ON_SDK_RECHARGE_CALLBACK); }},
      {"SDKExitCallback", [](const Answer&) { Game->exitGame(true); }},
      {"SDKLogoutCallback", [](const Answer&) { Game->loginCom->onSDKLogout(); }},
      {"SDKLoginCallback", onLogin},
      {"SDKRealNameCallback", onRealName},
      {"SDKPhoneBindCallback", onPhoneBind},
      {"SDKCommonHandleCallback", onCommonHandle},
      {"voiceret", onVoice},
  };
  // Text that isn't JSON gives an empty value instead of stopping here, so handlers that read no
  // fields, such as that of "SDKPayCallback", still run.
  const Answer answer{text, engine::readJson(text).value_or(Value())};
  // The values may be secret, such as the token of a login.
  std::string fields;
  for (const auto& [field, value] : answer.record.fields()) fields += " " + field;
  engine::printLog("SDK", "%s%s", name, fields);
  // The log comes before this, so names that the table doesn't know show up there too.
  if (const auto function = functions.find(name); function != functions.end()) function->second(answer);
}

}  // namespace

void sdk_util::listenToPhone() { engine::phone().onCall({Game, onCall}); }
