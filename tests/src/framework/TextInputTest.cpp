/*
 * Checks that the scene moves up while a text field is being typed in and comes down when the
 * typing ends. The fixture acts as an Android phone whose keyboard height is set by hand; after a
 * change, the tests play some time for the input to notice it and move the scene. Typing ends when
 * the keyboard closes, the field goes away or a touch begins beside it.
 */
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TouchDispatcher.h"
#include "framework/Display.h"
#include "framework/TextInput.h"
#include "support/TestEngine.h"

using engine::TextField;

namespace {

class TextInputTest : public testing::Test {
 protected:
  TextInputTest() {
    // With this screen the scale is 1, so the phone's pixels and the scene's units are the same.
    setUpDisplay({640, 1136});
    engine::director().replaceScene(scene_);
    field_->setContentSize({200, 40});
    field_->setPosition({320, 100});
    scene_->addChild(field_);
    engine_.phone().platform = "android";
    setKeyboard(0);
    // Adds each event's number to a string, so 01 means that typing began and ended once, in that
    // order.
    TextInput::of(*field_).onEvent({field_.get(), [this](TextField&, TextField::Event event) {
                                      events_ += std::to_string(static_cast<int>(event));
                                    }});
  }
  void setKeyboard(int height) {
    engine_.phone().answers["getKeyBoardHeightCall"] = height;
    engine_.phone().answers["getKeyBoardHeightCurCall"] = height;
  }

  TestEngine engine_;
  engine::ScenePtr scene_ = std::make_shared<engine::Scene>();
  std::shared_ptr<TextField> field_ = std::make_shared<TextField>();
  std::string events_;
};

TEST_F(TextInputTest, TheSceneRisesWithTheKeyboardAndComesBack) {
  bool isMoving = true;
  // Runs after 1 second, by which time the scene has been moved twice; the moves must not stop it.
  scene_->doSthDelay({scene_.get(), [&isMoving] { isMoving = false; }}, 1);
  field_->attachWithIME();
  setKeyboard(300);
  engine_.play(0.3);
  EXPECT_EQ(scene_->getPositionY(), 220);  // 300, and half the field's height
  setKeyboard(500);
  engine_.play(0.3);
  // The field's center belongs at 500 + 20 and starts at 100, which leaves 420 to rise.
  EXPECT_EQ(scene_->getPositionY(), 420);
  engine_.play(0.5);
  EXPECT_FALSE(isMoving);  // what else goes on in the scene goes on

  setKeyboard(0);  // the player has closed it
  engine_.play(0.3);
  EXPECT_FALSE(field_->isAttached());
  EXPECT_EQ(scene_->getPositionY(), 0);
  EXPECT_EQ(events_, "01");
}

TEST_F(TextInputTest, AHighFieldStaysBelowTheScreensTop) {
  // The field reaches from 110 to 1010. Clearing a keyboard of 500 would lift it by 390 and its
  // top to 1400, so the rise stops where the top is 20 below the screen's 1136.
  field_->setContentSize({500, 900});
  field_->setPosition({320, 560});
  field_->attachWithIME();
  setKeyboard(500);
  engine_.play(0.5);
  EXPECT_EQ(field_->convertToWorld({0, 900}).y, 1116);
}

TEST_F(TextInputTest, AFieldThatGoesLetsTheSceneDown) {
  field_->attachWithIME();
  setKeyboard(300);
  engine_.play(0.3);
  // The test still owns the field, so it is leaving the scene that ends the typing here, not the
  // field's destruction.
  field_->removeSelf();
  engine_.play(0.3);
  EXPECT_EQ(scene_->getPositionY(), 0);
  EXPECT_TRUE(scene_->getChildren().empty());
}

TEST_F(TextInputTest, ATapBesideTheFieldEndsTheTyping) {
  field_->attachWithIME();
  engine::touches().began(1, {320, 100});
  engine::touches().ended(1, {320, 100});
  EXPECT_TRUE(field_->isAttached());
  // The start of a touch is enough; the finger needn't be lifted.
  engine::touches().began(1, {320, 600});
  EXPECT_FALSE(field_->isAttached());
  EXPECT_EQ(events_, "01");
}

}  // namespace
