/*
 * Loads the tables that ship with the game and checks them through the calls the client makes. The
 * tests look up known values, make sure that a failed load leaves the old tables in force, and
 * check rules across tables that other code relies on. Each test calls InitAll itself, with a
 * TestEngine of its own.
 */
#include "config/BaseTalismanConfig.h"
#include "config/ColorConfig.h"
#include "config/DungeonConfig.h"
#include "config/EffMgrConfig.h"
#include "config/EquipmentConfig.h"
#include "config/ItemConfig.h"
#include "config/MsgConfig.h"
#include "config/SlgWorldMapConfig.h"
#include "config/SoundConfig.h"
#include "config/SystemParamConfig.h"
#include "config/TalismanExAttrConfig.h"
#include "config/VipConfig.h"
#include "config/WorldFairyLandConfig.h"
#include "config/WorldMap.h"
#include "data/ConfigCom.h"
#include "engine/core/Guard.h"
#include "support/TestEngine.h"
#include "types/SlgType.h"

namespace {

TEST(ShippedTables, AnswerAsTheClientAsks) {
  const TestEngine engine;
  ConfigCom::InitAll();
  EXPECT_EQ(MsgConfig.text(0), "操作成功");
  EXPECT_EQ(SystemParamConfig.value(5).toInt(), 60000);
  EXPECT_EQ(SystemParamConfig.value(30)[0][2].toInt(), 5);
  EXPECT_NE(EffMgrConfig.find("2105"), nullptr);
  EXPECT_EQ(SoundConfig.file("all>click"), "sound/click.mp3");
  EXPECT_EQ(SoundConfig.file("none>btn_back"), ".mp3");
  EXPECT_EQ(SoundConfig.file("absent"), "");
  EXPECT_EQ(ColorConfig.outline(1), (engine::Color{76, 48, 24}));
  EXPECT_EQ(ColorConfig.outline(11), std::nullopt);
  // Each logged line becomes a failure of its own, so all complaints of the run show at once.
  for (const std::string& line : engine.log) ADD_FAILURE() << line;
}

TEST(ShippedTables, StayAsTheyAreWhenNewOnesCannotAllBeRead) {
  TestEngine engine;
  ConfigCom::InitAll();
  // This table can be read but comes in one load with one that can't, so its new text must not be
  // taken over either.
  engine.putFile("config/MsgConfig.csv", "id,event,text\nint,int,text\n0,0,new\n");
  engine.putFile("config/QuestionsConfig.csv", "<html>502 Bad Gateway</html>");
  EXPECT_THROW(ConfigCom::InitAll(), engine::Error);
  EXPECT_EQ(MsgConfig.text(0), "操作成功");
}

/// What code takes for granted when it walks over rows.
TEST(ShippedTables, HoldWhatCodeCountsOn) {
  const TestEngine engine;
  ConfigCom::InitAll();
  // The next stage is the one with the next number, through all chapters.
  const auto& stages = DungeonConfig.getNormalIds();
  // The ids run downwards, so the first is the highest. It equals the count only when no number is
  // left out: 4, 2, 1 would give 4 against 3.
  EXPECT_EQ(stages.front(), static_cast<std::int64_t>(stages.size()));
  EXPECT_EQ(DungeonChapMap[1].size(), 6);

  for (const BaseTalismanConfigRow& talisman : BaseTalismanConfig.getRows()) {
    // Each star needs a row of its own; star 2 of talisman 3001 has the key 3001002.
    for (int star = 1; star <= BaseTalismanConfig.MaxStartLv; ++star)
      EXPECT_NE(TalismanExAttrConfig.find(talisman.id * 1000 + star), nullptr) << talisman.id << " " << star;
    EXPECT_EQ(TalismanCombineMap[talisman.chip_id].talisman_tid, talisman.id);
    EXPECT_GT(TalismanCombineMap[talisman.chip_id].count, 0) << talisman.id;
  }
  EXPECT_EQ(EquipmentConfig.SuperGodEquip().size(), 4);
  EXPECT_GE(EquipmentConfig.MaxLv(), 110) << "a task asks for it";

  // The search on the world map has a range of levels for each kind.
  for (int monster = 1; monster <= 3; ++monster) EXPECT_GT(SlgMonsterMaxLv[monster], 0) << monster;
  for (int mine = 0; mine <= 4; ++mine) EXPECT_GT(SlgMineMinLv[mine], 0) << mine;
  // A tap on a cave must not offer to move the castle there.
  for (const WorldFairyLandConfigRow& cave : WorldFairyLandConfig.getRows()) {
    const int x = static_cast<int>(cave.pos[0]);
    const int y = static_cast<int>(cave.pos[1]);
    // Any block value above 0 will do; 0 is what a tile without an entry answers.
    EXPECT_GT(SlgWorldMapConfig.getBlock(convetGridToKey(x, y)), 0) << cave.id;
  }
  EXPECT_TRUE(engine.log.empty());
}

}  // namespace
