/*
 * Opens the notice of the update screen and checks where it shows. On a phone it is a web page
 * inside WebViewUI, with a scripted view that remembers its address; on the desktop a toast takes
 * its place. The update screen is put into the scene by hand and has to live as long as the test,
 * so the fixture holds it.
 */
#include "Settings.h"
#include "support/ScriptedPhone.h"
#include "support/UiTest.h"
#include "ui/setting/WebViewUI.h"
#include "ui/update/GameEntryUI.h"

namespace {

class WebViewUITest : public UiTest {
 protected:
  WebViewUITest() {
    updateScreen_->addToScene();
    play(0.1);
  }

  /// The page that shows, or the empty text.
  static std::string getAddress() {
    if (!isOpen("WebViewUI")) return {};
    // The web view is the last child of its holder. Its size and left edge are checked along with
    // every address.
    const auto& page = find<engine::Widget>("WebViewUI", "panel/panContent/page").getChildren().back();
    EXPECT_EQ(page->getContentSize(), (engine::Size{640, 1000}));
    EXPECT_EQ(page->getWorldPosition().x, 0);
    return dynamic_cast<const ScriptedWebView&>(*page).address;
  }

  std::shared_ptr<GameEntryUI> updateScreen_ = std::make_shared<GameEntryUI>();
};

TEST_F(WebViewUITest, TheNoticeOfTheUpdateScreenIsAWebPage) {
  game_.engine.phone().platform = "android";
  updateScreen_->openNotice();
  EXPECT_EQ(getAddress(), settings().text("notice_url"));
  for (const char* closes : {"panel/btnClose", "panel/panContent"}) {
    const auto& widget = find<engine::Widget>("WebViewUI", closes);
    // The touch lies 20 from the left edge and 10 short of the full height, away from the page in
    // the middle, which doesn't close the window when tapped.
    const engine::Vec2 place = widget.convertToWorld({20, widget.getContentHeight() - 10});
    engine::touches().began(0, place);
    engine::touches().ended(0, place);
    play(0.1);
    EXPECT_FALSE(isOpen("WebViewUI")) << closes;
    // Opens the notice again, so that the second way of closing has something to close and the
    // last check finds the window open.
    tap("GameEntryUI", "txt_notice");
    play(0.1);
    EXPECT_TRUE(isOpen("WebViewUI"));
  }
  tap("WebViewUI", "panel/panContent/page");
  EXPECT_TRUE(isOpen("WebViewUI"));
}

TEST_F(WebViewUITest, TheDesktopHasNone) {
  updateScreen_->openNotice();
  EXPECT_FALSE(isOpen("WebViewUI"));
  play(0.2);
  EXPECT_TRUE(isOpen("TipsView"));  // with the toast
}

}  // namespace
