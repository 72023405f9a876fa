#pragma once

#include <cstdint>
#include <map>

#include "engine/core/Value.h"

/// A cultivation chest in its slot.
struct ChestSlot {
  std::int64_t id = 0;
  int tid = 0;            // a key of `CultivatedChestConfig`
  double start_time = 0;  // 0 while it waits
  double end_time = 0;

  bool isStarted() const { return start_time != 0; }
  bool isComplete() const { return isStarted() && getLeftTime() <= 0; }
  bool isOpening() const { return isStarted() && !isComplete(); }
  /// Seconds.
  double getLeftTime() const;
  /// What it costs to open it at once.
  std::int64_t getCostGold() const;

  bool operator==(const ChestSlot&) const = default;
};

/// The player's chests, by slot from 1 to 5, and how near the next one is.
class ChestSlots {
 public:
  static constexpr int kSlots = 5;

  const std::map<int, ChestSlot>& getSlgAwardBoxList() const { return chests_; }
  /// Null for an empty slot.
  const ChestSlot* getSlgAwardBox(int slot) const;
  bool isOpeningSlgAwardBox() const;
  /// Whether one is being opened or waits to be emptied.
  bool hasStartedSlgAwardBox() const;
  /// Slots open one after another.
  int getSlgAwardBoxMaxCnt() const;
  /// Two chests change their places, or one moves to an empty slot.
  void swapSlgAwardBox(int from, int to);

  /// How much has been gathered for the next chest.
  std::int64_t getSlgAwardBoxValue() const { return value_; }

  /// Whether the player can open one, or begin to.
  bool getSlgAwardBoxRedFlag() const;
  /// Whether one waits, though none is being opened.
  bool isSlgAwardBoxIdle() const;

 protected:
  void clearChests();
  void setSlgAwardBoxList(const engine::Value& entries);
  void setSlgAwardBoxValue(std::int64_t value) { value_ = value; }

 private:
  std::map<int, ChestSlot> chests_;
  std::int64_t value_ = 0;
};
