#pragma once

#include <cstdint>
#include <map>
#include <optional>
#include <string>
#include <utility>
#include <vector>

#include "Module.h"
#include "engine/core/Geometry.h"
#include "types/BoxState.h"
#include "types/Triple.h"
#include "util/RichMessage.h"

/// Where somebody is in the banquet's hall: at a desk, or where he stands.
struct PartyPlace {
  int desk_id = 0;  // 0 for none
  engine::Vec2 position;

  /// Who has left is at no desk and in the corner.
  bool isGone() const { return desk_id == 0 && position == engine::Vec2(); }
  bool operator==(const PartyPlace&) const = default;
};

/// A guest of the banquet.
struct PartyMemberData {
  std::int64_t player_id = 0;
  std::string name;
  int dh = 1;  // his rank
  int lv = 1;
  PartyPlace place;
  int gender = 1;
  int title = 0;
  std::int64_t heat = 0;  // that he has raised
  int times = 0;          // rounds that he has sat through
};

/// Something that happened there: a row of `BanquetEventConfig` and what fills its text.
struct PartyEvent {
  int id = 0;
  std::vector<RichParam> param;
};
std::vector<PartyEvent> partyEventsOf(const engine::Value& list);

/// What the banquet has brought the player in the end.
struct PartyResult {
  std::vector<Triple> award;
  double time = 0;  // seconds that he was there
};

/// The banquet of the player's league.
class LeaguePartyDB : public Module {
 public:
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  // --- whether it is open, and until when ---
  void setPartyOpen(bool open) { isOpen_ = open; }
  bool getPartyOpen() const { return isOpen_; }
  void setPartyTime(double deadline) { time_ = deadline; }
  double getPartyTime() const { return time_; }
  /// It is open, and the player hasn't been there yet.
  bool isWaiting() const { return isOpen_ && visited_ != time_; }

  // --- heat ---
  std::int64_t getTotalHeat() const;
  std::int64_t getMyHeat() const { return my_heat_; }
  /// By the rows of `BanquetBoxConfig`.
  std::map<int, BoxState> getBoxStateList() const;
  /// With more heat there is nothing more to open.
  static std::int64_t getBoxHeatLimit();
  std::vector<Triple> getHeatRewardList() const;

  // --- guests and desks ---
  /// All but the player, with those who have left.
  const std::map<std::int64_t, PartyMemberData>& getMemberList() const { return member_list_; }
  /// With the player.
  int getMemberCount() const { return static_cast<int>(member_list_.size()) + 1; }
  /// Where the server has the player; who isn't there yet comes in by the door.
  PartyPlace getMyPosData() const;
  static PartyPlace getDefaultPos();
  static int getDeskLimit();
  static int getMapLimit(int desksPerPiece);
  /// The first one that nobody else has; 0 when all are taken.
  int getAvailableDesk() const;
  bool checkOccupy(int desk) const;
  /// With the player, from the hottest on.
  std::vector<PartyMemberData> getPartyRankList() const;

  // --- rounds at a desk, which are paid up to a limit ---
  int getHangUpTimes() const { return hang_up_times_; }
  static int getTotalHangUpTimes();
  bool isEarning() const { return getHangUpTimes() < getTotalHangUpTimes(); }

  const std::vector<PartyEvent>& getLogList() const { return log_list_; }

  /// What the end has brought, kept until the hall has shown it.
  void setResult(PartyResult result) { result_ = std::move(result); }
  bool hasResult() const { return result_.has_value(); }
  std::optional<PartyResult> takeResult() { return std::exchange(result_, {}); }

 private:
  void setPartyData(const engine::Value& info);
  void setMemberData(const engine::Value& item);
  void readBoxes(const engine::Value& boxes);

  bool isOpen_ = false;
  double time_ = 0;
  std::optional<double> visited_;  // the end of the last one that he has been to
  std::map<std::int64_t, PartyMemberData> member_list_;
  PartyPlace my_pos_;
  std::int64_t my_heat_ = 0;
  int hang_up_times_ = 0;
  std::vector<int> got_box_list_;
  std::vector<PartyEvent> log_list_;
  std::optional<PartyResult> result_;
};
