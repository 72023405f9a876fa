/*
 * Writes small XML layouts to disk, loads them through layouts() and checks the widgets that come
 * out: their places, their texts and what was logged. The fixture's load writes ui/Test.xml and
 * asks for it by its .csb name; get then finds widgets by their path of names. Problems in a
 * layout don't stop a load but are reported in engine.log, so an empty log is a result too. Styles
 * and fragments are files of their own, written before the layout that uses them.
 */
#include <gmock/gmock.h>

#include "engine/scene/Director.h"
#include "engine/system/Files.h"
#include "engine/text/Fonts.h"
#include "engine/widgets/Button.h"
#include "engine/widgets/ImageView.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

using testing::ElementsAre;

class LayoutsTest : public testing::Test {
 protected:
  LayoutsTest() {
    // Searched first, so the files that write puts under ui/ are found by their short names.
    files().addSearchPathInFront(files().getWritablePath());
    fonts().setDefaults({"gameres/fonts/gamefont.ttf"});
  }

  static void write(const std::string& path, const std::string& text) {
    // A failed ASSERT returns from the function it stands in, which must therefore be void; load
    // goes on after it.
    ASSERT_TRUE(files().createDirectory(files().getWritablePath() + "ui"));
    ASSERT_TRUE(files().write(files().getWritablePath() + path, text));
    // The same path is written again and again, so without emptying both caches a load could give
    // back the previous layout.
    files().purgeCache();
    layouts().purge();
  }
  static std::shared_ptr<Widget> load(const std::string& text) {
    write("ui/Test.xml", text);
    return layouts().load("ui/Test.csb");
  }

  /// Where a widget lies in its parent.
  static Rect placeOf(const Widget& widget) {
    // The bounds of the transformed content start at the lower left corner, whatever the anchor
    // is.
    const Size size = widget.getContentSize();
    return widget.getTransform().bounds({0, 0, size.width, size.height});
  }

  TestEngine engine;
};

TEST_F(LayoutsTest, TakesOverWhatTheFileSays) {
  const auto root = load(R"(<panel width="640" height="1136">
    <!-- the way out -->
    <button name="btnClose" tag="-302" user="LS6 __close" click="onClose" x="600" y="1100" width="50" height="40"
      z="3" opacity="128" color="#FF8000" visible="false" text="关闭" textColor="#102030"/>
    <panel name="below"/>
  </panel>)");
  EXPECT_EQ(root->getLayoutName(), "Test");
  auto& button = get<Button>(*root, "btnClose");
  EXPECT_EQ(button.getTag(), -302);
  EXPECT_EQ(button.getOriTag(), -302);
  EXPECT_THAT(button.getUserData(), ElementsAre("LS6", "__close"));
  EXPECT_EQ(button.getCallbackName(), "onClose");
  // A button's x and y mean its centre: 600 - 25 = 575 and 1100 - 20 = 1080. A panel's mean its
  // lower left corner, as with fixed in the next test.
  EXPECT_EQ(placeOf(button), Rect(575, 1080, 50, 40));
  // With z 3 the button comes after the panel in the list of children, though the file has it
  // first.
  EXPECT_EQ(root->getChildren().back().get(), &button);
  EXPECT_EQ(button.getOpacity(), 128);
  EXPECT_EQ(button.getColor(), Color(255, 128, 0));
  EXPECT_FALSE(button.isVisible());
  EXPECT_EQ(button.getTitleString(), "关闭");
  EXPECT_EQ(button.getTitle().getTextColor(), Color(16, 32, 48));
  EXPECT_THAT(engine.log, ElementsAre());
}

TEST_F(LayoutsTest, FollowsItsParentsSize) {
  const auto root = load(R"(<panel width="100" height="200">
    <panel name="stretched" left="10" right="20" top="0" height="30">
      <panel name="inner" width="50%" height="100%"/>
    </panel>
    <image name="corner" width="20" height="20" right="5" bottom="5"/>
    <image name="share" width="20" height="20" x="50%" y="25%"/>
    <panel name="fixed" x="1" y="2" width="3" height="4"/>
  </panel>)");
  // The first place is for a parent of 100 × 200, the second for 200 × 400. stretched is 100 - 10
  // - 20 = 70 wide, later 170, and inner takes half of that. share has its centre at 50% and 25%,
  // so it begins at 50 - 10 = 40 both ways.
  const std::map<std::string, std::pair<Rect, Rect>> places{
      {"stretched", {{10, 170, 70, 30}, {10, 370, 170, 30}}},
      {"stretched/inner", {{0, 0, 35, 30}, {0, 0, 85, 30}}},
      {"corner", {{75, 5, 20, 20}, {175, 5, 20, 20}}},
      {"share", {{40, 40, 20, 20}, {90, 90, 20, 20}}},
      {"fixed", {{1, 2, 3, 4}, {1, 2, 3, 4}}},
  };
  for (const auto& [path, place] : places) EXPECT_EQ(placeOf(get<Widget>(*root, path)), place.first) << path;
  root->setContentSize({200, 400});
  root->refreshLayout();
  for (const auto& [path, place] : places) EXPECT_EQ(placeOf(get<Widget>(*root, path)), place.second) << path;
}

TEST_F(LayoutsTest, AnImageKeepsToItsEdgeWhenItsPictureComes) {
  const auto root = load(R"(<panel width="100" height="200">
    <image name="icon" right="0" top="10"><panel name="dot" width="8" height="8" right="0" top="0"/></image>
  </panel>)");
  auto& icon = get<ImageView>(*root, "icon");
  // Without width and height the image takes the size of its picture, which comes only now. Its
  // right and top edges must stay at 100 and 190, and dot must follow the corner it is held to.
  icon.loadTexture("gameres/pieces/close.png");
  const Size size = icon.getContentSize();
  ASSERT_GT(size.width, 0);
  EXPECT_EQ(placeOf(icon), Rect(100 - size.width, 190 - size.height, size.width, size.height));
  EXPECT_EQ(placeOf(get<Panel>(icon, "dot")), Rect(size.width - 8, size.height - 8, 8, 8));
}

TEST_F(LayoutsTest, ATextInOneLineKeepsClearOfItsNeighbours) {
  const auto root = load(R"(<panel width="500" height="100">
    <text name="txtTitle" fontSize="24" left="100" top="10"/>
    <text name="txtNote" fontSize="24" left="100" bottom="10"/>
    <text name="txtTime" fontSize="24" right="20" top="10"/>
    <panel name="low" width="20" height="33" right="130" top="25"/>
    <panel name="middle" width="100" height="100" left="0" top="0"><text name="txt" fontSize="24" x="50%" y="50%"/></panel>
    <button name="btn" width="120" height="48" fontSize="24"/>
  </panel>)");
  const auto rightOf = [&](const char* path) {
    const Rect place = placeOf(get<Widget>(*root, path));
    return place.x + place.width;
  };
  const std::string ten = "云梦泽采莲酬谢诸道友";
  auto& title = get<Text>(*root, "txtTitle");
  title.setString(ten);
  // Ten letters of 24 make 240, from 100 to 340. That is just clear of low, which begins at 500 -
  // 130 - 20 = 350.
  EXPECT_EQ(title.getContentWidth(), 240);
  get<Text>(*root, "txtTime").setString("三日之前方寄出的信");  // nine letters, from 264 on
  EXPECT_LE(rightOf("txtTitle"), 264);
  EXPECT_EQ(title.getString(), ten) << "what is cut off still belongs to it";
  get<Text>(*root, "txtTime").setString("今日");
  EXPECT_EQ(title.getContentWidth(), 240) << "it grows again";

  // Twenty letters would reach 580, so the title has to end before low.
  title.setString(ten + ten);
  EXPECT_LE(rightOf("txtTitle"), 350) << "what stands a little lower is beside it as well";
  get<Text>(*root, "txtNote").setString(ten + ten + ten);
  EXPECT_LE(rightOf("txtNote"), 500);
  get<Text>(*root, "middle/txt").setString(ten);
  EXPECT_LE(get<Text>(*root, "middle/txt").getContentWidth(), 100);
  auto& button = get<Button>(*root, "btn");
  button.setTitleString("一二三四五六七");
  // Seven letters of 24 need 168. The title may be cut or shrunk to fit, so its scale counts as
  // well.
  EXPECT_LE(button.getTitle().getContentWidth() * button.getTitle().getScaleX(), 120);
}

TEST_F(LayoutsTest, PutsInStylesAndFragments) {
  // Each key comes back in angle brackets, so the text shows which one was asked for. Here {title}
  // stands for mail, which the include gives.
  layouts().setTexts([](const std::string& key) { return "<" + key + ">"; });
  // red takes the size 18 from small and replaces only its colour.
  write("ui/styles.xml", R"(<styles>
    <text name="small" fontSize="18" textColor="#000000"/>
    <text name="red" style="small" textColor="#FF0000"/>
  </styles>)");
  // What the include holds goes where the slot stands, between txtTitle and foot, which makes
  // three children.
  write("ui/Frame.xml", R"(<panel parameters="title" width="300" height="100">
    <text name="txtTitle" style="red" key="{title}"/>
    <slot/>
    <panel name="foot"/>
  </panel>)");
  const auto root = load(R"(<panel>
    <include src="ui/Frame.xml" name="panMain" title="mail" height="50"><text name="txt" text="1"/></include>
  </panel>)");
  const auto& frame = get<Panel>(*root, "panMain");
  // The include's height of 50 wins over the fragment's 100; the width, which it doesn't name,
  // stays 300.
  EXPECT_EQ(frame.getContentSize(), Size(300, 50));
  EXPECT_EQ(frame.getChildren().size(), 3);
  EXPECT_EQ(get<Text>(*root, "panMain/txt").getString(), "1");
  const auto& title = get<Text>(*root, "panMain/txtTitle");
  EXPECT_EQ(title.getString(), "<mail>");
  EXPECT_EQ(title.getLabel().getFontSize(), 18);
  EXPECT_EQ(title.getLabel().getTextColor(), Color(255, 0, 0));
  EXPECT_THAT(engine.log, ElementsAre());
}

TEST_F(LayoutsTest, CopiesRowsAsTheLayoutHasThem) {
  const auto root = load(R"(<panel>
    <list name="lv" width="200" height="100"/>
    <panel name="panItem" left="0" height="30" visible="false"><text name="txtName" text="名"/></panel>
  </panel>)");
  auto& item = get<Panel>(*root, "panItem");
  // Changed before the copying, to show that copyOf goes by the layout and not by the widget's
  // present state.
  get<Text>(item, "txtName").setString("changed");
  for (int i = 0; i < 2; ++i) {
    const auto row = copyOf(item);
    row->setVisible(true);
    EXPECT_EQ(get<Text>(*row, "txtName").getString(), "名");
    get<ListView>(*root, "lv").pushBackCustomItem(row);
  }
  // Both rows are called panItem and the first is found: its lower edge lies at 100 - 30 = 70,
  // that of the second at 40.
  EXPECT_EQ(get<Panel>(*root, "lv/panItem").getPositionY(), 70);
}

TEST_F(LayoutsTest, NamesWhatIsWrongAndGoesOn) {
  write("ui/Part.xml", "<text/>");
  // Includes itself, so a loader that didn't notice would never come to an end.
  write("ui/Circle.xml", R"(<panel><include src="ui/Circle.xml"/></panel>)");
  // Each layout comes with a part of the message it must cause. For an included file the message
  // names the place of the include as well.
  const std::vector<std::pair<std::string, std::string>> cases{
      {"<panel width=\"1\">\n  <buton/>\n</panel>", "ui/Test.xml:2, <buton>: there is no such control"},
      {"<panel>\n\n<text widht=\"3\"/></panel>",
       "ui/Test.xml:3, <text>: the attribute widht has no meaning here"},
      {R"(<panel width="wide"/>)", "width=\"wide\" can't be read"},
      {R"(<panel x="inf"/>)", "x=\"inf\" can't be read"},
      {R"(<panel anchor="1 2 3"/>)", "anchor=\"1 2 3\" can't be read"},
      {R"(<panel ground="red"/>)", "ground=\"red\" can't be read"},
      {R"(<panel tag="99999999999"/>)", "tag=\"99999999999\" can't be read"},
      {R"(<panel visible="yes"/>)", "visible=\"yes\" can't be read"},
      {R"(<image src="none.png"/>)", "src=\"none.png\" can't be read"},
      {R"(<text style="none"/>)", "there is no style \"none\""},
      {R"(<panel><include src="ui/Part.xml" widht="3"/></panel>)",
       "ui/Part.xml:1, <text> included by ui/Test.xml:1, <include>: the attribute widht has no meaning here"},
      {R"(<panel><include src="ui/None.xml"/></panel>)", "can't include \"ui/None.xml\""},
      {R"(<panel><include src="ui/Circle.xml"/></panel>)", "can't include \"ui/Circle.xml\""},
      {"<panel>\n<text>\n</panel>", "The layout ui/Test.xml:3 is broken"},
      {"", "The layout ui/Test.xml:1 is broken"},
  };
  for (const auto& [text, problem] : cases) {
    // A message from an earlier case must not pass for this one's.
    engine.log.clear();
    // Even a broken or empty file gives a widget, so the caller has something to go on with.
    EXPECT_TRUE(load(text)) << text;
    EXPECT_TRUE(engine.hasLogged(problem)) << text << "\n" << testing::PrintToString(engine.log);
  }
  EXPECT_TRUE(layouts().load("ui/Nowhere.csb"));
  EXPECT_TRUE(engine.hasLogged("The layout ui/Nowhere.xml is missing"));
}

TEST_F(LayoutsTest, AMissingChildIsNamedAndReplaced) {
  const auto root =
      load(R"(<panel><panel name="panMain"><text name="txt"/><image name="img1"/><image name="img2"/>
    </panel></panel>)");
  EXPECT_EQ(find<Button>(*root, "panMain/btnOk"), nullptr);
  EXPECT_EQ(family<Widget>(*root, "panMain/img").size(), 2);
  EXPECT_THAT(engine.log, ElementsAre());
  get<Button>(*root, "panMain/btnOk").setTitleString("确定");
  EXPECT_TRUE(engine.hasLogged("Test has no panMain/btnOk of the kind engine::Button"));
  engine.log.clear();
  auto& missing = get<Button>(*root, "panMain/btnOk");
  EXPECT_EQ(missing.getTitleString(), "确定") << "there is one stand-in";
  EXPECT_TRUE(missing.getParent());
  EXPECT_FALSE(missing.isShow());
  EXPECT_THAT(engine.log, ElementsAre()) << "told once";
  // txt is there, but as a text, and the wrong kind counts as missing. The message names the
  // layout, although the search starts at panMain.
  get<Button>(get<Panel>(*root, "panMain"), "txt").setTitleString("确定");
  EXPECT_TRUE(engine.hasLogged("Test has no txt of the kind engine::Button"));
}

}  // namespace
}  // namespace engine
