#pragma once

#include <string>

namespace engine {

/// Music and sound effects. The silent form keeps the same state and makes no sound.
class Audio {
 public:
  virtual ~Audio() = default;
  virtual void playMusic(const std::string& file, bool loop) = 0;
  virtual void stopMusic() = 0;
  virtual void setMusicVolume(double volume) = 0;
  /// Answers a number that names this playing, for `stopEffect`; 0 when nothing plays.
  virtual int playEffect(const std::string& file, bool loop) = 0;
  virtual void stopEffect(int playing) = 0;
  virtual void stopAllEffects() = 0;
  virtual void setEffectsVolume(double volume) = 0;
  /// Music and effects.
  virtual void pauseAll() = 0;
  virtual void resumeAll() = 0;
};

}  // namespace engine
