#pragma once

#include <map>
#include <memory>
#include <string>

namespace engine {

class Files;

/// One piece of music at a time, and sound effects. A missing file is silent.
class Audio {
 public:
  virtual ~Audio() = default;
  virtual void playMusic(const std::string& file, bool loop) = 0;
  virtual void stopMusic() = 0;
  /// What was started last, be it over or paused; empty once it was stopped.
  virtual std::string getMusic() const = 0;
  virtual void pauseMusic() = 0;
  virtual void resumeMusic() = 0;
  /// 0 to 1; also for what plays later.
  virtual void setMusicVolume(double volume) = 0;

  /// Answers a number that names this playing, for `stopEffect`; 0 when nothing plays.
  virtual int playEffect(const std::string& file, bool loop) = 0;
  virtual void stopEffect(int playing) = 0;
  virtual void stopAllEffects() = 0;
  virtual void pauseEffects() = 0;
  virtual void resumeEffects() = 0;
  /// Effects are kept in memory; this one is read anew the next time.
  virtual void forgetEffect(const std::string& file) = 0;

  void pauseAll() {
    pauseMusic();
    pauseEffects();
  }
  void resumeAll() {
    resumeMusic();
    resumeEffects();
  }
};

/// Keeps the same state and makes no sound.
class SilentAudio : public Audio {
 public:
  std::string music;
  double musicVolume = 1;
  bool musicPaused = false;
  bool effectsPaused = false;
  std::string lastEffect;
  std::map<int, std::string> loopingEffects;

  void playMusic(const std::string& file, bool /*loop*/) override {
    music = file;
    musicPaused = false;
  }
  void stopMusic() override { music.clear(); }
  std::string getMusic() const override { return music; }
  void pauseMusic() override { musicPaused = true; }
  void resumeMusic() override { musicPaused = false; }
  void setMusicVolume(double volume) override { musicVolume = volume; }
  int playEffect(const std::string& file, bool loop) override {
    lastEffect = file;
    ++playings_;
    if (loop) loopingEffects[playings_] = file;
    return playings_;
  }
  void stopEffect(int playing) override { loopingEffects.erase(playing); }
  void stopAllEffects() override { loopingEffects.clear(); }
  void pauseEffects() override { effectsPaused = true; }
  void resumeEffects() override { effectsPaused = false; }
  void forgetEffect(const std::string& /*file*/) override {}

 private:
  int playings_ = 0;
};

/// The device's sound; the silent form, with a log line, when there is none.
std::unique_ptr<Audio> makeAudio(const Files& files);

}  // namespace engine
