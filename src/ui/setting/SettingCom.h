#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "data/BaseCom.h"

enum SwitchState { G_OFF = 0, G_ON = 1 };

/// What the player has chosen for this device. It can be asked before the game's modules are there.
class SettingCom : public BaseCom {
 public:
  static SwitchState getBGMStatus();
  /// Also turns the present music up or down.
  static void setBGMStatus(SwitchState state);
  static SwitchState getAudioStatus();
  static void setAudioStatus(SwitchState state);

  // --- what a random shop offered when the player last saw it, as one text ---
  static void setRandomShopIdList(const std::vector<std::int64_t>& items, int shop);
  static std::string getRandomShowIdList(int shop);

  void openSettingUI();
  /// The server knows the address of the page.
  void openCustomerService();
};
