#pragma once

#include <cstdint>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"

struct FriendData;
struct TravelMeeting;

/// The travel board's controller: a ring of places that the player walks round by the die, alone or with a
/// friend.
class TravelCom : public BaseCom {
 public:
  TravelCom();

  /// The board, as it is or for another level or friend.
  void reqTravelData(Done done = {}, int level = 0, std::int64_t player = 0);
  /// One of both functions is always called, here and below.
  void reqToDice(Done done, const engine::Callback& timeout);
  /// Straight to a place, for one of the special dice.
  void reqToTravel(int grid, Done done, const engine::Callback& timeout);
  /// What the player does at the event that he has met: an `EventDialog::Choice`.
  void reqToSelectChoice(int choice, Done done = {});
  /// He fights; the event closes once he has seen how it ends.
  void reqToFight();
  void reqToGetRewards(int box, Done done = {});
  /// Takes what a journey with that player has brought.
  void reqToGetTravelRecordAward(std::int64_t player, Done done = {}) {
    request(Cmd::travel_award, {player}, std::move(done));
  }
  /// Asks a friend to come along for the next events.
  void invite(const FriendData& player, const engine::Callback& done);

  void openTravelUI();
  /// The board itself, with the level that has been chosen.
  void openBoard();
  void openTravelLevelUI();
  void openTravelInviteUI();
  void openTravelEventUI(const TravelMeeting& meeting);
  /// With what leads there.
  void openTravelDescUI(int grid, const engine::Callback& setOff);
  void openWheelUI();
};
