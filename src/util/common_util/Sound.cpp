/*
 * Starts music and effects through the engine's audio as far as the player's settings allow. With
 * its setting off, music still starts but at volume 0, while effects don't start at all.
 * `playSoundByConfig` chooses between the two, and `playSound` keeps the number of its last effect
 * so that `stopPreEffect` can end it.
 */
#include "util/common_util/Sound.h"

#include "GameClass.h"
#include "config/SoundConfig.h"
#include "engine/Engine.h"
#include "engine/system/Audio.h"
#include "engine/system/Files.h"
#include "ui/setting/SettingCom.h"

namespace common_util {
namespace {

constexpr double kMusicVolume = 0.5;  // leaves room for the effects

// Changes only when `playSound` starts an effect; a call that is turned down leaves the earlier
// number here.
int lastEffect = 0;

/// Widgets also work without a game, and then in silence.
bool playsEffects() { return Game && SettingCom::getAudioStatus() == G_ON && Game->isFore(); }

}  // namespace

int playSoundByConfig(const std::string& sound) {
  const std::string path = SoundConfig.file(sound);
  if (path.empty()) return 0;
  const bool loop = SoundConfig.loop(sound) == 1;
  // Type 1 is music; every other type plays as an effect.
  if (SoundConfig.type(sound) != 1) return playSound(path, loop);
  playMusic(path, loop);
  return 0;
}

// --- music ---

void playMusic(const std::string& path, bool loop) {
  engine::Audio& audio = engine::audio();
  if (!engine::files().exists(path) || path == audio.getMusic()) return;
  // Set before the track starts, so that nothing is heard at the old volume first.
  audio.setMusicVolume(SettingCom::getBGMStatus() == G_ON ? kMusicVolume : 0);
  audio.playMusic(path, loop);
}

// Takes the volume as given, whatever the music setting says.
void setMusicVolume(double volume) { engine::audio().setMusicVolume(volume); }

void pauseMusic() { engine::audio().pauseMusic(); }

void resumeMusic() { engine::audio().resumeMusic(); }

// --- effects ---

int playSound(const std::string& path, bool loop) {
  if (!engine::files().exists(path) || !playsEffects()) return 0;
  lastEffect = engine::audio().playEffect(path, loop);
  return lastEffect;
}

void stopEffect(int playing) { engine::audio().stopEffect(playing); }

int getSoundId() { return lastEffect; }

void stopPreEffect() { stopEffect(lastEffect); }

void pauseEffect() { engine::audio().pauseEffects(); }

void resumeEffect() { engine::audio().resumeEffects(); }

// Leaves `lastEffect` alone, so a clip can be stopped only by the number answered here, not by
// `stopPreEffect`.
int playWav(const std::string& path, bool loop) {
  return playsEffects() ? engine::audio().playEffect(path, loop) : 0;
}

void unloadWav(const std::string& path) { engine::audio().forgetEffect(path); }

// --- all of them ---

void pauseAllSounds() { engine::audio().pauseAll(); }

void resumeAllSounds() { engine::audio().resumeAll(); }

void stopAllSounds() {
  engine::audio().stopMusic();
  engine::audio().stopAllEffects();
}

void uncacheSound(const std::string& path) { engine::audio().forgetEffect(path); }

}  // namespace common_util
