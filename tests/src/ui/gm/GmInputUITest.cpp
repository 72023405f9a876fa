/*
 * Drives the command console by typed text, taps on its list and keys, and checks what reaches the
 * test server or changes in the client. A leading "-" marks commands such as those for gold or
 * battles, a leading "+" those for the client itself, and text with neither sends nothing. The
 * fixture opens the console before each test; since a command closes it, send opens it again when
 * needed.
 */
#include "engine/Engine.h"
#include "engine/scene/EventDispatcher.h"
#include "engine/widgets/ScrollView.h"
#include "engine/widgets/TextField.h"
#include "plateform/battle/models/BattleCom.h"
#include "support/OnScreen.h"
#include "support/PlayTest.h"
#include "types/CommType.h"
#include "ui/debugger/DebugCom.h"
#include "ui/debugger/DebugScript.h"
#include "ui/gm/DelegateGm.h"
#include "ui/role/CurrencyDB.h"
#include "util/component/CellWindow.h"

namespace {

using engine::Value;
using engine::Widget;

constexpr const char* kConsole = "GmInputUI";

class GmInputUITest : public PlayTest, public OnScreen {
 protected:
  GmInputUITest() {
    game_.enterScene();
    open();
  }
  void open() {
    Game->openGMView();
    play();
  }
  static engine::TextField& field() { return find<engine::TextField>(kConsole, "panMain/tfInput"); }
  static void press(const char* key) { engine::events().dispatch(engine::EngineEvent::kKeyPressed, key); }
  void send(const char* text) {
    if (!isOpen(kConsole)) open();
    field().setString(text);
    tap(kConsole, "panMain/btnSend");
    play(0.3);
  }
  // Counts from the start of the test, not since the last call.
  std::size_t sent() const { return server_.requests(16000).size(); }
};

TEST_F(GmInputUITest, ServersReadPlainWords) {
  EXPECT_EQ(DelegateGm::translateGm("  add gold  5000 "), "add gold 5000");
  // Brackets and commas turn into single blanks and the Chinese word drops out, while underscores,
  // digits and minus signs stay.
  EXPECT_EQ(DelegateGm::translateGm("SEND_MAIL PLAYER_ID 标题 [{7,10001,1},{7,-3,10}]"),
            "SEND_MAIL PLAYER_ID 7 10001 1 7 -3 10");
  EXPECT_EQ(DelegateGm::translateGm("山"), "");
}

TEST_F(GmInputUITest, ChosenCommandsReachTheServer) {
  const auto gold = Game->currencyDB->getGold();
  const auto list = CellWindow::of(find<engine::ScrollView>(kConsole, "panMain/lvGM"));
  // A tap on the list only fills the field; nothing is sent before the button is pressed.
  tap(*list->getItems().front());
  EXPECT_EQ(field().getString(), "-add gold 5000");
  tap(kConsole, "panMain/btnSend");
  play(0.3);
  EXPECT_EQ(Game->currencyDB->getGold(), gold + 5000);
  EXPECT_FALSE(isOpen(kConsole));

  open();
  tap(kConsole, "panMain/btnOut");
  play(0.3);
  EXPECT_EQ(Game->currencyDB->getGold(), gold + 5000 + 9999);
  for (const char* text : {" -add gold 1", "", "gold"}) send(text);
  // The two requests are those of the buttons above. None of the three texts adds one, the first
  // because a blank stands before its "-".
  EXPECT_EQ(sent(), 2);
  EXPECT_FALSE(isOpen(kConsole));
}

TEST_F(GmInputUITest, TestersFightWhomTheyLike) {
  for (const char* text : {"-attbat 2101 2102", "-battle 10001 10002", "-dup 10"}) {
    // Each command must start outside a battle, or the check below would pass without it.
    Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
    play();
    send(text);
    EXPECT_EQ(Game->getScenceIdx(), SCENCE_ID::BATTLE) << text;
    Game->battleCom->exitBat();
    play(0.5);
  }
}

TEST_F(GmInputUITest, KeysChooseAndSend) {
  press("Up");
  EXPECT_EQ(field().getString(), "-add gold 5000");
  // Up stays on the first entry, so the Down after it reaches the second.
  press("Up");
  press("Down");
  EXPECT_EQ(field().getString(), "-add mana 10000");
  Game->uiManager->closeView(kConsole);
  open();
  press("Down");
  press("Down");
  EXPECT_EQ(field().getString(), "+GUIDE");
  press("Return");
  EXPECT_FALSE(isOpen(kConsole));
}

TEST_F(GmInputUITest, OnlyDevelopersCommandTheClient) {
  send("+open debugger");
  EXPECT_TRUE(isOpen("DebugView"));
  // Closed first, so that the later checks can't be met by this window.
  Game->uiManager->closeView("DebugView");
  // From here on the same command is ignored, and so is the direct call that opens the panel.
  game_.engine.phone().platform = "android";
  send("+open debugger");
  EXPECT_FALSE(isOpen("DebugView"));
  Game->debugCom->openDebugView();
  EXPECT_FALSE(isOpen("DebugView"));
}

TEST_F(GmInputUITest, StatementsAreOperationsWithLiterals) {
  EXPECT_TRUE(runDebugScript(R"(Game.openScreen("ui.setting.SettingUI"))"));
  EXPECT_TRUE(isOpen("settingUI"));
  // Listens before the event is sent, as it would miss it otherwise.
  const auto heard = listen("any_event");
  EXPECT_TRUE(runDebugScript(R"(Game.dispatchCustomEvent("any_event", {id=3}))"));
  ASSERT_EQ(heard->size(), 1);
  EXPECT_EQ((*heard)[0]["id"], Value(3));
  // Nothing at all, a call outside what is offered, an open bracket, an argument to be computed
  // and a bare name are each refused with false.
  for (const char* wrong : {"", "os.exit()", "Game.tipMsg(", "Game.tipMsg(1+1)", "movieCom"}) {
    EXPECT_FALSE(runDebugScript(wrong)) << wrong;
  }
}

TEST_F(GmInputUITest, ThePanelsActionsCanAllBeTapped) {
  Game->uiManager->closeView(kConsole);
  Game->debugCom->openDebugView();
  play();
  const auto buttons = CellWindow::of(find<engine::ScrollView>("DebugView", "panMain/lv"))->getItems();
  // Also guards the loop below, which reads the first six buttons by index without a check.
  ASSERT_EQ(std::ranges::count_if(buttons, &Widget::isVisible), 9);
  for (std::size_t i = 0; i < 6; ++i) tap(*buttons[i]);
  EXPECT_TRUE(game_.engine.hasLogged("Full screens"));
  play();
}

}  // namespace
