/*
 * Checks the layout that createByParams gives to a list of rich elements inside a parent panel.
 * The show helper resets the parent to 265 by 40, hands over the background panel and builds the
 * text, which then is the parent's first child. The tests read sizes, strings and child positions
 * from there, and one sends a touch through the dispatcher. The fixed character width makes the
 * expected numbers easy to work out.
 */
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Text.h"
#include "support/TestGame.h"
#include "util/RichTextUtil.h"

using engine::Panel;
using engine::Size;

namespace {

/// Without a font every Chinese character is as wide as the text is large, 26 here.
class RichTextUtilTest : public testing::Test {
 protected:
  RichTextUtilTest() {
    engine::director().replaceScene(scene_);
    scene_->addChild(parent_);
    scene_->addChild(ground_);
    ground_->setContentSize({300, 60});
  }
  void show(const std::vector<RichElement>& elements, RichOptions options) {
    // The layout changes the parent's size, so each call starts anew. The background is not reset
    // here, and a test that shows twice must do so itself if its size matters.
    parent_->setContentSize({265, 40});
    options.bgNode = ground_.get();
    Game->richTextUtil->createByParams(*parent_, elements, options);
  }
  // The cast throws if the first child is anything but a text.
  engine::Text& text() { return dynamic_cast<engine::Text&>(*parent_->getChildren().front()); }

  TestGame game_;
  engine::ScenePtr scene_ = std::make_shared<engine::Scene>();
  std::shared_ptr<Panel> parent_ = std::make_shared<Panel>();
  std::shared_ptr<Panel> ground_ = std::make_shared<Panel>();
};

const std::string kFour = "山中何事";

TEST_F(RichTextUtilTest, TheBubbleGrowsWithItsText) {
  show({{.content = kFour}}, {.auto_fit_width = true});
  EXPECT_EQ(parent_->getContentSize(), (Size{104, 40}));
  // The background keeps its lead of 35 over the parent: four characters take 104, and 104 + 35 is
  // 139.
  EXPECT_EQ(ground_->getContentSize(), (Size{139, 60}));

  ground_->setContentSize({300, 60});
  show({{.content = kFour + kFour}, {.content = kFour + kFour + kFour + kFour}}, {.auto_fit_width = true});
  // Ten characters of 26 fit into 265, so 24 need three lines of 40. The background grows by the
  // same 80, from 60 to 140.
  EXPECT_EQ(parent_->getContentSize(), (Size{265, 120}));
  EXPECT_EQ(ground_->getContentSize(), (Size{300, 140}));
  // The second text has replaced the first.
  EXPECT_EQ(parent_->getChildren().size(), 1);
}

TEST_F(RichTextUtilTest, OneLineEndsInDots) {
  show({{.content = kFour}, {.content = kFour + kFour + kFour}}, {.is_one_line = true});
  // All sixteen characters would need 416; eight take 208 and leave room for the dots.
  EXPECT_EQ(text().getString(), "山中何事山中何事...");
  EXPECT_EQ(parent_->getContentSize(), (Size{265, 40}));
  show({{.content = kFour + "\n" + kFour}}, {.is_one_line = true});
  EXPECT_EQ(text().getString(), kFour + " " + kFour);
  show({{.content = "山 "}, {.content = std::string(100, '1')}}, {.is_one_line = true});
  EXPECT_EQ(text().getLabel().getLineCount(), 1) << "blanks between the pieces count";
}

TEST_F(RichTextUtilTest, EmojisAndLinksStandWhereTheTextHasThem) {
  int taps = 0;
  engine::Object owner;
  show({{.content = "山"},
        {.type = E_CONTENT_TYPE::EMOJI, .content = "003"},
        {.content = "松下", .callBack = {&owner, [&taps] { ++taps; }}}},
       {});
  const auto& children = text().getChildren();
  ASSERT_EQ(children.size(), 3);
  // The emoji is 50 wide and placed by its middle, after one character of 26.
  EXPECT_EQ(children[1]->getPositionX(), 26 + 25);
  EXPECT_EQ(children[2]->getPositionX(), 26 + 50 + 26);
  // The link covers 76 to 128, so 90 hits it.
  engine::touches().began(1, {90, 20});
  engine::touches().ended(1, {90, 20});
  EXPECT_EQ(taps, 1);

  show({{.type = E_CONTENT_TYPE::EMOJI, .content = "099"}}, {});  // there is none
  // An unknown emoji falls back to its number as text.
  EXPECT_EQ(text().getString(), "099");
}

}  // namespace
