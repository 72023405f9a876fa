#include <fstream>

#include "support/TemporaryFolder.h"
#include "tools/checker/Keys.h"
#include "tools/checker/Pictures.h"
#include "tools/checker/Prices.h"
#include "tools/checker/Progress.h"
#include "tools/checker/Reach.h"
#include "tools/checker/SourceCalls.h"
#include "tools/checker/Ways.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

std::vector<std::string> listErrors(const Findings& findings) {
  std::vector<std::string> errors;
  for (const Finding& error : findings.errors)
    errors.push_back(std::to_string(error.line) + ": " + error.text);
  return errors;
}

using Tables = std::map<std::string, std::string>;

Sheets readSheets(const Tables& tables, Findings& findings) {
  Sheets sheets;
  for (const auto& [name, text] : tables) sheets.emplace(name, Sheet(name, text, findings));
  return sheets;
}

// The five checkers run together, so a table made for one of them must also satisfy the others, or
// their errors show up in the list.
std::vector<std::string> check(const Tables& tables) {
  Findings findings;
  const Sheets sheets = readSheets(tables, findings);
  checkKeys(sheets, findings);
  checkReferences(sheets, findings);
  checkChoices(sheets, findings);
  checkProgress(sheets, findings);
  checkPrices(sheets, findings);
  return listErrors(findings);
}

TEST(TableChecker, NamesMistakesByRowAndColumn) {
  const std::map<std::string, std::string> others{
      {"ItemConfig", "tid\nint\n10001\n"},
      {"GameSystemConfig", "id\nint\n39\n"},
      {"LvConfig", "id\nint\n502\n"},
      {"AttrTransConfig", "id\nint\n1000\n"},
  };
  struct Case {
    std::string kind;
    std::string cell;
    std::string error;  // empty when there is none
  };
  // In ints each number is a key, in pairs only the first: {{10001,7}} passes though there is no
  // item 7. A formula is worked out before the lookup: LvConfig*100 makes {5,3} into 5*100+3 =
  // 503, and LvConfig*100+2 makes 6 into 602. In triples the first number picks the table: 7 looks
  // up an item, 1 looks up 1000 plus the second number. A 0 refers to nothing and passes, and so
  // do plain triples.
  for (const Case& each : {
           Case{"int", "one", "\"one\" is not of the kind int"},
           Case{"text", "1月1日", "\"1月1日\" is damaged by a spreadsheet"},
           Case{"text", "1-Jan", "\"1-Jan\" is damaged by a spreadsheet"},
           Case{"text", "1-1", ""},
           Case{"text", "#NAME?", "\"#NAME?\" is damaged by a spreadsheet"},
           Case{"text", "\xD6\xD0", "\"\xD6\xD0\" is damaged by a spreadsheet"},
           Case{"int ItemConfig", "10002", "ItemConfig has no row 10002"},
           Case{"int ItemConfig", "0", ""},
           Case{"ints ItemConfig", "\"{10001,7}\"", "ItemConfig has no row 7"},
           Case{"pairs ItemConfig", "\"{{10001,7}}\"", ""},
           Case{"pairs LvConfig*100", "\"{{5,2},{5,3}}\"", "LvConfig has no row 503"},
           Case{"int LvConfig*100+2", "5", ""},
           Case{"int LvConfig*100+2", "6", "LvConfig has no row 602"},
           Case{"triples", "\"{{7,10001,2},{7,1,1}}\"", "ItemConfig has no row 1 for {7,1,1}"},
           Case{"triples", "\"{{1,0,50},{1,1,50}}\"", "AttrTransConfig has no row 1001 for {1,1,50}"},
           Case{"triples plain", "\"{{7,1,1}}\"", ""},
           Case{"jumps", "\"{{39,1},{40,1}}\"", "GameSystemConfig has no row 40"},
           Case{"ints jump", "\"{40,1}\"", "GameSystemConfig has no row 40"},
           Case{"ints jump", "\"{7,10001,1}\"", ""},
       }) {
    std::map<std::string, std::string> tables = others;
    tables["TestConfig"] = "id,cell\nint," + each.kind + "\n1," + each.cell + "\n";
    const std::vector<std::string> errors = check(tables);
    if (each.error.empty()) {
      EXPECT_THAT(errors, IsEmpty());
    } else {
      EXPECT_THAT(errors, ElementsAre("3: row 1, cell: " + each.error));
    }
  }
}

TEST(TableChecker, KnowsHowKeysAreMade) {
  // The key is type*100+lv, so 2,2 must be 202 and not 203. Row 104 breaks the run because 103 is
  // missing. Row 203 is blamed for the formula alone, though it leaves a gap as well.
  EXPECT_THAT(check({{"LvConfig", R"(id,type,lv
int type*100+lv run,int,int
101,1,1
102,1,2
104,1,4
201,2,1
203,2,2
201,2,1
)"}}),
              ElementsAre("8: row 201, id: the key stands there twice", "7: row 203, id: type*100+lv is 202",
                          "5: row 104, id: a gap in the run: the row before is 102"));
  // With alike, the types must reach the same lv: type 1 goes to 2, but type 2 stops at 1.
  EXPECT_THAT(
      check({{"LvConfig", "id,type,lv\nint type*100+lv run alike,int,int\n101,1,1\n102,1,2\n201,2,1\n"}}),
      ElementsAre("5: row 201, id: the run ends before 2"));
  EXPECT_THAT(check({{"LvConfig", "id,name,size\nint,text,number\n1,,5\n"}}),
              ElementsAre("2: size is of no known kind: number", "3: row 1, name: a name is missing"));
  EXPECT_THAT(check({{"LvConfig", "id,id\nint no*2,int odd\n1\n"}}),
              ElementsAre("2: two columns id", "2: id: \"odd\" means nothing in a header",
                          "3: 1 cells for 2 columns", "2: no*2 names a column that isn't there"));
}

TEST(TableChecker, NamesWhatHidesAnItemThatBecomesIt) {
  // Item 3 turns into items 1 and 2, so both must name it in related_tool, and only item 1 does.
  // Item 4 has the same rewards, but with subtype 2 it needs no mention.
  EXPECT_THAT(check({{"ItemConfig", R"(tid,type,subtype,related_tool,effect_param
int,int,int,ints ItemConfig,any rewards
1,4,0,{3},
2,4,0,,
3,9,1,,"{{7,1,2},{7,2,1}}"
4,9,2,,"{{7,1,2},{7,2,1}}"
)"}}),
              ElementsAre("4: row 2, related_tool: item 3 becomes this one"));
}

TEST(TableChecker, NamesWhatANewAccountCanNeverReach) {
  const std::string stages =
      "id,dup_limit,condition\nint,int DungeonConfig needs,triples needs\n1,0,\n2,1,\n";
  // What a step row holds is the price of going on to the next row: {5,1} in row 102 means 5*100+1
  // = 501, which 103 then needs.
  const std::string levels = "id,builds\nint,pairs SlgBuildLvConfig*100 step\n";
  EXPECT_THAT(check({{"DungeonConfig", stages + "3,2,\"{{21,5,2}}\"\n"},
                     {"SlgBuildLvConfig", levels + "101,\n102,\"{{5,1}}\"\n103,\n501,\"{{1,3}}\"\n502,\n"}}),
              IsEmpty());
  // Now 103 needs 502 by way of row 102, and 502 needs 1*100+3 = 103 by way of row 501, so neither
  // can come first. Only the rows of this circle are named, not stages 3 and 4.
  EXPECT_THAT(check({{"DungeonConfig", stages + "3,2,\"{{21,5,2}}\"\n4,3,\n"},
                     {"SlgBuildLvConfig", levels + "101,\n102,\"{{5,2}}\"\n103,\n501,\"{{1,3}}\"\n502,\n"}}),
              ElementsAre("5: row 103, id: needs SlgBuildLvConfig 502, which needs this row",
                          "7: row 502, id: needs SlgBuildLvConfig 103, which needs this row"));
  // Nothing leads to row 1100 either, yet it passes as the start of the chain.
  EXPECT_THAT(check({{"DhConfig", "id,next_id\nint,int DhConfig leads\n1100,1200\n1200,0\n1300,0\n"}}),
              ElementsAre("5: row 1300, id: no row leads here"));
}

TEST(TableChecker, NamesWhatPlayersAreAskedForTooEarly) {
  // Herbs grow from stage 2 on. The second task sends players there, so only later ones may ask for herbs.
  std::map<std::string, std::string> tables{
      {"DungeonConfig", "id,award\nint,triples gives\n1,\n2,\"{{7,5,1}}\"\n3,\n"},
      {"ItemConfig", "tid,name,gain_type\nint,text,jumps ways\n5,herb,\n6,pearl,\n7,shell,\"{{9,0}}\"\n"},
      {"GameSystemConfig", "id,condition\nint,triples needs\n9,\"{{6,2,3}}\"\n"},
      {"BreachConfig",
       "id,breach_lv,att_lv,consume\nint,int,int,triples "
       "step\n100,0,15,\"{{7,5,9}}\"\n101,1,35,\n200,0,15,\n"},
      {"TaskConfig", ""},
  };
  const auto checkTasks = [&](const std::string& asked) {
    tables["TaskConfig"] = "id,name,asks\nint guides,text,triples asks\n" + asked;
    return check(tables);
  };
  EXPECT_THAT(checkTasks("1,one,\"{{6,2,1}}\"\n2,two,\"{{6,2,2}}\"\n3,three,\"{{7,5,1},{104,20,1}}\"\n"),
              IsEmpty());
  // Level 20 lies above the 15 of row 100, so it takes row 101, and that step costs item 5. Only
  // stage 2 gives the item, and here the task for stage 2 comes after the one that asks.
  EXPECT_THAT(
      checkTasks("1,one,\"{{6,2,1}}\"\n2,two,\"{{104,20,1}}\"\n3,three,\"{{6,2,2}}\"\n"),
      ElementsAre(
          "4: row 2, id: asks too early for {104,20,1}: BreachConfig 101, which needs ItemConfig 5 herb, "
          "which needs DungeonConfig 2, and only TaskConfig 3 three leads there"));
  // Nothing gives item 6, and {103,1,2} asks for two where only row 101 has breach_lv 1. Neither
  // is a matter of too early, so each has an error of its own.
  EXPECT_THAT(checkTasks("1,one,\"{{6,2,1}}\"\n2,two,\"{{6,2,2},{7,6,1},{103,1,2}}\"\n"),
              ElementsAre("4: row 2, id: needs ItemConfig 6 pearl, which nothing brings for {7,6,1}",
                          "4: row 2, id: needs more than there are for {103,1,2}"));
}

TEST(TableChecker, NamesPricesThatNobodyCanPay) {
  const std::string shop = "id,price\nint,triples needs\n1,\"{{1,11,5}}\"\n2,\"{{1,7,9}}\"\n";
  std::map<std::string, std::string> tables{
      {"AttrTransConfig", "id\nint\n1000\n1007\n1011\n"},
      {"ShopConfig", shop},
      {"TaskConfig", "id,award\nint,triples\n1,\"{{1,0,3}}\"\n"},
  };
  EXPECT_THAT(check(tables), ElementsAre("4: row 2, price: costs {1,7}, which no award brings"));
  // An award of 3 is enough for a price of 9, as the amounts are not compared.
  tables["TaskConfig"] += "2,\"{{1,7,3}}\"\n";
  EXPECT_THAT(check(tables), IsEmpty());
}

TEST(TableChecker, NamesWhatNobodyCanGetOrDo) {
  Findings findings;
  // Item 1 comes from a shop, item 2 from an award and item 4 from an award marked later; only
  // item 3 comes from nowhere. The value 3 exceeds the two rows of BaseTalismanConfig.
  // SlgTechLvConfig has three rows but counts as 1, so there it isn't rows that are counted.
  checkReach(readSheets({{"ItemConfig", "tid\nint\n1\n2\n3\n4\n"},
                         {"ShopConfig", "id,item_id\nint,int ItemConfig gives\n11,1\n"},
                         {"TaskConfig", "id,award\nint,triples\n1,\"{{7,2,1}}\"\n"},
                         {"JourneyConfig", "id,award\nint,triples later\n1,\"{{7,4,1}}\"\n"},
                         {"BaseTalismanConfig", "id\nint\n3001\n3002\n"},
                         {"SlgTechLvConfig", "id,type\nint,int\n100,1\n101,1\n201,2\n"},
                         {"TaskAchConfig",
                          "id,name,value\nint,int,ints\n901,9,{2}\n902,9,{3}\n1101,11,{1}\n1102,11,{2}\n"}},
                        findings),
             findings);
  EXPECT_THAT(listErrors(findings), ElementsAre("5: row 3, tid: nothing gives this item",
                                                "4: row 902, value: BaseTalismanConfig has only 2 of them",
                                                "6: row 1102, value: SlgTechLvConfig has only 1 of them"));
}

/// A box with the thing inside will do, and of places that no table describes nothing is known.
TEST(TableChecker, NamesWaysToPlacesWithoutTheThing) {
  Findings findings;
  // The third number of a way to system 94 is a page of ShopConfig. Page 5 sells item 1, which
  // also serves item 2 as its box. Item 3 is sold on page 1, so its way to page 5 is wrong, while
  // nothing is said of {9,0,4}.
  const Sheets sheets =
      readSheets({{"ItemConfig", R"(tid,gain_type,related_tool
int,jumps ways,ints ItemConfig
1,"{{94,1,5},{39,1,4}}",
2,"{{94,1,5}}",{1}
3,"{{94,1,5},{9,0,4}}",
)"},
                  {"SteryShopConfig",
                   "id,item_id,price\nint,int ItemConfig gives,triples needs\n"
                   "1,1,\"{{7,3,1}}\"\n"},
                  {"ShopConfig", "id,page,item_id\nint,int,int ItemConfig gives\n1,1,3\n2,5,1\n"}},
                 findings);
  checkWays(sheets, findings);
  EXPECT_THAT(listErrors(findings), ElementsAre("3: row 1, gain_type: system 39 doesn't give it",
                                                "5: row 3, gain_type: system 94 doesn't give it"));
}

TEST(TableChecker, FindsKeysInCode) {
  const std::vector<SourceCall> calls = findSourceCalls(R"code(
// toast("in_a_comment")
tipMsg(texts.contentfmt("greet", name(1, 2), "a,b"));
texts.content("task_" + std::to_string(id));
MsgConfig.text(101);
)code");
  ASSERT_EQ(calls.size(), 4);
  EXPECT_EQ(calls[0].function, "contentfmt");
  EXPECT_EQ(calls[0].key, "greet");
  // These are name(1, 2) and "a,b": the key itself doesn't count, nor do commas within brackets or
  // quotes.
  EXPECT_EQ(calls[0].arguments, 2);
  EXPECT_FALSE(calls[0].isPrefix);
  EXPECT_EQ(calls[2].key, "task_");
  // What follows the + is known only at run time, so the key is just a beginning.
  EXPECT_TRUE(calls[2].isPrefix);
  EXPECT_EQ(calls[3].object, "MsgConfig");
  EXPECT_EQ(calls[3].key, "101");
  EXPECT_EQ(calls[3].line, 5);
}

TEST(TableChecker, NamesPicturesThatNobodyHasDrawn) {
  const TemporaryFolder folder;
  const std::filesystem::path root = folder.path();
  const auto write = [&root](const std::string& file, const std::string& text) {
    std::filesystem::create_directories((root / file).parent_path());
    std::ofstream(root / file) << text;
  };
  // Stands for gameres/goods/1.png, which the table asks for: a picture at @2x counts as drawn.
  write("drawn/gameres/goods/1@2x.png", "");
  write("drawn/gameres/bar.png", "");
  // {x} here and %s in the code below are filled in at run time, so such paths are passed over.
  write("res/ui/bag.xml",
        R"(<panel src="gameres/bar.png"><image src="gameres/lost.png"/><image src="{x}.png"/></panel>)");
  write("src/Bag.cpp",
        "load(\"gameres/bar.png\");\nload(\"gameres/gone.png\");\nload(\"gameres/%s.png\");\n");

  Findings findings;
  Sheets sheets;
  // The cell takes the place of %s in the kind: 1 gives gameres/goods/1.png, 2 gives a file that
  // isn't there, and 0 means no picture.
  sheets.emplace(
      "Item",
      Sheet("Item", "id,icon,big\nint,path:gameres/goods/%s.png,text\n7,1,gameres/bar.png\n8,2,\n9,0,\n",
            findings));
  checkPictures(root / "res", root / "drawn", sheets, findings);
  EXPECT_THAT(listErrors(findings),
              testing::UnorderedElementsAre("4: row 8, icon: nobody has drawn gameres/goods/2.png",
                                            "1: nobody has drawn gameres/lost.png",
                                            "2: nobody has drawn gameres/gone.png"));
}

}  // namespace
