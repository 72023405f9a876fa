/*
 * Plays a person at the screens where a player decides who he is: gender and name, a rename card,
 * avatar and pendant, figure and slogan. The tests bring up a screen, tap widgets found by their
 * paths, and let play() carry requests and answers across. Then they compare the player's own
 * record with the number of requests that the server received. The message numbers serve twice, to
 * count requests and, in `behaviours`, to make the server refuse one. A screen has to be open
 * before its widgets are looked up, so a play() comes between opening and finding.
 */
#include "engine/Engine.h"
#include "engine/widgets/CheckBox.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/Text.h"
#include "engine/widgets/TextField.h"
#include "server/GameServer.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/AttrType.h"
#include "types/CommType.h"
#include "ui/common/GuideTarget.h"
#include "ui/guide/story/StoryExecutor.h"
#include "ui/role/PlayerCom.h"
#include "ui/role/PlayerDB.h"
#include "ui/tool/ToolDB.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Text;
using engine::TextField;

constexpr int kWear = 11003;
constexpr int kRename = 11004;
constexpr int kCreate = 11011;
constexpr int kRenameCard = 10001;

class PlayerComTest : public PlayTest, public OnScreen {
 protected:
  // Goes the way of the keyboard instead of setting the string directly. The typed event carries
  // words but names no field, so the tap has to come first to put the focus there. Emptying the
  // field makes the words replace what stood in it, and detaching ends the input.
  void type(TextField& field, const std::string& words) {
    tap(field);
    field.setString("");
    engine::events().dispatch(engine::EngineEvent::kTextTyped, words);
    field.detachWithIME();
    play();
  }

  PlayerDB& own_ = *Game->playerDB;
};

TEST_F(PlayerComTest, ANewcomerChoosesWhoHeIs) {
  becomeNewcomer();
  Game->storyCom->finish(StoryExecutor::kOpening);
  // The bound of 100 rounds keeps a screen that doesn't open from hanging the test.
  for (int i = 0; i < 100 && !isOpen("SelectSexual"); ++i) play();
  auto& name = find<TextField>("SelectSexual", "panel/Pan_quming/txtname");
  const auto confirm = [this] {
    tap("SelectSexual", "panel/btnConfirm");
    play();
  };
  name.setString("青衣");
  confirm();
  EXPECT_EQ(server_.requests(kCreate).size(), 0) << "no gender is chosen yet";
  play(3);
  // Now both are missing, the name and the gender, and still no request may go out.
  name.setString("");
  confirm();
  EXPECT_EQ(server_.requests(kCreate).size(), 0);

  // The first tap on the icon brings up a dialog and leaves the name empty. Once that dialog is
  // gone, the second tap fills in a name.
  tap("SelectSexual", "panel/Pan_quming/board/icon");
  play();
  ASSERT_TRUE(isOpen("ModalDialog"));
  Game->uiManager->getLayer("ModalDialog")->destroy();
  EXPECT_EQ(name.getString(), "");
  tap("SelectSexual", "panel/Pan_quming/board/icon");
  EXPECT_NE(name.getString(), "");

  // Whichever box was chosen before, the last tap falls on cb2, which gives the gender 2 expected
  // further down.
  for (const char* box : {"panel/cb1", "panel/cb2"}) {  // one of them is chosen already
    tap("SelectSexual", box);
    play(1);
  }
  // A refused creation must leave the record as it was: gender 0 is what a newcomer has.
  server_->behaviours[kCreate].error = 1;
  confirm();
  EXPECT_EQ(own_.getGender(), 0);
  server_->behaviours.clear();
  play(1);
  // Replaces the name that the icon drew, so that the record can be compared with a known one.
  type(name, "青衣");
  confirm();
  EXPECT_EQ(own_.getGender(), 2);
  EXPECT_EQ(own_.getPlayerName(), "青衣");
  play(1);
  EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::PLATEFORM);
}

TEST_F(PlayerComTest, ARenameCardGivesAnotherName) {
  game_.enterScene();
  // getUseToolFunc hands back a function, and calling it does what using the card does: it opens
  // the rename window. No card has been granted yet; that follows below, before the rename that
  // succeeds.
  Game->toolDB->getUseToolFunc(kRenameCard)();
  play();
  auto& name = find<TextField>("roleChangeNameUI", "panMain/panContent/panTf/tfInput");
  const auto& fault = find<Text>("roleChangeNameUI", "panMain/panContent/labTips");
  const auto confirm = [this] {
    tap("roleChangeNameUI", "panMain/panContent/btnConfirm");
    play();
  };
  // An empty name, one with a space inside and one with a Latin letter are all stopped by the
  // client: each puts a text in labTips, and the count after the loop shows that none was sent.
  for (const char* wrong : {"", "青 衣", "青衣a"}) {
    name.setString(wrong);
    confirm();
    EXPECT_NE(fault.getString(), "") << wrong;
  }
  EXPECT_EQ(server_.requests(kRename).size(), 0);

  // A drawn name is a valid one, so the old complaint has to vanish with it.
  tap("roleChangeNameUI", "panMain/panContent/imgRandom");
  EXPECT_EQ(fault.getString(), "");
  // A refusal by the server shows in the same label as the client's own complaints, and the window
  // stays open for another try.
  server_->behaviours[kRename].error = 1;
  confirm();
  EXPECT_NE(fault.getString(), "");
  server_->behaviours.clear();

  // The play() after the grant lets the client learn of the card before it is counted; otherwise
  // the comparison with cards - 1 would start from an old number.
  server_.player().grant({{E_ROLE_ATTR_TYPE::TOOL, kRenameCard, 1}});
  play();
  const std::int64_t cards = Game->toolDB->getToolNum(kRenameCard);
  // Copied before confirming, because the field belongs to the window that closes on success.
  const std::string drawn = name.getString();
  confirm();
  EXPECT_FALSE(isOpen("roleChangeNameUI"));
  EXPECT_EQ(own_.getPlayerName(), drawn);
  EXPECT_EQ(Game->toolDB->getToolNum(kRenameCard), cards - 1);
}

TEST_F(PlayerComTest, LooksAreChosenAndWorn) {
  game_.enterScene();
  Game->playerCom->openRoleChangeShapeUI();
  play();
  // Row 0 holds the group's title, so the pieces begin in row 1, at pan1, pan2 and so on. The cell
  // is looked up afresh at each call, so no reference is kept while the list changes.
  const auto look = [](std::size_t row, const char* place) -> engine::Widget& {
    const auto& list = find<engine::ScrollView>("roleChangeShapeUI", "panMain/lv");
    return engine::get<engine::Widget>(*CellWindow::of(list)->getItems()[row], place);
  };
  const auto wear = [this] {
    tap("roleChangeShapeUI", "panMain/btnConfirm");
    play();
  };
  EXPECT_EQ(own_.getCurAvatarId(), 1);
  tap(look(1, "pan1"));  // below the group's title: the only one that he owns
  wear();
  EXPECT_EQ(own_.getCurAvatarId(), 11);
  // A look that he doesn't own can be selected, but confirming it sends nothing: the count stays
  // at the 1 of the first change.
  tap(look(1, "pan2"));
  play();
  EXPECT_TRUE(engine::get<engine::Widget>(look(1, "pan2"), "imgSelected").isVisible());
  wear();
  EXPECT_EQ(own_.getCurAvatarId(), 11);
  EXPECT_EQ(server_.requests(kWear).size(), 1) << "only what he owns is asked for";
}

TEST_F(PlayerComTest, APortraitGoesWithoutItsFrame) {
  constexpr int kFrame = 2001;
  game_.enterScene();
  // The frame's id stands here where other grants have an amount.
  server_.player().grant({{E_ROLE_ATTR_TYPE::OTHER_2, 3, kFrame}});
  Game->playerCom->reqExteriorChange(E_ROLE_SHAPE_TYPE::PENDANT, kFrame);
  play();
  // Without this the last check would prove nothing, since 0 is also the pendant of a player who
  // has worn none.
  ASSERT_EQ(own_.getCurPendantId(), kFrame);
  Game->playerCom->openRoleChangeShapeUI();
  play();
  UIer& screen = *Game->uiManager->getLayer("roleChangeShapeUI");
  // The tabs carry the kind of shape as their tag, so the kind finds the tab.
  tap(*dynamic_cast<engine::Widget*>(getWidgetByTag(screen, E_ROLE_SHAPE_TYPE::PENDANT)));
  play();
  const auto& list = find<engine::ScrollView>("roleChangeShapeUI", "panMain/lv");
  // The first place below the title stands for no frame at all and turns the pendant back to 0.
  tap(engine::get<engine::Widget>(*CellWindow::of(list)->getItems()[1], "pan1"));
  tap("roleChangeShapeUI", "panMain/btnConfirm");
  play();
  EXPECT_EQ(own_.getCurPendantId(), 0);
}

TEST_F(PlayerComTest, AFigureAndASloganStandForThePlayer) {
  constexpr int kSetSlogan = 26022;
  constexpr const char* kScreen = "RoleChangeFigure";
  game_.enterScene();
  const auto open = [this] {
    Game->playerCom->openRoleChangeFigureUI();
    play();
  };
  const auto close = [this] {
    tap(kScreen, "panMain/btnClose");
    play();
    EXPECT_FALSE(isOpen(kScreen));
  };
  const auto cell = [](const char* list, std::size_t row, const char* place) -> engine::Widget& {
    return engine::get<engine::Widget>(
        *CellWindow::of(find<engine::ScrollView>(kScreen, list))->getItems()[row], place);
  };
  open();
  tap(cell("panMain/panFigureView/lv", 1, "pan2"));  // below the title
  tap(kScreen, "panMain/btnConfirm");
  play();
  EXPECT_EQ(own_.getCurFigureId(), 6002);
  close();
  // The slogan is sent when the screen closes, and then only if it differs from the old one. Hence
  // 0 requests here and 1 after the edit below.
  EXPECT_EQ(server_.requests(kSetSlogan).size(), 0) << "nothing has changed";

  open();
  tap(kScreen, "panMain/panTabs/btnSlogan");
  tap(cell("panMain/panSloganView/lv_slogan", 2, ""));
  auto& words = find<TextField>(kScreen, "panMain/panSloganView/panInput/tfInput");
  const auto addEmoji = [&] {
    tap(kScreen, "panMain/panSloganView/panInput/btnEmoji");
    tap(*dynamic_cast<engine::Widget*>(
        find<engine::Widget>(kScreen, "panMain/panSloganView/panEmoji").getChildren().front().get()));
  };
  // Fifteen characters and the five of "[001]" make 20, which still fits. A second emoji would
  // make 25 and must be dropped whole, not cut in the middle.
  words.setString("一二三四五六七八九十一二三四五");
  addEmoji();
  const std::string full = words.getString();
  EXPECT_TRUE(full.ends_with("五[001]"));
  addEmoji();
  EXPECT_EQ(words.getString(), full);
  close();
  EXPECT_EQ(server_.requests(kSetSlogan).size(), 1);

  open();
  // The screen was closed in between, so the field is looked up again instead of using `words`.
  // Both the text and the chosen row 2 have to come back.
  EXPECT_EQ(find<TextField>(kScreen, "panMain/panSloganView/panInput/tfInput").getString(), full);
  const auto& box = cell("panMain/panSloganView/lv_slogan", 2, "row/cb");
  EXPECT_TRUE(dynamic_cast<const engine::CheckBox&>(box).isSelected());
}

}  // namespace
