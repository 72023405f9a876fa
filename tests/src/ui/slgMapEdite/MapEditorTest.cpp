#include "engine/widgets/Lookup.h"
#include "support/TapTest.h"
#include "ui/slgMapEdite/CCslgMapEditeUI.h"

namespace {

constexpr const char* kEditor = "CCslgMapEditeUI";

class MapEditorTest : public TapTest {};

TEST_F(MapEditorTest, WhatIsTakenAwayLeavesTheViewAsItIs) {
  openMapEditor();
  play(0.2);
  auto& content = OnScreen::find<engine::Widget>(kEditor, "panMain/panContent");
  const auto& scenery = engine::get<engine::Widget>(content, "panElement").getChildren();
  const std::size_t before = scenery.size();
  clickOn(kEditor, "panHead/btnAddScale");
  const float scale = content.getScaleX();
  clickOn(kEditor, "panHead/btnAddMapItem");
  EXPECT_EQ(scenery.size(), before + 1);
  clickOn(kEditor, "panHead/btnDelMapItem");
  EXPECT_EQ(scenery.size(), before);
  EXPECT_EQ(content.getScaleX(), scale);
}

}  // namespace
