#pragma once

#include <cstdint>
#include <string>

#include "Module.h"
#include "NotBuilt.h"

/// The talismans' controller.
class TalismanCom : public Module {
 public:
  void reqToGetTalismanList() { NOT_BUILT(); }
  /// Makes talismans of star chips.
  void reqCombineTalisman(int /*chips*/, std::int64_t /*talismans*/) { NOT_BUILT(); }

  void openTalismanUI() { NOT_BUILT(); }
  void openTalismanChipTipsUI(int /*chip*/) { NOT_BUILT(); }
  /// Without a talisman the first one that the player has.
  void openTalismanDetailUI(int /*talisman*/, int /*page*/) { NOT_BUILT(); }
  void openTalismanBagUI(int /*page*/) { NOT_BUILT(); }
  /// A talisman that somebody shows to others.
  void openTalismanShareUI(int /*talisman*/, int /*level*/ = 0, int /*star*/ = 1) { NOT_BUILT(); }

  /// The picture beside a number of stars.
  static std::string getStarTexturePath(int stars);
};
