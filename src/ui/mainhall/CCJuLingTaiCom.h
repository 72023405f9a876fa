#pragma once

#include <cstdint>
#include <map>
#include <string>
#include <vector>

#include "data/BaseCom.h"
#include "lib/protocol/Commands.h"
#include "types/AttendantData.h"
#include "types/Triple.h"

/// A place in the training ground as its screen shows it.
struct TrainingSlot {
  int pos = 0;
  int state = 0;          // a `JLT_ITEM_STATE`
  int attId = 0;          // who trains there, 0 for nobody
  double startTime = 0;   // and since when
  Triple cost;            // of unlocking it
  std::string condition;  // and when that can be done

  double getEndTime() const;
};

/// The training ground, where companions gain experience for twelve hours.
class CCJuLingTaiCom : public BaseCom {
 public:
  CCJuLingTaiCom();
  void clear() override { slots_.clear(); }

  /// The places that the player has unlocked.
  void setGridInfo(const engine::Value& slots);

  void reqUnlock(int slot) { request(Cmd::unlock_converger, {slot}); }
  /// Whoever is there makes room; 0 lets nobody come in his place.
  void reqSelectToTrain(int slot, int attendant);
  void reqUseExpCard(int attendant, std::int64_t count = 1) {
    request(Cmd::use_exp_cards, {attendant, count});
  }

  /// First those that are unlocked, then those that can be, then the next one for a higher level of the
  /// building and the next one for a higher VIP level.
  std::vector<TrainingSlot> getPosDataList() const;
  /// Who can come: the highest first, those at their limit last.
  std::vector<AttendantPtr> getSortedAttList() const;

  /// One card, or with `quick` as many as lead to the next level, as far as there are any.
  Triple getUpgradeToNextLvCostTool(int attendant, bool quick) const;
  std::int64_t getAttAddExpPerMin() const;

  // --- what waits there for the player ---
  int getNeedTrainNum() const;
  /// Whether somebody who doesn't train yet has something to learn.
  bool canSomebodyCome() const;
  int getTrainOverAttNum() const;
  int getTrainFullExpAttNum() const;

  // --- screens ---
  /// The building's menu; a finger points at the button of the guide, which counts from 1.
  void openJuLingTaiOpt(int guide = 0);
  void openJuLingTaiView();
  void openSelectAttView(int slot);

 private:
  struct Slot {
    int companion = 0;
    double since = 0;
  };
  void readSlots(const engine::Value& slots);

  std::map<int, Slot> slots_;  // the unlocked ones
};
