#pragma once

#include "Module.h"
#include "NotBuilt.h"

enum SwitchState { G_OFF = 0, G_ON = 1 };

/// What the player has chosen for this device. It can be asked before the game's modules are there.
class SettingCom : public Module {
 public:
  static SwitchState getBGMStatus();
  /// Also turns the present music up or down.
  static void setBGMStatus(SwitchState state);
  static SwitchState getAudioStatus();
  static void setAudioStatus(SwitchState state);
  void openSettingUI() { NOT_BUILT(); }
};
