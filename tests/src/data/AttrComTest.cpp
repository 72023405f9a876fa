/*
 * Feeds small reward and attribute lists to the rules that weigh, show and compare them, and reads
 * the results. The largest case runs a table of triples through Game->attrCom and holds number,
 * icon, colour and name of each AttrData against its row. The others call calcFightPower, AttrCom
 * and AttrHelper directly and depend on nothing that another case leaves behind.
 */
#include "config/ColorConfig.h"
#include "data/AttrCom.h"
#include "data/AttrHelper.h"
#include "rules/FightPower.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/CommType.h"

namespace {

using namespace E_ROLE_ATTR_TYPE;
using ::testing::ElementsAre;

using AttrComTest = PlayTest;

TEST_F(AttrComTest, WeighsFightPower) {
  using namespace E_FIGHT_ATTR;
  // No attributes weigh 0. 100 ATK give 600, so 6 apiece, and half a point of HP still gives 1
  // instead of vanishing.
  EXPECT_EQ(calcFightPower({}), 0);
  EXPECT_EQ(calcFightPower({{ATK, 100}}), 600);
  EXPECT_EQ(calcFightPower({{DEF, 1}, {MDF, 1}, {HIT, 50}}), 6);
  EXPECT_EQ(calcFightPower({{HP, 0.5}}), 1);
}

TEST_F(AttrComTest, ShowsEveryKindOfReward) {
  struct Case {
    Triple triple;
    std::string num;
    std::string icon;
    int color;  // row of ColorConfig
  };
  // The third number isn't always shown as it stands: stage 2 reads as 1-2 and 450 experience as
  // 1.25 years. Without an amount a TALISMAN shows no number, an EQUIP shows "1".
  for (const auto& [triple, num, icon, color] : {
           Case{{ASSETS, 0, 50}, "50", "goods/10.png", 4},
           Case{{TOOL, 10005, 2}, "2", "goods/10005.png", 1},
           Case{{PLAYER, E_ROLE_ATTR::DUP_PROCESS, 2}, "通关1-2", ".png", 1},
           Case{{PLAYER, E_BASE_ATTR::DH_ID, 1100}, "炼气入门", ".png", 1},
           Case{{PLAYER, E_BASE_ATTR::DH_EXP, 450}, "1.25年", ".png", 1},
           Case{{ATTENDANT, 2107, 1}, "1", "monster/2107.png", 11},
           Case{{TALISMAN, 3001}, "", "goods/23001.png", 161},
           Case{{EQUIP, 180111}, "1", "equip/180111.png", 171},
           Case{{LEAGUE_GIFT, 1}, "1", "goods/100001.png", 2},
           Case{{FISH, E_FISH_ATTR::FURNITURE, 1001}, "1001", "furniture/icon/1001.png", 1},
       }) {
    const AttrData data = Game->attrCom->getAttrData(triple);
    EXPECT_EQ(data.num, num);
    EXPECT_THAT(data.icon, testing::EndsWith(icon));
    EXPECT_EQ(data.name_color, ColorConfig.color(color)) << data.name;
    EXPECT_NE(data.name, "");
  }
  EXPECT_EQ(Game->attrCom->getName({PLAYER, E_ROLE_ATTR::DUP_PROCESS, 35}), "关卡");
  EXPECT_FALSE(game_.engine.hasLogged("没有id"));
}

TEST_F(AttrComTest, GainsAreToldByTheirSource) {
  EXPECT_TRUE(AttrCom::isInSheildTipsList({}));
  EXPECT_TRUE(AttrCom::isInSheildTipsList(E_SOURCE::QUICK_FIGHT));
  EXPECT_TRUE(AttrCom::isInSheildTipsList(E_SOURCE::INIT));
  EXPECT_FALSE(AttrCom::isInSheildTipsList(E_SOURCE::SHOP_BUY));
}

TEST_F(AttrComTest, ADifferenceOfAttributesReadsAsLines) {
  using namespace E_FIGHT_ATTR;
  AttrHelper before;
  before.addAttrLst({{FIGHT, ATK, 100}, {FIGHT, HP, 15}, {FIGHT, DEF, 7}});
  AttrHelper after;
  // HP is gone here but has 10 percent on it: 0 - 15 = -15, times 1.1 is -16.5, rounded down to
  // -17. DEF is equal on both sides and MDF has a percentage of nothing, so neither gets a line.
  // The team's 150 stays a line of its own and reads as 1.50%.
  after.addAttrLst({{FIGHT, ATK, 130}, {FIGHT, DEF, 7}});
  after.addAttrPercent({{FIGHT, HP, 1000}, {FIGHT, MDF, 1000}});
  after.addAttrTeamPercent({{FIGHT, ATK, 150}});
  std::vector<double> values;
  std::vector<std::string> texts;
  for (const auto& line : (after - before).getFormatStringLst()) {
    values.push_back(line.val);
    texts.push_back(line.sContent);
  }
  EXPECT_THAT(values, ElementsAre(-17, 30, 150));  // a loss rounds down
  EXPECT_THAT(texts,
              ElementsAre(testing::EndsWith("-17"), testing::EndsWith("+30"), testing::EndsWith("+1.50%")));
}

}  // namespace
