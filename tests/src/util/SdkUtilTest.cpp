/*
 * Checks the requests that go out to the platform's login and payment service, and how the answers
 * about that service are read. A test sets the phone's platform and answers, makes a request and
 * looks at the recorded calls. The fixture provides the tables, an account and a player name,
 * which the payment and the role report carry. The helper sent() unpacks the record inside the
 * last call, whatever shape the platform gives it.
 */
#include "data/LoginDB.h"
#include "engine/core/Json.h"
#include "support/ShippedTables.h"
#include "support/TestGame.h"
#include "ui/role/PlayerDB.h"
#include "util/RechargeUtil.h"
#include "util/SdkUtil.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using Call = ScriptedPhone::Call;

class SdkUtilTest : public ::testing::Test {
 protected:
  SdkUtilTest() {
    // The tables come before the modules, and the modules before the account and name that are
    // stored in them.
    loadShippedTables();
    game_.game.initGameModule();
    Game->loginDB->setAccount("uid1");
    Game->playerDB->setPlayerName("阿狸");
  }

  /// The record that the last request carried.
  Value sent() const {
    // Needs at least one recorded call. On iOS the JSON text is the "param" field of a single
    // record, on Android it is the last argument; text that cannot be read gives an empty value.
    const Value::List& arguments = phone_.calls.back().arguments;
    const Value& text = arguments[0].isRecord() ? arguments[0]["param"] : arguments.back();
    return engine::readJson(text.toText()).value_or(Value());
  }

  TestGame game_;
  ScriptedPhone& phone_ = game_.engine.phone();
};

TEST_F(SdkUtilTest, RequestsAreNamedByEachPlatform) {
  struct Case {
    std::function<void()> request;
    std::string android;
    std::string ios;
  };
  // The method is text on Android and a number on iOS. An empty entry means that the platform gets
  // no such request, as with the alias on Android and the logout on iOS.
  const Case cases[] = {
      {sdk_util::login, "SDKLogin", "0"},
      {sdk_util::relogin, "SDKRelogin", "7"},
      {[] { sdk_util::recharge(1); }, "SDKPay", "1"},
      {[] { sdk_util::saveSvrListInfo({}); }, "SDKCommonHandle", "3"},
      {[] { sdk_util::setUpushAlias(5); }, "", "9"},
      {sdk_util::logout, "SDKCommonHandle", ""},
      {[] { sdk_util::showGMView("http://a"); }, "http://a", "3"},
  };
  for (const Case& one : cases) {
    for (const char* platform : {"windows", "android", "ios"}) {
      phone_.platform = platform;
      phone_.calls.clear();
      one.request();
      std::string method;
      for (const Call& call : phone_.calls) {
        // A request may first ask for the app's information, which is not the call being compared.
        if (call.function == "getAppInfo") continue;
        const Value& first = call.arguments[0];
        method = (first.isRecord() ? first["method"] : first).print();
      }
      // On the desktop the method must stay empty, whatever the request.
      EXPECT_EQ(method, phone_.platform == "android" ? one.android : phone_.platform == "ios" ? one.ios : "");
    }
  }
}

TEST_F(SdkUtilTest, APaymentNamesProductAndPlayer) {
  phone_.platform = "ios";
  phone_.answers["getAppInfo"] = R"({"QZTMOB_ChanleId":"77"})";
  sdk_util::recharge(1);
  const Value payment = sent();
  // Recharge 1 brings its price and name along, and the price of 45 also ends the product's id.
  // The channel in from_id comes from the app's information.
  const std::pair<const char*, Value> fields[] = {
      {"recharge_id", 1},       {"product_money", 45},
      {"product_desc", "月卡"}, {"plat_rechargeid", "com.velmo.qztmob45"},
      {"from_id", "77"},        {"user_id", "uid1"},
      {"playerName", "阿狸"}};
  for (const auto& [field, value] : fields) EXPECT_EQ(payment[field], value) << field;
}

TEST_F(SdkUtilTest, AnOrderHasANumberOfItsOwn) {
  const Value order = recharge_util::initRechargehttpUrl("card", 45, 1);
  EXPECT_EQ(order["callBackInfo"], "recharge_id:1");
  EXPECT_EQ(order["orderTitle"], "月卡");
  const std::string time = order["payTime"].print();
  // Thirteen characters leave three in front of the last ten digits of the time.
  EXPECT_EQ(order["orderId"].toText().size(), 13U);
  EXPECT_THAT(order["orderId"].toText(), ::testing::EndsWith(time.substr(time.size() - 10)));
}

TEST_F(SdkUtilTest, ARoleReportGoesOutOnPhones) {
  Game->playerDB->setGender(2);
  // No phone platform has been set yet, so the report fails without a call.
  EXPECT_FALSE(sdk_util::extDataSend(SDK_ExtDataType::LoginRole));
  EXPECT_TRUE(phone_.calls.empty());
  phone_.platform = "android";
  // The answer 0 means success here.
  phone_.answers["sendRoleDataWithType"] = 0;
  EXPECT_TRUE(sdk_util::extDataSend(SDK_ExtDataType::LoginRole));
  ASSERT_THAT(phone_.calls, ElementsAre(::testing::Field(&Call::function, "sendRoleDataWithType")));
  EXPECT_EQ(phone_.calls[0].arguments[0], Value(2));
  EXPECT_EQ(sent()["roleName"], Value("阿狸"));
  // The gender goes out as a word, 2 becoming 女.
  EXPECT_EQ(sent()["gender"], Value("女"));
}

TEST_F(SdkUtilTest, TellsWhichServiceThereIs) {
  struct Case {
    const char* platform;
    int answer;
    bool isThird, isStore, isAll;
  };
  // The same answer means different things: 4 rules out a third party on Android but allows every
  // kind of payment on iOS, where 3 allows the store alone. On the desktop even the answer 1
  // changes nothing.
  for (const Case& one : {Case{"windows", 1, false, false, false}, Case{"android", 1, true, false, false},
                          Case{"android", 4, false, false, false}, Case{"ios", 0, true, false, false},
                          Case{"ios", 3, true, true, false}, Case{"ios", 4, true, true, true}}) {
    phone_.platform = one.platform;
    phone_.answers["IsThirdSDK"] = one.answer;
    EXPECT_EQ(sdk_util::isThirdSDK(), one.isThird) << one.platform << one.answer;
    EXPECT_EQ(sdk_util::isAppstorePay(), one.isStore) << one.platform << one.answer;
    EXPECT_EQ(sdk_util::isAllPay(), one.isAll) << one.platform << one.answer;
  }
}

TEST_F(SdkUtilTest, TheAgeComesFromTheAppOrFromItsInformation) {
  EXPECT_EQ(sdk_util::getUseAge(), 0);
  phone_.platform = "android";
  phone_.answers["getUserAge"] = 18;
  EXPECT_EQ(sdk_util::getUseAge(), 18);
  phone_.platform = "ios";
  // On iOS the age is a field within a JSON text; broken text or a list gives 0, the same as no
  // answer.
  for (const auto& [answer, age] : std::map<std::string, int>{{R"({"age":"20"})", 20}, {"{", 0}, {"[]", 0}}) {
    phone_.answers["getSDKInfo"] = answer;
    EXPECT_EQ(sdk_util::getUseAge(), age) << answer;
  }
}

}  // namespace
