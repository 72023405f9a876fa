/*
 * Plays music and effects through SDL_mixer. Effects are loaded once and kept by file name, and
 * each playing gets a new number, noted for its channel. When the device is lost, the event watch
 * only sets a flag; the next call that wants to play closes and opens the device in isReady() and
 * begins the music again. If no device can be opened at the start, the silent form takes its
 * place.
 */
#include "engine/system/Audio.h"

#include <SDL.h>
#include <SDL_mixer.h>

#include <array>
#include <atomic>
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
    if (!open()) throw Error(SDL_GetError());
    // Comes last: when opening fails, the constructor throws and no destructor runs, so a watch
    // set earlier would point to an object that is gone.
    SDL_AddEventWatch(onEvent, this);
  }

  ~MixerAudio() override {
    SDL_DelEventWatch(onEvent, this);
    // After a failed attempt to reopen, the device is closed already and mustn't be closed twice.
    if (!isClosed_) close();
  }

  void playMusic(const std::string& file, bool loop) override {
    music_.reset();
    // Noted before anything can fail, so getMusic() answers it and a device that is opened later
    // starts it.
    musicFile_ = file;
    isLooping_ = loop;
    if (!isReady()) return;
    const std::string path = files_.getFullPath(file);
    if (path.empty()) return;
    music_.reset(Mix_LoadMUS(path.c_str()));
    // For music the number counts the plays, for an effect the repeats after the first: 1 here and
    // 0 in playEffect() both play once.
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
    Mix_Chunk* effect = isReady() ? load(file) : nullptr;
    // With all 32 channels taken there is no free one, the answer is -1, and the effect is left
    // out.
    const int channel = effect ? Mix_PlayChannel(-1, effect, loop ? -1 : 0) : -1;
    if (channel < 0) return 0;
    playings_[static_cast<std::size_t>(channel)] = ++lastPlaying_;
    return lastPlaying_;
  }
  void stopEffect(int playing) override {
    for (int channel = 0; channel < kChannels; ++channel) {
      // A channel used again carries the newer number. If playing 5 is over and 9 has its channel,
      // stopEffect(5) stops nothing.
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

  static bool open() {
    // A failed open() gives the subsystem back itself, so close() belongs only to one that
    // succeeded.
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) != 0) return false;
    if (Mix_OpenAudio(44100, AUDIO_S16SYS, 2, 2048) == 0) return Mix_AllocateChannels(kChannels) > 0;
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    return false;
  }

  void close() {
    // Effects and music are freed while the mixer is still open; closing it comes after them.
    stopAllEffects();
    music_.reset();
    effects_.clear();
    Mix_CloseAudio();
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
  }

  /// The device that we play on has gone, as when the sound server starts anew. May run beside the main
  /// thread.
  static int onEvent(void* self, SDL_Event* event) {
    const bool isOurs = event->type == SDL_AUDIODEVICEREMOVED && event->adevice.iscapture == 0;
    // Opened devices have ids above 0, so 0 can't be ours. Only the atomic flag is touched here,
    // as the other members have no guard against a second thread.
    if (isOurs && event->adevice.which != 0) static_cast<MixerAudio*>(self)->isLost_ = true;
    return 0;
  }

  /// Opens the device anew when it was lost; what plays next asks for that. The music begins again.
  bool isReady() {
    if (!isLost_) return true;
    constexpr Uint32 kPause = 2000;  // milliseconds between two attempts
    const Uint32 now = SDL_GetTicks();
    if (now < nextAttempt_) return false;
    // An attempt at 10000 that fails makes calls before 12000 answer false at once, so a row of
    // effects doesn't try the device each time.
    nextAttempt_ = now + kPause;
    if (!isClosed_) close();
    isClosed_ = !open();
    if (isClosed_) return false;
    // Cleared before the music starts, because playMusic() asks isReady() again and would be
    // turned away by the pause. The name is passed as a copy, since playMusic() writes to
    // musicFile_.
    isLost_ = false;
    if (!musicFile_.empty()) playMusic(std::string(musicFile_), isLooping_);
    return true;
  }

  Mix_Chunk* load(const std::string& file) {
    if (const auto known = effects_.find(file); known != effects_.end()) return known->second.get();
    const std::string path = files_.getFullPath(file);
    if (path.empty()) return nullptr;
    std::unique_ptr<Mix_Chunk, Free> effect(Mix_LoadWAV(path.c_str()));
    if (!effect) {
      printRelease("Can't play %s: %s", file, Mix_GetError());
      return nullptr;
    }
    // A limit that is looked at only when a new effect comes. At 64, all that no channel plays are
    // dropped, so at most 32 stay, one for each channel. Paused ones count as playing and are
    // kept.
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
  bool isLooping_ = false;
  std::unordered_map<std::string, std::unique_ptr<Mix_Chunk, Free>> effects_;
  std::array<int, kChannels> playings_{};  // what each channel played last
  int lastPlaying_ = 0;
  std::atomic<bool> isLost_ = false;
  bool isClosed_ = false;
  Uint32 nextAttempt_ = 0;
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
