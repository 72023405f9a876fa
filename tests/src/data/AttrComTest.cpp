#include "config/ColorConfig.h"
#include "data/AttrHelper.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/CommType.h"

namespace {

using namespace E_ROLE_ATTR_TYPE;
using ::testing::ElementsAre;

using AttrComTest = PlayTest;

TEST_F(AttrComTest, WeighsFightPower) {
  using namespace E_FIGHT_ATTR;
  EXPECT_EQ(calcFightPower({}), 0);
  EXPECT_EQ(calcFightPower({{ATK, 100}}), 600);
  EXPECT_EQ(calcFightPower({{DEF, 1}, {MDF, 1}, {HIT, 50}}), 6);
  EXPECT_EQ(calcFightPower({{HP, 0.5}}), 1);
}

TEST_F(AttrComTest, ShowsEveryKindOfReward) {
  struct Case {
    Triple triple;
    std::string name;
    std::string num;
    std::string icon;
    int color;  // row of ColorConfig
    int frame;
  };
  for (const Case& shown : {
           Case{{ASSETS, 0, 50}, "元宝", "50", "gameres/icon/goods/10.png", 4, 4},
           Case{{TOOL, 10005, 2}, "", "2", "gameres/icon/goods/10005.png", 1, 1},
           Case{{PLAYER, E_ROLE_ATTR::DUP_PROCESS, 2}, "关卡", "通关1-2", "", 1, 0},
           Case{{PLAYER, E_BASE_ATTR::DH_ID, 1100}, "", "炼气入门", "", 1, 0},
           Case{{PLAYER, E_BASE_ATTR::DH_EXP, 450}, "", "1.25年", "", 1, 0},
           Case{{TALISMAN, 3001, 1}, "", "", "gameres/icon/goods/23001.png", 161, 0},
           Case{{EQUIP, 180111, 1}, "", "1", "gameres/icon/equip/180111.png", 171, 1},
       }) {
    const AttrData data = Game->attrCom->getAttrData(shown.triple);
    const std::string which = std::to_string(shown.triple.type) + " " + std::to_string(shown.triple.id);
    if (!shown.name.empty()) EXPECT_EQ(data.name, shown.name) << which;
    if (!shown.icon.empty()) EXPECT_EQ(data.icon, shown.icon) << which;
    if (shown.frame > 0) EXPECT_EQ(data.quality_icon, E_COLOR_ICON[shown.frame]) << which;
    EXPECT_EQ(data.num, shown.num) << which;
    EXPECT_EQ(data.name_color, ColorConfig.color(shown.color)) << which;
  }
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
