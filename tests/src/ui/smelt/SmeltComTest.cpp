/*
 * Checks smelting from the request to the bag: the amount asked for has to fit whole makes, and
 * the window's button sends a request of its own. Amounts are read from the tool store after
 * play() has let the answers arrive.
 */
#include "server/GameServer.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "ui/smelt/SmeltCom.h"
#include "ui/tool/ToolDB.h"

namespace {

constexpr int kSmelt = 13100;

class SmeltComTest : public PlayTest, public OnScreen {};

TEST_F(SmeltComTest, ThingsAreMadeInWholeMakes) {
  constexpr int kRecipe = 10201;  // one 10209 makes ten 10208
  const SmeltCom& com = *Game->smeltCom;
  const auto has = [](int tool) { return Game->toolDB->getToolNum(tool); };
  game_.enterScene();
  play(5);  // until it is known what is open
  EXPECT_EQ(com.getSubTypeList(1), (std::vector{101, 102}));
  const std::int64_t before = has(10208);
  // Grants the difference to three, whatever is held already, so that the most that can be made is
  // 3 * 10 = 30.
  server_.player().grant({{E_ROLE_ATTR_TYPE::TOOL, 10209, 3.0 - static_cast<double>(has(10209))}});
  play();
  EXPECT_EQ(com.getMaxTargetNum(kRecipe), 30);

  Game->smeltCom->reqSmelt(kRecipe, 15);
  play();
  EXPECT_EQ(has(10208), before) << "one and a half makes";
  // Two whole makes use two of the three, which leaves enough for 10 more.
  Game->smeltCom->reqSmelt(kRecipe, 20);
  play();
  EXPECT_EQ(has(10208), before + 20);
  EXPECT_EQ(com.getMaxTargetNum(kRecipe), 10);
  Game->uiManager->closeAllView();  // what was gained
  play();

  Game->smeltCom->openSmeltView();
  play();
  ASSERT_TRUE(isOpen("SmeltView"));
  // Counted anew, as the requests above are in the list too.
  const std::size_t sent = server_.requests(kSmelt).size();
  tap("SmeltView", "panMain/panDetail/btnSmelt");
  play();
  EXPECT_EQ(server_.requests(kSmelt).size(), sent + 1);
}

}  // namespace
