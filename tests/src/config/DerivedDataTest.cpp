/*
 * Checks what the config tables work out from their rows: maps, sums, sort orders and links
 * between tables. Each test loads a few rows of its own as CSV, with names in the first line and
 * types in the second, and compares the results. The tables are global, so rows loaded here stay
 * until the next load, which is why the shipped tables are put back after the last test.
 */
#include "config/ActivityContentConfig.h"
#include "config/BaseTalismanConfig.h"
#include "config/DungeonConfig.h"
#include "config/EliteDupConfig.h"
#include "config/EquipmentConfig.h"
#include "config/ItemConfig.h"
#include "config/RechargeConfig.h"
#include "config/SlgBuildLvConfig.h"
#include "config/SlgFuncBuildingConfig.h"
#include "config/SlgSoldierConfig.h"
#include "config/SlgTechTreeConfig.h"
#include "config/SystemParamConfig.h"
#include "config/TalismanExAttrConfig.h"
#include "config/TalismanStarConfig.h"
#include "config/TalismanStrengthenConfig.h"
#include "config/VipConfig.h"
#include "config/WorldAreaConfig.h"
#include "config/WorldMap.h"
#include "config/WorldMineConfig.h"
#include "data/SlgSoldierPower.h"
#include "support/ShippedTables.h"
#include "support/TestEngine.h"
#include "types/HallBuildingType.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

/// Columns that the texts leave out stay empty.
class DerivedDataTest : public testing::Test {
 protected:
  /// Other tests share the shipped tables.
  static void TearDownTestSuite() {
    // The engine_ of the tests is gone by now, so loading needs one of its own.
    const TestEngine engine;
    loadShippedTables();
  }

  TestEngine engine_;
};

TEST_F(DerivedDataTest, StagesKnowTheirPlaceInTheirChapter) {
  DungeonConfig.load(R"(id,type,chapter
int,int,int
1,1,1
2,1,1
3,1,2
4,3,1
1500,1,2
200001,4,1
200002,4,1
)");
  EXPECT_THAT(DungeonChapMap[1], ElementsAre(DungeonConfig.find(1), DungeonConfig.find(2)));
  EXPECT_THAT(DungeonChapMap[3], IsEmpty());
  // Highest number first, and without 1500 though its type is 1.
  EXPECT_THAT(DungeonConfig.getNormalIds(), ElementsAre(3, 2, 1));
  EXPECT_THAT(DungeonConfig.getHardIds(), ElementsAre(200002, 200001));
  // Places count from 1 within a chapter: stage 3 is the first of chapter 2. Zero stands for
  // stages of other types, for 1500 and for a number with no row, such as 9.
  const std::map<int, int> places{{1, 1}, {2, 2}, {3, 1}, {4, 0}, {1500, 0}, {200001, 0}, {9, 0}};
  for (const auto& [stage, place] : places) EXPECT_EQ(DungeonConfig.findDupIdxInChap(stage), place) << stage;

  // A second load must replace what the first one derived, not add to it.
  DungeonConfig.load("id,type,chapter\nint,int,int\n7,1,3\n");
  EXPECT_THAT(DungeonChapMap[1], IsEmpty());
  EXPECT_EQ(DungeonConfig.findDupIdxInChap(7), 1);
}

TEST_F(DerivedDataTest, TalismansSumWhatTheirStarsAdd) {
  // The key is the talisman's id times 1000 plus the star. Star 2 adds its 5 to the 10 of star 1
  // and gives 15. An attribute carries over only from the star just before: star 3 has none of
  // attribute 1, so star 4 starts again at 3.
  constexpr const char* rows = R"(id,ex_attr
int,triples
3001001,"{{2,1,10}}"
3001002,"{{2,1,5},{2,2,7}}"
3001003,"{{2,2,1}}"
3001004,"{{2,1,3}}"
3002001,"{{2,1,1}}"
)";
  const auto sumAt = [](std::int64_t key) { return TalismanExAttrConfig.ex_attr(key); };
  // Another load of the same rows adds nothing.
  for (int i = 0; i < 2; ++i) {
    TalismanExAttrConfig.load(rows);
    EXPECT_THAT(sumAt(3001002), ElementsAre(Triple{2, 1, 15}, Triple{2, 2, 7}));
    EXPECT_THAT(sumAt(3001003), ElementsAre(Triple{2, 2, 8}));
    EXPECT_THAT(sumAt(3001004), ElementsAre(Triple{2, 1, 3})) << "star 3 has no attack";
    EXPECT_THAT(sumAt(3002001), ElementsAre(Triple{2, 1, 1}));
  }
}

TEST_F(DerivedDataTest, ChipsLeadToTheirTalisman) {
  BaseTalismanConfig.load("id,pos,ex_spine_ani\nint,int,path:%s\n3001,2,jian\n3002,1,\n3003,1,0\n");
  ItemConfig.load(R"(tid,type,subtype,effect_param,chip_compose
int,int,int,triples,any
23001,3,10,"{{16,3001,1}}",
23101,3,11,,"{{7,23001,1},10}"
12101,3,3,,"{{7,10000,1},10}"
)");
  // Item 23101 makes item 23001 out of 10 chips, and the effect of 23001 names talisman 3001,
  // whose row gives pos 2. Item 12101 makes 10000, which has no row, so its talisman stays 0.
  EXPECT_EQ(TalismanCombineMap[23101].talisman_tid, 3001);
  EXPECT_EQ(TalismanCombineMap[23101].count, 10);
  EXPECT_EQ(TalismanCombineMap[23101].pos, 2);
  EXPECT_EQ(TalismanCombineMap[12101].talisman_tid, 0) << "the chip of a companion";
  EXPECT_EQ(BaseTalismanConfig.ex_spine_ani(3001), "gameres/talisman/ex_spine/jian/skeleton");
  EXPECT_EQ(BaseTalismanConfig.ex_spine_ani(3002), "");
  EXPECT_EQ(BaseTalismanConfig.ex_spine_ani(3003), "");
}

TEST_F(DerivedDataTest, StrengtheningCostsAreSumsUpToALevel) {
  TalismanStrengthenConfig.load("id,streng_cost\nint,int\n21000,18\n21001,54\n");
  EXPECT_EQ(TalismanStrengthenConfig.streng_cost(2, 1, 1), 54);
  // Sums the levels below the given one: 18 from level 0 for level 1, nothing for level 0. Level
  // -1 has no row and must answer 0 without a line in the log.
  EXPECT_EQ(TalismanStrengthenConfig.pre_streng_cost(2, 1, 1), 18);
  EXPECT_EQ(TalismanStrengthenConfig.pre_streng_cost(2, 1, 0), 0);
  EXPECT_EQ(TalismanStrengthenConfig.streng_cost(2, 1, -1), 0);
  EXPECT_TRUE(engine_.log.empty());
}

TEST_F(DerivedDataTest, ListsComeInTheOrderThatScreensShow) {
  EliteDupConfig.load("id,dup_limit\nint,int\n1,20\n2,130\n3,50\n100,20\n");
  // The highest limit comes first, and equal limits go by the lower id: 130, 50, then 20 for ids 1
  // and 100.
  EXPECT_THAT(EliteDupConfig.getIds(), ElementsAre(2, 3, 1, 100));
  TalismanStarConfig.load("id,star_cost\nint,triples plain\n1,\"{{1,3,2},{2,1,1},{2,4,1}}\"\n");
  EXPECT_THAT(TalismanStarConfig.star_cost(1),
              ElementsAre(Triple{2, 4, 1}, Triple{2, 1, 1}, Triple{1, 3, 2}));
}

TEST_F(DerivedDataTest, ProductsBringTheirLeagueGifts) {
  RechargeConfig.load("id,gift_id\nint,pairs\n1,\"{{301,1},{302,2}}\"\n2,\n");
  ActivityContentConfig.load(R"(id,award,recharge_id
int,triples,int
1,"{{1,1,500}}",1
2,"{{1,1,500}}",2
3,"{{1,1,500}}",
)");
  // The gift pair {301, 1} of product 1 is added behind the row's own award as {13, 301, 1}.
  // Without gifts or without a product the award stays as written.
  EXPECT_THAT(ActivityContentConfig.award(1),
              ElementsAre(Triple{1, 1, 500}, Triple{13, 301, 1}, Triple{13, 302, 2}));
  EXPECT_THAT(ActivityContentConfig.award(2), ElementsAre(Triple{1, 1, 500}));
  EXPECT_THAT(ActivityContentConfig.award(3), ElementsAre(Triple{1, 1, 500}));
  EXPECT_FALSE(engine_.hasLogged("没有id")) << "most awards have no product";
}

TEST_F(DerivedDataTest, PrivilegesAreFoundByKindAndId) {
  VipConfig.load("id,prvge\nint,triples plain\n5,\"{{4,1,21600},{7,2,3},{7,2,9}}\"\n");
  // Kind 7 with id 2 is listed twice and the first count, 3, wins over 9. An unknown id or level
  // gives 0.
  EXPECT_EQ(VipConfig.findPrvgeCount(5, 7, 2), 3);
  EXPECT_EQ(VipConfig.findPrvgeCount(5, 7, 1), 0);
  EXPECT_EQ(VipConfig.findPrvgeCount(16, 7, 2), 0);
}

TEST_F(DerivedDataTest, TheBlacksmithLimitsEquipment) {
  EquipmentConfig.load("tid,pos,color,step\nint,int,int,int\n181051,1,5,10\n181052,2,5,10\n180951,1,5,9\n");
  SlgBuildLvConfig.load("id,limit_param\nint,triples plain\n101,\"{{1,0,3000}}\"\n");
  EXPECT_EQ(EquipmentConfig.MaxLv(), 1);
  SlgBuildLvConfig.load(R"(id,limit_param
int,triples plain
101,"{{1,0,3000},{7,4,1},{7,5,1}}"
201,"{{2,0,10}}"
202,"{{2,0,20}}"
203,
205,"{{2,0,90}}"
)");
  EXPECT_THAT(SlgBuildLvConfig.limit_param(101, E_BUILDING_LIMIT_TYPE::BUILDING_UNLOCK),
              ElementsAre(Triple{7, 4, 1}, Triple{7, 5, 1}));
  EXPECT_THAT(SlgBuildLvConfig.limit_param(101, E_BUILDING_LIMIT_TYPE::OUTPUT), IsEmpty());
  // The levels are followed from 201 up to the blank row 203, so the 20 of row 202 is the limit
  // and the 90 of row 205 doesn't count.
  EXPECT_EQ(EquipmentConfig.MaxLv(), 20);
  ASSERT_EQ(EquipmentConfig.SuperGodEquip().size(), 2);
  EXPECT_EQ(EquipmentConfig.SuperGodEquip().at(1).tid, 181051);
  EXPECT_EQ(EquipmentConfig.SuperGodEquip().at(1).lv, 20);
}

TEST_F(DerivedDataTest, SoldiersHaveTheirPowerExactly) {
  SystemParamConfig.load("key,value\nint,any\n5,60000\n6,30000\n7,10000\n");
  SlgSoldierConfig.load(R"(lv,add_attr
int,triples
1,"{{2,1,1800},{2,2,1800},{2,3,1800},{2,0,7200}}"
9,"{{2,1,11000},{2,2,11000},{2,3,11000},{2,0,44000}}"
)");
  EXPECT_EQ(SlgSoldierPower[1], 28800);
  // The map's figure is for 10000 soldiers: 28800 times 3000 over 10000 is 8640. One soldier's
  // 2.88 comes out as 3, and a level without a row as 0.
  EXPECT_EQ(getSoldierPower(1, 3000), 8640);
  EXPECT_EQ(getSoldierPower(9, 25), 440);
  EXPECT_EQ(getSoldierPower(1, 1), 3);
  EXPECT_EQ(getSoldierPower(11, 100), 0);
}

TEST_F(DerivedDataTest, EachTreeHasItsRows) {
  SlgTechTreeConfig.load(R"(id,tech_lv_id1,tech_lv_id2
int,any,any
1,"{{12,0,1}}","{{101,0,4}}"
2,"{{14,1,2},{15,0,1}}",
)");
  // The lists are indexed by row and then by cell. Tree 2 has one row fewer because its column is
  // blank in row 2.
  ASSERT_EQ(SlgTechTreeConfig.TechTypeList(1).size(), 2);
  EXPECT_EQ(SlgTechTreeConfig.TechTypeList(2).size(), 1);
  const TechCell& cell = SlgTechTreeConfig.TechTypeList(1)[1][0];
  EXPECT_THAT((std::array{cell.id, cell.from, cell.to}), ElementsAre(14, 1, 2));
}

TEST_F(DerivedDataTest, FlamesBurnAlongTheBordersOfAreas) {
  WorldAreaConfig.load(R"(id,start_pos,end_pos
int,ints,ints
1,"{1,1}","{400,400}"
3,"{91,91}","{310,310}"
)");
  struct Case {
    const Index<int, BorderPiece>& map;
    int pos;
    std::string ani;
    int flip;
    int zorder;
  };
  // A position is x times 1000 plus y, and the z-order swaps the two: 310309 gives 309310. Corners
  // get 1000000 on top, so 310310 gives 1310310. A tile without a piece answers with an empty one.
  for (const Case& each : {
           Case{SlgSpliteGridFlipXMap, 310310, "3-4", 2, 310310},
           Case{SlgSpliteGridMap, 310310, "3-4", 1, 310310},
           Case{SlgSpliteCorner, 310310, "3-c3", 1, 1310310},
           Case{SlgSpliteGridFlipXMap, 310309, "3-3", 2, 309310},
           Case{SlgSpliteGridFlipXMap, 310306, "3-4", 2, 306310},
           Case{SlgSpliteGridFlipXMap, 91310, "3-4", 2, 310091},
           Case{SlgSpliteGridFlipXMap, 1400, "1-8", 1, 400001},
           Case{SlgSpliteGridMap, 400001, "1-8", 2, 1400},
           Case{SlgSpliteCorner, 400001, "1-c2", 2, 1001400},
           Case{SlgSpliteGridMap, 91091, "", 0, 0},
       }) {
    const BorderPiece& piece = each.map[each.pos];
    EXPECT_EQ(piece.ani, each.ani) << each.pos;
    EXPECT_EQ(piece.flip, each.flip) << each.pos;
    EXPECT_EQ(piece.zorder, each.zorder) << each.pos;
  }
}

TEST_F(DerivedDataTest, BuildingsCoverTheirTiles) {
  SlgFuncBuildingConfig.load(R"(id,pos,block
int,ints,pairs
1,"{10,20}","{{1,0},{0,1}}"
2,"{10,20}",
)");
  // Both rows stand on 10, 20; the later one wins and the clash is logged. Building 1 also covers
  // 11, 20 by its offset {1, 0}, which is kept in the block map alone.
  EXPECT_EQ(SlgFuncBuildingMap[10020], SlgFuncBuildingConfig.find(2));
  EXPECT_TRUE(engine_.hasLogged(
      "SlgFuncBuildingConfig error, map posx = 10, posy = 20，already has building id = 2"));
  EXPECT_EQ(SlgFuncBuildBlockMap[11020], SlgFuncBuildingConfig.find(1));
  EXPECT_EQ(SlgFuncBuildingMap[11020], nullptr);
}

TEST_F(DerivedDataTest, MinesHaveLevelsByTypeAndArea) {
  WorldMineConfig.load("id,type,area,lv\nint,int,int,int\n1,3,1,2\n2,3,2,9\n3,3,2,5\n4,4,1,1\n");
  // Over all areas type 3 goes from 2 to 9, while area 1 alone reaches 2. An unknown area or type
  // gives 0.
  EXPECT_EQ(SlgMineMaxLv[3], 9);
  EXPECT_EQ(SlgMineMinLv[3], 2);
  EXPECT_EQ(getMineMaxLv(3, 1), 2);
  EXPECT_EQ(getMineMaxLv(3, 7), 0);
  EXPECT_EQ(getMineMaxLv(5, 1), 0);
}

}  // namespace
