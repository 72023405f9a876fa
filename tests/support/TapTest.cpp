/*
 * Plays the game through its widgets: tap, let time pass, then wait for what should show. Waiting
 * always advances the engine, since server and client move only while it plays. The battle helpers
 * chain these steps from the lineup to the closed result.
 */
#include "support/TapTest.h"

#include <string>

#include "types/AttrType.h"
#include "types/CommType.h"

using namespace E_ROLE_ATTR_TYPE;

TapTest::TapTest() { Game->openGameWithIdx(SCENCE_ID::PLATEFORM); }

void TapTest::settleIn() {
  skipTales();
  play(5);
}

void TapTest::standAfter(int stage) { setAmount(PLAYER, E_ROLE_ATTR::DUP_PROCESS, stage); }

void TapTest::setPower(double power) { setAmount(PLAYER, E_BASE_ATTR::POWER, power); }

void TapTest::setAmount(int type, int id, double amount) {
  // Only the difference is granted: with 50 held and 200 wanted, 150 is added, and a smaller
  // target gives a negative amount.
  const auto now = static_cast<double>(server_.player().has(type, id));
  server_.player().grant({{type, id, amount - now}});
}

void TapTest::until(const std::function<bool()>& isThere, const char* what) {
  constexpr int kLongest = 1200;
  // At most 1200 steps of 0.1, or 120 seconds of game time. The check after the loop accepts what
  // came with the last step.
  for (int i = 0; i < kLongest && !isThere(); ++i) play(0.1);
  if (!isThere()) throw engine::Error(std::string("never came: ") + what);
}

void TapTest::untilOpen(const char* screen) {
  until([screen] { return isOpen(screen); }, screen);
  play(0.3);
}

void TapTest::clickOn(const char* screen, const char* path) {
  tap(screen, path);
  play(0.5);
}

void TapTest::leave(const char* screen, const char* path) {
  clickOn(screen, path);
  EXPECT_FALSE(isOpen(screen)) << screen;
}

void TapTest::closeNews() {
  for (const char* news : {"GetGoodsView", "FuncOpen", "ComAwardContent"}) {
    // Closing one may bring up the next of the same name, so it repeats until none is open.
    for (; isOpen(news); play(0.1)) Game->uiManager->closeView(news);
  }
}

void TapTest::confirm() {
  if (isOpen(kQuestion)) clickOn(kQuestion, "panel/btn2");
}

void TapTest::ask(int command, const std::function<void()>& tapOnce, const std::function<bool()>& isDone,
                  std::size_t requests) {
  SCOPED_TRACE(command);
  // Each stage must leave isDone false, and tapOnce must work again after it, so the same tap is
  // used throughout.
  server_->behaviours[command] = {.error = 1};
  tapOnce();
  play(1);
  EXPECT_FALSE(isDone()) << "refused";
  server_->behaviours[command] = {.silent = true};
  tapOnce();
  play(20);
  EXPECT_FALSE(isDone()) << "unanswered";
  tapOnce();
  // The server is still silent here, so the connection closes while the request waits for its
  // answer.
  server_.session().close();
  play(6);
  if (isOpen("ComTipUI")) clickOn("ComTipUI", "panContent/btn1");  // too often to connect without a question
  play(2);
  EXPECT_FALSE(isDone()) << "cut off";
  // This drops the behaviours of every command, including those a test set itself.
  server_->behaviours.clear();
  // Counted only now, because the failed stages have sent requests too. With 3 before and one
  // expected, two taps must end at 4.
  const std::size_t before = server_.requests(command).size();
  tapOnce();
  tapOnce();
  until(isDone, std::to_string(command).c_str());
  play(0.5);
  EXPECT_EQ(server_.requests(command).size(), before + requests) << "twice";
}

void TapTest::startBattle(const char* button) {
  tap(kLineup, button);
  play(0.5);
  confirm();  // there are free places
}

void TapTest::watchBattle() {
  untilOpen("BattleView");
  const auto& menu = find<engine::Widget>("BattleView", "Panel_forclip/Panel_menu");
  until([&menu] { return menu.isVisible(); }, "the menu");
  until(
      [] {
        // The condition also acts: it taps the button at each check until the result opens.
        if (isOpen("BattleView")) tap("BattleView", "Panel_forclip/Panel_menu/btn_02");
        return isOpen(kResult);
      },
      kResult);
  play(2);
}

void TapTest::fightOut(const char* button) {
  untilOpen(kLineup);
  startBattle(button);
  watchBattle();
  clickOn(kResult, "Panel_ui/btn_close");
}
