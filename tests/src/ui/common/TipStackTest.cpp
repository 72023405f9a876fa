/*
 * Pushes tips of different durations and reads from the scene which of them stand there. Three fit
 * at once, and a fourth waits until one has gone.
 */
#include "data/GameCom.h"
#include "engine/scene/Node.h"
#include "engine/widgets/Text.h"
#include "support/UiTest.h"
#include "ui/common/TipStack.h"

namespace {

class TipStackTest : public UiTest {
 protected:
  /// The words that show, from the highest to the lowest.
  static std::vector<std::string> read() {
    // Tips at the same height would share a key, so an overlap shows up as a missing word.
    std::map<float, std::string, std::greater<>> byHeight;
    for (const auto& tip : Game->getNowScenceObj()->getChildren()) {
      const auto& label = engine::get<engine::Text>(dynamic_cast<UIer&>(*tip).getRoot(), "panContent/labTip");
      byHeight[label.getWorldPosition().y] = label.getString();
    }
    std::vector<std::string> words;
    for (const auto& [height, text] : byHeight) words.push_back(text);
    return words;
  }
};

TEST_F(TipStackTest, ThreeTipsStandOnEachOtherAndOthersWait) {
  using Words = std::vector<std::string>;
  int gone = 0;
  Game->tinyCom->push({.content = "first", .dur = 1, .callback = {this, [&] { ++gone; }}});
  for (const char* words : {"second", "third", "fourth"}) Game->tinyCom->push({.content = words, .dur = 2});
  play(0.5);
  EXPECT_EQ(read(), Words({"first", "second", "third"}));
  // After 1.7 s the first tip, which lasts 1 s, has made room for the fourth, while those of 2 s
  // still stand.
  play(1.2);
  EXPECT_EQ(gone, 1);
  EXPECT_EQ(read(), Words({"second", "third", "fourth"}));
  play(4);
  EXPECT_EQ(read(), Words());
}

}  // namespace
