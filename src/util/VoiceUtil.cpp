/*
 * Takes a voice message from the phone's recorder to a stored address. A recording is started,
 * stopped and then left to a timer; when that fires, the WAV file is read, a place for it is asked
 * for, and the file is posted there as a form. On a phone the event goes out only once the store
 * has answered with an address; elsewhere it goes out at once. All recordings share one file, so a
 * waiting one must be read before the next begins.
 */
#include "util/VoiceUtil.h"

#include <fmt/format.h>

#include <cstdint>

#include "GameClass.h"
#include "Settings.h"
#include "engine/Engine.h"
#include "engine/core/Clock.h"
#include "engine/core/Crypto.h"
#include "engine/core/Json.h"
#include "engine/core/Log.h"
#include "engine/scene/Node.h"
#include "engine/system/Files.h"
#include "types/GlobalEvent.h"
#include "ui/role/PlayerDB.h"
#include "util/HttpCom.h"
#include "util/MakerApi.h"
#include "util/PhoneCall.h"
#include "util/PlatformUtil.h"

using engine::Value;

namespace sdk_util {
namespace {

enum Control { Start = 1, ParseToText = 2, Stop = 3 };

constexpr double kUntilSent = 1;
// Goes out as the `time` of each message, however long the recording was.
constexpr int kShownLength = 5;

// Set by `playVoice`; while it runs, the file on disk still waits to be read by `send`.
engine::Timer sending;
int recording = 0;  // the number of the last one

void voiceControl(Control control, const std::string& text = {}) {
  callPhone("voiceControl", {control, text});
}

std::string getRecording() { return platform_util::getStorageEx() + "/AAmsc/iat.wav"; }

void announce(int number, const std::string& url) {
  Game->dispatchCustomEvent(GlobalEvent::ON_CHAT_VOICE_UPLOAD_FINISHED,
                            Value::record({{"time", kShownLength}, {"url", url}, {"recording", number}}));
}

/// The recording as a form with four fields.
std::string buildData(const std::string& content, const std::string& boundary) {
  // The hash is taken of the bare bytes, before the form is put around them.
  const std::pair<const char*, std::string> fields[] = {
      {"biz_attr", ""}, {"op", "upload"}, {"sha", engine::sha1(content)}, {"filecontent", content}};
  std::string form;
  for (const auto& [name, value] : fields) {
    // With the boundary X each part opens with --X, and the form closes with --X--.
    form += "--" + boundary + "\r\nContent-Disposition: form-data; name=\"" + name + "\"\r\n\r\n" + value +
            "\r\n";
  }
  return form + "--" + boundary + "--\r\n";
}

void onStored(int number, const std::string& body) {
  const Value reply = engine::readJson(body).value_or(Value());
  const std::string url = reply["data"]["source_url"].toText();
  if (reply["code"].toNumber() == Value(0) && !url.empty()) {
    announce(number, url);
  } else {
    engine::printRelease("The voice message wasn't stored: %s", reply["code"]);
  }
}

/// The maker's service says where to: an address with a signature, a bar, and the form's boundary.
void upload(int number, const std::string& content, const std::string& leave) {
  const std::size_t bar = leave.find('|');
  const Value place = engine::readJson(leave.substr(0, bar)).value_or(Value());
  // The bar is checked before the boundary is cut out: without one, `bar + 1` would wrap to 0 and
  // make the whole answer the boundary.
  if (bar == std::string::npos || !place.has("url")) {
    engine::printRelease("The voice message has no place to go to");
    return;
  }
  const std::string boundary = leave.substr(bar + 1);
  const auto logFailure = [](const std::string& reason) {
    engine::printRelease("The voice message wasn't stored: %s", reason);
  };
  const auto onReply = [number](const std::string& body) { onStored(number, body); };
  Game->httpCom->yunPost({.Authorization = place["signature"].print(),
                          .boundary = boundary,
                          .data = buildData(content, boundary)},
                         place["url"].print(), {Game, onReply}, {Game, logFailure});
}

void xfFileUpload(const std::string& path) {
  const std::string content = engine::files().read(path).value_or("");
  if (content.empty()) {
    engine::printRelease("There is no voice message to send");
    return;
  }
  const std::string name = fmt::format("{}_{}.wav", static_cast<std::int64_t>(engine::deviceClock().now()),
                                       Game->playerDB->getPlayerUid().print());
  // Content and number are copied now: by the time the signature arrives, `startVoice` may have
  // removed the file and raised `recording`.
  const auto onLeave = [content, number = recording](const std::string& leave) {
    upload(number, content, leave);
  };
  platform_util::signVoiceUpload(name, {Game, onLeave});
}

void send() {
  if (!isPhone()) {
    announce(recording, settings().text("test_voice_url"));
  } else if (engine::phone().getPlatform() == "android") {
    xfFileUpload(getRecording());
  }
}

}  // namespace

int startVoice() {
  if (sending.isRunning()) {  // the recorder is about to write over it
    sending.stop();
    // This must come before the file is removed and the count goes up: if recording 1 is waiting,
    // it leaves as 1, and the new one becomes 2.
    send();
  }
  engine::files().remove(getRecording());
  voiceControl(Start);
  return ++recording;
}

void endVoice() { voiceControl(Stop); }

void playVoice() {
  if (engine::Node* scene = Game->getNowScenceObj()) sending = scene->doSthDelay({Game, send}, kUntilSent);
}

void parseVoiceToText(const std::string& text) { voiceControl(ParseToText, text); }

}  // namespace sdk_util
