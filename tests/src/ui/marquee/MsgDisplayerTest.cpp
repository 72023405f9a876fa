/*
 * Checks the bar that runs announcements across the screen: it opens on a message, stays while
 * others wait and then leaves. Messages come as a push to the player or from the server as a
 * whole, and play() moves the time that the bar's life depends on.
 */
#include "engine/scene/Director.h"
#include "engine/scene/Scene.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "support/PlayTest.h"
#include "types/ContentType.h"
#include "ui/common/UIManager.h"
#include "ui/marquee/MsgDisplayer.h"

namespace {

using engine::Value;

class MsgDisplayerTest : public PlayTest {
 protected:
  MsgDisplayerTest() {
    engine::director().replaceScene(scene_);
    Game->setNowScenceObj(scene_.get());
  }
  void announce(const std::string& text) {
    server_.player().push(19100, Value::record({{"content", text}}));
    play();
  }
  UIer* bar() { return Game->uiManager->getLayer("MsgDisplayer"); }

  engine::ScenePtr scene_ = std::make_shared<engine::Scene>();
};

TEST_F(MsgDisplayerTest, MessagesRunOneAfterAnother) {
  EXPECT_FALSE(bar());
  announce("云梦泽莲花已开");
  // Held weakly, so that it turns empty if another bar takes the place of this one for the second
  // message.
  const engine::Weak<UIer> first = bar();
  ASSERT_TRUE(first);
  announce("子时前往采撷");
  EXPECT_EQ(bar(), first.get());
  play(9);
  EXPECT_TRUE(first) << "the second one is under way";
  play(9);
  EXPECT_FALSE(bar());
}

TEST_F(MsgDisplayerTest, WhatTheWorldAnnouncesRunsAcross) {
  play(1);
  ASSERT_FALSE(bar());
  server_->announce("云梦泽莲花已开");
  play();
  EXPECT_TRUE(bar());
}

TEST_F(MsgDisplayerTest, AMessageMayNameItsSender) {
  server_.player().push(
      19100,
      Value::record({{"content", "到此一游"},
                     {"content_seq", Value::list({E_CONTENT_TYPE::COMMENT_NAME, E_CONTENT_TYPE::MARQUEE})},
                     {"nick", "顾长风"},
                     {"dh", 1200}}));
  play();
  ASSERT_TRUE(bar());
  const auto& words = engine::get<engine::Widget>(bar()->getRoot(), "bar/panel/msgPan");
  // Three characters of the name and four of the content at 24 each make 168; the content alone
  // would make 96.
  EXPECT_GT(words.getContentWidth(), 24 * 7) << "[顾长风]:到此一游";
}

TEST_F(MsgDisplayerTest, ALateMessageKeepsTheBar) {
  announce("云梦泽莲花已开");
  // The second message comes at 6.5 seconds; the bar still stands at 9.5 and is gone by 16.5.
  play(6.5);
  ASSERT_TRUE(bar());
  announce("子时前往采撷");
  play(3);
  EXPECT_TRUE(bar());
  play(7);
  EXPECT_FALSE(bar());
}

}  // namespace
