#pragma once

#include <string>

/// Music, sound effects and voice clips, as far as the player wants to hear them. Missing files are silent.
namespace common_util {

/// Plays the row of `SoundConfig`, as music or as an effect. Answers the effect's number for `stopEffect`; 0
/// for music, and when nothing plays.
int playSoundByConfig(const std::string& sound);

// --- music: one track at a time, which goes on when its screen closes ---
/// The present track isn't started again, and stays paused when it was.
void playMusic(const std::string& path, bool loop);
/// 0 to 1, for the present track only.
void setMusicVolume(double volume);
void pauseMusic();
void resumeMusic();

// --- effects: none while the app is in the background ---
/// Answers the number that names this playing, or 0 when nothing plays.
int playSound(const std::string& path, bool loop = false);
void stopEffect(int playing);
/// The effect that was started last.
int getSoundId();
void stopPreEffect();
void pauseEffect();
void resumeEffect();

/// Plays a voice clip. When another one was written to the same path, call `unloadWav` first.
int playWav(const std::string& path, bool loop = false);
void unloadWav(const std::string& path);

void pauseAllSounds();
void resumeAllSounds();
/// The same music then starts from its beginning.
void stopAllSounds();
/// The file is read anew the next time.
void uncacheSound(const std::string& path);

}  // namespace common_util
