/*
 * Checks what the game does when the platform's login service calls back. The tests call the
 * client through the scripted phone with a JSON text, as the service would, and then look at the
 * account, the phone binding, the scene or the calls that went back to the phone. Scene changes
 * need time, so the engine plays on before they are checked.
 */
#include "data/LoginCom.h"
#include "data/LoginDB.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "support/TestGame.h"
#include "types/CommType.h"

namespace {

class SdkCallbacksTest : public ::testing::Test {
 protected:
  SdkCallbacksTest() {
    // The callbacks work on the game's modules, so these must exist before the first call.
    game_.game.initGameModule();
    phone_.platform = "android";
    phone_.answers["getAppInfo"] = R"({"packageName":"com.tovren.qztmob"})";
  }

  long countCalls(const std::string& function) const {
    return std::count_if(phone_.calls.begin(), phone_.calls.end(),
                         [&](const ScriptedPhone::Call& call) { return call.function == function; });
  }

  TestGame game_;
  ScriptedPhone& phone_ = game_.engine.phone();
};

TEST_F(SdkCallbacksTest, ALoginSignsIn) {
  // Empty text, broken JSON, a list and a record without "plat" are all passed over, as is another
  // platform's record below.
  for (const char* ignored : {"", "{", "[]", R"({"uid":"u1"})"})
    phone_.callClient("SDKLoginCallback", ignored);
  phone_.callClient("SDKLoginCallback", R"({"plat":"other","uid":"u1"})");
  EXPECT_EQ(Game->loginDB->getAccount(), "");
  phone_.callClient("SDKLoginCallback", R"({"plat":"qztsdk","uid":"u1","token":"t"})");
  EXPECT_EQ(Game->loginDB->getAccount(), "u1");
  EXPECT_EQ(countCalls("checkBindPhone"), 2);
}

TEST_F(SdkCallbacksTest, TheCommonAnswerLeadsToTheOthers) {
  // The handleType names the callback that the answer is passed on to.
  const char* answer = R"({"plat":"qztsdk","handleType":"sdkPhoneBindCallback","code":0,"state":1})";
  // The same answer has no effect on the desktop, so the binding seen later comes from the iOS
  // call.
  phone_.platform = "windows";
  phone_.callClient("SDKCommonHandleCallback", answer);
  EXPECT_FALSE(Game->loginDB->getIsPhoneBind());
  phone_.platform = "ios";
  phone_.callClient("SDKCommonHandleCallback", answer);
  EXPECT_TRUE(Game->loginDB->getIsPhoneBind());
  phone_.callClient("SDKPhoneBindCallback", R"({"code":1})");
  EXPECT_FALSE(Game->loginDB->getIsPhoneBind());
}

TEST_F(SdkCallbacksTest, TheAnswerToOurOwnLogoutBeginsNoOther) {
  Game->openGameWithIdx(SCENCE_ID::LOGIN);
  // Logging out here first makes the callback below an answer to it, and the scene must stay the
  // same object.
  Game->loginCom->onLogout();
  const engine::Node* const scene = Game->getNowScenceObj();
  phone_.callClient("SDKLogoutCallback", "");
  game_.engine.play(1);
  EXPECT_EQ(Game->getNowScenceObj(), scene);
}

TEST_F(SdkCallbacksTest, ALogoutThatTheServiceBeganIsNotSentBack) {
  phone_.callClient("SDKLogoutCallback", "");
  game_.engine.play(1);
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::LOGIN);
  EXPECT_EQ(Game->loginCom->getLoginState(), LoginState::Logout);
  // Sending the logout back to the service that began it would be one call too many; a change of
  // account begun in the game does reach the service.
  EXPECT_EQ(countCalls("doSDKHandle"), 0);
  Game->loginCom->doChangeToLoginScence();
  game_.engine.play(1);
  EXPECT_GE(countCalls("doSDKHandle"), 1);
}

TEST_F(SdkCallbacksTest, NoSecretReachesTheLog) {
  engine::setDebugLevel(1);
  for (const char* callback : {"SDKLoginCallback", "SDKCommonHandleCallback", "SDKPayCallback", "unknown"}) {
    phone_.callClient(callback, R"({"plat":"other","token":"sesame"})");
    // The log names the callback and the fields it received, but not their values.
    EXPECT_TRUE(game_.engine.hasLogged(std::string(callback) + " plat token"));
  }
  EXPECT_FALSE(game_.engine.hasLogged("sesame"));
  // The level is not part of the fixture and would carry over into later tests.
  engine::setDebugLevel(0);
}

TEST_F(SdkCallbacksTest, TheServiceCanEndTheGame) {
  phone_.callClient("SDKExitCallback", "");
  EXPECT_TRUE(engine::Engine::get().isQuitting());
}

}  // namespace
