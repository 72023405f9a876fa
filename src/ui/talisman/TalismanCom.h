#pragma once

#include "Module.h"
#include "NotBuilt.h"

/// The talismans' controller.
class TalismanCom : public Module {
 public:
  void openTalismanUI() { NOT_BUILT(); }
  /// Without a talisman the first one that the player has.
  void openTalismanDetailUI(int /*talisman*/, int /*page*/) { NOT_BUILT(); }
  void openTalismanBagUI(int /*page*/) { NOT_BUILT(); }
};
