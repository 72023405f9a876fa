/*
 * Fills one item cell again and again and checks its texts and its glow. Since the cell is reused,
 * whatever an earlier thing left visible would show up in a later case. The texts depend on the
 * tables loaded in the constructor, and the glow needs a cell in the running scene.
 */
#include "engine/widgets/ImageView.h"
#include "engine/widgets/Text.h"
#include "support/ShippedTables.h"
#include "support/UiTest.h"
#include "types/AttrType.h"
#include "ui/common/ItemCell.h"

namespace {

using namespace E_ROLE_ATTR_TYPE;
using engine::Text;
using engine::Widget;

class ItemCellTest : public UiTest {
 protected:
  ItemCellTest() { loadShippedTables(); }

  /// What a text shows; nothing when it is hidden or missing.
  std::string textOf(const char* path) const {
    const auto* text = engine::find<Text>(*cell_, path);
    // A text can be switched off by itself or with the panel around it, so both are checked;
    // either way it counts as showing nothing.
    return text && text->isVisible() && text->getParent()->isVisible() ? text->getString() : "";
  }

  std::shared_ptr<Widget> cell_ = engine::layouts().load("ui/common/itemCell.csb");
};

TEST_F(ItemCellTest, OneCellShowsOneThingAfterAnother) {
  struct Case {
    Triple thing;
    const char* count;
    const char* step = "";
    const char* level = "";
    const char* stars = "";
    const char* talismanLevel = "";
  };
  // The order matters, as things of different kinds follow one another in the same cell. A count
  // of 1 isn't written, and 128000 becomes 12.8万, in units of ten thousand. For a talisman the
  // third number appears as stars and not as a count, and the fourth as its level. The last case
  // shows that the count comes back after the fish have hidden it.
  const Case cases[]{
      {{TOOL, 10001, 5}, "5"},
      {{TOOL, 10001, 1}, ""},
      {{ASSETS, E_CURRENCY_ATTR::SILVER, 128000}, "12.8万"},
      {{EQUIP, 180512, 1}, "", "5阶"},
      {{EQUIP, 180512, 1, 2}, "", "5阶", "+2"},
      {{TALISMAN, 3001, 6, 3}, "", "", "", "6", "+3"},
      {{FISH, E_FISH_ATTR::PIC, 3}, ""},
      {{FISH, E_FISH_ATTR::FURNITURE, 1001}, ""},
      {{TOOL, 10001, 2}, "2"},
  };
  for (const Case& expected : cases) {
    SCOPED_TRACE(testing::Message() << expected.thing.type << ", " << expected.thing.id);
    addToolAttr(*cell_, expected.thing);
    EXPECT_EQ(textOf("txtNum"), expected.count);
    EXPECT_EQ(textOf("equipExPnl/txtGrade"), expected.step);
    EXPECT_EQ(textOf("equipExPnl/txtLv"), expected.level);
    EXPECT_EQ(textOf("talismanExPnl/txtStar"), expected.stars);
    EXPECT_EQ(textOf("talismanExPnl/txtLv"), expected.talismanLevel);
  }
}

TEST_F(ItemCellTest, OnlyPreciousThingsGlow) {
  const Triple plain{ASSETS, E_CURRENCY_ATTR::SILVER};
  const Triple precious{ASSETS, E_CURRENCY_ATTR::GOLD};
  const auto& glow = engine::get<Widget>(*cell_, "__itemEffect");
  // Plays a moment first, so that an effect which arrives late is counted too. The glow has to be
  // visible and also have something in it.
  const auto glows = [&] {
    play(0.1);
    return glow.isVisible() && !glow.getChildren().empty();
  };
  game_.enterScene().addChild(cell_);
  // The same precious thing stays dull when the last argument is false.
  addToolAttr(*cell_, precious, ItemTap::detail, false);
  EXPECT_FALSE(glows());
  addToolAttr(*cell_, precious);
  EXPECT_TRUE(glows());
  // No time passes between these two calls, so an effect on its way for the precious thing must
  // not end up on the plain one.
  addToolAttr(*cell_, precious);
  addToolAttr(*cell_, plain);
  EXPECT_FALSE(glows());
}

}  // namespace
