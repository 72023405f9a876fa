/*
 * Forks the test into a host and a guest joined by a socket pair, and keeps their clocks equal by
 * swapping the time before each frame. Twin is the first base, so the fork comes before the rest
 * of the fixture is built on either side. Both must make the same exchanges in the same order, as
 * the line carries bare values without a mark of their kind.
 */
#include "support/TwoClients.h"

#include <sys/socket.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>

#include "data/LoginDB.h"
#include "lib/ConnectHandler.h"
#include "types/CommType.h"

namespace {

template <class News>
News swap(int line, const News& own) {
  News other{};
  // Without MSG_NOSIGNAL, sending to a process that has ended would kill this one with SIGPIPE
  // instead of leading to the error below.
  const bool isThere = send(line, &own, sizeof own, MSG_NOSIGNAL) == sizeof own &&
                       recv(line, &other, sizeof other, MSG_WAITALL) == sizeof other;
  if (!isThere) throw engine::Error("the other client has ended");
  return other;
}

}  // namespace

Twin::Twin() {
  int ends[2];
  if (socketpair(AF_UNIX, SOCK_STREAM, 0, ends) != 0) throw engine::Error("no line to a second client");
  // Output still in the buffers would be copied by fork and printed twice.
  std::fflush(nullptr);
  child_ = fork();
  isGuest_ = child_ == 0;
  line_ = ends[isGuest_ ? 1 : 0];
  // Were this end kept open, recv would not notice that the other process has ended.
  close(ends[isGuest_ ? 0 : 1]);
}

/// The guest's process ends with his test.
Twin::~Twin() {
  close(line_);
  if (isGuest_) {
    std::fflush(nullptr);
    // Keeps the guest from going on to the tests that follow.
    _exit(testing::Test::HasFailure() ? 1 : 0);
  }
  int status = 0;
  waitpid(child_, &status, 0);
  EXPECT_EQ(status, 0) << "the guest has failed";
}

int Twin::exchange(int number) const { return swap(line_, number); }

/// Taps take time as well: whoever is behind catches up.
void Twin::keepStep(engine::SteppedClock& clock) {
  // A settling frame polls its peers repeatedly, but only one swap may happen for each time, or
  // the two sides would fall out of turn.
  if (clock.steady() == lastFrame_) return;
  struct News {
    double time;
    bool waits;
  };
  const News other = swap(line_, News{clock.steady(), waits_});
  clock.advance(std::max(other.time - clock.steady(), 0.0));
  lastFrame_ = clock.steady();
  otherWaits_ = other.waits;
}

TwoClientsTest::TwoClientsTest() {
  if (!isGuest()) skipTales();
  const int port = exchange(server_->port());
  const auto keep = [this] {
    keepStep(game_.engine.clock());
    return false;
  };
  game_.engine.peers.push_back(keep);
  if (isGuest()) {
    Game->resetData();
    Game->loginDB->setAccount("bai");
    Game->connectHandler->setGameSvrIpPort("127.0.0.1", port);
    Game->closeNetWork();
    play(1);
    Game->openGameWithIdx(SCENCE_ID::PLATEFORM);
  }
  meet();
}

void TwoClientsTest::both(const std::function<void()>& host, const std::function<void()>& guest) {
  isGuest() ? guest() : host();
  meet();
}

void TwoClientsTest::meet() {
  waits_ = true;
  do {
    play(0.05);
  } while (!otherWaits_);
  waits_ = false;
}
