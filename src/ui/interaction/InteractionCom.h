#pragma once

#include "data/BaseCom.h"

/// Visitors at the player's home: each wants something, and is grateful in his way.
class InteractionCom : public BaseCom {
 public:
  InteractionCom();

  bool isEventWaiting() const;
  /// 1 is the left answer, 2 the right one. The callback only hears success.
  void reqToSelectChoice(int choice, Done done = {});
  /// Without an event that of the visitor who waits.
  void openInteractionEventUI(int event = 0);
};
