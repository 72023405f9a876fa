/*
 * Follows a voice message from the recorder to the players who get it, with a scripted phone in
 * place of the device and the maker's service running in the same process. A recording is written
 * where the client looks for it, sent about a second later, and announced by an event whose data
 * the fixture collects. The tests then fetch the sound from the announced address, or look at the
 * phone's calls and the log. Time passes only while play() runs, which also lets the service
 * answer.
 */
#include <asio/io_context.hpp>

#include "Settings.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/scene/Scheduler.h"
#include "engine/system/Files.h"
#include "server/MakerService.h"
#include "support/TestGame.h"
#include "types/GlobalEvent.h"
#include "ui/role/PlayerDB.h"
#include "util/HttpCom.h"
#include "util/VoiceUtil.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using ::testing::IsEmpty;
using Call = ScriptedPhone::Call;

/// A player on an Android phone, whose recorder writes where the client looks, and the maker's service.
class VoiceUtilTest : public ::testing::Test, public engine::Object {
 protected:
  VoiceUtilTest() {
    // The service has no thread of its own: the engine's loop polls it, and the result tells
    // whether any handler ran.
    game_.engine.peers.push_back([this] { return context_.poll() > 0; });
    settings().set("voice_base=" + maker_.address());
    settings().set("test_voice_url=http://maker/test.wav");
    game_.game.initGameModule();
    game_.enterScene();
    phone_.platform = "android";
    phone_.answers = {{"getCurrentNetType", "wifi"},
                      {"getExStorage", engine::files().getWritablePath() + "storage"},
                      {"voiceControl", ""}};
    engine::files().createDirectory(folder_);
    engine::events().listen(GlobalEvent::ON_CHAT_VOICE_UPLOAD_FINISHED,
                            {this, [this](const Value& data) { finished_.push_back(data); }});
  }

  // Goes through the calls in the order of a player who records and then listens. The file is
  // written between start and end, as the recorder would; an empty sound writes none.
  void record(const std::string& sound) {
    sdk_util::startVoice();
    if (!sound.empty()) engine::files().write(folder_ + "iat.wav", sound);
    sdk_util::endVoice();
    sdk_util::playVoice();
  }
  void play(double seconds) { game_.engine.play(seconds, 0.05); }
  /// What the players would hear who got the messages.
  std::vector<std::string> fetchMessages() {
    std::vector<std::string> sounds;
    for (const Value& message : finished_) {
      // Every message announces the same length, whatever was recorded.
      EXPECT_EQ(message["time"], Value(5));
      Game->httpCom->httpGet(message["url"].toText(),
                             {this, [&](const std::string& sound) { sounds.push_back(sound); }});
      // The answer has to come before the next turn, and before "sounds", which the callback holds
      // by reference, goes out of scope.
      play(0.1);
    }
    return sounds;
  }

  TestGame game_;
  // The order of the members matters: phone_ is taken from game_, and maker_ is built on context_.
  ScriptedPhone& phone_ = game_.engine.phone();
  asio::io_context context_;
  server::MakerService maker_{context_, engine::realTimeScheduler(), 0, settings().text("sign_salt")};
  std::string folder_ = engine::files().getWritablePath() + "storage/AAmsc/";
  std::vector<Value> finished_;
};

TEST_F(VoiceUtilTest, EachPlatformSendsItsOwnWay) {
  // The sound holds a bar, a line break and dashes, which could be taken for separators on the
  // way; it has to arrive byte for byte.
  record("any|bytes\r\n--x");
  // After 0.9 seconds nothing is sent yet, after 1.1 it is.
  play(0.9);
  EXPECT_THAT(finished_, IsEmpty());
  play(0.2);
  EXPECT_THAT(fetchMessages(), ElementsAre("any|bytes\r\n--x"));

  finished_.clear();
  phone_.platform = "ios";
  record("sound");
  play(1.1);
  EXPECT_THAT(finished_, IsEmpty());

  // Here no recording is needed: the message carries the address from the setting test_voice_url.
  phone_.platform = "windows";
  record("");
  play(1.1);
  // An assertion that ends the test, since front() needs an element.
  ASSERT_EQ(finished_.size(), 1);
  EXPECT_EQ(finished_.front()["url"], Value("http://maker/test.wav"));
}

TEST_F(VoiceUtilTest, ControlsTheRecorder) {
  const auto callsOn = [this](const char* platform) {
    phone_.platform = platform;
    phone_.calls.clear();
    sdk_util::startVoice();
    sdk_util::endVoice();
    sdk_util::parseVoiceToText("文");
    // Other questions to the phone, such as the one for its storage, don't matter here.
    std::erase_if(phone_.calls, [](const Call& call) { return call.function != "voiceControl"; });
    return phone_.calls;
  };
  const auto onAndroid = [](int control, const char* text) {
    return Call{"com/drovik/main/AppActivity", "voiceControl", {control, text}};
  };
  const auto onIos = [](int control) {
    return Call{"GameNativeBridge", "voiceControl", {Value::record({{"contolId", control}})}};
  };
  // Start is 1, end is 3 and text is 2. Android gets the text along with the number, iOS the
  // number alone.
  EXPECT_THAT(callsOn("android"), ElementsAre(onAndroid(1, ""), onAndroid(3, ""), onAndroid(2, "文")));
  EXPECT_THAT(callsOn("ios"), ElementsAre(onIos(1), onIos(3), onIos(2)));
}

TEST_F(VoiceUtilTest, ANewRecordingLeavesTheOneBeforeWhole) {
  record("first");
  play(0.5);
  // Both recordings use the same file, and the second overwrites it while the first still waits to
  // be sent. Each message must carry its own sound all the same.
  record("second");
  play(1.1);
  EXPECT_THAT(fetchMessages(), ElementsAre("first", "second"));
}

TEST_F(VoiceUtilTest, NothingRecordedIsNothingSent) {
  record("");  // too short for the recorder
  play(1.1);
  EXPECT_THAT(finished_, IsEmpty());
}

TEST_F(VoiceUtilTest, NothingIsSentFromAnotherScene) {
  record("sound");
  play(0.5);
  // The wait of about a second is only half over when the scene changes, and the message goes with
  // the old scene.
  game_.enterScene();
  play(1);
  EXPECT_THAT(finished_, IsEmpty());
}

TEST_F(VoiceUtilTest, FailuresAreLogged) {
  struct Case {
    const char* path;
    server::MakerService::Behaviour behaviour;
    const char* log;
  };
  // Nothing listens at this address, so storing fails at the connection. The next one does reach
  // the service, but with a signature that doesn't fit.
  const std::string closed = R"({"url":"http://127.0.0.1:1","signature":"s"}|x)";
  const std::string unsignedPlace = R"({"url":")" + maker_.address() + R"(/voice/a.wav","signature":"s"}|x)";
  const Case cases[] = {
      {"/upload_test.php", {.status = 500}, "No leave to store a voice message"},
      {"/upload_test.php", {.body = "<html>"}, "The voice message has no place to go to"},
      {"/upload_test.php", {.body = closed}, "The voice message wasn't stored"},
      {"/upload_test.php", {.body = unsignedPlace}, "The voice message wasn't stored: -"},
  };
  for (const Case& failure : cases) {
    maker_.behaviours[failure.path] = failure.behaviour;
    // Without this a line from the case before could pass for this one's, as the third text is the
    // beginning of the fourth.
    game_.engine.log.clear();
    record("sound");
    play(1.2);
    EXPECT_TRUE(game_.engine.hasLogged(failure.log)) << failure.log;
  }
  EXPECT_THAT(finished_, IsEmpty());
}

TEST_F(VoiceUtilTest, TheRecorderTellsHowLoudItIs) {
  std::vector<Value> volumes;
  engine::events().listen(GlobalEvent::ON_CHAT_VOICE_RECORD_VOLUME_CHANGE,
                          {this, [&](const Value& data) { volumes.push_back(data["volume"]); }});
  // Only the first text is a volume, and its "12" arrives as a number. The second has another
  // retcode and the third is broken JSON; neither may raise the event.
  for (const char* text : {R"({"retcode":1,"volume":"12"})", R"({"retcode":2,"result":0})", "{"}) {
    phone_.callClient("voiceret", text);
  }
  EXPECT_THAT(volumes, ElementsAre(12));
}

}  // namespace
