/*
 * Plays through the talisman windows against a test server: strengthening, raising stars, locking,
 * taking apart and making from chips. The fixture enters the scene and fetches the talismans
 * first, as the tests pick theirs out of the client's store. From there a test taps or calls the
 * component, lets time pass with play(), and compares the store with the requests the server has
 * received. Errors and lost answers are staged on the server by message number.
 */
#include <algorithm>

#include "config/BaseTalismanConfig.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ListView.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "server/GameServer.h"
#include "server/Talismans.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "ui/deploy/DeployCom.h"
#include "ui/deploy/DeployDB.h"
#include "ui/talisman/TalismanCom.h"
#include "ui/talisman/TalismanDB.h"
#include "ui/tool/ToolCom.h"
#include "ui/tool/ToolDB.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Value;
using engine::Widget;

constexpr int kDust = BaseTalismanConfigTable::LevelUpItemId;

/// A player with the talismans that he has gathered.
class TalismanComTest : public PlayTest, public OnScreen {
 protected:
  static constexpr int kPineSword = 3001;

  // The list is asked for after entering the scene, and play() lets the answer in before a test
  // looks for a talisman.
  TalismanComTest() {
    game_.enterScene();
    com_.reqToGetTalismanList();
    play();
  }

  /// The first that fits.
  template <class Fits>
  const TalismanData& findOwned(Fits fits) const {
    // Dereferences what is found without a check, so the player must own a talisman that fits.
    return *std::ranges::find_if(db_.getTailsmanList(), fits);
  }
  /// Has come to the end of its first star.
  const TalismanData& getRipe() const {
    // Level 10 is the most that one star allows, so the next step for this one is a star and not
    // dust.
    return findOwned([](const TalismanData& one) { return one.tid == kPineSword && one.level == 10; });
  }
  TalismanCom& com_ = *Game->talismanCom;
  const TalismanDB& db_ = *Game->talismanDB;
};

TEST_F(TalismanComTest, DustStrengthensATalisman) {
  // Keeps the id and not the reference: the talisman is looked up again after each answer has
  // changed the store.
  const std::int64_t id = findOwned([](const TalismanData& one) { return one.level == 6; }).id;
  com_.openTalismanDetailUI(id);
  play();
  const std::int64_t dust = Game->toolDB->getToolNum(kDust);
  tap("TalismanInfoUI", "panMain/btnUpgrade");
  // Two taps make one request, since the first brings up the question. Later taps in this test go
  // straight through.
  tap("TalismanInfoUI", "panMain/btnUpgrade");  // asks once
  play(1);
  EXPECT_EQ(server_.requests(30001).size(), 1);
  EXPECT_EQ(db_.getTailsmanDataById(id)->level, 7);
  EXPECT_LT(Game->toolDB->getToolNum(kDust), dust);
  EXPECT_TRUE(
      find<engine::Text>("TalismanInfoUI", "panMain/panDetail/labLevel").getString().starts_with("7/"));

  // A refusal must leave the level at 7. Once the error is cleared, the same button has to work
  // again and reach 8.
  server_->behaviours[30001].error = 1;
  tap("TalismanInfoUI", "panMain/btnUpgrade");
  play(1);
  EXPECT_EQ(db_.getTailsmanDataById(id)->level, 7);
  server_->behaviours.clear();
  tap("TalismanInfoUI", "panMain/btnUpgrade");
  play(1);
  EXPECT_EQ(db_.getTailsmanDataById(id)->level, 8);
}

TEST_F(TalismanComTest, AHeldButtonStrengthensUntilAStarIsNeeded) {
  const std::int64_t id = findOwned([](const TalismanData& one) { return one.level == 6; }).id;
  com_.openTalismanDetailUI(id);
  play();
  const auto& button = find<Widget>("TalismanInfoUI", "panMain/btnUpgrade");
  // The touch begins here and ends much later, and the time played in between is what repeats the
  // strengthening.
  engine::touches().began(0, button.convertToWorld({50, 20}));
  play(1.5);
  const std::string level = find<engine::Text>("TalismanInfoUI", "panMain/panDetail/labLevel").getString();
  EXPECT_FALSE(level.starts_with("6/")) << "each level shows on the way";
  // Longer than the remaining levels need, so the finger is still down when the top is reached and
  // nothing more may be sent.
  play(8);
  engine::touches().ended(0, button.convertToWorld({50, 20}));
  play(1);
  const TalismanData& talisman = *db_.getTailsmanDataById(id);
  EXPECT_EQ(talisman.level, talisman.max_level);
  // One request for each level gained: from 6 to a maximum of 10 that would be four.
  EXPECT_EQ(server_.requests(30001).size(), talisman.max_level - 6);
}

TEST_F(TalismanComTest, AStarUsesUpWhatThePlayerHasChosen) {
  // Both are taken before the upgrade, because the talisman that is used up disappears from the
  // list.
  const std::int64_t id = getRipe().id;
  const std::size_t count = db_.getTailsmanList().size();
  com_.openTalismanUpgradeStarUI(id);
  play();
  tap("TalismanUpgradeStarUI", "panUpgrade/btnUpgrade");  // nothing is chosen
  play();
  EXPECT_EQ(server_.requests(30004).size(), 0);

  // The step to the second star asks for a single kind of material, hence one entry, and tapping
  // its picture opens the selection.
  const auto& needs = find<engine::ListView>("TalismanUpgradeStarUI", "panMaterial").getItems();
  ASSERT_EQ(needs.size(), 1);
  tap(engine::get<Widget>(*needs.front(), "panImg"));
  play();
  // With nothing ticked the button must not close the window; the tick below makes the same tap
  // count.
  tap("TalismanSelectUI", "panMain/btnOK");  // not before one is ticked
  ASSERT_TRUE(isOpen("TalismanSelectUI"));
  tap(row("TalismanSelectUI", "panMain/lv", 0, "panShow/cbSelected"));
  play();
  tap("TalismanSelectUI", "panMain/btnOK");
  play();
  tap("TalismanUpgradeStarUI", "panUpgrade/btnUpgrade");
  play(1);
  EXPECT_EQ(db_.getTailsmanDataById(id)->star, 2);
  // The raised talisman stays under its id and the chosen one is gone, which makes the list
  // shorter by one.
  EXPECT_EQ(db_.getTailsmanList().size(), count - 1);
  EXPECT_TRUE(isOpen("TalismanUpgradeStarSuccUI"));
  EXPECT_TRUE(isOpen("TalismanInfoUI"));
}

TEST_F(TalismanComTest, WhatWasChosenIsAskedAgainBeforeItGoes) {
  const std::int64_t id = getRipe().id;
  com_.openTalismanUpgradeStarUI(id);
  play();
  const auto& needs = find<engine::ListView>("TalismanUpgradeStarUI", "panMaterial").getItems();
  tap(engine::get<Widget>(*needs.front(), "panImg"));
  play();
  tap(row("TalismanSelectUI", "panMain/lv", 0, "panShow/cbSelected"));
  play();
  tap("TalismanSelectUI", "panMain/btnOK");
  play();
  // Which talisman was chosen isn't known here, so all but the one to be raised are locked. The
  // choice was made while they were free, and the upgrade has to look at the locks again before it
  // sends anything.
  TalismanCom::Ids all;
  for (const TalismanData& one : db_.getTailsmanList()) {
    if (one.id != id) all.push_back(one.id);
  }
  com_.reqLockTalisman(all);
  play();
  tap("TalismanUpgradeStarUI", "panUpgrade/btnUpgrade");
  play();
  EXPECT_EQ(server_.requests(30004).size(), 0);
}

TEST_F(TalismanComTest, ANewStarWhoseAnswerWasLostAsksForItsOwnMaterials) {
  const std::int64_t id = getRipe().id;
  com_.openTalismanUpgradeStarUI(id);
  play();
  // Changes the star on the server alone, as if an upgrade had succeeded and its answer had never
  // come. The window is still open with the materials for the second star.
  server_.player().of<server::Talismans>().owned.at(id).star = 2;
  com_.reqToGetTalismanList();  // as after each login
  play();
  const auto& needs = find<engine::ListView>("TalismanUpgradeStarUI", "panMaterial").getItems();
  ASSERT_EQ(needs.size(), 1);
  // The open window has to follow the fetched list: a talisman with two stars needs two pieces for
  // its third.
  EXPECT_EQ(engine::get<engine::Text>(*needs.front(), "panImg/panNum/labNeedNum").getString(), "/2");
}

TEST_F(TalismanComTest, TheBagLocksAndTakesApart) {
  com_.openTalismanBagUI();
  play();
  tap("TalismanBagUI", "panMain/pnlNormal/btnEnterLock");
  play();
  // The first row is expected to show this talisman. Its id is read before the tick so that the
  // lock can be checked on the same one afterwards.
  const std::int64_t first = db_.getFirstOpendTalisman()->id;
  tap(row("TalismanBagUI", "panMain/lv", 0, "panShow/cbSelected"));
  tap("TalismanBagUI", "panMain/pnlLock/btnLock");
  play();
  EXPECT_EQ(server_.requests(30006).size(), 1);
  EXPECT_TRUE(db_.getTailsmanDataById(first)->is_lock);

  // Those with one star are ticked from the start.
  const auto isFirstStar = [](const TalismanData& one) { return one.star == 1; };
  // Counted before anything is taken apart: the list must shrink by exactly this number, so a
  // talisman with more stars that went along would show.
  const auto stars = std::ranges::count_if(db_.getTailsmanList(), isFirstStar);
  const auto count = static_cast<std::ptrdiff_t>(db_.getTailsmanList().size());
  tap("TalismanBagUI", "panMain/pnlNormal/btnEnterDecompose");
  play();
  tap("TalismanBagUI", "panMain/pnlDecompose/btnRunDecompose");
  play();
  // Taking apart passes through a second window, and nothing goes until it is confirmed there.
  tap("TalismanDecomposeTipsUI", "panMain/panFoot/btnDescompose");
  play();
  EXPECT_EQ(std::ranges::count_if(db_.getTailsmanList(), isFirstStar), 0);
  EXPECT_EQ(static_cast<std::ptrdiff_t>(db_.getTailsmanList().size()), count - stars);
  EXPECT_GT(Game->getNum(E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::TALISMAN_XINCHEN), 0);
}

TEST_F(TalismanComTest, LineupsLetGoOfWhatIsTakenApart) {
  using E_DEPLOY_TYPE::ATTENDANT;
  // No level and one fixed kind: a talisman to put into a lineup and then give away.
  const auto isPlain = [](const TalismanData& one) { return one.tid == kPineSword && one.level == 0; };
  const std::int64_t id = findOwned(isPlain).id;
  // The lineup has to be known first, since its present places are sent back unchanged below.
  Game->deployCom->reqDeployTroopsData();
  play();
  const auto& places = Game->deployDB->getDeployListByType(ATTENDANT).pos;
  // Keeps everybody where he stands and puts the talisman first of three; the zeros leave the
  // other two empty.
  Game->deployCom->reqToDeployTroops(ATTENDANT, {places.begin(), places.end()}, {id, 0, 0});
  play();
  EXPECT_TRUE(Game->deployDB->checkTalismanIsInDeploy(id));
  com_.reqTalismanDecompose({id});
  play();
  // The client's lineup must drop the id as well, or it would point to a talisman that no longer
  // exists.
  EXPECT_FALSE(Game->deployDB->checkTalismanIsInDeploy(id));
}

TEST_F(TalismanComTest, ChipsMakeATalismanThatShowsItselfOnce) {
  constexpr int kWheel = 3017;
  constexpr int kChips = 23117;
  server_.player().grant({{E_ROLE_ATTR_TYPE::TOOL, kChips, 100}});
  com_.openTalismanUI();
  play();
  tap(row("TalismanUI", "panMain/lv_talisman", 1, "panShow"));  // the second of the most precious
  play();
  EXPECT_TRUE(db_.existTidTalisman(kWheel));
  ASSERT_TRUE(isOpen("GetNewTalismanUI"));
  tap("GetNewTalismanUI", "panMain");
  play();
  EXPECT_FALSE(isOpen("GetNewTalismanUI"));
  // Uses the chips directly this time. The kind is owned by now, so the window for new talismans
  // must stay closed.
  Game->toolCom->reqToUseItemByTid(kChips, 1);
  play();
  EXPECT_FALSE(isOpen("GetNewTalismanUI"));
}

TEST_F(TalismanComTest, ARefusedListChangesNothing) {
  // The list from the constructor, to compare with: a refused answer may neither empty it nor let
  // the window open.
  const auto before = db_.getTailsmanList();
  server_->behaviours[30000].error = 1;
  com_.openTalismanUI();
  play();
  EXPECT_EQ(db_.getTailsmanList(), before);
  EXPECT_FALSE(isOpen("TalismanUI"));
}

}  // namespace
