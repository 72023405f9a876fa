/*
 * Checks how a database file keeps its values and what becomes of it when the key is wrong, the
 * content is damaged or the file can't be opened. Most tests call open() more than once on one
 * path: a temporary Database is gone at the end of its statement, so the next one has to find the
 * data in the file.
 */
#include "engine/system/Database.h"
#include "engine/system/Files.h"
#include "support/SystemLimit.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

using ::testing::HasSubstr;
using ::testing::Not;
using ::testing::Optional;
using ::testing::SizeIs;

class DatabaseTest : public ::testing::Test {
 protected:
  // Each call opens path_ anew. The table is made only if it is absent, so rows from an earlier
  // open() stay.
  Database open(const std::string& key = "a key") {
    return {files(), path_, key, "CREATE TABLE IF NOT EXISTS t (a, b, c)"};
  }
  bool isSetAside() const { return files().exists(path_ + ".broken"); }

  TestEngine engine_;
  std::string path_ = files().getWritablePath() + "test.db";
};

TEST_F(DatabaseTest, KeepsValuesAsTheyAre) {
  const std::string awkward = "it's \"青崖\"; DROP TABLE t; --";
  open().run("INSERT INTO t VALUES (?, ?, ?)", {awkward, 1.5, Value()});
  // The raw file must not show the text that was stored.
  EXPECT_THAT(*files().read(path_), Not(HasSubstr("DROP")));
  // The null in column c has no entry in the expected record.
  EXPECT_THAT(open().run("SELECT * FROM t WHERE a = ?", {awkward}),
              Optional(Value::List{Value::record({{"a", awkward}, {"b", 1.5}})}));
}

TEST_F(DatabaseTest, SetsAsideWhatItsKeyDoesNotOpen) {
  open();
  Database database = open("another key");
  EXPECT_TRUE(isSetAside());
  EXPECT_TRUE(engine_.hasLogged("test.db.broken"));
  EXPECT_TRUE(database.run("SELECT * FROM t"));
}

TEST_F(DatabaseTest, ReplacesADamagedFileWhenAStatementFindsIt) {
  constexpr std::size_t kPage = 1024;
  open().run("INSERT INTO t VALUES (?, 1, 1)", {std::string(20 * kPage, 'x')});
  std::string bytes = *files().read(path_);
  // Flips one bit at byte 10245, in the middle of the long value. Opening doesn't notice it; only
  // the SELECT that reads so far does, and it then answers from a new, empty table.
  bytes[10 * kPage + 5] ^= 1;
  files().write(path_, bytes);
  Database database = open();
  EXPECT_FALSE(isSetAside());
  EXPECT_THAT(database.run("SELECT * FROM t"), Optional(SizeIs(0)));
  EXPECT_TRUE(isSetAside());
  EXPECT_TRUE(database.run("INSERT INTO t VALUES (1, 2, 3)"));
  EXPECT_THAT(open().run("SELECT * FROM t"), Optional(SizeIs(1)));
}

TEST_F(DatabaseTest, AFileThatCantBeOpenedNowIsOpenedLater) {
  open().run("INSERT INTO t VALUES (1, 2, 3)");
  // Without free file descriptors the file can't be opened. That is no damage, so the file must
  // stay where it is and serve the same Database object once the limit is lifted.
  auto files = std::make_unique<SystemLimit>(RLIMIT_NOFILE, 0);
  Database database = open();
  EXPECT_EQ(database.run("SELECT * FROM t"), std::nullopt);
  files.reset();
  EXPECT_THAT(database.run("SELECT * FROM t"), Optional(SizeIs(1)));
  EXPECT_FALSE(isSetAside());
}

TEST_F(DatabaseTest, AnswersNothingWhereAStatementFails) {
  EXPECT_EQ(open().run("SELECT * FROM absent"), std::nullopt);
  EXPECT_TRUE(engine_.hasLogged("no such table"));
}

TEST_F(DatabaseTest, WorksInMemoryWithoutAFile) {
  Database database(files(), "/absent/test.db", "a key", "CREATE TABLE t (a)");
  EXPECT_TRUE(engine_.hasLogged("Can't make /absent/test.db"));
  database.run("INSERT INTO t VALUES (1)");
  EXPECT_THAT(database.run("SELECT * FROM t"), Optional(SizeIs(1)));
}

}  // namespace
}  // namespace engine
