#include "support/TapTest.h"

#include "types/CommType.h"

TapTest::TapTest() { Game->openGameWithIdx(SCENCE_ID::PLATEFORM); }

void TapTest::until(const std::function<bool()>& isThere, const char* what) {
  for (int i = 0; i < 300 && !isThere(); ++i) play(0.1);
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

void TapTest::ask(int command, const std::function<void()>& tapOnce, const std::function<bool()>& isDone,
                  std::size_t requests) {
  SCOPED_TRACE(command);
  server_->behaviours[command] = {.error = 1};
  tapOnce();
  play(1);
  EXPECT_FALSE(isDone()) << "refused";
  server_->behaviours[command] = {.silent = true};
  tapOnce();
  play(20);
  EXPECT_FALSE(isDone()) << "unanswered";
  tapOnce();
  server_.session().close();
  play(6);
  if (isOpen("ComTipUI")) clickOn("ComTipUI", "panContent/btn1");  // too often to connect without a question
  play(2);
  EXPECT_FALSE(isDone()) << "cut off";
  server_->behaviours.clear();
  const std::size_t before = server_.requests(command).size();
  tapOnce();
  tapOnce();
  until(isDone, std::to_string(command).c_str());
  play(0.5);
  EXPECT_EQ(server_.requests(command).size(), before + requests) << "twice";
}
