#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "Module.h"
#include "engine/core/Value.h"
#include "types/BoxState.h"
#include "types/Triple.h"

struct FriendData;
struct InteractRecord;
struct TravelConfigRow;

/// What a place of the travel board holds ready; its number decides what the player can do about it.
namespace E_TRAVEL_EVENT_TYPE {
enum Type {
  GAIN_TOOL = 1,
  GAIN_BOX = 2,
  BUY_STUFF = 3,
  EXAM = 4,  // a question, from a table of its own
  ATTENDANT = 5,
  DOUBLE = 6,  // these two don't count among those that a friend comes along for
  SINGLE = 7,
  GAIN_VIT = 8,
  BATTLE = 9,
};
}  // namespace E_TRAVEL_EVENT_TYPE

/// An event as its dialog shows it, be it from the table of events or from that of questions.
struct TravelEvent {
  int id = 0;  // 0 when no table has it
  int type = 0;
  std::string name;
  std::string desc;  // may name a companion
  engine::Value bg;
  std::string npc_name;
  std::int64_t npc_path =
      -1;  // the model of its figure; 0 for nobody, -1 for the companion that the server names
  std::string dialogue;
  std::string dialogue1;  // to somebody who declines or fails; of questions the answers
  std::string dialogue2;
  std::vector<Triple> cost;
  int monster = 0;
  int scene = 0;
};

/// The friend who comes along.
struct TravelCompanion {
  std::int64_t player_id = 0;  // 0 for nobody
  int dh = 1;
  std::string name;
  int sex = 1;
};

/// The travel board: where the player stands, who comes along, and what waits there.
/// While `TRAVEL_DB_CLOSED` is set it knows only what its screens tell it, and each login begins anew.
class TravelDB : public Module {
 public:
  TravelDB();
  ~TravelDB() override;
  void clear() override;
  void onProtocol(int command, const engine::Value& data);

  // --- the board ---
  /// 0 while none has been chosen.
  int getTravelLevel() const { return level_; }
  void setTravelLevel(int level) { level_ = level; }
  /// How many places its ring has.
  static int getTotalGridNum();
  /// The place so many steps on, or back, round the ring.
  static int getGridAfter(int grid, int steps);
  std::int64_t getGridKey(int grid) const;
  /// Null when the level has no such place.
  const TravelConfigRow* getGridData(int grid) const;
  int getCurGrid() const { return grid_; }
  void setCurGrid(int grid) { grid_ = grid; }

  static TravelEvent getEventData(int event, int type);
  static constexpr int kDice = 10004;  // walks straight to a place
  static Triple getDiceCostByLevel(int level);
  int getTotalDiceNum() const { return rolls_; }
  static constexpr int kWheel = 3;  // the last box
  /// Of the three boxes, from the first one on; unknown ones are missing.
  const std::vector<BoxState>& getBoxStateList() const { return boxes_; }
  bool isBoxWaiting(int box) const;
  void setBoxTaken(int box);

  // --- the way ---
  /// Whether the player walks or meets something, which shows by itself what he gains.
  bool isTraveling() const;
  void setTraveling(bool walks) { walks_ = walks; }
  /// The latest walk led straight to a place that the player has chosen.
  bool getAppoint() const { return isAppointed_; }
  void setAppoint(bool appointed) { isAppointed_ = appointed; }

  // --- friends ---
  /// Those who can come along first, each group from the closest friend on.
  static std::vector<FriendData> getTravelFriendList();
  const TravelCompanion& getInvitedPlayerData() const { return companion_; }
  void setInvitedPlayerData(const TravelCompanion& companion);
  void clearInvitedPlayerData();
  /// For how many more events.
  int getInvitedTravelTimes() const { return eventsTogether_; }
  void subInvitedTravelTimes() { --eventsTogether_; }
  /// Whether the friend has come far enough for that level.
  static bool checkTravelLevelOpen(int level, const FriendData& player);

  /// Journeys with friends, and how often each side has invited the other today.
  const std::vector<InteractRecord>& getTravelRecord() const { return records_; }
  int getInvitePeopleTimes() const { return invited_; }
  int getInvitedTimes() const { return wasInvited_; }
  int getTravelRecordUngetNum() const;
  bool isTravelRecordUnget() const { return getTravelRecordUngetNum() > 0; }

  // --- levels ---
  /// The highest whose conditions hold.
  static int getTravelMaxLevel();
  /// The highest that the player has seen to be open.
  int getCurMaxLevel() const;
  void setCurMaxLevel(int level) { seenLevel_ = level; }
  bool getShowLevelRed() const { return isLevelNew_; }
  void setShowLevelRed(bool isNew) { isLevelNew_ = isNew; }
  void checkShowLevelRed();

  /// What waits there for the player: rolls that he can pay for, beyond a few.
  std::int64_t getRedNum() const;

 private:
  void initBoxes(const engine::Value& data);
  void initTravelData(const engine::Value& data);
  void initTravelRecord(const engine::Value& data);

  int level_ = 0;
  int grid_ = 1;
  int rolls_ = 0;
  std::vector<BoxState> boxes_;
  bool walks_ = false;
  bool isAppointed_ = false;
  TravelCompanion companion_;
  int eventsTogether_ = 0;
  std::vector<InteractRecord> records_;
  int invited_ = 0;
  int wasInvited_ = 0;
  int seenLevel_ = 0;
  bool isLevelNew_ = false;
};
