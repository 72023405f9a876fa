#include "config/ColorConfig.h"
#include "config/EffMgrConfig.h"
#include "config/MsgConfig.h"
#include "config/PushConfig.h"
#include "config/SoundConfig.h"
#include "config/SystemParamConfig.h"
#include "data/ConfigCom.h"
#include "data/StringCfgCom.h"
#include "data/tables/Table.h"
#include "engine/core/Guard.h"
#include "engine/system/Files.h"
#include "support/TestEngine.h"

using engine::Value;
using testing::ElementsAre;

namespace {

struct PlantRow {
  std::int64_t id{};
  std::string name{};
  double height{};
  Value award{};
};

class PlantTable : public Table<PlantRow, std::int64_t> {
 public:
  PlantTable()
      : Table("PlantConfig", {{"id", &PlantRow::id},
                              {"name", &PlantRow::name},
                              {"height", &PlantRow::height},
                              {"award", &PlantRow::award}}) {}
  const std::string& name(std::int64_t id) const { return cellOf(id, &PlantRow::name); }
};

class TableTest : public testing::Test {
 protected:
  TableTest() { engine::files().addSearchPathInFront(engine::files().getWritablePath()); }

  void load(const std::string& text) {
    engine::files().createDirectory(engine::files().getWritablePath() + "config");
    engine::files().write(engine::files().getWritablePath() + "config/PlantConfig.csv", text);
    engine::files().purgeCache();
    table_.load();
  }

  TestEngine engine_;
  PlantTable table_;
};

TEST_F(TableTest, FindsRowsByKeyAndListsThemAscending) {
  load(
      "id,name,height,award\nint,text,real,list\n7,\"灵芝, 千年\",0.5,\"{7,1,2}\"\n0,\"说 "
      "\"\"好\"\"\",,\n3,松,12,\n");
  EXPECT_THAT(table_.getIds(), ElementsAre(0, 3, 7));
  EXPECT_EQ(table_.name(7), "灵芝, 千年");
  EXPECT_EQ(table_.name(0), "说 \"好\"");
  EXPECT_EQ(table_.find(7)->award[1].toInt(), 1);
  EXPECT_TRUE(table_.find(0)->award.isList());
  EXPECT_EQ(table_.find(0)->height, 0);
  EXPECT_EQ(table_.find(1), nullptr);
  EXPECT_TRUE(engine_.log.empty());
  EXPECT_EQ(table_.name(1), "");
  EXPECT_TRUE(engine_.hasLogged("PlantConfig没有id：1"));
}

TEST_F(TableTest, MatchesColumnsByName) {
  load("height,later,id,name\nreal,int,int,text\n2,9,1,柳\n");
  EXPECT_EQ(table_.name(1), "柳");
  EXPECT_EQ(table_.find(1)->height, 2);
  EXPECT_TRUE(engine_.hasLogged("the column award is missing"));
}

TEST_F(TableTest, NamesWrongCellsAndReadsThemAsEmpty) {
  load("id,name,height,award\nint,text,real,list\n1,竹,tall,\"{7,\"\n1,梅,1,\n2,兰\n");
  EXPECT_TRUE(engine_.hasLogged("PlantConfig, line 3, column height: \"tall\""));
  EXPECT_TRUE(engine_.hasLogged("PlantConfig, line 3, column award"));
  EXPECT_TRUE(engine_.hasLogged("the key 1 stands there twice"));
  EXPECT_TRUE(engine_.hasLogged("line 5 has 2 cells"));
  EXPECT_EQ(table_.name(1), "梅");
}

TEST_F(TableTest, ATableWithoutAFileStopsTheLoading) {
  EXPECT_THROW(table_.load(), engine::Error);
  EXPECT_FALSE(table_.isLoaded());
}

TEST_F(TableTest, ARefreshReplacesAllRows) {
  load("id,name,height,award\nint,text,real,list\n1,竹,1,\n2,梅,1,\n");
  load("id,name,height,award\nint,text,real,list\n2,兰,1,\n");
  EXPECT_THAT(table_.getIds(), ElementsAre(2));
  EXPECT_EQ(table_.name(2), "兰");
}

TEST(ShippedTables, AnswerAsTheClientAsks) {
  const TestEngine engine;
  ConfigCom::InitAll();
  EXPECT_EQ(MsgConfig.text(0), "操作成功");
  EXPECT_EQ(SystemParamConfig.value(5).toInt(), 60000);
  EXPECT_EQ(SystemParamConfig.value(30)[0][2].toInt(), 5);
  EXPECT_NE(EffMgrConfig.find("2105"), nullptr);
  EXPECT_EQ(SoundConfig.file("all>click"), "sound/click.mp3");
  EXPECT_EQ(SoundConfig.file("none>btn_back"), "");
  EXPECT_EQ(SoundConfig.file("absent"), "");
  EXPECT_EQ(ColorConfig.outline(1), (engine::Color{76, 48, 24}));
  EXPECT_EQ(ColorConfig.outline(11), std::nullopt);
  for (const std::string& line : engine.log) ADD_FAILURE() << line;
}

class TextsTest : public testing::Test {
 protected:
  TextsTest() { engine::files().addSearchPathInFront(engine::files().getWritablePath()); }

  bool load(const std::string& text) {
    engine::files().createDirectory(engine::files().getWritablePath() + "lang");
    engine::files().write(engine::files().getWritablePath() + "lang/Lang.txt", text);
    engine::files().purgeCache();
    return texts_.load();
  }

  TestEngine engine_;
  StringCfgCom texts_;
};

TEST_F(TextsTest, KeepCommasAndTheLaterOfTwoTexts) {
  EXPECT_TRUE(load("greet,你好，%s, 欢迎\r\n\r\n,empty key\ntwice,one\ntwice,two\nlines,a\\nb\n"));
  EXPECT_EQ(texts_.contentfmt("greet", "阿狸"), "你好，阿狸, 欢迎");
  EXPECT_EQ(texts_.content(""), "empty key");
  EXPECT_EQ(texts_.content("twice"), "two");
  EXPECT_EQ(texts_.content("lines"), "a\n\rb");
  EXPECT_EQ(texts_.contentfmt("absent", 1), "");
}

TEST_F(TextsTest, StopAtALineWithoutAComma) {
  EXPECT_FALSE(load("a,1\nb,2\n\nbroken\nc,3\n"));
  EXPECT_TRUE(engine_.hasLogged("Lang.txt Format Error at line = 3"));
  EXPECT_EQ(texts_.content("b"), "2");
  EXPECT_EQ(texts_.content("c"), "");
}

}  // namespace
