/*
 * Opens a companion's screen, taps its tabs and buttons, and compares the labels with the client's
 * records and the requests that the local server has seen. Replies and animations take time, so
 * `play` stands between a tap and what is expected of it. The tests cover levels, breakthroughs,
 * skins and spirit, the view of another player's companions, and the rebirth sums, which need no
 * screen.
 */
#include "CompanionTest.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/Text.h"
#include "rules/CompanionGrowth.h"
#include "server/Companions.h"
#include "support/OnScreen.h"
#include "ui/attendant/AttendantCom.h"
#include "ui/attendant/AttendantRecord.h"
#include "ui/attendant/CompanionCard.h"
#include "ui/attendant/CompanionPage.h"
#include "ui/attendant/SpiritRefill.h"
#include "util/common_util/Nodes.h"

namespace {

using engine::get;
using engine::Text;
using engine::Value;
using engine::Widget;

constexpr const char* kScreen = "attendantDetailUI";
constexpr const char* kInfo = "ComponentInfo";
constexpr const char* kBreach = "breachUI";

constexpr int kReadyToBreach = 2101;
constexpr int kYoung = 2107;
constexpr int kWithSkins = 2103;

/// A companion's screen, of a player who has come far.
class AttendantDetailUITest : public PlayTest, public OnScreen {
 protected:
  AttendantDetailUITest() {
    game_.enterScene();
    // `open` and `companion` rely on the records being there.
    play(2);  // until all stores are filled
  }

  void open(int tid, int page = AttendantCom::INFO) {
    Game->attendantCom->openAttendantDetailUI(tid, {}, false, page);
    play(0.3);
  }
  static AttendantPtr companion(int tid) { return Game->attendantDB->getAttendantDataByTid(tid); }
  static std::string textOf(const char* screen, const char* path) {
    return find<Text>(screen, path).getString();
  }
  static bool shows(const char* screen, const char* path) { return find<Widget>(screen, path).isVisible(); }
};

TEST_F(AttendantDetailUITest, EachTabHasItsPage) {
  open(kYoung);
  const auto& place = find<Widget>(kScreen, "panMain/panSubSystem");
  EXPECT_TRUE(isOpen(kInfo));
  tap(kScreen, "panMain/panTabs/cbBreach");
  play();
  EXPECT_TRUE(isOpen(kBreach));
  EXPECT_FALSE(isOpen(kInfo));
  EXPECT_FALSE(shows(kScreen, "panMain/panHead"));
  // The page before has to be removed and not merely hidden, or pages would pile up in this place
  // with each change of tab.
  EXPECT_EQ(place.getChildren().size(), 1);
  tap(kScreen, "panMain/panTabs/cbInfo");
  play();
  EXPECT_TRUE(isOpen(kInfo));
  EXPECT_TRUE(shows(kScreen, "panMain/panHead"));
  Game->uiManager->closeView(kScreen);
  // The page is a view of its own, so closing the screen has to close it as well.
  EXPECT_FALSE(isOpen(kInfo));

  // The second screen opens while the first still stands, and its page must survive the first
  // one's going.
  for (const int tid : {kYoung, kReadyToBreach}) open(tid, AttendantCom::PELLET);  // one over the other
  EXPECT_TRUE(isOpen("ComponentPellet"));
}

TEST_F(AttendantDetailUITest, ATapRaisesTheLevelOnce) {
  open(kYoung);
  ASSERT_EQ(companion(kYoung)->level, 1);
  EXPECT_EQ(textOf(kInfo, "panLevel/labLevel"), getLevelStr(*companion(kYoung)));
  tap(kInfo, "panFoot/btnUpgrade");
  // Comes before the reply to the first tap. It must not send a second request, which would cost
  // another level's essence.
  tap(kInfo, "panFoot/btnUpgrade");
  play(1);
  EXPECT_EQ(server_.requests(18002).size(), 1);
  EXPECT_EQ(companion(kYoung)->level, 2);
  EXPECT_EQ(textOf(kInfo, "panLevel/labLevel"), getLevelStr(*companion(kYoung)));
}

TEST_F(AttendantDetailUITest, ARefusedLevelLeavesTheBarWhereItIsAndEndsThePress) {
  open(kReadyToBreach);
  EXPECT_EQ(textOf(kInfo, "panLevel/labCap"), "上限55级");
  const std::string before = textOf(kInfo, "panLevel/panExp/pan/labDes");
  // The touch is sent by hand because `tap` can't hold the button down.
  const engine::Vec2 button = common_util::worldMiddleOf(find<Widget>(kInfo, "panFoot/btnUpgrade"));
  engine::touches().began(0, button);
  // Long enough for a held button to ask again and again. At level 55 the first refusal has to end
  // the press, hence one request.
  play(4);
  engine::touches().ended(0, button);
  play(1);
  EXPECT_EQ(server_.requests(18002).size(), 1);  // a breakthrough comes first
  EXPECT_EQ(textOf(kInfo, "panLevel/panExp/pan/labDes"), before);
}

TEST_F(AttendantDetailUITest, HoldingTheButtonEndsWhereNothingCanRise) {
  open(kReadyToBreach);
  const auto& button = find<Widget>(kInfo, "panFoot/btnUpgrade");
  // Half the width and height are the middle in the button's own coordinates; touches are given in
  // those of the world.
  const engine::Vec2 middle =
      button.convertToWorld({button.getContentWidth() / 2, button.getContentHeight() / 2});
  engine::touches().began(0, middle);
  play(4);
  engine::touches().ended(0, middle);
  play(1);
  EXPECT_EQ(server_.requests(18002).size(), 1);
}

TEST_F(AttendantDetailUITest, ARiseEndsWithATurnToAnotherCompanion) {
  open(kYoung);
  tap(kInfo, "panFoot/btnUpgrade");
  // Long enough for the reply, but meant to be too short for the bar to finish rising, so that the
  // turn to the other companion falls in between.
  play(0.3);
  ASSERT_EQ(companion(kYoung)->level, 2);
  auto* const page = Game->attendantCom->getView<CompanionPage>(kInfo);
  page->setAttendantId(kReadyToBreach);
  play();
  const std::string level = getLevelStr(*companion(kReadyToBreach));
  EXPECT_EQ(textOf(kInfo, "panLevel/labLevel"), level);
  // Gives a rise still running the time to write the first companion's level over the label.
  play(1);
  EXPECT_EQ(textOf(kInfo, "panLevel/labLevel"), level);
}

TEST_F(AttendantDetailUITest, WithoutAnAnswerLevelsCanStillBeRaised) {
  open(kYoung);
  server_->behaviours[18002].silent = true;
  tap(kInfo, "panFoot/btnUpgrade");
  // The server stays silent, so the button has to come free by itself within this time. Until then
  // no level may be shown that wasn't granted.
  play(60);
  EXPECT_EQ(textOf(kInfo, "panLevel/labLevel"), getLevelStr(*companion(kYoung)));
  server_->behaviours.clear();
  tap(kInfo, "panFoot/btnUpgrade");
  play(1);
  EXPECT_EQ(companion(kYoung)->level, 2);
  EXPECT_EQ(textOf(kInfo, "panLevel/labLevel"), getLevelStr(*companion(kYoung)));
}

TEST_F(AttendantDetailUITest, ABreakthroughShowsWhatItHasBrought) {
  constexpr const char* kAttack = "panSides/panLeft/panAtk/lab";
  server::Player& player = server_.player();
  player.grant({{E_ROLE_ATTR_TYPE::ASSETS, E_CURRENCY_ATTR::SILVER, 1'000'000}});
  // Given before the screen opens. The companion can't pass level 55 yet, so the experience is
  // kept and turns into levels after the breakthrough.
  server::giveExperience(player, *server::findCompanion(player, kReadyToBreach), 1'000'000);
  open(kReadyToBreach, AttendantCom::BREACH);
  EXPECT_TRUE(shows(kBreach, "panBreachInfo/btnBreach2"));
  const std::string before = textOf(kBreach, kAttack);
  tap(kBreach, "panBreachInfo/btnBreach2");
  play(1);
  ASSERT_TRUE(isOpen("breachSucceedUI"));
  EXPECT_EQ(textOf("breachSucceedUI", "panMain/panSides/panLeft/panAtk/lab"), before);
  // Kept as a string, because the view it comes from is closed before the comparison. The left
  // side shows the attack before, the right side the attack after, which the page must then show
  // too.
  const std::string after = textOf("breachSucceedUI", "panMain/panSides/panRight/panAtk/lab");
  tap("breachSucceedUI", "panMain");
  play(0.3);
  EXPECT_FALSE(isOpen("breachSucceedUI"));
  EXPECT_EQ(textOf(kBreach, kAttack), after);
  EXPECT_EQ(companion(kReadyToBreach)->breach, 3);
  EXPECT_GT(companion(kReadyToBreach)->level, 55) << "what it had learnt counts now";
  EXPECT_FALSE(shows(kBreach, "panBreachInfo/btnBreach2"));  // the next one takes a higher level
}

TEST_F(AttendantDetailUITest, ASkinIsActivatedAndWorn) {
  open(kWithSkins);
  tap(kScreen, "panMain/panHead/panButtons/btnSkin");
  play();
  EXPECT_FALSE(shows(kScreen, "panMain/panHead/panSkill"));
  // Looked up anew at each use, since the list may be rebuilt after a reply and an entry held from
  // before would be out of date.
  const auto skin = [] { return find<Widget>("ComponentSkin", "panMain/panSkinList").getChildren().back(); };
  tap(get<Widget>(*skin(), "btnActivate"));
  play(0.3);
  EXPECT_TRUE(get<Widget>(*skin(), "btnUse").isVisible());
  tap(get<Widget>(*skin(), "btnUse"));
  play(0.3);
  EXPECT_TRUE(get<Widget>(*skin(), "labUsing").isVisible());
  EXPECT_EQ(companion(kWithSkins)->skin_id, 21031);
  tap("ComponentSkin", "panMain/btnReturn");
  play();
  EXPECT_TRUE(shows(kScreen, "panMain/panHead/panSkill"));
}

TEST_F(AttendantDetailUITest, AnotherPlayersCompanionsAreThereToBeLookedAt) {
  const auto theirs = getAttendantInitDataByTid(kReadyToBreach, 60, 1, 2);
  const auto second = getAttendantInitDataByTid(kYoung, 33, 1, 1);
  // A leftover from some other player. Opening the view must empty it, or the equipment of one
  // would be shown on the companions of another.
  Game->attendantCom->_other_tmp_equip_list[1] = Value::List();
  Game->attendantCom->openAttendantOtherDetailView(kReadyToBreach, {theirs, second});
  play(0.3);
  EXPECT_EQ(textOf(kInfo, "panLevel/labLevel"), getLevelStr(*theirs));
  EXPECT_TRUE(Game->attendantCom->_other_tmp_equip_list.empty()) << "that of the player shown before";
  EXPECT_FALSE(shows(kInfo, "panFoot/btnUpgrade"));
  EXPECT_FALSE(shows(kScreen, "panMain/panHead/panButtons"));
  tap(kScreen, "panMain/panTabs/cbBreach");
  play();
  EXPECT_FALSE(shows(kBreach, "panBreachInfo"));

  // Asking for a companion outside the given list must leave the open view and its page as they
  // are.
  Game->attendantCom->openAttendantOtherDetailView(kWithSkins, {theirs, second});  // isn't among them
  play();
  EXPECT_TRUE(isOpen(kBreach));
}

TEST_F(AttendantDetailUITest, ARebornCompanionGivesBackItsPrice) {
  // A record made from the tables is enough here; neither the store nor the server takes part.
  const auto reborn = getAttendantInitDataByTid(kReadyToBreach, 30, 1, 3);
  EXPECT_EQ(getRebirthGains(*reborn).silver, 220'000);
  EXPECT_EQ(getRebirthGains(*reborn).souls, 720);
  EXPECT_EQ(getRebirthPrice(20), 0);
  EXPECT_EQ(getRebirthPrice(30), 20);
}

TEST_F(AttendantDetailUITest, SpiritIsFilledUpAndNoFurther) {
  // Nothing is missing, so no choice of tools may open: each one used would be wasted.
  refillSpirit(*companion(kYoung));  // has all of it
  play();
  EXPECT_FALSE(isOpen("useToolUI"));
  refillSpirit(*companion(kReadyToBreach));
  play();
  ASSERT_TRUE(isOpen("useToolUI"));
  // 60 points are missing at 20 a piece, which makes 3 the most that can be chosen.
  EXPECT_TRUE(textOf("useToolUI", "panMain/panCount/labSelectedNum").ends_with("/3"));  // 40 of 100, 20 each
  tap("useToolUI", "panMain/panCount/btnConfirm");
  play(0.3);
  // The whole amount goes out in one request, not one for each piece.
  EXPECT_EQ(server_.requests(18022).size(), 1);
}

}  // namespace
