/*
 * Checks that bindChildren acts on the tags and callback names stored in a layout's widgets. The
 * fixture hangs tagged widgets under one root panel in the running scene; a test binds the root
 * and looks at the effects, label styles or clicks that follow. TestOwner receives named widgets
 * and supplies click callbacks, noting both in one list, so their order can be checked as well.
 */
#include "data/ConfigCom.h"
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/widgets/Panel.h"
#include "engine/widgets/Text.h"
#include "framework/LayoutBinding.h"
#include "support/TestEngine.h"
#include "ui/common/Actor.h"

using engine::Panel;
using engine::Text;
using testing::ElementsAre;

namespace {

class TestOwner : public engine::Object, public LayoutOwner {
 public:
  engine::Callback getClick(const std::string& name) override {
    // An empty callback tells the binding that this owner has no click of that name.
    if (name != "onOk") return {};
    return {this, [this] { seen.push_back("onOk"); }};
  }
  void addLogicWidget(const std::string& name, engine::Widget& widget) override {
    seen.push_back(name + " is " + widget.getName());
  }

  std::vector<std::string> seen;
};

class LayoutBindingTest : public testing::Test {
 protected:
  LayoutBindingTest() {
    ConfigCom::PreInit();
    engine::director().replaceScene(scene_);
    root_->setContentSize({300, 300});
    scene_->addChild(root_);
  }

  template <class T>
  std::shared_ptr<T> add(const std::string& name, std::vector<std::string> tags) {
    auto widget = std::make_shared<T>();
    widget->setName(name);
    // The tags travel as user data, which is where bindChildren reads them, so they must be set
    // before binding.
    widget->setUserData(std::move(tags));
    root_->addChild(widget);
    return widget;
  }
  static std::vector<std::string> effectsOf(const engine::Node& node) {
    std::vector<std::string> names;
    for (const Actor* spine : getSpines(node)) names.push_back(spine->getName());
    return names;
  }

  TestEngine engine_;
  engine::ScenePtr scene_ = std::make_shared<engine::Scene>();
  std::shared_ptr<Panel> root_ = std::make_shared<Panel>();
  TestOwner owner_;
};

}  // namespace

TEST_F(LayoutBindingTest, TagsStartEffectsOnceAndNumberThemByTheirPlace) {
  // The number after an effect's name is the tag's place in this list, counted from 1: battlestart
  // is second and gives battlestart2, 2105 is fourth and gives 21054. The other tags start no
  // effect, but still count as places.
  const auto panel = add<Panel>("pan", {"L", "battlestart", "CSS12", "2105", "none of these"});
  panel->setContentSize({100, 90});
  bindChildren(*root_);
  // Binding a second time must not start the effects again.
  bindChildren(*root_);
  EXPECT_THAT(effectsOf(*panel), ElementsAre("battlestart2", "21054"));
  const Actor& effect = *getSpines(*panel).front();
  // An effect starts hidden and shows a moment later, here within 0.05 seconds.
  EXPECT_FALSE(effect.isVisible());
  engine_.play(0.05);
  EXPECT_TRUE(effect.isVisible());
  // In the panel of 100 by 90 this is half the width and a third of the height.
  EXPECT_EQ(effect.getPosition(), (engine::Vec2{50, 30}));
}

TEST_F(LayoutBindingTest, TagsSetTheSpacingOfTexts) {
  const auto text = add<Text>("txt", {"B", "LS6", "HS-1.5"});
  // A panel has no label to space, so binding has to get past this tag without one.
  add<Panel>("pan", {"LS6"});
  bindChildren(*root_);
  EXPECT_EQ(text->getLabel().getStyle().lineSpacing, 6);
  EXPECT_EQ(text->getLabel().getStyle().letterSpacing, -1.5F);
}

TEST_F(LayoutBindingTest, TheOwnerGetsNamedWidgetsAndClicks) {
  // The owner gets the tag's name without its two underscores.
  const auto ok = add<Panel>("btnOk", {"__ok"});
  ok->setContentSize({100, 100});
  ok->setCallbackName("onOk");
  // The owner answers this name with an empty callback, which binding must accept.
  add<Panel>("btnOther", {})->setCallbackName("onOther");
  bindChildren(*root_, &owner_);
  // The point lies inside btnOk, which is 100 by 100.
  engine::touches().began(1, {50, 50});
  engine::touches().ended(1, {50, 50});
  EXPECT_THAT(owner_.seen, ElementsAre("ok is btnOk", "onOk"));
}
