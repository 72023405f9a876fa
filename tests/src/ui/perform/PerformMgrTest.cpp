/*
 * Checks two kinds of notice: toasts, counted in TipsView, and the banner for a changed power,
 * read from PerformView. Hold objects taken from holdMsg() keep notices back until they are
 * released, and the tests trace what is dropped, kept or merged meanwhile.
 */
#include "engine/widgets/ListView.h"
#include "engine/widgets/Text.h"
#include "support/UiTest.h"
#include "types/AttrType.h"
#include "types/GlobalEvent.h"
#include "ui/perform/PerformMgr.h"

namespace {

using engine::Value;

class PerformMgrTest : public UiTest {
 protected:
  static std::size_t countToasts() {
    return isOpen("TipsView") ? find<engine::ListView>("TipsView", "lv").getItems().size() : 0;
  }
  void changePower(int from, int to) {
    Game->dispatchCustomEvent(GlobalEvent::ON_ROLE_ATTR_ADD,
                              Value::record({{"type", E_ROLE_ATTR_TYPE::PLAYER},
                                             {"sub_type", E_BASE_ATTR::POWER},
                                             {"old_value", from},
                                             {"value", to}}));
    play(0.1);
  }
  // A hidden label reads as an empty string, which tells a gain from a loss: the label not in use
  // gives "".
  static std::string getNumber(const char* label) {
    const auto& text = find<engine::Text>("PerformView", (std::string("panAnim/panTxt/") + label).c_str());
    return text.isVisible() ? text.getString() : "";
  }
};

TEST_F(PerformMgrTest, ToastsStackAndLeaveOneByOne) {
  int left = 0;
  Game->tipMsg("short", 1, {this, [&] { ++left; }});
  // An unfinished tag in the text still has to give a toast.
  Game->tipMsg("long <b", 2, {this, [&] { ++left; }});
  EXPECT_EQ(countToasts(), 2);
  play(2.1);
  EXPECT_EQ(countToasts(), 1);
  EXPECT_EQ(left, 1);
  play(1);
  EXPECT_FALSE(isOpen("TipsView"));
  EXPECT_EQ(left, 2);
}

TEST_F(PerformMgrTest, ALockDropsToastsAndHoldsTheBanner) {
  Hold battle = Game->pfmMgr->holdMsg();
  Hold show = Game->pfmMgr->holdMsg();
  Game->tipMsg("dropped");
  Game->tipMsg("forced", 1, {}, true);
  EXPECT_EQ(countToasts(), 1);
  // Three changes under the lock become one banner, from the first old value to the last new one:
  // 100 to 140, hence +40.
  changePower(100, 120);
  changePower(120, 150);
  changePower(150, 140);
  EXPECT_FALSE(isOpen("PerformView"));

  battle.release();
  play(0.1);
  EXPECT_FALSE(isOpen("PerformView")) << "the show goes on";
  show.release();
  play(0.1);
  EXPECT_EQ(countToasts(), 1);
  EXPECT_EQ(getNumber("txt"), "140");
  EXPECT_EQ(getNumber("txtAdd"), "+40");
  changePower(140, 130);
  EXPECT_EQ(getNumber("txtAdd"), "");
  EXPECT_EQ(getNumber("txtSub"), "-10");
  play(2.5);
  EXPECT_FALSE(isOpen("PerformView"));
  // A change from 0 gives no banner.
  changePower(0, 130);
  EXPECT_FALSE(isOpen("PerformView"));
}

TEST_F(PerformMgrTest, WhatComesDuringAStoryIsToldAfterwards) {
  Hold story = Game->pfmMgr->holdMsg(PerformMgr::Toasts::Delayed);
  Game->tipMsg("told later");
  // The inner hold drops its toast, and releasing it must not let out the one that the story still
  // keeps.
  Hold fight = Game->pfmMgr->holdMsg();
  Game->tipMsg("dropped");
  fight.release();
  play(0.1);
  EXPECT_EQ(countToasts(), 0);
  story.release();
  play(0.1);
  EXPECT_EQ(countToasts(), 1);
}

}  // namespace
