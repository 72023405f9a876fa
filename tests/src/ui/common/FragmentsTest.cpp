#include <gmock/gmock.h>

#include "framework/Display.h"
#include "support/SourceFile.h"
#include "support/TestGame.h"
#include "ui/common/uiext.h"

namespace {

/// The sample page of docs/layouts.md uses the shared fragments as they are meant.
TEST(FragmentsTest, MakeUpAPage) {
  TestGame game;
  createCsbNode(besideTest(__FILE__, "Page.xml"), kDesignSize);
  EXPECT_THAT(game.engine.log, testing::Each(testing::Not(testing::HasSubstr("[ERR]"))));
}

}  // namespace
