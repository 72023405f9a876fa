/*
 * Checks the reading of configuration tables and of language texts. A table's text has a line of
 * column names, a line of kinds and then the rows; Table matches the columns to members of the row
 * type, and readCell turns each cell into the member's type. Mistakes in single cells or rows are
 * logged and the loading goes on, while a text that is no table at all throws.
 */
#include "data/StringCfgCom.h"
#include "data/tables/Table.h"
#include "engine/core/Guard.h"
#include "support/TestEngine.h"

using engine::Value;
using testing::ElementsAre;

namespace {

struct PlantRow {
  std::int64_t id{};
  std::string name{};
  double height{};
  std::vector<Triple> award{};
};

class PlantTable : public Table<PlantRow, std::int64_t> {
 public:
  // The second argument is the member that serves as key; the list ties column names to members,
  // so the order of columns in the text is free.
  PlantTable()
      : Table("PlantConfig", &Row::id,
              {{"id", &Row::id}, {"name", &Row::name}, {"height", &Row::height}, {"award", &Row::award}}) {}
  const std::string& name(Key key) const { return rowOf(key).name; }
};

class TableTest : public testing::Test {
 protected:
  TestEngine engine_;
  PlantTable table_;
};

TEST_F(TableTest, FindsRowsByKeyAndListsThemAscending) {
  table_.load(R"(id,name,height,award
int,text,real,triples
7,"灵芝, 千年",0.5,"{{7,1,2}}"
0,"说 ""好""",,
3,松,12,
)");
  EXPECT_THAT(table_.getIds(), ElementsAre(0, 3, 7));
  EXPECT_EQ(table_.name(7), "灵芝, 千年");
  EXPECT_EQ(table_.name(0), "说 \"好\"");
  EXPECT_THAT(table_.find(7)->award, ElementsAre(Triple{.type = 7, .id = 1, .amount = 2}));
  EXPECT_TRUE(table_.find(0)->award.empty());
  EXPECT_EQ(table_.find(0)->height, 0);
  EXPECT_EQ(table_.find(1), nullptr);
  // This must come before name(1): find() gives nullptr silently, while name() logs the missing
  // key and returns an empty text.
  EXPECT_TRUE(engine_.log.empty());
  EXPECT_EQ(table_.name(1), "");
  EXPECT_TRUE(engine_.hasLogged("PlantConfig没有id：1"));
}

TEST_F(TableTest, MatchesColumnsByName) {
  // The column "later" has no member and is ignored; award has no column and is only logged.
  table_.load("height,later,id,name\nreal,int,int,text\n2,9,1,柳\n");
  EXPECT_EQ(table_.name(1), "柳");
  EXPECT_EQ(table_.find(1)->height, 2);
  EXPECT_TRUE(engine_.hasLogged("PlantConfig: the column award is missing"));
}

TEST_F(TableTest, NamesWrongCellsAndLeavesThemEmpty) {
  table_.load("id,name,height,award\nint,text,real,triples\n1,竹,tall,\"{7,\"\n1,梅,1,\n2,兰\n");
  EXPECT_TRUE(engine_.hasLogged("PlantConfig, line 3, column height: \"tall\""));
  EXPECT_TRUE(engine_.hasLogged("PlantConfig, line 3, column award"));
  EXPECT_TRUE(engine_.hasLogged("PlantConfig: the key 1 stands there twice"));
  EXPECT_TRUE(engine_.hasLogged("PlantConfig, line 5: 2 cells for 4 columns"));
  EXPECT_EQ(table_.name(1), "梅");
}

TEST_F(TableTest, LoadingAnewReplacesAllRows) {
  table_.load("id,name\nint,text\n1,竹\n2,梅\n");
  table_.load("id,name\nint,text\n2,兰\n");
  EXPECT_THAT(table_.getIds(), ElementsAre(2));
  EXPECT_EQ(table_.name(2), "兰");
}

TEST_F(TableTest, WhatIsNoTableStopsTheLoadingAndChangesNothing) {
  EXPECT_THROW(table_.load(), engine::Error);
  table_.load("id,name\nint,text\n1,竹\n");
  // The rows loaded before survive the failure, unlike in a successful load, which replaces them
  // all.
  EXPECT_THROW(table_.load("<html>502 Bad Gateway</html>"), engine::Error);
  EXPECT_EQ(table_.name(1), "竹");
}

TEST(Cells, AreReadByKind) {
  const auto read = [](std::string_view text, auto cell) {
    // The type of the second argument picks the readCell overload and its value is only a place to
    // read into. Nothing comes back when the cell is refused, which differs from an empty cell:
    // that reads as 0.
    return readCell(text, cell) ? std::optional(cell) : std::nullopt;
  };
  EXPECT_EQ(read("", std::int64_t{}), 0);
  EXPECT_EQ(read("-40000000000", std::int64_t{}), -40'000'000'000);
  EXPECT_EQ(read("0.5", double{}), 0.5);
  EXPECT_EQ(read("{1,2}", std::vector<std::int64_t>()), (std::vector<std::int64_t>{1, 2}));
  EXPECT_EQ(read("{\"初窥\"}", std::vector<std::string>()), std::vector<std::string>{"初窥"});
  EXPECT_EQ(read("{{10,5}}", std::vector<Pair>()), (std::vector<Pair>{{10, 5}}));
  // A triple of two numbers gets 1 as its amount, so {7,10001} reads as {7,10001,1}; a fourth
  // number is kept too.
  EXPECT_EQ(read("{{11,0,0.5},{7,10001},{17,1,1,2}}", std::vector<Triple>()),
            (std::vector<Triple>{{11, 0, 0.5}, {7, 10001, 1}, {17, 1, 1, 2}}));
  EXPECT_EQ(read("{{20,1,5},{39,0}}", std::vector<Jump>()), (std::vector<Jump>{{20, 1, 5}, {39, 0, 1}}));
  EXPECT_EQ(read("\"1\"", Value()), Value("1"));
  // The whole cell has to be a number: "1-2" is refused though it starts with one.
  for (const char* wrong : {"1.5", "1-2", "Jan 1"}) EXPECT_FALSE(read(wrong, std::int64_t{})) << wrong;
  for (const char* wrong : {"5", "{7,1,2}", "{{7}}", "{{7,\"1\",2}}", "{{7,1,2}"})
    EXPECT_FALSE(read(wrong, std::vector<Triple>())) << wrong;
}

class TextsTest : public testing::Test {
 protected:
  bool load(const std::string& text) {
    engine_.putFile("lang/Lang.txt", text);
    return texts_.load();
  }

  TestEngine engine_;
  StringCfgCom texts_;
};

TEST_F(TextsTest, KeepCommasAndTheLaterOfTwoTexts) {
  // Only the first comma of a line separates key and text, so later ones belong to the text. Empty
  // lines are skipped, and a backslash with n in the file becomes a line feed and a carriage
  // return.
  EXPECT_TRUE(load("greet,你好，%s, 欢迎\r\n\r\n,empty key\ntwice,one\ntwice,two\nlines,a\\nb\n"));
  EXPECT_EQ(texts_.contentfmt("greet", "阿狸"), "你好，阿狸, 欢迎");
  EXPECT_EQ(texts_.content(""), "empty key");
  EXPECT_EQ(texts_.content("twice"), "two");
  EXPECT_EQ(texts_.content("lines"), "a\n\rb");
  EXPECT_EQ(texts_.contentfmt("absent", 1), "");
}

TEST_F(TextsTest, StopAtALineWithoutAComma) {
  // Texts before the bad line stay in use; those after it are never read.
  EXPECT_FALSE(load("a,1\nb,2\n\nbroken\nc,3\n"));
  EXPECT_TRUE(engine_.hasLogged("Lang.txt Format Error at line = 3"));
  EXPECT_EQ(texts_.content("b"), "2");
  EXPECT_EQ(texts_.content("c"), "");
}

}  // namespace
