#pragma once

#include "config/BreachConfigBase.h"
#include "types/RowKey.h"

class BreachConfigTable : public BreachConfigBase {
 public:
  /// A companion after so many breakthroughs, with what the next one takes. Null beyond the last.
  const Row* findStep(int tid, int breach) const { return find(rowKey(tid, 100, breach)); }
};

extern BreachConfigTable BreachConfig;
