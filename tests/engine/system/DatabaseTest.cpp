#include "engine/system/Database.h"
#include "engine/system/Files.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

using ::testing::HasSubstr;
using ::testing::IsEmpty;
using ::testing::Not;
using ::testing::Optional;

class DatabaseTest : public ::testing::Test {
 protected:
  TestEngine engine_;
  std::string path_ = files().getWritablePath() + "test.db";
};

TEST_F(DatabaseTest, KeepsValuesAsTheyAre) {
  const std::string awkward = "it's \"青崖\"; DROP TABLE t; --";
  {
    Database database(files(), path_, "a key");
    database.run("CREATE TABLE t (a, b, c)");
    database.run("INSERT INTO t VALUES (?, ?, ?)", {awkward, 1.5, Value()});
  }
  EXPECT_THAT(*files().read(path_), Not(HasSubstr("DROP")));
  Database database(files(), path_, "a key");
  EXPECT_THAT(database.run("SELECT * FROM t WHERE a = ?", {awkward}),
              Optional(Value::List{Value::record({{"a", awkward}, {"b", 1.5}})}));
}

TEST_F(DatabaseTest, SetsAsideWhatItsKeyDoesNotOpen) {
  Database(files(), path_, "a key").run("CREATE TABLE t (a)");
  Database database(files(), path_, "another key");
  EXPECT_TRUE(engine_.hasLogged("test.db.broken"));
  EXPECT_TRUE(files().exists(path_ + ".broken"));
  EXPECT_TRUE(database.run("CREATE TABLE t (a)"));
}

TEST_F(DatabaseTest, AnswersNothingWhereAStatementFails) {
  Database database(files(), path_, "a key");
  EXPECT_EQ(database.run("SELECT * FROM absent"), std::nullopt);
  EXPECT_TRUE(engine_.hasLogged("no such table"));
}

TEST_F(DatabaseTest, WorksInMemoryWithoutAFile) {
  Database database(files(), "/absent/test.db", "a key");
  EXPECT_TRUE(engine_.hasLogged("Can't open /absent/test.db"));
  EXPECT_TRUE(database.run("CREATE TABLE t (a)"));
}

}  // namespace
}  // namespace engine
