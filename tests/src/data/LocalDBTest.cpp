/*
 * Checks the client's store of small texts: numbers come back as text, quotes in keys and values
 * do no harm, some keys have a store of their own, and a daily record ends with its day.
 */
#include "ClientVersion.h"
#include "data/LocalDB.h"
#include "support/TestGame.h"
#include "ui/role/PlayerDB.h"

namespace {

using ::testing::Optional;

class LocalDBTest : public ::testing::Test {
 protected:
  TestGame game_;
  LocalDB& db_ = *Game->localDB;
};

TEST_F(LocalDBTest, KeepsAnythingAsText) {
  const std::string key = "it's a \"key\"";
  EXPECT_EQ(db_.getUsrValue(key), std::nullopt);
  db_.insertUsrValue(key, "'青崖'; --");
  db_.insertUsrValue("whole", 1);
  db_.insertUsrValue("real", 1.2);
  // Another LocalDB comes to life in between, and what was written through db_ must outlast that.
  const LocalDB other;
  EXPECT_THAT(db_.getUsrValue(key), Optional(std::string("'青崖'; --")));
  EXPECT_THAT(db_.getUsrValue("whole"), Optional(std::string("1")));
  EXPECT_THAT(db_.getUsrValue("real"), Optional(std::string("1.2")));
}

TEST_F(LocalDBTest, TheKeyChoosesTheStore) {
  // Nothing was written under these two keys yet, but unlike ordinary ones they already have a
  // value.
  EXPECT_THAT(db_.getUsrValue("my_res_ver_1"), Optional(ClientAppVersion));
  db_.insertUsrValue("my_res_ver_1", "20.1");
  EXPECT_EQ(db_.getStringForKey("my_res_ver_1"), "20.1");
  EXPECT_THAT(db_.getUsrValue("LoginSInfo1"), Optional(std::string()));
  db_.insertUsrValue("LoginSInfo1", "{}");
  EXPECT_EQ(db_.getStringForKey("LoginSInfo1"), "{}");
}

TEST_F(LocalDBTest, DailyRecordsEndWithTheDay) {
  game_.game.require("ui.role.PlayerDB");
  EXPECT_TRUE(db_.isResetDailyRecord("gift"));
  db_.setDailyRecord("gift");
  EXPECT_FALSE(db_.isResetDailyRecord("gift"));
  EXPECT_TRUE(db_.isResetDailyRecord("other"));
  // A full day later it is another date at whatever hour the test runs.
  TimeUtil->setCurTimeStamp(TimeUtil->getCurTimeStamp() + 86400);
  EXPECT_TRUE(db_.isResetDailyRecord("gift"));
}

}  // namespace
