#include "engine/system/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <array>
#include <cmath>
#include <unordered_map>

#include "engine/core/Guard.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"

namespace engine {
namespace {

constexpr int kChannels = 32;
constexpr std::size_t kMaxKeptEffects = 64;

class MixerAudio : public Audio {
 public:
  explicit MixerAudio(const Files& files) : files_(files) {
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) throw Error(SDL_GetError());
    if (Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 2048) != 0) {
      SDL_QuitSubSystem(SDL_INIT_AUDIO);
      throw Error(Mix_GetError());
    }
    Mix_AllocateChannels(kChannels);
  }

  ~MixerAudio() override {
    stopAllEffects();
    music_.reset();
    effects_.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }

  void playMusic(const std::string& file, bool loop) override {
    music_.reset();
    musicFile_ = file;
    const std::string path = files_.getFullPath(file);
    if (path.empty()) return;
    music_.reset(Mix_LoadMUS(path.c_str()));
    if (!music_ || Mix_PlayMusic(music_.get(), loop ? -1 : 1) != 0) {
      printRelease("Can't play %s: %s", file, Mix_GetError());
    }
  }
  void stopMusic() override {
    music_.reset();
    musicFile_.clear();
  }
  std::string getMusic() const override { return musicFile_; }
  void pauseMusic() override { Mix_PauseMusic(); }
  void resumeMusic() override { Mix_ResumeMusic(); }
  void setMusicVolume(double volume) override {
    Mix_VolumeMusic(static_cast<int>(std::lround(volume * MIX_MAX_VOLUME)));
  }

  int playEffect(const std::string& file, bool loop) override {
    Mix_Chunk* effect = load(file);
    const int channel = effect ? Mix_PlayChannel(-1, effect, loop ? -1 : 0) : -1;
    if (channel < 0) return 0;
    playings_[static_cast<std::size_t>(channel)] = ++lastPlaying_;
    return lastPlaying_;
  }
  void stopEffect(int playing) override {
    for (int channel = 0; channel < kChannels; ++channel) {
      if (playings_[static_cast<std::size_t>(channel)] == playing) Mix_HaltChannel(channel);
    }
  }
  void stopAllEffects() override { Mix_HaltChannel(-1); }
  void pauseEffects() override { Mix_Pause(-1); }
  void resumeEffects() override { Mix_Resume(-1); }
  void forgetEffect(const std::string& file) override { effects_.erase(file); }

 private:
  // Freeing what still plays stops it.
  struct Free {
    void operator()(Mix_Music* music) const { Mix_FreeMusic(music); }
    void operator()(Mix_Chunk* effect) const { Mix_FreeChunk(effect); }
  };

  Mix_Chunk* load(const std::string& file) {
    if (const auto known = effects_.find(file); known != effects_.end()) return known->second.get();
    const std::string path = files_.getFullPath(file);
    if (path.empty()) return nullptr;
    std::unique_ptr<Mix_Chunk, Free> effect(Mix_LoadWAV(path.c_str()));
    if (!effect) {
      printRelease("Can't play %s: %s", file, Mix_GetError());
      return nullptr;
    }
    if (effects_.size() >= kMaxKeptEffects)
      std::erase_if(effects_, [](const auto& kept) { return !plays(*kept.second); });
    return effects_.emplace(file, std::move(effect)).first->second.get();
  }

  static bool plays(const Mix_Chunk& effect) {
    for (int channel = 0; channel < kChannels; ++channel) {
      if (Mix_Playing(channel) && Mix_GetChunk(channel) == &effect) return true;
    }
    return false;
  }

  const Files& files_;
  std::unique_ptr<Mix_Music, Free> music_;
  std::string musicFile_;
  std::unordered_map<std::string, std::unique_ptr<Mix_Chunk, Free>> effects_;
  std::array<int, kChannels> playings_{};  // what each channel played last
  int lastPlaying_ = 0;
};

}  // namespace

std::unique_ptr<Audio> makeAudio(const Files& files) {
  try {
    return std::make_unique<MixerAudio>(files);
  } catch (const Error& error) {
    printRelease("There is no sound: %s", error.what());
    return std::make_unique<SilentAudio>();
  }
}

}  // namespace engine
