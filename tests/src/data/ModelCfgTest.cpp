/*
 * Loads model layouts from a text given by the test and checks that a field left out, here
 * EM_shadow_y, reads as 1.
 */
#include "data/ModelCfg.h"
#include "support/TestEngine.h"

TEST(ModelCfg, ReadsTheToolsFile) {
  TestEngine engine;
  const auto load = [&](const char* text) {
    engine.putFile("battle/skillCfg/modelConfig.elua", text);
    ModelCfg.load();
  };
  load("{[2101]={EM_shadow_pos={3,-4.5},EM_shadow_x=2}}");
  const ModelLayout* layout = ModelCfg.find(2101);
  ASSERT_NE(layout, nullptr);
  EXPECT_EQ(layout->EM_shadow_pos, (engine::Vec2{3, -4.5}));
  EXPECT_EQ(layout->EM_shadow_x, 2);
  EXPECT_EQ(layout->EM_shadow_y, 1);
  // A broken file also drops the layouts loaded before it.
  load("{[2101]=");
  EXPECT_EQ(ModelCfg.find(2101), nullptr);
  EXPECT_TRUE(engine.hasLogged("modelConfig.elua is broken"));
}
