/*
 * Checks the floating lines that follow an upgrade: attribute lines, which appear one by one, and
 * power changes, where a new one replaces the old. The tests order tips through tinyCom, let time
 * pass with play() and compare the texts found in the scene, so the scene has to hold no other
 * words.
 */
#include "data/AttrCom.h"
#include "data/AttrHelper.h"
#include "data/GameCom.h"
#include "engine/widgets/Text.h"
#include "support/UiTest.h"
#include "types/AttrType.h"

namespace {

/// What shows over the screens once something has been upgraded.
class UpgradeTipsTest : public UiTest {
 protected:
  /// The words that show now, in the order of their coming.
  static std::vector<std::string> read() {
    std::vector<std::string> words;
    collect(*Game->getNowScenceObj(), words);
    return words;
  }
  // Looks at the nodes and not at the words, so a finished tip has to be removed and not just
  // hidden.
  static bool isEmpty() { return Game->getNowScenceObj()->getChildren().empty(); }

 private:
  static void collect(const engine::Node& node, std::vector<std::string>& words) {
    // A hidden node hides what is below it, so its children are left out as well.
    if (!node.isVisible()) return;
    const auto* text = dynamic_cast<const engine::Text*>(&node);
    if (text && !text->getString().empty()) words.push_back(text->getString());
    for (const auto& child : node.getChildren()) collect(*child, words);
  }
};

using Words = std::vector<std::string>;

TEST_F(UpgradeTipsTest, LinesRiseOneAfterAnother) {
  constexpr int kFight = E_ROLE_ATTR_TYPE::FIGHT;
  Game->tinyCom->playCustomAttrTip({{.val = 0, .type = kFight, .sub_type = E_FIGHT_ATTR::HP}});
  EXPECT_TRUE(isEmpty());
  Game->tinyCom->playCustomAttrTip({{.val = 30, .type = kFight, .sub_type = E_FIGHT_ATTR::ATK},
                                    {.val = 0, .type = kFight, .sub_type = E_FIGHT_ATTR::HP},
                                    {.val = -5, .type = kFight, .sub_type = E_FIGHT_ATTR::DEF}});
  play(0.3);
  const std::string attack = Game->attrCom->getName({kFight, E_FIGHT_ATTR::ATK}) + "+30";
  const std::string defence = Game->attrCom->getName({kFight, E_FIGHT_ATTR::DEF}) + "-5";
  // Counted from the order of the lines: attack alone at 0.3 seconds, defence too by 0.5, the
  // third by 0.95, attack gone by 1.1 and the scene empty by 2.1.
  EXPECT_EQ(read(), Words({attack}));
  Game->tinyCom->playCustomAttrTip({{.sContent = "third"}});
  play(0.2);
  EXPECT_EQ(read(), Words({attack, defence}));
  play(0.45);
  EXPECT_EQ(read(), Words({attack, defence, "third"}));
  play(0.15);
  EXPECT_EQ(read(), Words({defence, "third"}));
  play(1);
  EXPECT_TRUE(isEmpty());
}

TEST_F(UpgradeTipsTest, NewPowersTakeThePlaceOfOldOnes) {
  Game->tinyCom->playCustomPowerUp(E_CUSTOM_POWER_UP_TYPE::ATTENDANT, 100, 120);
  play(1.5);
  Game->tinyCom->playCustomPowerUp(E_CUSTOM_POWER_UP_TYPE::TALISMAN, 90, 80);
  play(1);
  // The first tip has been cut off; the second shows its new value and the difference, 80 - 90 =
  // -10.
  EXPECT_EQ(read(), Words({"法宝战力", "80", "-10"}));
  play(1);
  EXPECT_TRUE(isEmpty());
}

TEST_F(UpgradeTipsTest, ANewSceneStartsAfresh) {
  Game->tinyCom->playCustomAttrTip({{.sContent = "before"}});
  game_.enterScene();
  Game->tinyCom->playCustomAttrTip({{.sContent = "after"}});
  // The old scene's line must neither show nor delay the new one.
  play(0.3);
  EXPECT_EQ(read(), Words({"after"}));
}

}  // namespace
