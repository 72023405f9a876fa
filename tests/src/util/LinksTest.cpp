/*
 * Checks that a node gets one web view, which is reused for later pages.
 */
#include "engine/scene/Node.h"
#include "support/TestEngine.h"
#include "util/common_util/Links.h"

namespace {

TEST(Links, OneWebViewShowsAllPagesOfANode) {
  TestEngine engine;
  engine::Node panel;
  panel.setContentSize({600, 900});
  // Without a phone platform there is no view.
  EXPECT_EQ(common_util::openUrl(panel, "http://a"), nullptr);
  for (const char* platform : {"android", "ios"}) {
    engine.phone().platform = platform;
    const auto* view = dynamic_cast<ScriptedWebView*>(common_util::openUrl(panel, "http://a"));
    ASSERT_TRUE(view);
    // The flag passes the text as a page instead of an address. The same view must come back, also
    // in the second round.
    EXPECT_EQ(common_util::openUrl(panel, "<p>b", true), view);
    EXPECT_EQ(view->address + " " + view->page, "http://a <p>b");
    EXPECT_EQ(view->getContentSize(), panel.getContentSize());
    EXPECT_EQ(panel.getChildren().size(), 1);
  }
}

}  // namespace
