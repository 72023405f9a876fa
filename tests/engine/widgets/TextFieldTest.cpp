/*
 * Types into text fields by dispatching events and checks the text, the caret and which field has
 * the keyboard. A field is attached by a tap or by attachWithIME; type and press then reach it,
 * and without an attached field they change nothing. WritingScreen keeps the last rectangle given
 * to startTextInput, from which the caret's place is read.
 */
#include <gmock/gmock.h>

#include "engine/scene/Director.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/scene/Scene.h"
#include "engine/scene/TouchDispatcher.h"
#include "engine/system/Screen.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/TextField.h"
#include "support/TestEngine.h"

namespace engine {
namespace {

using testing::ElementsAre;

/// Knows where an input method shows its words.
class WritingScreen : public SilentScreen {
 public:
  void startTextInput(const Rect& place) override { writesAt = place; }
  Rect writesAt;
};

class TextFieldTest : public testing::Test {
 protected:
  TextFieldTest() {
    director().replaceScene(scene);
    scene->addChild(field);
    field->setContentSize({200, 48});
    field->setEditFunction(
        {field.get(), [this](TextField&, TextField::Event event) { edits.push_back(event); }});
  }

  /// A field that wraps, with room for five characters in each line.
  std::shared_ptr<TextField> openLetter() {
    engine.putFile("ui/letter.xml", R"(<textfield wrap="true" width="100" height="200" fontSize="20"/>)");
    const auto letter = std::dynamic_pointer_cast<TextField>(layouts().load("ui/letter.csb"));
    letter->setPosition({50, 100});
    scene->addChild(letter);
    letter->attachWithIME();
    return letter;
  }

  static void type(const std::string& text) { events().dispatch(EngineEvent::kTextTyped, text); }
  static void press(const std::string& key) { events().dispatch(EngineEvent::kKeyPressed, key); }

  std::vector<TextField::Event> edits;
  TestEngine engine{std::make_unique<WritingScreen>()};
  ScenePtr scene = std::make_shared<Scene>();
  std::shared_ptr<TextField> field = std::make_shared<TextField>();
};

TEST_F(TextFieldTest, TakesWhatIsTypedAfterATap) {
  type("early");
  touches().began(1, {10, 10});
  touches().ended(1, {10, 10});
  type("青崖");
  type("a");
  // Backspace takes whole characters: first the a, then 崖 with its three bytes.
  press("Backspace");
  press("Backspace");
  // Without a function of its own, Return ends the typing, so what follows changes nothing.
  press("Return");
  press("Backspace");
  type("late");
  EXPECT_EQ(field->getString(), "青");
  EXPECT_THAT(edits,
              ElementsAre(TextField::Event::Attached, TextField::Event::Inserted, TextField::Event::Inserted,
                          TextField::Event::Deleted, TextField::Event::Deleted, TextField::Event::Detached));
}

TEST_F(TextFieldTest, ReturnMayTakeTheLineWhileTheTypingGoesOn) {
  std::string taken;
  // With this function set, Return calls it and leaves the field attached.
  field->setReturnFunction({field.get(), [&] { taken = field->getString(); }});
  field->attachWithIME();
  type("青崖");
  press("Return");
  EXPECT_EQ(taken, "青崖");
  EXPECT_TRUE(field->isAttached());
}

TEST_F(TextFieldTest, ReturnStartsANewLineWhereTextsWrap) {
  const auto letter = openLetter();
  type("见字如面");
  press("Return");
  type("山中无事");
  EXPECT_EQ(letter->getString(), "见字如面\n山中无事");
  EXPECT_TRUE(letter->isAttached());
}

TEST_F(TextFieldTest, TypingGoesOnWhereTheArrowsLead) {
  field->attachWithIME();
  type("青志\r\n\t传");  // pasted, into a single line
  // The line break and the tab were dropped, so two steps back lead between 青 and 志.
  press("Left");
  press("Left");
  type("崖");
  EXPECT_EQ(field->getString(), "青崖志传");
  press("Right");
  press("Backspace");
  EXPECT_EQ(field->getString(), "青崖传");
  // More steps than there are characters: the caret stops at the start, where Backspace has
  // nothing to take.
  for (int i = 0; i < 9; ++i) press("Left");
  press("Backspace");
  type("《");
  EXPECT_EQ(field->getString(), "《青崖传");

  const auto letter = openLetter();
  type("山中\n无事");
  press("Up");
  type("，");
  // The caret stands after three characters, but the lower line has only two, so it lands at that
  // line's end.
  press("Down");
  type("。");
  EXPECT_EQ(letter->getString(), "山中，\n无事。");
}

TEST_F(TextFieldTest, AnInputMethodShowsItsWordsAtTheCaret) {
  struct Place {
    const char* text;
    int back;  // so many characters
    float x;
    int line;
  };
  // At size 20 a Chinese character is 20 wide and a Latin letter 10. 山中何stone needs 110, so stone
  // moves to the second line. 5 back puts the caret before the s, at 0 in that line and not at 60
  // in the one above.
  constexpr Place kPlaces[] = {
      {"", 0, 0, 0},
      {"山中", 0, 40, 0},
      {"山中", 1, 20, 0},
      {"山中何stone", 0, 50, 1},
      {"山中何stone", 3, 20, 1},  // the word has taken it along
      {"山中何stone", 5, 0, 1},
      {"山中何stone", 6, 40, 0},
      {"山中\n何事", 2, 0, 1},
      {"山中\n何事", 3, 40, 0},
      {"\n", 1, 0, 0},
  };
  constexpr float kLine = 28;
  const auto letter = openLetter();
  // Refers to the screen's own rectangle, so it changes with the keys. top is a copy taken while
  // the field is empty, and the lines are counted down from it.
  const Rect& caret = dynamic_cast<const WritingScreen&>(screen()).writesAt;
  const float top = caret.y;
  for (const Place& place : kPlaces) {
    letter->setString("");
    type(place.text);
    for (int i = 0; i < place.back; ++i) press("Left");
    EXPECT_FLOAT_EQ(caret.x, place.x) << place.text << ", " << place.back << " back";
    EXPECT_FLOAT_EQ((top - caret.y) / kLine, static_cast<float>(place.line))
        << place.text << ", " << place.back << " back";
  }
}

TEST_F(TextFieldTest, HoldsNoMoreThanItsLength) {
  field->setMaxLength(3);
  field->attachWithIME();
  type("青崖");
  // There is room for one more character, so 传 is left out.
  type("志传");
  EXPECT_EQ(field->getString(), "青崖志");
  // Code may set more than the limit. Typing then adds nothing, but Backspace still works.
  field->setString("as long as code likes");
  type("x");
  press("Backspace");
  EXPECT_EQ(field->getString(), "as long as code like");
}

TEST_F(TextFieldTest, OneFieldHasTheKeyboard) {
  const auto other = std::make_shared<TextField>();
  scene->addChild(other);
  field->attachWithIME();
  // Takes the keyboard away from field, so what is typed reaches other alone.
  other->attachWithIME();
  type("道");
  EXPECT_EQ(field->getString(), "");
  EXPECT_EQ(other->getString(), "道");
  other->removeSelf();
  EXPECT_FALSE(other->isAttached());
}

TEST_F(TextFieldTest, APasswordIsNeitherShownNorLogged) {
  // Debug output is on while the password is typed, which is when it could get into the log.
  setDebugLevel(1);
  field->setPasswordEnabled(true);
  field->attachWithIME();
  type("秘密");
  setDebugLevel(0);
  EXPECT_EQ(field->getString(), "秘密");
  field->traverseChildren([](Node& node) {
    const auto* label = dynamic_cast<Label*>(&node);
    // A label may be empty or hold one dot for each character, here two, but nothing else.
    EXPECT_TRUE(!label || label->getString().empty() || label->getString() == "••");
    return true;
  });
  EXPECT_FALSE(engine.hasLogged("秘密"));
}

}  // namespace
}  // namespace engine
