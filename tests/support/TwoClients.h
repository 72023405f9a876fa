#pragma once

#include <functional>

#include "support/TapTest.h"

/// A second process of this program, as there is one `Game` in each. Both run frame by frame, by the same
/// clock.
class Twin {
 public:
  Twin(const Twin&) = delete;
  Twin& operator=(const Twin&) = delete;

 protected:
  Twin();
  ~Twin();

  /// The second process.
  bool isGuest() const { return isGuest_; }
  /// Tells the other one a number, and answers what it tells.
  int exchange(int number) const;
  /// To be called before each frame.
  void keepStep(engine::SteppedClock& clock);

  bool waits_ = false;
  bool otherWaits_ = false;

 private:
  int line_ = -1;
  int child_ = 0;
  bool isGuest_ = false;
  double lastFrame_ = -1;
};

/// Two players on one server, each before a client of his own. The server belongs to the host, whose account
/// is that of all tests; "bai" is his guest.
class TwoClientsTest : protected Twin, public TapTest {
 protected:
  TwoClientsTest();
  void TearDown() override { meet(); }

  /// Each does his part, both at the same time. Whoever is done first waits for the other one.
  void both(const std::function<void()>& host, const std::function<void()>& guest);

 private:
  void meet();
};
