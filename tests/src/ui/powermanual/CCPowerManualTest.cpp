/*
 * Checks the screen that rates the player's powers and leads to ways of raising them.
 * getPowerRatings() has the order of the rows in lvSource, so the tests take a rating's index from
 * it, scroll the list there with row() and tap btnGoto. A second list, lvGet, leads to the sources
 * of resources.
 */
#include <limits>

#include "config/PowerManualConfig.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "server/HomeCity.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/CommType.h"
#include "ui/dungeon/DungeonCom.h"
#include "ui/equip/EquipDB.h"
#include "ui/mail/MailCom.h"
#include "ui/mainhall/CCBuildingCom.h"
#include "ui/powermanual/PowerRating.h"
#include "util/component/CellWindow.h"

namespace {

using engine::get;
using engine::Widget;

constexpr const char* kScreen = "CCPowerManual";

class CCPowerManualTest : public PlayTest, public OnScreen {
 protected:
  CCPowerManualTest() {
    Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
    skipTales();
    play(3);  // until it is known what is open
  }
  void open(int page = 1) {
    Game->dungeonCom->openPowerManualView(page);
    play(0.3);
  }
  /// The row of that title, once the list has been scrolled to it.
  static Widget* row(const char* list, const std::string& title, std::size_t index) {
    const auto window = CellWindow::of(find<engine::ScrollView>(kScreen, list));
    window->jumpToItem(index);
    // The window may hold hidden cells and neighbours of the wanted one, so visibility and title
    // decide together; nullptr means that no visible cell has the title.
    for (Widget* cell : window->getItems()) {
      if (cell->isVisible() && get<engine::Text>(*cell, "title").getString() == title) return cell;
    }
    return nullptr;
  }
  /// The screen that has come to the front.
  static std::string front() { return Game->uiManager->getShowViewByDrawOrder().front()->getClassName(); }
};

TEST_F(CCPowerManualTest, RatingsFollowTheRecommendation) {
  // The limits are 40 and 75 per cent of the recommendation, and both belong to the higher level:
  // 39 is LOW, 40 and 74 are NORMAL, 75 is HINGH. With nothing recommended the level is HINGH,
  // even for 0 of 0.
  const struct {
    std::int64_t current;
    std::int64_t recommended;
    PowerRating::Level level;
  } cases[] = {
      {39, 100, PowerRating::LOW},   {40, 100, PowerRating::NORMAL}, {74, 100, PowerRating::NORMAL},
      {75, 100, PowerRating::HINGH}, {300, 100, PowerRating::HINGH}, {0, 0, PowerRating::HINGH},
      {5, 0, PowerRating::HINGH},
  };
  for (const auto& [current, recommended, level] : cases) {
    const PowerRating rating{
        .row = PowerManualConfig.find(1), .current = current, .recommended = recommended};
    EXPECT_EQ(rating.getLevel(), level) << current << " of " << recommended;
  }

  const auto ratings = getPowerRatings();
  ASSERT_EQ(ratings.size(), PowerManualConfig.getRows().size());
  for (std::size_t i = 1; i < ratings.size(); ++i) {
    // false sorts before true, so the open rows come first, and the share rises within the open
    // and within the closed ones.
    EXPECT_LE(std::pair(!ratings[i - 1].isOpen, ratings[i - 1].getShare()),
              std::pair(!ratings[i].isOpen, ratings[i].getShare()));
  }
}

TEST_F(CCPowerManualTest, EveryRowLeadsToWhatHelps) {
  const auto ratings = getPowerRatings();
  for (std::size_t i = 0; i < ratings.size(); ++i) {
    const PowerRating& rating = ratings[i];
    SCOPED_TRACE(rating.row->title);
    open();
    Widget* cell = row("panMain/lvSource", rating.row->title, i);
    ASSERT_TRUE(cell);
    EXPECT_EQ(get<Widget>(*cell, "noOpen").isVisible(), !rating.isOpen);
    tap(get<Widget>(*cell, "btnGoto"));
    play(1);
    // An open row brings another screen to the front, a closed one leaves the manual there.
    EXPECT_EQ(front() == kScreen, !rating.isOpen) << front();
    Game->uiManager->closeAllView();
    play(0.3);
  }
}

TEST_F(CCPowerManualTest, WhoHasNoEquipmentLearnsWhereToGetIt) {
  // Comes before getPowerRatings(), so that the ratings and the row's index are those of a player
  // without equipment.
  Game->equipDB->clear();
  const auto ratings = getPowerRatings();
  const auto refining = std::ranges::find_if(
      ratings, [](const PowerRating& rating) { return rating.row->type == E_POWER_TYPE::EQUIP_REFINE; });
  EXPECT_FALSE(ratings.front().isLacking) << "there is something that he can do at once";
  open();
  Widget* const cell =
      row("panMain/lvSource", refining->row->title, static_cast<std::size_t>(refining - ratings.begin()));
  ASSERT_TRUE(cell);
  tap(get<Widget>(*cell, "btnGoto"));
  play(0.3);
  EXPECT_TRUE(isOpen("GainWayUI"));
}

TEST_F(CCPowerManualTest, WhoComesBackStrongerSeesIt) {
  open();
  const auto spells = [] {
    return get<engine::Text>(*row("panMain/lvSource", "符咒术学习", 1), "pb/pan/labDes").getString();
  };
  const std::string before = spells();
  Game->mailCom->openMailBox();
  play(0.3);
  // Changed on the server while the mail box covers the manual. The request brings it to the
  // client, and the text must be new once the manual is in front again.
  server_.player().of<server::HomeCity>().technologies[12] += 3;
  Game->ccBuildingCom->reqBuidingsInfo();
  play(0.3);
  Game->uiManager->closeView("MailBox");
  play(0.3);
  EXPECT_NE(spells(), before);
}

TEST_F(CCPowerManualTest, ResourcesTellWhereTheyComeFrom) {
  open(2);
  EXPECT_FALSE(find<Widget>(kScreen, "panMain/lvSource").isVisible());
  for (const auto& [index, title] : {std::pair(0, "我要侍从"), std::pair(3, "我要银两")}) {
    Widget* cell = row("panMain/lvGet", title, static_cast<std::size_t>(index));
    ASSERT_TRUE(cell) << title;
    tap(get<Widget>(*cell, "btnGoto"));
    play(0.3);
    EXPECT_TRUE(isOpen("GainWayUI")) << title;
    // Closed before the next round, whose isOpen() could otherwise be met by the old window.
    Game->uiManager->closeView("GainWayUI");
  }
  tap(kScreen, "panMain/panTabs/btnSource");
  EXPECT_TRUE(find<Widget>(kScreen, "panMain/lvSource").isVisible());
}

}  // namespace
