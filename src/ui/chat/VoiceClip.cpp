/*
 * Reads a voice clip out of a chat message and plays it: the sound is downloaded, written to a
 * file and played while the bubble's waves move. `isBusy_` is held from `play` until the download
 * fails or the `end_` timer fires, and further calls of `play` are ignored meanwhile.
 */
#include "ui/chat/VoiceClip.h"

#include <algorithm>

#include "GameClass.h"
#include "Settings.h"
#include "engine/Engine.h"
#include "engine/core/Log.h"
#include "engine/system/Files.h"
#include "engine/widgets/Lookup.h"
#include "engine/widgets/Widget.h"
#include "ui/chat/ChatMsgData.h"
#include "util/HttpCom.h"
#include "util/common_util/Sound.h"

using engine::Value;

namespace {

constexpr int kWaves = 3;

}  // namespace

VoiceClip VoiceClip::of(const ChatMsgData& message) {
  constexpr double kLongest = 60;
  VoiceClip clip{.message = message.msg_id};
  for (const RichParam& param : message.param) {
    if (param.value.empty()) continue;
    const Value& value = param.value.front();
    if (param.type == E_CONTENT_TYPE::VOICE) clip.seconds = value.toNumber().toReal(clip.seconds);
    if (param.type == E_CONTENT_TYPE::VOICE_URL) clip.url = value.toText();
  }
  // A stated length of 90 becomes 60 and 0 becomes 1; without one the default of 5 stays.
  clip.seconds = std::clamp(clip.seconds, 1.0, kLongest);
  const std::string& storage = settings().text("voice_storage");
  // The empty setting needs its own test, since any text starts with an empty prefix.
  if (storage.empty() || !clip.url.starts_with(storage)) clip.url.clear();
  return clip;
}

void VoicePlayer::play(const VoiceClip& clip, engine::Widget& waves) {
  if (isBusy_ || clip.url.empty()) return;
  isBusy_ = true;
  played_ = clip.message;
  waves_ = &waves;
  const auto onFail = [this](const std::string& reason) {
    engine::printRelease("error download voice: %s", reason);
    isBusy_ = false;
  };
  Game->httpCom->httpGet(clip.url, {this, [this, clip](const std::string& sound) { start(clip, sound); }},
                         {this, onFail});
}

// A bubble that now shows another message goes back to the resting wave and is let go, while the
// sound plays on.
void VoicePlayer::show(const VoiceClip& clip, engine::Widget& waves) {
  if (isBusy_ && clip.message == played_) {
    waves_ = &waves;
  } else if (waves_.get() == &waves) {
    showWave(kWaves);
    waves_ = {};
  }
}

void VoicePlayer::showWave(int shown) {
  for (int i = 1; waves_ && i <= kWaves; ++i) {
    engine::get<engine::Widget>(*waves_.get(), "icon_" + std::to_string(i)).setVisible(i == shown);
  }
}

void VoicePlayer::start(const VoiceClip& clip, const std::string& sound) {
  constexpr double kWave = 0.3;
  const std::string path = engine::files().getWritablePath() + "downloadvoice.wav";
  // Each clip uses the same path, so the previous sound is unloaded before the file is
  // overwritten.
  common_util::unloadWav(path);
  engine::files().write(path, sound);
  common_util::playWav(path);

  // The step is raised before use, so the ticks show waves 2, 3, 1, 2 and so on.
  waving_ = engine::realTimeScheduler().every(
      kWave, {this, [this, step = 0](double) mutable { showWave((++step % kWaves) + 1); }});
  const auto finish = [this] {
    waving_.stop();
    showWave(kWaves);
    isBusy_ = false;
  };
  // The end follows the length stated in the message, not the sound itself.
  end_ = engine::realTimeScheduler().after(clip.seconds, {this, finish});
}
