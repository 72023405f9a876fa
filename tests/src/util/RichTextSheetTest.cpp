/*
 * Draws plain texts with markup and lines built from rich elements onto one offscreen picture and
 * saves it. Each sample stands on a coloured strip of its own, and the strips are stacked from the
 * top downwards. The addText and addMessage helpers both get their strip from addGround, which
 * keeps the next free height in top_, so the order of the calls is the order in the picture. The
 * test itself checks only that the picture was saved and that nothing was logged; how the text
 * looks is left to the eye.
 */
#include <gmock/gmock.h>

#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/system/Screen.h"
#include "engine/text/Fonts.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Text.h"
#include "framework/Texts.h"
#include "support/OffscreenScreen.h"
#include "support/ShippedTables.h"
#include "support/TestEngine.h"
#include "util/RichTextUtil.h"

using engine::Color;

namespace {

using namespace E_CONTENT_TYPE;

/// Draws every kind of rich text. The picture stays among the temporary files, to be looked at.
class RichTextSheetTest : public testing::Test {
 protected:
  // The eight strips and their gaps use 636 of the 640 that top_ starts with, so another strip
  // needs a taller screen here and a taller visible size below, as well as a higher start.
  RichTextSheetTest() : engine_(makeOffscreenScreen({640, 650})) {
    engine::fonts().setDefaults({"gameres/fonts/gamefont.ttf", "gameres/fonts/titlefont.ttc"});
    loadShippedTables();
    engine::director().setVisibleSize({640, 650});
    scene_ = std::make_shared<engine::Scene>();
    engine::director().replaceScene(scene_);
  }

  std::shared_ptr<engine::Panel> addGround(float height, Color color) {
    auto ground = std::make_shared<engine::Panel>();
    ground->setContentSize({600, height});
    // Lowering top_ first gives the strip's lower edge: a first strip of 44 stands at 596, and the
    // next one begins at 584 after the gap of 12.
    ground->setPosition({20, top_ -= height});
    ground->setBackground(color);
    scene_->addChild(ground);
    top_ -= 12;
    return ground;
  }
  // The strip in the scene keeps the text alive, so the returned reference stays usable during the
  // test.
  engine::Text& addText(Color ground, float height) {
    auto text = std::make_shared<engine::Text>();
    text->setAnchorPoint({0, 0.5F});
    text->setPosition({10, height / 2});
    addGround(height, ground)->addChild(text);
    return *text;
  }
  void addMessage(const std::vector<RichElement>& elements, RichOptions options, float height = 44) {
    const auto ground = addGround(height, kDark);
    const auto line = std::make_shared<engine::Panel>();
    line->setContentSize({580, 38});
    RichTextUtil().createByParams(*line, elements, options);
    // The height is known only once the elements have been laid out, because wrapped text makes
    // the line taller.
    line->setPosition({10, (height - line->getContentHeight()) / 2});
    ground->addChild(line);
  }

  static constexpr Color kPaper{243, 231, 207};
  static constexpr Color kDark{60, 52, 46};

  // Declared before the scene so that it is built first and destroyed last.
  TestEngine engine_;
  engine::ScenePtr scene_;
  float top_ = 640;
};

TEST_F(RichTextSheetTest, ShowsEveryKind) {
  const auto inkOn = [this](float height) -> engine::Text& {
    engine::Text& text = addText(kPaper, height);
    text.changeLabel([](engine::Label& label) { label.setTextColor({43, 35, 32}); });
    return text;
  };
  inkOn(44).setRichText(
      "获得<font color='#C16901'>青霜剑</font> × 1，<b>攻击</b> <font size='32'>+360</font> <u>查看</u>");
  // A lone "<" and a tag that is never closed must not spoil the rest of the text.
  inkOn(44).setRichText("a < b 而 <font>没有</b> 结束");
  engine::Text& wrapped = inkOn(120);
  wrapped.setTextArea({580, 0});
  changeString(wrapped,
               "云海之上有#C青崖#，崖畔古松千年不老。少年负剑而来，问道于#P松下老人#，老人笑而不答，只指向"
               "#R山间流云#。流云无心，自来自去，#G少年若有所悟#。#F桃花#开了。");
  engine::Text& outlined = addText(kDark, 44);
  // Outline and colour are set while the text is still empty and have to hold for the words that
  // follow.
  outlined.changeLabel([](engine::Label& label) { label.setOutline({76, 48, 24}, 2); });
  changeColor(outlined, {245, 155, 15});
  outlined.setString("橙色名字与它的描边");

  engine::Object owner;
  // Does nothing when called; it is there to make an element a link.
  const engine::Callback tap{&owner, [] {}};
  const std::vector<RichElement> chat{
      parseElementByType(CHANNEL_FOR_HUD, "【世界】 "),
      parseElementByType(NAME_FOR_HUD, "[阿榴]:", Color{188, 93, 255}),
      parseElementByType(CONTENT_FOR_HUD, "今晚子时，山门前一起看灯，来的人都有酒喝，记得带上伞")};
  addMessage({parseElementByType(PLAYER_NAME, "阿榴 "), parseElementByType(VIP, "特权3级"),
              parseElementByType(TIME_FOR_CHAT, " 08:15")},
             {});
  addMessage(chat, {}, 80);
  // The same elements as above, now held to one line instead of wrapping.
  addMessage(chat, {.is_one_line = true});
  std::vector<RichElement> bubble{
      parseElementByType(CONTENT_FOR_CHAT, "见字如面"),
      parseElementByType(EMOJI, "001"),
      parseElementByType(CONTENT_FOR_CHAT, "，我在"),
      parseElementByType(SLG_POS, "(123,45)"),
      parseElementByType(CONTENT_FOR_CHAT, "等你。山中岁月长，近来可好？望君早归，共饮松下。"),
      parseElementByType(COMMENT, "这一剑漂亮！")};
  // Index 3 is the map position, so a piece inserted before it would move the link.
  bubble[3].callBack = tap;
  addMessage(bubble, {}, 120);

  // The frame has to be drawn before the screenshot can show it.
  engine_.frame();
  EXPECT_TRUE(engine::screen().saveScreenshot(testing::TempDir() + "richtext.png"));
  EXPECT_THAT(engine_.log, testing::IsEmpty());
}

}  // namespace
