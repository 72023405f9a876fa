/*
 * Checks the parts that companion views are made of, one at a time: the card, the figure, the
 * pellet hole and the choice of whose companion is shown. Layouts are loaded straight into the
 * scene and the functions are called with plain data, so no view has to be opened and nothing is
 * tapped. Where it matters whether the player has a companion, have() sets that up.
 */
#include <gmock/gmock.h>

#include "CompanionTest.h"
#include "engine/widgets/Layouts.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Text.h"
#include "support/OnScreen.h"
#include "ui/attendant/AttendantRecord.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/attendant/CompanionFigure.h"
#include "ui/attendant/CompanionPage.h"
#include "ui/attendant/PelletHole.h"
#include "ui/common/Actor.h"

namespace {

using engine::get;
using engine::Text;
using engine::Value;
using engine::Widget;

class CompanionKitTest : public CompanionTest {
 protected:
  // The scene holds the widget as well as the caller, so references into it stay good while the
  // test runs.
  std::shared_ptr<Widget> load(const char* layout) {
    auto widget = engine::layouts().load(layout);
    scene_.addChild(widget);
    return widget;
  }

  engine::Node& scene_ = game_.enterScene();
};

TEST_F(CompanionKitTest, CardsAreDarkUntilTheCompanionIsThePlayers) {
  const auto card = load("ui/attendant/companionCard.xml");
  const Widget& shown = get<Widget>(*card, "panShow");
  showCompanionCard(*card, *companion(2103));
  EXPECT_NE(shown.getColor(), engine::Color());
  // Another player's companion is shown in full colour although this player still doesn't have it.
  showCompanionCard(*card, *companion(2103), {.isOther = true});
  EXPECT_EQ(shown.getColor(), engine::Color());
  have({Value::record({{"id", 2103}, {"level", 12}})});
  showCompanionCard(*card, *companion(2103), {.line = getLevelStr(*companion(2103)), .showsStar = true});
  EXPECT_EQ(shown.getColor(), engine::Color());
  EXPECT_EQ(get<Text>(*card, "panShow/labLine").getString(), "12级");
  EXPECT_EQ(get<Text>(*card, "panShow/labStar").getString(), "1星");
}

TEST_F(CompanionKitTest, AFigureStaysUntilItsSkinChanges) {
  const auto place = std::make_shared<Widget>();
  scene_.addChild(place);
  const Actor& figure = showCompanionFigure(*place, *companion(2103));
  EXPECT_EQ(&showCompanionFigure(*place, *companion(2103)), &figure);
  // The old figure may be gone after this call, so from here on its address is compared and
  // nothing is read from it.
  showCompanionFigure(*place, 2103, 21031);
  EXPECT_EQ(place->getChildren().size(), 1);
  EXPECT_NE(place->getChildren().front().get(), &figure);
}

TEST_F(CompanionKitTest, AHoleShowsWhatAWashHasChanged) {
  const auto widget = load("ui/attendant/pelletHole.xml");
  PelletHole& hole = PelletHole::of(*widget);
  AttendantData companion = *getAttendantInitDataByTid(2101, 10);
  hole.show(companion, 1);
  EXPECT_TRUE(get<Widget>(*widget, "panLock/panCanActivate").isVisible());

  // Hole 1, quality 3, 50 percent: with a largest value of 50 the label reads 25/50.
  companion.pellet[1] = {1, 3, 50};
  hole.show(companion, 1);
  EXPECT_FALSE(get<Widget>(*widget, "panLock").isVisible());
  EXPECT_EQ(get<Text>(*widget, "panShowTxt/labValue").getString(), "25/50");
  EXPECT_EQ(hole.getQuality(), 3);

  // The hole has last shown 50 percent. The fall to 30 is what makes the arrow point down at the
  // end.
  companion.pellet[1].percent = 30;
  int poured = 0;
  hole.pour(companion, 1, {this, [&poured] { ++poured; }});
  play(0.5);
  // At the check below the first pouring would be 1.6 seconds old and the second 1.1, so two calls
  // would be counted if both were still running.
  hole.pour(companion, 1, {this, [&poured] { ++poured; }});  // ends the first one
  play(1.1);
  EXPECT_EQ(poured, 1);
  hole.show(companion, 1, {.showsChange = true});
  EXPECT_TRUE(get<Widget>(*widget, "panShowTxt/panChange/panDown").isVisible());
  EXPECT_FALSE(get<Widget>(*widget, "panShowTxt/panChange/panUp").isVisible());
}

TEST_F(CompanionKitTest, PagesShowAnotherPlayersCompanionAsItIs) {
  have({Value::record({{"id", 2101}, {"level", 5}})});
  // Both companions have the same tid; the level tells which of them was picked, 5 for the
  // player's own and 42 for the other's.
  const auto theirs = getAttendantInitDataByTid(2101, 42);
  EXPECT_EQ(getShownCompanion({.tid = 2101})->level, 5);
  EXPECT_EQ(getShownCompanion({.tid = 2101, .companions = {theirs}, .isOther = true})->level, 42);
}

}  // namespace
