#pragma once

#include <cstdint>
#include <string>

#include "engine/core/Handler.h"
#include "engine/scene/Scheduler.h"

namespace engine {
class Widget;
}
struct ChatMsgData;

/// What a voice message holds, as its sender says.
struct VoiceClip {
  std::int64_t message = 0;
  double seconds = 5;
  std::string url;  // empty unless it lies where the client itself stores clips

  static VoiceClip of(const ChatMsgData& message);
};

/// Plays voice messages, one at a time.
class VoicePlayer : public engine::Object {
 public:
  /// The waves of the message's bubble move as long as it lasts.
  void play(const VoiceClip& clip, engine::Widget& waves);
  /// From now on these are the waves of the clip: as the player scrolls, bubbles are used for other messages.
  void show(const VoiceClip& clip, engine::Widget& waves);

 private:
  void start(const VoiceClip& clip, const std::string& sound);
  void showWave(int shown);

  bool isBusy_ = false;
  std::int64_t played_ = 0;  // the message
  engine::Weak<engine::Widget> waves_;
  engine::Timer waving_;
  engine::Timer end_;
};
