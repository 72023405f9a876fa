#pragma once

#include "config/BreachConfigBase.h"

class BreachConfigTable : public BreachConfigBase {
 public:
  static int getBreachConfigID(int tid, int breach) { return tid * 100 + breach; }
  /// A companion after so many breakthroughs, with what the next one takes. Null beyond the last.
  const Row* findStep(int tid, int breach) const { return find(getBreachConfigID(tid, breach)); }
};

extern BreachConfigTable BreachConfig;
