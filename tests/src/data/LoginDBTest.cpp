/*
 * Checks how LoginDB takes in a sign-in, what it keeps from the one before, and what a later
 * LoginDB finds in the local database. The LoginDB objects of one test share the game's
 * Game->localDB, so building another one plays the next start of the program: it knows only what
 * was stored. Where an account has to be stored, the tests pass true as the third argument of
 * setLoginInfo; the calls without it look at the fields of the same object.
 */
#include "data/ChannelInfo.h"
#include "data/LocalDB.h"
#include "data/LoginDB.h"
#include "support/SystemLimit.h"
#include "support/TestGame.h"

namespace {

using engine::Value;
using ::testing::ElementsAre;
using ::testing::HasSubstr;
using ::testing::MatchesRegex;
using ::testing::Not;

class LoginDBTest : public ::testing::Test {
 protected:
  LoginDBTest() {
    // A phone that knows nothing but its channels.
    auto& phone = game_.engine.phone();
    // One id is text and the other a number, yet both are expected back as text, "77" and "8".
    phone.answers["getAppInfo"] = R"({"QZTMOB_ChanleId":"77","QZTMOB_Platform_ChanleId":8})";
  }

  /// A sign-in of the publisher's service, a minute after the one before.
  void signIn(LoginDB& db, const std::string& uid) {
    // Saved accounts are listed newest first, so every sign-in needs a later time than the last.
    game_.engine.clock().advance(60);
    db.setLoginInfo(Value::record({{"uid", uid}, {"token", "sign of " + uid}, {"agent", 1}}), {}, true);
  }

  static std::vector<std::string> savedUids(const LoginDB& db) {
    std::vector<std::string> uids;
    for (const Value& record : db.getSavedAcntList()) uids.push_back(record["uid"].toText());
    return uids;
  }

  // Reads the stored text past LoginDB, to show which slot was written and how. Slots count from
  // 1, and a freed one reads as an empty string.
  static std::string slot(int number) {
    return Game->localDB->getStringForKey("LoginSInfo" + std::to_string(number));
  }

  TestGame game_;
};

TEST_F(LoginDBTest, AFirstStartOnTheDesktop) {
  const LoginDB& db = *Game->loginDB;
  EXPECT_EQ(db.getAccount(), "");
  EXPECT_EQ(db.getLoginSign(), "");
  EXPECT_EQ(db.getGuid(), "--");
  EXPECT_EQ(db.getTick(), 1'700'000'000);
  EXPECT_EQ(db.getDisbuteId(), "9999");
  EXPECT_EQ(db.getPlatformChanleId(), "9999");
  // Ten letters or digits, then six zeros. The id has to be stored, since the next LoginDB must
  // give the same one.
  EXPECT_THAT(db.getDeviceId(), MatchesRegex("[0-9a-zA-Z]{10}000000"));
  EXPECT_EQ(LoginDB().getDeviceId(), db.getDeviceId());
}

TEST_F(LoginDBTest, APhoneNamesItselfAndItsChannels) {
  game_.engine.phone().platform = "android";
  game_.engine.phone().answers["getLocalUdid"] = "phone id";
  const LoginDB db;
  EXPECT_EQ(db.getDeviceId(), "phone id");
  EXPECT_EQ(db.getDisbuteId(), "77");
  EXPECT_EQ(db.getPlatformChanleId(), "8");
}

TEST_F(LoginDBTest, ASignInLeavesNothingOfTheOneBefore) {
  LoginDB& db = *Game->loginDB;
  db.setLoginInfo(
      Value::record({{"uid", "a"}, {"userName", "阿狸"}, {"guid", "g"}, {"token", "t"}, {"timestamp", "5"}}));
  EXPECT_EQ(db.getAccount(), "a");
  EXPECT_EQ(db.getTick(), 5);
  db.setAccount("typed");
  // This record has no uid: the account falls back to "a" from the last sign-in, not to the typed
  // one. Name and sign become empty and the guid "--", so the three joined below give just "--".
  db.setLoginInfo(Value::record({{"agent", 1}}));
  EXPECT_EQ(db.getAccount(), "a");
  EXPECT_EQ(db.getLoginAgent(), SDK_AGENT_CFG::AGENT_QZTSDK);
  EXPECT_EQ(db.getAcntName() + db.getLoginSign() + db.getGuid(), "--");
}

TEST_F(LoginDBTest, AnotherAccountStartsEmpty) {
  LoginDB& db = *Game->loginDB;
  db.setLoginInfo(Value::record({{"uid", "a"}, {"psw", "hunter2"}, {"rem", 1}, {"auto", 1}, {"sid", 5}}));
  // The same uid keeps the password though the record has none; the uid "b" below clears it, along
  // with auto and sid.
  db.setLoginInfo(Value::record({{"uid", "a"}, {"token", "t"}}));
  EXPECT_EQ(db.getPassword(), "hunter2");
  db.setLoginInfo(Value::record({{"uid", "b"}, {"rem", 1}}));
  EXPECT_EQ(db.getPassword(), "");
  EXPECT_TRUE(db.getRemPsw());
  EXPECT_FALSE(db.getAutoLogin());
  EXPECT_EQ(db.getSessionId(), 0);
}

TEST_F(LoginDBTest, ADatabaseThatCantBeReadNowKeepsTheDeviceId) {
  const std::string id = Game->loginDB->getDeviceId();
  {
    // With no file handles to be had, the reloaded LocalDB can't open its database, and LoginDB
    // makes do with another id. That one must not replace the stored id, which is expected again
    // after the block.
    const SystemLimit none(RLIMIT_NOFILE, 0);
    game_.game.require("data.LocalDB");
    EXPECT_NE(LoginDB().getDeviceId(), id);
  }
  EXPECT_EQ(LoginDB().getDeviceId(), id);
}

TEST_F(LoginDBTest, RemembersAccountsByTheirUid) {
  signIn(*Game->loginDB, "a");
  LoginDB second;
  EXPECT_EQ(second.getAccount(), "a");
  EXPECT_EQ(second.getLoginSign(), "");  // only a sign-in gives one
  signIn(second, "b");
  LoginDB third;
  EXPECT_THAT(savedUids(third), ElementsAre("b", "a"));
  signIn(third, "a");  // known already, so it only moves to the front
  EXPECT_THAT(savedUids(third), ElementsAre("a", "b"));
  EXPECT_THAT(savedUids(LoginDB()), ElementsAre("a", "b"));
}

TEST_F(LoginDBTest, TakesTheFreeSlotOrThatOfTheOldest) {
  // These five fill slots 1 to 5 in order. "f" then finds none free and takes slot 1 from "a", the
  // oldest.
  for (const char* uid : {"a", "b", "c", "d", "e"}) {
    LoginDB db;
    signIn(db, uid);
  }
  LoginDB full;
  signIn(full, "f");
  EXPECT_THAT(savedUids(LoginDB()), ElementsAre("f", "e", "d", "c", "b"));
  EXPECT_THAT(slot(1), HasSubstr("\"f\""));

  LoginDB db;
  // The 3 is a place in the list counted from 1, not a slot: in f, e, d, c, b it means "d", which
  // lies in slot 4.
  db.deleteSaved(3);
  EXPECT_EQ(slot(4), "");
  signIn(db, "g");
  EXPECT_THAT(slot(4), HasSubstr("\"g\""));
}

TEST_F(LoginDBTest, SkipsWhatIsNoRecord) {
  signIn(*Game->loginDB, "a");
  // A text cut off in the middle is passed over without ending the search; the record after it
  // counts even without a time, and comes last.
  Game->localDB->insertUsrValue("LoginSInfo2", "{uid=");
  Game->localDB->insertUsrValue("LoginSInfo3", "{uid=\"old\"}");
  EXPECT_THAT(savedUids(LoginDB()), ElementsAre("a", "old"));
}

TEST_F(LoginDBTest, KeepsNoSecretInClear) {
  Game->loginDB->setLoginInfo(Value::record({{"uid", "a"}, {"psw", "hunter2"}, {"token", "sesame"}}), {},
                              true);
  EXPECT_THAT(slot(1), Not(HasSubstr("hunter2")));
  EXPECT_THAT(slot(1), Not(HasSubstr("sesame")));
  // The password can still be read back, so it is stored in another form and not just left out.
  EXPECT_EQ(LoginDB().getPassword(), "hunter2");
}

TEST_F(LoginDBTest, OnlyTheNumberZeroMeansStoreReview) {
  for (const auto& [verify, isVerifying] :
       std::vector<std::pair<Value, bool>>{{1, false}, {0, true}, {"0", false}, {{}, false}}) {
    g_channelInfo.package_verify = verify;
    EXPECT_EQ(Game->loginDB->isVerifying(), isVerifying) << verify.print();
  }
  // g_channelInfo is global and outlives the fixture, so the last case would leak into later
  // tests.
  g_channelInfo = {};
}

}  // namespace
