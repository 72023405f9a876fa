#include "ui/setting/SettingCom.h"

#include "GameClass.h"
#include "data/LocalDB.h"
#include "util/common_util/Sound.h"

static const GameModule gameModule("ui.setting.SettingCom", &GameClass::settingCom);

namespace {

constexpr const char* kMusic = "bgm_state";
constexpr const char* kEffects = "audio_state";

SwitchState read(const char* key) { return Game->localDB->getIntForKey(key, G_ON) == G_OFF ? G_OFF : G_ON; }

}  // namespace

SwitchState SettingCom::getBGMStatus() { return read(kMusic); }

void SettingCom::setBGMStatus(SwitchState state) {
  Game->localDB->setIntForKey(kMusic, state);
  common_util::setMusicVolume(state == G_ON ? 1 : 0);
}

SwitchState SettingCom::getAudioStatus() { return read(kEffects); }

void SettingCom::setAudioStatus(SwitchState state) { Game->localDB->setIntForKey(kEffects, state); }
