#pragma once

#include <vector>

#include "types/Triple.h"

namespace engine {
class Value;
}

/// The treasures of the world map: the box that waits for the player, and the hunt that a map begins. A dig
/// where that leads turns something up, which may wait for an answer.
class SlgTreasures {
 public:
  struct Box {
    bool canGain = false;
    std::vector<Triple> awards;
  };
  const Box& getTreasureBoxData() const { return box_; }

  struct Hunt {
    int pos = 0;  // the tile's key; 0 while there is no hunt
    int state = 0;
    int tips_times = 0;  // hints of the compass so far
    int type = 0;        // of its map, a `TREASURE_MAP_ITEM_TYPE`
  };
  const Hunt& getTreasureData() const { return hunt_; }
  int getTreasurePos() const { return hunt_.pos; }
  bool isInfindTreasure() const { return hunt_.pos > 0; }
  /// Whether he is on a hunt or could begin one.
  bool checkTreasureRed() const;

  struct Event {
    int event_id = 0;     // a row of `TreasureMapEventConfig`
    int question_id = 0;  // what it is about: a question, monster or stage, by its type
  };
  const Event& getTreasureEventData() const { return event_; }

  /// Boxes that he has opened on the map today.
  int getTreasureBosTime() const { return boxesOpened_; }

  // --- the guide, which shows over the map ---
  bool isShowTreasureGuide() const { return isGuideShown_; }
  void setShowTreasureGuid(bool isShown) { isGuideShown_ = isShown; }
  /// When the compass was last used, in server time; 0 for not yet.
  double getLastUseTreasureGuideTime() const { return compassUsed_; }
  void setLastUseTreasureGuideTime(double time) { compassUsed_ = time; }

 protected:
  void clearTreasures();
  void readBox(const engine::Value& data);
  /// Tells the map when the treasure has gone.
  void readHunt(const engine::Value& data);
  void readEvent(const engine::Value& data);
  void forgetEvent() { event_ = {}; }
  void readBoxesOpened(const engine::Value& reply);

 private:
  Box box_;
  Hunt hunt_;
  Event event_;
  int boxesOpened_ = 0;
  bool isGuideShown_ = false;
  double compassUsed_ = 0;
};
