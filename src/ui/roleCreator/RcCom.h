#pragma once

#include "data/BaseCom.h"

/// What a new player sees before he has a role: the opening story, a sign that bursts, and the choice of who
/// he is.
class RcCom : public BaseCom {
 public:
  void play();
  void openSymbolView(engine::Callback onEnd = {});

 private:
  void finishOpening();
};
