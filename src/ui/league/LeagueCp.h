#pragma once

#include <cstdint>
#include <optional>
#include <utility>
#include <vector>

namespace engine {
class Value;
}

/// How two members' stay together has ended.
struct LeagueCpEnd {
  bool have_award = false;  // they stayed to the end
  double used_time = 0;     // seconds
  int event_times = 0;
  double reduced_time = 0;  // that the events have saved
};

/// The player's stay with another member on the ground of their league; a part of the league's record.
class LeagueCp {
 public:
  bool isMyInLeagueCp() const { return cpPlayerId_ != 0; }
  /// With whom; 0 for nobody.
  std::int64_t getCpPlayerId() const { return cpPlayerId_; }
  /// Events that save time make it earlier.
  double getBeginCpTime() const { return beginCpTime_; }
  double getCurCpPassTime() const;

  /// The highest award that the server has paid; 0 for none.
  int getMaxCurMaxAwardId() const;

  /// The row of `LeagueCpQuestionConfig` that waits for an answer; 0 for none.
  int getNewCpEventId() const { return newCpEventId_; }
  double getCpLastEventTime() const { return cpLastEventTime_; }

  // What comes while a battle or another screen covers the ground is kept until that shows it.

  /// Who asks the player to sit with him, since this was asked last.
  std::int64_t takeCpInviter() { return std::exchange(newCpInvistPlayerId_, 0); }
  std::int64_t getCpInviter() const { return newCpInvistPlayerId_; }
  std::optional<LeagueCpEnd> takeCpEnd() { return std::exchange(end_, {}); }

 protected:
  /// Those from `Cmd::league_pair` to `Cmd::league_pair_end`.
  void onLeagueCp(int command, const engine::Value& data);
  void clearCp() { *this = {}; }

 private:
  void onLeagueCpInfo(const engine::Value& data);
  void onLeagueCpEvent(int event);
  void onLeagueCpFinish(const engine::Value& data);

  double beginCpTime_ = 0;
  double cpLastEventTime_ = 0;
  std::vector<int> cpgetAwardList_;
  std::int64_t cpPlayerId_ = 0;
  int newCpEventId_ = 0;
  std::int64_t newCpInvistPlayerId_ = 0;
  std::optional<LeagueCpEnd> end_;
};
