/*
 * Checks groups of check boxes of which one at a time has the focus: RadioDecorator, which hangs
 * on a panel or list, and RadioGroup, which takes a fixed set of boxes. Boxes are chosen by
 * tapping or by a key, and the callbacks leave their notes in order, so tests can tell a choice
 * that calls from a silent one. Other tests cover groups that are refilled from data, replaced
 * during their own callback, or scrolled to the chosen tab.
 */
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "framework/Buttons.h"
#include "framework/RadioDecorator.h"
#include "framework/RadioGroup.h"
#include "support/TestEngine.h"
#include "ui/common/AlignDecorator.h"
#include "ui/common/Clicks.h"

using engine::CheckBox;
using testing::ElementsAre;
using testing::IsEmpty;

namespace {

class RadioTest : public testing::Test {
 protected:
  RadioTest() {
    engine::director().replaceScene(scene_);
    scene_->addChild(panel_);
  }

  std::shared_ptr<CheckBox> make(const std::string& name) {
    auto tab = std::make_shared<CheckBox>();
    tab->setName(name);
    tab->setContentSize({100, 50});
    // Puts boxes of 100 width side by side, centered at 50, 150, 250 and so on, so that a tap hits
    // exactly one.
    tab->setPosition({50 + 100 * static_cast<float>(made_++), 25});
    return tab;
  }
  std::shared_ptr<CheckBox> add(const std::string& name) {
    auto tab = make(name);
    panel_->addChild(tab);
    return tab;
  }
  // Notes a call as + or - and the tab's name, so a call for a tab losing the focus would show up
  // too.
  RadioTab::SelectFunction note() {
    return {&owner_, [this](CheckBox& tab, bool selected) {
              calls_.push_back((selected ? "+" : "-") + tab.getName());
            }};
  }
  static void tap(const CheckBox& tab) {
    engine::touches().began(1, tab.getWorldPosition());
    engine::touches().ended(1, tab.getWorldPosition());
  }

  TestEngine engine_;
  engine::ScenePtr scene_ = std::make_shared<engine::Scene>();
  std::shared_ptr<engine::Panel> panel_ = std::make_shared<engine::Panel>();
  engine::Object owner_;
  std::vector<std::string> calls_;
  int made_ = 0;
};

TEST_F(RadioTest, ATapMovesTheFocusAfterItsCall) {
  const auto a = add("a");
  const auto b = add("b");
  // The callback reads group by reference; it is set once decorate returns, before the first tap
  // can call.
  RadioDecorator* group = nullptr;
  CheckBox* focusedInCall = nullptr;
  group = &RadioDecorator::decorate(*panel_, {.callback = {&owner_, [&](CheckBox& tab, bool) {
                                                             focusedInCall = group->getPreButton();
                                                             calls_.push_back(tab.getName());
                                                           }}});
  // The false makes the choice silent, so the calls below come from taps alone.
  group->setSelectedNode(*a, false);
  tap(*b);
  // During the call the old tab still has the focus, which lets a callback compare the old with
  // the new.
  EXPECT_EQ(focusedInCall, a.get());
  EXPECT_EQ(group->getPreButton(), b.get());
  EXPECT_FALSE(a->isSelected());
  tap(*b);  // takes no taps while it has the focus
  tap(*a);
  EXPECT_THAT(calls_, ElementsAre("b", "a"));
}

TEST_F(RadioTest, TheFocusShowsInTheTabsChildren) {
  const auto tab = add("a");
  std::map<std::string, std::shared_ptr<engine::Text>> children;
  for (const char* name : {"txt", "txtFocus", "imgUnFocus", "select"}) {
    children[name] = std::make_shared<engine::Text>();
    children[name]->setName(name);
    tab->addChild(children[name]);
  }
  auto& group = RadioDecorator::decorate(*panel_);
  EXPECT_TRUE(children["txt"]->isVisible());
  EXPECT_FALSE(children["txtFocus"]->isVisible());
  group.setSelectedNode(*tab);
  // txt gives way because txtFocus is there to replace it.
  EXPECT_FALSE(children["txt"]->isVisible());
  EXPECT_TRUE(children["txtFocus"]->isVisible());
  EXPECT_TRUE(children["imgUnFocus"]->isVisible());  // there is nothing to take its place
  EXPECT_TRUE(children["select"]->isVisible());
}

TEST_F(RadioTest, TabsAreFoundByNameTagNumberAndPlace) {
  // Tabs are matched in several ways: 7 is the tag of mail, while 2 and 5 are read out of the
  // names cb2 and cb_5. 1 fits none of these and means the first place, which the inner data -1
  // gives to the tab added last. 9 and the empty value find nothing and make no call.
  add("cb2");
  add("mail")->setTag(7);
  add("cb_5");
  setInnerData(*add("last"), 2);
  setInnerData(*add("first"), -1);
  auto& group = RadioDecorator::decorate(*panel_, {.callback = note()});
  for (const engine::Value& key : {engine::Value("mail"), engine::Value(7), engine::Value(2),
                                   engine::Value(5), engine::Value(1), engine::Value(9), engine::Value()}) {
    group.setRadioSelected(key);
  }
  // Choosing mail twice calls twice, unlike a second tap, and the tabs that lose the focus get no
  // call.
  EXPECT_THAT(calls_, ElementsAre("+mail", "+mail", "+cb2", "+cb_5", "+first"));
  calls_.clear();
  group.setRadioSelected("last", false);
  EXPECT_EQ(group.getPreButton()->getName(), "last");
  EXPECT_THAT(calls_, IsEmpty());
}

TEST_F(RadioTest, ACallMayFillTheScreenAnew) {
  const auto tab = add("a");
  RadioDecorator::decorate(*panel_, {.callback = {&owner_, [this](CheckBox&, bool) {
                                                    // Removes the tapped tab while its group is still
                                                    // handling the tap, then sets up a new group on the
                                                    // same panel.
                                                    panel_->removeAllChildren();
                                                    add("b");
                                                    RadioDecorator::decorate(*panel_);
                                                  }}});
  tap(*tab);
  // The old group would give the focus to the tapped tab after the call; none of that may reach
  // the new group.
  EXPECT_EQ(panel_->getPart<RadioDecorator>()->getPreButton(), nullptr);
}

TEST_F(RadioTest, AListTakesItsTabsAsItems) {
  const auto list = std::make_shared<engine::ListView>();
  list->setContentSize({300, 50});
  scene_->addChild(list);
  auto& group = RadioDecorator::decorate(*list, {.callback = note()});
  group.addRadioButton(make("a"));
  group.addRadioButton(make("b"));
  // Tabs of a list become its items, so removing the buttons later has to empty the list as well.
  EXPECT_EQ(list->getItems().size(), 2);
  group.setRadioSelected(2);
  EXPECT_THAT(calls_, ElementsAre("+b"));
  group.removeAllButtons();
  EXPECT_THAT(list->getItems(), IsEmpty());
}

TEST_F(RadioTest, AChosenTabShowsWhole) {
  const auto list = std::make_shared<engine::ListView>();
  list->setDirection(engine::ScrollDirection::Horizontal);
  // Four tabs of 100 in a window of 250 leave 150 to scroll.
  list->setContentSize({250, 50});
  scene_->addChild(list);
  auto& group = RadioDecorator::decorate(*list);
  for (const char* name : {"a", "b", "c", "d"}) group.addRadioButton(make(name));
  // Chooses by place, counted from 1, and gives the scrolling half a second to finish.
  const auto choose = [&](int place) {
    group.setRadioSelected(place);
    engine_.play(0.5);
    return list->getOffset().x;
  };
  EXPECT_EQ(choose(2), 0) << "it does already";
  // The third tab ends at 300; with 50 of the fourth that is 350, less the window's 250. For the
  // fourth the same sum would give 200, but the end of the list stops it at 150.
  EXPECT_EQ(choose(3), 100) << "with half of the next one";
  EXPECT_EQ(choose(4), 150);
  list->jumpTo({});
  // The fourth tab already has the focus, so choosing it again moves nothing.
  EXPECT_EQ(choose(4), 0) << "whoever has scrolled on isn't brought back";
}

TEST_F(RadioTest, TabsComeFromData) {
  // The invisible cbTab is the model for the tabs; the panel and the list are two places to put
  // them.
  engine_.putFile("ui/tabs.xml", R"(<panel>
    <panel name="panTabs" width="600" height="56"/>
    <list name="lstTabs" width="300" height="56" direction="horizontal"/>
    <checkbox name="cbTab" width="100" height="56" bottom="0" visible="false"><text name="txt"/></checkbox>
  </panel>)");
  const auto root = engine::layouts().load("ui/tabs.csb");
  scene_->addChild(root);
  struct Shop {
    int id;
    std::string name;
  };
  const std::vector<Shop> shops{{4, "坊市"}, {7, "宗门"}, {9, "黑市"}};
  const auto fill = [](CheckBox& tab, const Shop& shop, std::size_t) {
    tab.setTag(shop.id);
    setTitleString(tab, shop.name);
  };
  const auto& model = engine::get<CheckBox>(*root, "cbTab");
  std::vector<int> chosen;
  // Both groups below share these parameters, so their choices land in the same list.
  const RadioParams params{
      .callback = {&owner_, [&](CheckBox& tab, bool) { chosen.push_back(tab.getTag()); }}};

  auto& tabs = RadioDecorator::decorate(engine::get<engine::Widget>(*root, "panTabs"), params);
  tabs.updateRadioItems(shops, {&owner_, fill}, model);
  // The key 7 finds the tag set by fill; the index 2 in the next line counts from 0 and is the tab
  // with tag 9.
  tabs.setRadioSelected(7);
  tap(*tabs.getRadioChildren()[2]);
  EXPECT_THAT(chosen, ElementsAre(7, 9));
  std::vector<float> places;
  for (const CheckBox* tab : tabs.getVisibleChildren()) places.push_back(tab->getPositionX());
  // Three tabs share 600, so each has 200 to itself and stands in the middle of it.
  EXPECT_THAT(places, ElementsAre(100, 300, 500));

  // Filling again with fewer entries must not leave the third tab in the group.
  tabs.updateRadioItems(std::vector<Shop>{shops[1], shops[0]}, {&owner_, fill}, model);
  EXPECT_EQ(tabs.getRadioChildren().size(), 2);

  auto& list = engine::get<engine::ListView>(*root, "lstTabs");
  RadioDecorator::decorate(list, params).updateRadioItems(shops, {&owner_, fill}, model);
  // The third item begins at 200, and its center is 50 further.
  EXPECT_EQ(list.getItem(2)->getPositionX(), 250);
}

TEST_F(RadioTest, AGroupKeepsItsNumbers) {
  const auto a = add("a");
  const auto b = add("b");
  const auto c = add("c");
  RadioGroup group({a.get(), b.get(), c.get()});
  for (const auto& box : {a, b, c}) bindClickFunc(*box, {&owner_, [this] { calls_.push_back("click"); }});
  // The others keep their numbers: 3 is still c, and 2 now finds nobody, which takes the focus
  // away from c.
  group.eraseRadio(*b);
  group.setSelectedNode(3);
  EXPECT_EQ(group.getPreButton(), c.get());
  group.setSelectedNode(2);
  EXPECT_EQ(group.getPreButton(), nullptr);
  EXPECT_FALSE(c->isSelected());
  // Choosing c ran its click; the number without a box ran none.
  EXPECT_EQ(calls_.size(), 1);

  group.setAutoShield(false);  // the focused box can be tapped, but stays chosen
  group.setSelectedNode(1, false);
  tap(*a);
  // A check box would switch itself off on this tap; the group holds it on, yet the click is still
  // passed on.
  EXPECT_TRUE(a->isSelected());
  EXPECT_EQ(calls_.size(), 2);
}

}  // namespace
