/*
 * Uses the map editor as a person would and checks what ends up on the screen and in the template
 * file. Where the file matters, a single empty template is put in place before the editor opens,
 * and it is read back after the editor's layer is destroyed, since closing is what saves.
 */
#include "engine/system/Files.h"
#include "engine/widgets/Lookup.h"
#include "support/TapTest.h"
#include "types/SlgType.h"
#include "ui/slgMapEdite/CCslgMapEditeUI.h"
#include "ui/slgMapEdite/SlgMapTemplte.h"

namespace {

constexpr const char* kEditor = "CCslgMapEditeUI";

class MapEditorTest : public TapTest {};

TEST_F(MapEditorTest, WhatIsTakenAwayLeavesTheViewAsItIs) {
  openMapEditor();
  play(0.2);
  auto& content = OnScreen::find<engine::Widget>(kEditor, "panMain/panContent");
  // A reference to the live list of children, so its size follows what is added and deleted below.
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

TEST_F(MapEditorTest, APaintedTileIsTheOneUnderTheFinger) {
  constexpr float kTile = SlgMapGridLen;
  constexpr float kEnd = SlgMapTemplte::kTiles * kTile;
  constexpr float kInside = 4;  // from the edge
  game_.engine.putFile(SlgMapTemplte::kFile, writeMapTempltes({{3, {.id = 3}}}));
  openMapEditor();
  play(0.5);
  clickOn(kEditor, "panHead/btnEditeBlock");
  play(0.5);
  const auto& content = OnScreen::find<engine::Widget>(kEditor, "panMain/panContent");
  // The point lies 4 units past four whole tiles across and five down the other axis, so counting
  // from 1 it is on tile (5, 6). Subtracting the layout position of the far corner turns it into
  // the content's own coordinates, and convertToWorld then allows for scrolling and scale.
  const engine::Vec2 point =
      convertMapPosToLayout({4 * kTile + kInside, 5 * kTile + kInside}) - convertMapPosToLayout({kEnd, kEnd});
  engine::touches().began(0, content.convertToWorld(point));
  engine::touches().ended(0, content.convertToWorld(point));
  Game->uiManager->getLayer(kEditor)->destroy();
  const auto saved = engine::files().read(SlgMapTemplte::kFile);
  // The whole map is compared, so a neighbouring tile painted by the same touch would fail as
  // well.
  EXPECT_EQ(readMapTempltes(saved.value()).at(3).block, (std::map<int, int>{{convetGridToKey(5, 6), 1}}));
}

TEST_F(MapEditorTest, WhoeverLeavesItKeepsWhatHeHasDone) {
  game_.engine.putFile(SlgMapTemplte::kFile, writeMapTempltes({{3, {.id = 3}}}));
  openMapEditor();
  play(0.2);
  clickOn(kEditor, "panHead/btnAddMapItem");
  Game->uiManager->getLayer(kEditor)->destroy();  // as the back key does
  const auto saved = engine::files().read(SlgMapTemplte::kFile);
  EXPECT_EQ(readMapTempltes(saved.value()).at(3).element.size(), 1U);
}

}  // namespace
